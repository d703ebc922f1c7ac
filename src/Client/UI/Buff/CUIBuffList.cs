/*
 * Lists the running buffs that have an icon to display, and shows the details of one. The details
 * depend on _selected alone: slots, the exit button, Escape and Open only change that value, and
 * OnDraw then rebuilds the list and shows or hides the panel. BuffEffects supplies the effect
 * lines.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>All buffs of the player with the time left. Touching one tells more.</summary>
[Window(UI_UID.BuffListPopup, "UI/BuffListPopup", Layer.Popup)]
internal sealed class CUIBuffList : CUIPopup
{
    [Widget] private CUIDictionaryView m_ListView = null!;
    [Widget] private Node m_Obj = null!;
    [Widget] private UIButton m_btnExitInfo = null!;
    [Widget] private Label m_BuffNameText = null!;
    [Widget] private Label m_BuffTypeText = null!;
    [Widget] private Label m_BuffEffectText = null!;
    [Widget] private Label m_BuffTimeText = null!;
    [Widget] private Label m_txtEffects = null!;

    /// <summary>The buff whose details are open; 0 for none.</summary>
    private uint _selected;

    public CUIBuffList() => m_blCloseDestroy = false;

    public override void Open()
    {
        base.Open();
        // Details left open at the last closing would otherwise come back with the window.
        _selected = 0;
    }

    /// <summary>Closes the details first, if they are open.</summary>
    public override bool Escape()
    {
        if (!IsVisible || _selected == 0)
        {
            return base.Escape();
        }
        _selected = 0;
        return true;
    }

    /// <summary>Opens the details of a buff, or closes them if they are open already.</summary>
    public void SelectBuffSlot(uint index) => _selected = index != _selected ? index : 0;

    protected override void OnDraw()
    {
        m_ListView.ReleaseAllObject();
        // Buffs without a table row are dropped here, before the slot and the details read that
        // row.
        foreach (CTimeContentManager.Content buff in CTimeContentManager.s_Instance.DicBuff.Values
            .Where(static buff => CGameTable.BuffData.TryGet(buff.Index, out var row) && row.Display_Icon).OrderBy(BuffOrder.SlotKey))
        {
            m_ListView.AddObject(buff.Index).Get<CUIBuffListSlot>()!.Init(buff, SelectBuffSlot, buff.Index == _selected);
        }
        // A chosen buff that has run out is no longer in the list, so the choice falls back to 0
        // and the panel closes. This must come after the list is filled and before ShowInfo.
        _selected = m_ListView.IsObject(_selected) ? _selected : 0;
        m_Obj.ActiveSelf = _selected != 0;
        if (_selected != 0)
        {
            ShowInfo(CGameTable.BuffData.GetValue(_selected));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnExitInfo.Clicked.Add(() => _selected = 0);
    }

    /// <summary>How long the buff lasts; a range if that varies.</summary>
    internal static string TimeText(CGameTable.SBuffData row)
    {
        // Tested before the range, so a row with 0 and a higher maximum counts as unlimited and
        // not as a range from 0.
        if (row.Buff_Time == 0)
        {
            return GetValue(row.BuffCategoryType == EBuffCategoryType.BCT_DOMAIN ? "Txt_Domain_Buff_Time" : "Text_BuffTime_Infinity");
        }
        if (row.Buff_Time != row.Buff_Time_Max)
        {
            return $"{StringHelper.TimeFormatString(row.Buff_Time)}~{StringHelper.TimeFormatString(row.Buff_Time_Max)}";
        }
        // Only equal, non-zero times get here; a server event shows a fixed text in place of its
        // length.
        return row.BuffCategoryType == EBuffCategoryType.BCT_SERVER_EVENT
            ? GetValue("Buff_Event_Remain")
            : StringHelper.TimeFormatString(row.Buff_Time);
    }

    private void ShowInfo(CGameTable.SBuffData row)
    {
        m_BuffNameText.Text = row.Name;
        m_BuffTypeText.Text = GetValue(row.Buff_Type);
        m_BuffTimeText.Text = Pair("Text_BuffTime", TimeText(row));
        m_BuffEffectText.Text = row.Buff_Disc;
        // Empty lines are dropped, so an effect without a description leaves no gap.
        m_txtEffects.Text = string.Join('\n', BuffEffects.Lines(row.Index).Where(static line => line.Length > 0));
    }
}

/// <summary>A buff in the list: its name, its description and the time that is left.</summary>
internal sealed class CUIBuffListSlot : CUIBase
{
    [Widget] private UIButton m_SlotButton = null!;
    [Widget] private Node m_Select = null!;
    [Widget] private Picture m_BuffIcon = null!;
    [Widget] private Label m_BuffNameText = null!;
    [Widget] private Label m_BuffDiscText = null!;
    [Widget] private Label m_RemainTimeText = null!;
    private uint _buff;
    /// <summary>
    /// Does nothing until Init sets it, so a touch before that has no effect and needs no null
    /// check.
    /// </summary>
    private Action<uint> _chosen = static _ => { };

    public void Init(CTimeContentManager.Content buff, Action<uint> chosen, bool selected)
    {
        (_buff, _chosen) = (buff.Index, chosen);
        CGameTable.SBuffData row = CGameTable.BuffData.GetValue(buff.Index);
        m_BuffIcon.Sprite = CSpriteAtlas.GetBuffSprite(row.Icon);
        m_BuffNameText.Text = row.Name;
        m_BuffDiscText.Text = row.Buff_Disc;
        m_Select.ActiveSelf = selected;
        // Left blank for an endless buff and for one whose time is up, so no zero or negative time
        // appears.
        m_RemainTimeText.Text = buff.Infinity || buff.RemainTime <= 0 ? "" : StringHelper.TimeFormatString(buff.RemainTime);
    }

    /// <summary>
    /// Added once, while Init may run many times; the handler reads both fields at the click and so
    /// reports the buff shown last.
    /// </summary>
    protected override void OnCreate() => m_SlotButton.Clicked.Add(() => _chosen(_buff));
}
