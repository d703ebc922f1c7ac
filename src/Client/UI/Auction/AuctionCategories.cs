namespace Tiv;

/// <summary>The categories of the shown market. The favourites come first and are saved on this device.</summary>
internal sealed class AuctionCategories : CategoryPanel
{
    public const int Favourites = 0, Everything = 1;

    protected override int[] Mains => [.. Rows.Select(MainOf).Distinct()];

    private static IEnumerable<CGameTable.SAuctionCategoryData> Rows => CGameTable.AuctionCategoryData.ListContainer;

    /// <summary>The entry for the whole main category stands above its subcategories.</summary>
    protected override int[] SubsOf(int main) => [.. Rows.Where(row => MainOf(row) == main && SubOf(row) != 0)
        .Select(SubOf).Distinct().OrderBy(static sub => sub != CGameTable.SAuctionCategoryData.Whole)];

    protected override string NameOf(int main, int? sub)
    {
        CGameTable.SAuctionCategoryData row = Rows.First(row => MainOf(row) == main && (sub == null || SubOf(row) == sub));
        return sub == null ? row.MainCategory_Name : row.SubCategory_Name;
    }

    protected override string HeadOf(int main, int sub) => NameOf(main, sub == CGameTable.SAuctionCategoryData.Whole ? null : sub);

    private static int MainOf(CGameTable.SAuctionCategoryData row) =>
        AuctionMarket.IsOfAllWorlds ? row.MainCategory_Inter : row.MainCategory;
    private static int SubOf(CGameTable.SAuctionCategoryData row) => AuctionMarket.IsOfAllWorlds ? row.SubCategory_Inter : row.SubCategory;
}
