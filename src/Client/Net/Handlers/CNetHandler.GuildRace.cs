/*
 * Sends the player's guild race requests to the server and takes in the answers. A request method
 * only sends a message; the handler marked with the matching Answer attribute later writes the
 * result to NetData and then raises GuildTold with the news Race, so listeners read data that is
 * already up to date. A refusal goes through TellFailure, and in most handlers the stored data
 * then stays as it was. The reward is the exception in its flow: its request carries the coin
 * balance along, and its answer works out the gain from it.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>The guild race: guilds collect points from Monday to Friday.</summary>
internal sealed partial class CNetHandler
{
    private const float RacePointTime = 2;

    /// <summary>Raised with the guild coins that the player has got for the last race; 0 if the server tells of them only later.</summary>
    public Signal<long> GuildRaceRewarded { get; } = new();

    public void cs_guild_race_apply_req() => Send(CS_GUILD_RACE_APPLY_REQ());
    public void cs_guild_race_info_req() => Ask(CS_GUILD_RACE_INFO_REQ());
    /// <summary>
    /// The balance before the request travels with it, and sc_guild_race_reward_ack gets it back
    /// through Asked to work out the gain.
    /// </summary>
    public void cs_guild_race_reward_req() => SendAndWait(CS_GUILD_RACE_REWARD_REQ(), NetData.m_PropertyData.GuildCoin);
    public void cs_guild_race_member_cur_ranking_req() => Ask(CS_GUILD_RACE_MEMBER_CUR_RANKING_REQ());
    public void cs_guild_race_last_ranking_req() => AskAndWait(CS_GUILD_RACE_LAST_RANKING_REQ());
    public void cs_guild_race_guild_cur_ranking_req() => AskAndWait(CS_GUILD_RACE_GUILD_CUR_RANKING_REQ());

    [Answer(Protocol.SC_GUILD_RACE_APPLY_ACK)]
    private void sc_guild_race_apply_ack(Protocol.ErrorCode result)
    {
        // TellFailure returns true for a refusal, so the flag, the news and the box come only
        // after a success.
        if (!TellFailure(result))
        {
            NetData.m_GuildRaceInfo.bMyGuildRaceApply = true;
            GuildTold.Raise(EGuildNews.Race);
            TellInBox(CLocalization.Format("Text_GuildRace_GuildApply", NetData.GetGuildName()), buttons: EServerBox.Ok);
        }
    }

    [Answer(Protocol.SC_GUILD_RACE_INFO_ACK)]
    private void sc_guild_race_info_ack(Protocol.ErrorCode result, CGuildRaceInfo guildRace)
    {
        // A refusal stores null in place of the answer's record, and the news goes out in both
        // cases, so listeners must cope with a missing record.
        NetData.SetGuildRaceInfo(TellFailure(result) ? null : guildRace);
        GuildTold.Raise(EGuildNews.Race);
    }

    [Answer(Protocol.SC_GUILD_RACE_MEMBER_CUR_RANKING_ACK)]
    private void sc_guild_race_member_cur_ranking_ack(Protocol.ErrorCode result, List<CGuildRaceMemberRank> guildRaceMemberRanks)
    {
        if (!TellFailure(result))
        {
            // The same list object is emptied and refilled, so whoever holds it sees the new
            // ranking. A refusal keeps the former one.
            NetData.CurGuildRaceMemberRankList.Clear();
            NetData.CurGuildRaceMemberRankList.AddRange(guildRaceMemberRanks);
            GuildTold.Raise(EGuildNews.Race);
        }
    }

    [Answer(Protocol.SC_GUILD_RACE_GUILD_CUR_RANKING_ACK)]
    private void sc_guild_race_guild_cur_ranking_ack(Protocol.ErrorCode result, long next, List<CGuildRaceRankInfo> guilds)
    {
        if (!TellFailure(result))
        {
            NetData.m_GuildRaceRankList.Set(guilds, next);
            GuildTold.Raise(EGuildNews.Race);
        }
    }

    [Answer(Protocol.SC_GUILD_RACE_LAST_RANKING_ACK)]
    private void sc_guild_race_last_ranking_ack(Protocol.ErrorCode result, List<CGuildRaceRankInfo> guilds)
    {
        if (!TellFailure(result))
        {
            NetData.m_GuildRacePrevRankList.Set(guilds);
            GuildTold.Raise(EGuildNews.Race);
        }
    }

    [Answer(Protocol.SC_GUILD_RACE_TIER_MARK_EQUIP_ACK)]
    private void sc_guild_race_tier_mark_equip_ack(Protocol.ErrorCode result, int unused) => TellFailure(result);

    [Answer(Protocol.SC_GUILD_RACE_REWARD_ACK)]
    private void sc_guild_race_reward_ack(Protocol.ErrorCode result)
    {
        // Three refusals have a text of their own. Other results, success included, give null
        // here, and TellFailure then gets no special text.
        string? refusal = result switch
        {
            ERR_GUILD_RACE_REWARD_TAKE => "server_error_615",
            ERR_GUILD_RACE_REWARD_MIN_POINT => "GuildRace_Reward_GetReward_Popup_Help_02",
            ERR_GUILD_RACE_REWARD_MIN_CONTRIBUTEPOINT => "GuildRace_Reward_GetReward_Popup_Help_01",
            _ => null,
        };
        if (!TellFailure(result, refusal == null ? null : CLocalization.GetValue(refusal)))
        {
            // Cleared before the news is raised, so that a listener doesn't find the reward still
            // on offer.
            NetData.m_GuildRaceInfo.bCanTakeReward = false;
            GuildTold.Raise(EGuildNews.Race);
            // With 500 coins at the request and 620 now, this raises 120. If the new balance
            // hasn't arrived yet, it is 500 - 500 = 0.
            GuildRaceRewarded.Raise(NetData.m_PropertyData.GuildCoin - Asked<long>());
        }
    }

    [Answer(Protocol.SC_GUILD_RACE_POINT_ACK)]
    private void sc_guild_race_point_ack(long points)
    {
        // Zero or fewer points show no notice.
        if (points > 0)
        {
            CNotice.ShowMissionInfo(CLocalization.Format("GuildRace_GetRacePoint_Text", StringHelper.GroupSeparator(points)),
                RacePointTime);
        }
    }
}
