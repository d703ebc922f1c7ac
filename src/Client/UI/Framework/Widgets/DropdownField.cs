namespace Tiv;

/// <summary>Shows what is chosen; a tap opens the list of choices.</summary>
internal sealed class DropdownField : CUIBase
{
    [Widget] private UIButton _open = null!;
    [Widget] private Label _shown = null!;
    [Widget] private CUIDropdownList _list = null!;

    public Signal<int> Changed { get; } = new();

    /// <summary>Position of the chosen entry in the list.</summary>
    public int Chosen => _list.SelectedIndex;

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
        Show(chosen);
    }

    /// <summary>Shows an entry as chosen without reporting a change.</summary>
    public void Show(int at)
    {
        _list.SelectItem(at);
        _shown.Text = _list.GetSelectedItemName();
    }

    protected override void OnCreate() => _list.OpenFrom(_open);
}
