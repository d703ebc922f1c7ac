/*
 * Shows both kinds of souls as bars, with the bonuses they give, and leads to the windows where
 * souls are used, won or bought. UIInitial sets the limits of the bars and gives all buttons below
 * the window one shared handler, which tells them apart by the names of their nodes. OnDraw reads
 * the current amounts from CNetData and writes the bars and texts. Renaming a button's node in the
 * template therefore cuts it off from its action.
 */
namespace Tiv;

/// <summary>Shows the player's souls, which increase the rewards of hunting. They are won in fights, and each creature uses some up.</summary>
[Window(UI_UID.SoulPopup, "UI/SoulPopup", Layer.Popup)]
internal sealed class CUISoulPopup : CUIPopup
{
    private const int NORMAL_SOUL_MAX_COUNT = 89000;
    private const int NATURE_SOUL_MAX_COUNT = 1000;
    private const int ChallengeQuests = 3;

    /// <summary>The store's category and sub-category in which souls are sold.</summary>
    private const int SoulGoods = 6, SoulKinds = 4;

    [Widget] private UIBar m_barNatureSoul = null!;
    [Widget] private Node _nature = null!;
    [Widget] private UIBar m_barNormalSoul = null!;
    [Widget] private Label m_txtExpInfo = null!;
    [Widget] private Label m_txtGoldInfo = null!;
    [Widget] private Label m_txtDropItemInfo = null!;

    protected override void UIInitial()
    {
        base.UIInitial();
        (m_barNormalSoul.Max, m_barNatureSoul.Max) = (NORMAL_SOUL_MAX_COUNT, NATURE_SOUL_MAX_COUNT);
        foreach (UIButton button in Node.AllBelow<UIButton>())
        {
            button.Clicked.Add(() => OnMenuButtonClick(button.Node.Name));
            // Visibility is decided here once, at setup. A button with any other name stays
            // visible, including those that OnMenuButtonClick doesn't know.
            button.Node.ActiveSelf = button.Node.Name switch
            {
                "Btn_SoulToMaking" => MenuEntries.HasCome(UI_UID.ItemMake),
                "Btn_Exchange" => MenuEntries.HasCome(UI_UID.Auction),
                _ => true,
            };
        }
    }

    protected override void OnDraw()
    {
        CNetData.CPropertyData purse = CNetData.s_Instance.m_PropertyData;
        (m_barNormalSoul.Cur, m_barNatureSoul.Cur) = (purse.NormalSoul, purse.NatureSoul);
        _nature.ActiveSelf = purse.NatureSoul > 0; // worlds may have none at all
        // One soul of either kind is enough for the full bonus; the amount doesn't scale it.
        bool helps = purse.NormalSoul + purse.NatureSoul > 0;
        m_txtExpInfo.Text = Bonus(helps, CGameTable.GameConfig.SoulEffectID01);
        m_txtGoldInfo.Text = Bonus(helps, CGameTable.GameConfig.SoulEffectID02);
        m_txtDropItemInfo.Text = CLocalization.GetValue(helps ? "Text_SoulPopup_DropItem_All" : "Text_SoulPopup_DropItem_NotEquip");
    }

    /// <summary>
    /// Without souls, or if the effect has no row in the table, the text shows 0. Otherwise an
    /// Option_Value of 50000 is shown as 50.
    /// </summary>
    private static string Bonus(bool helps, uint effect) =>
        CLocalization.Format("Text_SoulPopup_EffectData",
            helps && CGameTable.EffectData.TryGet(effect, out var row) ? row.Option_Value / 1000 : 0);

    private static void OnMenuButtonClick(string button)
    {
        switch (button)
        {
            // Stands before the other case of the same name, so that on a death tower map the
            // refusal comes first and the crafting window isn't opened.
            case "Btn_SoulToMaking" when CMapManager.IsDeathTowerMap:
                CNotice.Refuse(CLocalization.GetValue("Text_InCrossworld_Error_1"));
                break;
            case "Btn_SoulToMaking" when ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_MAKING, showMsg: true):
                CUIManager.s_Instance.OpenWindow(UI_UID.ItemMake);
                break;
            case "Btn_SoulToQuest" when ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_QUEST):
                CUIManager.s_Instance.OpenGroupWindow(UI_UID.Challenge, ChallengeQuests);
                break;
            // The content check runs first; if it fails, OpenPossibleCheck isn't called and the
            // click does nothing more.
            case "Btn_Exchange" when ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_AUCTION)
                && CUIAuctionWindow.OpenPossibleCheck():
                CUIManager.s_Instance.GetCreateWindow<CUIAuctionWindow>()?.OpenCurCategoryList(SoulGoods, SoulKinds);
                break;
        }
    }
}
