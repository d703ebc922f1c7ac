/*
 * Lists the pools of the boss, marks the one for the player's level, and opens the way in only
 * once permission has come. Open picks the map, lets the base class set up the window, fills the
 * list and, while the boss is open, asks the server with cs_world_boss_enter_info_req. OnDraw then
 * keeps the OK button off until Boss.m_bCanEnter is true and time is left. If the boss opens while
 * the window is visible, the subscription in UIInitial sends the request instead. The slots all
 * share one reward popup and hand it the grade of their pool.
 */
using R3;

namespace Tiv;

/// <summary>The boss of this world: the pool for each level, the rewards, and the way in while it is open.</summary>
internal sealed class CUIWorldBossEnterPopup : CUIDungeonEnterPopup
{
    [Widget] private CUIListView m_uiDungeonList = null!;
    [Widget] private TexturePicture m_imgPlace = null!;
    [Widget] private Picture m_imgBoss = null!;
    [Widget] private Label m_txtOpen = null!;
    [Widget] private UIButton m_btnGradeRewardInfo = null!;
    [Widget] private CUIWorldBossRewardPopup m_worldBossRewardPopup = null!;
    [Widget] private CUIWorldBossGradeRewardPopup m_worldBossGradeRewardPopup = null!;

    private static CNetData.CWorldBoss Boss => Data.WorldBoss;

    /// <summary>Seconds until the way in closes; 0 if it is closed.</summary>
    private static long TimeLeft => Boss.Progress == EWorldBossProgress.WBP_WorldBoss_Open
        ? Math.Max(0, GameTimer.GetEndRemainTime(Boss.m_WorldBossTime_Open.End))
        : 0;

    /// <summary>The pools of the boss that is announced, or of the first boss in the table.</summary>
    private static List<CGameTable.SWorldBossData> Pools
    {
        get
        {
            Dictionary<int, List<CGameTable.SWorldBossData>> groups = CGameTable.WorldBossData.m_WorldBossDataDictionary;
            // An unknown group index falls back to the first group, and an empty table to an empty
            // list, so the result is never null.
            return groups.GetValueOrDefault(Boss.m_nWorldBossGroupIndex) ?? groups.Values.FirstOrDefault() ?? [];
        }
    }

    /// <summary>Opens the window for the pool that fits the player's level, whichever one was tapped.</summary>
    public override void Open(uint map, string whyLocked)
    {
        List<CGameTable.SWorldBossData> pools = Pools;
        bool open = Boss.Progress == EWorldBossProgress.WBP_WorldBoss_Open;
        if (open)
        {
            // Comes before m_nWorldBossMapIndex is read below, so that the window uses the index
            // as it is after the update.
            Boss.UpdateWorldBossDungeonIndex();
            Boss.m_bCanEnter = false; // until the server has allowed it
        }
        // While the boss is closed, the pool is looked up by level. If none fits, Find gives an
        // entry with Index 0, and the first pool is taken instead.
        int own = open
            ? Boss.m_nWorldBossMapIndex
            : (pools.Find(static pool => IsMine(pool)) is { Index: not 0 } mine ? mine : pools.FirstOrDefault()).Dungeon_Instance;
        base.Open((uint)own, whyLocked);
        // The base class may have left the window hidden; then nothing is filled in and no request
        // is sent.
        if (!IsVisible)
        {
            return;
        }
        m_imgPlace.Texture = CMapHelper.LoadingPicture((uint)own);
        m_imgBoss.Sprite = CSpriteAtlas.GetMonsterSprite(CGameTable.MonsterData.GetValue((uint)pools[0].WorldBossSpawn).Icon_Img);
        // Without this, each opening would add its slots below those of the last one.
        m_uiDungeonList.ReleaseAllObject();
        pools.ForEach(pool => m_uiDungeonList.AddObject<CUIWorldBossDungeonInfoSlot>().SetSlot(pool, IsMine(pool), m_worldBossRewardPopup));
        if (open)
        {
            Net.cs_world_boss_enter_info_req(own);
        }
    }

    /// <summary>
    /// Stops at the first call that returns true, so the window itself is only asked if neither
    /// inner popup has reacted.
    /// </summary>
    public override bool Escape() => m_worldBossRewardPopup.Escape() || m_worldBossGradeRewardPopup.Escape() || base.Escape();

    protected override void SetTitleText(uint map) => m_TitleText.Text = CLocalization.GetValue("Text_WorldBoss_Title");

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnGradeRewardInfo.Clicked.Add(m_worldBossGradeRewardPopup.Open);
        // A new subscriber is first handed the present state. Skip(1) drops it, as Open sends the
        // request itself if the boss is already open.
        Boss.m_eState.Skip(1)
            .Where(state => state == EWorldBossState.WORLD_BOSS_OPEN && IsVisible)
            .Subscribe(static _ => Net.cs_world_boss_enter_info_req(Boss.m_nWorldBossMapIndex))
            .EndWith(this);
    }

    /// <summary>
    /// Both limits belong to the pool: one from 10 to 19 fits levels 10 and 19, but not 20.
    /// </summary>
    private static bool IsMine(in CGameTable.SWorldBossData pool) =>
        pool.Level_Min <= Data.GetMyPlayerLevel() && Data.GetMyPlayerLevel() <= pool.Level_Max;

    protected override void OnDraw()
    {
        base.OnDraw();
        // A condition that is met gives null, so the player is told the first reason that applies:
        // closed doors before missing permission.
        CGameUtility.SetButtonActive(m_OKButton, Needs.That(TimeLeft > 0, "ERR_WORLDBOSS_NO_OPEN_TIME")
            ?? Needs.That(Boss.m_bCanEnter, "ERR_MONARCH_WAR_ENTER_IMPOSSIBLE"));
        m_txtOpen.Text = TimeLeft > 0
            ? $"{CLocalization.GetValue("Text_WorldBoss_DoorsClose")} {StringHelper.BuffTimeFormat(TimeLeft)}"
            : CLocalization.GetValue("Text_WorldBoss_DungeonNotOpen");
    }
}

/// <summary>A pool: its difficulty, its levels, and a button for the rewards of the best players.</summary>
internal sealed class CUIWorldBossDungeonInfoSlot : CUIBase
{
    [Widget] private Label m_DifficultyText = null!;
    [Widget] private Label m_LevelText = null!;
    [Widget] private Node m_Select = null!;
    [Widget] private UIButton m_BtnShowRankingReward = null!;
    private Action _showRewards = static () => { };

    public void SetSlot(CGameTable.SWorldBossData pool, bool mine, CUIWorldBossRewardPopup rewards)
    {
        m_DifficultyText.Text = CLocalization.GetValue(pool.DifficultyLocalKey ?? "");
        m_LevelText.Text = CLocalization.GetValue(pool.LevelLocalKey ?? "");
        m_Select.ActiveSelf = mine;
        _showRewards = () => rewards.SetDifficulty(pool.Dun_Grade);
    }

    /// <summary>
    /// Added once and reads _showRewards at each tap, so SetSlot can run again without leaving a
    /// second handler behind.
    /// </summary>
    protected override void OnCreate() => m_BtnShowRankingReward.Clicked.Add(() => _showRewards());
}
