namespace Tiv;

/// <summary>What the character carries, and what it left in the storage.</summary>
internal sealed partial class CNetData
{
    /// <summary>The window makes a slot for each; no storage comes near it.</summary>
    private const int MostPlaces = 1000;

    /// <summary>In the order in which they came.</summary>
    public List<ulong> m_listInvenItem { get; } = [];
    public Dictionary<ulong, CItemData> m_dicInvenItem { get; } = [];

    public Relisted<ulong> RelistedItems { get; } = new();
    public Relisted<ulong> RelistedLocks { get; } = new();

    /// <summary>The stacks of each kind of item.</summary>
    public Dictionary<uint, List<ulong>> m_dicItemIndexList { get; } = [];

    public int StorageMaxCount { get; set => field = Math.Clamp(value, 0, MostPlaces); }
    public Dictionary<ulong, CItemData> m_dicStorageItem { get; } = [];
    public List<ulong> m_listStorageItem { get; } = [];

    /// <summary>The storage has been received since the last change of the map.</summary>
    [Lasts(Life.Map)] public bool m_blSetStorageList { get; set; }

    /// <summary>The stack that automatic drinking takes from; 0 for none.</summary>
    public ulong FirstHpPotionUID { get; set; }

    /// <summary>How many the character has of kinds whose number is limited.</summary>
    public Dictionary<EItemMaxHaveType, int> m_dicCountLimit { get; } = [];

    public List<CItemData> m_listRestoreItem { get; } = [];
    public List<uint> m_listRestorePet { get; } = [];

    /// <summary>The strongest for each place, as they were put on together last.</summary>
    public Dictionary<EItemEquipSlot, CPowerSet> PowerSet { get; } = [];

    // A window shows one stack, or all of them.
    public Signal<CItemData> ItemAdded { get; } = new();
    public Signal<CItemData> ItemChanged { get; } = new();
    public Signal<CItemData> ItemRemoved { get; } = new();

    public int InventoryMaxCount => m_MyPlayer.m_byInvenMax;
    public int InventoryCurCount => m_listInvenItem.Count;

    /// <summary>Below 0 when the character has more than fits.</summary>
    public int InventoryRemainingCount => InventoryMaxCount - InventoryCurCount;

    public CItemData? GetInvenItemFromUID(ulong uid) => m_dicInvenItem.GetValueOrDefault(uid);

    /// <summary>The list has an order of its own; what is worn and locked is told after it.</summary>
    public void ListInventoryItem(CItemData item)
    {
        if (AddInventoryItem(item))
        {
            return;
        }
        RelistedItems.Name(item.m_item_uid);
        m_listInvenItem.Remove(item.m_item_uid);
        m_listInvenItem.Add(item.m_item_uid);
        if (!m_dicInvenItem[item.m_item_uid].IsLike(item))
        {
            ModifyInventoryItem(item);
        }
    }

    public bool AddInventoryItem(CItemData item)
    {
        if (!m_dicInvenItem.TryAdd(item.m_item_uid, item))
        {
            return false;
        }
        m_listInvenItem.Add(item.m_item_uid);
        if (!m_dicItemIndexList.TryGetValue(item.m_item_index, out List<ulong>? stacks))
        {
            m_dicItemIndexList.Add(item.m_item_index, stacks = []);
        }
        stacks.Add(item.m_item_uid);
        ItemAdded.Raise(item);
        return true;
    }

    /// <summary>Takes over what the server tells of a stack; its lock and its slot are the client's own.</summary>
    public CItemData? ModifyInventoryItem(CItemData news)
    {
        if (GetInvenItemFromUID(news.m_item_uid) is not { } item)
        {
            return null;
        }
        if (item.m_item_index != news.m_item_index)
        {
            RemoveFromIndex(item);
            item.m_item_index = news.m_item_index;
            if (!m_dicItemIndexList.TryAdd(item.m_item_index, [item.m_item_uid]))
            {
                m_dicItemIndexList[item.m_item_index].Add(item.m_item_uid);
            }
        }
        (item.m_cCnt, item.m_cPower, item.m_bBelong) = (news.m_cCnt, news.m_cPower, news.m_bBelong);
        (item.m_nResv, item.m_lUpdate) = (news.m_nResv, news.m_lUpdate);
        (item.m_bSoulEnchant, item.m_cRegrant) = (news.m_bSoulEnchant, news.m_cRegrant);
        news.m_nEffectIDX.CopyTo(item.m_nEffectIDX, 0);
        news.runeIndexArray.CopyTo(item.runeIndexArray, 0);
        ItemChanged.Raise(item);
        return item;
    }

    public bool RemoveInventoryItem(ulong uid)
    {
        if (!m_dicInvenItem.Remove(uid, out CItemData? item))
        {
            return false;
        }
        m_listInvenItem.Remove(uid);
        RemoveFromIndex(item);
        ItemRemoved.Raise(item);
        return true;
    }

    public void ClearStorage()
    {
        m_dicStorageItem.Clear();
        m_listStorageItem.Clear();
    }

    public void AddorUpdateStorage(CItemData news)
    {
        m_blSetStorageList = true;
        if (!m_dicStorageItem.TryGetValue(news.m_item_uid, out CItemData? item))
        {
            m_dicStorageItem.Add(news.m_item_uid, news);
            m_listStorageItem.Add(news.m_item_uid);
            return;
        }
        item.m_item_index = news.m_item_index;
        (item.m_cCnt, item.m_cPower, item.m_bBelong) = (news.m_cCnt, news.m_cPower, news.m_bBelong);
        (item.m_nResv, item.m_lUpdate) = (news.m_nResv, news.m_lUpdate);
    }

    public void RemoveStorage(ulong uid)
    {
        m_listStorageItem.Remove(uid);
        m_dicStorageItem.Remove(uid);
    }

    /// <summary>What the player's battle power gains by putting a thing on, with its runes and with the sets that begin or end by it.</summary>
    public int ItemEquipPowerCompare(EItemEquipSlot slot, CItemData item)
    {
        CItemData? worn = GetInvenItemFromUID(m_MyPlayer.EquipItemList.ElementAtOrDefault((int)slot));
        if (worn == item)
        {
            return 0;
        }
        HashSet<uint> others = [.. m_MyPlayer.EquipItemList.Where((uid, place) => place != (int)slot && uid != 0)
            .Select(GetInvenItemFromUID).OfType<CItemData>().Select(static thing => thing.m_item_index)];
        return Worth(item) - Worth(worn);

        int Worth(CItemData? thing) => thing == null ? CGameUtility.GetSetPower(others) : CGameUtility.GetSetPower([.. others, thing.m_item_index])
            + CGameUtility.GetItemPower(thing.m_item_index, thing.m_cPower, thing.m_bSoulEnchant) + CGameUtility.GetBattlePowerByEffect(CGameUtility.RuneEffects(thing));
    }

    private void RemoveFromIndex(CItemData item)
    {
        if (m_dicItemIndexList.TryGetValue(item.m_item_index, out List<ulong>? stacks) && stacks.Remove(item.m_item_uid) && stacks.Count == 0)
        {
            m_dicItemIndexList.Remove(item.m_item_index);
        }
    }
}
