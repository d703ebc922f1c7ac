/*
 * Swaps an item or a number of runes for another kind in the same exchange group, paid in DIA at a
 * nearby exchange store. The request handler checks the distance, then the private Exchange checks
 * the goods and the weekly limit, takes the payment, and only then hands over the new goods and
 * raises the count. Counts and Exchange both read the week's numbers through ThisWeek, which
 * empties them when a new week has begun.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Exchanges of an item for another one of the same group and quality, a limited number of times each week. Several runes can be exchanged at once.</summary>
internal sealed partial class ExchangeRequests(World world) : Requests(world)
{
    private const float Reach = 20;

    [Request(Protocol.CS_ITEM_CHANGE_STORE_COUNT_LIST_REQ)]
    private void Counts(Hero hero)
    {
        Dictionary<int, int> exchanged = ThisWeek(hero.Character);
        List<CNetData.CItemChangeCountInfo> itemChangeCounts = [];
        foreach ((int type, int used) in exchanged)
        {
            itemChangeCounts.Add(new CNetData.CItemChangeCountInfo { nEquipSlot = type, nChaneCount = used });
        }
        hero.Send(Answers.SC_ITEM_CHANGE_STORE_COUNT_LIST_ACK(0, itemChangeCounts));
    }

    [Request(Protocol.CS_ITEM_CHANGE_STORE_REQ)]
    private void Exchange(Hero hero, ulong uid, uint wanted, int count, uint placement, uint given)
    {
        hero.Send(Answers.SC_ITEM_CHANGE_STORE_ACK(!IsNear(hero, placement) ? ERR_NO_STORE : Exchange(hero, uid, given, wanted, count)));
    }

    private static Protocol.ErrorCode Exchange(Hero hero, ulong uid, uint given, uint wanted, int count)
    {
        GameData data = hero.Zone.Data;
        // Runes have no uid of their own here: 0 means that given and count describe them. For
        // other items, uid must find the very item.
        bool runes = uid == 0;
        Belonging? thing = hero.Character.Find(uid);
        // Both sides must belong to the same group, and uid 0 is accepted for runes only. Other
        // items must be exchanged as a whole stack: count 1 for a stack of 3 is refused. An item
        // that wasn't found fails too, as its missing Index never equals given.
        if (!data.ExchangeGroups.Given.TryGetValue(given, out int group)
            || data.ExchangeGroups.Wanted.GetValueOrDefault(wanted) != group
            || wanted == given
            || data.Runes.Contains(given) != runes
            || (!runes && (thing?.Index != given || thing.Count != count))
            || count < 1)
        {
            return ERR_INVALID_ITEM;
        }
        if (thing != null && (thing.Locked || hero.Bag.IsWorn(thing) || thing.Runes.Any(static rune => rune != 0)))
        {
            return ERR_INVALID_ITEM;
        }
        int type = runes ? ExchangeRules.Runes : ExchangeRules.KindOf(data.Items[given].Equip_Slot);
        Dictionary<int, int> exchanged = ThisWeek(hero.Character);
        if (ExchangeRules.Left(data.Events, type, exchanged.GetValueOrDefault(type)) < 1)
        {
            return ERR_EXCEEDED_STORE_BUY_COUNT;
        }
        // The cast makes the multiplication 64 bits wide. 100,000 pieces at 50,000 would be
        // 5,000,000,000, too much for an int.
        long price = (long)count * ExchangeRules.Price(data.ExchangeCosts, group, thing?.Enchant ?? 0, thing?.Soul > 0, runes);
        // Taking the runes is part of the payment, so too few runes make it fail. Nothing is given
        // or counted then.
        Protocol.ErrorCode paid = hero.Pay(EPropertType.DIA, price, () =>
            !runes || BagRequests.TakeRunes(hero, given, count) ? ERR_SUCCESS : ERR_NO_ITEM_COUNT);
        if (paid != ERR_SUCCESS)
        {
            return paid;
        }
        if (runes)
        {
            BagRequests.GiveRunes(hero, [new Goods(wanted, count)]);
        }
        else
        {
            hero.Bag.Take(thing!, count);
            // Only Index changes; the rest stays as Part returned it.
            hero.Bag.Give(thing!.Part(count) with { Index = wanted });
        }
        // One request counts once, whatever its size: 10 runes cost ten times the price but use up
        // one exchange.
        exchanged[type] = exchanged.GetValueOrDefault(type) + 1;
        return ERR_SUCCESS;
    }

    /// <summary>The week's exchanges by kind. They start again each week.</summary>
    private static Dictionary<int, int> ThisWeek(Character character)
    {
        // The reset happens on first access in a new week, so no timer is needed. The returned
        // dictionary is the character's own, and changes to it are kept.
        if (character.ExchangedIn != GuildBook.Week)
        {
            character.ExchangedIn = GuildBook.Week;
            character.Exchanged.Clear();
        }
        return character.Exchanged;
    }

    /// <summary>
    /// The placement comes from the client, so it must match a person in the player's zone, at most
    /// Reach away, whose store is of the exchange type.
    /// </summary>
    private static bool IsNear(Hero hero, uint placement) =>
        hero.Zone.Entities.OfType<Person>().Any(person =>
            person.Placement.Index == placement
                && person.DistanceTo(hero) <= Reach
                && hero.Zone.Data.Stores.GetValueOrDefault(person.Placement.Store).Store_Type == ENpcShopType.NST_ITEMCHANGE);
}
