namespace Tiv;

/// <summary>All portraits or all frames that the player's class can have.</summary>
internal sealed class CUIProfileScrollView : CUIBase
{
    private readonly Dictionary<int, CUIProfileSlot> slots = [];

    [Widget] private CUIListView scrollRect = null!;
    private int SelectedSlotTableKey = -1;

    public void Initialize(IEnumerable<int> everybodys, IEnumerable<int> earned, Action<int> chosen)
    {
        foreach (int key in Sorted(everybodys).Concat(Sorted(earned)))
        {
            CUIProfileSlot slot = scrollRect.AddObject<CUIProfileSlot>();
            slot.SetData(key, chosen);
            slots[key] = slot;
        }
    }

    public void SelectSlot(int tableKey)
    {
        slots.GetValueOrDefault(SelectedSlotTableKey)?.SetSelected(false);
        SelectedSlotTableKey = tableKey;
        slots.GetValueOrDefault(tableKey)?.SetSelected(true);
    }

    /// <summary>What everybody has stands first, then what was earned, then what is locked.</summary>
    public void UpdateLocks(IEnumerable<CNetData.StProfile> owned)
    {
        foreach (CNetData.StProfile profile in owned)
        {
            slots.GetValueOrDefault(profile.Index)?.Unlock();
        }
        foreach (CUIProfileSlot slot in slots.Values.OrderBy(static slot => slot.IsLock))
        {
            slot.Node.Index = slot.Node.Parent!.ChildCount - 1;
        }
    }

    public void SetNew(int tableKey) => slots.GetValueOrDefault(tableKey)?.SetNew(true);
    public bool IsUnlocked(int tableKey) => slots.GetValueOrDefault(tableKey) is { IsLock: false };

    private static IOrderedEnumerable<int> Sorted(IEnumerable<int> keys) =>
        keys.OrderByDescending(static key => CGameTable.PlayerProfile.GetValue(key).PlayerClass).ThenBy(static key => key);
}

/// <summary>A portrait or a frame to choose.</summary>
internal sealed class CUIProfileSlot : CUIBase
{
    [Widget] private Picture image = null!;
    [Widget] private Node selectedObject = null!;
    [Widget] private Node lockObject = null!;
    [Widget] private Node newObject = null!;
    [Widget] private UIButton button = null!;

    public bool IsLock => lockObject.ActiveSelf;

    public void SetData(int key, Action<int> chosen)
    {
        CGameTable.SPlayerProfileData row = CGameTable.PlayerProfile.GetValue(key);
        image.Sprite = CGameUtility.GetCharacterProfileSprite(key);
        selectedObject.ActiveSelf = newObject.ActiveSelf = false;
        lockObject.ActiveSelf = !row.IsDefaultProfile;
        ACTIVE = row.VisibleType == 0;
        button.Clicked.Add(() =>
        {
            SetNew(false);
            CUIManager.s_Instance.ItemNameToolTip(row.ProfileName, Node.Get<UIBox>()!);
            chosen(key);
        });
    }

    /// <summary>Secret ones appear with it.</summary>
    public void Unlock()
    {
        lockObject.ActiveSelf = false;
        ACTIVE = true;
    }

    public void SetNew(bool on) => newObject.ActiveSelf = on;
    public void SetSelected(bool on) => selectedObject.ActiveSelf = on;
}
