/*
 * Describes a quest from its start through its mission to its end, and prepares its rewards for
 * display. During loading, private setters turn text into lists of quest numbers and give each
 * reward item its class. Later, ToRewardPopupStruct picks the items for the player's class and
 * appends experience and currencies. ToRewardSlots builds on that list, leaves out gold and sorts
 * the rest by type. Mission_Issuer_Type and Wanted are worked out from Mission_Type at each access
 * and store nothing.
 */
namespace Tiv;

internal static partial class CGameTable
{
    internal struct SQuestData
    {
        /// <summary>
        /// The value of Auto_Start that GetGuideType looks for.
        /// </summary>
        private const int Guide = 3;

        [Cell] public uint Index;
        [Cell] public EQuestType QuestType;
        [Cell] public EPlayerClass Player_Class;
        [Cell] public bool DisCard;
        [Cell] public byte Auto_Start;

        /// <summary>Null if there are none.</summary>
        public List<uint>? ListPre_Id;
        /// <summary>
        /// The text "12,15" becomes the numbers 12 and 15. An empty cell gives null, not an empty
        /// list, so callers have to check before they loop.
        /// </summary>
        [Cell] private string ListPre_Id_Cell { set => ListPre_Id = value.Length == 0 ? null : Numbers<uint>(value, ','); }

        /// <summary>Null if there are none.</summary>
        public List<uint>? ListNext_Id;
        [Cell] private string ListNext_Id_Cell { set => ListNext_Id = value.Length == 0 ? null : Numbers<uint>(value, ','); }
        [Cell] public int Level_Min;
        [Cell] public int Level_Max;
        [Cell] public uint Zone_Id;
        [Cell] public int Main_Category;
        [Cell(LocalName = true)] public string Main_Category_Name;
        [Cell] public int Sub_Category;
        [Cell(LocalName = true)] public string Sub_Category_Name;
        [Cell] public EQuestIssuerType Start_Type;
        [Cell] public uint Start_Map_Id;
        [Cell] public uint Start_Id;
        [Cell] public uint Start_Warp_Id;
        [Cell] public byte Forced_Start_Warp;
        [Cell(LocalName = true)] public string Start_Mission_Tilte;
        [Cell] public EQuestIssuerType End_Type;
        [Cell] public uint End_Map_Id;
        [Cell] public uint End_Id;
        [Cell] public uint End_Warp_Id;
        [Cell] public byte Forced_End_Warp;
        [Cell(LocalName = true)] public string End_Mission_Tilte;
        [Cell] public uint Accept_Buff_id;
        [Cell] public uint Remove_Buff_id;
        [Cell] public EQuestCycleType Cycle_Type;
        /// <summary>
        /// Decides what Mission_Issuer_Type and Wanted return. A new mission type gives QIT__NONE
        /// and 0 there until it is added to them.
        /// </summary>
        [Cell] public EQuestMissionType Mission_Type;
        [Cell] public int Mission_Clear_Count;
        [Cell(LocalName = true)] public string Mission_Title;
        [Cell] public uint Mission_Map_Id;
        [Cell] public uint Mission_Batch_Id;
        [Cell] public uint Mission_Clear_Id;
        [Cell] public uint Mission_Target_Id;
        [Cell] public uint Mission_Warp_Id;
        [Cell] public byte Forced_Mission_Warp;
        [Cell] public int GuidePrefab;
        [Cell] public uint Reward_Exp;
        [Cell] public uint Reward_Money;
        [Cell] public uint Reward_Free_Dia;
        [Cell] public uint Reward_Honor_Coin;
        [Cell] public uint Reward_Guild_Coin;
        [Cell] public uint Reward_Mileage;
        [Cell] public uint Reward_Soul;
        public List<SQuestRewardItem> RewardItem;
        [Cell(Count = 24)]
        private List<SQuestRewardItem> RewardItem_Cells
        {
            // The class comes from the position, so it must be set before empty entries are
            // filtered out; afterwards the positions would have shifted. Of the 24 entries, 0 to 2
            // are PC_COMMON, entry 4 is one class further (4 / 3 = 1) and entry 23 is seven
            // further.
            set => RewardItem = [.. value
                .Select((item, i) => item with { Player_Class = EPlayerClass.PC_COMMON + i / 3 }) // three for each class
                .Where(item => item.ItemIndex != 0 && item.ItemCount > 0)];
        }

        /// <summary>The kind of object that the mission is about.</summary>
        public readonly EQuestIssuerType Mission_Issuer_Type => Mission_Type switch
        {
            EQuestMissionType.QMT_KILL or EQuestMissionType.QMT_KILL_ALL or EQuestMissionType.QMT_KILL_GROUP
                or EQuestMissionType.QMT_KILL_SCENE or EQuestMissionType.QMT_QUEST_ITEM_GET => EQuestIssuerType.QIT_ACTOR_MONSTER,
            EQuestMissionType.QMT_TALK or EQuestMissionType.QMT_GUIDE_MAIN or EQuestMissionType.QMT_GUIDE_SUB =>
                EQuestIssuerType.QIT_ACTOR_NPC_NORMAL,
            EQuestMissionType.QMT_ACTION or EQuestMissionType.QMT_ACTION_ITEM_GET => EQuestIssuerType.QIT_INTERACTION,
            EQuestMissionType.QMT_DESTROY or EQuestMissionType.QMT_DESTROY_ITEM_GET => EQuestIssuerType.QIT_DESTROY,
            EQuestMissionType.QMT_DUNGEON_CLEAR or EQuestMissionType.QMT_ENTER_SCENE or EQuestMissionType.QMT_ENTER_ZONE =>
                EQuestIssuerType.QIT_ZONE,
            _ => EQuestIssuerType.QIT__NONE,
        };

        /// <summary>The item that has to be collected; 0 if the task is another one.</summary>
        public readonly uint Wanted =>
            Mission_Type is EQuestMissionType.QMT_QUEST_ITEM_GET or EQuestMissionType.QMT_ACTION_ITEM_GET ? Mission_Target_Id : 0;

        /// <summary>
        /// Tests for that one value, so any other nonzero Auto_Start is not a guide.
        /// </summary>
        public readonly bool GetGuideType() => Auto_Start == Guide;

        /// <summary>All rewards except gold, which is shown separately.</summary>
        public readonly IEnumerable<SDungeonReward_DataItem> ToRewardSlots() => ToRewardPopupStruct()
            .Where(static reward => reward.rewardType != ERewardType.GOLD).OrderBy(static reward => reward.rewardType);

        /// <summary>The rewards for the player's class.</summary>
        public readonly List<SDungeonReward_DataItem> ToRewardPopupStruct()
        {
            // Read once, so that all items are compared with the same class.
            EPlayerClass own = MyPlayerClass;
            // Items for PC_COMMON go to everyone. The list is null in a struct that was never
            // loaded, hence the empty fallback.
            List<SDungeonReward_DataItem> rewards = [.. (RewardItem ?? [])
                .Where(item => item.Player_Class == EPlayerClass.PC_COMMON || item.Player_Class == own)
                .Select(item =>
                    new SDungeonReward_DataItem { rewardType = ERewardType.ITEM, itemId = item.ItemIndex, count = item.ItemCount })];
            // The order of these calls is the order that direct callers see, after the items.
            // ToRewardSlots sorts again by reward type, and as OrderBy is stable, the items keep
            // their order among themselves.
            Add(ERewardType.EXP, Reward_Exp);
            Add(ERewardType.DIA, Reward_Free_Dia);
            Add(ERewardType.GUILD_COIN, Reward_Guild_Coin);
            Add(ERewardType.HONOR_COIN, Reward_Honor_Coin);
            Add(ERewardType.MILEAGE, Reward_Mileage);
            // Has to be added here for direct callers, although ToRewardSlots takes it out again.
            Add(ERewardType.GOLD, Reward_Money);
            Add(ERewardType.NORMAL_SOUL, Reward_Soul);
            return rewards;

            // Amounts are passed in because a local function in a struct can't use the struct's
            // own fields.
            void Add(ERewardType type, uint amount)
            {
                // An amount of 0 means no such reward and gets no entry.
                if (amount != 0)
                {
                    // The count is an int, so larger amounts are capped: 3,000,000,000 becomes
                    // 2,147,483,647, where a bare unchecked cast would give a negative number.
                    rewards.Add(new SDungeonReward_DataItem { rewardType = type, count = (int)Math.Min(amount, int.MaxValue) });
                }
            }
        }
    }

    internal struct SQuestRewardItem
    {
        /// <summary>
        /// Has no Cell attribute because the table does not contain it; RewardItem_Cells sets it
        /// from the item's position.
        /// </summary>
        public EPlayerClass Player_Class;
        [Cell] public uint ItemIndex;
        [Cell] public int ItemCount;
    }
}
