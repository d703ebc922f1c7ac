/*
 * Defines the force tables, most of which keep a second index beside the one in their base class.
 * While a row loads, LoadData lets the base class read it and then adds it to optimizedData under
 * a column that several rows can share, such as the kind or group. The GetData methods read only
 * that second index, so they find nothing before loading. CForceUpData changes the key instead,
 * and the bonus table is used as it comes.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CForceLevelData ForceLevelTable { get; } = new();
    public static CForceUpData ForceUpTable { get; } = new();
    public static CForceExpData ForceExpTable { get; } = new();
    public static CForceGroupData ForceGroupTable { get; } = new();
    public static CForceValueData ForceValueTable { get; } = new();
    public static CForceBonusData ForceBonusTable { get; } = new();

    internal sealed class CForceLevelData : TableLoadDictionary<uint, ForceLevelData>
    {
        /// <summary>
        /// Rows by kind, in the order they load. GetData takes level 1 from index 0, so with three
        /// rows of a kind, level 3 is index 2, while levels 0 and 4 give null.
        /// </summary>
        public readonly Dictionary<int, List<ForceLevelData>> optimizedData = [];

        protected override uint LoadData(CTableReader reader, out ForceLevelData data)
        {
            // The base call has to come first, since it fills data, whose Kind is needed next.
            // Rows are only ever appended, so the lists match the table as long as each row is
            // loaded once.
            uint key = base.LoadData(reader, out data);
            optimizedData.GetOrCreateValue(data.Kind).Add(data);
            return key;
        }

        /// <summary>The row for a level, counted by its position in the file; the row's own level isn't used.</summary>
        public ForceLevelData? GetData(int forceType, int level) =>
            level >= 1 && level <= GetMaxLevel(forceType) ? optimizedData[forceType][level - 1] : null;

        public ForceLevelData? GetData(EForceType forceType, int level) => GetData((int)forceType, level);

        /// <summary>
        /// An unknown type counts as 0 levels. GetData relies on this: its range check then fails
        /// before it indexes the dictionary, which would throw.
        /// </summary>
        public int GetMaxLevel(int forceType) => optimizedData.GetValueOrDefault(forceType)?.Count ?? 0;
    }

    internal sealed class CForceUpData : TableLoadDictionary<uint, ForceUpData>
    {
        protected override uint LoadData(CTableReader reader, out ForceUpData data)
        {
            // Called to fill data; the key it returns is dropped, so that rows are stored and
            // looked up by ForceUpType.
            base.LoadData(reader, out data);
            return (uint)data.ForceUpType;
        }
    }

    internal sealed class CForceExpData : TableLoadDictionary<uint, ForceExpData>
    {
        public readonly Dictionary<EItemGrade, List<ForceExpData>> optimizedData = [];

        protected override uint LoadData(CTableReader reader, out ForceExpData data)
        {
            uint key = base.LoadData(reader, out data);
            optimizedData.GetOrCreateValue((EItemGrade)data.MaterialGrade).Add(data);
            return key;
        }

        /// <summary>
        /// Returns the stored list itself, or null if the grade has no rows. Treat it as read-only,
        /// because a change would show up for all callers.
        /// </summary>
        public List<ForceExpData>? GetData(EItemGrade materialGrade) => optimizedData.GetValueOrDefault(materialGrade);
    }

    internal sealed class CForceGroupData : TableLoadDictionary<uint, ForceGroupData>
    {
        public readonly Dictionary<int, List<ForceGroupData>> optimizedData = [];

        protected override uint LoadData(CTableReader reader, out ForceGroupData data)
        {
            uint key = base.LoadData(reader, out data);
            optimizedData.GetOrCreateValue(data.GroupID).Add(data);
            return key;
        }

        public List<ForceGroupData>? GetData(int optionGroupID) => optimizedData.GetValueOrDefault(optionGroupID);
    }

    internal sealed class CForceValueData : TableLoadDictionary<uint, ForceValueData>
    {
        public readonly Dictionary<uint, List<ForceValueData>> optimizedData = [];

        protected override uint LoadData(CTableReader reader, out ForceValueData data)
        {
            uint key = base.LoadData(reader, out data);
            optimizedData.GetOrCreateValue(data.ValueID).Add(data);
            return key;
        }

        public List<ForceValueData>? GetData(uint valueID) => optimizedData.GetValueOrDefault(valueID);

        /// <summary>
        /// Matches on the OptionValue column, not on a position in the list. An unknown valueID
        /// gives null without a search; with several matches, the first row loaded wins.
        /// </summary>
        public ForceValueData? GetData(uint valueID, int effectIndex) => GetData(valueID)?.Find(row => row.OptionValue == effectIndex);
    }

    internal sealed class CForceBonusData : TableLoadDictionary<uint, ForceBonusData>;
}
