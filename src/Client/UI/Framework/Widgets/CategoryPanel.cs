namespace Tiv;

/// <summary>Kinds of things on two levels. One that has kinds of its own opens, and is then called after the chosen one.</summary>
internal abstract class CategoryPanel : CUIBase
{
    [Widget] private CUIListView mainCategoryScrollRect = null!;
    private int _main;
    private int _sub;

    /// <summary>0 when none is open.</summary>
    private int _open;

    public Signal<(int Main, int Sub)> Chosen { get; } = new();

    protected abstract int[] Mains { get; }

    public void Show(int main, int sub)
    {
        (_main, _sub, _open) = (main, sub, 0);
        Draw();
    }

    /// <summary>As if the player had touched it.</summary>
    public void Choose(int main, int sub)
    {
        Show(main, sub);
        Chosen.Raise((main, sub));
    }

    protected abstract int[] SubsOf(int main);

    /// <summary>Without a sub category, the main category's own.</summary>
    protected abstract string NameOf(int main, int? sub);

    /// <summary>Of a main category in which this was chosen.</summary>
    protected virtual string HeadOf(int main, int sub) => NameOf(main, sub);

    private void Draw()
    {
        mainCategoryScrollRect.ReleaseAllObject();
        foreach (int main in Mains)
        {
            int[] subs = SubsOf(main);
            bool chosen = main == _main;
            Add(chosen && subs.Contains(_sub) ? HeadOf(main, _sub) : NameOf(main, null), chosen, subs.Length > 0, inner: false, () => TouchMain(main, subs.Length > 0));
            foreach (int sub in main == _open ? subs : [])
            {
                Add(NameOf(main, sub), chosen && sub == _sub, opens: false, inner: true, () => Choose(main, sub));
            }
        }
    }

    private void Add(string name, bool selected, bool opens, bool inner, Action touched) => mainCategoryScrollRect.AddObject<CategorySlot>().SetCategory(name, selected, opens, inner, touched);

    private void TouchMain(int main, bool opens)
    {
        if (opens)
        {
            _open = _open == main ? 0 : main;
            Draw();
        }
        else
        {
            Choose(main, 0);
        }
    }
}

internal sealed class CategorySlot : CUIBase
{
    [Widget] private Button m_btnCategory = null!;
    [Widget] private Label m_txtCategoryName = null!;
    [Widget] private Node m_goSelectFx = null!;
    [Widget] private Node m_goArrowOff = null!;
    [Widget] private Node _inset = null!;
    private Action? _touched;

    /// <param name="inner">It belongs to the one above it.</param>
    public void SetCategory(string name, bool selected, bool opens, bool inner, Action touched)
    {
        (m_txtCategoryName.Text, _touched) = (name, touched);
        m_txtCategoryName.Color = Theme.Current.Color(selected ? "text.strong" : "text.soft");
        m_goSelectFx.ActiveSelf = selected;
        m_goArrowOff.ActiveSelf = opens;
        _inset.ActiveSelf = inner;
    }

    protected override void OnCreate() => m_btnCategory.Clicked.Add(() => _touched?.Invoke());
}
