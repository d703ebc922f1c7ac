/*
 * Sells random cards and turns the chosen one into timed effects on the hero. Draw takes the
 * payment and stores the cards in the character's LampCards, List sends them again on request, and
 * Choose empties the list whether or not the card is used. A card is an array of effect numbers,
 * and its position in the list is the slot that the client sends back.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>The Lamp Fair. Players draw cards with one to four effects, and choose one of them for six hours.</summary>
internal sealed partial class LampRequests(World world) : Requests(world)
{
    private const double Burns = 6 * 3600;

    /// <summary>Chances of a card with one effect, two, and so on, in per cent.</summary>
    private static readonly int[] s_chances = [60, 25, 12, 3];
    private static readonly int[] s_counts = [1, 2, 3, 4];

    [Request(Protocol.CS_PREMIUMBUFF_STORAGE_REQ)]
    private void List(Hero hero) => hero.Send(Answers.SC_PREMIUMBUFF_STORAGE_ACK(Waiting(hero)));

    /// <summary>Draws new cards. They replace earlier ones from which the player hasn't chosen.</summary>
    [Request(Protocol.CS_PREMIUMBUFF_GACHA_REQ)]
    private void Draw(Hero hero, int index, int cards)
    {
        GameData data = hero.Zone.Data;
        // An unknown index leaves the default row, whose Index of 0 is refused below before
        // anything is paid.
        CGameTable.SPremiumBuff row = data.Lamps.IsKey(index) ? data.Lamps.GetValue(index) : default;
        int price = row.PremiumBuff_DiaValue * cards, tickets = row.PremiumBuff_ItemValue * cards;
        Protocol.ErrorCode result = row.Index == 0 || cards is not (1 or Protocol.MAX_PREMIUMBUFF_GACHA_CARD_CNT) ? ERR_WRONG_PARAMETER
            : hero.Pay([new(row.PremiumBuff_ItemIndex, tickets), new(EPropertType.DIA, price)]);
        if (result != ERR_SUCCESS)
        {
            hero.Send(Answers.SC_PREMIUMBUFF_GACHA_ACK(result));
            return;
        }
        hero.Character.LampCards = [.. Enumerable.Range(0, cards).Select(_ => Card(hero.Zone.Luck, data.LampEffects))];
        hero.Send(Answers.SC_PREMIUMBUFF_GACHA_ACK(result, Waiting(hero)));
    }

    [Request(Protocol.CS_SELECT_PREMIUMBUFF_REQ)]
    private void Choose(Hero hero, int place, bool keeps)
    {
        // Gives null for a place outside the list, also after the cards have been cleared by an
        // earlier choice.
        uint[]? card = hero.Character.LampCards.ElementAtOrDefault(place);
        CNetMsg answer = Answers.SC_SELECT_PREMIUMBUFF_ACK(card == null ? ERR_WRONG_PARAMETER : ERR_SUCCESS);
        if (card != null)
        {
            hero.Character.LampCards.Clear();
            if (!keeps)
            {
                // The effects of an earlier card end before the new ones are added; the other way
                // round, the new ones would be ended too.
                Array.ForEach(hero.Zone.Data.LampEffects, hero.Effects.End);
                Array.ForEach(card, effect => hero.Effects.Add(effect, Burns));
            }
            answer = Answers.SC_SELECT_PREMIUMBUFF_ACK(0, Record(place, keeps ? [] : card));
        }
        hero.Send(answer);
    }

    private static uint[] Card(Random luck, uint[] effects)
    {
        uint[] mixed = [.. effects];
        luck.Shuffle(mixed);
        // Takes the start of a shuffled copy, so one entry can't be drawn twice for a card, and
        // the shared table keeps its order. A count of 3 has the chance at position 2, which is
        // 12, so both arrays must have the same length.
        return mixed[..Math.Min(mixed.Length, GrowthTables.Draw(luck, s_counts, static count => s_chances[count - 1]))];
    }

    private static List<CNetData.PremiumBuffStorage> Waiting(Hero hero) =>
        [.. hero.Character.LampCards.Select(static (card, place) => Record(place, card))];

    private static CNetData.PremiumBuffStorage Record(int place, uint[] effects)
    {
        var record = new CNetData.PremiumBuffStorage { m_nSlot = place };
        effects.CopyTo(record.m_nBuff, 0);
        return record;
    }
}
