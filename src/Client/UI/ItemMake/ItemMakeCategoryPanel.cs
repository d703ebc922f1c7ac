namespace Tiv;

/// <summary>The categories of recipes on a tab.</summary>
internal sealed class ItemMakeCategoryPanel : CategoryPanel
{
    private int _root;

    protected override int[] Mains => MainCategories(_root);

    private static Dictionary<int, Dictionary<int, List<CGameTable.SItemMakeCategoryData>>> Tree =>
        CGameTable.ItemMakeCategoryData.m_dicDataByCategory;

    /// <summary>The main categories of a tab, in the order of the table.</summary>
    public static int[] MainCategories(int root) =>
        [.. Tree.Where(main => main.Value.First().Value[0].RootCategory == root).Select(static main => main.Key)];

    /// <summary>The subcategories; 0 in the table means that there are none.</summary>
    public static int[] SubCategories(int main) =>
        [.. (Tree.GetValueOrDefault(main)?.Keys ?? Enumerable.Empty<int>()).Where(static sub => sub != 0)];

    /// <summary>The tab on which a main category stands; the first tab if there is no such category.</summary>
    public static int RootOf(int main) => Tree.GetValueOrDefault(main)?.First().Value[0].RootCategory ?? 1;

    public void Show(int root, int main, int sub)
    {
        _root = root;
        Show(main, sub);
    }

    protected override int[] SubsOf(int main) => SubCategories(main);
    protected override string NameOf(int main, int? sub) =>
        sub is { } known ? Tree[main][known][0].SubCategory_Name : Tree[main].First().Value[0].MainCategory_Name;
}
