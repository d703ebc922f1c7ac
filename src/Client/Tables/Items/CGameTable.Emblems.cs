/*
 * Defines the emblem tables: the emblems themselves, their buffs by level, level costs,
 * collections, and the data for picking and display. Most are plain rows reached by key through
 * the base class. Two tables do more: CEmblemEffect works out the buff for a group and level, and
 * CEmblemCollection keeps a total that has to be set after loading. Some row types also derive a
 * value from their columns, such as a coloured name.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CEmblemData EmblemData { get; } = new();
    public static CEmblemEffect EmblemEffect { get; } = new();
    public static CEmblemLevel EmblemLevel { get; } = new();
    public static CEmblemCollection EmblemCollection { get; } = new();
    public static CEmblemPickData EmblemPickData { get; } = new();
    public static CEmblemDisplay EmblemDisplay { get; } = new();

    internal sealed class CEmblemData : TableNodeDictionary<uint, SEmblemData>;

    internal struct SEmblemData
    {
        [Cell] public uint Index;
        [Cell] public int Grade;
        [Cell(LocalName = true)] public string EmblemName;
        [Cell] public int Emblem_GroupID;
        [Cell] public int MaxLevel;
        [Cell] public string EmblemIcon;
        [Cell] public int EffectGroup;
        [Cell] public int Broadcasting;

        /// <summary>
        /// Built anew at each call as rich text, with the colour chosen by Grade. Use EmblemName
        /// where the colour tags aren't wanted.
        /// </summary>
        public readonly string Name =>
            $"<color=#{CGameUtility.GetEmblemGradeColor_String((EEmblemGrade)Grade)}>{EmblemName}</color>";
    }

    internal sealed class CEmblemEffect : TableNodeDictionary<int, SEmblemEffect>
    {
        /// <summary>The buff for a level: that of the last row it reaches, as the rows are sorted by level.</summary>
        public uint GetEmblemLevelBuff(int group, int level)
        {
            // 0 is what the caller gets if the group is unknown or the level is below its first
            // row.
            uint buff = 0;
            // The loop has no early exit because a later match must replace an earlier one. With
            // rows at levels 1, 5 and 10, level 7 matches 1, then 5, and returns the buff of 5.
            // The result hangs on the order of the rows, not on the highest level, and rows of
            // other groups are read as well.
            foreach (int key in m_dicSrcPosition.Keys)
            {
                SEmblemEffect row = GetValue(key);
                if (row.Group == group && row.Level <= level) { buff = row.Buff; }
            }
            return buff;
        }
    }

    internal struct SEmblemEffect
    {
        [Cell] public uint ID;
        [Cell] public int EffectType;
        [Cell] public int Group;
        [Cell] public int Level;
        [Cell] public uint Buff;
    }

    internal sealed class CEmblemLevel : TableNodeDictionary<int, SEmblemLevel>;

    internal struct SEmblemLevel
    {
        [Cell] public uint Index;
        [Cell] public int Grade;
        [Cell] public int Level;
        [Cell] public int ItemIndex_1;
        [Cell] public int ItemCount_1;
        [Cell] public int ItemIndex_2;
        [Cell] public int ItemCount_2;
        [Cell] public int MoneyValue;
    }

    internal sealed class CEmblemCollection : TableNodeDictionary<uint, SEmblemCollection>
    {
        /// <summary>
        /// A snapshot of Count, zero until SetTotalItemCollectCnt is called; call that once the
        /// rows are in, and again if they change.
        /// </summary>
        public int m_TotalItemCollectionCnt;

        public void SetTotalItemCollectCnt() => m_TotalItemCollectionCnt = Count;

        public int GetTotalItemCollectCnt() => m_TotalItemCollectionCnt;
    }

    internal struct SEmblemCollection
    {
        [Cell] public uint Index;
        [Cell] public int Category;
        [Cell(LocalName = true)] public string CollectionName;
        [Cell(Count = 12, NonZero = true)] public List<uint> ListCollectionEmblem;
        [Cell(Count = 5, NonZero = true)] public List<uint> ListCollectionEffect;
    }

    internal sealed class CEmblemPickData : TableNodeDictionary<int, SEmblemPickData>;

    internal struct SEmblemPickData
    {
        [Cell] public uint Index;
        [Cell] public int Emblem_Pick_Type;
        [Cell] public int Emblem_Grade;
        [Cell] public int Emblem_Combine_Amount;
        [Cell] public string Emblem_Display_Group;

        /// <summary>
        /// Not a column but a fixed rule on the grade: grade 2 gives 0, grade 3 and above give 10.
        /// </summary>
        public readonly int Emblem_Fail_Count => Emblem_Grade < 3 ? 0 : 10;
    }

    internal sealed class CEmblemDisplay : TableNodeDictionary<int, SEmblemDisplay>;

    internal struct SEmblemDisplay
    {
        [Cell] public int Index;
        [Cell] public int DisplayGroup;
        [Cell] public uint EmblemIndex;
    }
}
