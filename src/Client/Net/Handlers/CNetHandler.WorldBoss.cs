namespace Tiv;

/// <summary>The boss of one world and the trial after it, and what else happens in special dungeons.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The state itself is watched in the record.</summary>
    public Signal<EWorldBossNews> WorldBossTold { get; } = new();

    public enum EWorldBossNews
    {
        Doors,
        TrialRank,
        SomebodyFell,
        Failed,

        /// <summary>The player is home and can see it.</summary>
        Result,
    }

    /// <summary>Dungeons in which worlds meet: which are open, and how full.</summary>
    public Signal<List<CNetData.StCrossWorldDungeonInfoCLI>> CrossWorldDungeons { get; } = new();

    public void cs_world_boss_enter_info_req(int map) => Ask(Protocol.CS_WORLD_BOSS_ENTER_INFO_REQ, map);
    public void cs_crossworld_dungeon_info_req() => Ask(Protocol.CS_CROSSWORLD_DUNGEON_INFO_REQ);

    [Answer(Protocol.SC_WORLD_BOSS_OPEN_NOTI)]
    private void sc_world_boss_open_noti(CNetMsg msg)
    {
        CNetData.CWorldBoss boss = NetData.WorldBoss;
        boss.m_eState.OnNext(EWorldBossState.WORLD_BOSS_NONE);
        boss.Clear();
        boss.m_nWorldBossGroupIndex = msg.GetInt();
        boss.UpdateWorldBossDungeonIndex();
        boss.m_WorldBossTime_Open = msg.Get<CNetData.SWorldBossTime>();
        boss.Progress = EWorldBossProgress.WBP_WorldBoss_Open;
        boss.m_eState.OnNext(EWorldBossState.WORLD_BOSS_OPEN);
    }

    [Answer(Protocol.SC_WORLD_BOSS_STATE_NOTI)]
    private void sc_world_boss_state_noti(CNetMsg msg)
    {
        var state = (EWorldBossState)msg.GetInt();
        NetData.WorldBoss.m_WorldBossTime = msg.Get<CNetData.SWorldBossTime>();
        NetData.WorldBoss.ArriveOn(MapID);
        if (state == EWorldBossState.WORLD_BOSS_START && NetData.WorldBoss.m_eState.Value != state && CMapManager.On(EMapType.MT_WORLDBOSS))
        {
            NetData.WorldBoss.ClearWorldBossInfo();
        }
        NetData.WorldBoss.m_eState.OnNext(state);
    }

    [Answer(Protocol.SC_WORLD_BOSS_CLOSE_NOTI)]
    private void sc_world_boss_close_noti(CNetMsg msg)
    {
        NetData.WorldBoss.m_nWorldBossMapIndex = msg.GetInt();
        if (NetData.WorldBoss is { Progress: EWorldBossProgress.WBP_WorldBoss_Open, m_eState.Value: EWorldBossState.WORLD_BOSS_OPEN } && !WorldBossManager.m_bMapIn)
        {
            CNotice.Show(CLocalization.GetValue("Text_WorldBoss_TooLate"), stillTrue: CNotice.WhileFresh()); // whoever has fought knows more than that the doors were open
        }
        NetData.WorldBoss.Progress = EWorldBossProgress.WBP_WorldBoss_Close;
        WorldBossTold.Raise(EWorldBossNews.Doors);
    }

    [Answer(Protocol.SC_WORLD_BOSS_ENTER_INFO_ACK)]
    private void sc_world_boss_enter_info_ack(CNetMsg msg)
    {
        (NetData.WorldBoss.m_nWorldBossMapIndex, NetData.WorldBoss.m_bCanEnter) = (msg.GetInt(), msg.GetBool());
        WorldBossTold.Raise(EWorldBossNews.Doors);
    }

    [Answer(Protocol.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI)]
    private void sc_world_boss_trial_ranker_info_noti(CNetMsg msg)
    {
        NetData.WorldBoss.m_listWorldBossRankInfo.Clear();
        NetData.WorldBoss.m_listWorldBossRankInfo.AddRange(msg.GetList<CNetData.SWorldBossRankInfo>());
        MarkRankers();
    }

    [Answer(Protocol.SC_WORLD_BOSS_RANKER_INFO_UPDATE_NOTI)]
    private void sc_world_boss_ranker_info_update_noti(CNetMsg msg) => MarkRankers();

    [Answer(Protocol.SC_WORLD_BOSS_TRIAL_RANK_INFO_NOTI)]
    private void sc_world_boss_trial_rank_info_noti(CNetMsg msg)
    {
        NetData.WorldBoss.m_worldBossTrialRankInfo = new(msg.GetInt(), msg.GetInt());
        WorldBossTold.Raise(EWorldBossNews.TrialRank);
    }

    [Answer(Protocol.SC_WORLD_BOSS_TRIAL_PLAYER_DEAD)]
    private void sc_world_boss_trial_player_dead(CNetMsg msg)
    {
        NetData.WorldBoss.m_worldBossTrialPlayerDead = new(msg.GetInt(), msg.GetInt());
        WorldBossTold.Raise(EWorldBossNews.SomebodyFell);
    }

    [Answer(Protocol.SC_WORLD_BOSS_RESULT_NOTI)]
    private void sc_world_boss_result_noti(CNetMsg msg) => NetData.WorldBoss.m_worldBossResult = new(msg.GetInt(), msg.GetInt());

    [Answer(Protocol.SC_WORLD_BOSS_FAIL_NOTI)]
    private void sc_world_boss_fail_noti(CNetMsg msg) => WorldBossTold.Raise(EWorldBossNews.Failed);

    [Answer(Protocol.SC_ZONE_OBJECT_POS_NOTI)]
    private void sc_zone_object_pos_noti(CNetMsg msg)
    {
        msg.GetByte();
        NetData.DeathTowerRareMonster = (msg.GetUint(), new Vector3(msg.GetFloat(), msg.GetFloat(), msg.GetFloat()));
    }

    [Answer(Protocol.SC_CROSSWORLD_DUNGEON_INFO_ACK)]
    private void sc_crossworld_dungeon_info_ack(CNetMsg msg) => CrossWorldDungeons.Raise(msg.GetList<CNetData.StCrossWorldDungeonInfoCLI>());

    /// <summary>Whoever has fallen since then has no place any more.</summary>
    private static void MarkRankers() => CResManager.s_Instance.EnterPlayers.Values.Select(static entry => entry.ActorObj).OfType<CActorPlayer>()
        .ToList().ForEach(static player => player.UpdateWorldBossRank());
}
