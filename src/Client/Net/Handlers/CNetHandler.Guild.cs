/*
 * Follows the player's membership in a guild. sc_guild_myinfo_ack is the centre: by the server's
 * answer it calls BeginMembership or EndMembership, and founding a guild leads there by asking for
 * the information again. BeginMembership compares the new data with the old before storing it,
 * then requests the guild's record and members. Both ways update the character through WearGuild
 * and tell the windows through GuildTold.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The player's guild: founding, membership and leaving.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The guild's buffs have the ids from FirstBuffOfGuild to LastBuffOfGuild, both included.
    /// EndMembership ends them all.
    /// </summary>
    private const int LastBuffOfGuild = 43;
    private const int FirstBuffOfGuild = 41;

    /// <summary>
    /// Raised after NetData has been changed, with the part that is new, so that windows can ignore
    /// news they don't show.
    /// </summary>
    public Signal<EGuildNews> GuildTold { get; } = new();

    public enum EGuildNews
    {
        /// <summary>The player has joined or left a guild, or their rights have changed.</summary>
        Membership,

        /// <summary>The guild has lost its castle; windows that show it have to close.</summary>
        CastleLost,

        /// <summary>The guild's record has arrived or has been changed.</summary>
        Record,
        Members,
        Applicants,
        Allies,
        Auction,
        Race,
        Presents,

        /// <summary>The weekly upkeep has been paid.</summary>
        Upkeep,
    }

    public void cs_guild_myinfo_req() => Ask(CS_GUILD_MYINFO_REQ());
    public void cs_guild_detail_info_req() => Ask(CS_GUILD_DETAIL_INFO_REQ());
    public void cs_guild_leave_req() => Send(CS_GUILD_LEAVE_REQ());
    public void cs_guild_disband_req() => Send(CS_GUILD_DISBAND_REQ(NetData.MyPlayerID));

    public void cs_guild_create_req(string name, short mark) => Send(CS_GUILD_CREATE_REQ(name, mark));

    [Answer(Protocol.SC_GUILD_CREATE_ACK)]
    private void sc_guild_create_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue("msg_guild_create_ok"));
            // The answer carries no data of the new guild. Asking for it leads to BeginMembership,
            // which stores it.
            cs_guild_myinfo_req();
        }
    }

    [Answer(Protocol.SC_GUILD_MYINFO_ACK)]
    private void sc_guild_myinfo_ack(Protocol.ErrorCode result, CGuildMyInfo guildMy)
    {
        // A failure that comes unasked while the player has a guild means removal from it. The
        // notice needs the guild's name, so it is made before EndMembership gives the guild up.
        if (!WasAsked && result != 0 && NetData.IsGuild())
        {
            CNotice.Show(CLocalization.Format("msg_guild_removed", NetData.GetGuildName()));
            EndMembership();
            return;
        }
        // A failure and a guild id of 0 are treated alike: in both cases the player has no guild.
        CGuildMyInfo? mine = TellFailure(result) ? null : guildMy;
        if (mine is { m_nGuildUID: not 0 })
        {
            // Must be checked before BeginMembership, which overwrites the old id of 0. After a
            // request of the player's own, such as after founding a guild, this notice is left
            // out.
            if (!WasAsked && NetData.m_MyPlayer.m_nGuildUID == 0)
            {
                // the guild has accepted the player's application
                CNotice.Show(CLocalization.GetValue(nameof(Protocol.ErrorCode.ERR_AUTO_GUILD_JOIN)));
            }
            BeginMembership(mine);
        }
        else
        {
            EndMembership();
        }
    }

    private void BeginMembership(CGuildMyInfo mine)
    {
        // The losses are found by comparing old and new data, so these checks have to stay above
        // SetGuildMyData.
        bool castleLost = NetData.m_GuildMyData.m_byHaveCastle == 1 && mine.m_byHaveCastle == 0;
        // Only a change to none counts as a loss: from domain 5 to 0 is told, from 5 to 7 isn't.
        if (NetData.m_GuildMyData.m_nDomainID is not 0 and var domain && mine.m_nDomainID == 0)
        {
            CNotice.Show(CLocalization.Format("Text_DomainLost", MapName((uint)domain)));
        }
        // Tells a new rank only within the same guild and if the old rank was known. Joining a
        // guild therefore isn't announced as a change of rank.
        if (NetData.m_MyPlayer.m_nGuildUID == mine.m_nGuildUID
            && NetData.m_GuildMyData.m_byGuildUserPosition is not 0 and var before
            && before != mine.m_byGuildUserPosition)
        {
            ChattingHelper.Announce(CLocalization.Format("msg_guild_master_change_noti",
                NetData.GetMyPlayerName(), CUITextHelper.GetGuildPosition(mine.m_byGuildUserPosition)));
        }
        NetData.m_MyPlayer.m_nGuildUID = mine.m_nGuildUID;
        NetData.SetGuildMyData(mine, (int)mine.m_nDomainID, mine.m_byHaveCastle, mine.m_nHostGuildUID, mine.m_bIsPaidUpkeepGold);
        WearGuild(mine.m_nGuildUID, mine.m_sGuildMark);
        // Only one of the two is raised, so listeners that follow the membership have to react to
        // CastleLost as well.
        GuildTold.Raise(castleLost ? EGuildNews.CastleLost : EGuildNews.Membership);
        cs_guild_detail_info_req();
        cs_guild_member_list_req();
    }

    /// <summary>Reads the guild's record. Without a guild the server refuses, which isn't worth a message.</summary>
    [Answer(Protocol.SC_GUILD_DETAIL_INFO_ACK)]
    private void sc_guild_detail_info_ack(Protocol.ErrorCode result, CGuildMyData record)
    {
        if (result != 0)
        {
            return;
        }
        // Compares the old record with the new one, so it has to run before SetGuildRecord
        // replaces the old.
        TellAllies(NetData.m_GuildMyData, record);
        NetData.SetGuildRecord(record);
        NetData.m_PropertyData.GuildFund = record.m_GuildGold;
        CResManager.s_Instance.ShowGuilds(); // now that allies and enemies are known
        GuildTold.Raise(EGuildNews.Record);
        // Only members whose rank may accept others ask for the applicants.
        if (NetData.IsGuildPosition((EGuildUserPosition)CGameTable.GuildData.User_Join))
        {
            cs_guild_subscribe_by_guild_req();
        }
    }

    /// <summary>
    /// Leaving and disbanding end in the same way for the player, so one method answers both.
    /// </summary>
    [Answer(Protocol.SC_GUILD_LEAVE_ACK)]
    [Answer(Protocol.SC_GUILD_DISBAND_ACK)]
    private void sc_guild_leave_ack(Protocol.ErrorCode result, uint unused, long lastGuildLeaveDate)
    {
        if (TellFailure(result))
        {
            return;
        }
        NetData.m_MyPlayer.m_lLastGuildLeaveDate = lastGuildLeaveDate;
        CNotice.Log(CLocalization.GetValue("msg_guild_leave_ok"));
        EndMembership();
    }

    /// <summary>
    /// Also runs when the server reports that there is no guild, so it must do no harm to a player
    /// who had none.
    /// </summary>
    public void EndMembership()
    {
        NetData.LeaveGuild();
        WearGuild(0, 0);
        // Ends the buffs 41, 42 and 43. The timed contents are cleared even while there is no
        // character.
        for (uint buff = FirstBuffOfGuild; buff <= LastBuffOfGuild; buff++)
        {
            CTimeContentManager.s_Instance.EndBuff(buff);
            if (CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.EndBuff(buff);
            }
        }
        GuildAuctionRuns.Raise(false);
        GuildTold.Raise(EGuildNews.Membership);
    }

    /// <summary>Shows the guild on the player's character, and updates who is friend or enemy.</summary>
    private static void WearGuild(uint guild, short mark)
    {
        // The character may not exist yet. ShowGuilds below still runs then, for the others on the
        // map.
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.EnterPlayer?.PlayerData is { } me)
        {
            (me.m_nGuildUID, me.m_sGuildMark) = (guild, mark);
            // Comes after the new id and mark have been set, so that the HUD is built with them.
            CActorMyPlayer.s_Instance.CreateTeamBattleHud();
        }
        CResManager.s_Instance.ShowGuilds();
    }
}
