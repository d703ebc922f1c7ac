/*
 * Runs the guild's page for presents, with three tabs: the goods on sale, the log of presents
 * given, and the conditions for receiving them, which only the guild master sees. Opening the page
 * selects the first tab and asks the server for the purchase counts; the log is requested when its
 * tab is shown. The counts reach _bought through an event, and drawing joins them to the store's
 * table by store item ID. A press on a present goes from its slot up to Buy, which opens the
 * purchase popup for the guild master and refuses others. The conditions are kept in the saved
 * options, where the purchase popup reads them.
 */
using R3;
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Presents that the guild master buys for members from the guild's fund: those on sale, those already given, and who may receive them.</summary>
internal sealed class CUIGuildRewardView : GuildView
{
    [Widget] private List<UIToggle> m_listToggle = [];
    [Widget] private List<Node> m_listToggleView = [];
    [Widget] private CUIListView m_goGoodsList = null!;
    [Widget] private CUIListView m_GiftList = null!;
    [Widget] private Label m_goEmptyList = null!;
    [Widget] private GuildRewardSetting m_Setting = null!;
    [Widget] private CUIGuildRewardPurchasePopup m_uIGuildRewardPurchasePopup = null!;

    /// <summary>
    /// Replaced as a whole by each answer from the server.
    /// </summary>
    private List<CGuildPresentItem> _bought = [];

    protected override IEnumerable<CUIPopup> Popups => [m_uIGuildRewardPurchasePopup];

    /// <summary>The presents on sale, which are those of the first store with presents.</summary>
    public static List<CGameTable.SNpcStoreItem> Goods
    {
        get
        {
            // The stores are tried in ascending order of key, so the lowest key wins if several
            // sell presents. FirstOrDefault gives 0 if there is none, which is why 0 stands for
            // "no store" below.
            uint store = CGameTable.NpcStore.GetKeyList()
                .Order()
                .FirstOrDefault(static key => CGameTable.NpcStore.GetValue(key).Store_Type == ENpcShopType.NST_PRESENT);
            // A store without entries gives an empty list, and entries with an ID of 0 are left
            // out.
            return store == 0 ? [] : [.. (CGameTable.NpcStoreItem.GetValue(store) ?? []).Where(static goods => goods.Store_Item_ID != 0)];
        }
    }

    public override void Open()
    {
        base.Open();
        m_listToggle[2].Node.ActiveSelf = Data.IsGuildMaster();
        m_listToggle[0].On = true;
        // Called directly as well, so that the first page appears even if its toggle was already
        // on and reports no change.
        Show(0);
        Net.cs_guild_present_list_req();
    }

    /// <summary>
    /// The number left comes from the pressed slot and becomes the upper limit for the choice of
    /// members.
    /// </summary>
    public void Buy(CGameTable.SNpcStoreItem goods, int left)
    {
        if (Data.IsGuildMaster())
        {
            m_uIGuildRewardPurchasePopup.SelectItem(goods, left);
        }
        else
        {
            CNotice.Refuse(GetValue("Msg_Gift_OpenFail"));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int page = 0; page < m_listToggle.Count; page++)
        {
            // Each handler needs its own copy. The loop variable is shared by all the closures and
            // would equal the number of toggles, such as 3, by the time one is pressed.
            int shown = page;
            m_listToggle[page].Changed.Add(on =>
            {
                // Only the toggle that goes on decides the page; one that goes off must not open
                // its own.
                if (on)
                {
                    Show(shown);
                }
            });
        }
        this.Hear(Net.GuildPresentsListed, bought => _bought = bought);
        // Skip(1) drops the current value, which an R3 reactive property hands to a new
        // subscriber. After that, each change of the fund while the page is visible asks for the
        // counts again, since a purchase changes both.
        Data.m_PropertyData.ReGuildFund.Skip(1).Where(_ => IsVisible).Subscribe(static _ => Net.cs_guild_present_list_req()).EndWith(this);
    }

    private void Show(int page)
    {
        // Toggles and views are matched by index, so both lists must have the same order.
        for (int view = 0; view < m_listToggleView.Count; view++)
        {
            m_listToggleView[view].ActiveSelf = view == page;
        }
        if (page == 1)
        {
            Net.cs_guild_present_log_req();
        }
        else if (page == 2)
        {
            m_Setting.Open();
        }
    }

    protected override void OnDraw()
    {
        List<CGameTable.SNpcStoreItem> goods = Goods;
        m_goGoodsList.ReleaseAllObject();
        // The purchase count is looked up by store item ID, not by the item's own ID.
        goods.ForEach(row =>
            m_goGoodsList.AddObject<CUIGuildRewardGoodsSlot>()
                .SetStoreData(row, _bought.Find(entry => entry.m_nItemIdx == (int)row.Store_Item_ID).m_nBuyCnt));
        m_GiftList.ReleaseAllObject();
        foreach (CGuildPresentLog present in Data.m_listGuildPresentLog)
        {
            // Icon and name come from the goods with the same store item ID, while the receiver,
            // price and time come from the log entry. A new price in the store therefore doesn't
            // alter old entries.
            m_GiftList.AddObject<CUIGuildRewardViewGiftListSlot>()
                .Show(present, goods.Find(row => row.Store_Item_ID == present.m_nItemIdx));
        }
        m_goEmptyList.Node.ActiveSelf = Data.m_listGuildPresentLog.Count == 0;
    }
}

/// <summary>A present on sale.</summary>
internal sealed class CUIGuildRewardGoodsSlot : CUIBase
{
    /// <summary>
    /// Negative because 0 already means that the limit is used up.
    /// </summary>
    public const int NoLimit = -1;

    [Widget] private UIButton m_btnSlot = null!;
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_txtGoodsName = null!;
    [Widget] private Label m_txtCost = null!;
    [Widget] private Label m_txtBuyLimitCondition = null!;
    [Widget] private Node m_goLevelcondition = null!;
    [Widget] private Label m_txtLevelcondition = null!;
    private int m_nPurchasesCount = NoLimit;

    public CGameTable.SNpcStoreItem Goods { get; private set; }

    public void SetStoreData(CGameTable.SNpcStoreItem goods, int bought)
    {
        Goods = goods;
        m_ItemSlot.SetIcon(goods.Item_Id, EEquipType.ET_None, goods.Item_Count, 0, false, false);
        m_txtGoodsName.Text = CGameTable.ItemData.GetValue(goods.Item_Id)?.Name ?? "";
        m_txtCost.Text = StringHelper.GroupSeparator(goods.Money_Value);
        bool enough = CNetData.s_Instance.m_PropertyData.PropertyCheck(goods.Money_Type, goods.Money_Value);
        m_txtCost.Color = Theme.Current.Color(enough ? "text.strong" : "bad");
        // A guild at exactly the required level may buy.
        bool locked = CNetData.s_Instance.GetGuildLevel() < goods.Open_GuildLvLimit;
        m_goLevelcondition.ActiveSelf = locked;
        m_txtLevelcondition.Text = Format("Text_GuildRaidLimitLevel", goods.Open_GuildLvLimit);
        CGameUtility.SetButtonActive(m_btnSlot, Needs.That(!locked, "ERR_GUILD_INVALID_LEVEL"), withText: false);
        // In the table, a limit of 0 means unlimited. Otherwise the rest is kept at 0 or more: a
        // limit of 5 with 2 bought leaves 3, and with 7 bought leaves 0. Without the floor, 6
        // bought would give -1 and be taken for NoLimit.
        m_nPurchasesCount = Goods.Goods_LimitCount == 0 ? NoLimit : Math.Max(0, Goods.Goods_LimitCount - bought);
        string reset = Goods.Reset_Type switch
        {
            ENpcShopResetType.NSRT_NONE or ENpcShopResetType.NSRT_DAILY => "Text_Store_EveryDay",
            ENpcShopResetType.NSRT_WEEKLY => "Text_Store_EveryWeek",
            ENpcShopResetType.NSRT_MONTHLY => "Text_Store_EveryMonth",
            ENpcShopResetType.NSRT_UNLIMIT => "Text_Store_SeasonLimit",
            _ => "Text_Store_AllDay",
        };
        // Counts what was bought against the full limit, such as 2/5, unlike the purchase popup,
        // which counts the chosen members against the rest.
        m_txtBuyLimitCondition.Text = m_nPurchasesCount == NoLimit ? "" : $"{GetValue(reset)}, {bought}/{Goods.Goods_LimitCount}";
    }

    protected override void OnCreate() => m_btnSlot.Clicked.Add(() => Node.GetAbove<CUIGuildRewardView>()!.Buy(Goods, m_nPurchasesCount));
}

/// <summary>A present that a member has received.</summary>
internal sealed class CUIGuildRewardViewGiftListSlot : CUIBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtReceiver = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Label m_txtTime = null!;

    public void Show(CGuildPresentLog present, CGameTable.SNpcStoreItem goods)
    {
        m_ItemSlot.SetIcon(goods.Item_Id, EEquipType.ET_None, goods.Item_Count, 0, false, false);
        m_txtItemName.Text = CGameTable.ItemData.GetValue(goods.Item_Id)?.Name ?? "";
        m_txtReceiver.Text = present.m_CharName;
        m_txtPrice.Text = StringHelper.GroupSeparator(present.m_lItemPrice);
        m_txtTime.Text = StringHelper.DayAndTime(present.m_tDate);
    }
}

/// <summary>What members must have done to receive presents. Only the guild master can change it.</summary>
internal sealed class GuildRewardSetting : CUIBase
{
    [Widget] private UIButton m_btnWeek = null!;
    [Widget] private Label m_txtWeek = null!;
    [Widget] private UIButton m_btnContents = null!;
    [Widget] private Label m_txtContents = null!;
    [Widget] private UIToggle m_tgEnemyPK = null!;

    private static CGameTable.CGuildData Rules => CGameTable.GuildData;

    public void Open()
    {
        // Lifts a stored score below the game's minimum, so that the label shows what is really
        // required: 0 becomes 100 if the minimum is 100. This step alone doesn't save the options.
        COption.GuildRewardThisWeekContrituion = Math.Max(COption.GuildRewardThisWeekContrituion, Rules.Gift_Restricted_Score);
        m_tgEnemyPK.SetQuietly(COption.GuildRewardEnemyPKNonJoinException == 1);
        Show();
    }

    protected override void OnCreate()
    {
        m_btnWeek.Clicked.Add(() =>
            Enter("Text_InputWeeklyContribution", Rules.Gift_Restricted_Score, Rules.Gift_WeekScore_Max,
                static score => COption.GuildRewardThisWeekContrituion = score));
        m_btnContents.Clicked.Add(() =>
            Enter("Text_InputContentsParticipation", 0, Rules.Gift_ContentsScore_Max,
                static score => COption.nGuildRewardContentsJoinUsScore = score));
        m_tgEnemyPK.Changed.Add(static on =>
        {
            // Stored as a number; the readers compare it with 1.
            COption.GuildRewardEnemyPKNonJoinException = on ? 1 : 0;
            COption.Save();
        });
    }

    private void Show()
    {
        m_txtWeek.Text = Format("Text_AndMoreThan", StringHelper.GroupSeparator(COption.GuildRewardThisWeekContrituion));
        m_txtContents.Text = Format("Text_AndMoreThan", StringHelper.GroupSeparator(COption.nGuildRewardContentsJoinUsScore));
    }

    /// <summary>
    /// Asks for a score between the two limits. On confirmation the value is set first, then saved
    /// and shown, since Save and Show both read the options. If the number pad can't be opened, the
    /// setting stays as it is.
    /// </summary>
    private void Enter(string title, int least, int most, Action<int> set)
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            pad.AttachObject(Node, () => least, () => most, null, score =>
            {
                set((int)score);
                COption.Save();
                Show();
                pad.Close();
            }, "Msg_Guild_TargetSetting_Score_Max", "", blMinValueSkip: false, title);
            // Follows AttachObject, which gives the pad the lower limit.
            pad.SetMin();
        }
    }
}
