namespace Tiv;

/// <summary>The character's bag and storage.</summary>
internal sealed partial class CNetData
{
    /// <summary>The limit for the size of the storage, as the window creates an object for each slot. Real storages are much smaller.</summary>
    private const int MostPlaces = 1000;

    /// <summary>The items' numbers, in the order in which they arrived.</summary>
    public List<ulong> m_listInvenItem { get; } = [];
    public Dictionary<ulong, CItemData> m_dicInvenItem { get; } = [];

    public Relisted<ulong> RelistedItems { get; } = new();
    public Relisted<ulong> RelistedLocks { get; } = new();

    /// <summary>The numbers of all stacks of each kind of item.</summary>
    public Dictionary<uint, List<ulong>> m_dicItemIndexList { get; } = [];

    public int StorageMaxCount { get; set => field = Math.Clamp(value, 0, MostPlaces); }
    public Dictionary<ulong, CItemData> m_dicStorageItem { get; } = [];
    public List<ulong> m_listStorageItem { get; } = [];

    /// <summary>True if the storage has been received on this map.</summary>
    [Lasts(Life.Map)] public bool m_blSetStorageList { get; set; }

    /// <summary>The stack of potions that is used automatically; 0 if none.</summary>
    public ulong FirstHpPotionUID { get; set; }

    /// <summary>How many of each limited kind the character has.</summary>
    public Dictionary<EItemMaxHaveType, int> m_dicCountLimit { get; } = [];

    public List<CItemData> m_listRestoreItem { get; } = [];
    public List<uint> m_listRestorePet { get; } = [];

    /// <summary>The strongest item for each slot, as they were last equipped together.</summary>
    public Dictionary<EItemEquipSlot, CPowerSet> PowerSet { get; } = [];

    // Windows may show a single stack or all of them.
    public Signal<CItemData> ItemAdded { get; } = new();
    public Signal<CItemData> ItemChanged { get; } = new();
    public Signal<CItemData> ItemRemoved { get; } = new();

    public int InventoryMaxCount => m_MyPlayer.m_byInvenMax;
    public int InventoryCurCount => m_listInvenItem.Count;

    /// <summary>The free slots of the bag; negative if it has too many items.</summary>
    public int InventoryRemainingCount => InventoryMaxCount - InventoryCurCount;

    public CItemData? GetInvenItemFromUID(ulong uid) => m_dicInvenItem.GetValueOrDefault(uid);

    /// <summary>Takes over an item from the server's list, which also determines the order. Its slot and its lock arrive afterwards.</summary>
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

    /// <summary>Updates a stack with the server's values. Its lock and its slot are kept, as only the client knows them.</summary>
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
        item.m_cCnt = news.m_cCnt;
        item.m_cPower = news.m_cPower;
        item.m_bBelong = news.m_bBelong;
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
        item.m_cCnt = news.m_cCnt;
        item.m_cPower = news.m_cPower;
        item.m_bBelong = news.m_bBelong;
        (item.m_nResv, item.m_lUpdate) = (news.m_nResv, news.m_lUpdate);
    }

    public void RemoveStorage(ulong uid)
    {
        m_listStorageItem.Remove(uid);
        m_dicStorageItem.Remove(uid);
    }

    /// <summary>How much battle power the player would gain by equipping an item, including its runes and any set effects that begin or end.</summary>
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

        int Worth(CItemData? thing) => thing == null
            ? CGameUtility.GetSetPower(others)
            : CGameUtility.GetSetPower([.. others, thing.m_item_index])
                + CGameUtility.GetItemPower(thing.m_item_index, thing.m_cPower, thing.m_bSoulEnchant)
                + CGameUtility.GetBattlePowerByEffect(CGameUtility.RuneEffects(thing));
    }

    private void RemoveFromIndex(CItemData item)
    {
        if (m_dicItemIndexList.TryGetValue(item.m_item_index, out List<ulong>? stacks)
            && stacks.Remove(item.m_item_uid) && stacks.Count == 0)
        {
            m_dicItemIndexList.Remove(item.m_item_index);
        }
    }
}
