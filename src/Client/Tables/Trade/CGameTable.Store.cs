/*
 * Loads the products of the store, the favorites and the offers that pop up after an achievement.
 * A product is put together from two rows: the common one names its currency, and the currency
 * decides which class reads the rest. After loading, SetSortDictionary sorts the products into
 * tabs, and SetStepUpItemDictionary relies on these tabs. The popup rows look up their products in
 * the PopupBM tab while they are being loaded, so the tabs have to be ready before that table is
 * read.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CStoreData StoreData { get; } = new();
    public static CStoreFavorite StoreFavorite { get; } = new();
    public static CStorePopupData StorePopupData { get; } = new();

    internal sealed class CStoreData : TableMultiNodeDictionary<uint, SStoreBase?>
    {
        /// <summary>The products of each tab in their order.</summary>
        public readonly Dictionary<EStoreCategory, List<SStoreBase>> m_dicStoreList = [];

        /// <summary>The products of each step-up offer, in order.</summary>
        public Dictionary<int, List<uint>> DicStepUpItemList { get; private set; } = [];

        protected override SStoreBase? ReadData(uint key)
        {
            // A product needs both its common row and its own row. If either is missing the result
            // is null, which SetSortDictionary logs and skips.
            if (SetPosition(key) is not { } peek || SetOwnPosition(key) is not { } reader)
            {
                return null;
            }
            // Steps over Index to reach Use_Money_Type. This works only as long as these two are
            // the first cells of SStoreBase.
            peek.ReadUInt();
            // The position is set a second time because the peek has already used up two cells,
            // and ReadBoth has to begin with the first. It can't be null here, as the same call
            // succeeded above.
            return ReadBoth(NewRow((EPropertType)peek.ReadUInt()), SetPosition(key)!, reader);
        }

        /// <summary>
        /// The class chosen here determines which further columns are read, so a new currency must
        /// be listed with the kind whose columns it shares. Any other currency gets the plain base
        /// row, without rewards and with a Max_Stack of 0.
        /// </summary>
        public static SStoreBase NewRow(EPropertType currency) => currency switch
        {
            EPropertType.GOLD or EPropertType.DIA or EPropertType.HONOR_COIN or EPropertType.GUILD_COIN or EPropertType.MILEAGE
                or EPropertType.NORMAL_SOUL or EPropertType.NATURE_SOUL or EPropertType.SEASON_COIN => new SStoreDataInMoney(),
            EPropertType.KRW or EPropertType.JPN => new SStoreDataKRW(),
            _ => new SStoreBase(),
        };

        /// <summary>Sorts the products into tabs, once all files are loaded. Products that are missing in the file of their kind are left out.</summary>
        public void SetSortDictionary()
        {
            // Emptied first, so that a repeated call does not enter products twice.
            m_dicStoreList.Clear();
            foreach (uint key in m_dicSrcPosition.Keys)
            {
                if (GetValue(key) is { } product)
                {
                    m_dicStoreList.GetOrCreateValue((EStoreCategory)product.Category).Add(product);
                }
                else
                {
                    Logger.Warning($"Store product {key} has no row in the file of its currency and is left out.");
                }
            }
            foreach (List<SStoreBase> products in m_dicStoreList.Values) { products.Sort(SortingOrder); }
        }

        /// <summary>
        /// Index breaks ties, because List.Sort does not keep the order of equal entries. Thus (10,
        /// 7) comes before (10, 9), and both before (20, 1).
        /// </summary>
        public static int SortingOrder(SStoreBase l, SStoreBase r) => (l.Show_Number, l.Index).CompareTo((r.Show_Number, r.Index));

        /// <summary>Runs after <see cref="SetSortDictionary"/>.</summary>
        public void SetStepUpItemDictionary()
        {
            DicStepUpItemList = [];
            // Without a StepUp tab the dictionary stays empty, even if products in other tabs
            // carry a group number.
            if (!m_dicStoreList.ContainsKey(EStoreCategory.StepUp))
            {
                return;
            }
            // Searches all products and not just the StepUp tab, since a group may contain
            // products of other tabs, such as those for real money that Chain treats differently.
            // OfType drops the null results of products that could not be read.
            IEnumerable<SStoreBase> onSale = m_dicSrcPosition.Keys.Select(GetValue).OfType<SStoreBase>()
                .Where(product => product.On_Sale != 0 && product.StepUp_Group != 0);
            foreach (IGrouping<int, SStoreBase> group in onSale.GroupBy(product => product.StepUp_Group).OrderBy(group => group.Key))
            {
                DicStepUpItemList.Add(group.Key, Chain([.. group]));
            }
        }

        /// <summary>
        /// The order of a step-up offer: products without a next one, then those that name another one of the group. Then it is
        /// sorted by number, or reversed for products that cost real money.
        /// </summary>
        private static List<uint> Chain(List<SStoreBase> group)
        {
            List<SStoreBase> chain = group.FindAll(product => product.Next_StepUp_Sale == 0);
            // Must be decided before the next line appends to the chain, as it looks at the last
            // product without a successor.
            bool reversed = chain.Count > 0 && chain[^1].Category == (int)EStoreCategory.Money;
            // Leaves out a product whose successor is not in the group. The group holds only
            // products on sale, so a successor taken off sale has this effect too.
            chain.AddRange(group.Where(product => group.Exists(next => next.Index == product.Next_StepUp_Sale)));
            List<uint> indexes = [.. chain.Select(product => product.Index)];
            // If 11 leads to 12 and 12 is the last, the chain is 12, 11 at this point. Both
            // branches turn it into 11, 12: sorting goes by number, reversing only by the order in
            // which the chain was built.
            if (reversed) { indexes.Reverse(); } else { indexes.Sort(); }
            return indexes;
        }
    }

    internal sealed class CStoreFavorite : TableLoadDictionary<uint, SStoreFavorite>;

    internal sealed class SStoreFavorite
    {
        [Cell] public uint Index;
        [Cell] public int MarketType;
        [Cell] public EStoreCategory Category;
        [Cell] public ERecommendGoodsShowType ShowType;
        [Cell] public uint NextGoodsIndex;
        [Cell] public uint PopupItem_ID;
        [Cell] public int PopupItem_Info;
        public DateTime Open_Time;
        /// <summary>
        /// Takes the text of the cell and stores the converted time in Open_Time, which is the one
        /// to read.
        /// </summary>
        [Cell] private string Open_Time_Cell { set => Open_Time = OpeningTime(value); }
        public DateTime Closing_Time;
        [Cell] private string Closing_Time_Cell { set => Closing_Time = ClosingTime(value); }
    }

    /// <summary>Offers that appear after an achievement, by the number of that achievement.</summary>
    internal sealed class CStorePopupData : TableLoadDictionary<uint, SStorePopupData>
    {
        protected override uint LoadData(CTableReader reader, out SStorePopupData data)
        {
            uint key = base.LoadData(reader, out data);
            // Has to follow the base call, which fills in the store ids that are compared here.
            // The row is a class, so the products entered now are seen by whoever holds it.
            data.OrganizeDataFromStoreIds();
            return key;
        }

        /// <summary>If several rows match, the last counts. Written without allocations, as a red dot calls it all the time.</summary>
        public override SStorePopupData GetValue(uint achieveId)
        {
            SStorePopupData? found = null;
            foreach (SStorePopupData row in m_dicValue.Values)
            {
                found = row.RelatedAchieveId == achieveId ? row : found;
            }
            // Null if no row belongs to the achievement, despite the declared type, so callers
            // have to check.
            return found!;
        }
    }

    internal sealed class SStorePopupData
    {
        [Cell] public uint Index;
        [Cell] public uint StoreIdGoogle;
        [Cell] public uint StoreIdApple;
        [Cell] public uint StoreIdOne;
        [Cell] public uint StoreIdGalaxy;
        [Cell] public uint RelatedAchieveId;
        [Cell] public string LocalName = "";
        [Cell] public string PopupImagePath = "";
        public TimeSpan HoldingTime;
        [Cell] private int HoldingTime_Cell { set => HoldingTime = TimeSpan.FromSeconds(value); }
        [Cell] public int Gold;
        [Cell] public int Cash;
        public List<CStorePopupRewardData> StorePopupRewardDataList = [];
        /// <summary>
        /// The cell lists four numbers for each reward: "101,0,5,0" becomes Index 101, Enchant 0,
        /// Count 5 and Dummy 0.
        /// </summary>
        [Cell]
        private string StorePopupRewardDataList_Cell
        {
            set => StorePopupRewardDataList =
            [
                .. Quadruples(value).Select(item => new CStorePopupRewardData
                {
                    Index = (uint)item[0],
                    Enchant = (uint)item[1],
                    Count = (uint)item[2],
                    Dummy = (uint)item[3],
                }),
            ];
        }

        /// <summary>The product for each platform's store (<see cref="ProjectSetting.EMaketType"/>).</summary>
        public SortedDictionary<int, SStoreBase> DicStoreDatas = [];

        /// <summary>
        /// Enters each PopupBM product under the platforms whose store id equals its Index. The ids
        /// are tried from top to bottom and the first match decides; the Google product also serves
        /// LOCAL. Nothing is entered if the tab does not exist, or for a product that matches no
        /// id.
        /// </summary>
        internal void OrganizeDataFromStoreIds()
        {
            foreach (SStoreBase product in StoreData.m_dicStoreList.GetValueOrDefault(EStoreCategory.PopupBM) ?? [])
            {
                ProjectSetting.EMaketType[] markets =
                    product.Index == StoreIdGoogle ? [ProjectSetting.EMaketType.LOCAL, ProjectSetting.EMaketType.Google]
                    : product.Index == StoreIdApple ? [ProjectSetting.EMaketType.iOS]
                    : product.Index == StoreIdOne ? [ProjectSetting.EMaketType.OneStore]
                    : product.Index == StoreIdGalaxy ? [ProjectSetting.EMaketType.GalaxyStore]
                    : [];
                foreach (ProjectSetting.EMaketType market in markets) { DicStoreDatas[(int)market] = product; }
            }
        }
    }

    internal sealed class CStorePopupRewardData
    {
        public uint Index;
        public uint Enchant;
        public uint Count;
        public uint Dummy;
    }
}
