/*
 * Provides the guild's tables: attendance rewards, levels, marks, and two kinds of missions.
 * GetAttendanceGroup and GetSortList walk over the keys and read the rows with GetValue, one to
 * find a range and the other to sort. Both kinds of missions have a fixed number of reward cells
 * in the table, and private setters keep only those that are in use.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CGuildData GuildData { get; } = new();
    public static CGuildGroupAttendance GuildGroupAttendance { get; } = new();
    public static CGuildLevel GuildLevel { get; } = new();
    public static CGuildMark GuildMark { get; } = new();
    public static CGuildShareHead GuildShareData { get; } = new();
    public static CGuildShareMission GuildShareMission { get; } = new();
    public static CGuildMissionData GuildMissionData { get; } = new();
    public static CGuildWar GuildWar { get; } = new();

    internal sealed class CGuildGroupAttendance : TableNodeDictionary<int, SGuildGroupAttendance>
    {
        /// <summary>The reward for yesterday's number of attending members; 0 if there is none.</summary>
        public int GetAttendanceGroup(int _nYesterdayAttendCnt, out SGuildGroupAttendance _data)
        {
            // Both ends belong to a range. With rows for 1 to 10 and 11 to 20, a count of 10 finds
            // the first row and a count of 0 finds none. In that case _data is a default row, and
            // its Index of 0 is what the caller gets. A real row must therefore not have the
            // number 0.
            _data = m_dicSrcPosition.Keys.Select(GetValue)
                .FirstOrDefault(row => row.Count_Min <= _nYesterdayAttendCnt && _nYesterdayAttendCnt <= row.Count_Max);
            return _data.Index;
        }
    }

    internal struct SGuildGroupAttendance
    {
        [Cell] public int Index;
        [Cell] public int Count_Min;
        [Cell] public int Count_Max;
        [Cell] public int Reward_Money_type;
        [Cell] public int Reward_Money_value;
        [Cell] public int Reward_Item_ID;
        [Cell] public int Reward_Item_Count;
    }

    internal sealed class CGuildLevel : TableNodeDictionary<int, SGuildLevel>;

    internal struct SGuildLevel
    {
        [Cell] public int Level;
        [Cell] public long Exp;
        [Cell] public long Lv_Up_Need_Exp;
        [Cell] public int Max_User_Count;
        [Cell] public int Max_SubMaster;
        [Cell] public int Union_Count;
        [Cell] public int Hostile_Count;
        [Cell] public bool Agit_Open;
        [Cell] public bool Store_Open;
        [Cell] public bool Raid_Open;
        [Cell] public bool Distribute_Open;
        [Cell] public uint Add_Exp;
        [Cell] public int Add_MaxHP;
        [Cell] public int Add_MaxMP;
        /// <summary>
        /// Five cells become one array. In a default row it is null and not empty, as are the two
        /// arrays for rewards.
        /// </summary>
        [Cell(Count = 5)] public uint[] Buff_ID;
        [Cell] public int TaxBenefit_Count;
        /// <summary>
        /// There is one cell here and one in Reward_Count, so entry 0 of both arrays belongs
        /// together.
        /// </summary>
        [Cell(Count = 1)] public uint[] Reward_ID;
        [Cell(Count = 1)] public uint[] Reward_Count;
    }

    internal sealed class CGuildMark : TableNodeDictionary<int, SGuildMark>
    {
        /// <summary>
        /// Marks with the lowest Use_Level come first, and Index decides between equal ones: the
        /// marks 2, 3 and 4 with the levels 3, 1 and 1 give 3, 4, 2. The list is new at each call
        /// and has only the numbers; GetValue gives the rows for them.
        /// </summary>
        public List<int> GetSortList() =>
        [
            .. m_dicSrcPosition.Keys.Select(GetValue).OrderBy(mark => mark.Use_Level).ThenBy(mark => mark.Index).Select(mark => mark.Index),
        ];
    }

    internal struct SGuildMark
    {
        [Cell] public int Index;
        [Cell] public int Use_Level;
        [Cell] public string GuildMark_Icon;
    }

    internal sealed class CGuildShareHead : TableNodeDictionary<int, SGuildShareHead>;

    internal struct SGuildShareHead
    {
        [Cell] public int SlotId;
        [Cell] public byte GroupId;
        [Cell] public bool DefaultSlotOpen;
        [Cell] public int RewardType;
        [Cell] public uint RewardCount;
    }

    internal sealed class CGuildShareMission : TableLoadDictionary<uint, SGuildShareMission>;

    internal struct SGuildShareMission
    {
        [Cell] public uint MissionId;
        [Cell(LocalName = true)] public string TitleText;
        [Cell(LocalName = true)] public string DataText;
        [Cell] public bool ChargeSlot;
        [Cell] public int MissionLevel;
        [Cell] public int SlotGroup;
        [Cell] public int OpenLevel;
        [Cell] public EQuestMissionType MissionType;
        [Cell] public uint TargetId;
        [Cell] public int Contents_Count;
        [Cell] public uint WarpId;
        [Cell] public int GuildRace_Point;
        /// <summary>
        /// Filled by the setter for the cells. In a default row it is null, so check before going
        /// through it.
        /// </summary>
        public List<SGuildShareRewardItem> RewardItem;
        /// <summary>
        /// Cells that equal the default, with all fields 0, are dropped. Later rewards move up, so
        /// a place in RewardItem doesn't tell the number of the cell. A reward with any field set
        /// stays, even if its count is 0.
        /// </summary>
        [Cell(Count = nMaxGuildShareRewardt)]
        private List<SGuildShareRewardItem> RewardItem_Cells { set => RewardItem = value.FindAll(reward => reward != default); }
    }

    /// <summary>
    /// This has to be a record struct or define the operators itself, because RewardItem_Cells
    /// compares with default by !=, which a plain struct doesn't offer.
    /// </summary>
    internal record struct SGuildShareRewardItem
    {
        [Cell] public int ItemRewardType;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }

    internal sealed class CGuildMissionData : TableNodeDictionary<uint, SGuildMissionData>;

    internal struct SGuildMissionData
    {
        [Cell] public uint Index;
        [Cell] public EMissionLevel MissionLevel;
        [Cell(LocalName = true)] public string Title;
        [Cell(LocalName = true)] public string InfoText;
        [Cell] public uint MinLevel;
        [Cell] public uint MaxLevel;
        [Cell] public EQuestMissionType GuildMissionType;
        [Cell] public uint TargetID;
        [Cell] public int TargetCount;
        [Cell] public uint WarpId;
        public List<SRewardTypeItem> RewardItem;
        /// <summary>
        /// Drops unused cells just as SGuildShareMission does, but with its own number of cells.
        /// </summary>
        [Cell(Count = nGuildMissionMaxRewardCount)]
        private List<SRewardTypeItem> RewardItem_Cells { set => RewardItem = value.FindAll(reward => reward != default); }
    }
}
