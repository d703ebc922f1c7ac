namespace Tiv.LocalWorld.Game;

/// <summary>Objects that players can use, and requests about other players.</summary>
internal sealed partial class ObjectRequests(World world) : Requests(world)
{
    public const float Reach = 5;

    /// <summary>Seconds for which a paper boat floats, long enough to see all ten of an evening together.</summary>
    private const double Drifts = 120;

    /// <summary>Distance at which boats stop from the stand, and the free water that each needs around it.</summary>
    private const float Nearest = 3, Farthest = 6.5f, Room = 1.5f;
    private const int Tries = 100;

    [Request(Protocol.CS_ZONE_INTERACTION_REQ)]
    private void Operate(Hero hero, uint id)
    {
        var thing = hero.Zone.Find(id) as Operable;
        Protocol.ErrorCode result = MayUse(hero, thing);
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Send(Result(hero, thing, result));
            return;
        }
        hero.Zone.Tell(hero, Result(hero, thing, result));
        if (thing!.Placement.Row == Known.BoatStand)
        {
            Float(thing); // the stand needs no pause, because there are enough boats for everybody
        }
        else
        {
            thing.Use();
        }
        foreach (Goods found in hero.Zone.Finds(thing.Placement.Row, hero).ToArray())
        {
            World.Get<ThingRequests>().Hand(hero, found, thing.Position);
        }
        World.Get<Field>().Tell(hero, EQuestMissionType.QMT_ACTION, thing.Placement.Row);
    }

    /// <summary>Lets a paper boat float from the stand to open water, as far as possible from the others.</summary>
    private void Float(Operable stand)
    {
        Zone zone = stand.Zone;
        Vector3[] others = [.. zone.Entities.OfType<Sign>().Select(static other => other.Position)];
        (Vector3 place, int facing) = Enumerable.Range(0, Tries)
            .Select(_ => Ahead(zone.Luck.Next(360)))
            .Where(static way => way.Place.Y < GroundPainter.WaterLevel)
            .DefaultIfEmpty(Ahead(0))
            .MaxBy(way => others.Select(other => Vector3.Distance(other, way.Place)).DefaultIfEmpty(0).Min());
        var boat = new Sign(World.Get<Field>().Ids.Next(EObjectBaseType.OT_OBJECT_AREA), Known.PaperBoat)
        {
            Position = place with { Y = GroundPainter.WaterLevel },
            Facing = facing,
            Appears = EAppearType.AT_Appear,
        };
        zone.Add(boat);
        boat.Appears = EAppearType.AT_None; // only players who are there now see the boat arriving
        zone.After(Drifts, () => zone.Remove(boat, EDisappearType.ED_Normal));

        // returns a place with the height of the highest ground that the boat would touch there, or half-way
        (Vector3 Place, int Facing) Ahead(int facing)
        {
            (float x, float z) = MathF.SinCos(facing * MathF.PI / 180);
            Vector3 at = stand.Position + new Vector3(x, 0, z) * float.Lerp(Nearest, Farthest, zone.Luck.NextSingle());
            Vector3[] around = [at + new Vector3(Room, 0, 0), at - new Vector3(Room, 0, 0), at + new Vector3(0, 0, Room),
                at - new Vector3(0, 0, Room), (stand.Position + at) / 2];
            return (at with { Y = around.Max(aside => zone.Map.Ground.OnGround(aside).Y) }, facing);
        }
    }

    /// <summary>Whether a player can use an object. If two try at the same time, only the first succeeds.</summary>
    public static Protocol.ErrorCode MayUse(Hero hero, Operable? thing) =>
        thing == null ? Protocol.ErrorCode.ERR_INVALID_TARGET
        : !thing.IsReady ? Protocol.ErrorCode.ERR_COOLTIME
        : hero.DistanceTo(thing) > Reach ? Protocol.ErrorCode.ERR_OVER_DISTANCE : Protocol.ErrorCode.ERR_SUCCESS;

    public static CNetMsg Result(Hero hero, Operable? thing, Protocol.ErrorCode result)
    {
        return Answers.SC_ZONE_INTERACTION_NOTI(result, hero.Id, (byte)EObjectBaseType.OT_OBJECT_INTERACTION, thing?.Id ?? 0);
    }

    [Request(Protocol.CS_ZONE_PLAYER_SELECT_REQ)]
    private void LookAt(Hero hero, uint uid)
    {
        Entity? seen = hero.Zone.Find(uid);
        (seen as Neighbour)?.Attend();
        // the player may have left meanwhile
        CNetData.CPlayerData player = seen?.Record() as CNetData.CPlayerData ?? new CNetData.CPlayerData();
        Guild? guild = World.Guilds.Find(player.m_nGuildUID);
        hero.Send(Answers.SC_ZONE_PLAYER_SELECT_ACK(player.m_nPlayerUID,
            player.m_strPlayerName, player.m_nGuildUID, guild?.Name ?? "", guild?.Mark ?? 0));
    }
}
