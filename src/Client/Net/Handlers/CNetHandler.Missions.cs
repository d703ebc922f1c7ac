/*
 * Keeps the client's copy of missions in step with the server. Two thin methods send the requests;
 * the list, change and reward answers update the stores in NetData first and raise a signal
 * afterwards, so listeners find the new state. Event missions are stored whole under their index,
 * while of the guild's missions just the ongoing kill missions are kept, under their target. A
 * change may also light a red dot and queue an achievement notice.
 */
using static Tiv.CNetData.CMissionData;

namespace Tiv;

/// <summary>Missions of all kinds: personal ones, the guild's, and those of events.</summary>
internal sealed partial class CNetHandler
{
    private const int Personal = 1;
    private const int OfGuild = 2;
    private const int Novice = 11;
    private const int Dice = 12;
    private const int SeasonPass = 13;
    private const int Companion = 14;

    /// <summary>
    /// Carries the list as it was received, including missions that the handler didn't store.
    /// </summary>
    public Signal<(int Kind, List<CNetData.CMissionData> Missions)> MissionsListed { get; } = new();
    public Signal<CNetData.CMissionData> MissionChanged { get; } = new();
    public Signal<(int Kind, uint Mission)> MissionRewarded { get; } = new();

    public void cs_mission_list_req(int nType) => Ask(CS_MISSION_LIST_REQ(nType));

    public void cs_mission_reward_req(uint nMissionIdx, int nType) => Send(CS_MISSION_REWARD_REQ(nMissionIdx, nType));

    [Answer(Protocol.SC_MISSION_LIST_ACK)]
    private void sc_mission_list_ack(int kind, List<CNetData.CMissionData> missions)
    {
        // A list replaces the stored one of its kind. Personal, guild and companion missions have
        // no event store, so EventMissions gives null and nothing is cleared for them here.
        EventMissions(kind)?.Clear();
        if (kind == OfGuild)
        {
            NetData.m_listGuildMissionData.Clear();
        }
        foreach (CNetData.CMissionData mission in missions)
        {
            // The mission's own type decides where it goes, not the kind of the list. A guild
            // mission in another state falls through to the next branch, finds no event store and
            // is dropped.
            if (mission is { m_nType: OfGuild, m_nState: Ongoing })
            {
                if (CGameTable.GuildMissionData.TryGet(mission.m_nIdx, out var row)
                    && row is { GuildMissionType: EQuestMissionType.QMT_KILL })
                {
                    // Stored under the target from the table row, not under the mission's index,
                    // so removing it later needs the same row again.
                    NetData.m_listGuildMissionData[row.TargetID] =
                        new CNetData.CMissionProcessAuto(row.Index, EQuestMissionType.QMT_KILL, row.TargetID);
                }
            }
            else if (EventMissions(mission.m_nType) is { } known && IsEventMission(mission))
            {
                known[mission.m_nIdx] = mission;
            }
        }
        MissionsListed.Raise((kind, missions));
    }

    [Answer(Protocol.SC_MISSION_CHANGE_ACK)]
    private void sc_mission_change_ack(CNetData.CMissionData mission)
    {
        bool complete = mission.m_nState == Complete;
        switch (mission.m_nType)
        {
            case Personal or Companion:
                Light(complete, UISignal.ESignalType.Tap_Mission);
                Announce(complete, EPopupMissionType.PMT_Mission, mission.m_nIdx);
                break;
            case OfGuild:
                Light(complete, UISignal.ESignalType.Tap_GuildMission);
                // The store is keyed by target, so the mission's index has to be turned into a
                // TargetID through the table. An index without a row is skipped, but the notice
                // below is still queued.
                if (complete && CGameTable.GuildMissionData.IsKey(mission.m_nIdx))
                {
                    NetData.m_listGuildMissionData.Remove(CGameTable.GuildMissionData.GetValue(mission.m_nIdx).TargetID);
                }
                Announce(complete, EPopupMissionType.PMT_GuildMission, mission.m_nIdx);
                break;
            case Novice:
                NetData.m_dicEventNoviceMissionData[mission.m_nIdx] = mission;
                break;
            case Dice:
                NetData.m_dicEventDiceMissionData[mission.m_nIdx] = mission;
                // Completion alone isn't enough for dice missions; the level check must pass too.
                Announce(complete && EventUIUtility.CheckDiceLevel(), EPopupMissionType.PMT_DiceMission, mission.m_nIdx);
                break;
            case SeasonPass:
                NetData.m_dicSeasonpassMissionData[mission.m_nIdx] = mission;
                // Season pass missions are announced once they are in the Rewarded state, unlike
                // the other kinds here, which are announced on Complete.
                Announce(mission.m_nState == Rewarded, EPopupMissionType.PMT_SeasonPassMission, mission.m_nIdx);
                break;
        }
        MissionChanged.Raise(mission);
    }

    [Answer(Protocol.SC_MISSION_REWARD_ACK)]
    private void sc_mission_reward_ack(Protocol.ErrorCode result, uint index, int kind)
    {
        if (TellFailure(result))
        {
            return;
        }
        // Both a kind without an event store and an unknown index make this false. The signal
        // below is raised all the same, so listeners hear of rewards for personal and guild
        // missions too.
        if (EventMissions(kind)?.TryGetValue(index, out CNetData.CMissionData? mission) == true)
        {
            mission.m_nState = Rewarded;
        }
        MissionRewarded.Raise((kind, index));
    }

    [Answer(Protocol.SC_MISSION_INIT_ACK)]
    private void sc_mission_init_ack(uint unused, int kind)
    {
        // A reset of the guild's missions puts out their red dot. Other kinds are ignored, and the
        // stored missions stay as they are.
        if (kind == (int)CNetData.E_Mission_InitType.MI_TYPE_GUILD)
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_GuildMission, false);
        }
    }

    /// <summary>Switches a red dot on if a reward can be collected. It is never switched off here, as other missions may need it.</summary>
    private static void Light(bool complete, UISignal.ESignalType dot)
    {
        if (complete)
        {
            UISignal.SetSignal(dot, true);
        }
    }

    /// <summary>Queues an achievement; the display announces them one after the other.</summary>
    private void Announce(bool happened, EPopupMissionType type, uint index)
    {
        if (happened)
        {
            NetData.m_qMissionAchieveNoticeInfo.Enqueue(new CNetData.SMissionNoticeInfo(type, index));
        }
    }

    /// <summary>
    /// Null means that the kind has no event store; callers use that to tell event missions from
    /// the rest.
    /// </summary>
    private Dictionary<uint, CNetData.CMissionData>? EventMissions(int kind) => kind switch
    {
        Novice => NetData.m_dicEventNoviceMissionData,
        Dice => NetData.m_dicEventDiceMissionData,
        SeasonPass => NetData.m_dicSeasonpassMissionData,
        _ => null,
    };

    /// <summary>
    /// Call this only for a type that has an event store, because the last case takes whatever is
    /// neither Novice nor Dice for a season pass mission.
    /// </summary>
    private static bool IsEventMission(CNetData.CMissionData mission) => mission.m_nType switch
    {
        Novice => CGameTable.EventNovice.IsKey(mission.m_nIdx),
        Dice => CGameTable.DiceMission.IsKey(mission.m_nIdx),
        _ => CGameTable.SeasonpassMission.IsKey(mission.m_nIdx),
    };
}
