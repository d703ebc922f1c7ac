using static Tiv.EMapType;

namespace Tiv.LocalWorld.Game;

/// <summary>Where sides fight nobody loses anything for good, and whoever leaves, on purpose or not, is at home again.</summary>
internal static class WarMaps
{
    public const uint Home = 4;
    public const int HomePortal = 411;

    public static bool Has(EMapType type) => IsOfGuilds(type) || type is MT_OCCUPY_FIELD or MT_CROSSWORLD_COLOSSEUM;
    public static bool Has(Zone zone) => Has(zone.Data.Maps[zone.Map.Id].MapType);

    /// <summary>Elsewhere worlds fight, or everybody for themselves.</summary>
    private static bool IsOfGuilds(EMapType type) => type is MT_FIELD_BATTLE or MT_CASTLE_BATTLE or MT_MONARCH_WAR or MT_WORLD_SIEGE_WAR;

    /// <summary>Nobody hears the call to a war that they are too young for.</summary>
    public static bool Call(Hero hero, uint map) => hero.Level >= hero.Zone.Data.Maps[map].Level_Min;

    /// <summary>Stands for the name of a player where names are secret; the world's own people have lower ones.</summary>
    public static int NumberOf(Hero hero) => (int)(hero.Id % 900) + 100;

    /// <summary>The war is over for somebody.</summary>
    /// <param name="result">Null where the client asks for it at home.</param>
    public static void End(Hero hero, Protocol.ErrorCode reason, CNetMsg? result = null)
    {
        hero.FoughtFor = hero.Team;
        if (result != null)
        {
            hero.TellResult(result);
        }
        SendHome(hero, reason);
    }

    /// <summary>Everybody reads who has won a castle or a domain, those who fought for it, too.</summary>
    /// <param name="guild">0 for nobody.</param>
    /// <param name="changed">Another guild held it before.</param>
    public static void TellWinner(World world, uint place, uint guild, bool changed)
    {
        CNetMsg msg = Answers.SC_ZONE_SIEGEWARFARE_END_ACK(0, 0, place, new int[6], world.Guilds.Known(guild).Name, changed ? 1 : 0);
        world.Get<Field>().Listeners.ForEach(hero => hero.Send(msg));
    }

    /// <summary>Whoever has left a guild doesn't fight for it any more. Helpers are paid by another one.</summary>
    public static void LeaveGuild(Hero hero)
    {
        if (hero is { Team: not 0, IsHired: false, FoughtFor: null } && IsOfGuilds(hero.Zone.Data.Maps[hero.Zone.Map.Id].MapType))
        {
            Release(hero);
        }
    }

    /// <summary>The war goes on without somebody.</summary>
    public static void Release(Hero hero)
    {
        hero.Team = 0;
        SendHome(hero, Protocol.ErrorCode.ERR_SUCCESS);
    }

    /// <summary>Everybody begins where their side does, wherever they have walked. Whoever has fallen gets up there anyway.</summary>
    public static void Gather(IEnumerable<Hero> fighters, Func<byte, Vector3> start)
    {
        foreach (Hero hero in fighters.Where(static hero => hero.IsInField && hero.IsAlive).ToArray())
        {
            UseRequests.Teleport(hero, ZoneRequests.Beside(hero, hero.Zone, start(hero.Team)));
        }
    }

    public static void SendHome(Hero hero, Protocol.ErrorCode reason) => UseRequests.SendTo(hero, (int)reason, Home, HomePortal);
}
