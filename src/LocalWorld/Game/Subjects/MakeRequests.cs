/*
 * Turns materials into new items, and items or runes back into materials. Make checks the recipe
 * and the chosen stacks, lets Roll decide each piece, and takes the materials only after Pay has
 * succeeded. Dissolve and DissolveRunes check everything, remove what was handed in and deliver
 * the goods from Yields, which both share. Alike defines which stacks count as a material, and it
 * is used both for checking and for taking, so the two agree. The numbers crafted under limited
 * recipes are kept in each character's Made.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Crafting and salvaging. New items are sent before the answer, so that windows already show them.</summary>
internal sealed partial class MakeRequests(World world) : Requests(world)
{
    /// <summary>
    /// A craft gives at most two kinds of goods, the item and the bonus clay. The materials still
    /// lie in the bag at that moment, so their places don't count as free.
    /// </summary>
    private const int FreePlaces = 2;
    private const int MostAtOnce = 9999;
    /// <summary>
    /// Failed_Rate is out of this number, so 250 means that a quarter of the pieces fail.
    /// </summary>
    private const int Whole = 1000;
    private const int GreatOutOf = 10;

    /// <summary>Crafts items. The recipe's chance and price apply to each of them.</summary>
    [Request(Protocol.CS_ITEM_MAKE_REQ)]
    private void Make(Hero hero, uint item, int enchant, int amount, List<CNetData.MakeMaterial> chosen)
    {
        CGameTable.SItemMake? recipe = hero.Zone.Data.Recipes.GetValueOrDefault((item, enchant));
        List<(Belonging First, uint Index, int Enchant, int Count)>? materials = recipe == null
            ? null
            : Materials(hero, recipe, amount, chosen);
        // Widened before the multiplication: 300,000 for each of 9,999 pieces is 2,999,700,000,
        // which doesn't fit into an int.
        long price = (long)(recipe?.MoneyValue ?? 0) * amount;
        // An unknown recipe also leaves the materials null and ends here, so the later conditions
        // can rely on both. The first one that applies is the answer.
        Protocol.ErrorCode result = materials == null || amount is < 1 or > MostAtOnce ? ERR_NO_ITEM_COUNT
            : !recipe!.IsOpen(GameTimer.ServerTimeToDateTime(ServerClock.Now)) ? ERR_NO_ITEM_MAKE_TIME
            : recipe!.Limit_Type != 0 && Made(hero, recipe) + amount > recipe.Limit_Amount ? ERR_CANT_MAKE_ANY_MORE
            : hero.Character.BagSize - hero.Character.Bag.Count < FreePlaces ? ERR_INVEN_NO_SPACE
            : materials.Exists(static material => Array.Exists(material.First.Runes, static rune => rune != 0)) ? ERR_UNEQUIP_RUNE
            : ERR_SUCCESS;
        var outcome = new CNetData.CItemMakeResult { MakeItemIndex = item, BonusItemIndex = Known.RiverClay };
        if (result == ERR_SUCCESS)
        {
            // The draw comes before the payment, because it decides which goods Pay has to give.
            // If the payment is refused, the outcome is dropped.
            Roll(hero, recipe!, amount, outcome);
            // One chosen material with a soul is enough to give the crafted items one.
            byte soul = (byte)(materials!.Exists(static material => material.First.Soul != 0) ? 1 : 0);
            int made = outcome.SuccessCount + outcome.GreatSuccessCount;
            Goods[] gains = [new Goods(item, made, enchant, Soul: soul), new Goods(Known.RiverClay, outcome.BonusCount)];
            // Goods with a count of 0 are left out. If every piece fails, nothing is given, but
            // the price and the materials are still used up.
            result = hero.Pay(recipe!.Money_Type, price, () => hero.Bag.Give([.. gains.Where(static goods => goods.Count > 0)]));
            outcome.IsSoulEnchant = soul;
        }
        if (result == ERR_SUCCESS)
        {
            materials!.ForEach(material => Take(hero, material.First, material.Count));
            if (recipe!.Limit_Type != 0)
            {
                // Counts the pieces attempted, failed ones included, just as the check against the
                // limit adds the whole amount.
                hero.Character.Made[item] = hero.Character.Made.GetValueOrDefault(item) + amount;
            }
            hero.Character.HasCrafted = true;
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_MAKE_ITEM, item, amount);
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_MAKE_ITEM_GRADE, (uint)hero.Zone.Data.Items[item].Grade, amount);
        }
        hero.Send(result == ERR_SUCCESS ? Answers.SC_ITEM_MAKE_ACK(result, outcome) : Answers.SC_ITEM_MAKE_ACK(result));
    }

    [Request(Protocol.CS_ITEM_MAKE_LIMIT_LIST_REQ)]
    private void ListLimits(Hero hero)
    {
        CGameTable.SItemMake[] limited = [.. hero.Zone.Data.Recipes.Values
            .OfType<CGameTable.SItemMake>()
            .Where(static recipe => recipe.IsMakeTypeLimitedEdition)];
        hero.Send(Answers.SC_ITEM_MAKE_LIMIT_LIST_ACK([.. limited.Select(recipe => Count(hero, recipe))]));
    }

    [Request(Protocol.CS_ITEM_MAKE_LIMIT_COUNT_REQ)]
    private void CountLimit(Hero hero, int unused, int itemIndex, int itemEnchant)
    {
        CGameTable.SItemMake? recipe = hero.Zone.Data.Recipes.GetValueOrDefault(((uint)itemIndex, itemEnchant));
        hero.Send(recipe == null
            ? Answers.SC_ITEM_MAKE_LIMIT_COUNT_ACK(ERR_INVALID_ITEM)
            : Answers.SC_ITEM_MAKE_LIMIT_COUNT_ACK(0, Count(hero, recipe)));
    }

    /// <summary>Salvages items. A stack appears once for each of its items.</summary>
    [Request(Protocol.CS_ITEM_DISSOLVE_REQ)]
    private void Dissolve(Hero hero, List<ulong> uids)
    {
        // Equal numbers are counted together below: 7, 7, 9 becomes two pieces of stack 7 and one
        // of stack 9. A number that isn't found keeps a null thing, which Refusal turns into an
        // error.
        GameData data = hero.Zone.Data;
        (Belonging? Thing, int Count)[] things = [.. uids
            .CountBy(static uid => uid)
            .Select(entry => (hero.Character.Find(entry.Key), entry.Value))];
        // Salvaging costs gold. An item whose group has no price is free.
        long PriceOf(Belonging thing) => data.DissolvePrices.GetValueOrDefault(data.Items[thing.Index].Dissolve_Group_Index);
        long gold = things.Sum(entry => entry.Thing == null ? 0 : PriceOf(entry.Thing) * entry.Count);
        Protocol.ErrorCode refusal = things
            .Select(entry => Refusal(hero, entry.Thing, entry.Count))
            .FirstOrDefault(static refusal => refusal != ERR_SUCCESS);
        // Pay comes last, so no gold is taken if the list is empty, too long or contains a refused
        // item.
        Protocol.ErrorCode result = uids.Count == 0 || uids.Count > data.Config.ItemDissolve_MaxCount ? ERR_NO_ITEM_COUNT
            : refusal != ERR_SUCCESS ? refusal
            : hero.Pay(EPropertType.GOLD, gold);
        List<Goods> yields = result == ERR_SUCCESS
            ? Yields(things.Select(entry => (data.Items[entry.Thing!.Index].Grade, entry.Count)))
            : [];
        if (result == ERR_SUCCESS)
        {
            foreach ((Belonging? thing, int count) in things)
            {
                World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ITEM_DISSOLVE, thing!.Index, count);
                hero.Bag.Take(thing, count);
            }
            yields.ForEach(hero.Bag.Deliver); // players often salvage because the bag is full, so what doesn't fit comes by mail
        }
        Answer(hero, Answers.SC_ITEM_DISSOLVE_ACK, result, yields);
    }

    [Request(Protocol.CS_RUNE_DISSOLVE_REQ)]
    private void DissolveRunes(Hero hero, List<uint> runes)
    {
        Dictionary<uint, int> held = hero.Character.Runes ?? [];
        KeyValuePair<uint, int>[] counts = [.. runes.CountBy(static rune => rune)];
        // Compares the total for each kind of rune, so naming one rune three times requires three
        // of them.
        bool may = runes.Count > 0
            && runes.Count <= hero.Zone.Data.Config.ItemDissolve_MaxCount
            && !Array.Exists(counts, rune => held.GetValueOrDefault(rune.Key) < rune.Value);
        Protocol.ErrorCode result = may ? ERR_SUCCESS : ERR_NO_ITEM_COUNT;
        // A rune's grade is read as an item grade, so runes yield the same materials as items of
        // that grade.
        List<Goods> yields = result == ERR_SUCCESS
            ? Yields(counts.Select(rune => ((EItemGrade)hero.Zone.Data.Growth.Runes[rune.Key].RuneGrade, rune.Value)))
            : [];
        if (result == ERR_SUCCESS)
        {
            BagRequests.TakeRunes(hero, counts);
            yields.ForEach(hero.Bag.Deliver);
        }
        Answer(hero, Answers.SC_RUNE_DISSOLVE_ACK, result, yields);
    }

    /// <summary>
    /// Adds up equal goods from different grades. Three pieces of grade 0 and two of grade 1 give 3
    /// + 4 = 7 River Clay in a single entry.
    /// </summary>
    private static List<Goods> Yields(IEnumerable<(EItemGrade Grade, int Count)> things) =>
        [.. things
            .SelectMany(static entry => Yield(entry.Grade, entry.Count))
            .GroupBy(static goods => goods.Index)
            .Select(static same => new Goods(same.Key, same.Sum(static goods => goods.Count)))];

    /// <summary>Materials from salvaged items. Better grades give better ones, and also runes.</summary>
    internal static IEnumerable<Goods> Yield(EItemGrade grade, int pieces) => (int)grade switch
    {
        0 => [new Goods(Known.RiverClay, pieces)],
        1 => [new Goods(Known.RiverClay, 2 * pieces)],
        2 => [new Goods(Known.LanternResin, pieces)],
        3 => [new Goods(Known.LanternResin, 3 * pieces)],
        _ => [new Goods(Known.LanternResin, 10 * pieces), new Goods(Known.TemperingScroll, pieces)],
    };

    private static Protocol.ErrorCode Refusal(Hero hero, Belonging? thing, int count) =>
        thing == null || thing.Count < count ? ERR_NO_ITEM_COUNT
        : thing.Locked ? ERR_IS_SAFELOCK_ITEM
        : Array.Exists(thing.Runes, static rune => rune != 0) ? ERR_UNEQUIP_RUNE
        : hero.Bag.IsWorn(thing) || !hero.Zone.Data.Items[thing.Index].Dissolve_Check ? ERR_ITEM_CANNOT_DISSOLVE : ERR_SUCCESS;

    private static void Answer(Hero hero, Func<Protocol.ErrorCode, List<CNetData.CItemData>, CNetMsg> say,
        Protocol.ErrorCode result, List<Goods> yields)
    {
        // Refusals are answered with an empty list.
        IEnumerable<Goods> given = result == ERR_SUCCESS ? yields : [];
        hero.Send(say(result, [.. given.Select(goods =>
            new CNetData.CItemData { m_item_index = goods.Index, m_cCnt = (short)goods.Count })]));
    }

    /// <summary>The items that the player has chosen for the recipe; null if one is missing or doesn't fit.</summary>
    private static List<(Belonging, uint, int, int)>? Materials(Hero hero,
        CGameTable.SItemMake recipe, int amount, List<CNetData.MakeMaterial> chosen)
    {
        List<(Belonging First, uint Index, int Enchant, int Count)> materials = [];
        foreach (CNetData.MakeMaterial material in chosen)
        {
            int place = material.MatIndex;
            uint index = material.SelItemIndex;
            ulong uid = material.SelItemUID;
            // Materials must be sent in the recipe's order without gaps. After place 0 has been
            // accepted, only place 1 fits next; any other gives null and ends the whole request.
            // The item must be one of the alternatives for that place.
            CGameTable.CItemMakeMaterialSubData? way = place != materials.Count
                ? null
                : recipe.MaterialDatas.ElementAtOrDefault(place)?.SubDatas.Find(way => way.ItemID == index);
            // The chosen stack itself must fit, but the amount may be spread over all stacks that
            // Alike finds. The product is a long here, so a large amount can't wrap round and
            // pass.
            if (way == null
                || hero.Character.Find(uid) is not { } first
                || first.Index != index
                || first.Enchant != way.Enchant_Value
                || first.Locked
                || hero.Bag.IsWorn(first)
                || (first.Soul != 0 && !CraftRules.AcceptsSouls(recipe))
                || Alike(hero, first).Sum(static thing => thing.Count) < (long)way.ItemCount * amount)
            {
                return null;
            }
            materials.Add((first, index, way.Enchant_Value, way.ItemCount * amount));
        }
        // All places must be filled, and each with a different item. Otherwise two places could
        // count the same stacks, and Take would find too few.
        bool isComplete = materials.Count == recipe.MaterialDatas.Count
            && materials.DistinctBy(static material => material.Index).Count() == materials.Count;
        return isComplete ? materials : null;
    }

    /// <summary>
    /// All stacks that can be used up for a material, beginning with the chosen one. For items that differ from each other, only
    /// the chosen one counts.
    /// </summary>
    private static IEnumerable<Belonging> Alike(Hero hero, Belonging first)
    {
        if (hero.Zone.Data.Items[first.Index].IsSingleSelection)
        {
            return [first];
        }
        // True sorts after false, so descending order puts the chosen stack first, and the others
        // keep their order in the bag.
        return hero.Character.Bag
            .Where(thing =>
                thing.Index == first.Index
                    && thing.Enchant == first.Enchant
                    && thing.Soul == first.Soul
                    && !thing.Locked
                    && !hero.Bag.IsWorn(thing))
            .OrderByDescending(thing => thing == first);
    }

    private static void Take(Hero hero, Belonging first, int count)
    {
        // Copied first, because taking things can change the bag that Alike reads. If 5 are needed
        // from stacks of 3 and 4, it takes 3 and then 2, and nothing from later stacks.
        foreach (Belonging thing in Alike(hero, first).ToArray())
        {
            int taken = Math.Min(count, thing.Count);
            if (taken > 0)
            {
                hero.Bag.Take(thing, taken);
                count -= taken;
            }
        }
    }

    /// <summary>Draws whether the items are crafted successfully. If a quest asks for crafting, the first one always is.</summary>
    private static void Roll(Hero hero, CGameTable.SItemMake recipe, int amount, CNetData.CItemMakeResult outcome)
    {
        bool isLesson = QuestRequests.Asks(hero, EQuestMissionType.QMT_MAKE_ITEM);
        for (int piece = 0; piece < amount; piece++)
        {
            // Next gives 0 to 999, so a rate of 0 never fails and 1000 always does. Pieces that
            // don't fail have a second draw, in which one in ten is a great success. With a rate
            // of 250, that makes 7.5 per cent great and 67.5 per cent ordinary ones.
            if (!(isLesson && piece == 0) && hero.Zone.Luck.Next(Whole) < recipe.Failed_Rate)
            {
                outcome.FailCount++;
            }
            else if (hero.Zone.Luck.Next(GreatOutOf) == 0)
            {
                outcome.GreatSuccessCount++;
                outcome.BonusCount++;
            }
            else
            {
                outcome.SuccessCount++;
            }
        }
    }

    /// <summary>Number of crafted items of a limited recipe. Depending on the recipe, the limit is for each character or for the whole world.</summary>
    private int Made(Hero hero, CGameTable.SItemMake recipe)
    {
        IEnumerable<Character> makers = recipe.Limit_Type == CGameTable.ITEM_MAKE_LIMIT_TYPE_CHARACTER
            ? [hero.Character]
            : World.Accounts.Accounts.SelectMany(static account => account.Characters);
        // Made is kept by item alone, so recipes for the same item with different enchant values
        // share one count.
        return makers.Sum(character => character.Made.GetValueOrDefault(recipe.Item_Id));
    }

    private CNetData.SItemMadeCountData Count(Hero hero, CGameTable.SItemMake recipe) =>
        new() { m_nItemIndex = (int)recipe.Item_Id, m_shItemPower = (short)recipe.Result_Enchant_Value, m_nMakeCount = Made(hero, recipe) };
}
