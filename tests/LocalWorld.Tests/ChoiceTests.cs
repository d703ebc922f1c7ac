/*
 * Plays a client that opens choice boxes and fuses items, and checks what the world answers. The
 * tests make a world with "porter", sign in one player, take item uids from the bag, send a
 * request and read its acknowledgement. The first integer of an acknowledgement is the result
 * code, with 0 for success. Reading moves through the message, so the order of the Get calls has
 * to follow the order of its fields.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>Boxes from which players choose an item, and fusions of items.</summary>
public sealed class ChoiceTests
{
    private const uint Box = Known.LampkeepersChest;
    /// <summary>
    /// A successful fusion answers with the result code, the result and then this many item
    /// indexes, one of which is the result itself.
    /// </summary>
    private const int Shown = 8;

    [Fact]
    public void OneThingIsTakenFromEachBox()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        ulong box = player.Bag().First(static item => item.m_item_index == Box).m_item_uid;
        Assert.NotEqual(0, Take(Known.FerrySword, 1)); // the box doesn't contain this item
        Assert.NotEqual(0, Take(Known.EmberRing, 4)); // the player only has three boxes
        Assert.Equal(0, Take(Known.EmberRing, 2));
        Assert.NotEqual(0, Take(Known.EmberRing, 2)); // only one box is left
        // With three boxes, two are used up above and one is left. The bag now has no free place,
        // so the request can succeed only because the emptied box gives up its own.
        player.Hero.Character.BagSize = (byte)player.Hero.Character.Bag.Count;
        Assert.Equal(0, Take(Known.EmberRing, 1)); // the last box leaves a free place for its item

        int Take(uint picked, int boxes)
        {
            player.Send(Protocol.CS_ITEM_CHOICE_USE_REQ, msg =>
            {
                msg.Add(box);
                msg.Add(picked);
                msg.Add(boxes);
            });
            return player.Expect(Protocol.SC_ITEM_CHOICE_USE_ACK).GetInt();
        }
    }

    [Fact]
    public void SixThingsBecomeOneOfEightAndOneMoreIsAnother()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        ulong[] materials = [.. player.Bag()
            .Where(static item => item.m_item_index is >= 10021 and <= 10026)
            .Select(static item => item.m_item_uid)];
        // Leaving out the first uid and repeating the second keeps the number at six, so the
        // refusal comes from the repetition and not from a wrong count.
        Assert.NotEqual(0, Compose(player, [.. materials[1..], materials[1]]).GetInt()); // one item is used twice
        CNetMsg made = Compose(player, materials);
        Assert.Equal(0, made.GetInt());
        uint result = made.GetUint();
        // The spread runs the lazy Select at once, which takes the eight indexes from the message
        // in order, directly behind the result.
        uint[] shown = [.. Enumerable.Range(0, Shown).Select(_ => made.GetUint())];
        Assert.Equal((Shown, true), (shown.Distinct().Count(), shown.Contains(result)));

        player.Send(Protocol.CS_ITEM_COMPOSE_SECOND_REQ);
        CNetMsg more = player.Expect(Protocol.SC_ITEM_COMPOSE_SECOND_ACK);
        Assert.Equal(0, more.GetInt());
        // The second fusion sends no materials. Its result has to be one of the seven shown things
        // that the first one didn't give.
        Assert.Contains(more.GetUint(), shown.Where(item => item != result));
        player.Send(Protocol.CS_ITEM_COMPOSE_SECOND_REQ);
        Assert.NotEqual(0, player.Expect(Protocol.SC_ITEM_COMPOSE_SECOND_ACK).GetInt()); // possible only once
    }

    /// <summary>The fusion gave a weapon that the character's class can't use.</summary>
    [Fact]
    public void ComposingBringsWhatOnesClassCanUse()
    {
        using var world = new TestWorld("porter");
        using LocalWorldPlayer player = new LocalWorldPlayer(world).Enter();
        Assert.Equal(0, (int)player.Hero.Bag.Give(new Goods(Known.EmberRing, 6)));
        CNetMsg made = Compose(player,
            [.. player.Hero.Character.Bag.FindAll(static thing => thing.Index == Known.EmberRing)
                .TakeLast(6).Select(static ring => ring.Uid)]);
        Assert.Equal(0, made.GetInt());
        // The result comes before the shown things and must be read to reach them. It needs no
        // check of its own, because the other test proves that it is among them.
        made.GetUint();
        uint[] shown = [.. Enumerable.Range(0, Shown).Select(_ => made.GetUint())];
        Assert.All(shown, thing =>
            Assert.True(CGameUtility.IsUseClass((EPlayerClass)player.Hero.Character.Class, world.World.Data!.Items[thing].UseClass)));
    }

    private static CNetMsg Compose(LocalWorldPlayer player, ulong[] things)
    {
        // The uids are written without a count before them.
        player.Send(Protocol.CS_ITEM_COMPOSE_REQ, msg => Array.ForEach(things, msg.Add));
        return player.Expect(Protocol.SC_ITEM_COMPOSE_ACK);
    }
}
