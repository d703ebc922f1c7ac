/*
 * Lists, draws and locks the effects of crafted places. The state lies in the character's
 * Growth.Places, where Craft enters a place once its first payment succeeds; a place without an
 * entry is neither listed nor lockable. Craft replaces the effects with the result of Draw, which
 * keeps the locked lines.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Crafted places of the body. Each has three random effects, which can be locked and drawn again.</summary>
internal sealed partial class SlotCraftRequests(World world) : Requests(world)
{
    /// <summary>Draws the effects that aren't locked. Each is drawn separately, so the shown chances are always right.</summary>
    public static int[] Draw(Random luck, GrowthTables tables, int place, CraftedPlace before)
    {
        // The place must be known, as both lookups throw otherwise; Craft checks that before it
        // draws.
        CGameTable.SSlotCraftGroup[] effects = [.. tables.PlaceOptions[tables.Places[place].Craft_OptionGroup_ID]];
        int DrawEffect() => GrowthTables.Draw(luck, effects, static row => row.Option_Prob).EffectID;
        return [.. before.Effects.Select((effect, line) => before.Locks[line] ? effect : DrawEffect())];
    }

    [Request(Protocol.CS_SLOT_ENCHANT_INFO_REQ)]
    private void List(Hero hero)
    {
        hero.Send(Answers.SC_SLOT_ENCHANT_INFO_ACK([.. hero.Character.Growth.Places.Select(static entry =>
            (entry.Key, entry.Value.Effects[0], entry.Value.Effects[1], entry.Value.Effects[2],
                entry.Value.Locks[0], entry.Value.Locks[1], entry.Value.Locks[2]))]));
    }

    [Request(Protocol.CS_SLOT_ENCHANT_REQ)]
    private void Craft(Hero hero, int place, uint chisel)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        bool known = tables.Places.TryGetValue(place, out CGameTable.SSlotCraft row);
        // A place that was never crafted starts with a fresh object, which is stored only after
        // payment.
        CraftedPlace crafted = hero.Character.Growth.Places.GetValueOrDefault(place) ?? new CraftedPlace();
        int locks = crafted.Locks.Count(static locked => locked);
        int price = SlotCraftCostCalculator.Price(row, locks);
        // With all lines locked there would be nothing to draw, so that is refused before paying.
        // Chisel 0 is excluded separately, because it would match a row whose second item is 0.
        // Both costs go into a single payment.
        Protocol.ErrorCode result =
            !known || locks == CraftedPlace.Lines || chisel == 0 || (chisel != row.Item_ID && chisel != row.Item_ID_2) ? ERR_WRONG_PARAMETER
            : hero.Pay([new(chisel, row.Item_Count), new(EPropertType.DIA, price)]);
        CNetMsg answer = Answers.SC_SLOT_ENCHANT_ACK(result);
        if (result == ERR_SUCCESS)
        {
            crafted.Effects = Draw(hero.Zone.Luck, tables, place, crafted);
            hero.Character.Growth.Places[place] = crafted;
            answer = Answers.SC_SLOT_ENCHANT_ACK(result, place, crafted.Effects[0], crafted.Effects[1], crafted.Effects[2]);
            hero.Refresh();
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_SLOT_ENCHANT_LOCK_REQ)]
    private void Lock(Hero hero, int place, int line, bool locked)
    {
        // Both tests are needed, as the line indexes an array and the place a dictionary. A lock
        // changes nothing at once; the next Craft reads it.
        bool may = line is >= 0 and < CraftedPlace.Lines && hero.Character.Growth.Places.ContainsKey(place);
        if (may)
        {
            hero.Character.Growth.Places[place].Locks[line] = locked;
        }
        hero.Send(Answers.SC_SLOT_ENCHANT_LOCK_ACK(may ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
    }
}
