/*
 * Finds out by trial which requests the world grants, then repeats each granted one with an
 * obstacle such as a lock, an empty purse or a wrong count. UsesInTables and Uses supply the
 * attempts, Changes sends one and compares bag and purse with what they were, and Refused notes a
 * fault if an obstacle didn't help. Faults are gathered and asserted at the end, so one run shows
 * them all. The attempts share one hero and bag, and _isSpoilt tells the next whether to fill them
 * anew, so they have to run one after another.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>
/// Rules for every request that takes or changes things. Each request of the protocol is sent with all kinds of things, in all
/// common orders of fields. Whatever is granted is then asked for again with something in the way.
/// </summary>
public sealed class UsedThingsTests : IDisposable
{
    /// <summary>
    /// From a stack of 9, a request for 3 leaves 6 if it heeds the count and 8 if it takes one, so
    /// the two can be told apart.
    /// </summary>
    private const int Held = 9, Asked = 3, Plenty = 1_000_000;
    private const int Storekeeper = 424;
    private const uint Rune = 50001;

    /// <summary>
    /// Changes fills in the letters: A is the thing, B the other thing, C the next ones in the bag,
    /// N the count, and K the next of the numbers.
    /// </summary>
    private static readonly string[] s_orders =
        ["ANK", "A", "KA", "KKA", "AN", "AB", "ABN", "ACCCC", "FACCCC", "ACCCCC", "[A", "K[A", "F[A", "KKF[A", "[AN", "K[AN", "SBB[A"];

    /// <summary>Souls and spirits never harm the thing that gets them.</summary>
    private static readonly int[] s_harmless = [Protocol.CS_ITEM_SOUL_ENCHANT_REQ, Protocol.CS_ITEM_SPIRIT_ENCHANT_REQ];

    private readonly TestWorld _world = new("owner");
    private readonly LocalWorldPlayer _player;
    private readonly Hero _hero;
    /// <summary>
    /// The pattern for the character's bag. Changes fills the bag from it, and IsWhole compares the
    /// bag with it.
    /// </summary>
    private readonly List<Belonging> _bag;
    private readonly Vector3 _place;
    private readonly List<string> _faults = [];

    /// <summary>The bag has to be filled anew.</summary>
    private bool _isSpoilt = true;
    private ulong _lastUid = ulong.MaxValue; // far from the numbers of everything else

    public UsedThingsTests()
    {
        _player = new LocalWorldPlayer(_world).Enter();
        _hero = _player.Hero;
        _place = _hero.Position;
        _hero.Character.BagSize = byte.MaxValue;
        CGameTable.SItemData[] rows = [.. Data.Items.Values];
        CGameTable.SItemDataSoulStone[] stones = [.. rows.OfType<CGameTable.SItemDataSoulStone>()];
        // Takes five weapons, one thing of each type and subtype, and a soul stone for each slot.
        // The first stone is added again, so there is a pair of one kind with different numbers.
        _bag = [.. rows.Where(static row => row.Item_Type == EItemType.IT_WEAPON).Take(5).Select(row => Thing(row)),
            .. rows.Except(stones).DistinctBy(static row => (row.Item_Type, row.ItemSubType)).Select(row => Thing(row)),
            .. stones.DistinctBy(static stone => stone.m_EquipSlot).Append(stones[0]).Append(stones.MaxBy(static stone => stone.Grade)!)
                .Select(stone => Thing(stone, CSoulStoneHelper.MAX_ENCHANT_COUNT))];
    }

    private GameData Data => _hero.Zone.Data;

    public void Dispose()
    {
        _world.Faults.Clear(); // most orders of fields fit few requests
        _player.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void NothingIsTakenThatIsLockedOrInUseOrTooMuchOrNotPaid()
    {
        HashSet<int> granted = [];
        // Where is lazy, so the body runs right after the request that was granted and still sees
        // what it left behind. Collecting the uses in a list first would break the checks below.
        foreach (Use use in UsesInTables().Concat(Uses()).Where(use => Changes(use)))
        {
            granted.Add(use.Request);
            // This and the next line have to come before any call of Refused, which fills the bag
            // anew.
            int left = _hero.Character.Find(use.Thing.Uid)?.Count ?? 0;
            bool takes = !IsWhole();
            if (_hero.Character.Gold < Plenty || _hero.Account.Diamonds < Plenty)
            {
                Refused(use, "not paid", money: 0);
            }
            if (takes)
            {
                if (!s_harmless.Contains(use.Request))
                {
                    Refused(use, "locked", static (thing, _) => thing.Locked = true);
                }
                Refused(use, "other locked", static (_, other) => other.Locked = true);
            }
            if (left == 0 && use.Other == use.Thing) // what is made of two things may be worn
            {
                // The thing is put in both a worn slot and a stone slot, so it is in use whichever
                // of them the request looks at.
                Refused(use, "worn", (thing, _) => _hero.Character.Worn[0][0] = _hero.Character.Stones[0] = thing.Uid);
            }
            if (left == 0 && use.Other == use.Thing && Data.Items[use.Thing.Index] is not CGameTable.SItemDataSoulStone)
            {
                Refused(use, "holds a rune", static (thing, _) => thing.Runes[0] = Rune);
            }
            bool hasCount = use.Order.Contains('N');
            if (takes && hasCount && use.Thing.Count == Held)
            {
                // For a stack of 9 this asks for 0, -1 and 10.
                Array.ForEach([0, -1, Held + 1], asked => Refused(use with { Count = asked }, $"{asked} of {Held}"));
            }
            // 8 left is right for any request, 6 only if its order has a count. 7 would be noted
            // as a fault.
            bool isRight = left == Held - 1 || (hasCount && left == Held - Asked); // some are only used one by one
            if (takes && use.Thing.Count == Held && !isRight)
            {
                _faults.Add($"{use}: {left} left");
            }
        }
        Assert.Empty(_faults);
        // If hardly any request were granted, there would be no faults either, and the test would
        // pass without checking much.
        Assert.True(granted.Count > 20, $"Only {granted.Count} requests were granted.");
    }

    /// <summary>
    /// Each call gives a new number, counting down. The count is kept between 1 and 9: a stack
    /// limit of 0 gives 1, and one of 999 gives 9.
    /// </summary>
    private Belonging Thing(CGameTable.SItemData row, int level = 0) => new()
    {
        Uid = --_lastUid, Index = row.Index, Enchant = level, Count = Math.Clamp(row.Stack_Count, 1, Held),
    };

    private IEnumerable<Use> Uses()
    {
        foreach (int request in AnyRequest.All)
        {
            foreach (string order in AnyRequest.Orders(_world, _player, request, s_orders))
            {
                foreach (Belonging thing in _bag)
                {
                    // A second thing is only tried for orders with a B and things that don't
                    // stack, which limits the number of attempts.
                    foreach (Belonging other in order.Contains('B') && thing.Count == 1 ? _bag : [thing])
                    {
                        foreach (int number in order.Contains('K') ? [1, Storekeeper] : new[] { 0 })
                        {
                            yield return new Use(request, order, thing, other, [number, number]);
                        }
                    }
                }
            }
        }
    }

    /// <summary>Requests whose numbers have to fit the thing.</summary>
    private IEnumerable<Use> UsesInTables()
    {
        foreach (CGameTable.SItemChoiceData box in Data.Choices)
        {
            Belonging thing = Thing(Data.Items[box.ItemIndex]);
            foreach (CGameTable.SItemChoiceGroupList picked in Data.ChoiceGroups.Where(row => row.GroupID == box.BasicGroupID))
            {
                // The chosen item has to belong to the group of the box, which the fixed numbers
                // in Uses would hardly meet.
                yield return new Use(Protocol.CS_ITEM_CHOICE_USE_REQ, "AKN", thing, thing, [(int)picked.ItemIndex]);
            }
        }
        foreach ((uint row, CGameTable.SItemCollection collection) in Data.Collections.ThingRows)
        {
            CGameTable.SItemCollectData place = collection.ListCollectData[0];
            // The thing gets the enchantment its place in the collection asks for.
            Belonging thing = Thing(Data.Items[place.GetItemSlot(0)], place.ItemEnchant);
            yield return new Use(Protocol.CS_ITEM_COLLECTION_REGIST_REQ, "KAKK", thing, thing, [(int)row, 0, 0]);
        }
    }

    private void Refused(Use use, string why, Action<Belonging, Belonging>? hinder = null, int money = Plenty)
    {
        if (Changes(use, hinder, money))
        {
            _faults.Add($"{use}: {why}");
        }
    }

    /// <summary>Sends a request with a full bag and purse. True if anything in them has changed.</summary>
    private bool Changes(Use use, Action<Belonging, Belonging>? hinder = null, int money = Plenty)
    {
        Character character = _hero.Character;
        // After a plain refusal the bag is still as it was and is used again. A thing from the
        // tables isn't in the pattern, so it has to be added.
        if (_isSpoilt || character.Find(use.Thing.Uid) == null)
        {
            character.Bag = [.. _bag.Append(use.Thing).DistinctBy(static thing => thing.Uid)
                .Select(static thing => thing.Part(thing.Count).Made(thing.Uid))];
            Array.ForEach([.. character.Worn, character.Stones], Array.Clear);
            _hero.Account.Shelves.Clear();
            _hero.Stand(_place);
        }
        (character.Gold, _hero.Account.Diamonds) = (money, money);
        // The obstacle is set after the bag is filled, which would remove it, and on the
        // character's own pieces.
        hinder?.Invoke(character.Find(use.Thing.Uid)!, character.Find(use.Other.Uid)!);
        (int at, int number) = (_bag.IndexOf(use.Thing), 0);
        // C goes on from the thing's place and wraps around: in a bag of 30, a thing at 28 is
        // followed by 29, 0 and 1. A thing outside the pattern has place -1, so C starts at 0.
        AnyRequest.Send(_player, use.Request, use.Order, field => field switch
        {
            'A' => use.Thing.Uid,
            'B' => use.Other.Uid,
            'C' => _bag[++at % _bag.Count].Uid,
            'N' => (ulong)use.Count,
            _ => (ulong)use.Numbers[number++],
        });
        // The last comparison is for things from the tables, which IsWhole doesn't look at. A
        // thing that is gone has no count and so differs too.
        bool changes = (character.Gold, _hero.Account.Diamonds) != (money, money) || !IsWhole()
            || character.Find(use.Thing.Uid)?.Count != use.Thing.Count;
        // An obstacle alters the bag even if the request is refused, so it may not stay for the
        // next attempt.
        _isSpoilt = changes || hinder != null;
        return changes;
    }

    /// <summary>
    /// Only the pieces of the pattern are compared, so things gained in addition don't count as a
    /// change.
    /// </summary>
    private bool IsWhole() => _bag.TrueForAll(thing => _hero.Character.Find(thing.Uid) is { } now
        && (now.Count, now.Enchant, now.Soul, now.Redraws) == (thing.Count, thing.Enchant, thing.Soul, thing.Redraws));

    private sealed record Use(int Request, string Order, Belonging Thing, Belonging Other, int[] Numbers, int Count = Asked)
    {
        public override string ToString() => $"{Protocol.Name(Request)} {Thing.Index} {Other.Index}";
    }
}
