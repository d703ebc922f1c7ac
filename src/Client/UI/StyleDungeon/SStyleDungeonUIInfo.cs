namespace Tiv;

/// <summary>A dungeon with a boss, as windows show it.</summary>
internal readonly struct SStyleDungeonUIInfo
{
    public SStyleDungeonUIInfo(uint map)
    {
        CGameTable.SMapData place = CGameTable.MapData.GetValue(map);
        CGameTable.SMapDataDungeon run = CGameTable.MapDataDungeon.GetValue(map);
        nMapIndex = map;
        strDunName = place.Name;
        strDunBossName = run.Boss_Name;
        strDunImg = $"UITexture/Loading/{CGameTable.MapDataDungeonUI.GetValue(map).Slot_Background_Image}";
        (nMinLevel, nMapGroupIndex) = (place.Level_Min, place.Map_Group_Index);
        nMinStartCount = run.DungeonStart_Count;
        nMidStartCount = run.DungeonMid_Count;
        nPlayerMaxCount = place.Player_Max;
        arrClearReward = Rewards(run.Clear_reward_ID);
        arrSelectReward = Rewards(run.Choice_reward_ID);
        nBitOpenDay = run.Open_Day;
        eOpenState = !place.Use_Check ? EOpenState.CLOSE
            : DayRules.IsOpenDay(run.Open_Day, GameTimer.GetServerTime()) ? EOpenState.OPEN
            : EOpenState.CLOSE_DAY_OF_WEEK;
    }

    public enum EOpenState { OPEN, CLOSE, CLOSE_DAY_OF_WEEK }

    public uint nMapIndex { get; }
    public string strDunName { get; }
    public string strDunBossName { get; }
    public string strDunImg { get; }
    public int nMinLevel { get; }
    public uint nMapGroupIndex { get; }

    /// <summary>The smallest, a middle and the largest size of a party; 0 if there is no middle one.</summary>
    public int nMinStartCount { get; }
    public int nMidStartCount { get; }
    public int nPlayerMaxCount { get; }

    /// <summary>The rewards that everybody gets, and those of which each player chooses one.</summary>
    public List<CGameTable.SDungeonReward_DataItem> arrClearReward { get; }
    public List<CGameTable.SDungeonReward_DataItem> arrSelectReward { get; }
    public int nBitOpenDay { get; }
    public EOpenState eOpenState { get; }

    public int EntriesLeft => CNetData.s_Instance.m_dicMapLimitList.GetValueOrDefault(nMapGroupIndex)?.nPlayCount ?? 0;

    /// <summary>The party sizes that can be chosen.</summary>
    public int[] Counts => [.. new[] { nMinStartCount, nMidStartCount, nPlayerMaxCount }.Where(static count => count > 0).Distinct()];

    private static List<CGameTable.SDungeonReward_DataItem> Rewards(int row) =>
        CGameTable.DungeonReward.TryGet((uint)row, out var known) ? known.ListReward : [];
}
