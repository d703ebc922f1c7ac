namespace Tiv;

/// <summary>
/// The goods that the player is about to buy. Limits are the size of the tray and of the bag, how many the player can carry and
/// buy, and their money: the latter only for goods that cost gold, or if as many as possible are added.
/// </summary>
internal sealed class BuyTray
{
    public const int MaxReserveSlot = 15;

    /// <summary>Adds as many as possible.</summary>
    public const int Most = int.MaxValue;

    public const string TooMany = "msg_err_limitcount_over_npcshop_buy";
    private readonly List<ReserveInfo> _entries = [];

    public IReadOnlyList<ReserveInfo> Entries => _entries;
    public ShopTerms Terms { get; set; }

    /// <summary>The goods that the player tapped last.</summary>
    public uint Selected { get; set; }
    public long Total => _entries.Sum(entry => entry.nCount * Terms.Price(entry.Goods));

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>Goods, and how many units of them are bought.</summary>
    public sealed class ReserveInfo(CGameTable.SNpcStoreItem goods)
    {
        public CGameTable.SNpcStoreItem Goods { get; } = goods;
        public int nCount { get; set; }
        public int Stack { get; } = CGameUtility.StackOf(goods.Item_Id);
        public int Places => (nCount + Stack - 1) / Stack;
        public int Each => Math.Max(1, Goods.Item_Count);
        public long Things => (long)nCount * Each;
    }

    /// <summary>How much the player has of the currency, or of the item, that these goods cost.</summary>
    public static long Held(CGameTable.SNpcStoreItem goods) =>
        goods.Money_Type == EPropertType.ITEM
            ? Data.GetItemTotleCount(goods.Money_ItemIndex)
            : Data.m_PropertyData.GetProperty(goods.Money_Type);

    /// <summary>Returns false if less than wanted was added. The player is told why.</summary>
    public bool Add(CGameTable.SNpcStoreItem goods, int wanted)
    {
        bool most = wanted == Most;
        bool gold = goods.Money_Type == EPropertType.GOLD;
        long price = Terms.Price(goods);
        if (gold && Data.m_PropertyData.Gold < Total + price)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_err_price_over_npcshop_buy"));
            return false;
        }
        ReserveInfo entry = _entries.Find(known => known.Goods.Item_Id == goods.Item_Id) ?? new ReserveInfo(goods);
        EItemMaxHaveType kind = CGameTable.ItemData.GetValue(goods.Item_Id)?.ItemMaxHaveType ?? EItemMaxHaveType.ICLT_NONE;
        long count = Math.Min(wanted, kind == EItemMaxHaveType.ICLT_NONE ? entry.Stack : CGameUtility.GetLimitCountByType(kind));
        long bag = CGameUtility.RoomInBag(entry.Goods.Item_Id, Data.InventoryRemainingCount);
        long tray = RoomInTray(entry);
        long taken = (long)MaxReserveSlot * entry.Stack - tray;
        if (bag <= taken || (!most && count > bag))
        {
            CMessageBox.Show(CLocalization.GetValue("Text_Buy_NotEnoughinven"));
            return false;
        }
        if (tray == 0 || (!most && count > tray))
        {
            CMessageBox.Show(CLocalization.GetValue("Text_Buy_NotEnoughSpace"));
            return false;
        }
        count = Math.Min(count, Math.Min(tray, bag - taken));
        if (gold || most)
        {
            count = Math.Min(count, kind == EItemMaxHaveType.ICLT_NONE
                ? entry.Stack - entry.nCount % entry.Stack
                : MayCarry(kind, entry) - entry.nCount);
            count = price > 0 ? Math.Min(count, (Held(goods) - Total) / price) : count;
        }
        int left = BuyLimit(goods) - entry.nCount;
        bool cut = left < count;
        count = Math.Max(0, Math.Min(count, left));
        if (count > 0)
        {
            if (entry.nCount == 0)
            {
                _entries.Add(entry);
            }
            entry.nCount += (int)count;
        }
        if (count > 0 && !cut)
        {
            return true;
        }
        if (!most && (cut || Terms.Store.Store_Type == ENpcShopType.NST_GENERAL))
        {
            CNotice.Refuse(cut ? CLocalization.GetValue("msg_err_limitcount_over_buy") : CGameUtility.TooManyPotions(TooMany));
        }
        return false;
    }

    /// <summary>Checks again how many the player can carry, as this may have changed since the goods were added.</summary>
    public bool MayBuy()
    {
        bool may = !_entries.Exists(static entry =>
            CGameUtility.GetLeftCountLimitType(entry.Goods.Item_Id) is >= 0 and var left && left < entry.Things);
        if (!may)
        {
            CNotice.Refuse(CGameUtility.TooManyPotions(TooMany));
        }
        return may;
    }

    /// <summary>The content of each slot: full stacks first, then the rest.</summary>
    public List<(ReserveInfo Entry, int Count)> Places() => [.. _entries.SelectMany(static entry =>
        Enumerable.Range(0, entry.Places).Select(place => (entry, Math.Min(entry.Stack, entry.nCount - place * entry.Stack))))];

    public void RemoveAt(int place)
    {
        if (Places().ElementAtOrDefault(place) is not { Entry: { } entry } taken)
        {
            return;
        }
        entry.nCount -= taken.Count;
        if (entry.nCount <= 0)
        {
            _entries.Remove(entry);
            Selected = Selected == entry.Goods.Item_Id ? 0 : Selected;
        }
    }

    public void Clear()
    {
        _entries.Clear();
        Selected = 0;
    }

    private long RoomInTray(ReserveInfo entry) =>
        Math.Max(0, (long)entry.Stack * (MaxReserveSlot - _entries.Sum(static known => known.Places))
            + (entry.Places * entry.Stack - entry.nCount));

    /// <summary>How many units the player can still carry, after all other goods of the same kind in the tray.</summary>
    private long MayCarry(EItemMaxHaveType kind, ReserveInfo entry)
    {
        long others = _entries
            .Where(other => other != entry && CGameTable.ItemData.GetValue(other.Goods.Item_Id)?.ItemMaxHaveType == kind)
            .Sum(static other => other.Things);
        return Math.Max(0, CGameUtility.GetLeftCountLimitType(kind) - others) / entry.Each;
    }

    private static int BuyLimit(CGameTable.SNpcStoreItem goods) => goods.Goods_LimitCount <= 0 ? int.MaxValue
        : Math.Max(0, goods.Goods_LimitCount - Data.m_cShopBuyLog.DicShopBuyLog.GetValueOrDefault((int)goods.Store_Item_ID).m_nBuyCnt);
}
