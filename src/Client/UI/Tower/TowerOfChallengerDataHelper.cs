namespace Tiv;

/// <summary>The floors of the tower. Ten floors make a tier. Players can begin at the first floor of any tier, but then have to climb floor by floor.</summary>
internal static class TowerOfChallengerDataHelper
{
    private const int FloorsPerTier = 10;

    public enum E_TowerState { e_None, e_TowerLock, e_TowerClear, e_TowerPossible }

    /// <summary>The floor that was entered, chosen or cleared last. The present tier is the one of this floor.</summary>
    public static int LastEnterFloor
    {
        get => Progress.LastEnterFloor;
        set => Progress.LastEnterFloor = value;
    }

    public static int LastClear => Progress.nChallengeTowerLastFloorClear;
    private static CNetData.CTowerOfChallengeClearInfo Progress => CNetData.s_Instance.m_cTowerChallengeClearInfo;

    /// <summary>The maps of all floors, from the first one up. Maps without a level limit of their own aren't floors.</summary>
    public static uint[] Floors =>
        [.. CGameTable.MapData.GetMapIndexList(EMapType.MT_TOWER_OF_CHALLENGE)
            .Where(static map => CGameTable.MapData.GetValue(map).Level_Min > 1)];

    /// <summary>The number of the floor, from 1; 0 for other maps.</summary>
    public static int FloorOf(uint map) => Array.IndexOf(Floors, map) + 1;

    /// <summary>The first and the last floor of the tier to which a floor belongs; 0 and 0 if there is none.</summary>
    public static (int Min, int Max) PossibleTowerOfChallengeSequance(int floor) =>
        PossibleSelectTowerOfChallengeSequance(floor < 1 ? -1 : (floor + FloorsPerTier - 1) / FloorsPerTier);

    /// <param name="tier">The number of the tier; 0 counts as the first.</param>
    public static (int Min, int Max) PossibleSelectTowerOfChallengeSequance(int tier)
    {
        tier = tier == 0 ? 1 : tier;
        bool known = CGameTable.MapData.GetMapIndexList(EMapType.MT_TOWER_OF_CHALLENGE)
            .Exists(map => CGameTable.MapDataDungeon.TryGet(map, out var row) && row.Tier == tier);
        return known ? ((FloorsPerTier * (tier - 1)) + 1, FloorsPerTier * tier) : (0, 0);
    }

    public static E_TowerState StateOf(int floor)
    {
        (int min, int max) = PossibleTowerOfChallengeSequance(LastEnterFloor);
        return min == 0 ? E_TowerState.e_TowerLock
            : floor >= min && floor <= max ? LastClear < floor ? E_TowerState.e_TowerPossible : E_TowerState.e_TowerClear
            : LastClear < 1 ? E_TowerState.e_TowerPossible : E_TowerState.e_TowerLock;
    }

    /// <summary>Why the floor can't be entered now; null if it can.</summary>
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

    /// <summary>True if the tier has another floor above the present one.</summary>
    public static bool IsPossibleNextFloor() => LastEnterFloor < PossibleTowerOfChallengeSequance(LastEnterFloor).Max;

    /// <summary>Enters the next floor right after a victory, without leaving the tower first.</summary>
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
