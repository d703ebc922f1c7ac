/*
 * Shows how a colosseum fight or a tower floor ended and leads the player on from there.
 * StaticDungeonResultOpen starts a routine that waits, opens the window and calls SetResult, which
 * shows either the tower part or the colosseum part. OnFrame then works with two times:
 * m_fCloseTiem, before which Close does nothing, and _nextFloorAt, at which the next floor is
 * entered by itself. The colosseum part is closed by a touch, the tower part by its buttons, the
 * countdown or a change of zone.
 */
using System.Collections;
using static Tiv.CUIDungeonResult.EDungeonResultType;

namespace Tiv;

/// <summary>The result of a fight in the colosseum or on a floor of the tower, with its rewards.</summary>
[Window(UI_UID.DungeonResult, "UI/DungeonResult", Layer.TopPopup, BackKey = BackKey.Waits)]
internal sealed class CUIDungeonResult : CUIPopup
{
    private const float Delay = 3;
    /// <summary>
    /// Seconds for which a colosseum result can't be closed.
    /// </summary>
    private const float ReadingTime = 2;
    private const int AUTONEXTFLOOR_TOWROFCHALLENGER_SECONDS = 5;
    private const uint OrdinaryRevival = 1;

    [Widget] private Node m_goColosseum = null!;
    [Widget] private Node m_Touchmessage = null!;
    [Widget] private Label m_RankTitle = null!;
    [Widget] private Label m_MyRank = null!;
    [Widget] private Label m_MyScore = null!;
    [Widget] private Node m_goRewards = null!;
    [Widget] private Label m_txtNoReward = null!;
    [Widget] private CUIListView m_goRewardScore = null!;
    [Widget] private CUIListView m_goRewardDungeon = null!;

    [Widget] private Node m_goTower = null!;
    [Widget] private Node _top = null!;
    [Widget] private Label m_txtTowerOfChallengerClearFloor = null!;
    [Widget] private CUIListView m_goRewardTowerOfChallenger = null!;
    [Widget] private Label m_goAutoNextFloorCount = null!;
    [Widget] private UIButton m_btnEnterNextFloorTowerOfChallenger = null!;
    [Widget] private UIButton m_btnOutTowerOfChallenger = null!;
    [Widget] private UIButton m_btnTouch = null!;

    /// <summary>
    /// Compared with Clock.RealNow. Only ShowColosseum sets it, so the reading time belongs to
    /// colosseum results.
    /// </summary>
    private double m_fCloseTiem;
    /// <summary>
    /// Server time in seconds at which the next floor is entered; 0 means that no countdown runs.
    /// </summary>
    private long _nextFloorAt;

    /// <summary>The window stays open while the player travels home, which may happen soon after the fight.</summary>
    public CUIDungeonResult() => (m_blUseEscape, m_blCloseMoveScene) = (false, false);

    public enum EDungeonResultType
    {
        e_None,
        e_ColosseumResult,
        e_TowerOfChallengerSuccess,
        e_TowerOfChallengerFail,
        e_SColosseumResult,
    }

    public override Busy Holds => Busy.Cover | Busy.Result;

    private static bool HasFallen => CNetData.s_Instance.m_MyPlayer.m_nHP == 0;
    private static bool IsInTower => CMapManager.On(EMapType.MT_TOWER_OF_CHALLENGE);

    /// <summary>Opens the result after a moment, on whichever map the player is by then. It waits until the player has ended a talk.</summary>
    public static void StaticDungeonResultOpen(uint map, EDungeonResultType type, int score = 0, int rank = 0) =>
        CUIManager.s_Instance.StartRoutine(OpenLater(map, type, score, rank));

    private static IEnumerator OpenLater(uint map, EDungeonResultType type, int score, int rank)
    {
        yield return Wait.Seconds(Delay);
        // The delay comes first and the wait for a free turn second, so the result can appear much
        // later than Delay. The latest message box is closed just before the window opens. If no
        // window is given, the result is dropped.
        yield return Wait.Until(static () => Turns.MaySay(NewsKind.Result));
        CMessageBox.CloseLatestPopup();
        CUIManager.s_Instance.OpenWindow<CUIDungeonResult>()?.SetResult(map, type, score, rank);
    }

    /// <summary>How many pieces of a reward a score brings.</summary>
    public static int Earned(EDungeonResultType type, int count, int score)
    {
        CGameTable.CGameConfig rules = CGameTable.GameConfig;
        if (type == e_ColosseumResult)
        {
            // The score is capped before the whole steps are counted. With a step of 100 and a
            // maximum of 1000, a count of 3 and a score of 250 give 3 * 2 = 6, and a score of 5000
            // gives 3 * 10 = 30. A step of zero gives nothing instead of dividing by zero.
            return rules.ColosseoScoreBasic == 0
                ? 0
                : count * (Math.Min(score, rules.ColosseoScoreMax) / rules.ColosseoScoreBasic);
        }
        // Here the result is capped, not the score. With a step of 100 and a maximum of 20, a
        // count of 3 and a score of 950 give 3 * 9 = 27, cut to 20. Every type but
        // e_ColosseumResult is reckoned this way.
        return rules.Fight_Colosseo_KillPoint_Reward_Add == 0
            ? 0
            : Math.Min(count * (score / rules.Fight_Colosseo_KillPoint_Reward_Add), rules.Fight_Colosseo_KillPoint_Reward_Max);
    }

    /// <summary>Can't be closed in the first moments, so that a touch meant for the fight doesn't hide the result.</summary>
    public override void Close()
    {
        if (Clock.RealNow >= m_fCloseTiem)
        {
            base.Close();
            // Cleared only when the window really closes; a touch that comes too early leaves the
            // flag as it is.
            CNetData.s_Instance.m_ColosseumResult = false;
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnTouch.Clicked.Add(Close);
        m_btnEnterNextFloorTowerOfChallenger.Clicked.Add(EnterNextFloor);
        m_btnOutTowerOfChallenger.Clicked.Add(Leave);
        this.Hear(CNetHandler.s_Instance.ZoneChanged, () =>
        {
            // The active part tells which kind of result is shown. A colosseum result ignores the
            // change of zone and stays open.
            if (m_goTower.ActiveSelf)
            {
                Close(); // the player has left the tower already
            }
        });
    }

    protected override void OnFrame()
    {
        // The hint to touch appears at the moment when Close begins to work.
        m_Touchmessage.ActiveSelf = Clock.RealNow >= m_fCloseTiem;
        if (_nextFloorAt == 0)
        {
            return;
        }
        long left = _nextFloorAt - GameTimer.GetServerTime();
        m_goAutoNextFloorCount.Text = CLocalization.Format("Text_TowerNextIn", Math.Max(0, left));
        // The text stops at zero, while the test also accepts a time that has passed between two
        // frames.
        if (left <= 0)
        {
            EnterNextFloor();
        }
    }

    private void SetResult(uint map, EDungeonResultType type, int score, int rank)
    {
        bool tower = type is e_TowerOfChallengerSuccess or e_TowerOfChallengerFail;
        m_goTower.ActiveSelf = tower;
        m_goColosseum.ActiveSelf = !tower;
        m_btnTouch.Node.ActiveSelf = !tower;
        // A map without a row gives an empty one. Its reward numbers are zero, for which Rewards
        // returns an empty list.
        CGameTable.SMapDataDungeon row = CGameTable.MapDataDungeon.TryGet(map, out var known) ? known : default;
        if (tower)
        {
            // not known yet if the player signed in on this floor
            TowerOfChallengerDataHelper.LastEnterFloor = TowerOfChallengerDataHelper.FloorOf(map);
            ShowTower(row, type == e_TowerOfChallengerSuccess);
        }
        else
        {
            ShowColosseum(row, type, score, rank);
        }
    }

    private void ShowTower(in CGameTable.SMapDataDungeon row, bool won)
    {
        // SetResult has just written this from the map, so the text names the floor of this
        // result.
        int floor = TowerOfChallengerDataHelper.LastEnterFloor;
        // There are three outcomes: won with a floor above shows the button for it, won without
        // one shows _top, and lost shows neither.
        bool next = won && TowerOfChallengerDataHelper.IsPossibleNextFloor();
        _top.ActiveSelf = won && !next;
        // A lost floor is explained by the player's health when the window opens: zero means
        // beaten, anything else means that the time ran out.
        m_txtTowerOfChallengerClearFloor.Text = !won
            ? CLocalization.GetValue(HasFallen ? "Text_TowerFailed" : "ERR_ZONE_FAIL_OVERTIME")
            : CLocalization.Format(next ? "Text_RewardTowerOfChallengeClear" : "Text_TowerTopClear", floor);
        Fill(m_goRewardTowerOfChallenger, won ? Rewards(row.Clear_reward_ID) : []);
        m_btnEnterNextFloorTowerOfChallenger.Node.ActiveSelf = next;
        m_goAutoNextFloorCount.Node.ActiveSelf = next && IsInTower;
        // The countdown runs only if the player is still in the tower, because the window opens
        // with a delay and the player may be elsewhere by then. At server time 1000 the next floor
        // is entered at 1005.
        _nextFloorAt = next && IsInTower ? GameTimer.GetServerTime() + AUTONEXTFLOOR_TOWROFCHALLENGER_SECONDS : 0;
    }

    private void ShowColosseum(in CGameTable.SMapDataDungeon row, EDungeonResultType type, int score, int rank)
    {
        CNetData.CSColosseumData fight = CNetData.s_Instance.SColosseumData;
        bool ranked = type == e_ColosseumResult;
        m_fCloseTiem = Clock.RealNow + ReadingTime;
        m_RankTitle.Text = CLocalization.GetValue(ranked ? "Text_Colosseum_List" : "Text_Fight_Colosseo_KillDeath");
        m_MyRank.Text = !ranked ? CLocalization.Format("Text_Fight_Colosseo_KillDeath_Count", fight.KillCount, fight.DeathCount)
            : rank > 0 ? CLocalization.Format("Text_Colosseum_Rank", rank)
            : "-";
        m_MyScore.Text = StringHelper.GroupSeparator(score);
        // The minimum score counts only for the ranked colosseum: with a minimum of 100, 99 earns
        // nothing and 100 does. Other colosseum results always go on to the rewards.
        bool earns = !ranked || score >= CGameTable.GameConfig.ColosseoMinimumScore;
        m_goRewards.ActiveSelf = earns;
        m_txtNoReward.Node.ActiveSelf = !earns;
        m_txtNoReward.Text = CLocalization.Format("Text_Colosseum_NoReward",
            StringHelper.GroupSeparator(CGameTable.GameConfig.ColosseoMinimumScore));
        // Each count in the table is turned into what this score brings, and rewards that come to
        // zero are left out.
        Fill(m_goRewardScore, earns
            ? Rewards((int)row.Score_reward_ID)
                .Select(reward => reward with { count = Earned(type, reward.count, score) })
                .Where(static reward => reward.count > 0)
            : []);
        // Must come after the list is filled, because the whole section is hidden when no row was
        // added.
        m_goRewardScore.Node.Parent!.ActiveSelf = m_goRewardScore.ListCount > 0;
        Fill(m_goRewardDungeon, earns ? Rewards(row.Clear_reward_ID).Concat(Rewards(row.Join_reward_ID)) : []);
    }

    /// <summary>
    /// The test for a positive number comes before the cast, as a negative one would turn into a
    /// huge unsigned index. An unknown index gives an empty list too.
    /// </summary>
    private static List<CGameTable.SDungeonReward_DataItem> Rewards(int index) =>
        index > 0 && CGameTable.DungeonReward.TryGet((uint)index, out var row) ? row.ListReward : [];

    private static void Fill(CUIListView list, IEnumerable<CGameTable.SDungeonReward_DataItem> rewards)
    {
        list.ReleaseAllObject();
        foreach (CGameTable.SDungeonReward_DataItem reward in rewards)
        {
            list.AddObject<RewardSlot>().Show(reward);
        }
    }

    private void EnterNextFloor()
    {
        // Cleared first, so that OnFrame can't ask for the floor again in the next frame, even if
        // the window is still open.
        _nextFloorAt = 0;
        TowerOfChallengerDataHelper.EnterNextFloor();
        Close();
    }

    /// <summary>Leaves the tower. A fallen player leaves it by getting up. A player who has left already only closes the window.</summary>
    private void Leave()
    {
        // A fallen player in the tower asks for revival and the window closes. One who still
        // stands asks to leave, and if OutDungeon returns false the window stays open for another
        // try. Outside the tower nothing is sent.
        if (IsInTower && HasFallen)
        {
            CNetHandler.s_Instance.cs_zone_player_revival_req(OrdinaryRevival);
        }
        else if (IsInTower && !CNetHandler.s_Instance.OutDungeon(Travel.Wish))
        {
            return;
        }
        Close();
    }
}
