using static Tiv.EICITEM_TYPE;

namespace Tiv;

/// <summary>A collection, and which of its slots are filled.</summary>
internal sealed class CUIItemCollectViewItemData(CGameTable.SItemCollection row) : CBaseScrollItem
{
    private readonly HashSet<int> _registered = [];

    public CGameTable.SItemCollection CollectionData => row;
    public uint CollectionIndex => row.Index;
    public bool IsFavorite { get; set; }
    public bool IsComplete { get; private set; }

    /// <summary>The best that the player can do for one of the empty slots.</summary>
    public EICITEM_TYPE State { get; private set; }

    public bool IsBegun => !IsComplete && _registered.Count > 0;
    public bool IsUntouched => _registered.Count == 0;

    public bool IsRegistered(int place) => IsComplete || _registered.Contains(place);

    public void CompleteCollection() => (IsComplete, State) = (true, EIC_COMPLETE);

    /// <summary>Fills the slot that accepts the item. Returns false if none does.</summary>
    public bool SetRegisterItem(uint item)
    {
        int place = row.GetItemSlotInfo(item);
        return place >= 0 && _registered.Add(place);
    }

    /// <summary>Looks through the bag again and updates the state.</summary>
    public void UseCheck() =>
        State = IsComplete
            ? EIC_COMPLETE
            : Enumerable.Range(0, row.ListCollectData.Count).Where(place => !IsRegistered(place)).Select(StateOf).DefaultIfEmpty().Max();

    public EICITEM_TYPE StateOf(int place)
    {
        if (IsRegistered(place))
        {
            return EIC_COMPLETE;
        }
        CGameTable.SItemCollectData wanted = row.ListCollectData[place];
        EICITEM_TYPE state = wanted.listData
            .Select(item => CNetData.s_Instance.GetItemState(row.cGroupType, wanted.ItemEnchant, 0, item, (uint)wanted.ItemQuantity))
            .Max();
        EICITEM_TYPE replaced = wanted.SubItemCode > 0
            ? CNetData.s_Instance.GetItemState(row.cGroupType, 0, 0, (uint)wanted.SubItemCode, (uint)wanted.SubItemQuantity)
            : EIC_NONE;
        return state > replaced ? state : replaced;
    }

    /// <summary>Favourites come first, then collections with something to do; complete ones come last.</summary>
    public static IEnumerable<CUIItemCollectViewItemData> GetSortItemData(IEnumerable<CUIItemCollectViewItemData> rows) => rows
        .OrderByDescending(static row => row.IsFavorite)
        .ThenByDescending(static row => row.CollectionData.bRecommend)
        .ThenByDescending(static row => row.State == EIC_REGISTRATION)
        .ThenByDescending(static row => row.State == EIC_KEEP)
        .ThenByDescending(static row => row.IsBegun)
        .ThenBy(static row => row.IsComplete)
        .ThenBy(static row => row.CollectionIndex);
}
