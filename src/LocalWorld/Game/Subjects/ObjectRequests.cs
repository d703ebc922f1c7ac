namespace Tiv.LocalWorld.Game;

/// <summary>Things to operate, and players to look at.</summary>
internal sealed class ObjectRequests(World world) : Requests(world)
{
    public const float Reach = 5;
    private const uint BoatStand = 2, PaperBoat = 4;

    /// <summary>In seconds: all ten of an evening are seen together.</summary>
    private const double Drifts = 120;

    /// <summary>They come to rest on so much water, each where none touches the next.</summary>
    private const float Nearest = 4.5f, Long = 9, Wide = 5, Apart = 1.5f;
    private const int Tries = 20;

    [Request(Protocol.CS_ZONE_INTERACTION_REQ)]
    private void Operate(Hero hero, CNetMsg msg)
    {
        var thing = hero.Zone.Find(msg.GetUint()) as Operable;
        Protocol.ErrorCode result = MayUse(hero, thing);
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Send(Result(hero, thing, result));
            return;
        }
        hero.Zone.Tell(hero, Result(hero, thing, result));
        if (thing!.Placement.Row == BoatStand)
        {
            Float(thing); // there are boats enough for everybody at once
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

    /// <summary>It sails along the left side of the pier, out to the open water.</summary>
    private void Float(Operable stand)
    {
        Zone zone = stand.Zone;
        Vector3 place = default;
        for (int i = 0; i < Tries && (i == 0 || IsAshore(place) || zone.Entities.OfType<Sign>().Any(other => Vector3.Distance(other.Position, place) < Apart)); i++)
        {
            (float along, float aside) = (Nearest + Long * zone.Luck.NextSingle(), 1.3f + Wide * zone.Luck.NextSingle());
            place = new Vector3(stand.Position.X + (along - aside) * MathF.Sqrt(0.5f), GroundPainter.WaterLevel, stand.Position.Z + (along + aside) * MathF.Sqrt(0.5f));
        }
        var boat = new Sign(World.Get<Field>().Ids.Next(EObjectBaseType.OT_OBJECT_AREA), PaperBoat)
        {
            Position = place,
            Facing = zone.Luck.Next(15, 75),
            Appears = EAppearType.AT_Appear,
        };
        zone.Add(boat);
        boat.Appears = EAppearType.AT_None; // whoever comes later finds it at rest
        zone.After(Drifts, () => zone.Remove(boat, EDisappearType.ED_Normal));

        bool IsAshore(Vector3 at) => zone.Map.Ground.OnGround(at + new Vector3(Apart, 0, Apart)).Y > GroundPainter.WaterLevel
            || zone.Map.Ground.OnGround(at + new Vector3(-Apart, 0, Apart)).Y > GroundPainter.WaterLevel;
    }

    /// <summary>Of two who work at the same thing only the first may.</summary>
    public static Protocol.ErrorCode MayUse(Hero hero, Operable? thing) =>
        thing == null ? Protocol.ErrorCode.ERR_INVALID_TARGET
        : !thing.IsReady ? Protocol.ErrorCode.ERR_COOLTIME
        : hero.DistanceTo(thing) > Reach ? Protocol.ErrorCode.ERR_OVER_DISTANCE : Protocol.ErrorCode.ERR_SUCCESS;

    public static CNetMsg Result(Hero hero, Operable? thing, Protocol.ErrorCode result)
    {
        var answer = new CNetMsg(Protocol.SC_ZONE_INTERACTION_NOTI);
        answer.Add((int)result);
        answer.Add(hero.Id);
        answer.Add((byte)EObjectBaseType.OT_OBJECT_INTERACTION);
        answer.Add(thing?.Id ?? 0);
        return answer;
    }

    [Request(Protocol.CS_ZONE_PLAYER_SELECT_REQ)]
    private void LookAt(Hero hero, CNetMsg msg)
    {
        uint uid = msg.GetUint();
        Entity? seen = hero.Zone.Find(uid);
        (seen as Neighbour)?.Attend();
        CNetData.CPlayerData player = seen?.Record() as CNetData.CPlayerData ?? new CNetData.CPlayerData(); // it may have left
        var answer = new CNetMsg(Protocol.SC_ZONE_PLAYER_SELECT_ACK);
        answer.Add(player.m_nPlayerUID);
        answer.Add(player.m_strPlayerName, CNetData.MAX_PLAYER_NAME_SIZE);
        answer.Add(player.m_nGuildUID);
        Guild? guild = World.Guilds.Find(player.m_nGuildUID);
        answer.Add(guild?.Name, CNetData.MAX_GUILD_NAME_SIZE);
        answer.Add(guild?.Mark ?? 0);
        hero.Send(answer);
    }
}
