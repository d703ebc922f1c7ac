/*
 * Handles alliances, enemies and revenge between guilds: it sends the player's requests and
 * applies the server's answers to NetData. After a change to allies or enemies the handlers mostly
 * don't patch the lists themselves but ask the server for the guild's record again, and AskAllies
 * asks for the open alliance applications too. TellAllies compares two states of the guild's
 * record and announces the differences in chat. The revenge part keeps a list of requests and a
 * history, each with its own signal, and can move the player to a target.
 */
using static Tiv.CNetData;
using static Tiv.CNetData.CGuildAllianceData.E_AllianceRequestType;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The guild's allies and enemies, and its members' requests for revenge.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The earliest Clock.RealNow at which the history may be asked for again. It starts at 0, so
    /// the first request isn't held back.
    /// </summary>
    private double _nextRevengeHistory;

    /// <summary>Raised with the player's number of requests for revenge, and the maximum.</summary>
    public Signal<(int Mine, int Most)> GuildRevengeTold { get; } = new();
    public Signal GuildRevengeHistoryTold { get; } = new();

    /// <summary>Raised when the guild has accepted the player's request for revenge.</summary>
    public Signal GuildRevengeAsked { get; } = new();

    // the server expects the guild's number three times
    public void cs_guild_alliance_askdel_req(int guild, bool delete, string name) =>
        Send(CS_GUILD_ALLIANCE_ASKDEL_REQ((uint)guild, (uint)guild, (uint)guild, delete ? 1 : 0, name));
    /// <summary>
    /// As in the alliance request, the flag goes out as 1 to delete and 0 to add. The answer
    /// handler tests for the same 1.
    /// </summary>
    public void cs_guild_enemy_adddel_req(int guild, bool delete, string name) =>
        Send(CS_GUILD_ENEMEY_ADDDEL_REQ((uint)guild, (uint)guild, (uint)guild, delete ? 1 : 0, name));
    public void cs_guild_alliance_ask_ans_req(int guild, bool accept) =>
        Send(CS_GUILD_ALLIANCE_ASK_ANS_REQ((uint)guild, (uint)guild, (uint)guild, accept ? 1 : 0));
    public void cs_guild_alliance_ask_list_req() => Ask(CS_GUILD_ALLIANCE_ASK_LIST_REQ());
    public void cs_guild_revenge_request_req(long death) => Send(CS_GUILD_REVENGE_REQUEST_REQ(death));
    public void cs_guild_revenge_pk_movemap_req(long death) => Send(CS_GUILD_REVENGE_PK_MOVEMAP_REQ(death));

    public void cs_guild_revenge_request_list_req() => Ask(CS_GUILD_REVENGE_REQUEST_LIST_REQ());

    /// <summary>Asks for the history. Not more than once a second: the answer doesn't mark its last part, so a second one would double the list.</summary>
    public void cs_guild_revenge_history_req()
    {
        // A request at 10.0 sets the limit to 11.0; one at 10.4 is dropped without a message or
        // signal, and one at 11.0 goes out again.
        if (Clock.RealNow >= _nextRevengeHistory)
        {
            _nextRevengeHistory = Clock.RealNow + 1;
            Ask(CS_GUILD_REVENGE_HISTORY_REQ());
        }
    }

    [Answer(Protocol.SC_GUILD_ALLIANCE_ASKDEL_ACK)]
    private void sc_guild_alliance_askdel_ack(int unused, Protocol.ErrorCode result,
        int unused2, int delete, [Sent(MAX_GUILD_NAME_SIZE)] string name)
    {
        if (TellFailure(result))
        {
            return;
        }
        // 1 means that the alliance is over, so the guild is removed by name at once. Otherwise
        // only an application was sent, and no ally is added here.
        if (delete == 1)
        {
            NetData.m_GuildMyData.RemoveAllianceGuild(name);
            CNotice.Log(CLocalization.GetValue("Done_AllianceEnded"));
            GuildTold.Raise(EGuildNews.Allies);
        }
        else
        {
            CNotice.Log(CLocalization.GetValue("Text_CompleteApplyGuildAlliance"));
        }
        // Both outcomes change what the server holds, so the record and the applications are
        // fetched again.
        AskAllies();
    }

    [Answer(Protocol.SC_GUILD_ALLIANCE_ASK_LIST_ACK)]
    private void sc_guild_alliance_ask_list_ack(int unused,
        List<(CGuildAllianceData.E_AllianceRequestType Type, CGuildAllianceData Guild)> asked)
    {
        List<CGuildAllianceData> requests = NetData.m_GuildMyData.ApplyGuildAlliance;
        requests.Clear();
        asked.ForEach(entry => NetData.m_GuildMyData.AddApplyGuildAlliance(entry.Type, entry.Guild));
        // Counted after the refill, and only for applications of the type Received. With three
        // entries, two of them received, the number is 2.
        NetData.m_nGuild_Alliancejoin = requests.Count(static guild => guild.RequestType == Received);
        GuildTold.Raise(EGuildNews.Allies);
    }

    [Answer(Protocol.SC_GUILD_ALLIANCE_ASK_ANS_ACK)]
    private void sc_guild_alliance_ask_ans_ack(int unused, Protocol.ErrorCode result, int unused2, int answer)
    {
        // ERR_GUILD_OVER_ALLI_CNT is let through on purpose: the lists are still asked for again,
        // and the refusal is shown at the end. Other errors stop here.
        if (result != 0 && result != ERR_GUILD_OVER_ALLI_CNT)
        {
            ServerErrorCode(result);
            return;
        }
        // 0 is what cs_guild_alliance_ask_ans_req sends for a declined application.
        if (answer == 0)
        {
            CNotice.Log(CLocalization.GetValue("Text_ComplmteCancelApplyGuildAlliance"));
        }
        AskAllies();
        if (result != 0)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_FailApplyAllianceGuild"));
        }
    }

    [Answer(Protocol.SC_GUILD_ENEMEY_ADDDEL_ACK)]
    private void sc_guild_enemy_adddel_ack(int unused, Protocol.ErrorCode result,
        int unused2, int removed, [Sent(MAX_GUILD_NAME_SIZE)] string name)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue(removed == 1 ? "Text_CompleteUnRegisterEnemyGuild" : "Text_CompleteRegisterEnemyGuild"));
            // The list of enemies isn't touched here; the change comes with the guild's record
            // that this asks for.
            cs_guild_detail_info_req();
        }
    }

    /// <summary>
    /// The entries in the message aren't read. Its arrival alone leads to a new request for the
    /// lists.
    /// </summary>
    [Answer(Protocol.SC_GUILD_ALLIANCEENEMEY_LIST_RESET_ACK)]
    private void sc_guild_allianceenemy_list_reset_ack(int unused, List<(int Unused, int Unused2)> unused2) => AskAllies();

    /// <summary>Tells members of both guilds about a new or ended alliance.</summary>
    private static void TellAllies(CGuildMyData before, CGuildMyData now)
    {
        if (before.GuildAlliance.Count == 0)
        {
            return; // the first record after joining isn't news
        }
        // The two calls swap the records: allies found only in the new one have begun, those found
        // only in the old one are over. With allies 5 and 7 before and 7 and 9 now, 9 is announced
        // as begun and 5 as over.
        Tell("msg_alliance_begun", now, before);
        Tell("msg_alliance_over", before, now);

        static void Tell(string text, CGuildMyData here, CGuildMyData there)
        {
            IEnumerable<uint> known = there.GuildAlliance.Values.Select(static ally => ally.m_nGuildUID);
            // Guilds are compared by number and not by name, so an ally that was merely renamed
            // isn't announced. Entries with the number 0 are skipped.
            foreach (CGuildAllianceData ally in here.GuildAlliance.Values.ExceptBy(known, static ally => ally.m_nGuildUID)
                .Where(static ally => ally.m_nGuildUID != 0))
            {
                ChattingHelper.Announce(CLocalization.Format(text, ally.m_GuildName));
            }
        }
    }

    [Answer(Protocol.SC_GUILD_ALLIANCE_ASK_NEW_ACK)]
    private void sc_guild_alliance_ask_new_ack()
    {
        // Only members whose position passes MayAlly fetch the new application; for others the
        // message has no effect.
        if (MayAlly)
        {
            cs_guild_alliance_ask_list_req();
        }
    }

    /// <summary>
    /// The position needed comes from the guild table and is checked at each use, so a change of
    /// position counts at once.
    /// </summary>
    private bool MayAlly => NetData.IsGuildPosition((EGuildUserPosition)CGameTable.GuildData.Union_SignUp);

    /// <summary>
    /// Sends two separate requests. Handlers call this after a change, so that allies and open
    /// applications are both renewed.
    /// </summary>
    private void AskAllies()
    {
        cs_guild_detail_info_req();
        cs_guild_alliance_ask_list_req();
    }

    [Answer(Protocol.SC_GUILD_REVENGE_REQUEST_LIST_ACK)]
    private void sc_guild_revenge_request_list_ack(int unused, int page, byte mine, byte most, [Sent(2)] List<CGuildRevengeNow> part)
    {
        List<CGuildRevengeNow> requests = NetData.GuildRevengeData.listRevenge;
        // TakePage gets the list, the new part and the page number. Sorting and the signal wait
        // until it returns true, so listeners aren't told of a list that is still being put
        // together.
        if (TakePage(requests, part, page))
        {
            // Ascending by expiry, so the request that runs out first stands at the top.
            requests.Sort(static (a, b) => a.tExpiredTime.CompareTo(b.tExpiredTime));
            GuildRevengeTold.Raise((mine, most));
        }
    }

    [Answer(Protocol.SC_GUILD_REVENGE_HISTORY_ACK)]
    private void sc_guild_revenge_history_ack(int unused, int unused2, [Sent(2)] List<CGuildRevengeHistory> history)
    {
        // The entries of this answer replace the former ones in the same list object.
        NetData.GuildRevengeData.listRevengeHistory.Clear();
        NetData.GuildRevengeData.listRevengeHistory.AddRange(history);
        GuildRevengeHistoryTold.Raise();
    }

    [Answer(Protocol.SC_GUILD_REVENGE_REQUEST_ACK)]
    private void sc_guild_revenge_request_ack(int unused, Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue("Text_GuildRevenge_Req_Success"));
            GuildRevengeAsked.Raise();
        }
    }

    /// <summary>Leads to the player on whom to take revenge.</summary>
    [Answer(Protocol.SC_GUILD_REVENGE_PK_MOVEMAP_ACK)]
    private void sc_guild_revenge_pk_movemap_ack(int unused, long unused2, Protocol.ErrorCode result, uint map, long zone, Vector3 place)
    {
        if (TellFailure(result))
        {
            return;
        }
        // Raised before any of the moves below, and also when the target is in the player's
        // present zone.
        PlaceLeft.Raise();
        CNotice.Log(CLocalization.GetValue("Text_GuildRevenge_Move_Success"));
        // A place of exactly zero means that no position was given, only a zone.
        bool anywhere = place == Vector3.Zero;
        if (zone == ZoneUID)
        {
            // Within the same zone the character is just set down, on the ground found near the
            // place. Without a position, a character or such ground it stays where it is.
            if (!anywhere && CActorMyPlayer.HasInstance && CGameUtility.SamplePosition(place, out Vector3 ground, sampleAllowed: true))
            {
                CActorMyPlayer.s_Instance.SetPosition(ground);
            }
        }
        else if (anywhere)
        {
            EnterZone(Travel.Order, map, 0, zone);
        }
        else
        {
            // Another zone with a known position: the place is handed on as sent, without the
            // search for ground, which is done only in the present zone.
            EnterZonePos(Travel.Order, map, place, zone);
        }
    }
}
