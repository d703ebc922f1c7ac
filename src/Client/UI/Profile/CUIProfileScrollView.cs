namespace Tiv;

/// <summary>All portraits, or all frames, for the player's class.</summary>
internal sealed class CUIProfileScrollView : CUIBase
{
    private readonly Dictionary<int, CUIProfileSlot> slots = [];

    [Widget] private CUIListView scrollRect = null!;

    public void Initialize(IEnumerable<int> everybodys, IEnumerable<int> earned, Action<int> chosen)
    {
        foreach (int key in Sorted(everybodys).Concat(Sorted(earned)))
        {
            CUIProfileSlot slot = scrollRect.AddObject<CUIProfileSlot>();
            slot.SetData(key, chosen);
            slots[key] = slot;
        }
    }

    /// <summary>Portraits that every player has come first, then those that were earned, then the locked ones.</summary>
    public void Show(int chosen)
    {
        foreach (CNetData.StProfile profile in CNetData.s_Instance.Profiles)
        {
            slots.GetValueOrDefault(profile.Index)?.Unlock();
        }
        int place = 0;
        foreach ((int key, CUIProfileSlot slot) in slots.OrderBy(static entry => entry.Value.IsLock))
        {
            slot.Node.Index = place++;
            slot.Mark(key == chosen, CNetData.s_Instance.NewProfiles.Exists(profile => profile.Index == key));
        }
    }

    public bool IsUnlocked(int tableKey) => slots.GetValueOrDefault(tableKey) is { IsLock: false };

    private static IOrderedEnumerable<int> Sorted(IEnumerable<int> keys) =>
        keys.OrderByDescending(static key => CGameTable.PlayerProfile.GetValue(key).PlayerClass).ThenBy(static key => key);
}

/// <summary>A portrait or a frame.</summary>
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
        lockObject.ActiveSelf = !row.IsDefaultProfile;
        ACTIVE = row.VisibleType == 0;
        button.Clicked.Add(() =>
        {
            CNetData.s_Instance.NewProfiles.RemoveAll(profile => profile.Index == key);
            CUIManager.s_Instance.ItemNameToolTip(row.ProfileName, Node.Get<UIBox>()!);
            chosen(key);
        });
    }

    /// <summary>Shows it as unlocked. Secret ones are hidden until then.</summary>
    public void Unlock()
    {
        lockObject.ActiveSelf = false;
        ACTIVE = true;
    }

    public void Mark(bool chosen, bool isNew) => (selectedObject.ActiveSelf, newObject.ActiveSelf) = (chosen, isNew);
}
