/*
 * Compares what the client's windows and the game's tables promise with what the server does. Some
 * tests ask the client's own filters in CUIInven what they would offer, send the matching request
 * for a prepared item, and compare the outcome; others only look for contradictions between
 * tables. Put supplies items and Ask sends requests, both for the hero that HeroTests provides, so
 * loops clear the bag between trials. Mismatches are gathered in a list, or an id stands on both
 * sides of an assertion, so that a failure names the item.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>All prices and offers in the windows have to be what the server takes and gives.</summary>
public sealed class PromiseTests : HeroTests
{
    /// <summary>
    /// Enough money that no request fails for lack of it; a refusal has to say something about the
    /// offer itself.
    /// </summary>
    public PromiseTests() : base("smith") => (_hero.Character.Gold, _hero.Account.Diamonds) = (1_000_000_000, 1_000_000);

    [Fact]
    public void ScrollsWorkWhereTheyAreOfferedForTheGoldThatIsShown()
    {
        CGameTable.SItemData[] items = [.. _hero.Zone.Data.Items.Values];
        uint[] scrolls = [.. items.OfType<CGameTable.SItemDataConsumption>().Where(CUIInven.ShowCheckEnchantScroll)
            .Where(static row => row.ItemSubType is not (EItemSubType.ICT_ENCHANTSCROLL_SOUL or EItemSubType.ICT_ENCHANTSCROLL_SPIRIT))
            .Select(static row => row.Index)];
        // One item stands for each pair of type and enchantment groups, because more of them would
        // only repeat the same trials.
        uint[] gear = [.. items.Where(static row => row.Enchant_Check)
            .DistinctBy(static row => (row.Item_Type, EnchantRules.Groups(row)))
            .Select(static row => row.Index)];
        List<string> wrong = [];
        int worked = 0;
        var trials = from thing in gear from scroll in scrolls from level in Enumerable.Range(0, 13) select (thing, scroll, level);
        foreach ((uint index, uint scroll, int level) in trials)
        {
            Belonging thing = Put(index, 1, level), paper = Put(scroll, 1);
            EItemSubType kind = _hero.Zone.Data.Items[scroll].ItemSubType;
            (uint up, uint down, _) = EnchantRules.Groups(CGameTable.ItemData.GetValue(index));
            // Null means that the window doesn't offer the scroll or that the table has no price.
            // As taken is null after a refusal, the comparison below demands that a scroll works
            // exactly where it is offered.
            int? shown = null;
            if (CUIInven.CanBeEnchanted(EEnchantType.ET_Equipment, kind, 1, thing.Entry()))
            {
                bool lowers = EnchantRules.IsMinus(kind);
                // A raising scroll costs what the row of the next level says, a lowering one what
                // the row of the present level says. For an item at +4 these are rows 5 and 4.
                shown = (lowers ? CGameTable.ItemEnchant.GetValue(down, level) : CGameTable.ItemEnchant.GetValue(up, level + 1))?.Gold;
            }
            long before = _hero.Character.Gold;
            CNetMsg answer = Ask(Protocol.CS_ITEM_ENCHANT_REQ, msg => Array.ForEach([thing.Uid, paper.Uid], msg.Add));
            // The first number of the answer isn't needed; the second one is the result.
            answer.GetInt();
            int? taken = answer.GetInt() == 0 ? (int)(before - _hero.Character.Gold) : null;
            worked += taken == null ? 0 : 1;
            if (taken != shown)
            {
                wrong.Add($"{index} +{level} with {scroll}: shown {shown}, taken {taken}");
            }
            _hero.Character.Bag.Clear();
        }
        Assert.Empty(wrong);
        // If the server refused everything and the window offered nothing, null would equal null
        // each time and the list would stay empty.
        Assert.NotEqual(0, worked);
    }

    /// <summary>Players crafted a weapon for 5,000 gold, and got the same one from a main quest soon after.</summary>
    [Fact]
    public void NobodyPaysForGearThatAMainQuestGivesLater()
    {
        GameData data = _hero.Zone.Data;
        // the first weapon comes before any shop can be used
        IEnumerable<uint> presents = data.Quests.Values.Where(static quest => quest.QuestType == EQuestType.QT_MAIN && quest.Level_Min > 1)
            .SelectMany(static quest => quest.RewardItem ?? []).Select(static item => item.ItemIndex).Where(CGameUtility.IsEquipment);
        // Levels aren't compared here: a recipe or counter that has the same item fails the test
        // even if it only opens long after the quest.
        Assert.Empty(presents.Intersect([.. data.Recipes.Keys.Select(static recipe => recipe.Thing),
            .. data.StoreGoods.Values.SelectMany(static counter => counter).Select(static goods => goods.Item_Id)]));
    }

    /// <summary>Players paid for the Raft, and missed another event that began a minute later.</summary>
    [Fact]
    public void WhoeverPaysForTheRaftIsBackBeforeABossComes()
    {
        GameData data = _hero.Zone.Data;
        // The time in seconds until a player who enters at the last moment is back. It is compared
        // with the boss's minute, so it counts from the full hour: if it were 1500, a boss at
        // minute 20 would give 1200 and fail, and one at minute 25 would pass. A boss at the full
        // hour gives 0 and fails too.
        int back = RaftRequests.OpenFor
            + data.Dungeons.Values.Single(row => data.Maps[row.Index].MapType == EMapType.MT_COLOSSEUM_DUNGEON).Dungeon_PlayTime;
        Assert.All([_world.World.Get<WorldBoss>().When, _world.World.Get<CrossWorldBoss>().When],
            boss => Assert.InRange(GameTimer.ServerTimeToDateTime(boss.Next).Minute * 60, back, 3600));
    }

    /// <summary>An effect that was paid for ended with the next fall.</summary>
    [Fact]
    public void EffectsThatArePaidForOutlastAFallAndSigningOut()
    {
        GameData data = _hero.Zone.Data;
        uint[] paid = [.. data.GiftRewards.Values.Select(static row => row.Reward_Buff), .. data.LampEffects,
            .. data.Items.Values.OfType<CGameTable.SItemDataConsumptionBuff>().Select(static food => food.Buff_Id)];
        // Dead_Delete has to be off for the fall, and Effect_AutoDel has to keep the effect over a
        // new login. A 0 marks a row without an effect and is skipped.
        Assert.All(paid.Where(static effect => effect != 0), effect =>
            Assert.Equal((effect, false, EBuffDelType.BD_RELOGIN_KEEP),
                (effect, data.Buffs[effect].Dead_Delete, data.Buffs[effect].Effect_AutoDel)));
    }

    /// <summary>A second bowl of soup was used up without extending the effect.</summary>
    [Fact]
    public void ASecondBowlMakesSoupLastTwiceAsLong()
    {
        Belonging bowls = Put(Known.FerrySoup, 2);
        for (int bowl = 0; bowl < 2; bowl++)
        {
            Assert.Equal(0, Ask(Protocol.CS_ITEM_USE_REQ, msg =>
            {
                msg.Add(bowls.Uid);
                msg.Add(1);
            }).GetInt());
            _world.World.Pass(2); // the item's cooldown
        }
        // Two bowls of 600,000 milliseconds make 1,200,000, and the lower bound leaves ten seconds
        // for the time that passes after each bowl. Single also demands that the second bowl
        // extends the running effect instead of adding another.
        Assert.InRange(_hero.Effects.Running.Single(static effect => effect.Buff == Known.WarmBelly).Milliseconds, 1_190_000, 1_200_000);
    }

    /// <summary>Shops sold items to players who couldn't use them yet because of their level.</summary>
    [Fact]
    public void CountersSellNothingBeforeItsWindowIsInTheMenu()
    {
        (CGameTable.SNpcStoreItem Goods, int Opens)[] goods = [.. _hero.Zone.Data.StoreGoods.Values.SelectMany(static counter => counter)
            .Where(static row => row.Open_GuildLvLimit == 0 && row.Money_Type != EPropertType.GUILD_COIN)
            .Select(row => (row, Opens(_hero.Zone.Data.Items.GetValueOrDefault(row.Item_Id))))];
        // If no item had to wait for its window, the check below would hold for all goods and
        // prove nothing.
        Assert.Contains(goods, static row => row.Opens > 0);
        Assert.All(goods, static row =>
            Assert.Equal((row.Goods.Store_Item_ID, true), (row.Goods.Store_Item_ID, row.Goods.Open_PlayerLvLimit >= row.Opens)));

        // Gives the level at which the window for an item appears in the menu, or 0 if it needs
        // none of these windows or isn't in the table. The first matching arm wins, so the
        // subtypes have to stay above the general check for scrolls.
        static int Opens(CGameTable.SItemData? thing) => thing?.ItemSubType switch
        {
            EItemSubType.ICT_Talent => MenuEntries.FirstLevel(UI_UID.Talent),
            EItemSubType.ICT_ENCHANTSCROLL_SOULSTONE or EItemSubType.ICT_RENEWALSCROLL_SOULSTONE =>
                MenuEntries.FirstLevel(UI_UID.SoulStone),
            EItemSubType.ICT_ENCHANT_SLOT_CRAFT => MenuEntries.FirstLevel(UI_UID.SlotCraft),
            _ when thing is { Item_Type: EItemType.IT_RUNE } => MenuEntries.FirstLevel(UI_UID.RuneWindow),
            _ when thing is CGameTable.SItemDataConsumption scroll && CUIInven.ShowCheckEnchantScroll(scroll) =>
                MenuEntries.FirstLevel(UI_UID.Enchant),
            _ => 0,
        };
    }

    [Fact]
    public void RecipesTakeAndGiveWhatTheyShow()
    {
        const int Pieces = 2;
        foreach (CGameTable.SItemMake recipe in _hero.Zone.Data.Recipes.Values.OfType<CGameTable.SItemMake>())
        {
            _hero.Character.Bag.Clear();
            _hero.Character.Made.Clear(); // limited things have several recipes
            // Takes the first of seven classes that may use the recipe. First throws if there is
            // none, so a recipe for nobody fails the test.
            _hero.Character.Class = (byte)Enumerable.Range((int)EPlayerClass.PC_WARRIOR, 7)
                .First(trade => CGameUtility.IsUseClass((EPlayerClass)trade, recipe.Use_Class));
            // Only the first alternative for each place is tried.
            CGameTable.CItemMakeMaterialSubData[] ways = [.. recipe.MaterialDatas.Select(static place => place.SubDatas[0])];
            // items that don't stack are chosen one by one
            int pieces = Array.Exists(ways, way => _hero.Zone.Data.Items[way.ItemID].m_Stack_Count == 1) ? 1 : Pieces;
            // The bag gets exactly what the recipe asks for, so anything left over later is a
            // product, a bonus or a mistake.
            Belonging[] materials = [.. ways.Select(way => Put(way.ItemID, way.ItemCount * pieces, way.Enchant_Value))];
            long before = _hero.Purse[recipe.Money_Type];
            CNetMsg answer = Ask(Protocol.CS_ITEM_MAKE_REQ, msg =>
            {
                msg.Add(recipe.Item_Id);
                Array.ForEach([recipe.Result_Enchant_Value, pieces, materials.Length], msg.Add);
                foreach ((int place, Belonging material) in materials.Index())
                {
                    msg.Add(place);
                    msg.Add(material.Index);
                    msg.Add(material.Uid);
                }
            });
            Assert.Equal((recipe.Item_Id, 0), (recipe.Item_Id, answer.GetInt()));
            CNetData.CItemMakeResult told = answer.Get<CNetData.CItemMakeResult>();
            int made = told.SuccessCount + told.GreatSuccessCount;
            // Failed pieces count and cost like the others: if one of two is made and one fails,
            // the price of both has to be gone.
            Assert.Equal((recipe.Item_Id, pieces, (long)recipe.Money_Value * pieces),
                (recipe.Item_Id, made + told.FailCount, before - _hero.Purse[recipe.Money_Type]));
            // Separates finished pieces from the rest. The materials have to be used up, so the
            // rest may only be the bonus. A lookup gives an empty sequence for a missing key, and
            // its sum is 0.
            ILookup<bool, int> left = _hero.Character.Bag.ToLookup(
                thing => thing.Index == recipe.Item_Id && thing.Enchant == recipe.Result_Enchant_Value, static thing => thing.Count);
            Assert.Equal((recipe.Item_Id, made, told.BonusCount), (recipe.Item_Id, left[true].Sum(), left[false].Sum()));
        }
    }

    /// <summary>
    /// Everything that the bag offers to shops, the storage or a market has to be accepted there. Runes have to be removed first,
    /// and players are told.
    /// </summary>
    [Fact]
    public void WhatTheBagOffersIsTaken()
    {
        // These ids open the requests to the two counters and the storage. Each place below has a
        // request, the numbers before and after the item's Uid in it, and the client's filter that
        // decides whether the bag offers the item there.
        const uint Turnip = 161, Sesame = 162, Saem = 424;
        const int Price = 10;
        _hero.Purse.Add(EPropertType.HONOR_COIN, 1000);
        (int Request, uint[] Before, int[] After, Predicate<CNetData.CItemData> Offers)[] places =
        [
            (Protocol.CS_NPC_SHOP_SELL_LIST_REQ, [Turnip, 1], [1],
                static item => CUIInven.SetShopInventoryFilter(ENpcShopType.NST_SELL, item)),
            (Protocol.CS_NPC_SHOP_SELL_LIST_REQ, [Sesame, 1], [1],
                static item => CUIInven.SetShopInventoryFilter(ENpcShopType.NST_REDGEM, item)),
            (Protocol.CS_WAREHOUSE_DEPOSIT_REQ, [Saem, 1], [1], static item => CUIInven.IsUsable(UI_UID.Storage, item)),
            (Protocol.CS_AUCTION_REGISTER_REQ, [], [1, Price], static item => IsOffered(0, item)),
            (Protocol.CS_WORLDAUCTION_REGISTER_REQ, [], [1, Price], static item => IsOffered(1, item)),
        ];
        (int Enchant, byte Soul, uint Rune)[] states = [(0, 0, 0), (4, 0, 0), (0, 1, 0),
            (0, 0, Known.RuneOfTheStillPool), (4, 0, Known.RuneOfTheStillPool)];
        // One item is enough for each combination of these columns. If a filter or the server
        // begins to look at another column, it belongs in this key, or its cases may go untested.
        IEnumerable<CGameTable.SItemData> kinds = _hero.Zone.Data.Items.Values.Where(static row => row.Item_Type != EItemType.IT_RUNE)
            .DistinctBy(static row =>
                (row.Item_Type, row.Sell_Check, row.Sell_Moeny_Type, row.Auction_Check, row.World_Auction_Check, row.Warehouse_Check));
        List<string> wrong = [];
        int taken = 0;
        // Only equipment is tried in all states; other items are tried in the plain one, which
        // equals default.
        foreach ((CGameTable.SItemData row, var state, var place) in from row in kinds
            from state in states
            where row is CGameTable.SItemDataEquip || state == default
            from place in places
            select (row, state, place))
        {
            _hero.Character.Bag.Clear();
            _hero.Account.Shelves.Clear();
            _world.World.Accounts.Offers.Clear();
            Belonging thing = Put(row.Index, 1, state.Enchant);
            (thing.Soul, thing.Runes[0]) = (state.Soul, state.Rune);
            // Only one direction is tested: what the server would take although the bag doesn't
            // offer it stays open. The entry is made after soul and rune are set, so the filter
            // sees them.
            if (!place.Offers(thing.Entry()))
            {
                continue;
            }
            var result = (Protocol.ErrorCode)Ask(place.Request, msg =>
            {
                Array.ForEach(place.Before, msg.Add);
                msg.Add(thing.Uid);
                Array.ForEach(place.After, msg.Add);
            }).GetInt();
            taken += result == 0 ? 1 : 0;
            // An item with a rune may be offered, but has to be refused with the error that tells
            // players about the rune. All others have to be accepted.
            if (result != (state.Rune == 0 ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_UNEQUIP_RUNE))
            {
                wrong.Add($"{place.Request} {row.Index} {state}: {result}");
            }
        }
        Assert.Empty(wrong);
        // Filters that offered nothing would also leave the list empty, so at least 50 requests
        // must have succeeded.
        Assert.InRange(taken, 50, int.MaxValue);

        // IsUsable has no parameter for the market and is given it through the shared AuctionType,
        // which therefore has to be set before each call.
        static bool IsOffered(int market, CNetData.CItemData item)
        {
            CNetData.s_Instance.AuctionType = market;
            return CUIInven.IsUsable(UI_UID.Auction, item);
        }
    }

    /// <summary>
    /// Adds the item straight to the bag, without Bag.Give, so a test gets exactly this count and
    /// enchantment in one entry. The bag holds the returned object itself, so later changes to it
    /// count.
    /// </summary>
    private Belonging Put(uint index, int count, int enchant = 0)
    {
        var thing = new Belonging { Uid = _world.World.Accounts.NextThing(), Index = index, Count = count, Enchant = enchant };
        _hero.Character.Bag.Add(thing);
        return thing;
    }

    /// <summary>
    /// Relies on the answer's number being one above the request's. A request for which that isn't
    /// so can't be sent through here.
    /// </summary>
    private CNetMsg Ask(int request, Action<CNetMsg> fill)
    {
        _player.Send(request, fill);
        return _player.Expect(request + 1);
    }

    [Fact]
    public void GradesAreDrawnAsOftenAsThePageOfChancesSays()
    {
        const int Draws = 20_000;
        // The fixed seed repeats the same draws in each run, so the result doesn't change by
        // chance.
        var luck = new Random(1);
        int[] drawn = [.. Enumerable.Range(0, Draws).Select(_ => Odds.CardEffects.Draw(luck, static _ => true))];
        // Shares are percentages: 5,000 of the 20,000 draws are 25.0, which passes for a share
        // between 24 and 26.
        Assert.All(Odds.CardEffects.Shares, (share, grade) => Assert.Equal(share, 100.0 * drawn.Count(one => one == grade) / Draws, 1.0));
        // The filter says which grades may be drawn. If only 3 is allowed, it has to come each
        // time, whatever its share is.
        Assert.All(Enumerable.Range(0, 100), _ => Assert.Equal(3, Odds.CardEffects.Draw(luck, static grade => grade == 3)));
    }
}
