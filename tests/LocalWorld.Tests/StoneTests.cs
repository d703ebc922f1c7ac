/*
 * Plays through soul stones, slot crafting and forces as a client would: a request goes out, and
 * its answer is read value by value in the order in which it was written. The constructor lets a
 * player of the "collector" world enter and takes its bag, from which the stone and force tests
 * pick their things. xUnit builds the class anew for each test, so stones used up in one are there
 * again in the next. Ask joins a request to its answer.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv;

/// <summary>Soul stones, crafted places and forces.</summary>
public sealed class StoneTests : IDisposable
{
    private const uint WornSapphire = Known.SoulSapphire, Chisel = Known.RainChisel, Earring = Known.FishboneEarring;
    private readonly TestWorld _world = new("collector");
    private readonly LocalWorldPlayer _player;
    private readonly List<CNetData.CItemData> _bag;

    public StoneTests()
    {
        _player = new LocalWorldPlayer(_world).Enter();
        _bag = _player.Bag();
    }

    public void Dispose()
    {
        _player.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void FiveKindsOfStonesMakeALineAndTheOldOneStaysUnlessTheNewOneIsTaken()
    {
        // Takes the stones at MAX_ENCHANT_COUNT. The next list holds one of each kind from them,
        // without the sapphire, which is tried separately as a worn stone.
        CNetData.CItemData[] full = [.. _bag.Where(static item => item.m_cPower == CSoulStoneHelper.MAX_ENCHANT_COUNT)];
        CNetData.CItemData[] five = [.. full.Where(static item => item.m_item_index != WornSapphire)
            .DistinctBy(static item => item.m_item_index)];
        CNetData.CItemData worn = full.First(static item => item.m_item_index == WornSapphire);
        Assert.Equal((int)ERR_INVALID_MATERIAL_FOR_STONE_ENGRAVE, Engrave([worn, .. five[1..]]).GetInt());
        // Five stones of four kinds are refused: with kinds A to E, this sends A, B, C, D and a
        // second A.
        Assert.Equal((int)ERR_INVALID_MATERIAL_FOR_STONE_ENGRAVE,
            Engrave([.. five[..4], full.First(item => item.m_item_index == five[0].m_item_index && item != five[0])]).GetInt());
        // The refused attempts held these same stones, so this also shows that a refusal doesn't
        // use them up.
        CNetMsg made = Engrave(five);
        Assert.Equal(0, made.GetInt());
        CNetData.StStoneEngrave line = made.Get<CNetData.StStoneEngrave>();
        Assert.NotEqual(0, Engrave(five).GetInt()); // the stones were used up

        // The redraw needs other stones, since the first five are gone. The worn one is left out
        // because engraving refuses it.
        CNetData.CItemData[] next = [.. full.Except([.. five, worn]).DistinctBy(static item => item.m_item_index)];
        CNetMsg drawn = Ask(Protocol.CS_STONE_ENGRAVE_REGRANT_REQ, msg =>
        {
            msg.Add(line.m_bySlotIdx);
            Array.ForEach(next, stone => msg.Add(stone.m_item_uid));
        });
        Assert.Equal(0, drawn.GetInt());
        CNetData.StStoneEngrave offered = drawn.Get<CNetData.StStoneEngrave>();
        _player.Send(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ); // sent again, as after a lost connection during the choice
        // The open offer has to come again unchanged, because the player hasn't decided yet.
        CNetMsg again = _player.Expect(Protocol.SC_STONE_ENGRAVE_REGRANT_ACK);
        Assert.Equal((0, offered), (again.GetInt(), again.Get<CNetData.StStoneEngrave>()));
        // 0 keeps the old line, and 1 would take the offered one. This decision closes the offer,
        // so the 1 sent afterwards is refused.
        CNetMsg kept = Ask(Protocol.CS_STONE_ENGRAVE_REGRANT_CONFIRM_REQ, static msg => msg.Add((byte)0));
        Assert.Equal((0, (byte)0), (kept.GetInt(), kept.GetByte()));
        Assert.Equal(line, kept.Get<CNetData.StStoneEngrave>());
        Assert.NotEqual(0, Ask(Protocol.CS_STONE_ENGRAVE_REGRANT_CONFIRM_REQ, static msg => msg.Add((byte)1)).GetInt());

        CNetMsg Engrave(CNetData.CItemData[] stones) =>
            Ask(Protocol.CS_STONE_ENGRAVE_REQ, msg => Array.ForEach(stones, stone => msg.Add(stone.m_item_uid)));
    }

    [Fact]
    public void WhatIsLockedIsNotChiselledAway()
    {
        CNetMsg known = Ask(Protocol.CS_SLOT_ENCHANT_INFO_REQ);
        Assert.Equal((1, 1), (known.GetInt(), known.GetInt()));
        (int first, int second) = (known.GetInt(), known.GetInt());
        Lock(0);
        Lock(1);
        // The first two effects are locked and must come back unchanged while the third is drawn.
        // Three rounds make it unlikely that a draw merely happened to repeat them.
        for (int time = 0; time < 3; time++)
        {
            CNetMsg crafted = Craft();
            Assert.Equal((0, 1, first, second), (crafted.GetInt(), crafted.GetInt(), crafted.GetInt(), crafted.GetInt()));
            Assert.NotEqual(0, crafted.GetInt()); // drawn from the whole list, with the shown chances
        }
        Lock(2);
        Assert.Equal((int)ERR_WRONG_PARAMETER, Craft().GetInt()); // all effects are locked

        CNetMsg Craft() => Ask(Protocol.CS_SLOT_ENCHANT_REQ, static msg =>
        {
            msg.Add(1);
            msg.Add(Chisel);
        });

        void Lock(int line) => Assert.Equal(0, Ask(Protocol.CS_SLOT_ENCHANT_LOCK_REQ, msg =>
        {
            msg.Add(1);
            msg.Add(line);
            msg.Add(true);
        }).GetInt());
    }

    [Fact]
    public void ALevelOpensItsForcesAtOnce()
    {
        using var world = new TestWorld("first");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        // The player stays in the world while the levels come, so the forces have to be announced
        // by the level up and not by a new login.
        while (player.Hero.Level < 15)
        {
            world.Answers.Run("level");
        }
        Assert.Equal(4, player.Expect(Protocol.SC_FORCE_OPEN_ACK).GetInt());
    }

    [Fact]
    public void AForceEatsUntilItIsFull()
    {
        ulong[] earrings = [.. _bag.Where(static item => item.m_item_index == Earring).Select(static item => item.m_item_uid)];
        // Looking up each id by itself would let this pass, because the thing exists. Equal ids
        // have to be counted together.
        Assert.Equal((int)ERR_INVALID_ITEM, Feed(earrings[0], earrings[0]).GetInt()); // the player only has one of each
        // Four fill the force, so the rest is refused afterwards. The first earring can still be
        // fed because the refused request took nothing.
        CNetMsg fed = Feed(earrings[..4]);
        Assert.Equal((0, 1, 1, 100), (fed.GetInt(), fed.GetInt(), fed.GetInt(), fed.GetInt()));
        Assert.Equal((int)ERR_WRONG_PARAMETER, Feed(earrings[4..]).GetInt());

        CNetMsg Feed(params ulong[] things) => Ask(Protocol.CS_FORCE_EXPUP_REQ, msg =>
        {
            msg.Add(1);
            msg.Add(things.Length);
            Array.ForEach(things, msg.Add);
        });
    }

    [Fact]
    public void TheStorekeeperKeepsWhatAStoneDrew()
    {
        CNetData.CItemData stone = _bag.First(static item => item.m_nEffectIDX[0] != 0);
        _player.Hero.Character.Find(stone.m_item_uid)!.Offered = [1, 2, 3, 4, 5]; // paid for, but the player hasn't decided yet
        // Both moves name the uid from the bag, so the shelf has to keep the stone under it, along
        // with its effects and the open offer.
        foreach (int move in (int[])[Protocol.CS_WAREHOUSE_DEPOSIT_REQ, Protocol.CS_WAREHOUSE_WITHDRAW_REQ])
        {
            Assert.Equal(0, Ask(move, msg =>
            {
                msg.Add(424u);
                msg.Add(1);
                msg.Add(stone.m_item_uid);
                msg.Add(1);
            }).GetInt());
        }
        CNetMsg back = _player.Seen.Last(static msg => msg.MsgID == Protocol.SC_ITEM_ADD_ACK);
        Assert.Equal((1, _player.Uid, 0), (back.GetInt(), back.GetUint(), back.GetInt()));
        CNetData.CItemData returned = back.Get<CNetData.CItemData>();
        Assert.Equal(stone.m_nEffectIDX, returned.m_nEffectIDX);
        // The offer is told again after the withdrawal. 5 is the number of offered effects and 1
        // is the first of them, as set in Offered above.
        CNetMsg offer = _player.Seen.Last(static msg => msg.MsgID == Protocol.SC_STONE_REGRANT_ACK);
        Assert.Equal((0, returned.m_item_uid, 0ul, 5, 1),
            (offer.GetInt(), offer.GetUlong(), offer.GetUlong(), offer.GetInt(), offer.GetInt()));
    }

    /// <summary>
    /// Relies on the number of the answer being that of the request plus one. A pair that is
    /// numbered otherwise needs its own Send and Expect.
    /// </summary>
    private CNetMsg Ask(int request, Action<CNetMsg>? fill = null)
    {
        _player.Send(request, fill);
        return _player.Expect(request + 1);
    }
}
