namespace Tiv;

/// <summary>Changes of the bag wait here until the panel shows them, even if there is no panel yet. Only the last relevant change of each item is kept.</summary>
internal sealed partial class CUIInven
{
    private const int ChangesPerFrame = 30;

    private static List<SItemQueData> m_listItemChange => Changes.s_Instance.Waiting;

    private enum EItemChangeType
    {
        Add,
        Modify,
        Delete,
    }

    private readonly record struct SItemQueData(EItemChangeType _type, CNetData.CItemData _itemData);

    private sealed class Changes : Singleton<Changes>
    {
        public List<SItemQueData> Waiting { get; } = [];
        public List<ulong> New { get; } = [];

        /// <summary>New items that the player has seen. Items that arrive while another tab is open don't count as seen.</summary>
        public HashSet<ulong> Seen { get; } = [];

        public void ForgetSeen()
        {
            New.RemoveAll(Seen.Contains);
            Seen.Clear();
        }
    }

    /// <summary>Items that arrived since the player last looked at the bag.</summary>
    public static List<ulong> NewItemList => Changes.s_Instance.New;

    public static bool InvenItemChangeDone() => m_listItemChange.Count == 0;

    public static void AddItemQueue(CNetData.CItemData _item)
    {
        UISignal.SetSignal(UISignal.ESignalType.Btn_Inven, true);
        int at = Waiting(_item.m_item_uid);
        if (at >= 0 && m_listItemChange[at]._type != EItemChangeType.Delete)
        {
            return;
        }
        Enqueue(at, EItemChangeType.Add, _item);
        if (!NewItemList.Contains(_item.m_item_uid))
        {
            NewItemList.Add(_item.m_item_uid);
        }
    }

    public static void ModifyItemQueue(CNetData.CItemData _item)
    {
        int at = Waiting(_item.m_item_uid);
        if (at < 0 || m_listItemChange[at]._type != EItemChangeType.Delete)
        {
            Enqueue(at, EItemChangeType.Modify, _item);
        }
    }

    public static void AddRemoveItemQueue(CNetData.CItemData _item)
    {
        NewItemList.Remove(_item.m_item_uid);
        int at = Waiting(_item.m_item_uid);
        EItemChangeType? before = at < 0 ? null : m_listItemChange[at]._type;
        if (before == EItemChangeType.Delete)
        {
            return;
        }
        bool shown = Present?.GetSlot(_item.m_item_uid) != null;
        if (!shown && (before == EItemChangeType.Add || (before == EItemChangeType.Modify && Present != null)))
        {
            m_listItemChange.RemoveAt(at); // the item had never been shown
            return;
        }
        Enqueue(at, EItemChangeType.Delete, _item);
    }

    /// <summary>An item that the player has put on no longer counts as new.</summary>
    public static void NewItemListRemove(ulong _EquipItemUID) => NewItemList.Remove(_EquipItemUID);

    public static void ClearQueues()
    {
        NewItemList.Clear();
        Changes.s_Instance.Seen.Clear();
        m_listItemChange.Clear();
    }

    private static int Waiting(ulong uid) => m_listItemChange.FindIndex(change => change._itemData.m_item_uid == uid);

    private static void Enqueue(int replaced, EItemChangeType type, CNetData.CItemData item)
    {
        if (replaced >= 0)
        {
            m_listItemChange.RemoveAt(replaced);
        }
        m_listItemChange.Add(new SItemQueData(type, item));
    }

    private void ShowChanges()
    {
        int count = m_listItemChange.Count == 0 || CUIManager.s_Instance.KeepsResultSecret
            ? 0
            : Math.Min(ChangesPerFrame, m_listItemChange.Count);
        for (int i = 0; i < count; i++)
        {
            if (m_listItemChange[i]._type == EItemChangeType.Delete)
            {
                RemoveItemSlot(m_listItemChange[i]._itemData);
            }
            else
            {
                AddOrUpdateInvenItem(m_listItemChange[i]._itemData, m_listItemChange[i]._type == EItemChangeType.Add);
            }
        }
        m_listItemChange.RemoveRange(0, count);
        if (count > 0 && m_listItemChange.Count == 0)
        {
            PlaceTheRest();
        }
    }
}
