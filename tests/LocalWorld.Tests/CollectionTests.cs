/*
 * Checks the rules for emblems, item collections and creature cards, and the quests that count
 * such deeds. The tests share one world per test object: a player signs in, a local function sends
 * the request and returns the result code, and the expected code tells which rule has refused. One
 * test sends nothing and compares the game's tables instead, to see whether the things that
 * collections take can be obtained by the playable classes. Where the usual way to an item or a
 * quest doesn't matter, the test puts it straight into the hero's bag or character.
 */
using Tiv.LocalWorld.Game;
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Emblems, collections of items, and creature cards.</summary>
public sealed class CollectionTests : IDisposable
{
    private const uint Boot = Known.WetBoot, Bowl = Known.EmptyBowl;
    private const int Dumpling = (int)Known.MudDumplingCard, OldToll = (int)Known.OldTollCard, Stag = (int)Known.LanternStagCard;

    /// <summary>
    /// xUnit makes a new object of this class for every test case, so what one case uses up or
    /// registers isn't missing in another. Dispose ends the world after the case.
    /// </summary>
    private readonly TestWorld _world = new("collector");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void OneCopyOfAnEmblemAlwaysStays()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The codes separate the rules. Four copies fail by their number, while nine fail because
        // the player has eight, so nine is an acceptable number. Six of the eight then succeed and
        // leave two.
        Assert.Equal((int)ERR_EMBLEM_COMPOSE_COUNT_MISMATCH, Fuse(Boot, 4));
        Assert.Equal((int)ERR_EMBLEM_COMPOSE_GRADE_MISMATCH, Fuse(Bowl, 3));
        Assert.Equal((int)ERR_NOT_ENOUGH_EMBLEM, Fuse(Boot, 9)); // the player has eight copies
        Assert.Equal(0, Fuse(Boot, 6));

        int Fuse(uint emblem, int copies)
        {
            player.Send(Protocol.CS_EMBLEM_COMPOSE_REQ, msg =>
            {
                // The message holds an int 1, the number of copies, and then the same emblem index
                // once per copy.
                msg.Add(1);
                msg.Add(copies);
                for (int i = 0; i < copies; i++)
                {
                    msg.Add(emblem);
                }
            });
            return player.Expect(Protocol.SC_EMBLEM_COMPOSE_ACK).GetInt();
        }
    }

    /// <summary>Each class has to be able to get all items of the collections, because creatures only drop usable ones.</summary>
    [Fact]
    public void EveryClassCanHaveWhatCollectionsTake()
    {
        GameData data = _world.World.Data!;
        foreach (EPlayerClass playerClass in data.Players.Keys.Select(static key => (EPlayerClass)key))
        {
            // The set starts with what shops and offers sell, which isn't filtered by class.
            // Recipes and drops are added below if the class can use them.
            HashSet<uint> things =
            [
                .. data.StoreGoods.Values.SelectMany(static goods => goods).Select(static goods => goods.Item_Id),
                .. data.Offers.Select(static offer => offer.Thing.Index),
            ];
            things.UnionWith(data.Recipes
                .Where(recipe => CGameUtility.IsUseClassPrivate(playerClass, recipe.Value!.Use_Class))
                .Select(static recipe => recipe.Key.Thing));
            // Note does the filtering while the drops are drawn and adds to the same set. ToArray
            // finishes the draws before UnionWith starts to change that set. The fixed seed makes
            // the draws repeatable.
            things.UnionWith(data.Drops.Values
                .SelectMany(drops => drops.Draw(new Random(1), Note))
                .Select(static goods => goods.Index).ToArray());
            // A place may accept several things, so one obtainable match is enough. An empty match
            // names the class's gap in the collections.
            Assert.All(data.Collections.ThingRows.Values.SelectMany(static row => row.ListCollectData),
                place => Assert.Contains(things, thing => place.GetItemIdx(thing)));

            // HashSet.Add returns false for a thing that is already known, so Note accepts a thing
            // once, and only if the item table has it and the class can use it.
            bool Note(Goods goods) =>
                data.Items.TryGetValue(goods.Index, out CGameTable.SItemData? row)
                    && CGameUtility.IsUseClass(playerClass, row.UseClass)
                    && things.Add(goods.Index);
        }
    }

    [Fact]
    public void AFullRowTakesEachThingOnceAndIsRewarded()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        CNetData.CItemData[] earrings = [.. player.Bag().Where(static item => item.m_item_index == 10033)];
        ulong coat = player.Bag().Last(static item => item.m_item_index == 10002).m_item_uid; // the first one is worn
        ulong clay = player.Bag().Find(static item => item.m_item_index == 30001)!.m_item_uid;
        // Clay doesn't fit place 0, but the same uid is accepted for place 2 below, so a refused
        // request must not use up the item.
        Assert.Equal((int)ERR_INVALID_ITEM, Register(clay, 0));
        Assert.Equal(0, Register(earrings[0].m_item_uid, 0));
        // A second earring of the right kind is refused because place 0 is already filled.
        Assert.Equal((int)ERR_WRONG_PARAMETER, Register(earrings[1].m_item_uid, 0));
        Assert.Equal(0, Register(coat, 1));
        Assert.Equal(0, Register(clay, 2));
        // The third thing completes the row, and the notice carries the same row number 1 that
        // Register sends.
        Assert.Equal(1u, player.Expect(Protocol.SC_ITEM_COLLECTION_ADD_ACK).GetUint());

        // The number of the row, the uid, the place and a final 0 are written in this order. The
        // type of each argument chooses the overload of Add, so 1u and 0 are different kinds of
        // field.
        int Register(ulong uid, int place)
        {
            player.Send(Protocol.CS_ITEM_COLLECTION_REGIST_REQ, msg =>
            {
                msg.Add(1u);
                msg.Add(uid);
                msg.Add(place);
                msg.Add(0);
            });
            return player.Expect(Protocol.SC_ITEM_COLLECTION_REGIST_ACK).GetInt();
        }
    }

    [Fact]
    public void CardsFuseInPairsAndLockedOnesKeepTheirEffect()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        ulong dumpling = Uid(Dumpling), stag = Uid(Stag);
        Assert.NotEqual(0, Ask(Protocol.CS_MONSTER_CARD_COMPOSE_REQ, dumpling));
        Assert.NotEqual(0, Ask(Protocol.CS_MONSTER_CARD_COMPOSE_REQ, stag, stag, stag, stag)); // the player has two
        player.Hero.Bag.Give(new Goods(OldToll, 2));
        ulong toll = player.Hero.Character.Bag.Find(static thing => thing.Index == OldToll)!.Uid;
        Assert.NotEqual(0, Ask(Protocol.CS_MONSTER_CARD_COMPOSE_REQ, toll, toll)); // the fusion could only give the same card
        // The same uid is registered in the next request, so the stack of cards has to outlast the
        // fusion of two.
        Assert.Equal(0, Ask(Protocol.CS_MONSTER_CARD_COMPOSE_REQ, dumpling, dumpling));
        Assert.Equal(0, Ask(Protocol.CS_MONSTER_CARD_MULTIE_REGIST_REQ, dumpling, stag));
        player.Send(Protocol.CS_MONSTER_CARD_LOCK_REQ, static msg =>
        {
            msg.Add(Dumpling);
            msg.Add((byte)1);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_MONSTER_CARD_LOCK_ACK).GetInt());
        // The dumpling card was accepted together with the stag a moment ago. Once it is locked, a
        // new registration with it is refused.
        Assert.NotEqual(0, Ask(Protocol.CS_MONSTER_CARD_MULTIE_REGIST_REQ, dumpling));

        ulong Uid(int card) => player.Bag().Find(item => item.m_item_index == card)!.m_item_uid;

        int Ask(int id, params ulong[] cards)
        {
            player.Send(id, msg =>
            {
                // Registering has one more field than fusing, a flag in front of the number of
                // cards.
                if (id == Protocol.CS_MONSTER_CARD_MULTIE_REGIST_REQ)
                {
                    msg.Add(false);
                }
                msg.Add(cards.Length);
                Array.ForEach(cards, msg.Add);
            });
            // This counts on the acknowledgement having the number that follows its request. A
            // request without such a pair can't be sent through this function.
            return player.Expect(id + 1).GetInt();
        }
    }

    /// <summary>Quests for registering items, inserting runes and clearing floors made no progress, because nothing counted them.</summary>
    [Fact]
    public void QuestsHearOfWhatIsRegisteredInsertedAndCleared()
    {
        const uint ThreeThings = 1200037, OneCard = 1200038, OneRune = 1200040, FiveFloors = 1200041,
            BossDungeon = 1200043, Embers = 50002, FirstFloor = 1001, UnderTheHull = 1501;
        const int ClogCrab = (int)Known.ClogCrabCard;
        uint[] quests = [ThreeThings, OneCard, OneRune, FiveFloors, BossDungeon];
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        // The quests are put into the character as already running, and this has to happen before
        // the deeds below, which are to count for them.
        hero.Character.Quests.AddRange(quests.Select(static quest => new Quest { Index = quest, State = EQuestState.QS_ING }));
        Ask(Protocol.CS_ITEM_COLLECTION_REGIST_REQ, 1u, Owned(10033), 0, 0);
        // the first one is worn
        Ask(Protocol.CS_ITEM_COLLECTION_REGIST_REQ, 1u, player.Bag().Last(static item => item.m_item_index == 10002).m_item_uid, 1, 0);
        Ask(Protocol.CS_ITEM_COLLECTION_REGIST_REQ, 1u, Owned(30001), 2, 0);
        hero.Bag.Give(new Goods(ClogCrab));
        Ask(Protocol.CS_MONSTER_CARD_MULTIE_REGIST_REQ, false, 1, hero.Character.Bag.Find(static thing => thing.Index == ClogCrab)!.Uid);
        Belonging weapon = hero.Character.WornIn(EItemEquipSlot.IES_WEAPON)!;
        weapon.Runes[0] = 0;
        // The rune is handed over directly, and the slot is set to 0 before, so that the request
        // has both a rune to insert and a place for it.
        BagRequests.GiveRunes(hero, [new Goods(Embers)]);
        Ask(Protocol.CS_EQUIP_RUNE_REQ, weapon.Uid, 0u, Embers);
        // The same floor is cleared five times, so repeated clears have to count towards the quest
        // for five floors. The single clear below serves the quest for the boss dungeon.
        Enumerable.Range(0, 5).ToList().ForEach(_ => DungeonRewards.Clear(hero, FirstFloor));
        DungeonRewards.Clear(hero, UnderTheHull);
        Assert.All(quests,
            quest => Assert.Equal(EQuestState.QS_COMPLETE, hero.Character.Quests.Find(known => known.Index == quest)!.State));

        ulong Owned(uint thing) => player.Bag().Find(item => item.m_item_index == thing)!.m_item_uid;

        void Ask(int id, params object[] fields)
        {
            player.Send(id, msg => Array.ForEach(fields, field => Add(msg, field)));
            Assert.Equal(0, player.Expect(id + 1).GetInt());
        }

        // The fields arrive boxed, so the type at run time has to choose the overload of Add.
        // Literals therefore need the right suffix, such as 1u for a uint, and a new type of field
        // needs its own case here.
        static void Add(CNetMsg msg, object field)
        {
            switch (field)
            {
                case uint number: msg.Add(number); break;
                case ulong uid: msg.Add(uid); break;
                case int number: msg.Add(number); break;
                case bool yes: msg.Add(yes); break;
            }
        }
    }
}
