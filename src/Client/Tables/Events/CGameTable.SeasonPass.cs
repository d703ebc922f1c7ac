/*
 * Defines the season pass tables: groups with their times, achievements and missions. Each is a
 * TableLoadDictionary, so loading reads all rows at once and takes the first cell as the uint key.
 * Cells are assigned in the order in which the [Cell] members are declared, so that order has to
 * match the file. A missing key gives a row of empty cells instead of null, as the rows are
 * structs.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CSeasonpassAchieve SeasonpassAchieve { get; } = new();
    public static CSeasonpassGroup SeasonpassGroup { get; } = new();
    public static CSeasonpassMission SeasonpassMission { get; } = new();

    internal sealed class CSeasonpassGroup : TableLoadDictionary<uint, SSeasonpassGroup>;

    internal struct SSeasonpassGroup
    {
        [Cell] public uint Index;
        public DateTime Open_Time;
        /// <summary>
        /// Stores the converted text in Open_Time, which has no [Cell] and so doesn't count as a
        /// column itself.
        /// </summary>
        [Cell] private string Open_Time_Cell { set => Open_Time = SeasonTime(value); }
        public DateTime Close_Time;
        [Cell] private string Close_Time_Cell { set => Close_Time = SeasonTime(value); }
        public DateTime Close_Time_Reward;
        [Cell] private string Close_Time_Reward_Cell { set => Close_Time_Reward = SeasonTime(value); }
    }

    internal sealed class CSeasonpassAchieve : TableLoadDictionary<uint, SSeasonpassAchieve>;

    internal struct SSeasonpassAchieve
    {
        [Cell] public uint Achieve_id;
        [Cell] public EAchieveCategory Achieve_Category;
        [Cell] public int Seasonpass_GroupID;
        [Cell] public string Achieve_name;
        [Cell] public int Achieve_Group;
        [Cell] public int Achieve_Step;
        [Cell] public int Required_Point;
        [Cell] public SRewardTypeItem RewardItem;
        public bool Special_Flag;
        /// <summary>
        /// Only 1 sets the flag: "0", "2" and an empty cell, which reads as 0, give false.
        /// </summary>
        [Cell] private int Special_Flag_Cell { set => Special_Flag = value == 1; }
    }

    internal sealed class CSeasonpassMission : TableLoadDictionary<uint, SSeasonpassMission>;

    internal struct SSeasonpassMission
    {
        [Cell] public uint Mission_id;
        [Cell] public int Mission_category;
        [Cell(LocalName = true)] public string Name;
        [Cell(LocalName = true)] public string Description;
        [Cell] public int Contents_type;
        [Cell] public int Contents_Target_ID;
        [Cell] public int Contents_count;
        [Cell] public SRewardTypeItem RewardItem;
    }
}
