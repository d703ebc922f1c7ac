/*
 * Lets a player pick one of several names: the button opens or closes the list, and a pick updates
 * the label, closes the list and raises Chosen with its index.
 */
namespace Tiv;

/// <summary>One of a few choices; the others open below it.</summary>
internal sealed class MakeFilter : CUIBase
{
    [Widget] private Button _open = null!;
    [Widget] private Label _value = null!;
    [Widget] private CUIDropdownList _list = null!;

    public Signal<int> Chosen { get; } = new();

    public void Fill(IEnumerable<string> names, int chosen)
    {
        _list.Initialize();
        foreach (string name in names)
        {
            _list.AddItem(name);
        }
        _list.OnDropdownListItemChanged(at =>
        {
            // Comes before the signal, so that listeners find the new choice already shown.
            Select(at);
            Chosen.Raise(at);
        });
        Select(chosen);
    }

    public void Close() => _list.Close();

    protected override void OnCreate() => _open.Clicked.Add(() => _list.ACTIVE = !_list.IsOpen);

    private void Select(int at)
    {
        _list.SelectItem(at);
        _value.Text = _list.GetSelectedItemName();
        _list.Close();
    }
}
