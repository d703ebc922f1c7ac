using R3;
using static Tiv.EWorldBossState;

namespace Tiv;

/// <summary>Reports on the boss of this world: banners, the countdown to the trial, and the result once the player has left.</summary>
internal sealed partial class WorldBossManager : Base
{
    private const int Start_Count_Number = 3;
    private const float ShowTime = 2;

    /// <summary>Texts that wait until the player is on one of the boss's maps.</summary>
    private readonly Queue<string> _messages = [];

    /// <summary>The last notice about a player who has fallen.</summary>
    private string _fall = "";

    public enum WB_BroadCastType
    {
        WB_BossEnter, WB_TrialBegin, WB_PlayerDead, WB_TrialEnd,
    }

    /// <summary>True if the player is on one of the boss's maps, whether or not anything happens there.</summary>
    public static bool m_bMapIn => CMapManager.On(EMapType.MT_WORLDBOSS);

    /// <summary>True while all players fight the boss and can't attack each other.</summary>
    public static bool IsWorldBossMode => m_bMapIn && Boss.m_eState.Value is WORLD_BOSS_OPEN or WORLD_BOSS_START or WORLD_BOSS_END;

    /// <summary>True between the victory over the boss and the trial.</summary>
    public static bool IsTrialAhead => m_bMapIn && Boss.m_eState.Value == WORLD_BOSS_END;

    /// <summary>True during the countdown to the trial, and until the trial has begun.</summary>
    public static bool IsTrialNear => IsTrialAhead && Boss.m_WorldBossTime.End - GameTimer.GetServerTime() <= Start_Count_Number;

    /// <summary>True during the trial, in which all players fight each other.</summary>
    public static bool IsTrialMode => m_bMapIn && Boss.m_eState.Value == WORLD_BOSS_TRIAL_START;

    /// <summary>True while the player is still in the trial. Players who have fallen can get up, but only watch: their place is below those who are left.</summary>
    public static bool IsTried => IsTrialMode && Boss.m_worldBossTrialRankInfo is var mine && mine.nRank <= mine.nRemainedPlayerCount;

    /// <summary>True if the player is on one of the boss's maps and can't fight other players.</summary>
    public static bool IsPeace => m_bMapIn && !IsTried;

    /// <summary>Key of the text that says why there is nobody to attack.</summary>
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
            int place = Boss.m_worldBossTrialPlayerDead.nRank;
            int left = Boss.m_worldBossTrialPlayerDead.nNumber;
            CNotice.TakeBack(_fall); // its number of players is out of date
            _fall = CLocalization.Format("Text_WorldBoss_Trial_Elimination", place, left);
            // players who have fallen see the number beside the clock
            CNotice.Show(_fall, showTime: ShowTime, pauseAfter: 0, kind: NewsKind.Warning,
                stillTrue: static () => m_bMapIn && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsAlive);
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
                CNotice.Show(CLocalization.GetValue("Text_WorldBoss_Names"), kind: NewsKind.Warning, stillTrue: static () => m_bMapIn);
            }
        });
    }

    protected override void OnFrame()
    {
        if (_messages.Count > 0 && m_bMapIn && CMapManager.IsMapStart)
        {
            CNotice.Show(CLocalization.GetValue(_messages.Dequeue()), showTime: ShowTime, pauseAfter: 0, kind: NewsKind.Warning,
                stillTrue: static () => m_bMapIn);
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
                if (m_bMapIn && Boss.m_worldBossTrialRankInfo is { nRank: 1 }) // the trial can also end by time, with several players left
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
                Play(CUIWorldBossHUD.EWorldBossHUDType.WHT_BossFail);
                break;
            case CNetHandler.EWorldBossNews.Result:
                CUIManager.s_Instance.GetCreateWindow<CUIWorldBossResult>()?.OpenWorldBossResult();
                break;
        }
    }

    private void Play(CUIWorldBossHUD.EWorldBossHUDType banners) =>
        CUIManager.s_Instance.GetCreateWindow<CUIWorldBossHUD>()?.Open(banners, () => PlayBroadCast(WB_BroadCastType.WB_TrialBegin));

    /// <summary>Begins the countdown, but only for players who are on the map.</summary>
    private static void StartCountdown()
    {
        if (m_bMapIn)
        {
            CUISiegeCountDown.Begin(Start_Count_Number);
        }
    }
}
