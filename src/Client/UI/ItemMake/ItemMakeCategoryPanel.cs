namespace Tiv;

/// <summary>The kinds of recipes on a tab. One that has kinds of its own opens, and is then called after the chosen one.</summary>
internal sealed class ItemMakeCategoryPanel : CUIBase
{
    [Widget] private CUIListView mainCategoryScrollRect = null!;
    private int _root;
    private int _main;
    private int _sub;

    /// <summary>0 when none is open.</summary>
    private int _open;

    public Signal<(int Main, int Sub)> Chosen { get; } = new();

    private static Dictionary<int, Dictionary<int, List<CGameTable.SItemMakeCategoryData>>> Tree => CGameTable.ItemMakeCategoryData.m_dicDataByCategory;

    /// <summary>In the order in which the table names them.</summary>
    public static int[] MainCategories(int root) => [.. Tree.Where(main => main.Value.First().Value[0].RootCategory == root).Select(static main => main.Key)];

    /// <summary>0 stands for having none.</summary>
    public static int[] SubCategories(int main) => [.. (Tree.GetValueOrDefault(main)?.Keys ?? Enumerable.Empty<int>()).Where(static sub => sub != 0)];

    /// <summary>The tab on which a kind stands; the first one if there is no such kind.</summary>
    public static int RootOf(int main) => Tree.GetValueOrDefault(main)?.First().Value[0].RootCategory ?? 1;

    public void Show(int root, int main, int sub)
    {
        (_root, _main, _sub, _open) = (root, main, sub, 0);
        Draw();
    }

    private void Draw()
    {
        mainCategoryScrollRect.ReleaseAllObject();
        foreach (int main in MainCategories(_root))
        {
            int[] subs = SubCategories(main);
            CGameTable.SItemMakeCategoryData row = Tree[main].First().Value[0];
            bool chosen = main == _main;
            string name = chosen && subs.Contains(_sub) ? Tree[main][_sub][0].SubCategory_Name : row.MainCategory_Name;
            mainCategoryScrollRect.AddObject<CUIItemMakeCategorySlot>().SetCategory(name, chosen, subs.Length > 0, inner: false, () => TouchMain(main, subs.Length > 0));
            foreach (int sub in main == _open ? subs : [])
            {
                mainCategoryScrollRect.AddObject<CUIItemMakeCategorySlot>().SetCategory(Tree[main][sub][0].SubCategory_Name, chosen && sub == _sub, opens: false, inner: true, () => Choose(main, sub));
            }
        }
    }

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

    private void Choose(int main, int sub)
    {
        Show(_root, main, sub);
        Chosen.Raise((main, sub));
    }
}

internal sealed class CUIItemMakeCategorySlot : CUIBase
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
