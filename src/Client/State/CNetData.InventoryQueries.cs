/*
 * Answers questions about the player's bag: how many items there are and which stack to use.
 * Questions by item index go through Stacks, which takes the uids from m_dicItemIndexList and
 * looks them up in m_dicInvenItem; Spare narrows the result to stacks that aren't worn. Questions
 * by item type scan m_dicInvenItem through OfType, which keeps locked stacks, so its callers
 * filter them where it matters. Nothing here changes the bag. The helpers are lazy, so the
 * dictionaries must not change while a result is being read.
 */
namespace Tiv;

/// <summary>Counts items and chooses which stack to use. Locked stacks can't be used up and are only counted where this is stated.</summary>
internal sealed partial class CNetData
{
    /// <summary>Means any enchant level.</summary>
    public const int AnyEnchant = -1;

    /// <summary>
    /// The lookup throws if a listed uid has no entry in m_dicInvenItem, so a change to the bag
    /// must keep both dictionaries in step. An unknown index gives an empty sequence.
    /// </summary>
    private IEnumerable<CItemData> Stacks(uint index, bool exceptLock = true) =>
        (m_dicItemIndexList.GetValueOrDefault(index) ?? [])
            .Select(uid => m_dicInvenItem[uid])
            .Where(item => !(exceptLock && item.m_blLock));

    /// <summary>Stacks that aren't equipped in either set.</summary>
    private IEnumerable<CItemData> Spare(uint index, bool exceptSoulEnchant) => Stacks(index).Where(item =>
        !m_MyPlayer.IsContainEquipItemAllSet(item.m_item_uid)
        && item.m_eEquipSlot == EItemEquipSlot.IES_NONE && !(exceptSoulEnchant && item.m_bSoulEnchant != 0));

    /// <summary>
    /// Worn stacks count too, because this reads Stacks and not Spare.
    /// </summary>
    public int GetItemTotleCount(uint index, bool exceptLock = true) => Stacks(index, exceptLock).Sum(static item => item.m_cCnt);

    /// <summary>
    /// The level is compared literally, so AnyEnchant isn't a wildcard here as it is in
    /// GetInvenAllItems.
    /// </summary>
    public int GetItemTotalCountWithEnchantLevel(uint index, bool exceptSoulEnchant, int enchant) =>
        Spare(index, exceptSoulEnchant).Where(item => item.m_cPower == enchant).Sum(static item => item.m_cCnt);

    /// <summary>Counts items up to the given enchant level.</summary>
    public int GetItemTotalCountWithMinimumEnchant(uint index, bool exceptSoulEnchant, int enchant) =>
        Spare(index, exceptSoulEnchant).Where(item => item.m_cPower <= enchant).Sum(static item => item.m_cCnt);

    public int GetSoulItemTotalCount(uint index, int enchant) =>
        Spare(index, exceptSoulEnchant: false)
            .Where(item => item.m_bSoulEnchant != 0 && item.m_cPower == enchant)
            .Sum(static item => item.m_cCnt);

    /// <summary>The last stack that has at least this many items.</summary>
    public ulong GetItemIndexToUID(uint index, int count) => Stacks(index).LastOrDefault(item => item.m_cCnt >= count)?.m_item_uid ?? 0;

    /// <summary>Also returns the smallest stack, to use it up first.</summary>
    public int GetItemTotleCountOutLowCountUID(uint index, out ulong smallest) => Total(Stacks(index), out smallest);

    public int GetItemTotalCountByTypeOutLowCountUID(EItemSubType type, out ulong smallest) =>
        Total(OfType(type).Where(static item => !item.m_blLock), out smallest);

    /// <summary>The size of the largest unlocked stack of this kind of material.</summary>
    public int GetItemCountFromSubType(EItemSubType type) =>
        OfType(type).Where(item => !item.m_blLock && CGameTable.ItemData.GetValueMaterial(item.m_item_index) != null)
            .Select(item => (int)item.m_cCnt).DefaultIfEmpty().Max();

    public bool CheckApResetItem() => OfType(EItemSubType.ICT_RESET_AP).Any();
    /// <summary>
    /// All is true for an empty sequence, so without the first check a player with no such item
    /// would seem to have only locked ones.
    /// </summary>
    public bool CheckLockApResetItem() => CheckApResetItem() && OfType(EItemSubType.ICT_RESET_AP).All(static item => item.m_blLock);

    public List<CItemData> GetInvenItems(uint index, bool exceptSoulEnchant, int enchant) =>
        [.. Spare(index, exceptSoulEnchant).Where(item => item.m_cPower == enchant)];

    public (int Total, List<CItemData> Items) GetInvenAllItems(uint index, bool exceptSoulEnchant, int enchant) =>
        Sum([.. Spare(index, exceptSoulEnchant).Where(item => enchant == AnyEnchant || item.m_cPower == enchant)]);

    public int GetInvenItemTotalCount(uint index, bool exceptSoulEnchant, int enchant) =>
        GetInvenAllItems(index, exceptSoulEnchant, enchant).Total;

    /// <summary>
    /// Sums again after filtering, because the total from GetInvenAllItems includes stacks without
    /// a soul enchant.
    /// </summary>
    public (int Total, List<CItemData> Items) GetInvenAllSoulItems(uint index, int enchant) =>
        Sum([.. GetInvenAllItems(index, exceptSoulEnchant: false, enchant).Items.Where(item => item.m_bSoulEnchant != 0)]);

    public int GetInvenSoulItemTotalCount(uint index, int enchant) => GetInvenAllSoulItems(index, enchant).Total;

    /// <summary>
    /// Walks the whole bag. An item missing from the table gives null, which equals no type, and is
    /// left out.
    /// </summary>
    private IEnumerable<CItemData> OfType(EItemSubType type) =>
        m_dicInvenItem.Values.Where(item => CGameTable.ItemData.GetValue(item.m_item_index)?.ItemSubType == type);

    private static (int, List<CItemData>) Sum(List<CItemData> items) => (items.Sum(item => item.m_cCnt), items);

    private static int Total(IEnumerable<CItemData> items, out ulong smallest)
    {
        CItemData? least = null;
        int total = 0;
        foreach (CItemData item in items)
        {
            total += item.m_cCnt;
            // The strict comparison keeps the first of equal stacks: counts of 5, 2 and 2 give a
            // total of 9 and the uid of the first 2.
            least = least == null || item.m_cCnt < least.m_cCnt ? item : least;
        }
        smallest = least?.m_item_uid ?? 0;
        return total;
    }
}
