/*
 * Keeps a character's talent level, experience and cell levels, and answers the player's requests
 * to change them. Experience comes in through Use or the pebble request, Rise turns it into
 * levels, and the row of the reached level sets the number of points. The character holds one
 * dictionary per set of equipment, from cell index to cell level, and the requests to change or
 * reset it work on the worn set. Free points aren't stored but derived from the level and the
 * cells, so nothing has to be kept in step with them.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Talents. Pebbles give experience, levels give points, and each set of equipment has its own tree in which they are used.</summary>
internal sealed partial class TalentRequests(World world) : Requests(world)
{
    /// <summary>
    /// Sends level, experience and points, along with the cells and free points of both sets of
    /// equipment, so the client can replace its whole state. It has to run after a change is
    /// stored, because it reads everything from the character.
    /// </summary>
    public static void Tell(Hero hero)
    {
        Character character = hero.Character;
        var record = new CNetData.CTalentData { nLevel = character.TalentLevel, nExp = character.TalentExp, nMaxPoint = Points(hero) };
        for (int set = 0; set < character.Talents.Length; set++)
        {
            CNetData.CTalentPartData part = record.cListPartData[set];
            part.nCurPoint = FreePoints(hero, set);
            // Both trees start empty, because the grouping below yields no group for a tree
            // without cells.
            part.sDicTreeData[0] = part.sDicTreeData[1] = [];
            // Categories count from 1 and the trees in the message from 0, so a cell of category 2
            // goes to tree 1.
            foreach (IGrouping<int, KeyValuePair<int, int>> tree in character.Talents[set]
                .GroupBy(cell => hero.Zone.Data.TalentCells[cell.Key].Category - 1))
            {
                part.sDicTreeData[tree.Key] = [.. tree.Select(static cell =>
                    new CNetData.STalentTreeData(cell.Key, cell.Value, cell.Value))];
            }
        }
        hero.Send(Answers.SC_TALENT_DATA_NOTI(record));
    }

    /// <summary>Teaches a character all skills of its talent level, for levels that it didn't reach by pebbles.</summary>
    public static void Teach(Character character, GameData data)
    {
        foreach ((_, CGameTable.STalentLevelData level) in data.TalentLevels.Where(level => level.Key <= character.TalentLevel))
        {
            if (level.ActiveSkills.GetValueOrDefault((EPlayerClass)character.Class) is > 0 and var skill)
            {
                // TryAdd leaves a skill that the character already has as it is, so running this
                // again changes nothing.
                character.Skills.TryAdd((uint)skill, 0);
            }
        }
    }

    /// <summary>Changes several cells of the tree. If one change isn't possible, none is made.</summary>
    [Request(Protocol.CS_TALENT_SLOT_CHANGE_REQ)]
    private void Change(Hero hero, List<CNetData.WantedTalent> wanted)
    {
        // The changes are made in a copy and checked as a whole, so the character's own dictionary
        // stays untouched if one of them is refused.
        int set = hero.Character.WornSet;
        Dictionary<int, int> before = hero.Character.Talents[set];
        Dictionary<int, int> after = new(before);
        // A cell named twice is refused, because the copy would keep just the last level while the
        // checks below look at each entry alone.
        bool may = wanted.DistinctBy(static talent => talent.Node).Count() == wanted.Count;
        foreach (CNetData.WantedTalent talent in wanted)
        {
            // A cell must exist, belong to the character's class and to the tree that the client
            // shows, whose number counts from 0. Its level may stay or rise up to the maximum, but
            // not fall; points come back through Clear alone.
            may &= hero.Zone.Data.TalentCells.TryGetValue(talent.Node, out CGameTable.STalentTreeSlotDetailData row)
                && row.Class == hero.Character.Class
                && row.Category == talent.View + 1
                && talent.Level >= before.GetValueOrDefault(talent.Node)
                && talent.Level <= row.Max_Bufflv;
            after[talent.Node] = talent.Level;
        }
        // This runs on the finished copy, so a cell and the one that opens it can be raised in the
        // same request. The test of may has to come first: IsOpen and Spent look cells up by index
        // and would throw for an unknown one.
        may = may
            && after.Where(static cell => cell.Value > 0).All(cell => IsOpen(hero, cell.Key, after))
            && Spent(hero, after) <= Points(hero);
        if (may)
        {
            // Cells at level 0 are left out, so the stored dictionary holds just cells with a
            // level.
            hero.Character.Talents[set] = after.Where(static cell => cell.Value > 0).ToDictionary();
            hero.Refresh();
            Tell(hero);
        }
        hero.Send(Answers.SC_TALENT_SLOT_CHANGE_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NOT_ENOUGH_CONDITION));
    }

    /// <summary>Resets the tree of the present set of equipment and returns its points.</summary>
    [Request(Protocol.CS_TALENT_CLEAR_REQ)]
    private void Clear(Hero hero)
    {
        // The price is paid first, and the tree is cleared only if that succeeded.
        Protocol.ErrorCode result = hero.Pay(EPropertType.DIA, hero.Zone.Data.Config.Talent_Reset_Cost_Dia);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Talents[hero.Character.WornSet].Clear();
            hero.Refresh();
            Tell(hero);
        }
        hero.Send(Answers.SC_TALENT_CLEAR_ACK(result));
    }

    /// <summary>
    /// Exchanges pebbles for experience. Everything is checked before anything is paid, and the
    /// answer goes out before the message about the new level.
    /// </summary>
    [Request(Protocol.CS_USE_MULTI_TALENT_ITEM_REQ)]
    private void Grow(Hero hero, List<CNetData.CItemSimpleDataUID> stacks)
    {
        // the client only names the first stack of each kind
        (uint Thing, int Count)[] used = [.. stacks.Select(stack => (hero.Character.Find(stack.m_lItemUID)?.Index ?? 0, stack.m_nItemCnt))];
        // Pay stands last because it takes the items; a failed check before it ends the chain with
        // the bag unchanged. Kinds must differ, and an item that isn't found becomes 0 and is
        // refused by its worth. The number of level rows serves as the highest level, which needs
        // levels numbered from 1 without gaps.
        bool may = used.Length > 0 && hero.Character.TalentLevel < hero.Zone.Data.TalentLevels.Count
            && used.DistinctBy(static entry => entry.Thing).Count() == used.Length
            && used.All(entry => entry.Count > 0 && Worth(hero, entry.Thing) > 0)
            && hero.Pay(used.Select(static entry => new Cost(entry.Thing, entry.Count))) == Protocol.ErrorCode.ERR_SUCCESS;
        hero.Send(Answers.SC_USE_MULTI_TALENT_ITEM_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_ITEM_COUNT));
        if (may)
        {
            // The product is computed as long, since worth times count could exceed an int.
            Grow(hero, used.Sum(entry => (long)Worth(hero, entry.Thing) * entry.Count));
        }
    }

    /// <summary>Uses pebbles from the bag.</summary>
    public static Protocol.ErrorCode Use(Hero hero, uint pebble, int count)
    {
        if (hero.Character.TalentLevel >= hero.Zone.Data.TalentLevels.Count)
        {
            return Protocol.ErrorCode.ERR_TALENT_EXP_OVER;
        }
        // This adds the experience but removes no pebbles, unlike the request above, which pays
        // for them itself.
        Grow(hero, (long)Worth(hero, pebble) * count);
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    /// <summary>
    /// Adds experience, raises the level and reports the result with the free points of both sets.
    /// </summary>
    private static void Grow(Hero hero, long exp)
    {
        // The total is capped at half of int.MaxValue, 1073741823. With 1000 already there, at
        // most 1073740823 is added, so the cast and the sum can't overflow.
        hero.Character.TalentExp += (int)Math.Min(exp, int.MaxValue / 2 - hero.Character.TalentExp);
        Rise(hero);
        hero.Send(Answers.SC_TALENT_LEVELUP_ACK(hero.Character.TalentLevel,
            hero.Character.TalentExp, Points(hero), FreePoints(hero, 0), FreePoints(hero, 1)));
    }

    /// <summary>Raises the talent level as far as the experience allows. Some levels give a skill.</summary>
    private static void Rise(Hero hero)
    {
        Character character = hero.Character;
        // A row's experience is the price of reaching that level from the one before. With 250 at
        // level 4 and prices of 100 and 120 for the next two, the loop leaves 150 at level 5, then
        // 30 at level 6.
        while (hero.Zone.Data.TalentLevels.TryGetValue(character.TalentLevel + 1, out CGameTable.STalentLevelData next)
            && character.TalentExp >= next.Exp)
        {
            character.TalentLevel++;
            // At the last level the experience is set to that level's full price instead of the
            // remainder. The loop then ends, as there is no further row.
            character.TalentExp = hero.Zone.Data.TalentLevels.ContainsKey(character.TalentLevel + 1)
                ? character.TalentExp - next.Exp
                : next.Exp;
            if (next.ActiveSkills.GetValueOrDefault((EPlayerClass)character.Class) is > 0 and var skill)
            {
                UseRequests.Learn(hero, (uint)skill);
            }
        }
    }

    /// <summary>
    /// Experience of one pebble, or 0 for anything else, which is how the pebble request recognises
    /// items that don't belong there.
    /// </summary>
    private static int Worth(Hero hero, uint thing)
    {
        CGameTable.SItemData? row = hero.Zone.Data.Items.GetValueOrDefault(thing);
        return row is CGameTable.SItemDataConsumptionSpecial { ItemSubType: EItemSubType.ICT_Talent } pebble ? pebble.Add_Soul : 0;
    }

    /// <summary>
    /// A cell is open if nothing precedes it, or if at least one of the preceding cells is at its
    /// maximum; they needn't all be.
    /// </summary>
    private static bool IsOpen(Hero hero, int cell, Dictionary<int, int> levels)
    {
        List<int> above = hero.Zone.Data.TalentCells[cell].PrecedingBuffIndexes;
        return above.Count == 0 || above.Exists(other => levels.GetValueOrDefault(other) >= hero.Zone.Data.TalentCells[other].Max_Bufflv);
    }

    /// <summary>
    /// The row holds the total for its level, so the points of lower levels aren't added up.
    /// </summary>
    private static int Points(Hero hero) => hero.Zone.Data.TalentLevels.GetValueOrDefault(hero.Character.TalentLevel).RetentionPoint;
    private static int FreePoints(Hero hero, int set) => Points(hero) - Spent(hero, hero.Character.Talents[set]);

    /// <summary>
    /// The price list of a cell starts with the entry for level 0, hence the extra one. With prices
    /// 0, 1, 1, 2, a cell at level 2 has cost 0 + 1 + 1 = 2 points.
    /// </summary>
    private static int Spent(Hero hero, Dictionary<int, int> levels) =>
        levels.Sum(cell => hero.Zone.Data.TalentCells[cell.Key].Buffs.Take(cell.Value + 1).Sum(static level => level.RequirePoint));
}
