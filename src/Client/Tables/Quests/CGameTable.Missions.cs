/*
 * Holds missions, achievements and the experience that belongs to achievements. Ordinary and
 * season dungeon missions share one row type but live in two tables, so an index has meaning only
 * together with its table. Achievement rewards lose their empty entries on loading, and GetExpData
 * searches the experience rows, which are not keyed by achievement.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CMissionData MissionData { get; } = new();
    public static CAchievementData AchievementData { get; } = new();
    public static CSeasonDungeonMissionData SeasonDungeonMissionData { get; } = new();
    public static CAchievementEXPData AchievementEXPData { get; } = new();

    internal sealed class CMissionData : TableNodeDictionary<uint, SMissionData>;

    internal sealed class CSeasonDungeonMissionData : TableNodeDictionary<uint, SMissionData>;

    internal struct SMissionData
    {
        [Cell] public uint Index;
        [Cell] public EMissionCategory MissionCategory;
        [Cell(LocalName = true)] public string TitleText;
        [Cell(LocalName = true)] public string InfoText;
        [Cell] public EQuestMissionType MissionType;
        [Cell] public uint Target_Id;
        [Cell] public uint ContentsCount;
        [Cell] public EPropertType MissionRewardType;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }

    internal sealed class CAchievementData : TableNodeDictionary<uint, SAchievementData>;

    internal struct SAchievementData
    {
        [Cell] public uint Index;
        [Cell] public EAchieveCategory CategoryIndex;
        [Cell] public int Group;
        [Cell] public int Step;
        [Cell] public string InfoText;
        [Cell] public string InfoDataText;
        [Cell] public byte Hidden;
        [Cell] public EAchieveType Type;
        [Cell] public uint TargetID;
        [Cell] public long TargetCount;
        public List<SRewardTypeItem> RewardItem;
        [Cell(Count = nAchieveMaxRewardCount)]
        private List<SRewardTypeItem> RewardItem_Cells { set => RewardItem = value.FindAll(reward => reward != default); }
        [Cell] public uint OpenHiddenAchieve;
        [Cell] public int Achieve_Step_Client;
        [Cell] public int Season_Achieve_OpenClose;
    }

    internal sealed class CAchievementEXPData : TableNodeGroups<int, SAchievementEXPData>
    {
        /// <summary>The first row with experience for this achievement.</summary>
        public bool GetExpData(uint _achieveIndex, out SAchievementEXPData _expData)
        {
            // The groups have another key than the achievement, so they are searched one by one
            // until a row matches. The cost grows with the table.
            foreach (int key in m_dicSrcPosition.Keys)
            {
                // A key without rows counts as an empty group.
                foreach (SAchievementEXPData row in GetValue(key) ?? [])
                {
                    // The int and the uint are compared as long, so an Achieve_ID of -1 matches no
                    // index. Accumulate_EXP is not checked and may be 0 in the row found.
                    if (row.Achieve_ID == _achieveIndex)
                    {
                        _expData = row;
                        return true;
                    }
                }
            }
            // Callers must check the result, since this zeroed row looks like one with no
            // experience.
            _expData = default;
            return false;
        }
    }

    internal struct SAchievementEXPData
    {
        [Cell] public int Level;
        [Cell] public int Accumulate_EXP;
        [Cell] public int Achieve_ID;
    }
}
