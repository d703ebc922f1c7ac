namespace Tiv;

/// <summary>Finds materials for recipes, and how many times a recipe can be crafted.</summary>
internal static class ItemMake
{
    private const int MostAtOnce = 9999;
    private const int MostNames = 5;

    /// <summary>Free slots that the bag needs for the bonus item that a recipe sometimes adds.</summary>
    private const int PlacesForMore = 1;
    private const float Certain = 1000;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The chosen material for one slot of a recipe. Items that differ from each other, such as equipment, are chosen one by one.</summary>
    public sealed record MaterialInfo(int MatIndex, int MatItemCount, int MatItemEnchant,
        uint SelItemIndex, ulong SelItemUID, int SelItemCount, bool IsSoulEnchant, bool IsSingleSelection)
    {
        public bool IsEnough => SelItemCount >= MatItemCount;
    }

    /// <summary>The chance of success, from 0 to 1.</summary>
    public static float Chance(CGameTable.SItemMake recipe) => 1 - (recipe.Failed_Rate / Certain);

    /// <summary>Finds the first material of which a single stack is enough, otherwise any that the player has.</summary>
    public static (CNetData.CItemData? Item, CGameTable.CItemMakeMaterialSubData? Way) MatchMaterialItem(
        CGameTable.CItemMakeMaterialData matData, bool canSoulEnchant)
    {
        (CNetData.CItemData?, CGameTable.CItemMakeMaterialSubData?) some = default;
        foreach (CGameTable.CItemMakeMaterialSubData way in matData.SubDatas)
        {
            List<CNetData.CItemData> stacks = Data.GetInvenItems(way.ItemID, !canSoulEnchant, way.Enchant_Value);
            if (stacks.Find(stack => stack.m_cCnt >= way.ItemCount) is { } enough)
            {
                return (enough, way);
            }
            some = some.Item1 == null && stacks.Count > 0 ? (stacks[0], way) : some;
        }
        return some;
    }

    /// <param name="wanted">This material is chosen if the recipe accepts it, even if the player doesn't have it.</param>
    public static List<MaterialInfo> Match(CGameTable.SItemMake recipe, uint wanted = 0) => [.. recipe.MaterialDatas.Select((place, at) =>
    {
        if (place.SubDatas.Find(way => way.ItemID == wanted) is { } sought)
        {
            return Choose(at, sought,
                Data.GetInvenItems(wanted, exceptSoulEnchant: !CraftRules.AcceptsSouls(recipe), sought.Enchant_Value).FirstOrDefault());
        }
        (CNetData.CItemData? item, CGameTable.CItemMakeMaterialSubData? way) = MatchMaterialItem(place, CraftRules.AcceptsSouls(recipe));
        return Choose(at, way ?? place.SubDatas[0], item);
    })];

    /// <summary>Updates the chosen materials from the bag. If an item has gone, another one of its kind is chosen.</summary>
    public static void Renew(CGameTable.SItemMake recipe, List<MaterialInfo> materials)
    {
        for (int at = 0; at < materials.Count; at++)
        {
            MaterialInfo before = materials[at];
            CGameTable.CItemMakeMaterialSubData way = recipe.MaterialDatas[at].SubDatas.Find(way => way.ItemID == before.SelItemIndex)!;
            materials[at] = Choose(at, way,
                Data.GetInvenItemFromUID(before.SelItemUID)
                    ?? Data.GetInvenItems(way.ItemID, !before.IsSoulEnchant, way.Enchant_Value).FirstOrDefault());
        }
    }

    public static MaterialInfo Choose(int place, CGameTable.CItemMakeMaterialSubData way, CNetData.CItemData? stack)
    {
        bool single = CGameTable.ItemData.GetValue(way.ItemID) is { IsSingleSelection: true };
        int held = stack == null ? 0 : single ? stack.m_cCnt : Data.GetItemTotleCount(way.ItemID);
        return new MaterialInfo(place, way.ItemCount, way.Enchant_Value, way.ItemID,
            stack?.m_item_uid ?? 0, held, stack is { m_bSoulEnchant: not 0 }, single);
    }

    /// <summary>How much the character has of this currency; null for a currency that isn't counted here.</summary>
    public static long? Owned(EPropertType money)
    {
        CNetData.CPropertyData purse = Data.m_PropertyData;
        return money switch
        {
            EPropertType.GOLD => purse.Gold,
            EPropertType.DIA => purse.Dia,
            EPropertType.HONOR_COIN => purse.HonorCoin,
            EPropertType.GUILD_COIN => purse.GuildCoin,
            EPropertType.WORLD_COIN => purse.WorldCoin,
            _ => null,
        };
    }

    public static bool CanPay(CGameTable.SItemMake recipe, int amount) =>
        Owned(recipe.Money_Type) is not { } owned || owned >= (long)recipe.Money_Value * amount;

    /// <param name="made">How many items of a limited edition were already crafted.</param>
    public static int GetMaxAmount(CGameTable.SItemMake recipe, List<MaterialInfo> materials, int made)
    {
        long most = MostAtOnce;
        foreach (MaterialInfo material in materials)
        {
            most = Math.Min(most, material.MatItemCount > 0 ? material.SelItemCount / material.MatItemCount : 0);
        }
        if (recipe.Money_Value > 0 && Owned(recipe.Money_Type) is { } owned)
        {
            most = Math.Min(most, owned / recipe.Money_Value);
        }
        most = Math.Min(Math.Min(most, RoomFor(recipe.Item_Id)),
            CGameUtility.RoomInBag(recipe.Item_Id, Data.InventoryRemainingCount - PlacesForMore));
        return (int)Math.Max(0,
            recipe.Limit_Type == CGameTable.ITEM_MAKE_LIMIT_TYPE_UNLIMITED ? most : Math.Min(most, recipe.Limit_Amount - made));
    }

    /// <summary>How many more the character can carry. Some potions have a limit.</summary>
    public static int RoomFor(uint item) =>
        CGameTable.ItemData.GetValue(item) is { ItemMaxHaveType: not EItemMaxHaveType.ICLT_NONE } potion
            ? CGameUtility.GetLeftCountLimitType(potion.ItemMaxHaveType)
            : MostAtOnce;

    public static bool IsUsedUp(CGameTable.SItemMake recipe, int made) =>
        recipe.Limit_Type != CGameTable.ITEM_MAKE_LIMIT_TYPE_UNLIMITED && made >= recipe.Limit_Amount;

    public static int Made(uint item) => Data.ItemMadeCountDatas.Find(count => count.m_nItemIndex == item).m_nMakeCount;

    /// <summary>A limited edition can only be crafted on certain dates, which may end while the player looks at the recipe.</summary>
    public static bool IsOpen(CGameTable.SItemMake recipe) => recipe.IsOpen(GameTimer.GetServerTimeToDateTime());

    /// <summary>True if the player has enough for every slot of the recipe. Different materials for the same slot can't be added up.</summary>
    public static bool IsEnoughMaterials(CGameTable.SItemMake recipe) =>
        recipe.MaterialDatas.TrueForAll(place =>
            place.SubDatas.Exists(way =>
                Data.GetItemTotalCountWithEnchantLevel(way.ItemID, exceptSoulEnchant: true, way.Enchant_Value) >= way.ItemCount
                || (recipe.MakeSoulUse == 1 && Data.GetSoulItemTotalCount(way.ItemID, way.Enchant_Value) >= way.ItemCount)));

    /// <summary>The name of an item with its level, and with its soul or spirit.</summary>
    public static string NameOf(uint item, int enchant, bool soul)
    {
        if (CGameTable.ItemData.GetValue(item) is not { } row)
        {
            return "";
        }
        string colour = CGameUtility.GetItemGradeNameColor(row.m_Item_Type, row.m_Grade, row.Equip_Slot);
        string level = enchant != 0 ? $"+{enchant} " : "";
        string kind = !soul ? ""
            : CLocalization.GetValue(CGameUtility.TakesSpirit(item) ? "Text_SpiritEnchantPreName" : "Text_SoulEnchantPreName") + " ";
        string prefix = level + kind;
        string name = (prefix.Length > 0 ? $"<color=#{colour}>{prefix}</color>" : "") + row.Name;
        return CLocalization.IsChinese ? name.Replace(" ", "", StringComparison.Ordinal) : name;
    }

    public static string NameOf(CNetData.CItemData thing) => NameOf(thing.m_item_index, thing.m_cPower, thing.m_bSoulEnchant != 0);

    /// <summary>Lists names for a question about many items: the best come first, and only a few are named.</summary>
    public static string NamesOf(IEnumerable<(uint Index, CNetData.CItemData? Item)> things)
    {
        string[] names = [.. CGameUtility.Counted(things.OrderByDescending(static thing => CGameUtility.GetItemGrade(thing.Index))
            .Select(static thing => NameOf(thing.Index, thing.Item?.m_cPower ?? 0, thing.Item is { m_bSoulEnchant: > 0 })))];
        return string.Join(", ", names.Take(MostNames)) + (names.Length > MostNames ? "…" : "");
    }

    /// <summary>Why the player can't give this item: they have none, all have too high an enchant level, or the right one is locked or equipped.</summary>
    public static string WhyNot(uint item, int enchant, string missing)
    {
        CNetData.CItemData[] held = [.. Data.m_dicInvenItem.Values.Where(held => held.m_item_index == item)];
        return held.Length == 0 ? CLocalization.GetValue(missing)
            : Array.Find(held, thing => thing.m_cPower <= enchant) is { } fits
                ? CLocalization.GetValue(fits.m_blLock ? "ERR_IS_SAFELOCK_ITEM" : "ERR_ITEMCOLLECTION_ITEM_EQUIP")
            : enchant == 0 ? CLocalization.GetValue("Text_Enchanted")
            : CLocalization.Format("Text_EnchantedTooFar", enchant);
    }

    /// <summary>How much the player would gain by equipping this item.</summary>
    public static string Gain(uint item, int enchant, bool spirit = false) => CUIItemInfo.Gain(new CNetData.CItemData
    {
        m_item_index = item,
        m_cPower = (short)enchant,
        m_bSoulEnchant = (byte)(spirit ? 1 : 0),
    });
}
