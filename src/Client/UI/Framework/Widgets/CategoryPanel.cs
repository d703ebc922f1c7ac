namespace Tiv;

/// <summary>A list of categories. A category with sub-categories unfolds when it is tapped, and then shows the name of the chosen one.</summary>
internal abstract class CategoryPanel : CUIBase
{
    [Widget] private CUIListView mainCategoryScrollRect = null!;
    private int _main;
    private int _sub;

    /// <summary>The unfolded main category; 0 if none is.</summary>
    private int _open;

    public Signal<(int Main, int Sub)> Chosen { get; } = new();

    protected abstract int[] Mains { get; }

    public void Show(int main, int sub)
    {
        _main = main;
        _sub = sub;
        _open = 0;
        Draw();
    }

    /// <summary>Selects a category as if the player had tapped it.</summary>
    public void Choose(int main, int sub)
    {
        Show(main, sub);
        Chosen.Raise((main, sub));
    }

    protected abstract int[] SubsOf(int main);

    /// <summary>Name of a sub-category, or of the main category if <paramref name="sub"/> is null.</summary>
    protected abstract string NameOf(int main, int? sub);

    /// <summary>Name shown on a main category while one of its sub-categories is chosen.</summary>
    protected virtual string HeadOf(int main, int sub) => NameOf(main, sub);

    private void Draw()
    {
        mainCategoryScrollRect.ReleaseAllObject();
        foreach (int main in Mains)
        {
            int[] subs = SubsOf(main);
            bool chosen = main == _main;
            Add(chosen && subs.Contains(_sub) ? HeadOf(main, _sub) : NameOf(main, null), chosen,
                subs.Length > 0, inner: false, () => TouchMain(main, subs.Length > 0));
            foreach (int sub in main == _open ? subs : [])
            {
                Add(NameOf(main, sub), chosen && sub == _sub, opens: false, inner: true, () => Choose(main, sub));
            }
        }
    }

    private void Add(string name, bool selected, bool opens, bool inner, Action touched) =>
        mainCategoryScrollRect.AddObject<CategorySlot>().SetCategory(name, selected, opens, inner, touched);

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

    /// <param name="inner">True for a sub-category, which is indented below its main category.</param>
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
