/*
 * Holds the levels of talents and the shape, slots and buffs of the talent tree. The private
 * setters whose names end in _Cells receive raw cells during loading and turn them into what the
 * rest of the program reads: skills by class, connected slots with their directions, and the slots
 * to learn first. The shape table also groups its rows by class on request and keeps the result.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CTalentLevelData TalentLevel { get; } = new();
    public static CTalentTreeSlotData TalentTreeSlot { get; } = new();
    public static CTalentTreeSlotDetailData TalentTreeSlotDetail { get; } = new();
    public static CTalentTreeShapeData TalentTreeShape { get; } = new();

    internal sealed class CTalentLevelData : TableLoadDictionary<int, STalentLevelData>;

    internal struct STalentLevelData
    {
        [Cell] public int Level;
        [Cell] public int Exp;
        [Cell] public int RetentionPoint;
        public Dictionary<EPlayerClass, int> ActiveSkills;
        [Cell(Count = 7)]
        private int[] ActiveSkills_Cells
        {
            set
            {
                ActiveSkills = [];
                // The position of a cell decides its class: cell 0 is for PC_WARRIOR and cell 6
                // for the class six places later. The cells must therefore follow the order of the
                // enum.
                for (int i = 0; i < value.Length; i++) { ActiveSkills[EPlayerClass.PC_WARRIOR + i] = value[i]; }
            }
        }
    }

    internal sealed class CTalentTreeShapeData : TableLoadDictionary<int, STalentTreeShapeData>
    {
        public const char TrackLineSplitter = ';';
        public const string TrackLineNone = "0";

        /// <summary>
        /// Filled by GetTalentTreeShapeDataByClass, one class at a time. Ask for a class only once
        /// the table is loaded, because its list, even an empty one, is built just once.
        /// </summary>
        public readonly Dictionary<int, List<STalentTreeShapeData>> optimizedData = [];

        /// <summary>
        /// Returns the kept list itself, so callers must not change it.
        /// </summary>
        public List<STalentTreeShapeData> GetTalentTreeShapeDataByClass(int classIndex)
        {
            if (!optimizedData.TryGetValue(classIndex, out List<STalentTreeShapeData>? rows))
            {
                optimizedData[classIndex] = rows = [.. m_dicValue.Values.Where(row => row.Class == classIndex)];
            }
            return rows;
        }
    }

    internal struct STalentTreeShapeData
    {
        [Cell] public int RowIndex;
        [Cell] public int Class;
        [Cell] public int Category;
        /// <summary>
        /// The slot number at each of the five positions; 0 marks a position without a slot.
        /// </summary>
        [Cell(Count = 5)] public List<int> TrackSlots;

        /// <summary>For each position of this row, the connected slots of the row above.</summary>
        public Dictionary<int, List<int>> TrackLines;
        /// <summary>
        /// The directions of all lines in the row taken together. It does not tell which slot a
        /// line belongs to.
        /// </summary>
        public ETalentTree TrackLineBit;
        [Cell(Count = 5)]
        private string[] TrackLines_Cells
        {
            // Reads TrackSlots, so that field must be filled before this setter runs.
            set
            {
                TrackLines = [];
                for (int i = 0; i < value.Length; i++)
                {
                    // With slot 22 and the cell "11;12", the list is 11 and 12. The first gives
                    // UpperLeft and the second UpperCenter, so TrackLineBit gains 1 | 2 = 3.
                    List<int> lines = value[i] == CTalentTreeShapeData.TrackLineNone || TrackSlots[i] == 0
                        ? [] : Numbers<int>(value[i], CTalentTreeShapeData.TrackLineSplitter);
                    // Each position gets an entry, if only an empty list, so looking up 0 to 4
                    // does not fail.
                    TrackLines[i] = lines;
                    // A slot that is not in the row directly above, or is more than one column
                    // away, adds None and leaves the bits alone: from 23 to 11 the columns differ
                    // by 2.
                    foreach (int line in lines) { TrackLineBit |= DirectionOf(TrackSlots[i], line); }
                }
            }
        }

        /// <summary>The direction between two connected slots. The last digit of a slot's number is its column, the others are its row.</summary>
        private static ETalentTree DirectionOf(int slot, int joined) =>
            slot / 10 - joined / 10 != 1 ? ETalentTree.None : (slot % 10 - joined % 10) switch
            {
                -1 => ETalentTree.UpperRight,
                0 => ETalentTree.UpperCenter,
                1 => ETalentTree.UpperLeft,
                _ => ETalentTree.None,
            };
    }

    /// <summary>
    /// The values are single bits, so that one field can hold several directions.
    /// </summary>
    [Flags]
    internal enum ETalentTree
    {
        None = 0,
        UpperLeft = 1,
        UpperCenter = 2,
        UpperRight = 4,
    }

    internal sealed class CTalentTreeSlotData : TableLoadDictionary<int, STalentTreeSlotData>;

    internal struct STalentTreeSlotData
    {
        [Cell] public int Index;
        [Cell] public int Class;
        [Cell] public int Category;
        [Cell] public int SlotNum;
        [Cell] public string NameKey;
        [Cell] public string IconPath;
    }

    internal sealed class CTalentTreeSlotDetailData : TableLoadDictionary<int, STalentTreeSlotDetailData>;

    internal struct STalentTreeSlotDetailData
    {
        [Cell] public int Index;
        [Cell] public int Class;
        [Cell] public int Category;
        [Cell(Count = 6)] public List<ETalentTreeSlotDetailBuff> Buffs;
        [Cell] public int Max_Point;
        [Cell] public int Max_Bufflv;

        /// <summary>The slots that have to be learnt first, up to the first 0.</summary>
        public List<int> PrecedingBuffIndexes;
        /// <summary>
        /// Cells 12, 0 and 14 give only 12: a number behind a gap is not read.
        /// </summary>
        [Cell(Count = 3, Optional = true)]
        private List<int> PrecedingBuffIndexes_Cells { set => PrecedingBuffIndexes = [.. value.TakeWhile(slot => slot != 0)]; }
    }

    /// <summary>
    /// A struct, although its first letter is the one that enums have here.
    /// </summary>
    internal struct ETalentTreeSlotDetailBuff
    {
        [Cell] public int BuffLevel;
        [Cell] public int BuffIndex;
        [Cell] public int RequirePoint;
    }
}
