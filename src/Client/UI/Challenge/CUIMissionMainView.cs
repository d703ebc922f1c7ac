/*
 * Stores missions by index as the server sends them and turns them into goals. The base class
 * handles listing, changes and rewards, and then has the view redraw through Begin, Mark or
 * OnClaimed; subclasses decide with IsMine and IsKnown what is let in. The personal view below
 * reads its rows from two tables and sorts the missions into tabs by their category.
 */
namespace Tiv;

/// <summary>Missions as the server lists, changes and rewards them.</summary>
internal abstract class MissionView : GoalView
{
    protected OrderedDictionary<uint, CNetData.CMissionData> Missions { get; } = [];
    protected bool IsListed { get; private set; }

    /// <summary>
    /// The server needs the kind along with the index. The goal has to be in Missions, or the
    /// lookup throws.
    /// </summary>
    public override void Claim(uint goal) => Net.cs_mission_reward_req(goal, Missions[goal].m_nType);

    protected abstract bool IsMine(int kind);
    protected abstract bool IsKnown(uint mission);

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.MissionsListed, OnListed);
        this.Hear(Net.MissionChanged, OnChanged);
        this.Hear(Net.MissionRewarded, OnRewarded);
    }

    private void OnListed((int Kind, List<CNetData.CMissionData> Missions) list)
    {
        if (IsMine(list.Kind))
        {
            IsListed = true;
            // Missions that no table knows are dropped here, because GoalsOf looks up a row for
            // each stored one. Others are added or replaced; none is removed.
            list.Missions.FindAll(mission => IsKnown(mission.m_nIdx)).ForEach(mission => Missions[mission.m_nIdx] = mission);
            Begin();
        }
    }

    private void OnChanged(CNetData.CMissionData mission)
    {
        // Only updates missions that were listed before; a change for an unknown one is ignored.
        if (IsMine(mission.m_nType) && Missions.ContainsKey(mission.m_nIdx))
        {
            Missions[mission.m_nIdx] = mission;
            Mark();
        }
    }

    private void OnRewarded((int Kind, uint Mission) done)
    {
        if (IsMine(done.Kind) && Missions.TryGetValue(done.Mission, out CNetData.CMissionData? mission))
        {
            // Changes the stored mission itself, so the goals drawn next show it as rewarded.
            mission.m_nState = Goal.Rewarded;
            OnClaimed();
        }
    }
}

/// <summary>Missions of the day, the week and the month.</summary>
internal sealed class CUIMissionMainView : MissionView
{
    private const int Personal = 1;
    private const int Companion = 14;

    protected override UISignal.ESignalType Dot => UISignal.ESignalType.Tap_Mission;
    /// <summary>
    /// Tabs follow from the missions at hand: a category without missions has none, and the rest
    /// are in the order of their enum values.
    /// </summary>
    protected override IReadOnlyCollection<int> Categories =>
        [.. Missions.Keys.Select(static mission => (int)Row(mission).MissionCategory).Distinct().Order()];

    /// <summary>
    /// Ask only requests the first kind, but lists, changes and rewards of both kinds are taken in.
    /// </summary>
    protected override bool IsMine(int kind) => kind is Personal or Companion;
    protected override bool IsKnown(uint mission) =>
        CGameTable.MissionData.IsKey(mission) || CGameTable.SeasonDungeonMissionData.IsKey(mission);
    protected override void Ask() => Net.cs_mission_list_req(Personal);

    protected override string NameOf(int category) => CLocalization.GetValue((EMissionCategory)category switch
    {
        EMissionCategory.MT_DAILY => "Text_MissionCategory_Daily",
        EMissionCategory.MT_WEEK => "Text_MissionCategory_Week",
        EMissionCategory.MT_MONTH => "Text_MissionCategory_Month",
        _ => "Text_MissionCategory_Guild",
    });

    protected override IEnumerable<Goal> GoalsOf(int category) =>
        from mission in Missions.Values
        let row = Row(mission.m_nIdx)
        where (int)row.MissionCategory == category
        orderby mission.m_nIdx
        select new Goal(mission.m_nIdx, row.TitleText, row.InfoText, row.ContentsCount, mission.m_nCnt, mission.m_nState,
            [new CGameTable.SRewardTypeItem { RewardType = row.MissionRewardType, ItemIndex = row.ItemIndex, ItemCount = row.ItemCount }])
        { IsSum = row.MissionType == EQuestMissionType.QMT_MI_COMPLETE };

    /// <summary>
    /// The ordinary table goes first if both have the index. The fallback relies on IsKnown having
    /// checked that one of them does.
    /// </summary>
    private static CGameTable.SMissionData Row(uint mission) =>
        CGameTable.MissionData.TryGet(mission, out var row) ? row : CGameTable.SeasonDungeonMissionData.GetValue(mission);
}
