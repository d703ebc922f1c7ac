/*
 * Checks what lies on the ground after creatures fall, who may pick it up, and whether the game's
 * tables agree about where things come from. Some tests play through messages as a client would;
 * others call Zone.Defeated or Zone.LayFinds many times, because finds depend on chance, and then
 * look through the zone's Drop entities. The last two tests only compare tables and gather faults.
 * Message fields have to be read in the order they were written, which the helpers at the end rely
 * on.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What creatures leave behind, and where else things come from.</summary>
public sealed class LootTests : WorldTests
{
    [Fact]
    public void ACreatureFallsAndLeavesThings()
    {
        // Set before World is first used, since this test needs the world named "first" with its
        // known numbers.
        _made = new TestWorld("first");
        using var player = new LocalWorldPlayer(World).Enter();
        uint creature = Approach(player);
        int health = 100;
        for (int blow = 0; health > 0; blow++)
        {
            // Takes turns between 1 and 2: blow 0 gives 1, blow 1 gives 2, blow 2 gives 1 again.
            Attack(player, (uint)(1 + blow % 2), creature);
            CNetMsg begun = player.Expect(Protocol.SC_ZONE_ACTOR_ATTACK_ACK, msg => Attacker(msg) == player.Uid);
            Assert.Equal(1f, Pace(begun));
            (int left, int damage) = Hit(player.Expect(Protocol.SC_ZONE_ACTOR_REACT_ACK, msg => Struck(msg) == creature));
            // The health left has to be the last known health less the damage told, starting at
            // 100: a blow of 30 must leave 70.
            Assert.Equal(health - damage, left);
            // Ends the test after twenty blows at the latest, as blows without damage would
            // otherwise keep the loop going forever.
            Assert.True(blow < 20);
            health = left;
        }
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK);
        // The elements of a tuple are evaluated from left to right, so the reads follow the order
        // of the fields in the message: the reason, then the two totals.
        Assert.Equal(((int)ExpMoneyAddType.ET_MONSTER_DEAD, 12L, 1012L), (totals.GetInt(), totals.GetLong(), totals.GetLong()));

        CNetData.CMapItemData sword = Drop(player, 10001);
        Assert.Equal(player.Uid, sword.m_nOwnerOID);
        player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(sword.m_nOID));
        CNetMsg taken = player.Expect(Protocol.SC_ITEM_PICKUP_ACK);
        Assert.Equal((sword.m_nOID, 0), (taken.GetUint(), taken.GetInt()));
        CNetData.CItemData mine = Added(player.Expect(Protocol.SC_ITEM_ADD_ACK));
        Assert.Equal(10001u, mine.m_item_index);

        player.Send(Protocol.CS_ITEM_EQUIP_REQ, msg =>
        {
            msg.Add((int)EItemEquipSlot.IES_WEAPON);
            // In the bag the sword goes by the uid from SC_ITEM_ADD_ACK, no longer by the m_nOID
            // it had on the ground.
            msg.Add(mine.m_item_uid);
        });
        Assert.Equal(0, Result(player.Expect(Protocol.SC_ITEM_EQUIP_ACK)));
        CNetData.CAbilityValueData ability = player.Expect(Protocol.SC_PLAYER_MY_ABILITY_ACK).Get<CNetData.CAbilityValueData>();
        // Me still has to hold the ability from before the sword was put on, or the difference of
        // 4 would vanish.
        Assert.Equal(player.Me.m_Ability.m_nAttack_Power + 4, ability.m_nAttack_Power);
        // the body of the beaten creature
        player.Expect(Protocol.SC_ZONE_OBJ_REMOVE_ACK, msg => msg.GetInt() > 0 && msg.GetUint() == creature);
        // the creature that takes its place
        player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK,
            msg => LocalWorldPlayer.Objects(msg).Exists(thing => thing is CNetData.CMonsterData && thing.m_nOID != creature));
    }

    [Fact]
    public void CreaturesLeaveGearOnlyForWhoeverHasSouls()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        Monster dumpling = hero.Zone.Entities.OfType<Monster>().First(static monster => monster.Row == Known.MudDumpling);
        // The order matters, because drops from the first call stay on the ground for the second.
        // With one soul first, the earring would still be lying there when the call without souls
        // looks for it.
        Assert.Equal((false, true), (FindsGear(souls: 0), FindsGear(souls: 1)));

        bool FindsGear(int souls)
        {
            // Gear is a matter of chance, so a single defeat proves nothing; 500 make it very
            // unlikely that an earring which may fall doesn't. The same dumpling can serve each
            // time, as Defeated is called directly.
            for (int creature = 0; creature < 500; creature++)
            {
                // Set again for each defeat, so that all 500 start with the same number of souls
                // whatever a defeat does to them.
                hero.Character.Coins[EPropertType.NORMAL_SOUL] = souls;
                hero.Zone.Defeated(dumpling, hero);
            }
            return hero.Zone.Entities.OfType<Drop>().Any(static drop => drop.Goods.Index == Known.FishboneEarring);
        }
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 1)] // otherwise the ground would be full after an hour
    public void WhatAFullBagLeavesLiesInOneHeap(bool isFull, int heaps)
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        // The size is set from what the hero already carries: equal to the count leaves no free
        // place, one more leaves exactly one.
        hero.Character.BagSize = (byte)(hero.Character.Bag.Count + (isFull ? 0 : 1));
        for (int creature = 0; creature < 3; creature++)
        {
            hero.Zone.LayFinds(Known.MudDumpling, hero.Position, hero, withGear: false);
        }
        int[] clay = [.. hero.Zone.Entities.OfType<Drop>()
            .Where(static drop => drop.Goods.Index == Known.RiverClay)
            .Select(static drop => drop.Goods.Count)];
        // The sum is 3 in both cases: three heaps of one while there is room, one heap of three
        // when the bag is full. Merging must not lose anything.
        Assert.Equal((heaps, 3), (clay.Length, clay.Sum()));
    }

    /// <summary>Creatures dropped the same equipment that the next quests gave as a reward.</summary>
    [Fact]
    public void GearThatAQuestPaysSoonIsntFoundBefore()
    {
        const uint MarshBoots = Known.MarshInsoles;
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run("level"); // the map of these creatures is reached at level 2
        // The call without a quest comes first, since boots found by the second call would stay on
        // the ground and a finished quest stays with the character.
        Assert.Equal((false, true), (FindsBoots(), FindsBoots(Known.BarleyCounts)));

        // Without arguments no quest is added, so the first call tests the character as it is.
        // Each quest passed in is added as done before the 200 tries.
        bool FindsBoots(params uint[] done)
        {
            player.Hero.Character.Quests.AddRange(done.Select(static quest => new Quest { Index = quest, State = EQuestState.QS_DONE }));
            for (int creature = 0; creature < 200; creature++)
            {
                player.Hero.Zone.LayFinds(Known.LanternStag, player.Hero.Position, player.Hero);
            }
            return player.Hero.Zone.Entities.OfType<Drop>().Any(static drop => drop.Goods.Index == MarshBoots);
        }
    }

    /// <summary>Soul stones don't stack, and players can't carry a hundred potions, so heaps have to stay small enough.</summary>
    [Fact]
    public void EachHeapCanBePickedUpAndNothingOfItIsLost()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Hero hero = player.Hero;
        hero.Character.Bag.Clear();
        // A bag without places counts as full, which makes the finds gather in heaps instead of
        // lying one by one.
        hero.Character.BagSize = 0;
        for (int creature = 0; creature < 1000; creature++)
        {
            hero.Zone.LayFinds(Known.BellowsFrog, hero.Position, hero, withGear: false);
        }
        // One place is given back only after everything lies on the ground, so that MayCarry below
        // asks whether a whole heap fits into an otherwise empty bag.
        hero.Character.BagSize = 1;
        ILookup<uint, Goods> heaps = hero.Zone.Entities.OfType<Drop>()
            .Select(static drop => drop.Goods)
            .ToLookup(static goods => goods.Index);
        // Each of the 1000 creatures leaves two clay, and all 2000 must still be there, however
        // they are spread over heaps.
        Assert.Equal(2000, heaps[Known.RiverClay].Sum(static goods => goods.Count));
        // Rubies must not all end up in one heap, since a heap that can't be carried could never
        // be picked up.
        Assert.True(heaps[Known.SandRuby].Count() > 1);
        Assert.All(heaps[Known.RedDraught],
            goods => Assert.True(hero.Bag.MayCarry(World.World.Data!.Items[Known.RedDraught], goods.Count)));
    }

    [Fact]
    public void WhoLeavesNothingStillTeaches()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        Zone zone = player.Hero.Zone;
        zone.Call(Known.UncleBelow, player.Hero.Position);
        // Single also makes sure that Call has put exactly one such creature into the zone.
        zone.Defeated(zone.Entities.OfType<Monster>().Single(static monster => monster.Row == Known.UncleBelow), player.Hero);
        CNetMsg totals = player.Expect(Protocol.SC_PLAYER_MY_EXP_INFO_ACK);
        // The second total only has to be above zero, as something is learned, while the third
        // stays at 1000 because nothing was left behind.
        Assert.Equal(((int)ExpMoneyAddType.ET_MONSTER_DEAD, true, 1000L), (totals.GetInt(), totals.GetLong() > 0, totals.GetLong()));
    }

    [Fact]
    public void AFoundRuneIsKeptAsARune()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        World.Answers.Run($"drop {Known.RuneOfSparks}");
        uint rune = Drop(player, Known.RuneOfSparks).m_nOID;
        player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(rune));
        // Messages that list no runes are passed over; the count is then read again from the
        // message that Expect returns.
        CNetMsg held = player.Expect(Protocol.SC_RUNE_ADD_ACK, static msg => msg.GetInt() > 0);
        Assert.Equal((1, Known.RuneOfSparks, 1), (held.GetInt(), held.GetUint(), held.GetInt()));
    }

    [Fact]
    public void FindsAreTakenApartWhileThereIsTime()
    {
        using var player = new LocalWorldPlayer(World).Enter();
        var asked = new Quest { Index = 1200007, State = EQuestState.QS_ING }; // a quest for salvaging
        player.Hero.Character.Quests.Add(asked);
        Assert.Equal(Known.RiverClay, Find(Known.SandRuby, time: true));
        Assert.Equal(EQuestState.QS_COMPLETE, asked.State);
        // The time from the first chisel is used up here, so the second one starts from nothing
        // and the remaining time again lies within 3590 to 3600.
        player.Hero.Character.Dissolving.Left = 0;
        player.Hero.Bag.TakeFree(Known.RiverClay, 1);
        Assert.Equal(Known.RiverClay, Find(Known.FerrySword, time: true));
        // The clock jumps by a day, yet the last call uses no new chisel and must still find
        // almost the full 3600. With the option off, the sword then comes into the bag unchanged.
        ServerClock.Set(ServerClock.Now + (24 * 3600)); // only time in the world counts
        Assert.Equal(Known.FerrySword, Find(Known.FerrySword, time: false));

        // Drops the thing, picks it up under the wanted option and returns the index of what
        // arrives in the bag. With time set, a chisel is used first to gain time.
        uint Find(uint thing, bool time)
        {
            if (time)
            {
                World.Answers.Run("give 20045");
                CNetData.CItemData chisel = Added(player.Expect(Protocol.SC_ITEM_ADD_ACK));
                player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
                {
                    msg.Add(chisel.m_item_uid);
                    msg.Add(1);
                });
                Assert.Equal(0, player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt());
            }
            var option = new CNetData.CAutoDissolveOption();
            option.SetOptionValue(time, false, true, false, true, false, false);
            player.Send(Protocol.CS_AUTO_DISSOLVE_OPTION_CHANGE_REQ, option.Add);
            // Waits for the answer whose switch matches the request, so an earlier answer with the
            // other setting isn't taken for it. The test reads a new CNetMsg, which leaves the
            // message itself unread for the next line.
            CNetMsg answer = player.Expect(Protocol.SC_AUTO_DISSOLVE_OPTION_ACK,
                msg => new CNetMsg(msg).Get<CNetData.CAutoDissolveOption>().m_bAutoOn == time);
            var told = answer.Get<CNetData.CAutoDissolveOption>();
            Assert.InRange(told.RemainTime, 3590, 3600);
            player.Seen.Clear();
            World.Answers.Run($"drop {thing}");
            CNetData.CMapItemData found = Drop(player, thing);
            Character character = player.Hero.Character;
            (byte places, long gold) = (character.BagSize, character.Gold);
            // The bag is made exactly full for the first try, which has to fail without payment.
            // The old size is restored afterwards, and the second try on the same object shows
            // that it was still lying there.
            character.BagSize = (byte)character.Bag.Count;
            player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(found.m_nOID));
            player.Expect(Protocol.SC_ITEM_PICKUP_ACK);
            Assert.Equal(gold, character.Gold); // nothing is paid for items that stay on the ground
            character.BagSize = places;
            player.Send(Protocol.CS_ITEM_PICKUP_REQ, msg => msg.Add(found.m_nOID));
            return Added(player.Expect(Protocol.SC_ITEM_ADD_ACK)).m_item_index;
        }
    }

    /// <summary>From some sources, only one of the seven classes could get a weapon.</summary>
    [Fact]
    public void WhereOneClassGetsAWeaponAllDo()
    {
        // Weapons are grouped by source and grade, and each group has to serve all seven classes.
        // Two weapons for the same class count once, and a source without weapons forms no group
        // and so passes.
        GameData data = World.World.Data!;
        IEnumerable<(string Source, uint Thing)> all =
        [
            .. data.Drops.SelectMany(static left => left.Value.Things, static (left, goods) => ($"creature {left.Key}", goods.Index)),
            .. data.Recipes.Keys.Select(static recipe => ("recipes", recipe.Thing)),
            .. data.WheelRewards.SelectMany(static tier => tier,
                static (tier, reward) => ($"wheel {tier.Key}", (uint)reward.Reward_Item_index)),
        ];
        // Things that are missing from the items or aren't weapons become null here and are
        // dropped by the next step.
        var faults = all.Select(entry => (entry.Source, Weapon: data.Items.GetValueOrDefault(entry.Thing) as CGameTable.SItemDataWeapon))
            .Where(static entry => entry.Weapon != null)
            .GroupBy(static entry => (entry.Source, entry.Weapon!.Grade), static entry => entry.Weapon!.UseClass)
            .Where(static classes => classes.Distinct().Count() < 7)
            .Select(static classes => classes.Key);
        Assert.Empty(faults);
    }

    /// <summary>The sources that the game names for an item have to be right: on the map of the world, in the list of dungeons, and for recipes.</summary>
    [Fact]
    public void ThingsComeFromWhereTheyAreSaidToComeFrom()
    {
        // Has to come first, as the checks below read the static tables of CGameTable.
        TestWorld.LoadTables();
        GameData data = World.World.Data!;
        List<string> faults = [];
        // Checks both directions for a region: what it lists must really be there, and whatever
        // its creatures leave must name them as a source in ItemGetLink.
        foreach (CGameTable.SWorldMapData region in CGameTable.WorldMapData.GetKeyList().Select(CGameTable.WorldMapData.GetValue))
        {
            faults.AddRange(region.MonsterIndexList.Except(Herds(region.MapID)).Select(monster => $"{region.Name}: no creature {monster}"));
            faults.AddRange(region.DropItemList.Where(thing => !IsLeft(region.MapID, thing))
                .Select(thing => $"{region.Name}: nobody leaves {thing}"));
            faults.AddRange(region.MonsterIndexList
                .SelectMany(monster => data.Drops[monster].Things, static (monster, goods) => (Monster: monster, Thing: goods.Index))
                .Where(static left => !IsNamed(left.Thing, link => link.Drop_Monster == left.Monster))
                .Select(static left => $"{left.Thing} doesn't name creature {left.Monster}"));
        }
        foreach (uint map in CGameTable.MapData.GetKeyList())
        {
            // For plants the link must name the map as well as the plant, as the same plant can
            // stand on several maps.
            faults.AddRange(Plants(map)
                .SelectMany(plant => data.Drops[plant].Things, static (plant, goods) => (Plant: plant, Thing: goods.Index))
                .Where(picked => !IsNamed(picked.Thing, link => link.Drop_Monster == picked.Plant && link.Batch_Map_ID == map))
                .Select(picked => $"{picked.Thing} doesn't say that it's picked on map {map}"));
        }
        // all other dungeons give a reward at their end
        var open = CGameTable.MapDataDungeonUI.DicContainer.Values.Where(row => !data.Dungeons.ContainsKey(row.Index));
        foreach (CGameTable.SMapDataDungeonUI row in open)
        {
            // A dungeon without a list counts as having an empty one.
            faults.AddRange((row.Drop_Item_List ?? [])
                .Where(thing => !IsLeft(row.Index, thing))
                .Select(thing => $"dungeon {row.Index}: nobody leaves {thing}"));
        }
        faults.AddRange(data.StoreGoods
            .SelectMany(static counter => counter.Value, static (counter, goods) => (Counter: (int)counter.Key, Thing: goods.Item_Id))
            .Where(static sold => !IsNamed(sold.Thing, link => link.Shop_NPC_Store_ID == sold.Counter))
            .Select(static sold => $"{sold.Thing} doesn't name counter {sold.Counter}"));
        // Box contents that have no entry in ItemData are skipped, since only known items can name
        // their source.
        faults.AddRange(InBoxes()
            .Where(static held => CGameTable.ItemData.IsKey(held.Thing) && !IsNamed(held.Thing, link => link.Box_ItemID == held.Box))
            .Select(static held => $"{held.Thing} doesn't name box {held.Box}"));
        // Now the other way round: each source that an item names has to be true.
        foreach (CGameTable.SItemGetLink link in CGameTable.ItemGetLink.GetKeyList()
            .SelectMany(static thing => CGameTable.ItemGetLink.GetValue(thing)!))
        {
            // The first kind of source that is set decides: creature, then counter, then box, then
            // salvaging. A link that names none of them ends with Dissolve_Check false and is
            // reported as a fault.
            bool holds = link.Drop_Monster != 0 ? IsFromCreature(link)
                : link.Shop_Check ? data.StoreGoods[(uint)link.Shop_NPC_Store_ID].Exists(goods => goods.Item_Id == link.Item_Id)
                : link.Box_Check ? InBoxes().Contains(((uint)link.Box_ItemID, link.Item_Id))
                : link.Dissolve_Check && IsSalvaged(link);
            if (!holds)
            {
                faults.Add($"{link.Item_Id} isn't from creature {link.Drop_Monster}, counter {link.Shop_NPC_Store_ID}, "
                    + $"box {link.Box_ItemID} or salvaged {link.Dissolve_ITEM_ID}");
            }
        }
        // Faults are gathered instead of failing at the first, so one run shows everything that
        // has to be corrected in the tables.
        Assert.True(faults.Count == 0, $"Regions name it in WorldMapList.txt, things in ItemGetLink.txt:\n{string.Join('\n', faults)}");

        // Joins boxes with fixed contents and boxes that offer a choice; for the latter, each row
        // of the chosen group counts as content.
        IEnumerable<(uint Box, uint Thing)> InBoxes() =>
            data.Boxes.SelectMany(static box => box.Value.Things, static (box, goods) => (box.Key, goods.Index))
                .Concat(data.Choices.SelectMany(choice => data.ChoiceGroups.Where(row => row.GroupID == choice.BasicGroupID),
                    static (choice, row) => (choice.ItemIndex, row.ItemIndex)));
        // An item without any links gives null, which compares as not true, so it counts as not
        // named.
        static bool IsNamed(uint thing, Predicate<CGameTable.SItemGetLink> source) =>
            CGameTable.ItemGetLink.GetValue(thing)?.Exists(source) == true;
        IEnumerable<uint> Herds(uint map) => data.Field(map)?.Herds.Select(static herd => herd.Row) ?? [];
        // Only objects that have an entry in Drops count as plants, so looking up their things
        // can't miss. Distinct keeps a plant that stands in many spots from being reported
        // repeatedly.
        IEnumerable<uint> Plants(uint map) =>
            data.Field(map)?.Objects.Select(static thing => thing.Row).Where(data.Drops.ContainsKey).Distinct() ?? [];
        bool IsLeft(uint map, uint thing) => Herds(map).Any(monster => Leaves(monster, thing));
        bool Leaves(uint monster, uint thing) => data.Drops[monster].Things.Any(goods => goods.Index == thing);
        // The creature or plant must stand on the named map, leave the item and have the level
        // that the link states. The map is checked first, so the lookups after it run only for
        // what is found there.
        bool IsFromCreature(CGameTable.SItemGetLink link) =>
            Herds(link.Batch_Map_ID).Concat(Plants(link.Batch_Map_ID)).Contains(link.Drop_Monster)
                && Leaves(link.Drop_Monster, link.Item_Id)
                && LevelOf(link) == link.Level_Check;
        bool IsSalvaged(CGameTable.SItemGetLink link) =>
            MakeRequests.Yield(data.Items[link.Dissolve_ITEM_ID].Grade, 1).Any(goods => goods.Index == link.Item_Id);
        // A level above zero on the herd replaces the creature's own. If the herd has level 0, or
        // none is found on the map, the level from Monsters counts.
        int LevelOf(CGameTable.SItemGetLink link) =>
            data.Field(link.Batch_Map_ID)?.Herds.Find(herd => herd.Row == link.Drop_Monster) is { Level: > 0 } stronger
                ? stronger.Level
                : data.Monsters[link.Drop_Monster].Level;
    }

    /// <summary>
    /// Waits for a list of objects that holds the item and returns its entry. Found runs twice on
    /// the chosen message, once to select it and once to take the entry, so it reads from a new
    /// CNetMsg each time.
    /// </summary>
    private CNetData.CMapItemData Drop(LocalWorldPlayer player, uint item)
    {
        CNetData.CMapItemData? Found(CNetMsg msg) =>
            LocalWorldPlayer.Objects(new CNetMsg(msg)).OfType<CNetData.CMapItemData>().FirstOrDefault(drop => drop.m_nItemIndex == item);
        return Found(player.Expect(Protocol.SC_ZONE_OBJECT_LIST_ACK, msg => Found(msg) != null))!;
    }

    /// <summary>
    /// The item comes after an int and a long, which have to be read first to reach it.
    /// </summary>
    private static CNetData.CItemData Added(CNetMsg msg)
    {
        msg.GetInt();
        msg.GetLong();
        return msg.Get<CNetData.CItemData>();
    }

    /// <summary>
    /// Reads past the thirty bytes that stand before the pace.
    /// </summary>
    private static float Pace(CNetMsg msg)
    {
        msg.Get(new byte[30]);
        return msg.GetFloat();
    }
}
