/*
 * Runs the forces of a character: unlocking them, feeding them, raising their level, and redrawing
 * or locking their options. Feed fills a force's Exp, Give fills its material places, and Raise
 * needs both before it moves the force to the next level and adds an option. A force keeps its
 * options in two sets, each indexed by level - 1, so the level and the lists must grow together.
 * Requests that cost something put the payment last in their chain of checks, change the force
 * only on ERR_SUCCESS, and then answer.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Forces. They grow with the items that are fed to them. Each level gives a new option, which can be rerolled.</summary>
internal sealed partial class ForceRequests(World world) : Requests(world)
{
    /// <summary>
    /// The highest grade that IsFood accepts, itself included. The comparison relies on the order
    /// of the enum values.
    /// </summary>
    private const EItemGrade BestFood = EItemGrade.IG_EPIC;

    /// <summary>Unlocks the forces for a level. True if there was a new one.</summary>
    public static bool OpenAll(Growth growth, int level, GameData data, Random luck)
    {
        bool any = false;
        for (int kind = 1; kind <= data.Config.ForceCount; kind++)
        {
            // Kinds count from 1 but the level list from 0, so kind 3 reads entry 2. A kind beyond
            // the end of the list gets 0 and opens at once. Kinds already present are skipped, so
            // repeated calls change nothing.
            if (level >= data.Config.ForceOpenLevel.ElementAtOrDefault(kind - 1) && !growth.Forces.ContainsKey(kind))
            {
                growth.Forces[kind] = new Force();
                // The first option is added together with the force, because Redraw and Record
                // look for the option of level 1 at index 0.
                AddOption(growth.Forces[kind], data.Growth.DrawForceOption(luck, kind, 1));
                any = true;
            }
        }
        return any;
    }

    /// <summary>Unlocks new forces after a level up.</summary>
    public static void Open(Hero hero)
    {
        if (OpenAll(hero.Character.Growth, hero.Character.Level, hero.Zone.Data, hero.Zone.Luck))
        {
            Tell(hero);
        }
    }

    /// <summary>
    /// Sends the forces when the character enters the world. New ones may be unlocked, because its level can also rise while
    /// another character is played.
    /// </summary>
    public static void TellAll(Hero hero)
    {
        if (OpenAll(hero.Character.Growth, hero.Character.Level, hero.Zone.Data, hero.Zone.Luck))
        {
            hero.Refresh();
        }
        Tell(hero);
        // A zero in Given marks an empty place, so forces without any material given so far are
        // left out.
        foreach ((int kind, Force force) in hero.Character.Growth.Forces
            .Where(static entry => Array.Exists(entry.Value.Given, static thing => thing != 0)))
        {
            TellGiven(hero, kind, force);
        }
    }

    /// <summary>
    /// Sends the complete state, not just the changes: one record per force, then one per force and
    /// level for both sets. Forces at levels 3 and 1 make four option records in each set.
    /// </summary>
    private static void Tell(Hero hero)
    {
        SortedDictionary<int, Force> forces = hero.Character.Growth.Forces;
        List<CNetData.ForceData> levels = [.. forces.Select(static entry =>
            new CNetData.ForceData { ForceType = (EForceType)entry.Key, Level = entry.Value.Level, Exp = entry.Value.Exp })];
        hero.Send(Answers.SC_FORCE_OPEN_ACK(levels, OfSet(0), OfSet(1)));

        List<CNetData.ForceOptionData> OfSet(int set) =>
            [.. forces.SelectMany(entry =>
                Enumerable.Range(1, entry.Value.Options[set].Count).Select(level => Record(entry.Key, entry.Value, set, level)))];
    }

    [Request(Protocol.CS_FORCE_EXPUP_REQ)]
    private void Feed(Hero hero, int kind, List<ulong> uids)
    {
        GameData data = hero.Zone.Data;
        Force? force = hero.Character.Growth.Forces.GetValueOrDefault(kind);
        // Repeated ids are dropped here and unsuitable items filtered out. The length check below
        // then refuses the whole request if anything is missing, so one item sent twice does not
        // count twice.
        Belonging[] food = [.. uids.Distinct().Select(hero.Character.Find).OfType<Belonging>().Where(thing => IsFood(hero, thing))];
        ForceExpData[] worth = [.. food.Select(thing => Worth(data, thing))];
        int full = force == null ? 0 : data.Growth.ForceLevels.GetData(kind, force.Level)!.LevelUpExp;
        int gold = worth.Sum(static row => row.Cost);
        // The order matters: force is tested for null before its Exp is read, and Pay is reached
        // only when nothing else speaks against the request.
        Protocol.ErrorCode result =
            force == null || food.Length != uids.Count || food.Length == 0
                || food.Length > data.Config.ForceEnchantMaterialMaxAmount ? ERR_INVALID_ITEM
            : force.Exp >= full ? ERR_WRONG_PARAMETER
            : hero.Pay(EPropertType.GOLD, gold);
        CNetMsg answer = Answers.SC_FORCE_EXPUP_ACK(result);
        if (result == ERR_SUCCESS)
        {
            Array.ForEach(food, thing => hero.Bag.Take(thing, thing.Count));
            // Experience stops at the amount needed for the next level and the rest is lost: with
            // 90 of 100, food worth 25 gives 100. The level itself changes only in Raise.
            force!.Exp = Math.Min(full, force.Exp + worth.Sum(static row => row.IncreasingValue));
            answer = Answers.SC_FORCE_EXPUP_ACK(result, (EForceType)kind, force.Level, force.Exp);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_FORCE_LEVELUP_MATERIAL_ADD_REQ)]
    private void Give(Hero hero, int kind, int place, ulong uid)
    {
        Force? force = hero.Character.Growth.Forces.GetValueOrDefault(kind);
        ForceUpData? step = force == null ? null : Step(hero, kind, force);
        Belonging? thing = hero.Character.Find(uid);
        // The place must be checked against the range before it is used as an index. The item must
        // be one of those listed for this place, with exactly the required enchant and no runes.
        bool may = step != null
            && thing is { Locked: false }
            && !hero.Bag.IsWorn(thing)
            && place >= 0
            && place < step.Materials.Count
            && force!.Given[place] == 0
            && step.Materials[place].Contains(thing.Index)
            && thing.Enchant == step.RequiredEnchantGrade[place]
            && Array.TrueForAll(thing.Runes, static rune => rune == 0);
        if (may)
        {
            // Only the item's index is kept, and one piece leaves the bag now, not at the level
            // up.
            force!.Given[place] = thing!.Index;
            hero.Bag.Take(thing, 1);
        }
        hero.Send(Answers.SC_FORCE_LEVELUP_MATERIAL_ADD_ACK(may ? ERR_SUCCESS : ERR_INVALID_ITEM));
        if (may)
        {
            TellGiven(hero, kind, force!);
        }
    }

    /// <summary>Levels up a force. The new option is the same in both sets, and is sent before the answer.</summary>
    [Request(Protocol.CS_FORCE_LEVELUP_REQ)]
    private void Raise(Hero hero, int kind)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        Force? force = hero.Character.Growth.Forces.GetValueOrDefault(kind);
        ForceUpData? step = force == null ? null : Step(hero, kind, force);
        // A place whose material list is empty needs nothing. With lists for places 0 and 2 only,
        // Given may stay 0 at place 1, but a 0 at place 2 gives ERR_NO_ITEM_COUNT.
        Protocol.ErrorCode result = step == null || force!.Level >= tables.ForceLevels.GetMaxLevel(kind) ? ERR_WRONG_PARAMETER
            : force.Exp < tables.ForceLevels.GetData(kind, force.Level)!.LevelUpExp ? ERR_NOT_FULL_FORCE_EXP
            : step.Materials.Where((things, place) => things.Count > 0 && force.Given[place] == 0).Any() ? ERR_NO_ITEM_COUNT
            : hero.Pay(EPropertType.GOLD, step.Cost);
        CNetMsg answer = Answers.SC_FORCE_LEVELUP_ACK(result);
        if (result == ERR_SUCCESS)
        {
            (force!.Level, force.Exp) = (force.Level + 1, 0);
            Array.Clear(force.Given);
            // This must follow the level change: going from 3 to 4 draws for level 4 and appends
            // at index 3, where Record reads it.
            AddOption(force, tables.DrawForceOption(hero.Zone.Luck, kind, force.Level));
            answer = Answers.SC_FORCE_LEVELUP_ACK(result, Record(kind, force, 0, force.Level), Record(kind, force, 1, force.Level));
        }
        hero.Send(answer);
        // The answer with the two new records goes out first, then the full list and the emptied
        // material places.
        if (result == ERR_SUCCESS)
        {
            Tell(hero);
            TellGiven(hero, kind, force!);
            hero.Refresh();
        }
    }

    [Request(Protocol.CS_FORCE_CHANGE_EFFECTIDX_REQ)]
    private void Redraw(Hero hero, int kind, int level, bool keepsKind, int set, bool both)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        Force? force = hero.Character.Growth.Forces.GetValueOrDefault(kind);
        bool known = set is 0 or 1 && force != null && level >= 1 && level <= force.Level;
        ForceLevelData? row = known ? tables.ForceLevels.GetData(kind, level) : null;
        // For an unknown force or level there is no row and the price is 0, but then the chain
        // below ends before Pay.
        int price = (keepsKind ? row?.UseDiaWithLock : row?.UseDia) ?? 0;
        Protocol.ErrorCode result = !known ? ERR_WRONG_PARAMETER
            : force!.Options[set][level - 1].Locked ? ERR_LOCK_FORCE_OPTION
            : hero.Pay(EPropertType.DIA, price);
        CNetMsg answer = Answers.SC_FORCE_CHANGE_EFFECTIDX_ACK(result);
        if (result == ERR_SUCCESS)
        {
            ForceOption now = force!.Options[set][level - 1];
            ForceOption drawn = tables.DrawForceOption(hero.Zone.Luck, kind, level, keepsKind ? now.Value : 0, now.Effect);
            for (int changed = 0; changed < 2; changed++)
            {
                // The chosen set is known to be unlocked here. With both, the other set gets the
                // same draw unless its own option is locked.
                if ((changed == set || both) && !force!.Options[changed][level - 1].Locked)
                {
                    force.Options[changed][level - 1] = new ForceOption { Value = drawn.Value, Effect = drawn.Effect };
                }
            }
            answer = Answers.SC_FORCE_CHANGE_EFFECTIDX_ACK(result, Record(kind, force, 0, level), Record(kind, force, 1, level));
            hero.Refresh();
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_FORCE_SLOT_LOCK_REQ)]
    private void Lock(Hero hero, int kind, int level, bool locked, int set)
    {
        // An unknown kind, a set out of range or a level such as 0 (index -1) ends in null instead
        // of an exception.
        ForceOption? option = hero.Character.Growth.Forces.GetValueOrDefault(kind)
            ?.Options.ElementAtOrDefault(set)
            ?.ElementAtOrDefault(level - 1);
        if (option != null)
        {
            option.Locked = locked;
        }
        hero.Send(Answers.SC_FORCE_SLOT_LOCK_ACK(option != null ? ERR_SUCCESS : ERR_WRONG_PARAMETER));
    }

    /// <summary>
    /// Each set gets its own object, so that locking or redrawing an option in one set leaves the
    /// other alone.
    /// </summary>
    private static void AddOption(Force force, ForceOption option)
    {
        force.Options[0].Add(option);
        force.Options[1].Add(new ForceOption { Value = option.Value, Effect = option.Effect });
    }

    /// <summary>
    /// Finds what the next level up costs, through the group named in the row of the current level.
    /// Null means there is no such step, and Give and Raise then refuse.
    /// </summary>
    private static ForceUpData? Step(Hero hero, int kind, Force force)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        int group = tables.ForceLevels.GetData(kind, force.Level)?.UpGroupIndex ?? 0;
        return tables.ForceSteps.DicContainer.GetValueOrDefault((uint)group);
    }

    private static bool IsFood(Hero hero, Belonging thing) =>
        !thing.Locked && !hero.Bag.IsWorn(thing) && Array.TrueForAll(thing.Runes, static rune => rune == 0)
        && hero.Zone.Data.Items.GetValueOrDefault(thing.Index) is { ForceUse: true } row && row.m_Grade <= BestFood;

    /// <summary>
    /// Rows are ordered by enchant, and higher enchants use the last one: with 5 rows, enchant 7
    /// reads row 4. Call it only for items that passed IsFood, as the lookup throws for an index
    /// without a table row.
    /// </summary>
    private static ForceExpData Worth(GameData data, Belonging thing)
    {
        List<ForceExpData> rows = data.Growth.ForceFood.GetData(data.Items[thing.Index].m_Grade)!;
        return rows[Math.Clamp(thing.Enchant, 0, rows.Count - 1)];
    }

    private static CNetData.ForceOptionData Record(int kind, Force force, int set, int level)
    {
        ForceOption option = force.Options[set][level - 1];
        return new CNetData.ForceOptionData
        {
            ForceType = (EForceType)kind,
            Slot = level,
            OptionValueID = (int)option.Value,
            EffectIndex = option.Effect,
            IsLock = option.Locked,
        };
    }

    private static void TellGiven(Hero hero, int kind, Force force)
    {
        hero.Send(Answers.SC_FORCE_LEVELUP_MATERIAL_LIST_ACK((EForceType)kind, force.Given));
    }
}
