/*
 * Asks for bounties on players, passes the lists to windows and collects the money that is paid
 * back. Both cashback answers can lead to TakeCashBack, which announces the sum and asks for the
 * player's own state and the list again. The answer about that state replaces
 * NetData.m_myPkWantedData and sets the dots. Sub_PvpWantedDone is switched on by
 * sc_player_wanted_dead_ack and off again once both amounts in that state are 0.
 */
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Bounties on players.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Page counts from 1, while cs_player_wanted_list_req counts from 0: asking for page 0 brings
    /// Page 1.
    /// </summary>
    public Signal<(int Page, int LastPage, List<CNetData.CPkWantedInfo> Players)> WantedListed { get; } = new();
    public Signal<List<CNetData.CPhenomenonMyCommissionData>> MyCommissionsListed { get; } = new();
    public Signal<int> WantedCashBack { get; } = new();

    public void cs_player_wanted_my_info_req() => Ask(CS_PLAYER_WANTED_MY_INFO_REQ(NetData.MyPlayerID));
    public void cs_player_wanted_cashback_req() => Send(CS_PLAYER_WANTED_CASHBACK_REQ(NetData.MyPlayerID));
    public void cs_player_wanted_cashback_cancel_req() => Send(CS_PLAYER_WANTED_CASHBACK_CANCEL_REQ(NetData.MyPlayerID));
    public void cs_player_wanted_mylist_req() => AskAndWait(() => Ask(CS_PLAYER_WANTED_MYLIST_REQ(NetData.MyPlayerID, 0)));
    public void cs_player_wanted_list_mywanted_req(int nTargetPlayerUID) =>
        Ask(CS_PLAYER_WANTED_LIST_MYWANTED_REQ(NetData.MyPlayerID, nTargetPlayerUID));

    public void cs_player_wanted_list_req(int nType, int nPage) =>
        Ask(CS_PLAYER_WANTED_LIST_REQ(NetData.MyPlayerID, nType, nPage));

    [Answer(Protocol.SC_PLAYER_WANTED_LIST_ACK)]
    private void sc_player_wanted_list_ack(int unused, int unused2, int page, int last, List<CNetData.CPkWantedInfo> players)
    {
        players.ForEach(player => cs_player_wanted_list_mywanted_req(player.nWantedPlayerUID));
        // The icon is renewed only if the player is on this page; otherwise it stays as it is. The
        // list can also arrive while the player has no actor, hence the check for an instance.
        if (players.Find(player => player.nWantedPlayerUID == NetData.MyPlayerID) is { } me && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.HudUnitManager?.SetWantedIcon(CGameTable.WantedData.GradeOf(me.nWantedCash));
        }
        WantedListed.Raise((page + 1, last, players));
    }

    [Answer(Protocol.SC_PLAYER_WANTED_MY_INFO_ACK)]
    private void sc_player_wanted_my_info_ack(CNetData.CMyPkWantedData mine)
    {
        NetData.m_myPkWantedData = mine;
        UISignal.SetSignal(Sub_PvpWanted, mine.nMyComplWantedCash > 0);
        // With 50 in nMyCancelWantedCash and 0 in nMyComplWantedCash, Sub_PvpWanted goes off but
        // Sub_PvpWantedDone keeps its state.
        if (mine is { nMyCancelWantedCash: 0, nMyComplWantedCash: 0 })
        {
            UISignal.SetSignal(Sub_PvpWantedDone, false);
        }
    }

    /// <summary>Ignored: the number of the player's own bounties is known from the list.</summary>
    [Answer(Protocol.SC_PLAYER_WANTED_LIST_MYWANTED_ACK)]
    private void sc_player_wanted_list_mywanted_ack(int unused, int unused2, int unused3) { }

    [Answer(Protocol.SC_PLAYER_WANTED_MYLIST_ACK)]
    private void sc_player_wanted_mylist_ack(int unused, int unused2, int unused3, List<CNetData.CPhenomenonMyCommissionData> commissions)
    {
        MyCommissionsListed.Raise(commissions);
    }

    [Answer(Protocol.SC_PLAYER_WANTED_CASHBACK_ACK)]
    private void sc_player_wanted_cashback_ack(int unused, int cash)
    {
        if (cash > 0)
        {
            TakeCashBack(cash);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("Text_NoWantedRewardCashBack"));
        }
        // Cleared at once, without waiting for the state that TakeCashBack asks for. As this comes
        // last, listeners of WantedCashBack still see the old amount.
        NetData.m_myPkWantedData.nMyCancelWantedCash = 0;
    }

    [Answer(Protocol.SC_PLAYER_WANTED_CASHBACK_CANCEL_ACK)]
    private void sc_player_wanted_cashback_cancel_ack(int unused, int cash)
    {
        // There is no check for 0 here, so the listeners of WantedCashBack must accept an empty
        // sum.
        TakeCashBack(cash);
        NetData.m_myPkWantedData.nMyCancelWantedCash = 0;
    }

    [Answer(Protocol.SC_PLAYER_WANTED_HAVE_CASHBACK_ACK)]
    private void sc_player_wanted_have_cashback_ack(int unused) => NetData.m_blSignalAlramRewardMoney = true;

    [Answer(Protocol.SC_PLAYER_WANTED_DEAD_ACK)]
    private void sc_player_wanted_dead_ack()
    {
        // Switched on before the request, as its answer may switch the dot off again.
        UISignal.SetSignal(Sub_PvpWantedDone, true);
        cs_player_wanted_my_info_req(); // updates the diamonds that can be collected
    }

    private void TakeCashBack(int cash)
    {
        WantedCashBack.Raise(cash);
        cs_player_wanted_my_info_req();
        // The first page is loaded again, so a window showing a later page receives Page 1.
        cs_player_wanted_list_req(0, 0);
    }
}
