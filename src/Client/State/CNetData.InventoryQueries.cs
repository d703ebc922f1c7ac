namespace Tiv;

/// <summary>
/// How many of an item there are and which stack to take. Stacks come in the order in which they were received.
/// Those that are worn in either set never count, except where all stacks are meant.
/// </summary>
internal sealed partial class CNetData
{
    /// <summary>Stands for every enchant level.</summary>
    public const int AnyEnchant = -1;

    private IEnumerable<CItemData> Stacks(uint index) =>
        m_dicItemIndexList.TryGetValue(index, out List<ulong>? stacks) ? stacks.Select(uid => m_dicInvenItem[uid]) : [];

    private IEnumerable<CItemData> Spare(uint index, bool exceptLock, bool exceptEquip, bool exceptSoulEnchant) =>
        Stacks(index).Where(item => !m_MyPlayer.IsContainEquipItemAllSet(item.m_item_uid)
            && !(exceptLock && item.m_blLock)
            && !(exceptEquip && item.m_eEquipSlot != EItemEquipSlot.IES_NONE)
            && !(exceptSoulEnchant && item.m_bSoulEnchant != 0));

    public int GetItemTotleCount(uint index, bool exceptLock) => Stacks(index).Where(item => !(exceptLock && item.m_blLock)).Sum(item => item.m_cCnt);

    /// <summary>Soul-enchanted stacks never count here.</summary>
    public int GetItemTotleCount(uint index, bool exceptLock, bool exceptEquip, int enchant) =>
        Spare(index, exceptLock, exceptEquip, exceptSoulEnchant: true).Where(item => item.m_cPower == enchant).Sum(item => item.m_cCnt);

    public int GetItemTotalCountWithEnchantLevel(uint index, bool exceptLock, bool exceptEquip, bool exceptSoulEnchant, int enchant) =>
        Spare(index, exceptLock, exceptEquip, exceptSoulEnchant).Where(item => item.m_cPower == enchant).Sum(item => item.m_cCnt);

    /// <summary>Up to that enchant level.</summary>
    public int GetItemTotalCountWithMinimumEnchant(uint index, bool exceptLock, bool exceptEquip, bool exceptSoulEnchant, int enchant) =>
        Spare(index, exceptLock, exceptEquip, exceptSoulEnchant).Where(item => item.m_cPower <= enchant).Sum(item => item.m_cCnt);

    public int GetSoulItemTotalCount(uint index, bool exceptLock, bool exceptEquip, int enchant) =>
        Spare(index, exceptLock, exceptEquip, exceptSoulEnchant: false).Where(item => item.m_bSoulEnchant != 0 && item.m_cPower == enchant).Sum(item => item.m_cCnt);

    /// <summary>The last stack that holds so many.</summary>
    public ulong GetItemIndexToUID(uint index, int count) => Stacks(index).LastOrDefault(item => item.m_cCnt >= count)?.m_item_uid ?? 0;

    public int GetItemTotleCountOutLowCountUID(uint index, out ulong smallest) => Total(Stacks(index), out smallest);

    public int GetItemTotalCountByTypeOutLowCountUID(EItemSubType type, out ulong smallest) => Total(OfType(type), out smallest);

    /// <summary>The largest unlocked stack of such a material.</summary>
    public int GetItemCountFromSubType(EItemSubType type) =>
        OfType(type).Where(item => !item.m_blLock && CGameTable.ItemData.GetValueMaterial(item.m_item_index) != null).Select(item => (int)item.m_cCnt).DefaultIfEmpty().Max();

    public bool CheckApResetItem() => OfType(EItemSubType.ICT_RESET_AP).Any();
    public bool CheckLockApResetItem() => CheckApResetItem() && OfType(EItemSubType.ICT_RESET_AP).All(static item => item.m_blLock);

    public List<CItemData> GetInvenItems(uint index, bool exceptSoulEnchant, int enchant) =>
        [.. Spare(index, exceptLock: true, exceptEquip: true, exceptSoulEnchant).Where(item => item.m_cPower == enchant)];

    public (int Total, List<CItemData> Items) GetInvenAllItems(uint index, bool exceptSoulEnchant, int enchant) =>
        Sum([.. Spare(index, exceptLock: true, exceptEquip: true, exceptSoulEnchant).Where(item => enchant == AnyEnchant || item.m_cPower == enchant)]);

    public int GetInvenItemTotalCount(uint index, bool exceptSoulEnchant, int enchant) => GetInvenAllItems(index, exceptSoulEnchant, enchant).Total;

    public (int Total, List<CItemData> Items) GetInvenAllSoulItems(uint index, int enchant) =>
        Sum([.. GetInvenAllItems(index, exceptSoulEnchant: false, enchant).Items.Where(item => item.m_bSoulEnchant != 0)]);

    public int GetInvenSoulItemTotalCount(uint index, int enchant) => GetInvenAllSoulItems(index, enchant).Total;

    /// <summary>Recipes that need each other in a circle make nothing.</summary>
    private int MakeCount(uint index, HashSet<uint> asked)
    {
        int held = GetItemTotleCount(index, exceptLock: true);
        if (!asked.Add(index) || !CGameTable.ItemMake.IsKey(index, 0))
        {
            return held;
        }
        int makes = int.MaxValue;
        foreach (CGameTable.CItemMakeMaterialData material in CGameTable.ItemMake.GetValue(index, 0)!.MaterialDatas)
        {
            makes = Math.Min(makes, material.SubDatas.Sum(way => way.ItemCount > 0 ? MakeCount(way.ItemID, asked) / way.ItemCount : 0));
        }
        asked.Remove(index);
        return makes == int.MaxValue ? held : held + makes;
    }

    private IEnumerable<CItemData> OfType(EItemSubType type) =>
        m_dicInvenItem.Values.Where(item => CGameTable.ItemData.GetValue(item.m_item_index)?.ItemSubType == type);

    private static (int, List<CItemData>) Sum(List<CItemData> items) => (items.Sum(item => item.m_cCnt), items);

    private static int Total(IEnumerable<CItemData> items, out ulong smallest)
    {
        CItemData? least = null;
        int total = 0;
        foreach (CItemData item in items.Where(item => !item.m_blLock))
        {
            total += item.m_cCnt;
            least = least == null || item.m_cCnt < least.m_cCnt ? item : least;
        }
        smallest = least?.m_item_uid ?? 0;
        return total;
    }
}
