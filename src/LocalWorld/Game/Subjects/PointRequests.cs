namespace Tiv.LocalWorld.Game;

/// <summary>Points that levels give, and where they go.</summary>
internal sealed class PointRequests(World world) : Requests(world)
{
    [Request(Protocol.CS_PLAYER_AP_USE_REQ)]
    private void Use(Hero hero, CNetMsg msg)
    {
        Character character = hero.Character;
        CGameTable.SPlayerLevel level = hero.Zone.Data.Level(character.Class, character.Level);
        int[] own = [level.STR, level.CON, level.DEX, level.INT, level.WIZ];
        int[] more = [.. own.Select((first, stat) => msg.GetShort() - first - character.Points[stat])]; // told is what each stat shall be
        uint[] most = [level.Max_STR, level.Max_CON, level.Max_DEX, level.Max_INT, level.Max_WIZ];
        int sum = more.Sum(static points => points);
        bool may = msg.IsWhole() && sum > 0 && sum <= character.FreePoints && !more.Any(static points => points < 0)
            && Enumerable.Range(0, more.Length).All(stat => character.Points[stat] + more[stat] <= most[stat]);
        if (may)
        {
            character.FreePoints -= (short)sum;
            character.Points = [.. character.Points.Zip(more, static (had, got) => (short)(had + got))];
            hero.Refresh();
        }
        Answer(hero, Protocol.SC_PLAYER_AP_USE_ACK, may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_FREE_AP);
    }

    /// <summary>Costs a drink that rinses them out.</summary>
    [Request(Protocol.CS_PLAYER_AP_RESET_REQ)]
    private void Reset(Hero hero, CNetMsg msg)
    {
        Belonging? drink = hero.Character.Bag.Find(thing => hero.Zone.Data.Items.GetValueOrDefault(thing.Index)?.ItemSubType == EItemSubType.ICT_RESET_AP);
        if (drink != null)
        {
            hero.Bag.Take(drink, 1);
            hero.Character.FreePoints += (short)hero.Character.Points.Sum(static points => points);
            Array.Clear(hero.Character.Points);
            hero.Refresh();
        }
        Answer(hero, Protocol.SC_PLAYER_AP_RESET_ACK, drink != null ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_CANNOT_RESET_FREE_AP);
    }

    private static void Answer(Hero hero, int answerId, Protocol.ErrorCode result)
    {
        CNetData.CAbilityValueData ability = hero.Ability;
        var answer = new CNetMsg(answerId);
        answer.Add((int)result);
        foreach (int value in (int[])[ability.m_nTotalSTR, ability.m_nTotalCON, ability.m_nTotalDEX, ability.m_nTotalINT, ability.m_nTotalWIZ, hero.Character.FreePoints])
        {
            answer.Add((short)value);
        }
        hero.Send(answer);
    }
}
