/*
 * Sells more rent time for the guild's hall. Ask opens the window for guild members only, and Open
 * fills the slots from the rent table and chooses the first. A touch on a slot comes back to
 * Choose, which keeps nothing but the slot's place in the list. Buy reads that place, goes through
 * the reasons to refuse and, once the player agrees, sends the place to the server.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Extends the rent of the guild's hall, up to a limit.</summary>
[Window(UI_UID.GuildAgtiPopup, "UI/AgitShopPopup", Layer.Popup, Content = [ContentDefine.CONTENT_NPC_GUILDAGITSHOP])]
internal sealed class CUIGuildAgitShopPopup : CUIPopup
{
    /// <summary>
    /// Seconds. Rents, the time left and the limit are kept in seconds and divided by this into
    /// whole days.
    /// </summary>
    private const int Day = 86_400;

    [Widget] private List<CUIGuildAgitShopSlot> m_listView = [];
    [Widget] private Label m_txtExtensionRemainTime = null!;
    [Widget] private UIButton m_btnBuyExtensionShop = null!;
    private int m_nSelectSlot;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static CGameTable.CGuildData Rules => CGameTable.GuildData;
    /// <summary>
    /// Seconds, never below 0. OnDraw and Buy both take 0 to mean that no rent is running.
    /// </summary>
    private static long TimeLeft => Math.Max(0, Data.m_GuildMyData.m_tAgitEndTime - GameTimer.GetServerTime());

    /// <summary>Called when the player talks to the keeper of the guild halls.</summary>
    public static void Ask()
    {
        if (Data.IsGuild())
        {
            CUIManager.s_Instance.OpenWindow(UI_UID.GuildAgtiPopup);
        }
        else
        {
            CNotice.Refuse(GetValue("Msg_CantGuildAgitBecauseNoGuld"));
        }
    }

    public override void Open()
    {
        base.Open();
        Net.cs_guild_detail_info_req();
        // A slot's place in m_listView is also its place in this array and the number that Buy
        // sends, so the orders must agree and there must be at least as many rents as slots.
        HallRent[] rents = GuildPrices.Rents(Rules);
        for (int choice = 0; choice < m_listView.Count; choice++)
        {
            m_listView[choice].SetSlotData(rents[choice].Gold, rents[choice].Level, rents[choice].Seconds / Day);
        }
        Choose(m_listView[0]);
    }

    public void Choose(CUIGuildAgitShopSlot slot)
    {
        // The slot must be one from m_listView, since Buy uses the place as an index without
        // testing it.
        m_nSelectSlot = m_listView.IndexOf(slot);
        m_listView.ForEach(other => other.SetSelected(other == slot));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.CloseWithGuild();
        m_btnBuyExtensionShop.Clicked.Add(Buy);
    }

    protected override void OnDraw() =>
        m_txtExtensionRemainTime.Text = TimeLeft == 0
            ? CUIGuildInfoView.HallTime(0)
            : Format("TextExtensionRemainTime", CUIGuildInfoView.HallTime(TimeLeft));

    private void Buy()
    {
        // Kept apart from the field, so that the answer buys what the question named even if
        // another slot is chosen meanwhile.
        int place = m_nSelectSlot;
        CUIGuildAgitShopSlot choice = m_listView[place];
        // The first test that fails gives the only message: rank, guild level, limit, then gold.
        if (!Data.IsGuildPosition((EGuildUserPosition)Rules.Agit_Rent))
        {
            CUITextHelper.NotGuildAuthorityMessageShow();
        }
        else if (!choice.IsCheckPossibleBuyGuildLevel())
        {
            CMessageBox.Show(Format("CantBuyBecauseGuildLevelMsg", choice.RequireGuildLevel));
        }
        else if (TimeLeft > 0 && choice.AgitExtensionDay + TimeLeft / Day >= Rules.Guild_Agit_LimitSec / Day)
        {
            // Whole days are compared, and reaching the limit is refused too. With a limit of 30
            // days and a choice of 7, 23.5 days left count as 23 and 7 + 23 = 30 is refused, while
            // 22.9 count as 22 and pass. Once the rent has ended, this test is skipped.
            CMessageBox.Show(GetValue("CantBuyBecauseGuildLimiteddayMsg"));
        }
        else if (Data.m_PropertyData.Gold < choice.RequireGold)
        {
            CUIStoreWindow.Offer(GetValue("msg_no_gold"));
        }
        else
        {
            string price = StringHelper.GroupSeparator(choice.RequireGold);
            string question = Format("AskBuyGuildAgitExtension", price, choice.AgitExtensionDay);
            CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_guild_agit_buy_req(place);
                }
            });
        }
    }
}

internal sealed class CUIGuildAgitShopSlot : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Label m_txtAgitRequireGold = null!;
    [Widget] private Label m_txtAgitShopExtension = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private Node m_ObjLock = null!;
    [Widget] private Node m_imgSelectFx = null!;

    public int RequireGold { get; private set; }
    public int RequireGuildLevel { get; private set; }
    public int AgitExtensionDay { get; private set; }

    public bool IsCheckPossibleBuyGuildLevel() => CNetData.s_Instance.GetGuildLevel() >= RequireGuildLevel;
    public void SetSelected(bool selected) => m_imgSelectFx.ActiveSelf = selected;

    public void SetSlotData(int gold, int level, int days)
    {
        RequireGold = gold;
        RequireGuildLevel = level;
        AgitExtensionDay = days;
        m_txtAgitRequireGold.Text = StringHelper.GroupSeparator(gold);
        m_txtAgitShopExtension.Text = Format("ExtensionAgit", days);
        m_txtLevel.Text = $"{GetValue("Text_GuildLevel")}{level}";
    }

    /// <summary>
    /// The lock is only a sign: Choose accepts a locked slot, and Buy refuses it by the same test.
    /// </summary>
    protected override void OnDraw() => m_ObjLock.ActiveSelf = !IsCheckPossibleBuyGuildLevel();

    /// <summary>
    /// The popup is looked up at each click, so the slot must stand below it in the tree of nodes.
    /// </summary>
    protected override void OnCreate() => m_Touch.Clicked.Add(() => Node.GetAbove<CUIGuildAgitShopPopup>()!.Choose(this));
}
