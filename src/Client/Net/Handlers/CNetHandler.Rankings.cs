/*
 * Asks the server for rankings of characters, power, season achievements and guilds, and takes in
 * the answers and the medal lists. A ranking arrives page by page: each answer picks its list in
 * NetData, by kind where there are several, and TakeRanking stores the reset time and hands the
 * page to TakePage. Medal lists arrive whole and go through GiveMedals, which takes the effect
 * from the old holders, stores the new ones and puts the effect on those it can find. The stored
 * holders are the state that links one medal answer to the next.
 */
namespace Tiv;

/// <summary>Rankings, which arrive in several messages, and the badges of the best players.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Also the divisor that restarts the rank at 1 for each class, so the size of the message and
    /// the ranks change together.
    /// </summary>
    private const int MedalCount = 3;
    /// <summary>
    /// The power medals come as 3 for each of 7 classes, so that answer holds 21 player IDs.
    /// </summary>
    private const int ClassCount = 7;

    public void cs_player_character_rank_list_req(uint nPlayerUID, int nType) =>
        Ask(CS_PLAYER_CHARACTER_RANK_LIST_REQ(nPlayerUID, nType));
    public void cs_player_power_rank_list_req(uint nPlayerUID, int nType) =>
        Ask(CS_PLAYER_POWER_RANK_LIST_REQ(nPlayerUID, nType));
    public void cs_world_character_rank_list_req(uint nPlayerUID, int nType) =>
        Ask(CS_WORLD_CHARACTER_RANK_LIST_REQ(nPlayerUID, nType));
    public void cs_world_power_rank_list_req(uint nPlayerUID, int nType) =>
        Ask(CS_WORLD_POWER_RANK_LIST_REQ(nPlayerUID, nType));
    public void cs_player_season_achieve_rank_list_req(uint nPlayerUID, int nType) =>
        Ask(CS_PLAYER_SEASON_ACHIEVE_RANK_LIST_REQ(nPlayerUID, nType));

    /// <summary>
    /// This ranking has no kinds, so its answer goes straight into one list instead of one looked
    /// up by kind.
    /// </summary>
    public void cs_world_guild_rank_list_req() => Ask(CS_WORLD_GUILD_RANK_LIST_REQ(NetData.MyPlayerID));

    [Answer(Protocol.SC_PLAYER_CHARACTER_RANK_LIST_ACK)]
    private void sc_player_character_rank_list_ack(uint unused, long until, int kind, int page, List<CNetData.CCharRankData> part) =>
        TakeRanking(NetData.m_DicRankCharData.GetOrCreateValue(kind), until, part, page);

    [Answer(Protocol.SC_PLAYER_POWER_RANK_LIST_ACK)]
    private void sc_player_power_rank_list_ack(uint unused, long until, int kind, int page, List<CNetData.CCharRankData> part) =>
        TakeRanking(NetData.m_DicRankPowerData.GetOrCreateValue(kind), until, part, page);

    [Answer(Protocol.SC_WORLD_CHARACTER_RANK_LIST_ACK)]
    private void sc_world_character_rank_list_ack(uint unused, long until, int kind, int page, List<CNetData.CCharWorldRankData> part) =>
        TakeRanking(NetData.m_DicWorldRankCharData.GetOrCreateValue(kind), until, part, page);

    [Answer(Protocol.SC_WORLD_POWER_RANK_LIST_ACK)]
    private void sc_world_power_rank_list_ack(uint unused, long until, int kind, int page, List<CNetData.CCharWorldRankData> part) =>
        TakeRanking(NetData.m_DicWorldRankPowerData.GetOrCreateValue(kind), until, part, page);

    [Answer(Protocol.SC_PLAYER_SEASON_ACHIEVE_RANK_LIST_ACK)]
    private void sc_player_season_achieve_rank_list_ack(uint unused, long until,
        int kind, int page, List<CNetData.CSeasonAchieveRankData> part) =>
        TakeRanking(NetData.dictSeasonRankData.GetOrCreateValue(kind), until, part, page);

    [Answer(Protocol.SC_WORLD_GUILD_RANK_LIST_ACK)]
    private void sc_world_guild_rank_list_ack(uint unused, long until, int page, List<CNetData.CGuildWorldRankData> part) =>
        TakeRanking(NetData.m_ListWorldRankGuildData, until, part, page);

    [Answer(Protocol.SC_PLAYER_CHARACTER_RANK_MEDAL_LIST_ACK)]
    private void sc_player_character_rank_rank_medal_list_ack(uint unused, [Sent(MedalCount)] uint[] players) =>
        GiveMedals(players, NetData.m_ListRankPlayer, static (player, rank) => player.SetRankEffect(rank));

    [Answer(Protocol.SC_PLAYER_POWER_RANK_MEDAL_LIST_ACK)]
    private void sc_player_power_rank_medal_list_ack(uint unused, [Sent(MedalCount * ClassCount)] uint[] players) =>
        GiveMedals(players, NetData.m_ListClassPower, static (player, rank) => player.SetPowerEffect(rank));

    private void TakeRanking<T>(CNetData.Ranking<T> list, long until, List<T> part, int page)
    {
        // Each page carries the reset time, so the one from the page that came last stays.
        list.ResetTime = until;
        TakePage(list, part, page);
    }

    private static void GiveMedals(uint[] players, List<uint> holders, Action<CActorPlayer, int> wear)
    {
        // The old holders lose their effect while their IDs are still known, because the list is
        // overwritten below. Whoever holds a medal again is set to 0 here and gets the new rank in
        // the second loop.
        foreach (uint holder in holders)
        {
            Wear(holder, 0);
        }
        // The list belongs to NetData and is changed in place, so the next answer finds these
        // holders in it.
        holders.Clear();
        holders.AddRange(players);
        for (int i = 0; i < players.Length; i++)
        {
            // Ranks run from 1 to 3 and start again for each class: index 2 gives 2 % 3 + 1 = 3,
            // index 3 gives 1, and index 4 gives 2. In the character list with its three IDs this
            // is just the index plus 1.
            Wear(holders[i], i % MedalCount + 1);
        }

        void Wear(uint holder, int rank)
        {
            // A holder who can't be found gets no effect now, but the ID stays in the list.
            if (CResManager.s_Instance.FindPlayer(holder) is { } player)
            {
                wear(player, rank);
            }
        }
    }
}
