using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The details of a soul stone, with buttons for what the page can do with it.</summary>
internal sealed class CUISoulStoneInfo : CUIBase
{
    [Widget] private Label txtStoneName = null!;
    [Widget] private Label txtStoneType = null!;
    [Widget] private Label txtBattleValue = null!;
    [Widget] private Label txtRegrantCount = null!;
    [Widget] private Label _base = null!;
    [Widget] private ThingPlace _stone = null!;
    [Widget] private Node _drawn = null!;
    [Widget] private AbilityList scrollRandomOption = null!;
    [Widget] private CUIItemInfoBottomButton m_uiBot = null!;
    [Widget] private Button[] _actions = [];
    [Widget] private Button _close = null!;
    private Func<Way[]> _ways = static () => [];
    private Way[] _shown = [];

    /// <summary>The stone that is shown; 0 while the panel is closed.</summary>
    public ulong Shown => ACTIVE ? _stone.Uid : 0;

    /// <summary>Raised when the player closes the panel, or when its stone is gone. The page then unselects the stone.</summary>
    public Signal Closed { get; } = new();

    /// <param name="Text">Key of the button's text.</param>
    public readonly record struct Way(string Text, Action Do, string? WhyOff = null);

    /// <param name="ways">Returns the buttons. It is called again after each change, so that they always fit the stone.</param>
    public void Open(CNetData.CItemData stone, Func<Way[]> ways)
    {
        ACTIVE = true;
        _ways = ways;
        CGameTable.SItemDataSoulStone row = CSoulStoneHelper.Row(stone)!;
        txtStoneName.Text = CSoulStoneHelper.GetItemLocalNameWithEnchant(stone);
        _stone.Put(stone.m_item_uid);
        txtStoneType.Text = CSoulStoneHelper.EquipSlotToStoneType(row.m_EquipSlot) is { } type
            ? Format("Text_ItemInfo_Type", GetValue(type))
            : "";
        txtBattleValue.Text = Format("Text_ItemInfo_BattlePower",
            StringHelper.GroupSeparator(CGameUtility.GetBattlePowerByEffect(CSoulStoneHelper.GetAllEffectIds(stone))));
        txtRegrantCount.Node.ActiveSelf = CSoulStoneHelper.IsMaxGrade(stone) && CSoulStoneHelper.IsMaxEnchanted(stone);
        txtRegrantCount.Text = Format("Text_ItemInfo_Regrant", CSoulStoneHelper.MAX_REGRANT_COUNT - stone.m_cRegrant);
        _base.Text = BaseLine(CSoulStoneHelper.GetNormalOptionEffectDatas(stone.m_item_index, stone.m_cPower));
        _drawn.ActiveSelf = Array.Exists(stone.m_nEffectIDX, static effect => effect != 0);
        scrollRandomOption.Show(stone.m_nEffectIDX);
        m_uiBot.ShowBottomButtons(row, stone);
    }

    public void OnClose()
    {
        ACTIVE = false;
        Closed.Raise();
    }

    /// <summary>The sum of the effects. In brackets follow the stone's own value and what enchanting has added.</summary>
    internal static string BaseLine(List<CGameTable.SEffectData> effects)
    {
        List<SAbilityInfo> abilities = [.. effects.Select(SAbilityInfo.FromTable)];
        if (abilities is not [var first, ..])
        {
            return "";
        }
        string parts = abilities.Count == 1
            ? ""
            : $" ({first.GetValueTextDefault()}<color=#ffd700>+{abilities[^1].GetValueTextDefault()}</color>)";
        string sum = AbilityUtil.GetValueTextDefault(abilities.Sum(static ability => ability.Value), first.IsPercent);
        return $"{first.GetOptionTypeLocalText()} +{sum}{parts}";
    }

    /// <summary>Closes the panel if the stone is gone, for example because it was salvaged.</summary>
    protected override void OnDraw()
    {
        if (_stone.Item == null)
        {
            OnClose();
            return;
        }
        _shown = _ways();
        for (int at = 0; at < _actions.Length; at++)
        {
            _actions[at].Node.ActiveSelf = at < _shown.Length;
            if (at < _shown.Length)
            {
                _actions[at].Node.GetBelow<Label>()!.Text = GetValue(_shown[at].Text);
                CGameUtility.SetButtonActive(_actions[at], _shown[at].WhyOff);
            }
        }
    }

    protected override void OnCreate()
    {
        _close.Clicked.Add(OnClose);
        m_uiBot.SetBottomEvent();
        for (int at = 0; at < _actions.Length; at++)
        {
            int chosen = at;
            _actions[at].Clicked.Add(() => _shown[chosen].Do());
        }
    }
}
