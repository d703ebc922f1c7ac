/*
 * Handles the slots for shared guild missions and the guild raids. Mission answers aren't stored:
 * each is turned into GuildMissionChanged with the kind of news, or into GuildMissionsListed for a
 * full list. Raid answers update two dictionaries in NetData, keyed by map, then set the portals
 * of the hall and only then reach listeners. Opening a raid tier leads back to the raid list, so
 * state, times and portals change in one place.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Missions that the guild does together, and raids behind the portals of its hall.</summary>
internal sealed partial class CNetHandler
{
    public Signal<List<CGuildShareMission>> GuildMissionsListed { get; } = new();
    /// <summary>
    /// Mission is 0 for news that concerns only the slot: Cancelled, Rewarded and Opened.
    /// </summary>
    public Signal<(EGuildSlotNews News, int Slot, int Mission)> GuildMissionChanged { get; } = new();

    public enum EGuildSlotNews { Added, Completed, Changed, Cancelled, Rewarded, Opened }

    public Signal<List<SGuildRaidStateInfo>> GuildRaidsListed { get; } = new();

    public void cs_guild_sharemission_list_req() =>
        Ask(CS_GUILD_SHAREMISSION_LIST_REQ((int)NetData.MyPlayerID, (int)NetData.GetGuildUID()));
    public void cs_guild_sharemission_cancel_req(int slot) =>
        Send(CS_GUILD_SHAREMISSION_CANCEL_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), slot));
    public void cs_guild_sharemission_reward_req(int slot) =>
        Send(CS_GUILD_SHAREMISSION_REWARD_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), slot));
    public void cs_guild_sharemission_slot_open_req(int slot) =>
        Send(CS_GUILD_SHAREMISSION_SLOT_OPEN_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), slot));
    public void cs_guild_raid_list_req() => Ask(CS_GUILD_RAID_LIST_REQ(NetData.MyPlayerID, NetData.GetGuildUID()));
    public void cs_guild_raid_tier_open_req(int dungeon) =>
        Send(CS_GUILD_RAID_TIER_OPEN_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), (uint)dungeon));

    public void cs_guild_sharemission_add_req(int slot, int mission)
    {
        // Checked before sending; if the content may not be used, no request goes out and no
        // answer will follow.
        if (MayUse(ContentDefine.CONTENT_GUILD_SHARED_MISSION_ADD, "Msg_GuildShareMission_Error"))
        {
            Send(CS_GUILD_SHAREMISSION_ADD_REQ(NetData.MyPlayerID, NetData.GetGuildUID(), slot, (uint)mission));
        }
    }

    [Answer(Protocol.SC_GUILD_SHAREMISSION_LIST_ACK)]
    private void sc_guild_sharemission_list_ack(int unused, List<CGuildShareMission> guildShareMissions)
    {
        GuildMissionsListed.Raise(guildShareMissions);
    }

    [Answer(Protocol.SC_GUILD_SHAREMISSION_ADD_ACK)]
    private void sc_guild_sharemission_add_ack(int unused, Protocol.ErrorCode result, int slot, int mission)
    {
        if (!TellFailure(result))
        {
            GuildMissionChanged.Raise((EGuildSlotNews.Added, slot, mission));
        }
    }

    [Answer(Protocol.SC_GUILD_SHAREMISSION_CHANGE_ACK)]
    private void sc_guild_sharemission_change_ack(int unused, int slot, int mission, int state)
    {
        // Completion alone marks the mission tab; any other state is reported as a plain change.
        bool complete = state == (int)EGuildShareMissionState.GUMS_COMPLETE;
        if (complete)
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_GuildCOMission, true);
        }
        GuildMissionChanged.Raise((complete ? EGuildSlotNews.Completed : EGuildSlotNews.Changed, slot, mission));
    }

    [Answer(Protocol.SC_GUILD_SHAREMISSION_CANCEL_ACK)]
    private void sc_guild_sharemission_cancel_ack(int unused, Protocol.ErrorCode result, int slot) =>
        TellSlot(result, slot, EGuildSlotNews.Cancelled);

    [Answer(Protocol.SC_GUILD_SHAREMISSION_REWARD_ACK)]
    private void sc_guild_sharemission_reward_ack(int unused, Protocol.ErrorCode result, int slot) =>
        TellSlot(result, slot, EGuildSlotNews.Rewarded);

    [Answer(Protocol.SC_GUILD_SHAREMISSION_SLOT_OPEN_ACK)]
    private void sc_guild_sharemission_slot_open_ack(int unused, Protocol.ErrorCode result, int slot) =>
        TellSlot(result, slot, EGuildSlotNews.Opened);

    /// <summary>
    /// Common end of the three answers that name a slot but no mission, hence the 0. A failure
    /// raises no signal.
    /// </summary>
    private void TellSlot(Protocol.ErrorCode result, int slot, EGuildSlotNews news)
    {
        if (!TellFailure(result))
        {
            GuildMissionChanged.Raise((news, slot, 0));
        }
    }

    [Answer(Protocol.SC_GUILD_RAID_LIST_ACK)]
    private void sc_guild_raid_list_ack(int unused, List<SGuildRaidStateInfo> raids)
    {
        // Entries are set by key, so raids that aren't in this message keep their earlier state
        // and time, and if a map occurs twice, the last entry counts.
        foreach (SGuildRaidStateInfo raid in raids)
        {
            NetData.m_dicGuildRaidState[raid.m_nMapIndex] = raid.m_eGuildRaidStateType;
            NetData.m_dicProcessingGuildRaidRemainTime[raid.m_nMapIndex] = raid.m_lEndTime;
        }
        // FindLast agrees with the loop above, where the last entry for a map wins. If that raid
        // isn't running, all the times are kept.
        if (CMapManager.On(EMapType.MT_GUILDRAID_DUNGEON)
            && raids.FindLast(raid => raid.m_nMapIndex == MapID) is { m_eGuildRaidStateType: EGuildRaidStateType.RST_Proceeding } here)
        {
            // Players in a raid only see the time of that raid.
            NetData.m_dicProcessingGuildRaidRemainTime.Clear();
            // Has to follow the loop, which would otherwise put the other raids' times back. After
            // this, the dictionary has one entry, for the current map.
            NetData.m_dicProcessingGuildRaidRemainTime[here.m_nMapIndex] = here.m_lEndTime;
        }
        ShowRaidPortals(raids);
        // An empty list isn't passed on; the portals have been set by now, so listeners find them
        // up to date.
        if (raids.Count > 0)
        {
            GuildRaidsListed.Raise(raids);
        }
    }

    [Answer(Protocol.SC_GUILD_RAID_TIER_OPEN_ACK, Done = "Done_RaidOpen")]
    private void sc_guild_raid_tier_open_ack(int unused, Protocol.ErrorCode result, int map)
    {
        // A portal that is already open has its own text; null leaves other failures to
        // TellFailure.
        if (!TellFailure(result, result == ERR_NOW_ING ? CLocalization.GetValue("GuildRace_Dungeon_IsPortal") : null))
        {
            // The answer has only the map, so state and end time come from a new list, which also
            // opens the portal.
            cs_guild_raid_list_req();
        }
    }

    /// <summary>Opens the portals in the guild hall that lead to running raids.</summary>
    private static void ShowRaidPortals(List<SGuildRaidStateInfo> raids)
    {
        // The instance is tested first, so that the rules aren't read when no map manager exists.
        // Outside the hall there are no portals to set.
        if (!CMapManager.HasInstance || CMapManager.Rules.Use != MapUse.Hall)
        {
            return;
        }
        // Raids without a row in the table are left out, so the lookup below only sees known keys.
        foreach (SGuildRaidStateInfo raid in raids.Where(static raid => CGameTable.GuildRaidDungeon.IsKey((uint)raid.m_nMapIndex)))
        {
            CGameTable.SGuildRaidDungeon row = CGameTable.GuildRaidDungeon.GetValue((uint)raid.m_nMapIndex);
            bool open = raid.m_eGuildRaidStateType == EGuildRaidStateType.RST_Proceeding;
            bool inCastle = CMapManager.s_Instance.IsCurMapLordOfCastleAgit();
            // The hall of the castle's lord has portals with ids of their own, so the same raid is
            // found under another id there.
            uint index = inCastle ? row.Siege_Portal_BatchID : (uint)row.Portal_BatchID;
            if (CMapManager.s_Instance.FindPortal(index) is { } portal)
            {
                // Set in both directions: a raid that is no longer running closes its portal.
                // Portals of raids missing from the list stay as they are.
                portal.On = open;
            }
        }
    }
}
