namespace Tiv.LocalWorld.Game;

/// <summary>Common rules for maps on which sides fight. Nobody loses anything there for good, and players who leave in any way are back at home.</summary>
internal static class WarMaps
{
    public const uint Home = 4;
    public const int HomePortal = 411;

    /// <summary>Whether a player is told about a war. Their level has to be high enough for its map.</summary>
    public static bool Call(Hero hero, uint map) => hero.Level >= hero.Zone.Data.Maps[map].Level_Min;

    /// <summary>Number that is shown instead of a player's name. Fighters who are controlled by the world have lower ones.</summary>
    public static int NumberOf(Hero hero) => (int)(hero.Id % 900) + 100;

    /// <summary>Ends a war for a player.</summary>
    /// <param name="result">The result to send; null if the client asks for it at home.</param>
    public static void End(Hero hero, Protocol.ErrorCode reason, CNetMsg? result = null)
    {
        hero.FoughtFor = hero.Team;
        if (result != null)
        {
            hero.TellResult(result);
        }
        SendHome(hero, reason);
    }

    /// <summary>Tells all players who has won a castle or a domain.</summary>
    /// <param name="guild">Number of the winning guild; 0 for none.</param>
    /// <param name="changed">Whether another guild held it before.</param>
    public static void TellWinner(World world, uint place, uint guild, bool changed)
    {
        CNetMsg msg = Answers.SC_ZONE_SIEGEWARFARE_END_ACK(0, 0, place, new int[6], world.Guilds.Known(guild).Name, changed ? 1 : 0);
        world.Get<Field>().Listeners.ForEach(hero => hero.Send(msg));
    }

    /// <summary>Removes a player from a war because they have left their guild. Hired helpers stay, because another guild pays them.</summary>
    public static void LeaveGuild(Hero hero)
    {
        if (hero is { Team: not 0, IsHired: false, FoughtFor: null } && hero.Zone.Rules.IsOfGuilds)
        {
            Release(hero);
        }
    }

    /// <summary>Removes a player from a war that continues.</summary>
    public static void Release(Hero hero)
    {
        hero.Team = 0;
        SendHome(hero, Protocol.ErrorCode.ERR_SUCCESS);
    }

    /// <summary>Brings all fighters to the start of their side. Those who have fallen are revived there anyway.</summary>
    public static void Gather(IEnumerable<Hero> fighters, Func<byte, Vector3> start)
    {
        foreach (Hero hero in fighters.Where(static hero => hero.IsInField && hero.IsAlive).ToArray())
        {
            UseRequests.Teleport(hero, ZoneRequests.Beside(hero, hero.Zone, start(hero.Team)));
        }
    }

    public static void SendHome(Hero hero, Protocol.ErrorCode reason) => UseRequests.SendTo(hero, (int)reason, Home, HomePortal);
}
