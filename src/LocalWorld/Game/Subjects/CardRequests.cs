/*
 * Puts creature cards from the bag into the player's book and fuses pairs of cards into new ones.
 * Register and RegisterMany share one path: Things finds the cards, HandIn checks and takes them
 * with their price, and Draw then gives each one an effect and writes it into Collected.Cards.
 * They differ in what they report, the drawn effect or the stored one. Fuse also starts with
 * Things, but changes the bag and leaves the book alone. A card can be locked in the bag and,
 * separately, in the book; Things checks the first lock and HandIn the second.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Creature cards. A card that is put into the book gets a random effect, and two cards can be fused into a new one.</summary>
internal sealed partial class CardRequests(World world) : Requests(world)
{
    public const int BetterOneIn = 4;
    private const int MostAtOnce = 20;

    public void TellAll(Hero hero)
    {
        const int OnlyPage = 1;
        hero.Send(Answers.SC_MONSTER_CARD_LIST_NOTI(OnlyPage,
            [.. hero.Character.Collected.Cards.Select(static own => Entry(own.Key, own.Value))]));
    }

    /// <summary>Puts cards into the book. The answer contains the drawn effects; the client itself keeps the old one if it is better.</summary>
    [Request(Protocol.CS_MONSTER_CARD_REGIST_REQ)]
    private void Register(Hero hero, int unused, int unused2, bool keeps, List<ulong> uids)
    {
        Belonging[]? things = Things(hero, uids);
        Protocol.ErrorCode result = HandIn(hero, things, keeps);
        // Draw runs while this list is built, so it must come after HandIn. If HandIn failed,
        // Cards is empty and nothing is drawn.
        CNetMsg answer = Answers.SC_MONSTER_CARD_REGIST_ACK(result, 0, [.. Cards(result, things).Select(card =>
            new CNetHandler.CMonsterRegistResult
            {
                m_nCardID = card,
                m_nAreaGroupID = hero.Zone.Data.Collections.Cards[card].AreaGroupId,
                m_nEffectID = (int)Draw(hero, card, keeps),
                m_byReg = 1,
                m_bProtectUse = keeps,
            })]);
        hero.Refresh();
        hero.Send(answer);
        Count(hero, result, things);
    }

    /// <summary>
    /// Tells the quests about each card that was put in. On failure it walks an empty array, so
    /// things may be null then.
    /// </summary>
    private void Count(Hero hero, Protocol.ErrorCode result, Belonging[]? things) =>
        Array.ForEach(result == ERR_SUCCESS ? things! : [], thing =>
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_COLLECTION_CNT, thing.Index));

    /// <summary>Puts several cards into the book. The answer contains the effects that the cards have now.</summary>
    [Request(Protocol.CS_MONSTER_CARD_MULTIE_REGIST_REQ)]
    private void RegisterMany(Hero hero, bool keeps, List<ulong> uids)
    {
        Belonging[]? things = Things(hero, uids);
        Protocol.ErrorCode result = HandIn(hero, things, keeps);
        CNetMsg answer = Answers.SC_MONSTER_CARD_MULTIE_REGIST_ACK(result, 0, keeps, 0, [.. Cards(result, things).Select(card =>
        {
            // The returned effect is dropped on purpose: with keeps the card may have held on to
            // its old one, and Entry reads what is stored now.
            Draw(hero, card, keeps);
            return Entry(card, hero.Character.Collected.Cards[card]);
        })]);
        hero.Refresh();
        hero.Send(answer);
        Count(hero, result, things);
    }

    [Request(Protocol.CS_MONSTER_CARD_COMPOSE_REQ)]
    private void Fuse(Hero hero, List<ulong> uids)
    {
        CollectionRules rules = hero.Zone.Data.Collections;
        Belonging[]? copies = Things(hero, uids);
        // The first card sets the grade that the others must match. Without cards it stays 0 and
        // arePairs becomes false through the null check.
        int grade = copies is { Length: > 0 } ? Grade(rules, copies[0]) : 0;
        bool fuses = rules.CardFusions.TryGetValue(grade, out int pair);
        // The table gives the price of one pair, so 6 cards cost three times that. The cast to
        // long keeps the product from overflowing.
        long price = pair * (long)(copies?.Length / 2 ?? 0);
        // The same number may be sent several times to use several cards of one stack. CountBy
        // adds these up, so a stack of 3 may be named three times but not four.
        bool arePairs = copies != null && fuses && copies.Length % 2 == 0
            && Array.TrueForAll(copies, copy => Grade(rules, copy) == grade)
            && copies.CountBy(static copy => copy).All(static used => used.Key.Count >= used.Value);
        Protocol.ErrorCode result = !arePairs ? ERR_WRONG_PARAMETER : ERR_SUCCESS;
        // The new cards are drawn before payment, because Pay gets the step that puts them into
        // the bag.
        int[] made = result == ERR_SUCCESS ? [.. Enumerable.Range(0, copies!.Length / 2).Select(_ => Make(hero, grade))] : [];
        if (result == ERR_SUCCESS)
        {
            // Counts the stacks that the fusion uses up. The old cards are still in the bag when
            // the new ones are given, so Give is told how many places will become free: using 2 of
            // a stack of 2 frees one place, using 2 of 3 frees none.
            int freed = copies!.CountBy(static copy => copy).Count(static used => used.Key.Count == used.Value);
            result = hero.Pay(EPropertType.GOLD, price, () =>
                hero.Bag.Give([.. made.Select(static card => new Goods((uint)card))], freed: freed));
        }
        if (result == ERR_SUCCESS)
        {
            // Repeated entries take one card each, so a stack named twice loses two.
            Array.ForEach(copies!, copy => hero.Bag.Take(copy, 1));
        }
        hero.Send(Answers.SC_MONSTER_CARD_COMPOSE_ACK(result, [.. made.Select(static card => (uint)card)]));
    }

    [Request(Protocol.CS_MONSTER_CARD_LOCK_REQ)]
    private void Lock(Hero hero, int card, byte locked)
    {
        // This is the lock of the book entry. While it is set, HandIn refuses to register another
        // copy, so the effect can't be replaced.
        OwnCard? own = hero.Character.Collected.Cards.GetValueOrDefault(card);
        if (own != null)
        {
            own.Locked = locked != 0;
        }
        hero.Send(Answers.SC_MONSTER_CARD_LOCK_ACK(own != null ? ERR_SUCCESS : ERR_WRONG_PARAMETER, (uint)card, locked));
    }

    /// <summary>
    /// Needs a card that is in the card table, or the lookup throws. Things lets no others through.
    /// </summary>
    private static int Grade(CollectionRules rules, Belonging card) => (int)rules.Cards[(int)card.Index].MonsterGrade;

    private static CNetData.CMonsterCollectionData Entry(int card, OwnCard own) =>
        new() { m_nCardID = card, m_nEffectID = (int)own.Effect, m_byLock = (byte)(own.Locked ? 1 : 0) };

    private static IEnumerable<int> Cards(Protocol.ErrorCode result, Belonging[]? things) =>
        result == ERR_SUCCESS ? things!.Select(static thing => (int)thing.Index) : [];

    /// <summary>The player's cards with these numbers; null if one is missing or locked.</summary>
    private static Belonging[]? Things(Hero hero, List<ulong> uids)
    {
        // Numbers that aren't found, are locked or aren't cards drop out here, and the comparison
        // of lengths below then rejects the whole request. A repeated number stays in twice;
        // HandIn refuses that, while Fuse accepts it within the size of the stack.
        Belonging[] things = [.. uids
            .Select(hero.Character.Find)
            .OfType<Belonging>()
            .Where(thing => !thing.Locked && hero.Zone.Data.Collections.Cards.ContainsKey((int)thing.Index))];
        return uids.Count is > 0 and <= MostAtOnce && things.Length == uids.Count ? things : null;
    }

    /// <summary>Takes the cards, the gold, and pins if the old effects shall be kept. If something is missing, nothing is taken.</summary>
    private static Protocol.ErrorCode HandIn(Hero hero, Belonging[]? things, bool keeps)
    {
        CollectionRules rules = hero.Zone.Data.Collections;
        Collected own = hero.Character.Collected;
        // One request may hold a card only once, even as copies from different stacks.
        if (things == null
            || things.DistinctBy(static thing => thing.Index).Count() != things.Length
            || Array.Exists(things, thing => own.Cards.GetValueOrDefault((int)thing.Index)?.Locked == true))
        {
            return ERR_WRONG_PARAMETER;
        }
        long gold = things.Sum(thing => (long)rules.Cards[(int)thing.Index].CostGold);
        int PinsFor(int card) =>
            rules.Pins.GetTokenCost(rules.Cards[card].MonsterGrade, (MONSTERREGISTER_GRADE)rules.Grade(own, card)).Item2;
        // Pins are charged by the card's own grade and the grade of its present effect, which must
        // therefore be read before Draw changes the book.
        int pins = keeps ? things.Sum(thing => PinsFor((int)thing.Index)) : 0;
        uint pin = hero.Zone.Data.Items.Values
            .FirstOrDefault(static item => item.ItemSubType == EItemSubType.ICT_MONSTERCOLLECT_PROTECT_TOKEN)?.Index ?? 0;
        Protocol.ErrorCode paid = hero.Pay([new(EPropertType.GOLD, gold), new(pin, pins)]);
        if (paid == ERR_SUCCESS)
        {
            Array.ForEach(things, thing => hero.Bag.Take(thing, 1));
        }
        return paid;
    }

    /// <summary>Draws an effect for a card and returns it. The card may keep its old effect instead.</summary>
    private static uint Draw(Hero hero, int card, bool keeps)
    {
        CollectionRules rules = hero.Zone.Data.Collections;
        Collected own = hero.Character.Collected;
        List<uint> effects = rules.CardEffects[rules.Cards[card].EffectGroupId].ListEffectData;
        // The grade is a position in the effect list of the card's group, so the condition keeps
        // the draw inside that list.
        int grade = Odds.CardEffects.Draw(hero.Zone.Luck, grade => grade < effects.Count);
        int area = rules.Cards[card].AreaGroupId;
        // Must be read before the card is stored. The area reward is given only when this card
        // turns the area from incomplete to complete, so later draws in the same area don't give
        // it again.
        bool whole = rules.IsAreaComplete(own, area);
        // With keeps, an equal or higher grade replaces the old effect. If the book has grade 3
        // and 1 is drawn, the book stays as it is, but the effect of grade 1 is still returned.
        if (!keeps || grade >= rules.Grade(own, card))
        {
            own.Cards[card] = new OwnCard { Effect = effects[grade] };
        }
        if (!whole && rules.IsAreaComplete(own, area) && rules.CardAreas.TryGetValue(area, out CGameTable.SMonsterCollectArea reward))
        {
            DungeonRewards.Give(hero, [new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)reward.eRewardType,
                itemId = reward.RewardId,
                count = reward.RewardCnt,
            }]);
        }
        return effects[grade];
    }

    /// <summary>Draws the card that a fusion gives. One in four is of the next higher grade.</summary>
    private static int Make(Hero hero, int grade)
    {
        IEnumerable<IGrouping<int, CGameTable.SMonsterCollect>> grades = hero.Zone.Data.Collections.Cards.Values
            .GroupBy(static row => (int)row.MonsterGrade)
            .Where(row => row.Key >= grade).OrderBy(static row => row.Key);
        // The groups are sorted by grade, and the last one taken is used. With grades 1, 2 and 4
        // in the table, a fusion of grade 2 gives 2, or 4 on the lucky draw. At the highest grade
        // just one group is left, so the lucky draw changes nothing.
        IGrouping<int, CGameTable.SMonsterCollect>[] open = [.. grades.Take(hero.Zone.Luck.Next(BetterOneIn) == 0 ? 2 : 1)];
        CGameTable.SMonsterCollect[] cards = [.. open[^1]];
        return cards[hero.Zone.Luck.Next(cards.Length)].CardId;
    }
}
