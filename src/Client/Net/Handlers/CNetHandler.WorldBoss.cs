/*
 * Keeps the world boss data in NetData.WorldBoss up to date from server messages and tells
 * listeners what changed. A handler stores its values first and then either moves m_eState or
 * raises WorldBossTold, whose news carry no data, so listeners read the stored values. An opening
 * resets everything, state messages drive the fight, and a closing ends the time for entering. The
 * ranks of the trial are also passed on to the players on the map. Positions of a rare monster and
 * the list of cross-world dungeons are handled here too, independently of the boss.
 */
namespace Tiv;

/// <summary>The world boss and the trial after it, and events in special dungeons.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>News about the boss. Changes of its state are watched in <see cref="CNetData"/> instead.</summary>
    public Signal<EWorldBossNews> WorldBossTold { get; } = new();

    public enum EWorldBossNews
    {
        /// <summary>
        /// Raised both when the entrance closes and when an answer about entering arrives, so
        /// listeners have to read the stored values to tell which it was.
        /// </summary>
        Doors,
        TrialRank,
        SomebodyFell,
        Failed,

        /// <summary>The player is back home and can see the result.</summary>
        Result,
    }

    /// <summary>Raised with the cross-world dungeons: which are open, and how many players are there.</summary>
    public Signal<List<CNetData.StCrossWorldDungeonInfoCLI>> CrossWorldDungeons { get; } = new();

    public void cs_world_boss_enter_info_req(int map) => Ask(CS_WORLD_BOSS_ENTER_INFO_REQ(map));
    public void cs_crossworld_dungeon_info_req() => Ask(CS_CROSSWORLD_DUNGEON_INFO_REQ());

    [Answer(Protocol.SC_WORLD_BOSS_OPEN_NOTI)]
    private void sc_world_boss_open_noti(int worldBossGroupIndex, CNetData.SWorldBossTime worldBossTime_Open)
    {
        CNetData.CWorldBoss boss = NetData.WorldBoss;
        // The order matters to those who watch m_eState: they hear NONE before the old data is
        // cleared, and OPEN after the new group, time and progress are in place.
        boss.m_eState.OnNext(EWorldBossState.WORLD_BOSS_NONE);
        boss.Clear();
        boss.m_nWorldBossGroupIndex = worldBossGroupIndex;
        // This call takes no argument, so the group index has to be set before it.
        boss.UpdateWorldBossDungeonIndex();
        boss.m_WorldBossTime_Open = worldBossTime_Open;
        boss.Progress = EWorldBossProgress.WBP_WorldBoss_Open;
        boss.m_eState.OnNext(EWorldBossState.WORLD_BOSS_OPEN);
    }

    [Answer(Protocol.SC_WORLD_BOSS_STATE_NOTI)]
    private void sc_world_boss_state_noti(EWorldBossState state, CNetData.SWorldBossTime worldBossTime)
    {
        NetData.WorldBoss.m_WorldBossTime = worldBossTime;
        NetData.WorldBoss.ArriveOn(MapID);
        // The old state is compared before the new one is set below. The info is thus cleared
        // once, on the change to START while on the boss map; a repeated START message keeps what
        // has been gathered since.
        if (state == EWorldBossState.WORLD_BOSS_START && NetData.WorldBoss.m_eState.Value != state && CMapManager.On(EMapType.MT_WORLDBOSS))
        {
            NetData.WorldBoss.ClearWorldBossInfo();
        }
        NetData.WorldBoss.m_eState.OnNext(state);
    }

    [Answer(Protocol.SC_WORLD_BOSS_CLOSE_NOTI)]
    private void sc_world_boss_close_noti(int worldBossMapIndex)
    {
        NetData.WorldBoss.m_nWorldBossMapIndex = worldBossMapIndex;
        // This has to be checked before Progress is set to closed below. A second closing message
        // then finds Progress closed and shows no notice, and neither does one that arrives once
        // the state has left OPEN.
        if (NetData.WorldBoss is { Progress: EWorldBossProgress.WBP_WorldBoss_Open, m_eState.Value: EWorldBossState.WORLD_BOSS_OPEN }
            && !WorldBossManager.m_bMapIn && CGameUtility.HasLevelFor(EMapType.MT_WORLDBOSS))
        {
            // players who took part don't need this message
            CNotice.Show(CLocalization.GetValue("Text_WorldBoss_TooLate"), stillTrue: CNotice.WhileFresh());
        }
        NetData.WorldBoss.Progress = EWorldBossProgress.WBP_WorldBoss_Close;
        WorldBossTold.Raise(EWorldBossNews.Doors);
    }

    [Answer(Protocol.SC_WORLD_BOSS_ENTER_INFO_ACK)]
    private void sc_world_boss_enter_info_ack(int people, bool mayEnter)
    {
        NetData.WorldBoss.m_nWorldBossMapIndex = people;
        NetData.WorldBoss.m_bCanEnter = mayEnter;
        WorldBossTold.Raise(EWorldBossNews.Doors);
    }

    [Answer(Protocol.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI)]
    private void sc_world_boss_trial_ranker_info_noti(List<CNetData.SWorldBossRankInfo> worldBossRanks)
    {
        // The list object stays and its content is replaced, so references to it remain valid.
        NetData.WorldBoss.m_listWorldBossRankInfo.Clear();
        // The name is looked up now and stored. It is empty if nobody has rank 1, if that entry
        // has player number 0, or if the player can't be found.
        NetData.WorldBoss.m_listWorldBossRankInfo.AddRange(worldBossRanks);
        // the result is shown at home, where the others can't be looked up
        NetData.WorldBoss.Leader = worldBossRanks.Find(static ranker => ranker.nRank == 1) is { nPlayerUID: not 0 and var first }
            ? CResManager.s_Instance.FindPlayer((uint)first)?.m_strName ?? ""
            : "";
        // This comes after the new ranks are stored, so that players aren't updated while the old
        // list is still in place.
        MarkRankers();
    }

    /// <summary>
    /// The message brings no ranks of its own; the players are updated again from what is already
    /// stored.
    /// </summary>
    [Answer(Protocol.SC_WORLD_BOSS_RANKER_INFO_UPDATE_NOTI)]
    private void sc_world_boss_ranker_info_update_noti() => MarkRankers();

    [Answer(Protocol.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI)]
    private void sc_world_boss_trial_rank_info_noti(int remainedPlayerCount, int rank)
    {
        NetData.WorldBoss.m_worldBossTrialRankInfo = new(remainedPlayerCount, rank);
        WorldBossTold.Raise(EWorldBossNews.TrialRank);
    }

    [Answer(Protocol.SC_WORLD_BOSS_TRIAL_PLAYER_DEAD)]
    private void sc_world_boss_trial_player_dead(int number, int rank)
    {
        NetData.WorldBoss.m_worldBossTrialPlayerDead = new(number, rank);
        WorldBossTold.Raise(EWorldBossNews.SomebodyFell);
    }

    /// <summary>
    /// The result is stored without raising news, because Result is meant for the moment when the
    /// player is back home.
    /// </summary>
    [Answer(Protocol.SC_WORLD_BOSS_RESULT_NOTI)]
    private void sc_world_boss_result_noti(int finalPoint, int finalRank) =>
        NetData.WorldBoss.m_worldBossResult = new(finalPoint, finalRank);

    [Answer(Protocol.SC_WORLD_BOSS_FAIL_NOTI)]
    private void sc_world_boss_fail_noti() => WorldBossTold.Raise(EWorldBossNews.Failed);

    [Answer(Protocol.SC_ZONE_OBJECT_POS_NOTI)]
    private void sc_zone_object_pos_noti(byte unused, uint thing, Vector3 vector3)
    {
        // The object and its position are stored as one pair, so a later message replaces both
        // together.
        NetData.DeathTowerRareMonster = (thing, vector3);
    }

    /// <summary>
    /// The list isn't stored, so it reaches just those who listen at this moment.
    /// </summary>
    [Answer(Protocol.SC_CROSSWORLD_DUNGEON_INFO_ACK)]
    private void sc_crossworld_dungeon_info_ack(List<CNetData.StCrossWorldDungeonInfoCLI> crossWorldDungeons) =>
        CrossWorldDungeons.Raise(crossWorldDungeons);

    /// <summary>Updates the ranks above all players, as those who have fallen lose theirs.</summary>
    private static void MarkRankers() =>
        CResManager.s_Instance.EnterPlayers.Values.Select(static entry => entry.ActorObj)
            .OfType<CActorPlayer>().ToList()
            .ForEach(static player => player.UpdateWorldBossRank());
}
