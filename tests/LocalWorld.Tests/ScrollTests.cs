/*
 * Plays a smith who sends enchanting, upgrading and restoring requests, and checks what they
 * consume, break or keep. Each test puts exactly the gold and belongings it needs into the hero's
 * bag, sends the request through the player and then reads the character's state directly.
 * Belongings are told apart by the Uid the test gave them, so a missing Uid means that the thing
 * is gone. Outcomes depend on luck, so the tests repeat their requests or work out the expected
 * cost from what really happened.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What scrolls may cost somebody.</summary>
public sealed class ScrollTests : IDisposable
{
    private const int Tries = 20;

    private readonly TestWorld _world = new("smith");
    private readonly LocalWorldPlayer _player;

    public ScrollTests() => _player = new LocalWorldPlayer(_world).Enter();

    private Hero Hero => _player.Hero;
    private GameData Data => Hero.Zone.Data;

    /// <summary>
    /// The player was built on the world and so goes first. xUnit makes a new instance for each
    /// test, so no test sees the bag or the gold of another.
    /// </summary>
    public void Dispose()
    {
        _player.Dispose();
        _world.Dispose();
    }

    /// <summary>Every scroll is read on every kind of gear at each level, often enough for bad luck.</summary>
    [Fact]
    public void OnlyPlainScrollsBreakThings()
    {
        Hero hero = Hero;
        HashSet<EItemSubType> breaks = [], spares = [];
        // One item stands for all that share the same enchanting groups, which keeps the number of
        // combinations small.
        uint[] gear = [.. Data.Items.Values.Where(static row => row is CGameTable.SItemDataEquip or CGameTable.SItemDataAccessory)
            .DistinctBy(static row => EnchantRules.Groups(row)).Select(static row => row.Index)];
        (uint Thing, int Level)[] all =
            [.. gear.SelectMany(static thing => Enumerable.Range(0, EnchantRules.MostLevels).Select(level => (thing, level)))];
        foreach (CGameTable.SItemData scroll in Data.Items.Values
            .Where(static row => row.ItemSubType.ToString().StartsWith("ICT_ENCHANT", StringComparison.Ordinal)))
        {
            foreach ((uint thing, int level) in all)
            {
                for (int left = Tries; left > 0; left--)
                {
                    // Gold and bag are set anew for each try, because the last one may have raised
                    // or broken the thing. Every try therefore starts from the same level.
                    hero.Character.Gold = 1_000_000;
                    hero.Character.Bag =
                    [
                        new Belonging { Uid = 1, Index = thing, Count = 1, Enchant = level },
                        new Belonging { Uid = 2, Index = scroll.Index, Count = 2 },
                    ];
                    _player.Send(Protocol.CS_ITEM_ENCHANT_REQ, static msg =>
                    {
                        msg.Add(1ul);
                        msg.Add(2ul);
                    });
                    // Two scrolls were put in, so one is left after a use and Find can't return
                    // null here. A count that is still 2 means the request was refused. Otherwise
                    // the scroll's type is noted by whether thing 1 is gone, and a type can end up
                    // in both sets.
                    if (hero.Character.Find(2)!.Count == 2)
                    {
                        break; // the scroll isn't for this
                    }
                    (hero.Character.Find(1) == null ? breaks : spares).Add(scroll.ItemSubType);
                }
            }
        }
        // Order sorts by the enum's values, so the expected types must be listed in that order
        // too.
        Assert.Equal(
            [EItemSubType.ICT_ENCHANTSCROLL_WEA_NOR, EItemSubType.ICT_ENCHANTSCROLL_ARM_NOR, EItemSubType.ICT_ENCHANTSCROLL_ACC_NOR],
            breaks.Order());
        // Shows that scrolls other than the three above were really used, and not just refused
        // each time.
        Assert.True(spares.Count > breaks.Count);
    }

    /// <summary>
    /// Offers two equal stones until an upgrade succeeds, then looks at the stone that has taken
    /// their place.
    /// </summary>
    [Fact]
    public void ARaisedStoneKeepsItsLevelAndItsEffects()
    {
        Hero hero = Hero;
        hero.Character.Gold = 1_000_000_000;
        CGameTable.SItemDataSoulStone row = Data.Items.Values.OfType<CGameTable.SItemDataSoulStone>()
            .First(static stone => stone.m_EvolutionID != 0);
        // The second condition lets the body run once before there is any stone 1. After that, the
        // loop goes on as long as stone 1 is still there, which means that the upgrade failed.
        for (int tries = 0; hero.Character.Find(1) != null || tries == 0; tries++)
        {
            // Ends the test after 101 failures instead of looping forever.
            Assert.InRange(tries, 0, 100);
            // Both stones have the same level and the same drawn effects, so it doesn't matter
            // which of them passes these on.
            hero.Character.Bag = [.. new[] { 1ul, 2ul }.Select(uid => new Belonging
            {
                Uid = uid, Index = row.Index, Count = 1, Enchant = row.m_MaxEnchantCount, Drawn = [7, 8],
            })];
            _player.Send(Protocol.CS_STONE_UPGRADE_REQ, static msg =>
            {
                msg.Add(1ul);
                msg.Add(2ul);
            });
        }
        Belonging raised = Assert.Single(hero.Character.Bag);
        Assert.Equal((row.m_EvolutionID, row.m_MaxEnchantCount), (raised.Index, raised.Enchant));
        Assert.Equal([7, 8], raised.Drawn);
    }

    /// <summary>Several things are enchanted until they break. Steps that were never made cost neither gold nor scrolls.</summary>
    [Fact]
    public void ManyThingsCostTogetherWhatTheirStepsCost()
    {
        // Ten things with at most eight steps each need 80 scrolls, so neither the scrolls nor, as
        // the sum below confirms, the gold can stop the request early.
        const int Goal = 8, Scrolls = 1000, Things = 10, Gold = 100_000_000;
        Hero hero = Hero;
        CGameTable.SItemData sword = Data.Items[Known.FerrySword];
        hero.Character.Gold = Gold;
        hero.Character.Bag = [new Belonging { Uid = 99, Index = Known.TemperingScroll, Count = Scrolls },
            .. Enumerable.Range(1, Things).Select(static uid => new Belonging { Uid = (ulong)uid, Index = Known.FerrySword, Count = 1 })];
        _player.Send(Protocol.CS_MULTI_ENCHANT_REQ, static msg =>
        {
            msg.Add((short)Goal);
            msg.Add(99ul);
            msg.Add(99ul);
            msg.Add(Things);
            for (ulong uid = 1; uid <= Things; uid++)
            {
                msg.Add(uid);
            }
        });
        Assert.Equal(0, _player.Expect(Protocol.SC_MULTI_ENCHANT_ACK).GetInt());
        // Counts the paid steps of each sword. A broken one has paid for the step that broke it as
        // well: broken at level 5, it counts six. One that is whole counts its level.
        int[] steps = [.. hero.Character.Broken.Select(static broken => broken.Thing.Enchant + 1),
            .. hero.Character.Bag.Where(static thing => thing.Index == Known.FerrySword).Select(static thing => thing.Enchant)];
        Assert.Equal(Things, steps.Length);
        Assert.NotEmpty(hero.Character.Broken);
        Assert.Equal(Scrolls - steps.Sum(), hero.Character.Find(99)!.Count);
        // The price of the step that leads to this level. A sword with three steps has cost
        // Price(1) + Price(2) + Price(3).
        long Price(int level) => Data.Enchants[(EnchantRules.Groups(sword).Normal, level)]!.Gold;
        Assert.Equal(Gold - steps.Sum(all => Enumerable.Range(1, all).Sum(Price)), hero.Character.Gold);

        // the best of them comes back as it was
        int best = hero.Character.Broken.Max(static broken => broken.Thing.Enchant);
        uint mends = Data.Items.Values.First(static row => row.ItemSubType == EItemSubType.ICT_RESTORE_ITEM_SCROLL).Index;
        hero.Character.Bag = [new Belonging { Uid = 98, Index = mends, Count = 1 }];
        // The request names only the kind of item, although several broken swords may match it.
        _player.Send(Protocol.CS_RESTORE_ENCHANT_ITEM_REQ, msg =>
        {
            msg.Add(mends);
            msg.Add(Known.FerrySword);
        });
        // Assert.Single also shows that the restoring scroll was used up, since the sword is alone
        // in the bag.
        Assert.Equal((Known.FerrySword, best), (Assert.Single(hero.Character.Bag).Index, hero.Character.Bag[0].Enchant));
    }
}
