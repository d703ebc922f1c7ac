namespace Tiv.LocalWorld.Game;

/// <summary>Paid journeys.</summary>
internal sealed partial class WarpRequests(World world) : Requests(world)
{
    private const float Reach = 20;

    [Request(Protocol.CS_ZONE_WARP_COST_REQ)]
    private void Travel(Hero hero, uint index) => Travel(hero, index, Answers.SC_ZONE_WARP_COST_ACK);

    [Request(Protocol.CS_ZONE_COLOSSEUM_WARP_COST_REQ)]
    private void ToTheRaft(Hero hero, uint index) => Travel(hero, index, Answers.SC_ZONE_COLOSSEUM_WARP_COST_ACK,
        World.Get<RaftRequests>().IsOpen ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_STRUGGLE_COLOSSEO_ENTER_TIME);

    /// <summary>Travels with the help of a character nearby, or through a portal.</summary>
    [Request(Protocol.CS_ZONE_FREE_WARP_COST_REQ)]
    private void TravelWith(Hero hero, uint index, uint guide)
    {
        bool offered = Guides(hero, index).Any(person => person.Placement.Index == guide)
            || hero.Zone.Map.Portals.Exists(portal =>
                portal.Index == guide
                    && portal.Warp == index
                    && Vector3.Distance(hero.Zone.Map.OnGround(portal.Arrival), hero.Position) <= Reach);
        Protocol.ErrorCode refusal = offered ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_WARP_INDEX;
        Travel(hero, index, Answers.SC_ZONE_FREE_WARP_COST_ACK, refusal);
    }

    /// <summary>Enters or leaves a castle during its war.</summary>
    [Request(Protocol.CS_ZONE_SIEGEWARFARE_WARP_COST_REQ)]
    private void Pass(Hero hero, uint index)
    {
        bool offered = Guides(hero, index).Any();
        Protocol.ErrorCode refusal = offered ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_WARP_INDEX;
        Travel(hero, index, Answers.SC_ZONE_SIEGEWARFARE_WARP_COST_ACK, refusal);
    }

    /// <summary>Characters near the player who offer a journey.</summary>
    private static IEnumerable<Person> Guides(Hero hero, uint way) =>
        hero.Zone.Entities.OfType<Person>().Where(person => person.Placement.Ways.Contains(way) && person.DistanceTo(hero) <= Reach);

    /// <summary>Whether a journey is open. Some only exist while an object stands, and for the side that owns it.</summary>
    private static Protocol.ErrorCode Passage(Hero hero, CGameTable.SWarpData warp) =>
        warp.ObjectIndex == 0 ? Protocol.ErrorCode.ERR_SUCCESS
        : hero.Zone.Entities.OfType<Target>().FirstOrDefault(target => target.Placement.Index == warp.ObjectIndex) is not { } passage
            ? Protocol.ErrorCode.ERR_NO_WARP_INDEX
        : passage.Team != hero.Team ? Protocol.ErrorCode.ERR_NO_PERMISSION
        : passage.IsAlive ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_DEAD_POTAL;

    /// <summary>Sends home players who have been in the town between the worlds for too long.</summary>
    [Request(Protocol.CS_ZONE_PLAYER_FORCE_MOVE_REQ)]
    private void GoHome(Hero hero)
    {
        if (hero.Zone.Data.Maps[hero.Zone.Map.Id].MapType == EMapType.MT_CROSSWORLD_TOWN)
        {
            WarMaps.SendHome(hero, Protocol.ErrorCode.ERR_ETERNAL_GARDEN_TOWN_KICK);
        }
    }

    /// <param name="refusal">Reason why the journey is closed, if it is.</param>
    private static void Travel(Hero hero, uint index, Func<Protocol.ErrorCode, uint, uint, uint, CNetMsg> say,
        Protocol.ErrorCode refusal = Protocol.ErrorCode.ERR_SUCCESS)
    {
        CGameTable.SWarpData? warp = hero.Zone.Data.Warps.GetValueOrDefault(index);
        Protocol.ErrorCode result =
            warp == null ? Protocol.ErrorCode.ERR_NO_WARP_INDEX
            : !hero.IsAlive ? Protocol.ErrorCode.ERR_NO_HP
            : refusal != Protocol.ErrorCode.ERR_SUCCESS ? refusal
            : Passage(hero, warp) is not Protocol.ErrorCode.ERR_SUCCESS and var closed ? closed
            : PayOnce(hero, warp);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.OpenWay(warp!.MapID, warp.MapID == hero.Zone.Map.Id ? null : (UseRequests.WithoutWords, (int)warp.PortalIndex));
        }
        hero.Send(say(result, index, 0, 0));
        if (result == Protocol.ErrorCode.ERR_SUCCESS
            && warp!.MapID == hero.Zone.Map.Id
            && hero.Zone.Map.Portals.Find(door => door.Index == warp.PortalIndex) is { } there)
        {
            UseRequests.Teleport(hero, hero.Zone.Map.OnGround(there.Arrival));
        }
    }

    /// <summary>Whether a player may enter a map. It is checked before they pay for the journey.</summary>
    public static Protocol.ErrorCode MayGo(Hero hero, uint to)
    {
        CGameTable.SMapData map = hero.Zone.Data.Maps.GetValueOrDefault(to);
        return hero.Zone.World.MayEnter(hero.Character, hero, map) is not Protocol.ErrorCode.ERR_SUCCESS and var refusal ? refusal
            : hero.Level < map.Level_Min || hero.Level > map.Level_Max ? Protocol.ErrorCode.ERR_INVALID_LEVEL
            // players who are still on the map may continue their visit
            : to != hero.Zone.Map.Id && MapTimeRequests.IsUsedUp(hero, to) ? Protocol.ErrorCode.ERR_NO_ZONE_TIME
            : Protocol.ErrorCode.ERR_SUCCESS;
    }

    private static Protocol.ErrorCode PayOnce(Hero hero, CGameTable.SWarpData warp)
    {
        if (MayGo(hero, warp.MapID) is not Protocol.ErrorCode.ERR_SUCCESS and var refusal)
        {
            return refusal;
        }
        if (warp.MapID != hero.Zone.Map.Id && hero.Ticket.Map == warp.MapID && hero.Ticket.Until >= ServerClock.Now)
        {
            return Protocol.ErrorCode.ERR_SUCCESS; // already paid a moment ago, but the answer was lost or the journey failed
        }
        return hero.Pay(warp.CostType, warp.CostValue);
    }
}
