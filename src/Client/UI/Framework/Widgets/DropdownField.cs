namespace Tiv;

/// <summary>Shows what is chosen; a tap opens the list of choices. Of a window's lists only one is open.</summary>
internal sealed class DropdownField : CUIBase
{
    [Widget] private UIButton _open = null!;
    [Widget] private Label _shown = null!;
    [Widget] private CUIDropdownList _list = null!;

    public Signal<int> Changed { get; } = new();

    /// <summary>Its place in the list.</summary>
    public int Chosen => _list.SelectedIndex;

    public static void CloseAll(Node below)
    {
        foreach (DropdownField field in below.AllBelow<DropdownField>())
        {
            field._list.Close();
        }
    }

    public void Fill(IEnumerable<string> choices, int chosen = 0)
    {
        _list.Initialize();
        foreach (string choice in choices)
        {
            _list.AddItem(choice);
        }
        _list.OnDropdownListItemChanged(at =>
        {
            _list.Close();
            Show(at);
            Changed.Raise(at);
        });
        _list.Close();
        Show(chosen);
    }

    /// <summary>Closes the list; true when it was open.</summary>
    public bool Escape()
    {
        bool open = _list.IsOpen;
        _list.Close();
        return open;
    }

    /// <summary>Nobody is told.</summary>
    public void Show(int at)
    {
        _list.SelectItem(at);
        _shown.Text = _list.GetSelectedItemName();
    }

    protected override void OnCreate() => _open.Clicked.Add(() =>
    {
        bool opens = !_list.IsOpen;
        CloseAll(Node.GetAbove<CUIWindow>()?.Node ?? Node);
        _list.ACTIVE = opens;
    });
}
