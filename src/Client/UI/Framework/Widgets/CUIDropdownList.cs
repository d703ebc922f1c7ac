namespace Tiv;

/// <summary>A short list of choices that opens over the page, below its button. The next press elsewhere closes it.</summary>
internal sealed class CUIDropdownList : CUIBase
{
    private static CUIDropdownList? s_open;

    private readonly List<CUIDropdownListItem> dropdownListItems = [];

    /// <summary>Copies of the sample row. They are used again when the list is refilled.</summary>
    private readonly List<CUIDropdownListItem> _copies = [];

    [Widget(Optional = true)] private CUIDropdownListItem? sampleItem = null;
    private Action<int>? onDropdownListItemChangedCallback;
    private Node? _button;

    public int SelectedIndex { get; private set; }

    /// <summary>Whether the list is visible. False if its window is hidden.</summary>
    public bool IsOpen => Node.Active;

    /// <summary>Closes the open list, if there is one. True if there was: the back key does nothing else then.</summary>
    public static bool CloseOpen()
    {
        bool open = s_open.Alive() is { IsOpen: true };
        s_open.Alive()?.Close();
        return open;
    }

    /// <summary>Lets this button open and close the list.</summary>
    public void OpenFrom(UIButton button)
    {
        _button = button.Node;
        (Node.Get<Unrolled>() ?? Node.Add<Unrolled>()).From = button.Node.Get<UIBox>();
        button.Clicked.Add(() => ACTIVE = !IsOpen);
        Close();
    }

    public void OnDropdownListItemChanged(Action<int> callback) => onDropdownListItemChangedCallback = callback;

    /// <summary>Uses the rows that the template contains. The sample row stays hidden: it is only copied.</summary>
    public void Initialize()
    {
        dropdownListItems.Clear();
        foreach (CUIDropdownListItem item in Node.AllBelow<CUIDropdownListItem>())
        {
            if (item == sampleItem || _copies.Contains(item))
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
        if (sampleItem == null)
        {
            return;
        }
        CUIDropdownListItem? item = _copies.Find(static copy => !copy.ACTIVE);
        if (item == null)
        {
            _copies.Add(item = sampleItem.Node.Copy(sampleItem.Node.Parent).Get<CUIDropdownListItem>()!);
        }
        item.SetData(dropdownListItems.Count, itemName);
        Take(item);
    }

    /// <summary>Marks a row without calling the callback.</summary>
    public void SelectItem(int index)
    {
        SelectedIndex = index;
        dropdownListItems.ForEach(item => item.SetSelected(item.Index == index));
    }

    public void Open() => ACTIVE = true;
    public void Close() => ACTIVE = false;

    public string GetSelectedItemName() =>
        SelectedIndex >= 0 && SelectedIndex < dropdownListItems.Count ? dropdownListItems[SelectedIndex].ItemName : "";

    protected override void OnShown()
    {
        s_open = this;
        UIPointers.Pressed.Add(OnPressed);
    }

    protected override void OnHidden() => UIPointers.Pressed.Remove(OnPressed);

    private void OnPressed(Node? pressed)
    {
        if (_button != null && !Owns(pressed))
        {
            Close();
        }
    }

    private bool Owns(Node? node)
    {
        while (node != null && !ReferenceEquals(node, Node) && !ReferenceEquals(node, _button))
        {
            node = node.Parent;
        }
        return node != null;
    }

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
