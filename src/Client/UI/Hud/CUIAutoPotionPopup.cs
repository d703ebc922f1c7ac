/*
 * Edits the settings for automatic potions, which live in COption. OnDraw copies them and the item
 * counts to the widgets, while the handlers bound in UIInitial write changes straight back. A new
 * kind or percentage also makes the player's panel update its count. Closing the popup saves the
 * options.
 */
namespace Tiv;

/// <summary>Lets the player choose which potion is drunk automatically, and below which health. The player's panel shows how many are left.</summary>
[Window(UI_UID.AutoPotionPopup, "UI/AutoPotionPopup", Layer.Popup)]
internal sealed class CUIAutoPotionPopup : CUIPopup
{
    [Widget] private PotionChoice[] m_PotionInfos = [];
    [Widget] private Label m_PercentText = null!;
    [Widget] private Label m_CountText = null!;
    [Widget] private Slider m_Slider = null!;
    [Widget] private UIToggle m_HighPotionAutoToggle = null!;

    public CUIAutoPotionPopup() => m_blCloseDestroy = false;

    /// <summary>
    /// Needs the main display: without it, choosing a potion or moving the slider fails here.
    /// </summary>
    private static CUIPlayerInfo Panel => CUIManager.s_Instance.m_UIMainHUD!.UIPlayerInfo;

    /// <summary>
    /// Saves once on closing rather than in the handlers, as the slider's handler can run many
    /// times in one drag.
    /// </summary>
    public override void Close()
    {
        base.Close();
        COption.Save();
    }

    protected override void OnDraw()
    {
        int sum = 0;
        for (int kind = 0; kind < m_PotionInfos.Length; kind++)
        {
            // A button beyond the end of the configured list gets item 0, and SetData hides it if
            // the item table has no such key.
            uint item = CGameTable.GameConfig.HP_POTION_AUTO_INDEX.ElementAtOrDefault(kind);
            int count = CNetData.s_Instance.GetItemTotleCount(item);
            m_PotionInfos[kind].SetData(item, count, COption.GetHpPotionAutoUsePercent(kind), COption.HpPotionAutoUseSelect == kind);
            // The total, which is shown against the carrying limit, takes in locked items as well.
            sum += CNetData.s_Instance.GetItemTotleCount(item, exceptLock: false);
        }
        int most = CGameUtility.GetLimitCountByType(EItemMaxHaveType.ICLT_HP);
        m_CountText.Text = $"{StringHelper.GroupSeparator(sum)} / {StringHelper.GroupSeparator(most)}";
        m_PercentText.Text = $"{COption.HpPotionAutoUsePercent}%";
        // Set quietly, so that drawing doesn't run the Changed handlers and write the options
        // back.
        m_Slider.SetQuietly(COption.HpPotionAutoUsePercent);
        m_HighPotionAutoToggle.SetQuietly(COption.HighPotionAutoUse);
    }

    public void OnSelectButton(int kind)
    {
        COption.HpPotionAutoUseSelect = kind;
        Panel.UpdatePotionCount(bHighPotionAutoUse: false);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        (m_Slider.Max, m_Slider.Whole) = (100, true);
        m_Slider.Changed.Add(percent =>
        {
            // The slider is limited to whole steps above, so the cast loses no fraction.
            COption.HpPotionAutoUsePercent = (int)percent;
            Panel.UpdatePotionCount(bHighPotionAutoUse: false);
        });
        m_HighPotionAutoToggle.Changed.Add(static on => COption.HighPotionAutoUse = on);
        for (int place = 0; place < m_PotionInfos.Length; place++)
        {
            // Each handler needs its own copy: the loop variable is shared, and all of them would
            // pass the array's length after the loop.
            int kind = place;
            m_PotionInfos[kind].Clicked.Add(() => OnSelectButton(kind));
        }
    }
}

/// <summary>The button of one kind of potion.</summary>
internal sealed class PotionChoice : CUIBase
{
    [Widget] private UIButton m_Button = null!;
    [Widget] private Picture m_Icon = null!;
    [Widget] private Label m_PercentText = null!;
    [Widget] private Label m_CountText = null!;
    [Widget] private Node m_Select = null!;
    [Widget] private Node m_Disable = null!;

    public Signal Clicked => m_Button.Clicked;

    /// <summary>
    /// Hides the button for an item missing from the table. The disabled mark appears if either
    /// number is below 1: 5 potions at 0% are marked, just like none at 50%.
    /// </summary>
    public void SetData(uint item, int count, int percent, bool selected)
    {
        ACTIVE = CGameTable.ItemData.IsKey(item);
        m_Icon.Sprite = CSpriteAtlas.GetItemSprite(CGameTable.ItemData.GetValue(item)?.m_Icon_Img ?? "");
        m_CountText.Text = StringHelper.GroupSeparator(count);
        m_PercentText.Text = $"{percent}%";
        (m_Select.ActiveSelf, m_Disable.ActiveSelf) = (selected, count < 1 || percent < 1);
    }
}
