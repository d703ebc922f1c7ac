/*
 * Defines the tables for enchanting items, soul stones, souls and spirits. Several of them use two
 * keys, and the soul table shows how: a group and a grade within it, walked upwards by
 * GetDataFromGroupId. The spirit table has one key, and its rows turn their material cells into a
 * dictionary while they are read. The random effects of soul stones are kept as a list instead.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemEnchant ItemEnchant { get; } = new();
    public static CItemEnchantData ItemEnchantData { get; } = new();
    public static CItemEnchantSoulStone ItemEnchantSoulStone { get; } = new();
    public static CSoulStoneRandomEffect SoulStoneRandomEffect { get; } = new();
    public static CSoulEnchantData SoulEnchantData { get; } = new();
    public static CSpiritEnchantData SpiritEnchantData { get; } = new();

    /// <summary>
    /// The value type is nullable, so callers have to allow for null when they look up a pair of
    /// keys; the same holds for the two other tables here whose rows are classes.
    /// </summary>
    internal sealed class CItemEnchant : TableNodeDualDictionary<uint, int, SItemEnchant?>;

    internal sealed class SItemEnchant
    {
        [Cell] public uint Enchant_Group_ID;
        [Cell] public int Enchant_Level;
        [Cell] public int Enchant_Type;
        [Cell(Names = true)] public EItemType Item_Type;
        [Cell(Names = true)] public EItemSubType Basic_Item_Type;
        [Cell] public int Basic_Item_Count;
        [Cell] public int Gold;
        [Cell] public int Failed_Prob;
        [Cell] public int Enchant_minus;
        [Cell] public int Enchant_Plus1;
        [Cell] public int Enchant_Plus2;
        [Cell] public int Enchant_Plus3;
        [Cell] public uint Failed_Get_ItemId;
        [Cell] public int Failed_Get_Value;
        [Cell] public uint Failed_Get_ItemId2;
        [Cell] public int Failed_Get_Value2;
        [Cell] public bool Enchant_KeepFlag;
        [Cell] public int Enchant_Keep;
        [Cell] public bool SeparateFlag;
    }

    internal sealed class CItemEnchantData : TableNodeDualDictionary<uint, int, SItemEnchantData?>;

    internal sealed class SItemEnchantData
    {
        [Cell] public uint Enchant_Data_Group_Id;
        [Cell] public int Enchant_Level;
        /// <summary>
        /// Starts as an empty array, so a row made without reading its cells can still be looped
        /// over; check the length before using an index.
        /// </summary>
        [Cell(Count = 10)] public uint[] EffectID = [];
        [Cell(Scale = true)] public float Skill_Probit;
    }

    internal sealed class CItemEnchantSoulStone : TableNodeDualDictionary<uint, int, SItemEnchantSoulStone?>;

    internal sealed class SItemEnchantSoulStone
    {
        [Cell] public uint Enchant_Data_Group_Id;
        [Cell] public int Enchant_Level;
        [Cell] public uint Effect_Id;
        [Cell] public uint RandomEffect_Group;
        [Cell] public long Enchant_Gold;
        [Cell] public int Failed_Prob;
    }

    /// <summary>
    /// A list has no unique key, so rows can share a Random_GroupId and a group's options are found
    /// by filtering.
    /// </summary>
    internal sealed class CSoulStoneRandomEffect : TableNodeList<SSoulStoneRandomEffect>;

    internal struct SSoulStoneRandomEffect
    {
        [Cell] public uint Random_GroupId;
        [Cell] public uint Option_Id;
        [Cell] public int Option_Grade;
        [Cell] public int Option_Prob;
    }

    internal sealed class CSoulEnchantData : TableNodeDualDictionary<uint, byte, SSoulEnchantData>
    {
        /// <summary>The grades of a group, from 1 up to the first gap.</summary>
        public List<SSoulEnchantData> GetDataFromGroupId(uint groupId)
        {
            // A new list for each call, empty and not null when the group has no grade 1.
            List<SSoulEnchantData> grades = [];
            // The counter is an int because a byte would wrap from 255 to 0 and the loop could go
            // on forever. Grades 1, 2 and 4 give two rows, as the missing 3 ends the walk; a grade
            // 0 isn't looked at.
            for (int grade = 1; grade <= byte.MaxValue && IsKey(groupId, (byte)grade); grade++)
            {
                grades.Add(GetValue(groupId, (byte)grade));
            }
            return grades;
        }
    }

    internal struct SSoulEnchantData
    {
        [Cell] public uint GroupId;
        [Cell] public byte Grade;
        [Cell] public int SuccessProb;
        [Cell(Count = 3, NonZero = true)] public List<uint> EffectIDs;
    }

    internal sealed class CSpiritEnchantData : TableNodeDictionary<uint, SSpiritEnchantData>;

    internal struct SSpiritEnchantData
    {
        [Cell] public uint Item_Index;
        /// <summary>
        /// Filled by the setter below rather than from a cell of its own, and null in a default
        /// struct.
        /// </summary>
        public Dictionary<uint, SMaterialProbData> MaterialProbDatas;
        /// <summary>
        /// A write-only property that takes the cells as a list and stores them by Material_Index,
        /// so that a material's chance is found by key.
        /// </summary>
        [Cell(Count = 4)]
        private List<SMaterialProbData> MaterialProbDatas_Cells
        {
            set
            {
                MaterialProbDatas = [];
                // TryAdd keeps the first of two entries with the same index, where Add would
                // throw. That matters for zeros too: indexes 7, 9, 0 and 0 leave three entries,
                // with keys 7, 9 and 0.
                foreach (SMaterialProbData material in value) { MaterialProbDatas.TryAdd(material.Material_Index, material); }
            }
        }

        [Cell(Count = 3, NonZero = true)] public List<uint> EffectIDs;
    }

    internal struct SMaterialProbData
    {
        [Cell] public uint Material_Index;
        [Cell] public uint Succeed_Prob;
    }
}
