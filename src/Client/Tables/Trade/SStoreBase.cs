/*
 * Describes one product of the store and what it gives. The base class holds the common columns
 * together with fields such as Max_Stack and rewardData, which it does not read itself. The two
 * derived classes fill these fields from their own columns through private setters, so the rest of
 * the program can work with SStoreBase whatever the currency. Lists of items come as numbers in
 * groups of four, which Quadruples splits both for the rewards here and for the popup offers.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>
    /// The number of reward cells that both derived rows read. It has to agree with the columns in
    /// their files, or the cells after the rewards are read from the wrong place.
    /// </summary>
    public const int MAX_SHOP_REWARD_COUNT = 2;

    /// <summary>The columns that all products have. Those for game currencies and for real money add the columns of their own files.</summary>
    internal class SStoreBase
    {
        [Cell] public uint Index;
        [Cell] public EPropertType Use_Money_Type;
        [Cell] public int Use_Money_Amount;
        [Cell] public int On_Sale;
        [Cell] public bool Soldout_Hide_Check;
        [Cell] public int Category;
        [Cell] public int Show_Number;
        [Cell(LocalName = true)] public string Item_Name = "";
        [Cell(LocalName = true)] public string Item_Description = "";
        [Cell] public string StoreItem_Img = "";
        [Cell] public int Account_Type;
        [Cell] public int Min_Level;
        [Cell] public int Max_Level;
        [Cell] public int Max_Buy_Count;
        [Cell] public int Reset_Type;
        [Cell] public bool Use_Deadline;
        [Cell] public int Deadline_day;
        [Cell] public DateTime Open_Time;
        [Cell] public DateTime Closing_Time;
        [Cell] public EStoreRecommendType Recommender_Check_EventPatch;
        [Cell] public string Item_Recommender_1 = "";
        [Cell] public EStoreSaleType Recommender_Check_SalePatch;
        [Cell] public string Item_Recommender_2 = "";
        [Cell] public bool Alram_Check;
        [Cell] public EStoreBuyType Buy_Type;
        [Cell] public EUseClass Buy_Class;
        [Cell] public bool Content_Hide;
        [Cell] public int Closing_Time_Text;
        /// <summary>
        /// 0 for a product outside any step-up offer; SetStepUpItemDictionary skips those.
        /// </summary>
        [Cell] public int StepUp_Group;
        /// <summary>
        /// The Index of the product that follows in the offer, or 0 for the last one.
        /// </summary>
        [Cell] public int Next_StepUp_Sale;
        public bool Buy_Result_Show;
        /// <summary>
        /// Only 1 counts as true; any other number leaves the result hidden.
        /// </summary>
        [Cell] private int Buy_Result_Show_Cell { set => Buy_Result_Show = value == 1; }
        [Cell] public string LimitGachaBG = "";
        [Cell] public string LimitGachaLogo = "";
        [Cell] public string LimitGachaTitle = "";
        [Cell] public int LimitGachaMaxCount;
        [Cell] public int LimitGachaDivison;
        /// <summary>
        /// Its length comes from LimitGachaDivison, so that cell has to be read before this one.
        /// </summary>
        [Cell(CountOf = nameof(LimitGachaDivison))] public int[] LimitGachaRewards = [];
        [Cell] public int LimitGachaUniqueValue;

        /// <summary>
        /// This field and the three below have no column in the common row. For a product that is a
        /// plain SStoreBase they stay at 0 and the list stays empty.
        /// </summary>
        public int Get_Mileage;
        public int Max_Stack;
        public int URL_index;
        public List<CStoreRewardData> rewardData = [];

        /// <summary>How often the player has bought it within the present limit.</summary>
        public int m_nBuyCount =>
            CNetData.s_Instance.m_dicStoreItemCountInfo.TryGetValue(Index, out CNetData.CStoreItemCountInfo? info) ? info.nCount : 0;
    }

    /// <summary>A product that costs real money.</summary>
    internal sealed class SStoreDataKRW : SStoreBase
    {
        [Cell(Skip = 1)] public int MarketType;
        [Cell] public string Market_Store_Id = "";
        [Cell] public long Apple_Id;
        [Cell] private int Get_Mileage_Cell { set => Get_Mileage = value; }
        /// <summary>
        /// Reads both reward cells and keeps the ones that are filled. The list therefore has zero
        /// to two entries, and a position in it does not tell which cell the reward came from.
        /// </summary>
        [Cell(Count = MAX_SHOP_REWARD_COUNT)]
        private List<CStoreRewardData> rewardData_Cells { set => rewardData = value.FindAll(reward => reward.IsGiven); }

        /// <summary>
        /// Real-money rows have no column for the stack, so without this the value would stay at 0.
        /// </summary>
        public SStoreDataKRW() => Max_Stack = 1;
    }

    /// <summary>A product that costs a game currency.</summary>
    internal sealed class SStoreDataInMoney : SStoreBase
    {
        [Cell(Skip = 1)] public int Tax_Type;
        [Cell] private int Get_Mileage_Cell { set => Get_Mileage = value; }
        /// <summary>
        /// Passes the column on to the field of the base class, where code that knows only
        /// SStoreBase finds it.
        /// </summary>
        [Cell] private int Max_Stack_Cell { set => Max_Stack = value; }
        [Cell] public uint Pet_Pick_ID;
        [Cell] public int Pet_Pick_Count;
        [Cell(Count = MAX_SHOP_REWARD_COUNT)]
        private List<CStoreRewardData> rewardData_Cells { set => rewardData = value.FindAll(reward => reward.IsGiven); }
        [Cell] private int URL_index_Cell { set => URL_index = value; }
        [Cell] public uint Roulette_ID;
        [Cell] public uint Roulette_Count;
        [Cell] public uint EmblemPick_Index;
        [Cell] public int EmblemPick_Count;
    }

    internal sealed class CStoreRewardData
    {
        [Cell] public int Give_Reward_Type;
        [Cell] public uint Give_Reward_ID;
        [Cell] public int Give_Reward_Value;
        public List<stStoreDescItemInfo> m_fixedItemIndexList = [];
        [Cell] private string m_fixedItemIndexList_Cell { set => m_fixedItemIndexList = Items(value); }
        public List<stStoreDescItemInfo> m_nonfixedItemIndexList = [];
        [Cell] private string m_nonfixedItemIndexList_Cell { set => m_nonfixedItemIndexList = Items(value); }

        /// <summary>
        /// Tells a filled reward cell from an empty one. An ITEM needs an id, while other types,
        /// such as GOLD, count even with id 0. The amount is not examined.
        /// </summary>
        public bool IsGiven =>
            Give_Reward_Type != (int)EPropertType.NONE && (Give_Reward_Type != (int)EPropertType.ITEM || Give_Reward_ID != 0);

        /// <summary>
        /// The four numbers are item, enchantment, smallest and greatest count. "501,0,1,3,502,5,2"
        /// yields a single entry, item 501 with 1 to 3 pieces, because the second group has only
        /// three numbers.
        /// </summary>
        private static List<stStoreDescItemInfo> Items(string cell) =>
        [
            .. Quadruples(cell).Select(item => new stStoreDescItemInfo
            {
                m_nItemIndex = (uint)item[0],
                m_nEnchant = (int)item[1],
                m_nMinCount = (int)item[2],
                m_nMaxCount = (int)item[3],
            }),
        ];
    }

    /// <summary>An item in a product, with the smallest and greatest number.</summary>
    internal struct stStoreDescItemInfo
    {
        public uint m_nItemIndex;
        public int m_nEnchant;
        public int m_nMinCount;
        public int m_nMaxCount;
    }

    /// <summary>Splits a cell into groups of four numbers, one group for each item. An incomplete last group is left out.</summary>
    private static IEnumerable<long[]> Quadruples(string cell) => Numbers<long>(cell, ',').Chunk(4).Where(four => four.Length == 4);
}
