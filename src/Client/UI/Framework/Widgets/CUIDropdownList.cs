namespace Tiv;

/// <summary>A short list that opens below a control. One row is chosen.</summary>
internal sealed class CUIDropdownList : CUIBase
{
    private readonly List<CUIDropdownListItem> dropdownListItems = [];

    [Widget(Optional = true)] private CUIDropdownListItem? sampleItem = null;
    private Action<int>? onDropdownListItemChangedCallback;

    public int SelectedIndex { get; private set; }

    /// <summary>A list in a window that was never shown isn't.</summary>
    public bool IsOpen => Node.Active;

    public void OnDropdownListItemChanged(Action<int> callback) => onDropdownListItemChangedCallback = callback;

    /// <summary>Takes the rows that the template has; the sample is only copied.</summary>
    public void Initialize()
    {
        dropdownListItems.Clear();
        foreach (CUIDropdownListItem item in Node.AllBelow<CUIDropdownListItem>())
        {
            if (item == sampleItem)
            {
                item.ACTIVE = false;
            }
            else
            {
                Take(item);
            }
        }
    }

    public void AddItem(string itemName)
    {
        if (sampleItem != null)
        {
            CUIDropdownListItem item = sampleItem.Node.Copy(sampleItem.Node.Parent).Get<CUIDropdownListItem>()!;
            item.SetData(dropdownListItems.Count, itemName);
            Take(item);
        }
    }

    /// <summary>Marks a row; nobody is told.</summary>
    public void SelectItem(int index)
    {
        SelectedIndex = index;
        dropdownListItems.ForEach(item => item.SetSelected(item.Index == index));
    }

    public void Open() => ACTIVE = true;
    public void Close() => ACTIVE = false;

    public string GetSelectedItemName() => SelectedIndex >= 0 && SelectedIndex < dropdownListItems.Count ? dropdownListItems[SelectedIndex].ItemName : "";

    private void Take(CUIDropdownListItem item)
    {
        item.SetIndex(dropdownListItems.Count);
        item.AddOnDropdownListItemTouchEvent(at =>
        {
            SelectItem(at);
            onDropdownListItemChangedCallback?.Invoke(at);
        });
        dropdownListItems.Add(item);
    }
}

internal sealed class CUIDropdownListItem : CUIBase
{
    [Widget] private Picture selectedImage = null!;
    [Widget] private Label nameText = null!;
    [Widget] private UIButton button = null!;
    private Action<int>? onDropdownListItemChangedInternalCallback;

    public int Index { get; private set; }
    public string ItemName => nameText is LocalText { LocalKey.Length: > 0 } text ? CLocalization.GetValue(text.LocalKey) : nameText.Text;

    public void SetData(int itemIndex, string itemName)
    {
        SetIndex(itemIndex);
        nameText.Text = itemName;
        ACTIVE = true;
        SetSelected(false);
    }

    public void SetIndex(int itemIndex) => Index = itemIndex;
    public void SetSelected(bool isSelected) => selectedImage.Node.ActiveSelf = isSelected;
    public void AddOnDropdownListItemTouchEvent(Action<int> callback) => onDropdownListItemChangedInternalCallback = callback;

    protected override void OnCreate() => button.Clicked.Add(() => onDropdownListItemChangedInternalCallback?.Invoke(Index));
}
