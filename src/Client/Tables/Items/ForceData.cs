/*
 * Defines the rows of the force tables: levels, upgrades with their materials, experience, groups
 * of options, option values and bonuses. Most are plain columns; ForceUpData also rearranges its
 * material slots while it is read.
 */
namespace Tiv;

internal sealed class ForceLevelData
{
    [Cell] public uint Index;
    [Cell] public int Kind;
    [Cell] public int Level;
    [Cell] public int LevelUpExp;
    [Cell] public int OptionGroupID;
    [Cell] public int UpGroupIndex;
    [Cell] public int UseDia;
    [Cell] public int UseDiaWithLock;
}

internal sealed class ForceUpData
{
    [Cell] public uint Index;
    [Cell] public int ForceUpType;
    [Cell] public int Cost;
    /// <summary>
    /// Runs parallel to RequiredEnchantGrade: entry 3 of both lists comes from the same slot.
    /// </summary>
    public List<List<uint>> Materials = [];
    public List<int> RequiredEnchantGrade = [];
    [Cell(Count = 8)]
    private List<SForceUpMaterial> Materials_Cells
    {
        set
        {
            // No slot is filtered out, not even one without items; dropping it from one list only
            // would pair materials with the wrong grade.
            Materials = [.. value.Select(slot => slot.Items)];
            RequiredEnchantGrade = [.. value.Select(slot => slot.EnchantGrade)];
        }
    }
}

internal struct SForceUpMaterial
{
    [Cell(Count = 8, NonZero = true)] public List<uint> Items;
    [Cell] public int EnchantGrade;
}

internal sealed class ForceExpData
{
    [Cell] public uint Index;
    [Cell] public int MaterialGrade;
    [Cell] public int EnchantGrade;
    [Cell] public int IncreasingValue;
    [Cell] public int Cost;
}

internal sealed class ForceGroupData
{
    [Cell] public uint Index;
    [Cell] public int GroupID;
    [Cell] public uint ForceValueID;
    [Cell] public int OptionRate;
}

internal sealed class ForceValueData
{
    [Cell] public uint Index;
    [Cell] public uint ValueID;
    [Cell] public int OptionValue;
    [Cell] public int OptionValueColor;
    [Cell] public int OptionValueRate;
}

internal sealed class ForceBonusData
{
    [Cell] public uint Index;
    [Cell] public int LevelCount;
    [Cell(Count = 6)] public List<int> EffectIDs = [];
}
