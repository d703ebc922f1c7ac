namespace Tiv;

/// <summary>
/// The floors of the tower, ten to a tier. Who has begun a tier climbs it floor by floor; each tier can be begun from below.
/// </summary>
internal static class TowerOfChallengerDataHelper
{
    private const int FloorsPerTier = 10;

    public enum E_TowerState { e_None, e_TowerLock, e_TowerClear, e_TowerPossible }

    /// <summary>The floor entered, chosen or cleared last: its tier is the one that counts.</summary>
    public static int LastEnterFloor
    {
        get => Progress.LastEnterFloor;
        set => Progress.LastEnterFloor = value;
    }

    public static int LastClear => Progress.nChallengeTowerLastFloorClear;
    private static CNetData.CTowerOfChallengeClearInfo Progress => CNetData.s_Instance.m_cTowerChallengeClearInfo;

    /// <summary>Maps from the first floor up. Those without a level of their own are no floors.</summary>
    public static uint[] Floors => [.. CGameTable.MapData.GetMapIndexList(EMapType.MT_TOWER_OF_CHALLENGE).Where(static map => CGameTable.MapData.GetValue(map).Level_Min > 1)];

    /// <summary>Counted from 1; 0 for other maps.</summary>
    public static int FloorOf(uint map) => Array.IndexOf(Floors, map) + 1;

    /// <summary>First and last floor of the tier; 0 and 0 for a floor of none.</summary>
    public static (int Min, int Max) PossibleTowerOfChallengeSequance(int floor) => PossibleSelectTowerOfChallengeSequance(floor < 1 ? -1 : (floor + FloorsPerTier - 1) / FloorsPerTier);

    /// <param name="tier">0 counts as the first.</param>
    public static (int Min, int Max) PossibleSelectTowerOfChallengeSequance(int tier)
    {
        tier = tier == 0 ? 1 : tier;
        bool known = CGameTable.MapData.GetMapIndexList(EMapType.MT_TOWER_OF_CHALLENGE).Exists(map => CGameTable.MapDataDungeon.TryGet(map, out var row) && row.Tier == tier);
        return known ? ((FloorsPerTier * (tier - 1)) + 1, FloorsPerTier * tier) : (0, 0);
    }

    public static E_TowerState StateOf(int floor)
    {
        (int min, int max) = PossibleTowerOfChallengeSequance(LastEnterFloor);
        return min == 0 ? E_TowerState.e_TowerLock
            : floor >= min && floor <= max ? LastClear < floor ? E_TowerState.e_TowerPossible : E_TowerState.e_TowerClear
            : LastClear < 1 ? E_TowerState.e_TowerPossible : E_TowerState.e_TowerLock;
    }

    /// <summary>Why the floor can't be entered now; null when it can.</summary>
    public static string? Refusal(int floor)
    {
        (int min, int max) = PossibleTowerOfChallengeSequance(LastEnterFloor);
        if (LastClear < 1 || LastClear < min || LastClear > max)
        {
            int first = PossibleTowerOfChallengeSequance(floor).Min;
            return first == floor ? null : CLocalization.Format("Text_CantEnterPrevTower", first);
        }
        return LastClear >= floor ? CLocalization.GetValue("Text_AlreadyCompleteTower")
            : LastClear < floor - 1 ? CLocalization.Format("Text_CantEnterPrevTower", LastClear + 1) : null;
    }

    /// <summary>The tier goes on.</summary>
    public static bool IsPossibleNextFloor() => LastEnterFloor < PossibleTowerOfChallengeSequance(LastEnterFloor).Max;

    /// <summary>After a win, without going home first.</summary>
    public static void EnterNextFloor()
    {
        if (IsPossibleNextFloor())
        {
            Enter(LastEnterFloor + 1);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("Text_MsgCantEnterTower"));
        }
    }

    public static void Enter(int floor)
    {
        if (Floors.ElementAtOrDefault(floor - 1) is not 0 and var map && CNetHandler.s_Instance.EnterZone(Travel.Wish, map, 0))
        {
            LastEnterFloor = floor;
        }
    }
}
