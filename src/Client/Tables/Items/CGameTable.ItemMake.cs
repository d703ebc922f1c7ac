/*
 * Holds the crafting recipes, the categories they are listed under and the search data made from
 * both. SetSortDictionary goes through the loaded recipes and fills two lookups, one by result and
 * one by material, then the set of items that can be searched for and a list in display order. The
 * categories take another path: LoadData files each row in a dictionary while the table is read,
 * and SortData puts the plain list in order afterwards.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemMake ItemMake { get; } = new();
    public static CItemMakeCategoryData ItemMakeCategoryData { get; } = new();

    /// <summary>Recipes, by the item they make and its enchant level.</summary>
    internal sealed class CItemMake : TableNodeDualDictionary<uint, int, SItemMake?>
    {
        /// <summary>By main group and then by the item that is made.</summary>
        public readonly Dictionary<int, Dictionary<uint, List<ItemMakeSearchData>>> MakeItemSearchData = [];

        /// <summary>By main group and then by material.</summary>
        public readonly Dictionary<int, Dictionary<uint, List<ItemMakeSearchData>>> MakeItemByMaterialSearchData = [];

        /// <summary>All items that are part of a recipe.</summary>
        public readonly HashSet<uint> MakeItemSearchIndexes = [];

        /// <summary>
        /// Recipes by ascending SortNumber. SetSortDictionary fills this last and takes a list with
        /// entries as the sign that the search data is ready, so nothing may be added here before
        /// it has run.
        /// </summary>
        public readonly List<CItemMakeProperty> m_listMakeItems = [];

        /// <summary>Prepares the data for the search, once the table is loaded. It isn't made with the rows, as those are read again after a change of map.</summary>
        public void SetSortDictionary()
        {
            if (m_listMakeItems.Count > 0)
            {
                return;
            }
            // OfType drops the keys whose recipe is null, so the steps below need no null checks.
            List<SItemMake> recipes = [.. m_dicSrcPosition.Keys.Select(GetValue).OfType<SItemMake>()];
            foreach (SItemMake recipe in recipes)
            {
                SetMakeItemSearchData(recipe);
                SetMakeItemByMaterialSearchData(recipe);
            }
            // OrderBy is stable, so recipes with the same SortNumber keep the order in which their
            // keys were listed.
            m_listMakeItems.AddRange(recipes.OrderBy(recipe => recipe.SortNumber).Select(recipe => new CItemMakeProperty
            {
                ItemIndex = recipe.Item_Id,
                ItemEnchantValue = recipe.Result_Enchant_Value,
                RootCategory = recipe.RootCategory,
                MainCategory = recipe.Make_Type,
                SubCategory = recipe.MakeSubType,
                UsePlayerClass = recipe.Use_Class,
            }));
        }

        private void SetMakeItemSearchData(SItemMake data)
        {
            MakeItemSearchIndexes.Add(data.Item_Id);
            // An item can have a recipe for each enchant level, hence the list: recipes for item
            // 100 at levels 0 and 5 give two entries under 100.
            MakeItemSearchData.GetOrCreateValue(data.RootCategory).GetOrCreateValue(data.Item_Id).Add(new ItemMakeSearchData(data));
        }

        private void SetMakeItemByMaterialSearchData(SItemMake data)
        {
            Dictionary<uint, List<ItemMakeSearchData>> byMaterial = MakeItemByMaterialSearchData.GetOrCreateValue(data.RootCategory);
            // The materials of all slots go into one lookup, without a check for duplicates: a
            // recipe that lists item 7 in two slots is entered twice under 7.
            foreach (CItemMakeMaterialSubData material in data.MaterialDatas.SelectMany(slot => slot.SubDatas))
            {
                MakeItemSearchIndexes.Add(material.ItemID);
                byMaterial.GetOrCreateValue(material.ItemID).Add(new ItemMakeSearchData(data));
            }
        }
    }

    internal sealed class ItemMakeSearchData(SItemMake recipe)
    {
        public readonly uint ItemIndex = recipe.Item_Id;
        public readonly int RootCategory = recipe.RootCategory;
        public readonly int MainCategory = recipe.Make_Type;
        public readonly int SubCategory = recipe.MakeSubType;
    }

    /// <summary>A row in the list of all recipes.</summary>
    internal sealed class CItemMakeProperty : CBaseScrollItem
    {
        public uint ItemIndex;
        public int RootCategory;
        public int ItemEnchantValue;
        public int MainCategory;
        public int SubCategory;
        public EUseClass UsePlayerClass;
    }

    internal sealed class CItemMakeCategoryData : TableLoadList<SItemMakeCategoryData>
    {
        /// <summary>By main and sub category; includes the categories of all main groups.</summary>
        public readonly Dictionary<int, Dictionary<int, List<SItemMakeCategoryData>>> m_dicDataByCategory = [];

        public Dictionary<int, Dictionary<int, List<SItemMakeCategoryData>>> DataByCategory => m_dicDataByCategory;

        protected override int LoadData(CTableReader reader, out SItemMakeCategoryData data)
        {
            int key = base.LoadData(reader, out data);
            m_dicDataByCategory.GetOrCreateValue(data.MainCategory).GetOrCreateValue(data.SubCategory).AddNotOverlap(data);
            return key;
        }

        /// <summary>
        /// Compares the main category first and then the sub category, so (1, 5) comes before (2,
        /// 1). Only the list is sorted; the lists in m_dicDataByCategory keep the order of loading.
        /// </summary>
        public void SortData() => m_listValue.Sort((l, r) => (l.MainCategory, l.SubCategory).CompareTo((r.MainCategory, r.SubCategory)));
    }

    /// <summary>
    /// As a record struct, two rows are equal only if all seven columns are, the names included.
    /// Rows that differ just in RootCategory are therefore not equal, though they share a list in
    /// m_dicDataByCategory.
    /// </summary>
    internal record struct SItemMakeCategoryData
    {
        [Cell] public int RootCategory;
        [Cell] public int MakeType;
        [Cell] public int MakeSubType;
        [Cell] public int MainCategory;
        [Cell] public int SubCategory;
        [Cell(LocalName = true)] public string MainCategory_Name;
        [Cell(LocalName = true)] public string SubCategory_Name;
    }
}
