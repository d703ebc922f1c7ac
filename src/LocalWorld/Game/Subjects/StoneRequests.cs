/*
 * Raises the level and grade of soul stones and draws new effects for finished ones. Each action
 * runs a chain of checks that ends in the payment, and only then rolls the dice, so the scroll or
 * second stone is used up however the roll falls. New effects take two requests: Redraw puts them
 * into Offered, and Choose either moves them to Drawn or drops them. Because Offered stays on the
 * stone in between, OfferWaiting can ask again when a hero is greeted and after each choice.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Growth of soul stones: enchanting, raising their grade, and drawing their effects again.</summary>
internal sealed partial class StoneRequests(World world) : Requests(world)
{
    private const int Thousandths = 1000;
    /// <summary>
    /// A stone gains an effect on reaching level 5, 10, 15 and so on.
    /// </summary>
    private const int LinesEvery = 5;
    private const EItemGrade Highest = EItemGrade.IG_LEGENDRY;

    /// <summary>Repeats the question about new effects, which a lost connection may have interrupted.</summary>
    public override void Greet(Hero hero) => OfferWaiting(hero);

    /// <summary>
    /// Asks the player about a soul stone's new effects. It may also come from the storage, where it was put before the decision.
    /// One is asked about at a time.
    /// </summary>
    public static void OfferWaiting(Hero hero)
    {
        // Offered is non-empty only while a decision is open, which makes it the sign to look for.
        // No scroll is involved in the repeated question, so its number is sent as 0.
        if (hero.Character.Bag.Find(static thing => thing.Offered.Length > 0) is { } stone)
        {
            Offer(hero, ERR_SUCCESS, (stone.Uid, 0), stone.Offered);
        }
    }

    /// <summary>Uses a scroll, which may raise the stone's level by one.</summary>
    public static void Enchant(Hero hero, Belonging stone, Belonging scroll)
    {
        (ulong uid, ulong with) = (stone.Uid, scroll.Uid);
        // The caller has to pass a soul stone: the row is used below without a test for null.
        CGameTable.SItemDataSoulStone row = Row(hero, stone)!;
        (uint, int) next = (row.m_SoulStoneEnchantGroupID, stone.Enchant + 1);
        // Steps are found by group and the level to be reached, so a stone at level 4 looks up 5.
        // No step means that the group ends here.
        CGameTable.SItemEnchantSoulStone? step = hero.Zone.Data.Growth.StoneSteps.GetValueOrDefault(next);
        // The test for a missing step must come before the payment, which reads the price from it.
        Protocol.ErrorCode result = !IsScroll(hero, scroll, EItemSubType.ICT_ENCHANTSCROLL_SOULSTONE) ? ERR_INVALID_ITEM
            : step == null || stone.Enchant >= row.m_MaxEnchantCount ? ERR_ITEM_CANNOT_ENCHANT
            : stone.Locked ? ERR_IS_SAFELOCK_ITEM
            : hero.Pay(EPropertType.GOLD, step.Enchant_Gold);
        bool better = false;
        uint effect = 0;
        if (result == ERR_SUCCESS)
        {
            hero.Bag.Take(scroll, 1);
            // The table holds the chance of failure here, unlike in Evolve. With 300, rolls of 300
            // to 999 succeed, which is 70%.
            better = hero.Zone.Luck.Next(Thousandths) >= step!.Failed_Prob;
            if (better)
            {
                stone.Enchant++;
                if (stone.Enchant % LinesEvery == 0)
                {
                    effect = hero.Zone.Data.Growth.DrawStoneEffect(hero.Zone.Luck);
                    // Zeros are empty lines and are dropped first, so the new effect follows the
                    // known ones: [7, 0, 0] and 9 become [7, 9].
                    stone.Drawn = [.. stone.Drawn.Where(static known => known != 0), effect];
                }
                Changed(hero, stone);
            }
        }
        // Effect 0 says that no line was added, which is also the case for a success between two
        // multiples of 5.
        EnchantRequests.Answer(hero, EItemType.IT_SOUL_STONE, result, (uid, with), better, (int)effect);
    }

    /// <summary>Raises a stone's grade, with the same level and effects. That may fail; the second stone and the gold are used up in any case.</summary>
    [Request(Protocol.CS_STONE_UPGRADE_REQ)]
    private void Evolve(Hero hero, ulong uid, ulong with)
    {
        Belonging? stone = hero.Character.Find(uid);
        Belonging? second = hero.Character.Find(with);
        CGameTable.SItemDataSoulStone? row = Row(hero, stone);
        CGameTable.SItemDataSoulStone? other = Row(hero, second);
        // The first stone must be fully enchanted and below the highest grade. The second needs
        // the same grade and slot, but its level isn't looked at. Only the second must not be
        // worn, since Replace puts the successor of the first back in its place.
        Protocol.ErrorCode result = row == null || other == null || stone == second ? ERR_INVALID_ITEM
            : row.m_Grade >= Highest || stone!.Enchant < row.m_MaxEnchantCount ? ERR_STONE_UPGRADE_ENCHANT
            : row.m_Grade != other.m_Grade ? ERR_STONE_UPGRADE_GRADE
            : row.m_EquipSlot != other.m_EquipSlot ? ERR_STONE_UPGRADE_COLOR
            : stone.Locked || second!.Locked || hero.Bag.IsWorn(second) ? ERR_IS_SAFELOCK_ITEM
            : hero.Pay(EPropertType.GOLD, row.m_EvolutionGold);
        bool evolved = false;
        if (result == ERR_SUCCESS)
        {
            // The second stone goes before the roll, so failure costs it too.
            hero.Bag.Take(second!, second!.Count);
            evolved = hero.Zone.Luck.Next(Thousandths) < row!.m_EvolutionSuccessProb;
            if (evolved)
            {
                Replace(hero, stone!, row.m_EvolutionID);
            }
        }
        // A new index is sent only after success; the fourth value of the answer is 0 for success
        // and 1 for failure or refusal.
        int stoneNow = (int)(evolved ? row!.m_EvolutionID : 0);
        hero.Send(Answers.SC_STONE_UPGRADE_ACK(result, uid, with, evolved ? 0 : 1, stoneNow, hero.Character.Gold, 0, 0));
    }

    [Request(Protocol.CS_STONE_REGRANT_REQ)]
    private void Redraw(Hero hero, ulong uid, ulong with)
    {
        Belonging? stone = hero.Character.Find(uid);
        Belonging? scroll = hero.Character.Find(with);
        CGameTable.SItemDataSoulStone? row = Row(hero, stone);
        // Only stones of the highest grade at their full level can be drawn again, and each stone
        // only a limited number of times.
        Protocol.ErrorCode result = row == null || !IsScroll(hero, scroll, EItemSubType.ICT_RENEWALSCROLL_SOULSTONE) ? ERR_INVALID_ITEM
            : row.m_Grade < Highest || stone!.Enchant < row.m_MaxEnchantCount ? ERR_STONE_REGRANT_ENCHANT
            : stone.Locked ? ERR_IS_SAFELOCK_ITEM
            : stone.Redraws >= CSoulStoneHelper.MAX_REGRANT_COUNT ? ERR_STONE_REGRANT_COUNT
            : hero.Pay(EPropertType.GOLD, row.m_RegrantGold);
        if (result == ERR_SUCCESS)
        {
            hero.Bag.Take(scroll!, 1);
            // The draw itself is counted, so keeping the old effects later doesn't give it back.
            stone!.Redraws++;
            hero.Bag.TellChanged(stone);
            // Drawn stays as it is until Choose decides.
            stone.Offered = hero.Zone.Data.Growth.DrawStoneEffects(hero.Zone.Luck, stone.Enchant);
        }
        Offer(hero, result, (uid, with), result == ERR_SUCCESS ? stone!.Offered : []);
    }

    private static void Offer(Hero hero, Protocol.ErrorCode result, (ulong Stone, ulong Scroll) given, uint[] drawn)
    {
        hero.Send(Answers.SC_STONE_REGRANT_ACK(result, given.Stone, given.Scroll, [.. drawn], 0, 0, 0));
    }

    [Request(Protocol.CS_STONE_REGRANT_CONFIRM_REQ)]
    private void Choose(Hero hero, ulong uid, int choice)
    {
        // Any choice other than 1 keeps the old effects.
        bool takes = choice == 1;
        Belonging? stone = hero.Character.Find(uid);
        bool known = stone is { Offered.Length: > 0 };
        // The right side of the assignment is read in full first, so Offered can be moved to Drawn
        // and emptied in one step.
        if (known)
        {
            (stone!.Drawn, stone.Offered) = (takes ? stone.Offered : stone.Drawn, []);
            Changed(hero, stone);
        }
        hero.Send(known && takes ? Answers.SC_STONE_REGRANT_CONFIRM_ACK(0, uid, 1, [.. stone!.Drawn.Select(static effect => (int)effect)])
            : Answers.SC_STONE_REGRANT_CONFIRM_ACK(known ? ERR_SUCCESS : ERR_INVALID_ITEM, uid, takes ? 1 : 0));
        // Another stone may still be waiting for a decision, and its question follows now.
        OfferWaiting(hero);
    }

    /// <summary>
    /// A missing thing and a thing of another kind both give null, so callers need just one test.
    /// </summary>
    private static CGameTable.SItemDataSoulStone? Row(Hero hero, Belonging? stone) =>
        hero.Zone.Data.Items.GetValueOrDefault(stone?.Index ?? 0) as CGameTable.SItemDataSoulStone;

    /// <summary>
    /// A locked scroll is treated like a wrong one, which protects it from being used up.
    /// </summary>
    private static bool IsScroll(Hero hero, Belonging? thing, EItemSubType type) =>
        thing is { Locked: false }
            && hero.Zone.Data.Items.GetValueOrDefault(thing.Index) is CGameTable.SItemDataConsumption row
            && row.ItemSubType == type;

    private static void Changed(Hero hero, Belonging stone)
    {
        hero.Bag.TellChanged(stone);
        if (hero.Bag.IsWorn(stone))
        {
            hero.Refresh();
        }
    }

    /// <summary>Replaces a stone by another one, also where it was worn.</summary>
    private void Replace(Hero hero, Belonging stone, uint index)
    {
        // The places are noted before the old stone is taken, while its number can still be looked
        // up in Stones. A stone that wasn't worn gives an empty list.
        int[] places = [.. Enumerable.Range(0, hero.Character.Stones.Length).Where(place => hero.Character.Stones[place] == stone.Uid)];
        hero.Bag.Take(stone, stone.Count);
        // The successor is a new thing with its own number. Redraws and Offered aren't carried
        // over and start at their defaults.
        var next = new Belonging
        {
            Uid = World.Accounts.NextThing(),
            Index = index,
            Count = 1,
            Enchant = stone.Enchant,
            Drawn = stone.Drawn,
        };
        hero.Bag.Add(next);
        // The new stone must be in the bag before this, because Wear only gets its number.
        Array.ForEach(places, place => BagRequests.Wear(hero, place, next.Uid, may: true));
    }
}
