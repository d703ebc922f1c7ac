/*
 * Counts down to a single end time in server seconds and shows it with a title, next to the wave,
 * the kill count and the world boss panels. News about zones, map times, the colosseum, the
 * occupation war, the world boss and the siege leads to Open, which picks title and end time by
 * map type and draws them. OnFrame then redraws whenever the server time has changed. A decided
 * fight goes through CloseIn, which sets _closes before it calls Open; while _closes lies ahead,
 * it replaces the map's own end time. An end time of 0 hides the clock.
 */
using R3;
using static Tiv.EMapType;

namespace Tiv;

/// <summary>The clock of maps on which the time is limited, with the number of the present wave.</summary>
internal sealed class CUIDungeonTime : CUIBase
{
    /// <summary>
    /// Seconds that CloseIn adds to the server time if the map closes after the colosseum: a result
    /// at 5000 gives a closing time of 5180.
    /// </summary>
    private const int AfterColosseum = 180;

    [Widget] private Node m_goRemainTime = null!;
    [Widget] private Label m_txtRemainTimeTitle = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private Node m_goWaveInfo = null!;
    [Widget] private Label m_txtWaveInfo = null!;
    [Widget] private Node m_gokillCount = null!;
    [Widget] private Label m_txtKillCount = null!;
    [Widget] private CUIWorldBossBattle m_worldBossBattle = null!;
    [Widget] private CUIWorldBossTrialBattle m_worldBossTrialBattle = null!;
    /// <summary>
    /// The group that the last Open marked as visited, kept so that the next Open can take the mark
    /// away. Null if the map has no entry in m_dicMapLimitList.
    /// </summary>
    private CNetData.CMapGroupData? m_groupData;

    /// <summary>Server time at which the time runs out; 0 for maps without a limit.</summary>
    private long m_lEndTime;

    /// <summary>Server time at which all players are sent away, after the fight has been decided.</summary>
    private long _closes;
    /// <summary>
    /// Map ID at the last Open. Comparing it with the present ID tells a mere refresh from a change
    /// of map.
    /// </summary>
    private uint _map;
    /// <summary>
    /// Server time at the last drawing, which limits OnFrame to one redraw for each new value.
    /// </summary>
    private long _now;

    public enum ERemainType
    {
        RT_Wait, RT_Remain, RT_Progress, RT_MapClose, RT_SiegeWar_Defense, RT_WorldBossTrial,
    }

    /// <summary>The fight is decided, but players may stay a little longer.</summary>
    public bool IsClosing => _closes > GameTimer.GetServerTime();

    /// <summary>There is time left, and the fight isn't decided yet.</summary>
    public bool IsRunning => !IsClosing && m_lEndTime > GameTimer.GetServerTime();

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>
    /// RT_Progress has no arm of its own and takes the default title, as would a new type that is
    /// added without an arm here.
    /// </summary>
    public void SetRemainType(ERemainType type) =>
        m_txtRemainTimeTitle.Text = CLocalization.GetValue(type switch
        {
            ERemainType.RT_Wait => "Text_WaitTime",
            ERemainType.RT_Remain => "Text_RemainTime",
            ERemainType.RT_MapClose => "Text_CloseTime",
            ERemainType.RT_SiegeWar_Defense => "Text_SiegeWar_Defense_Time",
            ERemainType.RT_WorldBossTrial => "Text_WorldBoss_Trial_Time",
            _ => "Text_ProgressTime",
        });

    public void SetWave((int Wave, int Of) news)
    {
        m_goWaveInfo.ActiveSelf = true;
        m_txtWaveInfo.Text = $"{news.Wave} / {news.Of}";
    }

    /// <summary>Shows the clock of the present map. A player who returns to the same tower finds its clock as it was.</summary>
    public void Open()
    {
        CMapManager map = CMapManager.s_Instance;
        // Keeps the tower's end time when Open runs again on the same map. With a play time of
        // 600, entering at 1000 gives 1600, and a refresh at 1200 keeps 1600 instead of starting
        // again at 1800. An Open on a different map in between sets 0, and the next entry then
        // gets the full time.
        m_lEndTime = _map == map.MapID && map.MapType == MT_TOWER_OF_CHALLENGE ? m_lEndTime : 0;
        m_goWaveInfo.ActiveSelf &= _map == map.MapID && !IsClosing; // this method also runs for other news, which don't end the wave
        // May only change after the two lines above, which still need the ID from the previous
        // Open.
        _map = map.MapID;
        // Both panels are closed first, and UpdateWorldBossDungeonTime opens the fitting one from
        // the switch below. While _closes lies ahead, that arm isn't reached and both stay closed.
        m_worldBossBattle.ACTIVE = m_worldBossTrialBattle.ACTIVE = false;
        // The old mark is removed before the new group is marked. If both are the same group, the
        // reverse order would leave it unmarked.
        if (m_groupData != null)
        {
            m_groupData.IsVisited = false;
        }
        m_groupData = Data.m_dicMapLimitList.GetValueOrDefault((uint)map.MapData.Map_Group_Index);
        if (m_groupData != null)
        {
            m_groupData.IsVisited = true;
        }
        UpdataKillCount(Data.m_nDeathTowerPlayerKillCount);
        // The arms are tried in order, so a closing time that lies ahead beats the map types. An
        // arm whose condition fails, such as a tower without a row in MapDataDungeon or an
        // occupation map outside the war, falls through to the last one, which takes the time left
        // to the map's group, or 0 without a group.
        long now = GameTimer.GetServerTime();
        (ERemainType type, m_lEndTime) = map.MapType switch
        {
            _ when _closes > now => (ERemainType.RT_MapClose, _closes),
            MT_GUILDRAID_DUNGEON or MT_GUILDRACE_DUNGEON =>
                (ERemainType.RT_Remain, Data.m_dicProcessingGuildRaidRemainTime.GetValueOrDefault((int)_map)),
            MT_TOWER_OF_CHALLENGE when CGameTable.MapDataDungeon.IsKey(_map) =>
                (ERemainType.RT_Remain, m_lEndTime != 0 ? m_lEndTime : now + CGameTable.MapDataDungeon.GetValue(_map).Dungeon_PlayTime),
            MT_COLOSSEUM_DUNGEON =>
                Data.m_colosseumInfo is { } open ? (ERemainType.RT_Wait, open.EnterableTime) : (ERemainType.RT_Progress, Data.ColosseumEnd),
            MT_STYLE_DUNGEON => (ERemainType.RT_Remain, Data.StyleDungeonData.m_lMyStyleDungeonStopTime),
            MT_SHIP when CGameTable.MapDataShip.IsKey(_map) =>
                (ERemainType.RT_Remain, now + (long)CGameUtility.GetLeftShipTime(CGameTable.MapDataShip.GetValue(_map).Set_ScheduleTime)),
            MT_OCCUPY_TOWN or MT_OCCUPY_FIELD when Data.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_STARTED =>
                (ERemainType.RT_Progress, OccupyWarHelper.GetPhaseEnd() ?? 0),
            MT_WORLDBOSS => UpdateWorldBossDungeonTime(),
            MT_CASTLE_BATTLE =>
                (ERemainType.RT_SiegeWar_Defense,
                    Data.m_SiegeWarJoinInfo.Value is { } siege && siege.m_nSiegeWarStartTime <= now ? siege.m_nSiegeWarEndTime : 0),
            _ => (ERemainType.RT_Remain, m_groupData != null ? now + m_groupData.RemainTime() : 0),
        };
        SetRemainType(type);
        ShowTime();
    }

    protected override void OnCreate()
    {
        // Everything is hidden before the subscriptions, because the one to the world boss's state
        // can run Open at once.
        m_worldBossTrialBattle.ACTIVE = false;
        m_worldBossBattle.ACTIVE = false;
        m_goWaveInfo.ActiveSelf = false;
        m_gokillCount.ActiveSelf = false;
        m_goRemainTime.ActiveSelf = false;
        // Otherwise a closing time that still lies ahead would also win in Open on the next map.
        this.Hear(CNetHandler.s_Instance.ZoneChanged, () => _closes = 0);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, Open);
        this.Hear(CNetHandler.s_Instance.ZoneCleared, clear =>
        {
            // In the tower, Open keeps this value because it isn't 0, so a defeat hides the clock
            // instead of starting a new play time.
            m_lEndTime = clear.Won ? m_lEndTime : GameTimer.GetServerTime(); // a player who has lost has no time left
            // With 0 seconds there is no closing time, and Open falls back to the end time of the
            // map type. This applies to defeats and to the style dungeon.
            CloseIn(clear.Won && CMapManager.s_Instance.MapType != MT_STYLE_DUNGEON ? clear.SecondsLeft : 0);
        });
        this.Hear(CNetHandler.s_Instance.ColosseumEnded, result => CloseIn(result.MapCloses ? AfterColosseum : 0));
        this.Hear(CNetHandler.s_Instance.MapTimesChanged, Open);
        this.Hear(CNetHandler.s_Instance.ColosseumChanged, Open);
        this.Hear(CNetHandler.s_Instance.GuildRaidsListed, _ => Open());
        this.Hear(CNetHandler.s_Instance.WaveStarted, SetWave);
        this.Hear(CNetHandler.s_Instance.DeathTowerKilled, UpdataKillCount);
        // A reactive property hands its present value to a new subscriber. Skip(1) drops that one,
        // so that only later changes of the war redraw the clock.
        Data.OccupyWar.m_eState.Skip(1).Where(static _ => CMapManager.IsOccupyWarMap).Subscribe(_ => Open()).EndWith(this);
        // Without Skip, so a player who is already at the world boss gets the clock and panel of
        // the present phase immediately.
        Data.WorldBoss.m_eState.Where(static _ => WorldBossManager.m_bMapIn).Subscribe(_ => Open()).EndWith(this);
        Data.m_SiegeWarJoinInfo.Skip(1).Where(static _ => CMapManager.IsSiegeWarMap).Subscribe(_ => Open()).EndWith(this);
    }

    private void UpdataKillCount(int kills)
    {
        // The number is written on other maps too, but can only be seen on this type.
        m_gokillCount.ActiveSelf = CMapManager.On(MT_CROSSWORLD_CHAOS);
        m_txtKillCount.Text = StringHelper.GroupSeparator(kills);
    }

    private void CloseIn(int seconds)
    {
        // At server time 1000, 30 seconds give 1030: IsClosing holds up to 1029 and ends at 1030.
        // It must be set before Open, which reads it.
        _closes = seconds > 0 ? GameTimer.GetServerTime() + seconds : 0;
        Open();
    }

    protected override void OnFrame()
    {
        // Many frames share one server time, so the text is only built when the value changes.
        // This also keeps the notice below from being repeated within the same second.
        if (m_lEndTime == 0 || _now == GameTimer.GetServerTime())
        {
            return;
        }
        ShowTime();
        // ShowTime has just renewed _now, so the difference is the time on the clock. Outside the
        // world boss's map the notice is dropped.
        if (WorldBossNotice(Data.WorldBoss.m_eState.Value, m_lEndTime - _now) is { } notice && WorldBossManager.m_bMapIn)
        {
            CNotice.Log(CLocalization.GetValue(notice));
        }
    }

    /// <summary>
    /// The time left must match a value of EWorldBossTime exactly; a second later the result is
    /// null again. The state is part of the match, so the warnings of the opening phase don't
    /// appear during the trial.
    /// </summary>
    private static string? WorldBossNotice(EWorldBossState state, long left) => (state, (EWorldBossTime)left) switch
    {
        (EWorldBossState.WORLD_BOSS_OPEN, EWorldBossTime.WBT_Before60) => "Text_WaitTime_1m",
        (EWorldBossState.WORLD_BOSS_OPEN, EWorldBossTime.WBT_Before30) => "Text_WaitTime_30s",
        (EWorldBossState.WORLD_BOSS_TRIAL_START, EWorldBossTime.WBT_BeforeTrial10) => "Text_WorldBoss_Trial_10sec",
        _ => null,
    };

    /// <summary>The world boss's present phase and its end. Also opens the panel of the fight or the trial.</summary>
    private (ERemainType Type, long End) UpdateWorldBossDungeonTime()
    {
        CNetData.CWorldBoss boss = Data.WorldBoss;
        switch (boss.m_eState.Value)
        {
            case EWorldBossState.WORLD_BOSS_OPEN:
                return (ERemainType.RT_Wait, boss.m_WorldBossTime_Open.End);
            case EWorldBossState.WORLD_BOSS_START:
                m_worldBossBattle.Open();
                return (ERemainType.RT_Remain, boss.m_WorldBossTime.End);
            case EWorldBossState.WORLD_BOSS_TRIAL_START:
                m_worldBossTrialBattle.Open();
                return (ERemainType.RT_WorldBossTrial, boss.m_WorldBossTime.End);
            // In other phases the end time is 0, which hides the clock, and neither panel is
            // opened.
            default:
                return (ERemainType.RT_Remain, 0);
        }
    }

    private void ShowTime()
    {
        // Stored first, so that visibility, text and the notice in OnFrame rest on the same
        // moment. When the end is reached the clock disappears, and the text never falls below 0.
        _now = GameTimer.GetServerTime();
        m_goRemainTime.ActiveSelf = m_lEndTime > _now;
        m_txtRemainTime.Text = StringHelper.BuffTimeFormat(Math.Max(0, m_lEndTime - _now));
    }
}
