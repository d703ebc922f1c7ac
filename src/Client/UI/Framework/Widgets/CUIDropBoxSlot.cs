/*
 * Fills one row of a list and, when it is pressed, moves the mark to it and then reports its index
 * to the receiver.
 */
namespace Tiv;

/// <summary>A row in a short list of choices. Exactly one row of the list is marked.</summary>
internal sealed class CUIDropBoxSlot : CUIBase
{
    [Widget] private Label _txtName = null!;
    [Widget(Optional = true)] private Node? _goSelect = null;
    [Widget] private UIButton _btn = null!;
    private int _nIndex;
    private Action<int>? _receiver;

    public void SetSlot(int nIndex, string strName, Action<int> receiver)
    {
        ACTIVE = true;
        (_nIndex, _receiver) = (nIndex, receiver);
        // An empty name leaves the text that the label already has.
        if (strName.Length > 0)
        {
            _txtName.Text = strName;
        }
    }

    public void ActiveDropBoxSlot(bool on)
    {
        if (_goSelect != null)
        {
            _goSelect.ActiveSelf = on;
        }
    }

    protected override void OnCreate() => _btn.Clicked.Add(() =>
    {
        // The rows find each other as children of one parent, and children without this component
        // are skipped. Unmarking includes this row, so it is marked only afterwards.
        for (int row = 0; row < Node.Parent!.ChildCount; row++)
        {
            Node.Parent.Child(row).Get<CUIDropBoxSlot>()?.ActiveDropBoxSlot(false);
        }
        ActiveDropBoxSlot(true);
        _receiver?.Invoke(_nIndex);
    });
}
