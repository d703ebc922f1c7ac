/*
 * Holds the world boss tables: schedule rows, places, point grades, rewards and one config object.
 * While schedule rows load, each is also added to a list for its WorldBoss_Group. SortGroupDatas
 * then puts those lists in order of Dun_Grade, so it has to run after loading and before any code
 * that relies on that order. GetGrade turns points into a grade, and GetIndex builds on it to give
 * a row number. One grade table serves both normal and cross-world content, with the cross-world
 * rows shifted by the numeric value of WBG_None.
 */
using System.Globalization;

namespace Tiv;

internal static partial class CGameTable
{
    public static CWorldBossData WorldBossData { get; } = new();
    public static CWorldBossConfig WorldBossConfig { get; } = new();
    public static CWorldBossPlace WorldBossPlace { get; } = new();
    public static CWorldBossGrade WorldBossGrade { get; } = new();
    public static readonly CWorldBossReward s_WorldBossReward = new();

    internal sealed class CWorldBossData : TableLoadDictionary<int, SWorldBossData>
    {
        /// <summary>
        /// Rows by WorldBoss_Group, filled by LoadData. The rows are structs, so the lists hold
        /// copies, and a change made to one here doesn't reach the main table.
        /// </summary>
        public readonly Dictionary<int, List<SWorldBossData>> m_WorldBossDataDictionary = [];

        protected override int LoadData(CTableReader reader, out SWorldBossData data)
        {
            int key = base.LoadData(reader, out data);
            m_WorldBossDataDictionary.GetOrCreateValue(data.WorldBoss_Group).Add(data);
            return key;
        }

        /// <summary>Runs once the table is loaded.</summary>
        public void SortGroupDatas()
        {
            foreach (List<SWorldBossData> rows in m_WorldBossDataDictionary.Values)
            {
                // List.Sort isn't stable, so rows of one group with the same Dun_Grade can end up
                // in either order.
                rows.Sort((l, r) => l.Dun_Grade.CompareTo(r.Dun_Grade));
            }
        }
    }

    internal struct SWorldBossData
    {
        [Cell] public int Index;
        [Cell] public int Content_Type;
        public int WorldBoss_Alarm_Hour;
        public int WorldBoss_Alarm_Minute;
        public int WorldBoss_Alarm_Second;
        [Cell]
        private string WorldBoss_Alarm_Cell
        {
            set
            {
                // An empty cell gives 00:00:00, the same as midnight. "09:30:15" gives 9, 30 and
                // 15, while text of another shape, such as "9:30", makes ParseExact throw.
                TimeSpan time = value.Length == 0 ? default : TimeSpan.ParseExact(value, @"hh\:mm\:ss", CultureInfo.InvariantCulture);
                WorldBoss_Alarm_Hour = time.Hours;
                WorldBoss_Alarm_Minute = time.Minutes;
                WorldBoss_Alarm_Second = time.Seconds;
            }
        }

        [Cell] public int Dungeon_Instance;
        [Cell] public int WorldBossSpawn;
        [Cell] public int WorldBoss_Group;
        [Cell] public WorldBossManager.WorldBossDefficulty Dun_Grade;
        [Cell] public int Level_Min;
        [Cell] public int Level_Max;

        /// <summary>
        /// Null for a grade other than the three listed, so callers have to deal with a missing
        /// key.
        /// </summary>
        public readonly string? DifficultyLocalKey => Dun_Grade switch
        {
            WorldBossManager.WorldBossDefficulty.Low => "Text_WorldBoss_Floor_Easy",
            WorldBossManager.WorldBossDefficulty.Middle => "Text_WorldBoss_Floor_Normal",
            WorldBossManager.WorldBossDefficulty.High => "Text_WorldBoss_Floor_Hard",
            _ => null,
        };

        public readonly string? LevelLocalKey => Dun_Grade switch
        {
            WorldBossManager.WorldBossDefficulty.Low => "Text_WorldBoss_Floor_Easy_Power",
            WorldBossManager.WorldBossDefficulty.Middle => "Text_WorldBoss_Floor_Normal_Power",
            WorldBossManager.WorldBossDefficulty.High => "Text_WorldBoss_Floor_Hard_Power",
            _ => null,
        };
    }

    internal sealed class CWorldBossPlace : TableNodeDictionary<int, SWorldBossPlace>;

    internal struct SWorldBossPlace
    {
        [Cell] public int Index;
        [Cell] public WorldBossManager.WorldBossDefficulty Dun_Grade;
        [Cell] public int Rank;
        [Cell] public int PlaceReward_Index;
    }

    internal sealed class CWorldBossGrade : TableNodeDictionary<int, SWorldBossGrade>
    {
        private const int CrossWorld = 2;

        /// <summary>The grade for a number of points. More points than the highest grade covers also give that grade.</summary>
        public EWorldBossGrade GetGrade(int pointsum, int contentsType)
        {
            // Cross-world rows come after the normal ones: if WBG_None were 9, the grade numbered
            // 1 would be read from row 1, or from row 10 for cross-world content.
            int first = contentsType == CrossWorld ? (int)EWorldBossGrade.WBG_None : 0;
            // Row first + 1 is taken to hold the highest band. Without this check, points above
            // its maximum would match no band and end as WBG_None.
            if (GetValue(first + 1).WorldBossPoint_Max < pointsum) { return EWorldBossGrade.WBG_S_Plus; }
            for (EWorldBossGrade grade = EWorldBossGrade.WBG_S_Plus; grade < EWorldBossGrade.WBG_None; grade++)
            {
                SWorldBossGrade band = GetValue(first + (int)grade);
                // Both ends belong to the band: with 100 to 199, 199 matches and 200 doesn't. The
                // first match wins, and points that fall in a gap or below the lowest band give
                // WBG_None.
                if (band.WorldBossPoint_Min <= pointsum && pointsum <= band.WorldBossPoint_Max) { return grade; }
            }
            return EWorldBossGrade.WBG_None;
        }

        /// <summary>The row for the grade of these points.</summary>
        public int GetIndex(int pointsum, int contentsType)
        {
            EWorldBossGrade grade = GetGrade(pointsum, contentsType);
            int key = (int)grade + (contentsType == CrossWorld ? (int)EWorldBossGrade.WBG_None : 0);
            // For WBG_None no row is looked up and the key itself is returned: WBG_None, or twice
            // that for cross-world content. The result is then not the Index of a row that was
            // read.
            return grade == EWorldBossGrade.WBG_None ? key : GetValue(key).Index;
        }
    }

    internal struct SWorldBossGrade
    {
        [Cell] public int Index;
        [Cell] public string Grade_Resource;
        [Cell] public long WorldBossPoint_Min;
        [Cell] public long WorldBossPoint_Max;
        [Cell] public int GradeReward_Type;
        [Cell] public int GradeReward_Id;
        [Cell] public int GradeReward_Count;
        [Cell] public int Contents_Type;
    }

    internal sealed class CWorldBossReward : TableLoadDictionary<int, SWorldBossReward>
    {
        protected override int LoadData(CTableReader reader, out SWorldBossReward data)
        {
            base.LoadData(reader, out data);
            // The key is the current Count and not the one from the base method, so rows with an
            // equal Index still get different keys, provided each is stored before the next is
            // read.
            return Count;
        }
    }

    internal sealed class SWorldBossReward
    {
        [Cell] public int Index;
        [Cell] public int RewardType;
        [Cell(Count = 5)] public List<CWorldBossRewardItemData> RewardItemList = [];
    }

    internal sealed class CWorldBossRewardItemData
    {
        [Cell] public EPropertType ItemType;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }
}
