namespace Tiv;

/// <summary>How pets do on adventures. The server calculates in the same way.</summary>
internal static class PetRules
{
    private const int OrbKind = 11;
    private const float Whole = 100;
    private const float Hundredth = 0.01f;

    /// <summary>The points of one pet: for its orbs, its skill's grade and its level.</summary>
    public static int JourneyPoints(IEnumerable<CGameTable.SPetAdventureSpec> rows,
        EPatGrade grade, int level, EPatGrade skill, IEnumerable<uint> orbs)
    {
        List<CGameTable.SPetAdventureSpec> list = [.. rows];
        return orbs.Sum(orb => list.Find(row => row.Type == OrbKind && row.Value == orb).AdventurePoint)
            + (skill == EPatGrade.EP_NONE ? 0 : list.Find(row => row.Value == (int)skill).AdventurePoint)
            + list.Find(row => row.Type == (int)grade && row.Value == level).AdventurePoint;
    }

    /// <summary>By how much a pet shortens the adventure, in hundredths of a per cent.</summary>
    public static int Shortens(CGameTable.CPetConfig config, EPatGrade grade, bool special) =>
        special ? config.TimeReduceSpecial : grade switch
        {
            EPatGrade.EP_RARE => config.TimeReduceGrade3,
            EPatGrade.EP_HERO => config.TimeReduceGrade4,
            EPatGrade.EP_LEGEND => config.TimeReduceGrade5,
            EPatGrade.EP_MYTH => config.TimeReduceGrade6,
            EPatGrade.EP_ANCIENT => config.TimeReduceGrade7,
            EPatGrade.EP_PRIMORDIAL => config.TimeReduceGrade8,
            _ => 0,
        };

    /// <summary>After how many failures in a row the next fusion is certain; null if the grade doesn't count them.</summary>
    public static int? FailuresToCertainty(CGameTable.CPetConfig config, EPatGrade grade) => grade switch
    {
        EPatGrade.EP_RARE => config.Pet_GRADE_HERO_COUNT,
        EPatGrade.EP_HERO => config.Pet_GRADE_LEGENDRY_COUNT,
        EPatGrade.EP_LEGEND => config.Pet_GRADE_MYTHOLOGY_COUNT,
        _ => null,
    };

    public static int JourneySeconds(int seconds, int shorter) => (int)((Whole - shorter * Hundredth) * Hundredth * seconds);

    /// <summary>Whether a pet has a slot for an orb. It gets them at certain levels, and the last one by awakening.</summary>
    public static bool HasOrbPlace(EPetEquipSlotType slot, int petLevel, bool awakened) => slot switch
    {
        EPetEquipSlotType.IES_PET_REDORB => petLevel >= 30,
        EPetEquipSlotType.IES_PET_BLUEORB => petLevel >= 40,
        EPetEquipSlotType.IES_PET_DARKORB => petLevel >= 50,
        _ => awakened,
    };

    /// <summary>The price in diamonds for taking an orb out undamaged.</summary>
    public static int OrbReturnCost(CGameTable.CGameConfig config, EItemGrade grade) => grade switch
    {
        <= EItemGrade.IG_RARE => config.OrbUnequipCostForTier2,
        EItemGrade.IG_EPIC => config.OrbUnequipCostForTier3,
        EItemGrade.IG_LEGENDRY => config.OrbUnequipCostForTier4,
        EItemGrade.IG_MYTH => config.OrbUnequipCostForTier5,
        EItemGrade.IG_ANCIENT => config.OrbUnequipCostForTier6,
        _ => config.OrbUnequipCostForTier7,
    };

    /// <summary>The next step to transcend; each is done once before any is done twice. -1 if all are complete.</summary>
    public static int NextTranscendence(uint[] steps)
    {
        int next = Array.IndexOf(steps, (uint)EPetTranscendState.EPTS_NONE);
        return next >= 0 ? next : Array.IndexOf(steps, (uint)EPetTranscendState.EPTS_TRANSCEND);
    }
}
