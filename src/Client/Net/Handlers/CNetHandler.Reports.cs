/*
 * Keeps the list of chat emotes and handles reports of players. The emote list is made of the free
 * ones from the game's table and those the server sends, and a purchase adds to it. For a report,
 * the last report time is asked first and ReportReady follows; the report itself is answered only
 * with the remaining count, so the reported ID is kept in the preferences meanwhile.
 */
namespace Tiv;

/// <summary>Buying emotes, and reports of players who misbehave.</summary>
internal sealed partial class CNetHandler
{
    private const string LastReported = "ReportPlayerID";

    /// <summary>Raised when the player can write the report.</summary>
    public Signal ReportReady { get; } = new();

    public void cs_buy_emoticon_req(int nEmoticonIdx) => Send(CS_BUY_EMOTICON_REQ(nEmoticonIdx));

    public void cs_player_report_req(ulong lTargetPlayerID)
    {
        Send(CS_PLAYER_REPORT_REQ(lTargetPlayerID));
        // Cut to int to fit the preferences. The answer cuts the IDs in the list the same way
        // before comparing, so both places must change together.
        Preferences.Current.Set(LastReported, (int)lTargetPlayerID);
    }

    public void cs_player_report_last_time_req(ulong lTargetPlayerID, string strTargetPlayerName)
    {
        Ask(CS_PLAYER_REPORT_LAST_TIME_REQ());
        // The answer brings only the time, so the target is kept here for whoever handles
        // ReportReady.
        NetData.m_lTargetPlayerID = lTargetPlayerID;
        NetData.m_strTargetPlayerName = strTargetPlayerName;
    }

    [Answer(Protocol.SC_EMOTICON_LIST_ACK)]
    private void sc_emoticon_list_ack(List<int> emoticons)
    {
        Dictionary<EPlayerClass, List<CGameTable.SEmoticon>> offers = CGameTable.Emoticon.DicClass;
        // Without offers for the player's class nothing is added, not even the emotes that were
        // sent.
        if (!offers.TryGetValue(NetData.GetMyPlayerClass(), out List<CGameTable.SEmoticon>? own))
        {
            return;
        }
        // Open type 0 marks the emotes that are added without being sent. A missing common list
        // counts as empty.
        foreach (CGameTable.SEmoticon free in own.Concat(offers.GetValueOrDefault(EPlayerClass.PC_COMMON) ?? [])
            .Where(static row => row.m_nOpenType == 0))
        {
            NetData.AddChatEmoticon(free.Index);
        }
        emoticons.ForEach(NetData.AddChatEmoticon);
        // Sorted once, after both sources have been added.
        NetData.SortChatEmoticon();
    }

    [Answer(Protocol.SC_BUY_EMOTICON_ACK, Done = "msg_buy_complete")]
    private void sc_buy_emoticon_ack(Protocol.ErrorCode result, int emoticon)
    {
        if (!TellFailure(result))
        {
            NetData.AddChatEmoticon(emoticon);
            NetData.SortChatEmoticon();
        }
    }

    [Answer(Protocol.SC_PLAYER_REPORT_ACK)]
    private void sc_player_report_ack(int reportableCnt)
    {
        NetData.m_nReportableCnt = reportableCnt;
        CNotice.Log(CLocalization.GetValue("Noti_ChatMessageReport_Text"));
        int reported = Preferences.Current.Get(LastReported, 0);
        NetData.m_listReportPlayer.RemoveAll(player => (int)player.m_uID == reported);
    }

    [Answer(Protocol.SC_PLAYER_REPORTABLE_CNT_RESET_ACK)]
    private void sc_player_reportable_cnt_reset_ack(int reportableCnt) => NetData.m_nReportableCnt = reportableCnt;

    [Answer(Protocol.SC_PLAYER_REPORT_LAST_TIME_ACK)]
    private void sc_player_report_last_time_ack(long reportCoolTime)
    {
        NetData.m_nReportCoolTime = reportCoolTime;
        ReportReady.Raise();
    }
}
