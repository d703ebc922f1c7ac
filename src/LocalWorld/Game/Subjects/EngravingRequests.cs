/*
 * Keeps a character's engraved lines, stored by slot number in hero.Character.Growth.Lines.
 * Engrave uses up stones to fill the lowest free slot. Redraw uses up stones and DIA to put a
 * newly drawn line beside an existing one as its Offered, and the existing line stays in force
 * until Choose settles which of the two is kept. Usable checks the stones for both requests and
 * Draw rolls the effects. Because an open offer is stored with the character's line, Greet can
 * find it and send it again.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Engravings. Five soul stones of the highest level and of different kinds become a line that the character keeps, or give one
/// of its lines a new effect.
/// </summary>
internal sealed partial class EngravingRequests(World world) : Requests(world)
{
    private const int Stones = CSoulStoneHelper.MAX_ENGRAVED_MATERIAL_COUNT;
    /// <summary>
    /// Slots run from 0 to MaxSlot, so there is one more than MaxSlot. Engrave also uses this
    /// number, which is no valid slot, to say that none is free.
    /// </summary>
    private const byte Lines = CNetData.CStoneEngrave.MaxSlot + 1;

    public static void Tell(Hero hero)
    {
        hero.Send(Answers.SC_STONE_ENGRAVE_LIST_NOTI([.. hero.Character.Growth.Lines.Select(static line => Entry(line.Key, line.Value))]));
    }

    /// <summary>Repeats the question about a new effect, which a lost connection may have interrupted.</summary>
    public override void Greet(Hero hero)
    {
        if (Undecided(hero) is { } line)
        {
            Offer(hero, line);
        }
    }

    [Request(Protocol.CS_STONE_ENGRAVE_REQ)]
    private void Engrave(Hero hero, [Sent(Stones)] ulong[] uids)
    {
        Belonging[]? stones = Usable(hero, uids);
        SortedDictionary<byte, EngravedLine> lines = hero.Character.Growth.Lines;
        // Finds the lowest unused slot. With slots 0 and 2 taken, free is 1; with all taken, it is
        // Lines.
        byte free = Enumerable.Range(0, Lines).Select(static line => (byte)line).FirstOrDefault(line => !lines.ContainsKey(line), Lines);
        // Full slots are reported before unusable stones. Success implies that stones isn't null,
        // which the code below relies on.
        Protocol.ErrorCode result =
            free == Lines ? ERR_OVER_STONE_ENGRAVE_SLOT_COUNT
            : stones == null ? ERR_INVALID_MATERIAL_FOR_STONE_ENGRAVE
            : ERR_SUCCESS;
        CNetMsg answer = Answers.SC_STONE_ENGRAVE_ACK(result);
        if (result == ERR_SUCCESS)
        {
            Array.ForEach(stones!, stone => hero.Bag.Take(stone, 1));
            lines[free] = Draw(hero);
            answer = Answers.SC_STONE_ENGRAVE_ACK(result, Entry(free, lines[free]));
            hero.Refresh();
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_STONE_ENGRAVE_REGRANT_REQ)]
    private void Redraw(Hero hero, byte line, [Sent(Stones)] ulong[] uids)
    {
        Belonging[]? stones = Usable(hero, uids);
        EngravedLine? engraved = hero.Character.Growth.Lines.GetValueOrDefault(line);
        int price = hero.Zone.Data.Config.Seal_ResetCost;
        // Paying comes last in this chain because it has an effect: a missing or locked line or
        // unusable stones end the request before anything is charged.
        Protocol.ErrorCode result = engraved == null ? ERR_INVALID_STONE_ENGRAVE_SLOT_INDEX
            : engraved.Locked ? ERR_IS_SAFELOCK_ITEM
            : stones == null ? ERR_INVALID_MATERIAL_FOR_STONE_ENGRAVE
            : hero.Pay(EPropertType.DIA, price);
        if (result != ERR_SUCCESS)
        {
            hero.Send(Answers.SC_STONE_ENGRAVE_REGRANT_ACK(result));
            return;
        }
        Array.ForEach(stones!, stone => hero.Bag.Take(stone, 1));
        foreach (EngravedLine other in hero.Character.Growth.Lines.Values)
        {
            other.Offered = null; // only one choice can be open at a time
        }
        // The draw is only stored as an offer. The line itself keeps its effects, so
        // hero.Refresh() waits until Choose.
        engraved!.Offered = Draw(hero);
        Offer(hero, line);
    }

    private static void Offer(Hero hero, byte line)
    {
        hero.Send(Answers.SC_STONE_ENGRAVE_REGRANT_ACK(ERR_SUCCESS, Entry(line, hero.Character.Growth.Lines[line].Offered!)));
    }

    /// <summary>
    /// The slot of the open offer, or null. The cast to byte? matters: without it, FirstOrDefault
    /// would return 0 when nothing is open, and 0 is a valid slot.
    /// </summary>
    private static byte? Undecided(Hero hero) =>
        hero.Character.Growth.Lines
            .Where(static line => line.Value.Offered != null)
            .Select(static line => (byte?)line.Key)
            .FirstOrDefault();

    /// <summary>
    /// The client names no slot, so the line is found by its open offer. This depends on Redraw
    /// clearing other offers first.
    /// </summary>
    [Request(Protocol.CS_STONE_ENGRAVE_REGRANT_CONFIRM_REQ)]
    private void Choose(Hero hero, byte takes)
    {
        byte? offered = Undecided(hero);
        CNetMsg answer = Answers.SC_STONE_ENGRAVE_REGRANT_CONFIRM_ACK(offered != null ? ERR_SUCCESS : ERR_WRONG_PARAMETER);
        if (offered is { } at)
        {
            EngravedLine line = hero.Character.Growth.Lines[at];
            // 1 takes the new line, any other value keeps the old one. The offer must be read
            // before the next statement clears it.
            EngravedLine chosen = takes == 1 ? line.Offered! : line;
            line.Offered = null;
            hero.Character.Growth.Lines[at] = chosen;
            answer = Answers.SC_STONE_ENGRAVE_REGRANT_CONFIRM_ACK(0, takes, Entry(at, chosen));
            hero.Refresh();
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_STONE_ENGRAVE_SAFELOCK_ADD_REQ)]
    private void Lock(Hero hero, byte line) =>
        SetLock(hero, line, Answers.SC_STONE_ENGRAVE_SAFELOCK_ADD_ACK, Answers.SC_STONE_ENGRAVE_SAFELOCK_ADD_ACK, locked: true);

    [Request(Protocol.CS_STONE_ENGRAVE_SAFELOCK_DEL_REQ)]
    private void Unlock(Hero hero, byte line) =>
        SetLock(hero, line, Answers.SC_STONE_ENGRAVE_SAFELOCK_DEL_ACK, Answers.SC_STONE_ENGRAVE_SAFELOCK_DEL_ACK, locked: false);

    /// <summary>
    /// Two delegates are needed because the answers differ in shape: success repeats the slot,
    /// refusal carries only the error. Callers pass the same name twice, and the parameter types
    /// select the overload.
    /// </summary>
    private static void SetLock(Hero hero, byte line, Func<Protocol.ErrorCode, byte, CNetMsg> say,
        Func<Protocol.ErrorCode, CNetMsg> refuse, bool locked)
    {
        if (hero.Character.Growth.Lines.TryGetValue(line, out EngravedLine? engraved))
        {
            engraved.Locked = locked;
            hero.Send(say(0, line));
        }
        else
        {
            hero.Send(refuse(ERR_INVALID_STONE_ENGRAVE_SLOT_INDEX));
        }
    }

    private static EngravedLine Draw(Hero hero)
    {
        GrowthTables tables = hero.Zone.Data.Growth;
        return new EngravedLine
        {
            Stone = (int)tables.DrawStoneEffect(hero.Zone.Luck),
            Engraved = (int)tables.DrawStoneEffect(hero.Zone.Luck),
        };
    }

    /// <summary>The player's stones with these numbers; null if one of them can't be used.</summary>
    private static Belonging[]? Usable(Hero hero, ulong[] uids)
    {
        // Numbers that match nothing, and stones that are locked, worn or below the highest level,
        // drop out here. The length check below then rejects the whole set.
        Belonging[] stones = [.. uids.Select(hero.Character.Find).OfType<Belonging>()
            .Where(stone => stone is { Locked: false, Enchant: >= CSoulStoneHelper.MAX_ENCHANT_COUNT } && !hero.Bag.IsWorn(stone))];
        // Items that aren't soul stones don't count as a kind. A number sent twice passes the
        // length check but adds no kind: five entries with one repeated give at most four kinds,
        // so the result is null.
        int kinds = stones
            .Select(stone => hero.Zone.Data.Items.GetValueOrDefault(stone.Index))
            .OfType<CGameTable.SItemDataSoulStone>()
            .DistinctBy(static row => row.m_EquipSlot)
            .Count();
        return stones.Length == Stones && kinds == Stones ? stones : null;
    }

    /// <summary>
    /// Serves kept and offered lines alike. The slot is passed separately because an EngravedLine
    /// is stored under it as a key.
    /// </summary>
    private static CNetData.StStoneEngrave Entry(byte line, EngravedLine engraved) =>
        new()
        {
            m_bySlotIdx = line,
            m_bySafeLock = (byte)(engraved.Locked ? 1 : 0),
            m_nStoneEffectIdx = engraved.Stone,
            m_nEngraveEffectIdx = engraved.Engraved,
        };
}
