/*
 * Handles requests to put a rune into an item's socket, to take it out, and to fuse runes in
 * pairs. SetIn and Compose work out their result in a chain of conditions whose last link takes
 * the rune or the payment, so nothing is used up unless the checks before it passed. Items and bag
 * change only after that, and an answer is sent in either case. SetIn and TakeOut finish a change
 * through Changed, which reports the item and refreshes the hero.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Runes: inserting, removing and fusing them.</summary>
internal sealed partial class RuneRequests(World world) : Requests(world)
{
    private const int Thousandths = 1000;
    private const int MostAtOnce = 80;

    [Request(Protocol.CS_EQUIP_RUNE_REQ)]
    private void SetIn(Hero hero, ulong uid, uint socket, uint rune)
    {
        Belonging? thing = hero.Character.Find(uid);
        CGameTable.SItemData? row = hero.Zone.Data.Items.GetValueOrDefault(thing?.Index ?? 0);
        // Each entry of the list is the enchant level from which that socket opens, and -1 marks a
        // socket the item lacks. With [0, 5], socket 1 needs Enchant 5 and socket 2 gives -1. The
        // next condition relies on -1 for a missing item too, as it uses the item after that test.
        int opensAt = Sockets(row) is var sockets && socket < sockets.Count ? sockets[(int)socket] : -1;
        // TakeRunes has to stay last, because it already uses up the rune. An occupied socket is
        // refused rather than overwritten.
        Protocol.ErrorCode result = opensAt < 0 || thing!.Enchant < opensAt || thing.Runes[socket] != 0 ? ERR_WRONG_PARAMETER
            : !hero.Zone.Data.Growth.Runes.TryGetValue(rune, out CGameTable.SRuneData kind)
                || kind.RuneEquipType != row!.Equip_Slot ? ERR_INVALID_ITEM
            : !BagRequests.TakeRunes(hero, rune, 1) ? ERR_NO_ITEM_COUNT : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            thing!.Runes[socket] = rune;
            Changed(hero, thing);
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_STONE_EQUIP, rune);
        }
        hero.Send(Answers.SC_EQUIP_RUNE_ACK(result));
    }

    [Request(Protocol.CS_UNEQUIP_RUNE_REQ)]
    private void TakeOut(Hero hero, ulong uid, int socket)
    {
        Belonging? thing = hero.Character.Find(uid);
        // A missing item, a socket out of range and an empty socket all give 0 here, so one test
        // covers them.
        uint rune = thing?.Runes.ElementAtOrDefault(socket) ?? 0;
        if (rune != 0)
        {
            thing!.Runes[socket] = 0;
            Changed(hero, thing);
            BagRequests.GiveRunes(hero, [new Goods(rune)]);
        }
        hero.Send(Answers.SC_UNEQUIP_RUNE_ACK(rune != 0 ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
    }

    /// <summary>Fuses pairs of runes, each pair separately. If a fusion fails, one of the two is lost.</summary>
    [Request(Protocol.CS_RUNE_COMPOSE_REQ)]
    private void Compose(Hero hero, uint rune, uint count)
    {
        bool grows = hero.Zone.Data.Growth.RuneSteps.TryGetValue(rune, out CGameTable.SRuneEnchantData step)
            && step.EnchantedRuneIndex != 0;
        // The price is per rune put in, not per pair: 10 runes cost 10 times Gold.
        long price = step.Gold * (long)count;
        Protocol.ErrorCode result = !grows || count is 0 or > MostAtOnce || count % 2 != 0 ? ERR_WRONG_PARAMETER
            : hero.Pay(EPropertType.GOLD, price, () =>
                BagRequests.TakeRunes(hero, rune, (int)count) ? ERR_SUCCESS : ERR_NO_ITEM_COUNT);
        CNetMsg answer = Answers.SC_RUNE_COMPOSE_ACK(result);
        if (result == ERR_SUCCESS)
        {
            // Next gives 0 to 999, so a probability of 300 succeeds for 0 to 299, which is 30%.
            // Ten runes make five results, and a failed pair yields one rune of the old kind.
            uint[] made = [.. Enumerable.Range(0, (int)count / 2)
                .Select(_ => hero.Zone.Luck.Next(Thousandths) < step.EnchantProbability ? step.EnchantedRuneIndex : rune)];
            BagRequests.GiveRunes(hero, made.Select(static one => new Goods(one)));
            answer = Answers.SC_RUNE_COMPOSE_ACK(result, [.. made]);
        }
        hero.Send(answer);
    }

    /// <summary>
    /// Other kinds of items, and a missing row, get an empty list and so have no socket to fill.
    /// </summary>
    private static List<int> Sockets(CGameTable.SItemData? row) => row switch
    {
        CGameTable.SItemDataWeapon weapon => weapon.RuneSocketConditions,
        CGameTable.SItemDataArmor armour => armour.RuneSocketConditions,
        CGameTable.SItemDataAccessory jewel => jewel.RuneSocketConditions,
        _ => [],
    };

    private static void Changed(Hero hero, Belonging thing)
    {
        hero.Bag.TellChanged(thing);
        hero.Refresh();
    }
}
