/*
 * Declares the tables for dungeons, guild raids, battle maps, dungeon UI entries and dungeon
 * rewards, each as one shared static instance with its row type beside it. The dungeon, raid and
 * battle tables accept a key only if MapData has it too, so MapData has to be loaded before they
 * are asked. Private setters in the row types turn raw cells into lists, with a different rule for
 * "nothing" in each. The UI table also gathers a flag over its rows while they load.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CMapDataDungeon MapDataDungeon { get; } = new();
    public static CGuildRaidDungeon GuildRaidDungeon { get; } = new();
    public static CMapDataBattle MapDataBattle { get; } = new();
    public static CSMapDataDungeonUI MapDataDungeonUI { get; } = new();

    public static CDungeonReward DungeonReward { get; } = new();

    internal sealed class CMapDataDungeon : TableNodeDictionary<uint, SMapDataDungeon>
    {
        /// <summary>
        /// A dungeon counts as present only if its map is in MapData as well. Only this check is
        /// overridden here, so code that must pass over dungeons without a map has to ask IsKey
        /// first.
        /// </summary>
        public override bool IsKey(uint key) => MapData.IsKey(key) && base.IsKey(key);
    }

    internal struct SMapDataDungeon
    {
        [Cell] public uint Index;
        /// <summary>
        /// Skip passes over a column that has no member here. Without it, this cell and those after
        /// it would be read from the wrong columns.
        /// </summary>
        [Cell(Skip = 1)] public int Dungeon_PlayTime;
        [Cell] public EObjectBaseType Dungeon_Clear_Type;
        [Cell] public uint Wave_Id;
        [Cell] public uint Wave_CoolTime;
        [Cell] public uint End_Teleport_Map_Id;
        [Cell] public uint End_Teleport_Potal_ID;
        [Cell] public int Clear_reward_ID;
        [Cell] public int Join_reward_ID;
        [Cell] public int Choice_reward_ID;
        [Cell] public uint Score_reward_ID;
        [Cell] public int Tier;
        [Cell] public int DungeonStart_Count;
        [Cell] public int DungeonMid_Count;
        [Cell] public uint Boss_Batch_Index;
        [Cell(LocalName = true)] public string Boss_Name;
        [Cell] public int Open_Day;
    }

    internal sealed class CGuildRaidDungeon : TableNodeDictionary<uint, SGuildRaidDungeon>
    {
        /// <summary>
        /// The rule of CMapDataDungeon again: a raid whose map isn't in MapData is no key.
        /// </summary>
        public override bool IsKey(uint key) => MapData.IsKey(key) && base.IsKey(key);
    }

    internal struct SGuildRaidDungeon
    {
        [Cell] public uint Index;
        [Cell(Skip = 1, LocalName = true)] public string Name;
        [Cell] public string BannerImage;
        [Cell(Names = true)] public EGuildRaidTierType RaidTier;
        [Cell] public int GuildLvLimit;
        [Cell] public int Open_KeyId1;
        [Cell] public int Open_KeyId1_Count;
        [Cell] public int Open_KeyId2;
        [Cell] public int Open_KeyId2_Count;
        [Cell] public int Portal_BatchID;
        [Cell(Names = true)] public EDungeonModeType DunGeonMode;
        [Cell(Names = true)] public EObjectBaseType ClearTargetType;
        [Cell] public int ClearTargetID;
        [Cell] public int LimitTime;
        [Cell] public int Wave_ID;
        [Cell] public int Wave_CoolTime;
        [Cell] public uint End_Teleport_Map_ID;
        [Cell] public int End_Teleport_Potal_ID;
        [Cell] public int RewardGuildExp;
        [Cell] public int Reward_GuildCoin;
        [Cell] public uint Boss_Batch_Index;
        [Cell] public uint Siege_Portal_BatchID;
        public List<uint> GuildRacePveRewards;
        /// <summary>
        /// A lone "0" means no rewards and gives an empty list; without this case it would become a
        /// list holding the id 0. A cell such as "11,12" gives the ids 11 and 12.
        /// </summary>
        [Cell] private string GuildRacePveRewards_Cell { set => GuildRacePveRewards = value == "0" ? [] : Numbers<uint>(value, ','); }
        [Cell] public uint RewardGuildRacePoint;
    }

    internal sealed class CMapDataBattle : TableNodeDictionary<uint, SMapDataBattle>
    {
        /// <summary>
        /// As with dungeons and raids, a battle without its map in MapData is no key.
        /// </summary>
        public override bool IsKey(uint key) => MapData.IsKey(key) && base.IsKey(key);
    }

    internal struct SMapDataBattle
    {
        [Cell] public uint Index;
        [Cell(Skip = 1)] public int Team_Count;
        /// <summary>
        /// An array is a reference, so copies of this struct share it, and a change to one element
        /// shows in all of them.
        /// </summary>
        [Cell(Count = 4)] public uint[] Start_Warp_ID;
        [Cell] public uint End_Teleport_Map_Id;
        [Cell] public uint End_Teleport_Potal_ID_Team1;
        [Cell] public uint End_Teleport_Potal_ID_Team2;
        [Cell] public uint End_Teleport_Potal_ID_Team3;
        [Cell] public uint End_Teleport_Potal_ID_Team4;
        [Cell] public bool Siege_Tax;
        [Cell] public bool Siege_Open;
        [Cell] public bool Siege_Order;
        [Cell] public int Siege_MinBid;
        [Cell] public int Siege_Reward_Id;
    }

    internal sealed class CSMapDataDungeonUI : TableLoadDictionary<uint, SMapDataDungeonUI>
    {
        /// <summary>
        /// Turns true with the first row in the Event tab. Nothing in this class sets it back to
        /// false, so it also survives a further load.
        /// </summary>
        public bool m_bIsInEventDungeon;

        /// <summary>
        /// The base call has to come first, because it fills data and finds the key. The flag is
        /// then combined with |=, so that a later row from another tab can't undo an earlier Event
        /// row. The key is passed on unchanged.
        /// </summary>
        protected override uint LoadData(CTableReader reader, out SMapDataDungeonUI data)
        {
            uint key = base.LoadData(reader, out data);
            m_bIsInEventDungeon |= data.UI_Category_Tab == ECategoryTab.Event;
            return key;
        }
    }

    internal struct SMapDataDungeonUI
    {
        [Cell] public uint Index;
        [Cell] public ECategoryTab UI_Category_Tab;
        [Cell] public int Style_UI;
        [Cell] public string Slot_Background_Image;
        [Cell(LocalName = true)] public string Dun_Desc;
        [Cell] public int Reward_infor_1;
        [Cell] public int Reward_infor_2;
        public List<uint>? Drop_Item_List;
        /// <summary>
        /// An empty cell gives null and not an empty list, so callers have to check for null. The
        /// separator is a semicolon here, whereas GuildRacePveRewards uses a comma.
        /// </summary>
        [Cell] private string Drop_Item_List_Cell { set => Drop_Item_List = value.Length == 0 ? null : Numbers<uint>(value, ';'); }
        [Cell(LocalName = true)] public string Mission_Explain;
        [Cell] public uint Warp_Index;
        [Cell] public int Event;
        [Cell] public int Class_Map_Group;
        [Cell] public int OccupyWar_MapLink;
        [Cell] public int MapSkillMark_Check;
        [Cell] public string Guide_Key;
        [Cell] public int Level_Icon;
    }

    internal sealed class CDungeonReward : TableNodeDictionary<uint, SDungeonReward>;

    internal struct SDungeonReward
    {
        [Cell] public uint Index;
        [Cell] public ERewardKind RewardKind;
        public List<SDungeonReward_DataItem> ListReward;
        /// <summary>
        /// Reads five reward columns groups and keeps those with a type, in their order. If only
        /// the first and fourth are set, ListReward has two entries, so a position in it doesn't
        /// tell the column.
        /// </summary>
        [Cell(Count = 5)]
        private List<SDungeonReward_DataItem> ListReward_Cells
        {
            set => ListReward = value.FindAll(reward => reward.rewardType != ERewardType.NONE);
        }
        [Cell] public int GuildRace_Point;
    }
}
