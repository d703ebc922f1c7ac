/*
 * Plays a single character who locks, uses, exchanges, mails, dissolves and passes on belongings,
 * and compares the answers with the bag on the server. Most tests prepare the bag directly through
 * Give or the Character, send a request as the client would, and read the error code at the head
 * of the answer, where 0 is success. Hero, Give and Held look the character up in the world, so
 * they work once a player has entered. Many steps build on the amounts that earlier ones left
 * behind, so their order matters.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>What a player can do with the items in the bag.</summary>
public sealed class BagTests : IDisposable
{
    private const uint Patch = Known.SailPatch, Helm = Known.WardenEarplugs, Handover = Known.LanternHandover;
    /// <summary>
    /// An int, because it is the index of the weapon in EquipItemList.
    /// </summary>
    private const int Weapon = (int)EItemEquipSlot.IES_WEAPON;

    /// <summary>
    /// xUnit creates a new instance for each test, so no test sees the bag or the clock of another.
    /// </summary>
    private readonly TestWorld _world = new("porter");

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ALockedThingIsNotThrownAway()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The character has to own river clay from the start. Otherwise Find gives null, and the
        // test stops at the first use of the uid.
        CNetData.CItemData clay = player.Bag().Find(static item => item.m_item_index == Known.RiverClay)!;
        Assert.Equal(0, Lock(Protocol.CS_ITEM_SAFELOCK_ADD_REQ));
        Assert.Equal((int)Protocol.ErrorCode.ERR_ALEADY_SAFELOCK_ITEM, Lock(Protocol.CS_ITEM_SAFELOCK_ADD_REQ));
        Assert.NotEqual(0, ThrowAway());
        Assert.Equal(0, Lock(Protocol.CS_ITEM_SAFELOCK_DEL_REQ));
        // This is the array of the belonging itself, so writing to it puts a rune in and takes it
        // out again without a request.
        uint[] runes = player.Hero.Character.Find(clay.m_item_uid)!.Runes;
        runes[0] = 50001;
        Assert.Equal((int)Protocol.ErrorCode.ERR_UNEQUIP_RUNE, ThrowAway()); // the rune would be lost, too
        runes[0] = 0;
        Assert.Equal(0, ThrowAway());

        // Serves both locking and unlocking, since the number of either answer is that of its
        // request plus one.
        int Lock(int id)
        {
            player.Send(id, msg =>
            {
                msg.Add(player.Uid);
                msg.Add(clay.m_item_uid);
            });
            return player.Expect(id + 1).GetInt();
        }

        int ThrowAway()
        {
            player.Send(Protocol.CS_ITEM_DELETE_REQ, msg =>
            {
                msg.Add(clay.m_item_uid);
                msg.Add(9);
            });
            return player.Expect(Protocol.SC_ITEM_DELETE_ACK).GetInt();
        }
    }

    /// <summary>The window also shows locked items after another scroll was chosen.</summary>
    [Fact]
    public void ALockedThingIsNotUsedUp()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        (uint gear, CGameTable.SSpiritEnchantData row) = Hero.Zone.Data.Spirits.First();
        // Gear and scroll come from the same row and so fit together, which leaves the lock as the
        // reason for the refusal.
        uint scroll = row.MaterialProbDatas.Keys.First();
        Array.ForEach([gear, scroll, Known.FerrymansChest], thing => Give(thing, 1));
        // The gear stays unlocked, so that the first refusal is about the scroll.
        Array.ForEach([scroll, Known.FerrymansChest], thing => Held(thing).Locked = true);
        player.Send(Protocol.CS_ITEM_SPIRIT_ENCHANT_REQ, msg =>
        {
            msg.Add(Held(gear).Uid);
            msg.Add(Held(scroll).Uid);
        });
        Assert.Equal((int)Protocol.ErrorCode.ERR_IS_SAFELOCK_ITEM, player.Expect(Protocol.SC_ITEM_SPIRIT_ENCHANT_ACK).GetInt());
        player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
        {
            msg.Add(Held(Known.FerrymansChest).Uid);
            msg.Add(1);
        });
        Assert.Equal((int)Protocol.ErrorCode.ERR_IS_SAFELOCK_ITEM, player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt());

        Belonging Held(uint index) => Hero.Character.Bag.Find(thing => thing.Index == index)!;
    }

    /// <summary>A scroll moved the character onto an exit, so the player was asked whether to leave the map.</summary>
    [Fact]
    public void ASidestepEndsOnNoWayOut()
    {
        const uint Sidestep = Known.SidestepScroll;
        using var player = new LocalWorldPlayer(_world).Enter();
        // One scroll for each round. With fewer, the search for the uid would find nothing in the
        // last rounds.
        Hero.Bag.Give(new Goods(Sidestep, 400));
        for (int i = 0; i < 400; i++)
        {
            // Goes back to the same spot before each use, because a single use shows just one of
            // the places where the scroll may lead.
            UseRequests.Teleport(Hero, Hero.Zone.Map.OnGround(new Vector2(15, 43)));
            // Lets the scroll cool down, as a second use right after the first is refused with
            // ERR_SKILL_COOL.
            _world.World.Pass(3);
            player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
            {
                msg.Add(Hero.Character.Bag.Find(static thing => thing.Index == Sidestep)!.Uid);
                msg.Add(1);
            });
            Assert.Equal(0, player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt());
            Assert.False(Hero.Zone.Map.IsWayOut(Hero.Position));
        }
    }

    /// <summary>Items aren't used up if they can't do anything: stamps can't be used directly, and either all requested boxes are opened or none.</summary>
    [Fact]
    public void NothingIsUsedUpForNothing()
    {
        const uint Draught = Known.StrongRedDraught, Pass = Known.WeirPass, WhereItLeads = 202, Sidestep = Known.SidestepScroll;
        using var player = new LocalWorldPlayer(_world).Enter();
        Give(Known.FerryStamp, 5);
        Give(Known.FerrymansChest, 4);
        Assert.Equal((int)Protocol.ErrorCode.ERR_NO_USE_ITEM, Use(Protocol.CS_ITEM_USE_REQ, Known.FerryStamp, 1));
        // Three of the four chests are opened. The request for two then finds one and is refused
        // as a whole, so one chest is left in the comparison below.
        Assert.Equal(0, Use(Protocol.CS_USE_MULTI_GOLDBOX_REQ, Known.FerrymansChest, 3));
        Assert.NotEqual(0, Use(Protocol.CS_USE_MULTI_GOLDBOX_REQ, Known.FerrymansChest, 2));
        Assert.Equal((5, 1, 15), (Held(Known.FerryStamp), Held(Known.FerrymansChest), Held(Draught)));
        // Two scrolls, so that one is left for the second tap. The calls in the tuple below run
        // from left to right, so the first of them is the one that succeeds.
        Give(Sidestep, 2);
        // the second tap comes too early
        Assert.Equal((0, (int)Protocol.ErrorCode.ERR_SKILL_COOL),
            (Use(Protocol.CS_ITEM_USE_REQ, Sidestep, 1), Use(Protocol.CS_ITEM_USE_REQ, Sidestep, 1)));
        Give(Pass, 1);
        Hero.Character.Level = 18;
        // Brings the character to the map where the pass leads, so that using it there would
        // change nothing.
        _world.Answers.Run($"move {WhereItLeads}");
        player.Expect(Protocol.SC_ZONE_PLAYER_MOVE_FORCE_ACK);
        player.GoTo(WhereItLeads, 0);
        Assert.Equal((int)Protocol.ErrorCode.ERR_NO_USE_ITEM, Use(Protocol.CS_ITEM_USE_REQ, Pass, 1));

        // Looks the uid up anew for each request, so the bag has to hold the item at that moment.
        // The answer has the number of the request plus one.
        int Use(int id, uint index, int count)
        {
            ulong uid = Hero.Character.Bag.Find(thing => thing.Index == index)!.Uid;
            player.Send(id, msg =>
            {
                msg.Add(uid);
                msg.Add(count);
            });
            return player.Expect(id + 1).GetInt();
        }
    }

    /// <summary>The second box contained the same item as the first.</summary>
    [Fact]
    public void ChestsHoldDifferentGearAsLongAsThereIsAny()
    {
        const uint Chest = Known.GlowingChest;
        Box box = _world.World.Data!.Boxes[Chest];
        List<uint> owned = [];
        // Opens the chest as many times as OneOf has entries and tells it each time what is owned.
        // If one piece came twice, another would be missing, and the next check would fail.
        box.OneOf.ForEach(_ => owned.AddRange(Open(1)));
        Assert.All(box.OneOf, gear => Assert.Single(owned, gear.Index));
        // Two chests together list the goods in Holds once, and a piece of gear for each chest,
        // hence the 2.
        Assert.Equal(box.Holds.Count + 2, Open(2).Length); // players who own everything get something again

        // The result is copied into an array at once, so the box has finished reading owned before
        // AddRange changes it.
        uint[] Open(int count) => [.. box.Open(count, owned, Luck.Any).Select(static goods => goods.Index)];
    }

    [Fact]
    public void ThingsAreExchangedAsGoodAsTheyWereWhileThereAreTurnsLeft()
    {
        const uint Bracelet = Known.KnotBracelet, Ring = Known.EmberRing, Tear = Known.TearOfJade, Swaps = 123;
        using var player = new LocalWorldPlayer(_world).Enter();
        // Fails for the place, not for the things: after the walk to the store, requests get as
        // far as the check of the items.
        Assert.Equal((int)Protocol.ErrorCode.ERR_NO_STORE, Exchange(Bracelet, Ring));
        player.GoTo(1, 0);
        _world.Answers.Run("teleport 36,40");
        player.Expect(Protocol.SC_ZONE_PLAYER_TELEPORT_ACK);
        Assert.Equal((int)Protocol.ErrorCode.ERR_INVALID_ITEM, Exchange(Bracelet, Known.FerrySword));
        Assert.Equal(0, Exchange(Bracelet, Tear));
        // The tear takes over the enchantment of the bracelet, and the exchange has been paid in
        // diamonds.
        Assert.Equal((0, 1, 3350),
            (Held(Bracelet), Hero.Character.Bag.Single(static thing => thing is { Index: Tear, Enchant: > 0 }).Enchant,
                Hero.Account.Diamonds));
        // With the exchange above these make four, which uses up the turns, so the fifth is
        // refused. Each turn brings a ring and spends one, so the ring that the character had from
        // the start remains for the two calls after the loop.
        for (int turn = 0; turn < 3; turn++)
        {
            Give(Ring, 1);
            Assert.Equal(0, Exchange(Ring, Bracelet));
        }
        Assert.Equal((int)Protocol.ErrorCode.ERR_EXCEEDED_STORE_BUY_COUNT, Exchange(Ring, Tear));
        Hero.Character.ExchangedIn--; // the exchange was made last week
        Assert.Equal(0, Exchange(Ring, Tear));

        int Exchange(uint given, uint wanted)
        {
            ulong uid = Hero.Character.Bag.Find(thing => thing.Index == given)!.Uid;
            player.Send(Protocol.CS_ITEM_CHANGE_STORE_REQ, msg =>
            {
                msg.Add(uid);
                msg.Add(wanted);
                msg.Add(1);
                msg.Add(Swaps);
                msg.Add(given);
            });
            return player.Expect(Protocol.SC_ITEM_CHANGE_STORE_ACK).GetInt();
        }
    }

    /// <summary>Rewards of quests can only be given once, and players often salvage because the bag is full, so what doesn't fit has to come by mail.</summary>
    [Fact]
    public void NothingIsLostAndNothingStandsStillForWantOfRoom()
    {
        const uint StrongDraught = Known.StrongRedDraught, Quest = 1000020, FirstPlank = Known.LateSupper;
        using var player = new LocalWorldPlayer(_world).Enter();
        int most = Hero.Ability.m_nMaxItemCountHP;
        // Leaves room for nine potions. The quest gives ten, and because a reward is not split,
        // all ten go into a letter while the bag stays at most - 9.
        Give(Known.RedDraught, most - 9 - Held(Known.RedDraught));
        Hero.Character.Quests.Add(new Quest { Index = Quest, State = EQuestState.QS_COMPLETE });
        player.Send(Protocol.CS_QUEST_REWARD_REQ, static msg => msg.Add(Quest));
        player.Expect(Protocol.SC_QUEST_REWARD_ACK);
        Assert.Equal((most - 9, 10),
            (Held(Known.RedDraught), Hero.Character.Letters!.Single(static letter => letter.Value == Known.RedDraught).Count));
        // too many of several kinds are refused
        Assert.Equal((int)Protocol.ErrorCode.ERR_ITEM_HAVE_REWARD,
            (int)Hero.Bag.Give([new Goods(Known.RedDraught, 6), new Goods(StrongDraught, 6)]));
        // Five of the nine free places are filled, so four remain, too few for the potions of the
        // first plank.
        Give(Known.RedDraught, 5);
        Hero.Character.PassPoints = 200;
        // the second reward may not be held back by the first, which contains too many potions
        foreach (uint plank in (uint[])[FirstPlank, FirstPlank + 1])
        {
            player.Send(Protocol.CS_ACHIEVE_REWARD_REQ, msg => msg.Add(plank));
            Assert.Equal(0, player.Expect(Protocol.SC_ACHIEVE_REWARD_ACK).GetInt());
        }
        // The potions of the planks went by mail as well: the letters rise from 10 to 20, and the
        // bag keeps its most - 4.
        Assert.Equal((most - 4, 20),
            (Held(Known.RedDraught),
                Hero.Character.Letters!.Where(static letter => letter.Value == Known.RedDraught).Sum(static letter => letter.Count)));

        // Fills the last four places, so that no potion from the chest can fit, and opening it has
        // to succeed all the same.
        Give(Known.RedDraught, 4);
        Give(Known.FerrymansChest, 1); // contains more potions, and a scroll
        player.Send(Protocol.CS_ITEM_USE_REQ, msg =>
        {
            msg.Add(Hero.Character.Bag.Last(static thing => thing.Index == Known.FerrymansChest).Uid);
            msg.Add(1);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_ITEM_USE_ACK).GetInt());

        Give(Known.FerrySword, 1);
        ulong sword = Hero.Character.Bag.Last(static thing => thing.Index == Known.FerrySword).Uid;
        // Declares the bag full at its present number of entries, so a stamp, which needs a place
        // of its own, is refused.
        Hero.Character.BagSize = (byte)Hero.Character.Bag.Count;
        Assert.Equal((int)Protocol.ErrorCode.ERR_INVEN_NO_SPACE, (int)Hero.Bag.Give(new Goods(Known.FerryStamp, 1)));
        // The same stamp by mail reports the full bag, too, but the letter must not stand in the
        // way of the next request.
        _world.World.Get<PostRequests>().Deliver(Hero.Id, new Goods(Known.FerryStamp, 1));
        player.Expect(Protocol.SC_POST_BOX_RECEIVE_ACK, static msg => msg.GetInt() == (int)Protocol.ErrorCode.ERR_INVEN_NO_SPACE);
        // Dissolving runs while the bag is still full and has to succeed, although it yields
        // something itself.
        player.Send(Protocol.CS_ITEM_DISSOLVE_REQ, msg =>
        {
            msg.Add(1);
            msg.Add(sword);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_ITEM_DISSOLVE_ACK).GetInt());
    }

    /// <summary>
    /// Needs exactly one hero in the world: Single throws before a player has entered, and also if
    /// a second one were there.
    /// </summary>
    private Hero Hero => _world.World.Get<Field>().Heroes.Single();

    /// <summary>
    /// Drops the error code of Give, so a test has to see to it that there is room. Otherwise the
    /// item is missing without notice.
    /// </summary>
    private void Give(uint index, int count) => Hero.Bag.Give(new Goods(index, count));
    /// <summary>
    /// Adds up all entries with this index, because the same item may lie in the bag more than
    /// once.
    /// </summary>
    private int Held(uint index) => Hero.Character.Bag.Where(thing => thing.Index == index).Sum(static thing => thing.Count);

    [Fact]
    public void MorePlacesArePaidForAndEndSomewhere()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        // The bag grows by five places at a time, here to 105, and pays with sail patches. The
        // last change that the client was told of has to leave five of them.
        Assert.Equal((0, 105), Grow(InvenSlotExpandType.ISET_ITEM_BELONG));
        Assert.Equal(5,
            player.Seen.Where(static msg => msg.MsgID == Protocol.SC_ITEM_CHANGE_ACK)
                .Select(Changed)
                .Last(static item => item.m_item_index == Patch).m_cCnt);
        Assert.Equal(((int)Protocol.ErrorCode.ERR_NO_ITEM_COUNT, 105), Grow(InvenSlotExpandType.ISET_ITEM_EVENT));
        Assert.Equal(((int)Protocol.ErrorCode.ERR_WRONG_PARAMETER, 105), Grow((InvenSlotExpandType)9));
        int places = 105;
        // Buys until the first refusal, which ends the pattern. From 105 to 140 these are seven
        // purchases.
        while (Grow(InvenSlotExpandType.ISET_DIA) is (0, var more))
        {
            // The arguments are evaluated from left to right, so places + 5 still uses the old
            // value before the assignment stores the new one.
            Assert.Equal(places + 5, places = more);
        }
        Assert.Equal(140, places);

        (int, int) Grow(InvenSlotExpandType way)
        {
            player.Send(Protocol.CS_INVEN_ITEM_SLOT_EXPANSION_REQ, msg => msg.Add((int)way));
            CNetMsg answer = player.Expect(Protocol.SC_INVEN_ITEM_SLOT_EXPANSION_ACK);
            // Reads the error code first and the number of places second, which is the order in
            // the message.
            return (answer.GetInt(), answer.GetInt());
        }

        // The item comes after two numbers, which have to be read to get to it.
        static CNetData.CItemData Changed(CNetMsg msg)
        {
            msg.GetInt();
            msg.GetUint();
            return msg.Get<CNetData.CItemData>();
        }
    }

    /// <summary>
    /// Players could transfer experience to a character that was deleted a day later. Offers at the market couldn't be collected,
    /// because the giver's level was too low afterwards.
    /// </summary>
    [Fact]
    public void ExperienceGoesToAnotherCharacterThatStaysOnceNothingIsInTheWay()
    {
        using var player = new LocalWorldPlayer(_world).Enter();
        Hero hero = player.Hero;
        Assert.NotEqual(0, Buy());
        // Empties the weapon after the first refusal. From here on, one obstacle at a time is set
        // up and cleared, an offer at the market and then a receiver about to be deleted, so each
        // later refusal has a single cause.
        player.Send(Protocol.CS_ALL_UNEQUIP_RUNE_REQ, msg => msg.Add(player.Me.EquipItemList[Weapon]));
        Assert.Equal(0, player.Expect(Protocol.SC_ALL_UNEQUIP_RUNE_ACK).GetInt());
        player.Send(Protocol.CS_AUCTION_REGISTER_REQ, msg =>
        {
            msg.Add(hero.Character.Bag.Find(static thing => thing.Index == Helm)!.Uid);
            msg.Add(1);
            msg.Add(1);
        });
        Assert.Equal(0, player.Expect(Protocol.SC_AUCTION_REGISTER_ACK).GetInt());
        Assert.NotEqual(0, Buy());
        player.Send(Protocol.CS_AUCTION_CANCEL_REQ,
            msg => msg.Add(_world.World.Accounts.Offers.Find(offer => offer.Seller == hero.Id)!.Uid));
        Assert.Equal(0, player.Expect(Protocol.SC_AUCTION_CANCEL_ACK).GetInt());
        hero.Account.Characters[1].Deletion = long.MaxValue;
        Assert.NotEqual(0, Buy());
        hero.Account.Characters[1].Deletion = 0;
        // Gives the receiver some experience of its own. If the transfer replaced it instead of
        // adding to it, the sum would fall by 50.
        hero.Account.Characters[1].Exp = 50;
        long exp = hero.Account.Characters.Sum(static character => character.Exp);
        Assert.Equal(0, Buy());
        Assert.Equal(exp, hero.Account.Characters.Sum(static character => character.Exp));
        player.Send(Protocol.CS_USER_PLAYER_LIST_REQ, static msg => msg.Add(82));
        CNetMsg list = player.Expect(Protocol.SC_USER_PLAYER_LIST_ACK);
        list.GetInt();
        // The levels follow the experience: the giver is back at 1, and the receiver has risen to
        // 12.
        Assert.Equal([1, 12], list.GetList<CNetData.CPlayerLoginData>().Select(static character => (int)character.m_bLevel));

        Character giver = hero.Account.Characters[0];
        Character receiver = hero.Account.Characters[1];
        GameData data = hero.Zone.Data;
        Assert.Equal((0, 3), (giver.Runes!.Count, receiver.Runes!.Count));
        Assert.Equal(33, PointRequests.Free(receiver, data));
        // At level 1 the giver has no points to spend, so those spent earlier are taken back and
        // none become free.
        PointRequests.Fit(giver, data);
        Assert.Equal((0, 0), (giver.Points.Sum(static points => points), PointRequests.Free(giver, data)));

        int Buy()
        {
            player.Send(Protocol.CS_PLAYER_BUY_EXP_TRANSFER_REQ, static msg =>
            {
                msg.Add((int)Handover);
                msg.Add(1);
                // The two bytes are the places of giver and receiver in the account's Characters.
                msg.Add((byte)0);
                msg.Add((byte)1);
                for (int kind = 0; kind < 6; kind++)
                {
                    msg.Add(true);
                }
            });
            return player.Expect(Protocol.SC_PLAYER_BUY_EXP_TRANSFER_ACK).GetInt();
        }
    }
}
