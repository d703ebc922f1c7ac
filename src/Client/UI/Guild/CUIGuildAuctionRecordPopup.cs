/*
 * Lists past guild auctions, with one toggle for all and one for the player's own wins. Turning a
 * toggle on only sends a request; the rows are drawn by Show, which takes either the list just
 * received or the kept one. Each row then works out its texts from a single sale.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The guild's past auctions: all of them, or only those that the player won.</summary>
internal sealed class CUIGuildAuctionRecordPopup : InnerPopup
{
    [Widget] private CUIListView m_scrollViewRecordSlot = null!;
    [Widget] private UIToggle m_btnSortAllLog = null!;
    [Widget] private UIToggle m_btnSortMyLog = null!;
    [Widget] private Label m_txtGuideMsg = null!;

    /// <param name="again">True if the server was asked only a moment ago. The last list is then filtered here.</param>
    public void Show(bool again)
    {
        if (!IsVisible)
        {
            Open();
            // Set quietly, as a reported change would run the handler from UIInitial and ask the
            // server once more.
            m_btnSortAllLog.SetQuietly(true);
        }
        // A fresh list is taken as it is, since the request already said whose sales were wanted.
        // The kept list is filtered by the toggle: of 5 sales with 2 won by the player, it gives 2
        // rows or all 5.
        List<GuildAuctionLog> log = !again ? Data.m_listGuildAuctionLog
            : m_btnSortMyLog.On ? Data.m_listGuildAuctionLogTemp.FindAll(static sale => sale.m_nPlayerID == (int)Data.MyPlayerID)
            : Data.m_listGuildAuctionLogTemp;
        m_scrollViewRecordSlot.ReleaseAllObject();
        log.ForEach(sale => m_scrollViewRecordSlot.AddObject<CUIGuildAuctionRecordSlot>().Show(sale));
        m_txtGuideMsg.Text = log.Count > 0 ? "" : GetValue(m_btnSortMyLog.On ? "Text_Guild_NoWins" : "Text_Guild_NoSales");
    }

    public override void Open()
    {
        base.Open();
        UISignal.SetSignal(UISignal.ESignalType.Tap_GuildAuctionRecord, false);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Choose(m_btnSortAllLog, E_GuildAuctionLog.e_GuildAuctionLog_Search_All);
        Choose(m_btnSortMyLog, E_GuildAuctionLog.e_GuildAuctionLog_Search_My);

        static void Choose(UIToggle toggle, E_GuildAuctionLog whose) => toggle.Changed.Add(on =>
        {
            // Choosing one toggle turns the other off, and only the one that goes on may send a
            // request.
            if (on)
            {
                Net.cs_guildauction_log_list_req(whose);
            }
        });
    }
}

internal sealed class CUIGuildAuctionRecordSlot : CUIBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtUserName = null!;
    [Widget] private Label m_txtCash = null!;
    [Widget] private Label m_txtDateAndTime = null!;
    [Widget] private Label m_txtResultState = null!;

    public void Show(GuildAuctionLog sale)
    {
        m_ItemSlot.SetIcon((uint)sale.m_nItemIdx, EEquipType.ET_None, 1, 0, false, false);
        m_ItemSlot.SetSlotEvent(CUIGuild_New.s_Instance, CUISlotBase.EventType.Evt_Guild_Auction_Item);
        // An item that the table doesn't know gets an empty name instead of failing.
        m_txtItemName.Text = CGameTable.ItemData.GetValue((uint)sale.m_nItemIdx)?.Name ?? "";
        // A class of 0 or less means there is no buyer's class to show, so the picture is hidden.
        m_imgClass.Node.ActiveSelf = sale.m_nClass > 0;
        m_imgClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)sale.m_nClass);
        m_txtUserName.Text = sale.m_strPlayerName.Length == 0 ? "-" : sale.m_strPlayerName;
        m_txtCash.Text = StringHelper.GroupSeparator(sale.m_nCash);
        m_txtDateAndTime.Text = StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(sale.m_eventTime), 0, 5, -1);
        // The order matters: unsold and deleted auctions are sorted out first, whoever is named in
        // them. Every other state counts as sold, and the player's id then only decides between
        // "mine" and "somebody's".
        m_txtResultState.Text = GetValue((E_GuildAuctionState)sale.m_byState switch
        {
            E_GuildAuctionState.e_GuildAuctionState_Passin => "Text_GuildAuctionResultPassin",
            E_GuildAuctionState.e_GuildAuctionState_Delete => "Text_GuildAuctionResultFail",
            _ when sale.m_nPlayerID == (int)CNetData.s_Instance.MyPlayerID => "Text_GuildAuctionResultMYSuccess",
            _ => "Text_GuildAuctionResultSuccess",
        });
    }
}
