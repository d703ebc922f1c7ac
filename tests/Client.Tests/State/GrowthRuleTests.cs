/*
 * Checks the arithmetic and choices behind enchanting, crafting, the tower and the settings for
 * salvaging. Most tests call static rules that read the shared CGameTable and CNetData, so the
 * tables, gold, bag size or progress must be set before the call. Some load the tables of the test
 * world, others write just the rows or recipe they need.
 */
namespace Tiv;

/// <summary>Rules that the windows for enchanting, crafting and the tower use.</summary>
public sealed class GrowthRuleTests
{
    [Fact]
    public void AnEnchantmentIsSafeUntilTheFirstStepThatCanFail()
    {
        TestWorld.LoadTables();
        // levels 11 and 12 need another scroll
        Assert.Equal((3, 10), (EnchantRules.GetSafeEnchantLevel(Known.FerrySword), EnchantRules.GetEnchantMaxLevel(Known.FerrySword)));
        Assert.Equal((0, 20), (EnchantRules.GetSafeEnchantLevel(1), EnchantRules.GetEnchantMaxLevel(1)));
        // From level 5 there is exactly one entry, for level 7.
        Assert.Equal(7, Assert.Single(EnchantStats.Expected(CGameTable.ItemData.GetValue(Known.FerrySword)!, 5)).Level);
        // such an item is already among those with changed effects
        Assert.Empty(EnchantStats.Expected(CGameTable.ItemData.GetValue(Known.FerrySword)!, 6));
    }

    [Theory]
    [InlineData("12|0|5000|0|1", "12|0|7000|0|1", 1, "5%", "7%", "+2%")] // in thousandths of a per cent
    [InlineData("12|0|0|2000|0", "12|0|0|4000|0", 1, "2", "4", "+2")]
    [InlineData("12|0|1000|0|0", "12|0|1200|0|0", 1, "1,000", "1,200", "+200")]
    [InlineData("12|0|1000|0|0", "12|0|1200|0|0", -1, "1,200", "1,000", "-200")]
    public void ALineTellsWhatAStepChanges(string lower, string higher, int step, string current, string next, string change)
    {
        CGameTable.EffectData.With($"1|{lower}", $"2|{higher}");
        // Group 9 leads to effect 1 at level 1 and to effect 2 at level 2.
        CGameTable.ItemEnchantData.With("9|1|1", "9|2|2");
        var item = new CGameTable.SItemDataWeapon { m_Enchant_Data_Group_Id = 9 };
        // A rising step starts at level 1 and a falling one at level 2, so both stay within the
        // two levels that exist. Falling swaps current and next, and the change gets a minus.
        int level = step > 0 ? 1 : 2;
        EnchantStatLine line = Assert.Single(EnchantStats.Of(item, level, level + step, level + step).Lines(falling: step < 0));
        Assert.Equal((current, next, change, false), (line.Current, line.Next, line.Change, line.IsNew));
    }

    [Theory]
    [InlineData(7, 3, 900, 0, 0, 2)] // limited by materials
    [InlineData(90, 3, 900, 0, 0, 3)] // limited by money
    [InlineData(90, 3, 90000, 5, 3, 2)] // limited by the recipe
    [InlineData(0, 3, 900, 0, 0, 0)]
    [InlineData(90, 3, 90000, 3, 5, 0)]
    public void TheScarcestThingLimitsHowManyCanBeMade(int held, int need, int gold, uint limit, int made, int expected)
    {
        // The result is the smallest of several quotients, rounded down. In the first case 7 / 3
        // gives 2 while 900 / 300 gives 3. In the third the recipe leaves 5 - 3 = 2. With 5 made
        // of 3 allowed the answer is 0, not a negative number.
        CNetData.s_Instance.m_PropertyData.Gold = gold;
        // A roomy bag, so that it isn't what limits the amount.
        CNetData.s_Instance.m_MyPlayer.m_byInvenMax = 100;
        var recipe = new CGameTable.SItemMake
        {
            Money_Type = EPropertType.GOLD, MoneyValue = 300, Limit_Type = (byte)(limit > 0 ? 1 : 0), Limit_Amount = limit,
        };
        Assert.Equal(expected, ItemMake.GetMaxAmount(recipe, [new ItemMake.MaterialInfo(0, need, 0, 1, 1, held, false, false)], made));
    }

    /// <summary>Players could choose to craft 209 swords with 62 free places, and the bag was full before the end.</summary>
    [Fact]
    public void NobodyIsOfferedToMakeMoreThanTheBagTakes()
    {
        TestWorld.LoadTables();
        CNetData.s_Instance.m_MyPlayer.m_byInvenMax = 63;
        // The material would do for 209, but 63 places allow 62, one fewer than m_byInvenMax.
        Assert.Equal(62,
            ItemMake.GetMaxAmount(new CGameTable.SItemMake { Item_Id = Known.FerrySword },
                [new ItemMake.MaterialInfo(0, 1, 0, 1, 1, 209, false, false)], 0));
    }

    [Fact]
    public void NobodyIsOfferedToMakeMorePotionsThanTheyMayCarry()
    {
        TestWorld.LoadTables();
        CNetData data = CNetData.s_Instance;
        data.m_MyPlayer.m_byInvenMax = 100;
        data.m_MyPlayer.m_Ability.m_nMaxItemCountHP = 60;
        // What the player holds is counted by ItemMaxHaveType, not by item. With 60 allowed and 43
        // held, 17 remain, fewer than the bag or the 90 materials permit.
        data.m_dicCountLimit[CGameTable.ItemData.GetValue(Known.RedDraught)!.ItemMaxHaveType] = 43;
        Assert.Equal(17,
            ItemMake.GetMaxAmount(new CGameTable.SItemMake { Item_Id = Known.RedDraught },
                [new ItemMake.MaterialInfo(0, 1, 0, 1, 1, 90, false, false)], 0));
    }

    /// <summary>A question asked about one sword, but two were used up.</summary>
    [Fact]
    public void AQuestionTellsHowManyThingsItIsAbout()
    {
        TestWorld.LoadTables();
        var sword = new CNetData.CItemData { m_item_index = Known.FerrySword, m_cPower = 9 };
        string one = ItemMake.NamesOf([(Known.FerrySword, sword)]);
        // Only the text beyond the length of the single question is searched, so a 2 that already
        // stands there can't satisfy the test.
        Assert.Contains('2', ItemMake.NamesOf([(Known.FerrySword, sword), (Known.FerrySword, sword)])[one.Length..]);
    }

    [Fact]
    public void OfSeveralMaterialsTheFirstThatIsEnoughIsTaken()
    {
        TestWorld.LoadTables();
        CNetData data = CNetData.s_Instance;
        // Either five swords or two chests fill this place.
        var place = new CGameTable.CItemMakeMaterialData
        {
            SubDatas = [new() { ItemID = Known.FerrySword, ItemCount = 5 }, new() { ItemID = Known.FerrymansChest, ItemCount = 2 }],
        };
        Assert.Null(ItemMake.MatchMaterialItem(place, false).Item);
        data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 1, m_item_index = Known.FerrySword, m_cCnt = 3 });
        Assert.Equal(1ul, ItemMake.MatchMaterialItem(place, false).Item?.m_item_uid); // no item fits exactly, so this one is offered
        data.AddInventoryItem(new CNetData.CItemData { m_item_uid = 2, m_item_index = Known.FerrymansChest, m_cCnt = 4 });
        // The chests come second in the recipe, but 4 of 2 is enough while 3 of 5 swords is not.
        Assert.Equal(2ul, ItemMake.MatchMaterialItem(place, false).Item?.m_item_uid);
    }

    [Theory]
    [InlineData(0, 0, 11, true)]
    [InlineData(0, 0, 12, false)]
    [InlineData(3, 3, 4, true)]
    [InlineData(3, 3, 3, false)]
    [InlineData(3, 3, 6, false)]
    public void InATierOneFloorFollowsTheOther(int entered, int cleared, int floor, bool open)
    {
        TestWorld.LoadTables();
        CNetData.CTowerOfChallengeClearInfo tower = CNetData.s_Instance.m_cTowerChallengeClearInfo;
        (tower.LastEnterFloor, tower.nChallengeTowerLastFloorClear) = (entered, cleared);
        // No refusal means open. Floor 11 begins its tier and needs nothing before it, 12 needs
        // 11. After floor 3 only 4 is open: 3 is done, and 6 would skip a floor.
        Assert.Equal(open, TowerOfChallengerDataHelper.Refusal(floor) == null);
        // Gives the first and last floor of the tier that contains the floor, or zeros when there
        // is none.
        Assert.Equal((11, 20), TowerOfChallengerDataHelper.PossibleTowerOfChallengeSequance(20));
        Assert.Equal((0, 0), TowerOfChallengerDataHelper.PossibleTowerOfChallengeSequance(21));
    }

    [Fact]
    public void TheReplayLeavesOutStepsThatNothingTook()
    {
        CUIEnchant.CMultiEnchantResult broken = new(false, new CNetData.CItemData { m_cPower = 4 }, 3); // broke at the step to level 5
        CUIEnchant.CMultiEnchantResult there = new(true, new CNetData.CItemData { m_cPower = 8 }, 6);
        // The item broke on the way to 5, so the replay ends there, although 8 was the goal.
        Assert.Equal([4, 5], CUIEnchantResultMulti.Steps(4, 8, [broken]));
        // The second item reached 8, which adds 7 and 8. No item needs step 6, so it is left out.
        Assert.Equal([4, 5, 7, 8], CUIEnchantResultMulti.Steps(4, 8, [broken, there]));
    }

    [Theory]
    [InlineData("")]
    [InlineData("no base64")]
    [InlineData("bnVsbA==")] // contains null
    [InlineData("eyJFRF9Ob3RoaW5nIjp0cnVlfQ==")] // contains an unknown type
    public void DamagedChoicesBecomeTheUsualOnes(string stored)
    {
        var choices = new CDissolveConfigInfo();
        choices.SetDissolveConfigInfo([false, true, false, false, true], [true, true, false, false]);
        // Another object loads first, to show that loading doesn't overwrite the stored choices.
        new CDissolveConfigInfo().InitConfig();
        choices = new CDissolveConfigInfo();
        choices.InitConfig();
        Assert.True(choices.GetDissolveItemInfo(EDissolvePriority.ED_Material));
        Preferences.Current.Set("DissolveConfig_Items", stored);
        // This object still holds the earlier choices, so loading damaged data has to reset them
        // and not merely leave them alone.
        choices.InitConfig();
        Assert.Equal((true, false),
            (choices.GetDissolveItemInfo(EDissolvePriority.ED_Equip), choices.GetDissolveItemInfo(EDissolvePriority.ED_Material)));
    }
}
