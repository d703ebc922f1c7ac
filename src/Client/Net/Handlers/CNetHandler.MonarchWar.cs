/*
 * Stores what the server tells about the guild league in NetData.MonarchWar and then raises a
 * signal, so listeners read the details from there. Rounds arrive in two steps: first the rounds,
 * then pages of members for each side, and the news goes out once the whole is complete. The
 * result of a match also comes as team data first and members afterwards. Rewards are gathered
 * page by page and sorted before they are announced. A few answers are just logged.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The guild league, in which two guilds fight each other.</summary>
internal sealed partial class CNetHandler
{
    public Signal<EMonarchWarNews> MonarchWarTold { get; } = new();

    public enum EMonarchWarNews
    {
        /// <summary>All rounds with their guilds have been received, or there are none.</summary>
        Rounds,
        /// <summary>
        /// Either the list of entered guilds or the data of the single joined guild has been
        /// replaced.
        /// </summary>
        Guilds,
        /// <summary>
        /// The counts of survivors, or those of kills and deaths, have been replaced.
        /// </summary>
        Figures,

        /// <summary>The match is over. Its result is stored.</summary>
        RoundEnd,

        /// <summary>The player is back home and can see the result.</summary>
        Result,

        /// <summary>A round has been decided, so the list of rounds is out of date.</summary>
        Decided,
    }

    /// <summary>Raised when the list of rewards is complete, with their sum and the date as yyyymmdd.</summary>
    public Signal<(long Cash, int Date)> MonarchWarRewards { get; } = new();

    /// <summary>The tax on sales to other worlds, in percent.</summary>
    public Signal<int> WorldTaxTold { get; } = new();

    /// <summary>Asks for the league's state. The answer is a notice with another name, so the request doesn't wait for it.</summary>
    public void cs_monarch_war_state_req() => Report(CS_MONARCH_WAR_STATE_REQ());
    public void cs_monarch_war_tax_rate_req() => Ask(CS_MONARCH_WAR_TAX_RATE_REQ());
    public void cs_monarch_war_reward_result_info_req() => Ask(CS_MONARCH_WAR_REWARD_RESULT_INFO_REQ());

    /// <summary>Asks for all rounds and guilds again.</summary>
    public void cs_monarch_war_round_info_req() => Ask(CS_MONARCH_WAR_ROUND_INFO_REQ());

    /// <summary>
    /// The time is stored before the state goes out, so a subscriber run by OnNext already finds
    /// the time that belongs to the new state.
    /// </summary>
    [Answer(Protocol.SC_MONARCH_WAR_STATE_NOTI)]
    private void sc_monarch_war_state_noti(int stateId, long at)
    {
        (EMonarchWarState state, long time) = ReadWarState<EMonarchWarState>(stateId, at);
        NetData.MonarchWar.m_dateServerEvent = GameTimer.UnixTimeToDateTime(time);
        NetData.MonarchWar.m_eState.OnNext(state);
    }

    [Answer(Protocol.SC_MONARCH_WAR_COUNT_DOWN_NOTI)]
    private void sc_monarch_war_count_down_noti(long serverTime, long start, int state) =>
        ReadCountdown(serverTime, start, EMapType.MT_MONARCH_WAR);

    /// <summary>
    /// Takes in the rounds without their members, which follow in pages of their own. Rounds that
    /// aren't played are left out, so nothing later waits for their members.
    /// </summary>
    [Answer(Protocol.SC_MONARCH_WAR_ROUND_INFO_ACK)]
    private void sc_monarch_war_round_info_ack(int player, List<LeagueRound<stMonarchWarDataInfo>> played)
    {
        List<LeagueRound<stMonarchWarDataInfo>> rounds = played.FindAll(static round => round.IsPlayed);
        // An answer to a request is the full list and replaces the old one. Without a request the
        // rounds are merged in, and a round with a known number overwrites the stored one.
        if (WasAsked)
        {
            NetData.MonarchWar.Rounds.Clear();
        }
        rounds.ForEach(round => NetData.MonarchWar.Rounds[round.nRound] = round);
        // With no played round there are no members to wait for, so the news is raised at once.
        // Otherwise the last page of members raises it.
        if (rounds.Count == 0)
        {
            MonarchWarTold.Raise(EMonarchWarNews.Rounds);
        }
    }

    /// <summary>
    /// Adds one page of members to one side of a match. The rounds must have been stored before,
    /// since the match is looked up among them.
    /// </summary>
    [Answer(Protocol.SC_MONARCH_WAR_ROUND_MEMBER_INFO_ACK)]
    private void sc_monarch_war_round_member_info_ack(int unused, int round,
        int war, int team, int page, List<stMonarchWarMember> monarchWarMembers)
    {
        bool last = page == LastPage;
        // A page for an unknown match or side is dropped, even if it is the last one.
        if (NetData.MonarchWar.FindMatch(round, war)?.Side(team) is not { } side)
        {
            return;
        }
        monarchWarMembers.ForEach(side.SetMemberData);
        // Once set, the mark stays set, whichever page comes next.
        side.m_bAddMemberComplete |= last;
        // Each side has its own last page, so this one may end a side while others are still open.
        // The news waits until all the league's data is there.
        if (last && NetData.MonarchWar.IsComplete())
        {
            MonarchWarTold.Raise(EMonarchWarNews.Rounds);
        }
    }

    [Answer(Protocol.SC_MONARCH_WAR_WORLD_GUILD_INFO_NOTI)]
    private void sc_monarch_war_world_guild_info_noti(int unused, long startDate, List<stMonarchWarWorldGuild> monarchWarWorldGuilds)
    {
        NetData.MonarchWar.m_tStartDate = startDate;
        NetData.MonarchWar.m_EntryGuildInfo.Clear();
        NetData.MonarchWar.m_EntryGuildInfo.AddRange(monarchWarWorldGuilds);
        MonarchWarTold.Raise(EMonarchWarNews.Guilds);
    }

    [Answer(Protocol.SC_MONARCH_WAR_JOIN_GUILD_INFO_NOTI)]
    private void sc_monarch_war_join_guild_info_noti(int unused, stMonarchWarGuild stGuildInfo)
    {
        NetData.MonarchWar.m_stGuildInfo = stGuildInfo;
        MonarchWarTold.Raise(EMonarchWarNews.Guilds);
    }

    [Answer(Protocol.SC_MONARCH_WAR_ROUND_TEAM_DATA_RESULT_NOTI)]
    private void sc_monarch_war_round_team_data_result_noti(int monarchWar_EndType, stMonarchWarTeamDataUpd stMonarchWar_Result)
    {
        // Here -1 means that no result is stored yet. The first notice fills it in, and repeated
        // ones change nothing and raise nothing as long as the value differs from -1.
        if (NetData.MonarchWar.m_nMonarchWar_EndType == -1)
        {
            NetData.MonarchWar.m_nMonarchWar_EndType = monarchWar_EndType;
            NetData.MonarchWar.m_stMonarchWar_Result = stMonarchWar_Result;
            // The signal is handed over as an action rather than raised directly, so TellRoundEnd
            // has control over the call.
            TellRoundEnd(() => MonarchWarTold.Raise(EMonarchWarNews.RoundEnd));
        }
    }

    /// <summary>
    /// The members go into the result that is stored at this moment. The team data notice replaces
    /// that result, so it has to come before them.
    /// </summary>
    [Answer(Protocol.SC_MONARCH_WAR_ROUND_MEMBER_DATA_RESULT_NOTI)]
    private void sc_monarch_war_round_member_data_result_noti(int unused, int team, int unused2, List<stMonarchWarMember> monarchWarMembers)
    {
        if (NetData.MonarchWar.m_stMonarchWar_Result.Side(team) is { } side)
        {
            monarchWarMembers.ForEach(side.SetMemberData);
        }
    }

    [Answer(Protocol.SC_MONARCH_WAR_SURVIVOR_COUNT_INFO_NOTI)]
    private void sc_monarch_war_survivor_count_info_noti(int blueSurvivors, int redSurvivors)
    {
        NetData.MonarchWar.m_nMonarchWar_Survivor_BlueTeam_Count = blueSurvivors;
        NetData.MonarchWar.m_nMonarchWar_Survivor_RedTeam_Count = redSurvivors;
        MonarchWarTold.Raise(EMonarchWarNews.Figures);
    }

    [Answer(Protocol.SC_MONARCH_WAR_KILL_DIE_COUNT_ACK)]
    private void sc_monarch_war_kill_die_count_ack(int kills, int deaths)
    {
        NetData.MonarchWar.m_nMonarchWar_KillCount = kills;
        NetData.MonarchWar.m_nMonarchWar_DeathCount = deaths;
        MonarchWarTold.Raise(EMonarchWarNews.Figures);
    }

    [Answer(Protocol.SC_MONARCH_WAR_REWARD_RESULT_INFO_ACK)]
    private void sc_monarch_war_reward_result_info_ack(int unused, long cash, int date, int page, List<StMonarchWarRewardData> part)
    {
        List<StMonarchWarRewardData> rewards = NetData.MonarchWar.m_ListRewardResultData;
        // Pages are collected in the stored list, and nothing is sorted or announced until
        // TakePage reports that the list is complete.
        if (TakePage(rewards, part, page))
        {
            // Comparing b with a gives a descending order: by round joined, then by cash, then
            // with the final winner first. A guild with round 3 and 500 cash thus comes before one
            // with round 2 and 900, and cash counts only within the same round.
            rewards.Sort((a, b) => Order(b).CompareTo(Order(a)));
            MonarchWarRewards.Raise((cash, date));
        }

        (int, long, bool) Order(StMonarchWarRewardData guild) =>
            (guild.m_nJoinRound, guild.m_lRewardCash, NetData.MonarchWar.CheckFinalWinGuild(guild.m_nGuildID));
    }

    [Answer(Protocol.SC_MONARCH_WAR_WIN_INFO_NOTI)]
    private void sc_monarch_war_win_info_noti(int round, int size, int world)
    {
        // The text depends on whether the winning world is the player's own; the world's name and
        // the round's name are filled into either.
        string key = world == m_nWorldIndex ? "Monarch_Result_Notice" : "Monarch_Result_Notice_Lose";
        string name = LeagueRules.RoundName(round, size, LeagueRules.Pair);
        string text = CLocalization.Format(key, CGameTable.LocalWorldName.GetValue(world), name);
        ChattingHelper.Announce(text, kind: NewsKind.Warning, stillTrue: CNotice.WhileFresh());
        MonarchWarTold.Raise(EMonarchWarNews.Decided);
    }

    [Answer(Protocol.SC_MONARCH_WAR_TAX_RATE_ACK)]
    private void sc_monarch_war_tax_rate_ack(int unused, int taxRate)
    {
        WorldTaxTold.Raise(taxRate);
    }

    /// <summary>
    /// Changes no stored state; the state itself is taken from sc_monarch_war_state_noti.
    /// </summary>
    [Answer(Protocol.SC_MONARCH_WAR_STATE_ACK)]
    private void sc_monarch_war_state_ack(int type, Protocol.ErrorCode result, int player,
        CNetData.stOccupyWarTotalResult unused) =>
        Logger.Info($"The war's state was set: kind {type}, result {result}, player {player}.");

    [Answer(Protocol.SC_MONARCH_WAR_HOW_CASH_CHEAT_ACK)]
    private void sc_monarch_war_how_cash_chat_ack(int unused, long amount)
    {
        Logger.Info($"The war's fund holds {amount}.");
    }
}
