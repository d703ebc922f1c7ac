/*
 * Checks how text rows become item, recipe, collection, force level and set records, and how these
 * are looked up. Most important is the position of the cells: an item joins a general row with a
 * second one for its kind, and the type in the general row decides how the second is read. Recipes
 * also need their search indexes built after loading. The price test is the one that depends on
 * shared state, the static stat table and the player's abilities.
 */
namespace Tiv;

public class ItemTableTests
{
    /// <summary>
    /// The same cell 20 becomes a pendant for a weapon, but stays a talisman for a soul stone. A
    /// type without a record of its own gets the plain one and no slot.
    /// </summary>
    [Theory]
    [InlineData(1, 20, EItemEquipSlot.IES_PENDANT, typeof(CGameTable.SItemDataWeapon))]
    [InlineData(2, 0, EItemEquipSlot.IES_UPPER, typeof(CGameTable.SItemDataArmor))]
    [InlineData(3, 24, EItemEquipSlot.IES_TIARA, typeof(CGameTable.SItemDataAccessory))]
    [InlineData(13, 27, EItemEquipSlot.IES_TALISMAN, typeof(CGameTable.SItemDataAccessory))]
    [InlineData(8, 20, EItemEquipSlot.IES_TALISMAN, typeof(CGameTable.SItemDataSoulStone))] // the slot of a soul stone isn't converted
    [InlineData(12, 20, EItemEquipSlot.IES_NONE, typeof(CGameTable.SItemData))]
    public void TheTypeDecidesTheRecord(int type, int slotCell, object slot, Type record)
    {
        CGameTable.SItemData item = new CGameTable.CItemData().WithMore($"7|{type}|name", $"7|{type}|{slotCell}").GetValue(7)!;
        Assert.Equal((record, (EItemEquipSlot)slot, "name"), (item.GetType(), item.Equip_Slot, item.NameNormal));
    }

    [Fact]
    public void AnItemWithoutARowOfItsKindKeepsWhatAllItemsHave()
    {
        CGameTable.CItemData items = new CGameTable.CItemData().With("7|1|Sword");
        Assert.Equal("Sword", items.GetValue(7)!.NameNormal);
        // The type says weapon, but without the second row there is no weapon record, so callers
        // have to expect null.
        Assert.Null(items.GetValueWeapon(7));
        Assert.Null(items.GetItemSocketConditions(7));
    }

    [Fact]
    public void ArmourHasOneCellMoreThanAWeapon()
    {
        // Cells that weapon and armour share. Ten effect cells begin after "mesh|"; their zeros
        // are left out, which leaves 7, 9 and 3. The chance of 250 is in thousandths and becomes
        // 0.25.
        const string Equipment = "0|mesh|0|7|0|0|9|0|0|0|0|3|1|2|3|4|5|250|6";
        CGameTable.SItemDataWeapon weapon = new CGameTable.CItemData().WithMore("1|1", $"1|1|{Equipment}|70|1|-1|-1").GetValueWeapon(1)!;
        CGameTable.SItemDataArmor armour = new CGameTable.CItemData().WithMore("1|2", $"1|2|{Equipment}|70|1|-1|-1").GetValueArmor(1)!;
        Assert.Equal([7u, 9, 3], weapon.Efffect_Id!);
        Assert.Equal(0.25f, weapon.Skill_Prob);
        // The 70 after the shared cells is attack power for a weapon and the set's id for armour,
        // so each kind must read it by its own layout.
        Assert.Equal((70, 0u), (weapon.Weapon_AtkPower, weapon.Set_Group_Id));
        Assert.Equal(70u, armour.Set_Group_Id);
        Assert.Equal([1, -1, -1], armour.RuneSocketConditions);
        Assert.Equal(weapon.RuneSocketConditions, armour.RuneSocketConditions);
    }

    [Fact]
    public void RecipesAreFoundByResultAndMaterialOnce()
    {
        // Slot 1 takes item 500. Slot 2 is empty. Slot 3 has no main material, but an enchantment level for its alternatives.
        string slots = "500|0|2" + new string('|', 10) + new string('|', 14) + "0|5|0|0|0|700|3";
        // Two recipes for the same result 9, once at enchantment level 5 and once at 0, given in
        // the reverse of the expected order.
        CGameTable.CItemMake recipes = new CGameTable.CItemMake()
            .With($"9|5|1|8|2|20|0|1|999|0|0|0|{slots}", $"9|0|1|7|2|10|0|2|999|0|0|0|{slots}");
        // Sorting and indexing come after loading. The rows and the indexes must both outlive
        // Clear(false), as everything below reads them.
        recipes.SetSortDictionary();
        recipes.Clear(false);
        CGameTable.SItemMake recipe = recipes.GetValue(9, 5)!;

        // The empty second slot adds no material, and the 700 of the third takes over that slot's
        // enchantment level 5.
        Assert.Equal([(500u, 0, 2), (700u, 5, 3)],
            recipe.MaterialDatas.SelectMany(slot => slot.SubDatas)
                .Select(material => (material.ItemID, material.Enchant_Value, material.ItemCount)));
        Assert.True(recipe.IsMakeTypeLimitedEdition);
        Assert.Equal([0, 5], recipes.m_listMakeItems.Select(entry => entry.ItemEnchantValue)); // sorted by their sort numbers
        // Counts of 2 show that each recipe is entered once under its result, and below also once
        // under its material.
        Assert.Equal(2, recipes.MakeItemSearchData[1][9].Count);
        Assert.Equal(2, recipes.MakeItemByMaterialSearchData[1][700].Count);
        Assert.True(recipes.MakeItemSearchIndexes.SetEquals([9u, 500, 700]));
    }

    [Fact]
    public void EmptySlotsOfACollectionAreLeftOut()
    {
        // A slot takes 14 cells, so the fifteen bars skip the whole second one. Item 300 is
        // therefore found at place 1 and not 2: places count filled slots.
        string slots = "100|101|0|0|0|0|0|0|0|0|70000|1|0|0" + new string('|', 15) + "300|0|0|0|0|0|0|0|0|0|3|2";
        CGameTable.SItemCollection row = new CGameTable.CItemCollection().With($"1|1|Title|1|A|{slots}").GetValue(1);
        // Any alternative of a slot leads to its place, so 101 gives 0 like the 100 before it
        // would. An item that isn't wanted gives -1.
        Assert.Equal((0, 1, -1), (row.GetItemSlotInfo(101), row.GetItemSlotInfo(300), row.GetItemSlotInfo(999)));
        Assert.Equal((300u, 0u), (row.GetItemSlotBaseItem(1), row.GetItemSlotBaseItem(2)));
        // 70000 - 65536 = 4464.
        Assert.Equal(4464, row.ListCollectData[0].GetItemEnchant()); // the field has 16 bits, so 70000 becomes this number
    }

    [Fact]
    public void ForceLevelsAreCountedByRows()
    {
        // The second cell is the type and the third the level. Type 1 has three rows, so its
        // highest level is 3 although one row says 9. Asking for level 2 returns the second of
        // these rows, counted from 1, and 0 or 4 finds nothing.
        CGameTable.CForceLevelData levels = new CGameTable.CForceLevelData().With("1|1|1", "2|2|1", "3|1|9", "3|1|3");
        Assert.Equal(3, levels.GetMaxLevel(1));
        Assert.Equal(9, levels.GetData(EForceType.FightingSpirit, 2)!.Level);
        Assert.Null(levels.GetData(1, 0));
        Assert.Null(levels.GetData(1, 4));
        Assert.Null(levels.GetData(8, 1));
    }

    /// <summary>
    /// The variant sets the unit of the stat: 7.5 is a percentage, 12500 is in thousandths of a
    /// percent, and 0.125 is a fraction. 999 less 7.5% is 924.075 and becomes 925. A negative stat
    /// doesn't raise the price, and an infinite one brings it to 0, not below.
    /// </summary>
    [Theory]
    [InlineData(999, 7.5f, (int)CGameTable.EVariantType.None, 925)]
    [InlineData(5000, 12500f, (int)CGameTable.EVariantType.Prob, 4375)]
    [InlineData(5000, 0.125f, (int)CGameTable.EVariantType.Rate, 4375)]
    [InlineData(999, -3f, (int)CGameTable.EVariantType.None, 999)]
    [InlineData(999, float.PositiveInfinity, (int)CGameTable.EVariantType.None, 0)]
    public void AStatLowersThePriceInGold(int gold, float stat, int variant, int price)
    {
        // The table is static, so it is emptied before and after; the variant must come from these
        // two rows and must not stay for other tests.
        CGameTable.BattlePowerData.Clear(true);
        CGameTable.BattlePowerData.With($"1089||||{variant}", $"1090||||{variant}");
        CNetData.s_Instance.m_MyPlayer.m_Ability.m_nMake_Cost_Reduce = stat;
        CNetData.s_Instance.m_MyPlayer.m_Ability.m_nRune_Compose_Cost_Reduce = stat;
        Assert.Equal(price, new CGameTable.SItemMake { Money_Type = EPropertType.GOLD, MoneyValue = gold }.Money_Value);
        // The stat lowers prices in gold and leaves other currencies alone.
        Assert.Equal(gold, new CGameTable.SItemMake { Money_Type = EPropertType.DIA, MoneyValue = gold }.Money_Value);
        Assert.Equal(price, new CGameTable.SRuneEnchantData { Gold = gold }.CostGold);
        CGameTable.BattlePowerData.Clear(true);
    }

    [Fact]
    public void SetsAreWalkedInTheOrderOfTheFile()
    {
        // Places follow the first appearance of an id, not its size: 3 comes before 1. The second
        // row of id 3 adds no place and doesn't replace the 30, so place 2 is already past the
        // end.
        CGameTable.CItemSet sets = new CGameTable.CItemSet().With("3|30", "1|10", "3|99");
        Assert.Equal((30u, 10u), (sets.GetData(0)!.m_Set_Group_Id, sets.GetData(1)!.m_Set_Group_Id));
        Assert.Null(sets.GetData(2));
        Assert.Null(sets.GetData(-1));
    }
}
