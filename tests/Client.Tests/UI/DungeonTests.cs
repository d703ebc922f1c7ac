/*
 * Checks three rules of the dungeon windows through static methods, without opening a window. The
 * first two theories hand over levels and limits as arguments. The third first writes its rates
 * into the shared game configuration, from which the reward is worked out.
 */
using static Tiv.CUIDungeonResult.EDungeonResultType;

namespace Tiv;

/// <summary>Which dungeons are shown and open, and their rewards.</summary>
public sealed class DungeonTests
{
    /// <summary>
    /// For MT_DUNGEON only the upper limit hides an entry: level 70 is past 60, while level 30 is
    /// merely too low for 40 and stays listed. MT_NANTUJANG_DUNGEON is hidden in that second case
    /// too.
    /// </summary>
    [Theory]
    [InlineData(EMapType.MT_DUNGEON, 10, 60, 70, false)] // too easy for the player
    [InlineData(EMapType.MT_DUNGEON, 40, 60, 30, true)] // shown, but closed
    [InlineData(EMapType.MT_TOWER_OF_CHALLENGE, 10, 60, 70, true)]
    [InlineData(EMapType.MT_WORLDBOSS, 10, 60, 70, true)]
    [InlineData(EMapType.MT_NANTUJANG_DUNGEON, 40, 60, 30, false)]
    public void DungeonsAreListedByLevel(int kind, int from, int to, int level, bool listed) =>
        Assert.Equal(listed, CUIDungeon.IsListed((EMapType)kind, from, to, level));

    /// <summary>
    /// The text names only limits that matter: 50 to 999 at level 49 gives the minimum alone, 50 to
    /// 60 gives both, whichever end is missed.
    /// </summary>
    [Theory]
    [InlineData(1, 999, 300, true, "")]
    [InlineData(50, 999, 49, true, "Text_DungeonMinLevel")]
    [InlineData(1, 60, 61, true, "Text_DungeonMaxLevel")]
    [InlineData(50, 60, 61, true, "Text_DungeonMinMaxLevel")]
    [InlineData(50, 60, 49, true, "Text_DungeonMinMaxLevel")]
    [InlineData(50, 60, 61, false, "")] // in this world, only the lower limit applies
    [InlineData(50, 60, 49, false, "Text_DungeonMinLevel")]
    public void ALockSaysWhichLevelFits(int from, int to, int level, bool shared, string reason) =>
        Assert.Equal(reason, CUIDungeonSlot.Level(new CGameTable.SMapData { Level_Min = from, Level_Max = to }, level, shared));

    /// <summary>
    /// A score of 350 holds three full hundreds, so 3 × 50 = 150, and 9000 counts as 1000, so 10 ×
    /// 50 = 500. The other type gives 2 × 3 = 6 and cuts 600 down to 10.
    /// </summary>
    [Theory]
    [InlineData((int)e_ColosseumResult, 50, 99, 0)]
    [InlineData((int)e_ColosseumResult, 50, 350, 150)]
    [InlineData((int)e_ColosseumResult, 50, 9000, 500)] // limited to the highest score
    [InlineData((int)e_SColosseumResult, 2, 3, 6)]
    [InlineData((int)e_SColosseumResult, 2, 300, 10)]
    public void ScoresAreWorthSoMuch(int type, int count, int score, int earned)
    {
        // This object is shared by all rows, and each row leaves two rates at zero, so the values
        // have to be set again here.
        CGameTable.CGameConfig rules = CGameTable.GameConfig;
        (rules.ColosseoScoreBasic, rules.ColosseoScoreMax) = (100, 1000);
        rules.Fight_Colosseo_KillPoint_Reward_Add = 1;
        rules.Fight_Colosseo_KillPoint_Reward_Max = 10;
        Assert.Equal(earned, CUIDungeonResult.Earned((CUIDungeonResult.EDungeonResultType)type, count, score));
        // A rate of zero has to earn nothing, and must not end in a division by zero.
        rules.ColosseoScoreBasic = rules.Fight_Colosseo_KillPoint_Reward_Add = 0;
        Assert.Equal(0, CUIDungeonResult.Earned((CUIDungeonResult.EDungeonResultType)type, count, score));
    }
}
