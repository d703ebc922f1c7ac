/*
 * Lets a player look for guilds, apply to them, withdraw an application and see the ranking. Guild
 * lists and applications aren't stored here: the handlers pass them on in signals, with a flag
 * that tells listeners which kind of list it is. The ranking is the exception, as it arrives in
 * pages and is collected in NetData before listeners are told.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Other guilds: search, applications and ranking.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with recommended guilds or the results of a search.</summary>
    public Signal<(bool Search, List<CGuildData> Guilds)> GuildsListed { get; } = new();

    /// <summary>Raised with the guilds that the player has applied to: all of them, or a new one.</summary>
    public Signal<(bool All, List<CGuildJoinWaitData> Guilds)> GuildApplications { get; } = new();
    public Signal<uint> GuildApplicationWithdrawn { get; } = new();
    public Signal GuildRankingTold { get; } = new();

    public void cs_guild_list_req() => Ask(CS_GUILD_LIST_REQ());
    public void cs_guild_search_req(string name) => Ask(CS_GUILD_SEARCH_REQ(name));
    public void cs_guild_subscribe_by_player_req() => Ask(CS_GUILD_SUBSCRIBE_BY_PLAYER_REQ());
    public void cs_guild_subscribe_cancel_req(uint guild) => Send(CS_GUILD_SUBSCRIBE_CANCEL_REQ(guild));

    public void cs_guild_subscribe_add_req(uint guild, string greeting) =>
        Send(CS_GUILD_SUBSCRIBE_ADD_REQ(guild, greeting));

    public void cs_guild_rank_list_req() => Ask(CS_GUILD_RANK_LIST_REQ(NetData.MyPlayerID));

    [Answer(Protocol.SC_GUILD_LIST_ACK)]
    private void sc_guild_list_ack(List<(CGuildData Guild, bool Recommended)> guilds) => GuildsListed.Raise((false, Marked(guilds)));

    [Answer(Protocol.SC_GUILD_SEARCH_ACK)]
    private void sc_guild_search_ack(List<(CGuildData Guild, bool Recommended)> guilds)
    {
        // A search without a match raises no signal, so the list that listeners already have
        // stays.
        if (guilds.Count == 0)
        {
            // The name of the error code doubles as the key of the text, so renaming the enum
            // member would break the lookup.
            CNotice.Refuse(CLocalization.GetValue(nameof(ERR_NO_GUILD)));
            return;
        }
        GuildsListed.Raise((true, Marked(guilds)));
    }

    /// <summary>Notes for each guild whether it is recommended, as the message has this separately.</summary>
    private static List<CGuildData> Marked(List<(CGuildData Guild, bool Recommended)> guilds)
    {
        // The flag is set on the guild objects, and the new list refers to these same objects in
        // the same order. This needs CGuildData to be a class; with a struct the flag would be set
        // on a copy and lost.
        guilds.ForEach(static entry => entry.Guild.m_bRecommend = entry.Recommended);
        return guilds.ConvertAll(static entry => entry.Guild);
    }

    [Answer(Protocol.SC_GUILD_SUBSCRIBE_BY_PLAYER_ACK)]
    private void sc_guild_subscribe_by_player_ack(List<CGuildJoinWaitData> guildJoinWaits)
    {
        if (!WasAsked)
        {
            CNotice.Show(CLocalization.GetValue("msg_guild_declined")); // the only message that removes a refused application
        }
        // This is the complete list whether it was requested or not, so an application that was
        // refused is simply missing from it.
        GuildApplications.Raise((true, guildJoinWaits));
    }

    [Answer(Protocol.SC_GUILD_SUBSCRIBE_ADD_ACK)]
    private void sc_guild_subscribe_add_ack(Protocol.ErrorCode result, CGuildJoinWaitData guildJoinWait)
    {
        switch (result)
        {
            case 0:
                GuildApplications.Raise((false, [guildJoinWait]));
                break;
            // Not shown as a failure: the player's own guild is requested instead, and no pending
            // application is reported.
            case ERR_AUTO_GUILD_JOIN:
                cs_guild_myinfo_req();
                break;
            case ERR_NO_LEVEL:
                // The required level comes from the game table, as the answer only has the code.
                CNotice.Refuse(CLocalization.Format("msg_guild_join_level_lack", CGameTable.GuildData.Join_Level));
                break;
            default:
                ServerErrorCode(result);
                break;
        }
    }

    [Answer(Protocol.SC_GUILD_SUBSCRIBE_CANCEL_ACK)]
    private void sc_guild_subscribe_cancel_ack(Protocol.ErrorCode result, uint guild)
    {
        if (!TellFailure(result))
        {
            GuildApplicationWithdrawn.Raise(guild);
        }
    }

    [Answer(Protocol.SC_GUILD_RANK_LIST_ACK)]
    private void sc_guild_rank_list_ack(long resets, int page, List<CGuildRankData> part)
    {
        NetData.m_GuildRankResetTime = resets;
        // Listeners are told only once TakePage returns true, not for each page. The reset time is
        // simply overwritten by each page.
        if (TakePage(NetData.m_ListRankingData, part, page))
        {
            GuildRankingTold.Raise();
        }
    }
}
