namespace Tiv;

internal static partial class CGameTable
{
    public static CItemMake ItemMake { get; } = new();
    public static CItemMakeCategoryData ItemMakeCategoryData { get; } = new();

    /// <summary>Recipes by the item that they make and its enchant value.</summary>
    internal sealed class CItemMake : TableNodeDualDictionary<uint, int, SItemMake?>
    {
        /// <summary>Root category, then the item that is made.</summary>
        public readonly Dictionary<int, Dictionary<uint, List<ItemMakeSearchData>>> MakeItemSearchData = [];

        /// <summary>Root category, then a material.</summary>
        public readonly Dictionary<int, Dictionary<uint, List<ItemMakeSearchData>>> MakeItemByMaterialSearchData = [];

        /// <summary>Every item that takes part in a recipe.</summary>
        public readonly HashSet<uint> MakeItemSearchIndexes = [];

        public readonly List<CItemMakeProperty> m_listMakeItems = [];

        /// <summary>
        /// Runs once the table is loaded. Rows are read again after a change of map, so the search entries are made here and not with the row.
        /// </summary>
        public void SetSortDictionary()
        {
            if (m_listMakeItems.Count > 0)
            {
                return;
            }
            List<SItemMake> recipes = [.. m_dicSrcPosition.Keys.Select(GetValue).OfType<SItemMake>()];
            foreach (SItemMake recipe in recipes)
            {
                SetMakeItemSearchData(recipe);
                SetMakeItemByMaterialSearchData(recipe);
            }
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
            MakeItemSearchData.GetOrCreateValue(data.RootCategory).GetOrCreateValue(data.Item_Id).Add(new ItemMakeSearchData(data));
        }

        private void SetMakeItemByMaterialSearchData(SItemMake data)
        {
            Dictionary<uint, List<ItemMakeSearchData>> byMaterial = MakeItemByMaterialSearchData.GetOrCreateValue(data.RootCategory);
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

    /// <summary>A line of the list of all that can be made.</summary>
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
        /// <summary>Main category, then sub category; categories of all roots together.</summary>
        public readonly Dictionary<int, Dictionary<int, List<SItemMakeCategoryData>>> m_dicDataByCategory = [];

        public Dictionary<int, Dictionary<int, List<SItemMakeCategoryData>>> DataByCategory => m_dicDataByCategory;

        protected override int LoadData(CTableReader reader, out SItemMakeCategoryData data)
        {
            int key = base.LoadData(reader, out data);
            m_dicDataByCategory.GetOrCreateValue(data.MainCategory).GetOrCreateValue(data.SubCategory).AddNotOverlap(data);
            return key;
        }

        public void SortData() => m_listValue.Sort((l, r) => (l.MainCategory, l.SubCategory).CompareTo((r.MainCategory, r.SubCategory)));
    }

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
