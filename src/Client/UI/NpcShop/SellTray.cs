/*
 * Collects item ids and counts for a sale or a buy-back and works out their total. The mode
 * decides where Find looks: in the bag when selling, in Sold when buying back. Entries and Total
 * go through Find each time they are read, so items that have gone drop out and counts shrink to
 * what is left. Terms has to be set before Total or Add is used, because both depend on its fees.
 */
namespace Tiv;

/// <summary>The items that the player is about to sell or to buy back.</summary>
internal sealed class SellTray
{
    private const string Full = "msg_err_limitcount_over_npcshop_withdraw";
    private readonly List<CNetData.CItemSimpleDataUID> _entries = [];

    /// <summary>The items sold, the latest first.</summary>
    public Dictionary<ulong, CNetData.CItemData> Sold { get; } = [];

    /// <summary>The items in the tray, without those that the player no longer has.</summary>
    public List<CNetData.CItemSimpleDataUID> Entries => [.. _entries.Where(entry => Find(entry.m_lItemUID) != null)
        .Select(entry => new CNetData.CItemSimpleDataUID
        {
            m_lItemUID = entry.m_lItemUID,
            m_nItemCnt = Math.Min(entry.m_nItemCnt, Find(entry.m_lItemUID)!.m_cCnt),
        })];

    public ShopTerms Terms { get; set; }
    public bool IsSelling { get; private set; } = true;
    public ulong Selected { get; set; }

    /// <summary>
    /// With a price of 100 and a fee of 10, each piece pays 90 when selling and costs 110 when
    /// buying back; an NST_REDGEM shop uses the plain 100.
    /// </summary>
    public long Total => Entries.Sum(entry =>
    {
        int price = Row(entry)?.Sell_Price ?? 0;
        long each = Terms.Store.Store_Type == ENpcShopType.NST_REDGEM ? price
            : IsSelling ? price - Terms.Fee(price)
            : price + Terms.ReturnFee(price);
        return entry.m_nItemCnt * each;
    });

    private static CNetData Data => CNetData.s_Instance;

    public CNetData.CItemData? Find(ulong uid) => IsSelling ? Data.GetInvenItemFromUID(uid) : Sold.GetValueOrDefault(uid);

    /// <summary>Switches between selling and buying back, which empties the tray.</summary>
    public void Change(bool selling)
    {
        // Ids gathered in one mode would be looked up in the wrong place in the other.
        Clear();
        IsSelling = selling;
    }

    public void Add(ulong uid, int count)
    {
        if (Find(uid) is not { } item || CGameTable.ItemData.GetValue(item.m_item_index) is not { } row)
        {
            return;
        }
        CNetData.CItemSimpleDataUID? entry = _entries.Find(entry => entry.m_lItemUID == uid);
        // Only a new item needs a place, so the count of a listed one can still grow in a full
        // tray.
        if (entry == null && _entries.Count >= BuyTray.MaxReserveSlot)
        {
            CMessageBox.Show(CLocalization.GetValue(IsSelling ? "Text_Sell_NotEnoughSpace" : Full));
            return;
        }
        // Capped by what is left of the stack: with 7 of 10 in the tray, adding 5 adds 3. A
        // negative count takes pieces out.
        int more = Math.Min(count, item.m_cCnt - (entry?.m_nItemCnt ?? 0));
        if (!IsSelling && more > 0 && Data.InventoryRemainingCount <= _entries.Count)
        {
            CMessageBox.Show(CLocalization.GetValue(Full));
            return;
        }
        // A negative result means that no limit applies.
        if (!IsSelling && CGameUtility.GetLeftCountLimitType(row.ItemMaxHaveType) is >= 0 and var left && left < more)
        {
            CMessageBox.Show(CGameUtility.TooManyPotions(BuyTray.TooMany));
            return;
        }
        Selected = uid;
        if (entry == null)
        {
            _entries.Add(entry = new CNetData.CItemSimpleDataUID { m_lItemUID = uid });
        }
        entry.m_nItemCnt += more;
        // Total reads the entries, so the pieces are added first and taken back if the sum leaves
        // the int range. A new entry then falls to 0 and is removed below.
        if (Total is < 0 or > int.MaxValue)
        {
            entry.m_nItemCnt -= more;
            CMessageBox.Show(CLocalization.GetValue("msg_npcshop_add_no_more"));
        }
        _entries.RemoveAll(static known => known.m_nItemCnt <= 0);
    }

    public void RemoveAt(int place)
    {
        // The place refers to Entries, which may skip items, so the removal goes by id and not by
        // index.
        if (Entries.ElementAtOrDefault(place) is { } taken)
        {
            _entries.RemoveAll(entry => entry.m_lItemUID == taken.m_lItemUID);
        }
        Selected = 0;
    }

    public void Clear()
    {
        _entries.Clear();
        Selected = 0;
    }

    private CGameTable.SItemData? Row(CNetData.CItemSimpleDataUID entry) =>
        Find(entry.m_lItemUID) is { } item ? CGameTable.ItemData.GetValue(item.m_item_index) : null;
}
