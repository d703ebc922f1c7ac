namespace Tiv;

/// <summary>Rankings, in as many answers as the server likes, and the badges of the best.</summary>
internal sealed partial class CNetHandler
{
    private const int MedalCount = 3;
    private const int ClassCount = 7;

    public void cs_player_character_rank_list_req(uint nPlayerUID, int nType) => AskRanking(Protocol.CS_PLAYER_CHARACTER_RANK_LIST_REQ, nPlayerUID, nType);
    public void cs_player_power_rank_list_req(uint nPlayerUID, int nType) => AskRanking(Protocol.CS_PLAYER_POWER_RANK_LIST_REQ, nPlayerUID, nType);
    public void cs_world_character_rank_list_req(uint nPlayerUID, int nType) => AskRanking(Protocol.CS_WORLD_CHARACTER_RANK_LIST_REQ, nPlayerUID, nType);
    public void cs_world_power_rank_list_req(uint nPlayerUID, int nType) => AskRanking(Protocol.CS_WORLD_POWER_RANK_LIST_REQ, nPlayerUID, nType);
    public void cs_player_season_achieve_rank_list_req(uint nPlayerUID, int nType) => AskRanking(Protocol.CS_PLAYER_SEASON_ACHIEVE_RANK_LIST_REQ, nPlayerUID, nType);

    public void cs_world_guild_rank_list_req() => Ask(Protocol.CS_WORLD_GUILD_RANK_LIST_REQ, NetData.MyPlayerID);

    private void AskRanking(int id, uint player, int type)
    {
        CNetMsg msg = FreeSendMsg(id);
        msg.Add(player);
        msg.Add(type);
        Ask(msg);
    }

    [Answer(Protocol.SC_PLAYER_CHARACTER_RANK_LIST_ACK)]
    private void sc_player_character_rank_list_ack(CNetMsg msg) => ReadRanking(msg, NetData.m_DicRankCharData);

    [Answer(Protocol.SC_PLAYER_POWER_RANK_LIST_ACK)]
    private void sc_player_power_rank_list_ack(CNetMsg msg) => ReadRanking(msg, NetData.m_DicRankPowerData);

    [Answer(Protocol.SC_WORLD_CHARACTER_RANK_LIST_ACK)]
    private void sc_world_character_rank_list_ack(CNetMsg msg) => ReadRanking(msg, NetData.m_DicWorldRankCharData);

    [Answer(Protocol.SC_WORLD_POWER_RANK_LIST_ACK)]
    private void sc_world_power_rank_list_ack(CNetMsg msg) => ReadRanking(msg, NetData.m_DicWorldRankPowerData);

    [Answer(Protocol.SC_PLAYER_SEASON_ACHIEVE_RANK_LIST_ACK)]
    private void sc_player_season_achieve_rank_list_ack(CNetMsg msg) => ReadRanking(msg, NetData.dictSeasonRankData);

    [Answer(Protocol.SC_WORLD_GUILD_RANK_LIST_ACK)]
    private void sc_world_guild_rank_list_ack(CNetMsg msg)
    {
        msg.GetUint();
        NetData.m_ListWorldRankGuildData.ResetTime = msg.GetLong();
        bool last = msg.GetInt() == LastPage;
        ReadPage(msg, NetData.m_ListWorldRankGuildData, last);
    }

    [Answer(Protocol.SC_PLAYER_CHARACTER_RANK_MEDAL_LIST_ACK)]
    private void sc_player_character_rank_rank_medal_list_ack(CNetMsg msg) => ReadMedals(msg, NetData.m_ListRankPlayer, MedalCount, static (player, rank) => player.SetRankEffect(rank));

    [Answer(Protocol.SC_PLAYER_POWER_RANK_MEDAL_LIST_ACK)]
    private void sc_player_power_rank_medal_list_ack(CNetMsg msg) =>
        ReadMedals(msg, NetData.m_ListClassPower, MedalCount * ClassCount, static (player, rank) => player.SetPowerEffect(rank));

    private void ReadRanking<T>(CNetMsg msg, Dictionary<int, CNetData.Ranking<T>> known) where T : IWireRecord, new()
    {
        msg.GetUint();
        long until = msg.GetLong();
        CNetData.Ranking<T> list = known.GetOrCreateValue(msg.GetInt());
        list.ResetTime = until;
        bool last = msg.GetInt() == LastPage;
        ReadPage(msg, list, last);
    }

    private static void ReadMedals(CNetMsg msg, List<uint> holders, int count, Action<CActorPlayer, int> wear)
    {
        msg.GetUint();
        foreach (uint holder in holders)
        {
            Wear(holder, 0);
        }
        holders.Clear();
        for (int i = 0; i < count; i++)
        {
            holders.Add(msg.GetUint());
            Wear(holders[i], i % MedalCount + 1);
        }

        void Wear(uint holder, int rank)
        {
            if (CResManager.s_Instance.FindPlayer(holder) is { } player)
            {
                wear(player, rank);
            }
        }
    }
}
