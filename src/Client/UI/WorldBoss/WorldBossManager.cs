using R3;
using static Tiv.EWorldBossState;

namespace Tiv;

/// <summary>Tells of the boss of this world: banners, the count before the trial, and the result once the player is home.</summary>
internal sealed partial class WorldBossManager : Base
{
    private const int Start_Count_Number = 3;
    private const float ShowTime = 2;

    /// <summary>Texts that wait until the player stands on one of its maps.</summary>
    private readonly Queue<string> _messages = [];

    /// <summary>Who fell last, as it was told.</summary>
    private string _fall = "";

    public enum WB_BroadCastType
    {
        WB_BossEnter, WB_TrialBegin, WB_PlayerDead, WB_TrialEnd,
    }

    /// <summary>On one of its maps, whether or not anything happens there.</summary>
    public static bool m_bMapIn => CMapManager.On(EMapType.MT_WORLDBOSS);

    /// <summary>Everybody is against the boss, and nobody against each other.</summary>
    public static bool IsWorldBossMode => m_bMapIn && Boss.m_eState.Value is WORLD_BOSS_OPEN or WORLD_BOSS_START or WORLD_BOSS_END;

    /// <summary>He is beaten, and everybody waits for the trial.</summary>
    public static bool IsTrialAhead => m_bMapIn && Boss.m_eState.Value == WORLD_BOSS_END;

    /// <summary>The count before the trial runs, or "Begin!" is read already.</summary>
    public static bool IsTrialNear => IsTrialAhead && Boss.m_WorldBossTime.End - GameTimer.GetServerTime() <= Start_Count_Number;

    /// <summary>Everybody for themselves.</summary>
    public static bool IsTrialMode => m_bMapIn && Boss.m_eState.Value == WORLD_BOSS_TRIAL_START;

    /// <summary>Whoever has fallen may get up, but only watches: its place is below those who are left.</summary>
    public static bool IsTried => IsTrialMode && Boss.m_worldBossTrialRankInfo is var mine && mine.nRank <= mine.nRemainedPlayerCount;

    /// <summary>Players let each other be.</summary>
    public static bool IsPeace => m_bMapIn && !IsTried;

    /// <summary>The text that says why nobody can be fought.</summary>
    public static string NoTarget => !IsPeace ? "ERR_NO_TARGET" : Boss.m_eState.Value switch
    {
        WORLD_BOSS_OPEN => "Text_WorldBoss_Below",
        WORLD_BOSS_END => "Text_WorldBoss_Trial_Ahead",
        WORLD_BOSS_TRIAL_START => "Text_WorldBoss_Trial_Out",
        WORLD_BOSS_TRIAL_END => "Text_WorldBoss_Trial_Finished",
        _ => "ERR_NO_TARGET",
    };

    private static CNetData.CWorldBoss Boss => CNetData.s_Instance.WorldBoss;

    public static bool HasReward(in CGameTable.SWorldBossGrade row) => row is { GradeReward_Id: not 0, GradeReward_Count: not 0 };
    public static bool HasPlace(in CGameTable.SWorldBossPlace row) => row.PlaceReward_Index != 0;

    public void PlayBroadCast(WB_BroadCastType type)
    {
        if (type == WB_BroadCastType.WB_PlayerDead)
        {
            (int place, int left) = (Boss.m_worldBossTrialPlayerDead.nRank, Boss.m_worldBossTrialPlayerDead.nNumber);
            CNotice.TakeBack(_fall); // fewer are left now
            _fall = CLocalization.Format("Text_WorldBoss_Trial_Elimination", place, left);
            CNotice.Show(_fall, showTime: ShowTime, pauseAfter: 0, stillTrue: static () => m_bMapIn && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAlive); // whoever is out reads the number beside the clock
            return;
        }
        string[] texts = type switch
        {
            WB_BroadCastType.WB_BossEnter => ["Text_WorldBoss_Announcement_1", "Text_WorldBoss_Announcement_2"],
            WB_BroadCastType.WB_TrialBegin => ["Text_WorldBoss_Trial_Start_01", "Text_WorldBoss_Trial_Start_02"],
            _ => ["Text_WorldBoss_Trial_Finished"],
        };
        Array.ForEach(texts, _messages.Enqueue);
    }

    protected override void OnCreate()
    {
        Boss.m_eState.DistinctUntilChanged().Subscribe(OnState).EndWith(this);
        this.Hear(CNetHandler.s_Instance.WorldBossTold, OnNews);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, static () =>
        {
            if (m_bMapIn)
            {
                CNotice.Show(CLocalization.GetValue("Text_WorldBoss_Names"), stillTrue: static () => m_bMapIn);
            }
        });
    }

    protected override void OnFrame()
    {
        if (_messages.Count > 0 && m_bMapIn && CMapManager.IsMapStart)
        {
            CNotice.Show(CLocalization.GetValue(_messages.Dequeue()), showTime: ShowTime, pauseAfter: 0, stillTrue: static () => m_bMapIn);
        }
    }

    private void OnState(EWorldBossState state)
    {
        CancelCalls();
        switch (state)
        {
            case WORLD_BOSS_NONE:
                _messages.Clear();
                Array.ForEach([UI_UID.SiegeCountDown, UI_UID.WorldBossResultPopup, UI_UID.WorldBossHUD], CUIManager.s_Instance.CloseWindow);
                break;
            case WORLD_BOSS_START when m_bMapIn:
                PlayBroadCast(WB_BroadCastType.WB_BossEnter);
                break;
            case WORLD_BOSS_END:
                Play(CUIWorldBossHUD.EWorldBossHUDType.WHT_BossClear);
                CallAfter(Math.Max(0, Boss.m_WorldBossTime.End - GameTimer.GetServerTime() - Start_Count_Number), StartCountdown);
                break;
            case WORLD_BOSS_TRIAL_END:
                if (m_bMapIn && Boss.m_worldBossTrialRankInfo is { nRank: 1 }) // time may end it while others still stand
                {
                    Play(CUIWorldBossHUD.EWorldBossHUDType.WHT_TrialWon);
                }
                PlayBroadCast(WB_BroadCastType.WB_TrialEnd);
                break;
        }
    }

    private void OnNews(CNetHandler.EWorldBossNews news)
    {
        switch (news)
        {
            case CNetHandler.EWorldBossNews.SomebodyFell:
                PlayBroadCast(WB_BroadCastType.WB_PlayerDead);
                break;
            case CNetHandler.EWorldBossNews.Failed:
                CUIManager.s_Instance.CloseWindow(UI_UID.DeathPopup); // everybody goes home now
                Play(CUIWorldBossHUD.EWorldBossHUDType.WHT_BossFail);
                break;
            case CNetHandler.EWorldBossNews.Result:
                CUIManager.s_Instance.CloseWindow(UI_UID.DeathPopup);
                CUIManager.s_Instance.GetCreateWindow<CUIWorldBossResult>()?.OpenWorldBossResult();
                break;
        }
    }

    private void Play(CUIWorldBossHUD.EWorldBossHUDType banners) =>
        CUIManager.s_Instance.GetCreateWindow<CUIWorldBossHUD>()?.Open(banners, () => PlayBroadCast(WB_BroadCastType.WB_TrialBegin));

    /// <summary>Nobody elsewhere waits for the trial.</summary>
    private static void StartCountdown()
    {
        if (m_bMapIn)
        {
            CUISiegeCountDown.Begin(Start_Count_Number);
        }
    }
}
