/*
 * Raises, lowers and adds soul grades to items with scrolls, for gold. Handlers find the item and
 * scroll, look up the table row for the wanted step, and let Pay check the Refusal callback
 * together with the price. Only then is the scroll taken and luck drawn. Change stores a new level
 * and shows the item to the client, Break removes a failed item, and Tell reports each outcome to
 * quests. EnchantMany differs in that it charges for all possible steps first and returns what
 * wasn't needed.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Enchanting items. Changes are sent before the answer, so that windows already show them. A chance of 100,000 is certain.</summary>
internal sealed partial class EnchantRequests(World world) : Requests(world)
{
    /// <summary>
    /// Draws run from 0 to 99,999. Some tables hold the chance of failure and others that of
    /// success, so the comparisons in this class point in different directions.
    /// </summary>
    private const int Certain = 100_000;
    private const int MostAtOnce = 20;

    [Request(Protocol.CS_ITEM_ENCHANT_REQ)]
    private void Enchant(Hero hero, ulong uid, ulong with)
    {
        Belonging? thing = hero.Character.Find(uid);
        Belonging? scroll = hero.Character.Find(with);
        // Soul stones have their own rules, and their handler takes over completely, so nothing
        // more may be sent here.
        if (thing != null && scroll != null && hero.Zone.Data.Items[thing.Index] is CGameTable.SItemDataSoulStone)
        {
            StoneRequests.Enchant(hero, thing, scroll);
            return;
        }
        EItemSubType kind = Kind(hero, scroll);
        bool down = EnchantRules.IsMinus(kind);
        // Going up uses the row of the next level; going down uses the row of the current level in
        // a separate group.
        CGameTable.SItemEnchant? step = thing == null ? null : down ? StepDown(hero, thing) : Step(hero, thing, thing.Enchant + 1);
        // The scroll must belong to the basic type of the step. A safe scroll is refused if the
        // item has had one before.
        Protocol.ErrorCode result = thing == null || scroll == null ? ERR_INVALID_ITEM
            : step == null || CGameUtility.BasicScroll(kind) != step.Basic_Item_Type
                || (EnchantRules.IsSafe(kind) && thing.WasSafe) ? ERR_ITEM_CANNOT_ENCHANT
            : hero.Pay(EPropertType.GOLD, step.Gold, () => Refusal(hero, thing, [scroll]));
        int change = 0;
        if (result == ERR_SUCCESS)
        {
            hero.Bag.Take(scroll!, 1);
            // Lowering never fails. Otherwise a Failed_Prob of 30,000 means that draws from 0 to
            // 29,999 fail and the rest raise the item by 1.
            change = down ? -1 : hero.Zone.Luck.Next(Certain) >= step!.Failed_Prob ? 1 : 0;
            // Set even when the attempt fails, and before Change, so that the item is sent to the
            // client with it.
            thing!.WasSafe |= EnchantRules.IsSafe(kind);
            // A scroll that spares the item sends it with an unchanged level; with others, the
            // item breaks.
            if (change != 0 || EnchantRules.Spares(kind))
            {
                Change(hero, thing, thing.Enchant + change);
            }
            else
            {
                Break(hero, thing, step!);
            }
            Tell(hero, thing, change != 0);
        }
        // The object is still at hand after breaking, so its type can be looked up even though it
        // has left the bag.
        EItemType type = thing == null ? EItemType.IT_NONE : hero.Zone.Data.Items[thing.Index].Item_Type;
        Answer(hero, type, result, (uid, with), change != 0, change);
    }

    /// <param name="change">Number of levels; for a soul stone, the effect that it has got.</param>
    public static void Answer(Hero hero, EItemType type, Protocol.ErrorCode result,
        (ulong Thing, ulong Scroll) things, bool better, int change)
    {
        hero.Send(Answers.SC_ITEM_ENCHANT_ACK(type, result, things.Thing,
            things.Scroll, better ? 0 : 1, change, hero.Character.Gold, 0, 0));
    }

    /// <summary>Enchants an item directly to a level that can't fail. The price is that of the last step.</summary>
    [Request(Protocol.CS_ITEM_ENCHANT_SAFE_REQ)]
    private void EnchantSafely(Hero hero, ulong uid, ulong with, int goal)
    {
        Belonging? thing = hero.Character.Find(uid);
        Belonging? scroll = hero.Character.Find(with);
        CGameTable.SItemEnchant? step = thing == null ? null : Step(hero, thing, goal);
        // Every level from 1 to the goal must have no chance of failure, not just the missing
        // ones. The goal is compared with the current level first. Going from 1 to 3 takes 2
        // scrolls, but only the gold of level 3.
        Protocol.ErrorCode result = thing == null || scroll == null ? ERR_INVALID_ITEM
            : step == null || Kind(hero, scroll) != step.Basic_Item_Type ? ERR_ITEM_CANNOT_ENCHANT
            : goal <= thing.Enchant
                || Enumerable.Range(1, goal).Any(level => Step(hero, thing, level) is { Failed_Prob: > 0 }) ? ERR_NO_ENCHANT_LEVEL
            : scroll.Count < goal - thing.Enchant ? ERR_NO_ITEM_COUNT
            : hero.Pay(EPropertType.GOLD, step.Gold, () => Refusal(hero, thing, [scroll]));
        if (result == ERR_SUCCESS)
        {
            // Must be worked out before Change overwrites the current level.
            int levels = goal - thing!.Enchant;
            hero.Bag.Take(scroll!, levels);
            Change(hero, thing, goal);
            Tell(hero, thing, better: true, levels);
        }
        hero.Send(Answers.SC_ITEM_ENCHANT_SAFE_ACK(result));
    }

    [Request(Protocol.CS_ITEM_SOUL_ENCHANT_REQ)]
    private void EnchantSoul(Hero hero, ulong uid, ulong with)
    {
        Belonging? thing = hero.Character.Find(uid);
        Belonging? scroll = hero.Character.Find(with);
        uint group = thing == null ? 0 : hero.Zone.Data.Items[thing.Index].SoulEnchant_GroupID;
        byte grade = (byte)((thing?.Soul ?? 0) + 1);
        // Without an item the group is 0, and without a scroll the kind is ICT_NONE, so the first
        // check also covers missing things. A missing row for the next grade means that the
        // highest was reached.
        Protocol.ErrorCode result = Kind(hero, scroll) != EItemSubType.ICT_ENCHANTSCROLL_SOUL || group == 0 ? ERR_ITEM_CANNOT_ENCHANT
            : !hero.Zone.Data.Souls.TryGetValue((group, grade), out CGameTable.SSoulEnchantData next) ? ERR_ALREADY_SOUL_ENCHANT
            : Raise(hero, thing!, scroll!, grade, hero.Zone.Data.Config.Item_Soulenchant_Gold, next.SuccessProb);
        hero.Send(Answers.SC_ITEM_SOUL_ENCHANT_ACK(result));
    }

    [Request(Protocol.CS_ITEM_SPIRIT_ENCHANT_REQ)]
    private void EnchantSpirit(Hero hero, ulong uid, ulong with)
    {
        Belonging? thing = hero.Character.Find(uid);
        Belonging? scroll = hero.Character.Find(with);
        CGameTable.SMaterialProbData chance = default;
        // The item selects the row, and the scroll's index selects the chance in it. Any missing
        // link refuses the request.
        bool may = thing != null && scroll != null
            && hero.Zone.Data.Spirits.TryGetValue(thing.Index, out CGameTable.SSpiritEnchantData row)
            && row.MaterialProbDatas.TryGetValue(scroll.Index, out chance);
        // Spirits share the Soul field with soul enchanting. Only an item with grade 0 qualifies,
        // and success sets it to 1.
        Protocol.ErrorCode result = !may ? ERR_ITEM_CANNOT_ENCHANT : thing!.Soul != 0 ? ERR_ALREADY_SOUL_ENCHANT
            : Raise(hero, thing, scroll!, 1, hero.Zone.Data.Config.Item_SpiritEnchant_Gold, (int)chance.Succeed_Prob);
        hero.Send(Answers.SC_ITEM_SPIRIT_ENCHANT_ACK(result));
    }

    /// <summary>Enchants several items step by step, until each has reached its level or broken. Only the steps that were made are paid.</summary>
    [Request(Protocol.CS_MULTI_ENCHANT_REQ)]
    private void EnchantMany(Hero hero, short goal, ulong scroll, ulong otherScroll, List<ulong> uids)
    {
        // Without Distinct, the same stack sent twice would be counted twice. Unknown ids drop out
        // here.
        Belonging[] scrolls = [.. new[] { scroll, otherScroll }.Distinct().Select(hero.Character.Find).OfType<Belonging>()];
        Belonging[] things = [.. uids.Distinct().Select(hero.Character.Find).OfType<Belonging>()];
        IEnumerable<CGameTable.SItemEnchant?> StepsOf(Belonging thing)
        {
            // An item at 5 with goal 8 yields the rows for 6, 7 and 8. The clamp limits the
            // lookups however high the requested goal is.
            int levels = Math.Clamp(goal - thing.Enchant, 0, EnchantRules.MostLevels);
            return Enumerable.Range(thing.Enchant + 1, levels).Select(level => Step(hero, thing, level));
        }
        bool IsWrong(CGameTable.SItemEnchant? step) =>
            step == null || Array.Exists(scrolls, with => Kind(hero, with) != step.Basic_Item_Type);
        CGameTable.SItemEnchant?[] steps = [.. things.SelectMany(StepsOf)];
        long gold = steps.Sum(static step => (long)(step?.Gold ?? 0));
        // Fewer items than ids means a repeated or unknown id. There must be enough scrolls for
        // every step to succeed, which also guarantees that scrolls[0] exists when paying
        // succeeds.
        Protocol.ErrorCode result = things.Length != uids.Count || things.Length is 0 or > MostAtOnce ? ERR_INVALID_ITEM
            : steps.Length == 0 || Array.Exists(steps, IsWrong) ? ERR_ITEM_CANNOT_ENCHANT
            : scrolls.Sum(static with => with.Count) < steps.Length ? ERR_NO_ITEM_COUNT
            : hero.Pay(EPropertType.GOLD, gold, () =>
                things.Select(thing => Refusal(hero, thing, scrolls)).FirstOrDefault(static refusal => refusal != ERR_SUCCESS));
        CNetMsg answer = Answers.SC_MULTI_ENCHANT_ACK(result);
        if (result == ERR_SUCCESS)
        {
            (int read, long price) = (0, 0);
            List<(bool Success, CNetData.CItemData Item)> items = [];
            foreach (Belonging thing in things)
            {
                int before = thing.Enchant;
                bool there = Climb(hero, thing, goal);
                items.Add((there, thing.Entry()));
                // A failed step also costs a scroll and gold. An item that rises from 5 to 6 and
                // breaks on the way to 7 has tried 2 steps, so the rows of 6 and 7 are paid.
                int tried = thing.Enchant - before + (there ? 0 : 1);
                read += tried;
                price += Enumerable.Range(before + 1, tried).Sum(level => (long)Step(hero, thing, level)!.Gold);
            }
            answer = Answers.SC_MULTI_ENCHANT_ACK(result, items);
            // The first stack is used up before the other: with 4 in it and 6 needed, the other
            // gives 2. The check of the total ensures that the second stack exists if it is
            // needed.
            int first = Math.Min(scrolls[0].Count, read);
            if (read > first)
            {
                hero.Bag.Take(scrolls[1], read - first);
            }
            hero.Bag.Take(scrolls[0], first);
            // Returns the gold for steps not tried. If steps of 100, 200 and 300 were paid and the
            // item broke on the second, 300 comes back.
            hero.Purse.Add(EPropertType.GOLD, gold - price);
        }
        hero.Send(answer);
    }

    /// <summary>Tells whether several items can be enchanted at once. That needs the achievement named in the settings.</summary>
    [Request(Protocol.CS_MULTI_ENCHANT_OPEN_CHECK_REQ)]
    private void MayEnchantMany(Hero hero)
    {
        CGameTable.CGameConfig config = hero.Zone.Data.Config;
        // A state beyond Reached counts too, so the comparison isn't for equality.
        bool open = hero.Zone.Data.Achievements.Values.Any(row =>
            row.Group == config.MultiEnchantAchieveGroup && row.TargetCount == config.MultiEnchantAchieveCount
            && GoalRequests.Record(hero, row).m_nState >= GoalRequests.Reached);
        hero.Send(Answers.SC_MULTI_ENCHANT_OPEN_CHECK_ACK(open ? ERR_SUCCESS : ERR_NOT_ING_ACHIEVE));
    }

    private static EItemSubType Kind(Hero hero, Belonging? scroll) =>
        scroll == null ? EItemSubType.ICT_NONE : hero.Zone.Data.Items[scroll.Index].ItemSubType;

    /// <summary>
    /// Returns the row for arriving at this level, or null if the item can't get there.
    /// </summary>
    private static CGameTable.SItemEnchant? Step(Hero hero, Belonging thing, int level) =>
        hero.Zone.Data.Enchants.GetValueOrDefault((EnchantRules.Groups(hero.Zone.Data.Items[thing.Index]).Normal, level));

    /// <summary>
    /// Unlike Step, this is looked up by the level that the item is about to leave.
    /// </summary>
    private static CGameTable.SItemEnchant? StepDown(Hero hero, Belonging thing) =>
        hero.Zone.Data.Enchants.GetValueOrDefault((EnchantRules.Groups(hero.Zone.Data.Items[thing.Index]).Minus, thing.Enchant));

    /// <param name="mayBreak">False for souls and spirits. They never harm a thing, so it may be locked.</param>
    private static Protocol.ErrorCode Refusal(Hero hero, Belonging thing, Belonging[] scrolls, bool mayBreak = true) =>
        !hero.Zone.Data.Items[thing.Index].Enchant_Check ? ERR_ITEM_CANNOT_ENCHANT
        : (mayBreak && thing.Locked) || Array.Exists(scrolls, static scroll => scroll.Locked) ? ERR_IS_SAFELOCK_ITEM
        : Array.Exists(thing.Runes, static rune => rune != 0) ? ERR_UNEQUIP_RUNE : ERR_SUCCESS;

    private static void Change(Hero hero, Belonging thing, int level)
    {
        // The level is set first, so that both the message and the refreshed hero use it. Callers
        // also pass the current level to send other changes, such as a new soul grade.
        thing.Enchant = level;
        hero.Bag.TellChanged(thing);
        if (hero.Bag.IsWorn(thing))
        {
            hero.Refresh();
        }
    }

    /// <summary>Removes an item that broke, and gives the player some materials for it. It can be recovered for a while.</summary>
    private static void Break(Hero hero, Belonging thing, CGameTable.SItemEnchant step)
    {
        // Must be read before the item leaves the bag, because afterwards it no longer shows
        // whether the hero has to be refreshed.
        bool worn = hero.Bag.IsWorn(thing);
        hero.Character.Broken.Add(new Broken(thing, ServerClock.Now));
        hero.Bag.Take(thing, thing.Count);
        if (step.Failed_Get_ItemId != 0)
        {
            hero.Bag.Deliver(new Goods(step.Failed_Get_ItemId, step.Failed_Get_Value));
        }
        if (worn)
        {
            hero.Refresh();
        }
    }

    /// <summary>
    /// Shared by souls and spirits. The gold and the scroll are spent whether it works or not, and
    /// a failure leaves the old grade in place. Here the chance is that of success: 25,000 means
    /// that draws below 25,000 succeed.
    /// </summary>
    private Protocol.ErrorCode Raise(Hero hero, Belonging thing, Belonging scroll, byte grade, int gold, int chance)
    {
        Protocol.ErrorCode refusal = hero.Pay(EPropertType.GOLD, gold, () => Refusal(hero, thing, [scroll], mayBreak: false));
        if (refusal != ERR_SUCCESS)
        {
            return refusal;
        }
        hero.Bag.Take(scroll, 1);
        bool better = hero.Zone.Luck.Next(Certain) < chance;
        if (better)
        {
            thing.Soul = grade;
            Change(hero, thing, thing.Enchant);
        }
        Tell(hero, thing, better);
        return better ? ERR_SUCCESS : ERR_SOUL_ENCHANT_FAIL;
    }

    /// <summary>
    /// Takes neither scrolls nor gold; EnchantMany settles both from the level reached and the
    /// returned value. It must also have checked that each step up to the goal has a row.
    /// </summary>
    private bool Climb(Hero hero, Belonging thing, int goal)
    {
        while (thing.Enchant < goal)
        {
            CGameTable.SItemEnchant step = Step(hero, thing, thing.Enchant + 1)!;
            if (hero.Zone.Luck.Next(Certain) < step.Failed_Prob)
            {
                Break(hero, thing, step);
                Tell(hero, thing, better: false);
                return false;
            }
            thing.Enchant++;
            Tell(hero, thing, better: true);
        }
        // The level is already reached here. This sends the item once, instead of after each step.
        Change(hero, thing, goal);
        return true;
    }

    /// <summary>Counts the used scrolls for quests, each of them even if many were used at once.</summary>
    private void Tell(Hero hero, Belonging thing, bool better, int scrolls = 1)
    {
        hero.Character.HasEnchanted = true;
        // Every attempt counts for one kind of mission, and its outcome for a second one.
        World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ENCHANT_ITEM, thing.Index, scrolls);
        EQuestMissionType outcome = better ? EQuestMissionType.QMT_ENCHANT_ITEM_SUCC : EQuestMissionType.QMT_ENCHANT_ITEM_FAIL;
        World.Get<Field>().Tell(hero, outcome, thing.Index, scrolls);
    }
}
