/*
 * Spends, resets and limits the stat points of a character. Points has five numbers in the order
 * STR, CON, DEX, INT, WIZ, and all arrays here are matched with it by position. Free points aren't
 * stored, so a change to Points is enough to use them or give them back. Both requests end in
 * Answer, which sends the current totals even after a refusal.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Stat points.</summary>
internal sealed partial class PointRequests(World world) : Requests(world)
{
    private const int Stats = 5;

    /// <summary>Number of free stat points. It is calculated from the level and the points in use, so it is always right.</summary>
    public static int Free(Character character, GameData data) =>
        data.PointsUpTo(character.Class, character.Level) - character.Points.Sum(static points => points);

    /// <summary>Takes back points if the character has more than its level allows, beginning with the highest stat.</summary>
    public static void Fit(Character character, GameData data)
    {
        // Each stat is first cut to the maximum of the level, which may already free enough
        // points.
        uint[] most = Most(data.Level(character.Class, character.Level));
        character.Points = [.. character.Points.Zip(most, static (had, may) => (short)Math.Min(had, may))];
        // A negative number of free points means too many are in use. With 40 allowed and 20, 18,
        // 5, 0, 0 in use, three are taken one at a time, each from the highest stat, and from the
        // first one if two are equal. That leaves 17, 18, 5, 0, 0.
        for (int missing = -Free(character, data); missing > 0; missing--)
        {
            character.Points[Array.IndexOf(character.Points, character.Points.Max())]--;
        }
    }

    [Request(Protocol.CS_PLAYER_AP_USE_REQ)]
    private void Use(Hero hero, [Sent(Stats)] short[] wanted)
    {
        Character character = hero.Character;
        CGameTable.SPlayerLevel level = hero.Zone.Data.Level(character.Class, character.Level);
        // What the level gives without points. If it gives 12, 5 points are in use and the client
        // wants 20, then 3 more are needed.
        int[] own = [level.STR, level.CON, level.DEX, level.INT, level.WIZ];
        // the client sends the values that the stats shall have, not the points
        int[] more = [.. own.Select((first, stat) => wanted[stat] - first - character.Points[stat])];
        uint[] most = Most(level);
        int sum = more.Sum(static points => points);
        // All or nothing: one lowered stat, one above its maximum or too few free points refuse
        // the whole request.
        bool may = sum > 0 && sum <= hero.FreePoints && !more.Any(static points => points < 0)
            && Enumerable.Range(0, more.Length).All(stat => character.Points[stat] + more[stat] <= most[stat]);
        if (may)
        {
            character.Points = [.. character.Points.Zip(more, static (had, got) => (short)(had + got))];
            hero.Refresh();
        }
        Answer(hero, Answers.SC_PLAYER_AP_USE_ACK, may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_FREE_AP);
    }

    /// <summary>Resets all stat points. That uses up an item.</summary>
    [Request(Protocol.CS_PLAYER_AP_RESET_REQ)]
    private void Reset(Hero hero)
    {
        bool IsDrink(Belonging thing) =>
            !thing.Locked && hero.Zone.Data.Items.GetValueOrDefault(thing.Index)?.ItemSubType == EItemSubType.ICT_RESET_AP;
        // Without points in use, no item is looked for, so none is wasted.
        bool hasPoints = hero.Character.Points.Any(static points => points > 0);
        Belonging? drink = hasPoints ? hero.Character.Bag.Find(IsDrink) : null;
        if (drink != null)
        {
            hero.Bag.Take(drink, 1);
            Array.Clear(hero.Character.Points);
            hero.Refresh();
        }
        Protocol.ErrorCode result = drink != null ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_CANNOT_RESET_FREE_AP;
        Answer(hero, Answers.SC_PLAYER_AP_RESET_ACK, result);
    }

    /// <summary>
    /// The order has to match Points, because the limits are compared by position.
    /// </summary>
    private static uint[] Most(in CGameTable.SPlayerLevel level) =>
        [level.Max_STR, level.Max_CON, level.Max_DEX, level.Max_INT, level.Max_WIZ];

    /// <summary>
    /// Both answers have the same fields, so the caller passes the method that builds its message.
    /// </summary>
    private static void Answer(Hero hero,
        Func<Protocol.ErrorCode, short, short, short, short, short, short, CNetMsg> say, Protocol.ErrorCode result)
    {
        CNetData.CAbilityValueData ability = hero.Ability;
        hero.Send(say(result, (short)ability.m_nTotalSTR, (short)ability.m_nTotalCON, (short)ability.m_nTotalDEX,
            (short)ability.m_nTotalINT, (short)ability.m_nTotalWIZ, (short)hero.FreePoints));
    }
}
