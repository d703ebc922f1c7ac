namespace Tiv.LocalWorld.Game;

/// <summary>Entering a map, from the choice to the arrival.</summary>
internal sealed partial class ZoneRequests(World world) : Requests(world)
{
    private const int OnlyChannel = 1;

    /// <summary>Number of a map's copy, by which clients tell maps apart. There is only one copy of each.</summary>
    public static long CopyOf(uint map) => map;

    private Field Field => World.Get<Field>();

    [Request(Protocol.CS_ZONE_SELECT_REQ)]
    private void Select(Session session, uint map, long unused)
    {
        Protocol.ErrorCode result = MayEnter(session, map);
        if (result != Protocol.ErrorCode.ERR_SUCCESS && session.Character?.Map == map && Field.FigureOf(session) == null)
        {
            // the map was closed since the last visit
            map = WarMaps.Home;
            result = Protocol.ErrorCode.ERR_SUCCESS;
        }
        result = World.Faults.ZoneResult != 0 ? (Protocol.ErrorCode)World.Faults.ZoneResult : result;
        if (result != Protocol.ErrorCode.ERR_SUCCESS)
        {
            session.Send(Answers.SC_ZONE_SELECT_ACK(result));
            return;
        }
        var server = new CNetData.SvrInfoData { m_nSvrUID = World.ServerUID, m_strAddr = "127.0.0.1", m_nPort = World.Port };
        session.Send(Answers.SC_ZONE_SELECT_ACK(result, map, CopyOf(map), server, OnlyChannel, [OnlyChannel]));
    }

    [Request(Protocol.CS_ZONE_ENTER_REQ)]
    private void Enter(Session session, uint map, long unused, int portal, CNetData.STZonePos unused2, CNetData.STZonePos wanted) =>
        Arrive(session, map, portal, wanted, lost: false);

    /// <summary>Brings a player back to a map after a lost connection, to the same place, unless a war has ended meanwhile.</summary>
    [Request(Protocol.CS_ZONE_RECOVER_REQ)]
    private void Recover(Session session, uint map, long unused, int portal, CNetData.STZonePos unused2, CNetData.STZonePos wanted) =>
        Arrive(session, map, portal, wanted, lost: true);

    [Request(Protocol.CS_ZONE_ENTER_COMPLETE_REQ)]
    private void Complete(Hero hero, uint map, long unused)
    {
        bool right = hero.Zone.Map.Id == map;
        Protocol.ErrorCode answer = right ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_MOVE;
        long end = World.Get<BossRunRequests>().EndOf(hero.Zone.Map.Id);
        hero.Send(Answers.SC_ZONE_ENTER_COMPLETE_ACK(answer, map, 0, 0, end));
        if (right)
        {
            hero.Stage = Stage.Arrived;
            hero.Stand(hero.Position);
            hero.Zone.ShowAll(hero);
            hero.Refresh(); // the map may have an effect on players
            hero.TellHealth(); // health may have changed during the absence
            ThingRequests.Show(hero); // the character may have changed back from another form
            if (hero is { IsBack: true, Result: { } result })
            {
                hero.Send(result);
            }
            Field.Tell(hero, EQuestMissionType.QMT_ENTER_SCENE, map);
            TransferRequests.TellReceived(hero);
            if (hero is { IsBack: true, Ticket: { Order: { } order } ticket } && ticket.Until + Field.KeptFor >= ServerClock.Now)
            {
                UseRequests.SendTo(hero, order.Reason, ticket.Map, order.Portal);
            }
        }
    }

    /// <summary>Changes the channel of a map. There is only one, so the player comes back to the same.</summary>
    [Request(Protocol.CS_ZONE_CHANNEL_CHANGE_REQ)]
    private void ChangeChannel(Hero hero)
    {
        uint map = hero.Zone.Map.Id;
        hero.Send(Answers.SC_ZONE_CHANNEL_CHANGE_ACK(hero.Id, map, 0, CopyOf(map)));
    }

    [Request(Protocol.CS_ZONE_ACTOR_INFO_REQ)]
    private void Who(Hero hero, uint id)
    {
        CNetMsg answer;
        if (hero.IsInField && hero.Seen.Contains(id) && hero.Zone.Find(id) is { } entity)
        {
            answer = new CNetMsg(Protocol.SC_ZONE_OBJECT_INFO_NOTI);
            entity.Record().Add(answer);
        }
        else
        {
            answer = Answers.SC_ZONE_OBJ_REMOVE_ACK([(id, (byte)EDisappearType.ED_Normal)]);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_ZONE_PLAYER_WANTED_GRADE_CHANGE_REQ)]
    private void Wanted(Hero hero)
    {
        hero.Stage = Stage.There; // clients send this request when they know that they have arrived
        hero.Send(Answers.SC_ZONE_PLAYER_WANTED_GRADE_CHANGE_ACK(hero.Id, World.Get<BountyRequests>().GradeOf(hero.Id)));
    }

    private Protocol.ErrorCode MayEnter(Session session, uint map)
    {
        if (World.Data is not { } data || data.Field(map) == null || (session.Hero?.Character ?? session.Character) is not { } character)
        {
            return Protocol.ErrorCode.ERR_NO_MOVE;
        }
        CGameTable.SMapData row = data.Maps[map];
        Hero? left = session.Hero == null ? Field.FigureOf(session) : null; // set if the connection was lost during the journey
        if (left?.Zone?.Map.Id != map
            && World.MayEnter(character, session.Hero ?? left, row) is not Protocol.ErrorCode.ERR_SUCCESS and var refusal)
        {
            return refusal;
        }
        bool isExpected = Field.FigureOf(session) is { Zone: { } zone } hero
            ? zone.Map.Id == map || (hero.Ticket.Map == map && hero.Ticket.Until >= ServerClock.Now)
            : character.Map == map;
        if (row.Map_Group_Index != 0 && !isExpected)
        {
            return Protocol.ErrorCode.ERR_NO_MOVE; // a map with limited entry can't be entered by this request alone
        }
        return character.Level < row.Level_Min || character.Level > row.Level_Max
            ? Protocol.ErrorCode.ERR_NO_LEVEL
            : Protocol.ErrorCode.ERR_SUCCESS;
    }

    private void Arrive(Session session, uint map, int portal, CNetData.STZonePos wanted, bool lost)
    {
        bool wasAtWar = lost && World.Data?.Maps.TryGetValue(map, out CGameTable.SMapData left) == true && MapRules.Of(left.MapType).IsBattle;
        bool isStillThere = Field.FigureOf(session) is { Zone: { } last } figure
            && last.Map.Id == map
            && (figure.Stage < Stage.There || figure.FoughtFor != null);
        if (wasAtWar && !isStillThere)
        {
            map = WarMaps.Home;
            portal = WarMaps.HomePortal;
            wanted = default;
        }
        if (World.Data == null
            || Field.Zone(map) is not { } zone
            || (!lost && MayEnter(session, map) != Protocol.ErrorCode.ERR_SUCCESS)
            || Field.Enter(session) is not { } hero)
        {
            session.Send(lost
                ? Answers.SC_ZONE_RECOVER_ACK(Protocol.ErrorCode.ERR_NO_MOVE)
                : Answers.SC_ZONE_ENTER_ACK(Protocol.ErrorCode.ERR_NO_MOVE));
            return;
        }
        (uint previous, CNetData.STZonePos before) = hero.Zone != null ? (hero.Zone.Map.Id, hero.Place) : (hero.Character.Map, default);
        Vector3 arrival = lost && hero.Zone == zone ? hero.Position : Arrival(hero, zone, portal, wanted);
        hero.IsBack = lost && (hero.Zone ?? zone) == zone; // after a minute without a connection, the character has left the world
        hero.Stage = hero.Stage == Stage.Entering ? Stage.Entering : Stage.Travelling;
        if (!hero.IsBack)
        {
            hero.ForgetEnd();
        }
        if (!lost && !hero.IsAlive)
        {
            hero.GetUp(); // the player may have been sent away after a fall
        }
        hero.Zone?.Remove(hero, EDisappearType.ED_Teleport);
        hero.Position = arrival;
        hero.Team = 0;
        hero.Number = 0;
        hero.IsHired = false;
        World.Subjects.ForEach(subject => subject.Receive(hero, zone));
        hero.Position = Beside(hero, zone, hero.Position);
        if (hero.FoughtFor != null)
        {
            hero.Team = 0; // the war is over, and only its result still needs the side
        }
        zone.Add(hero);
        hero.Reckon();
        hero.Stand(hero.Position);

        var info = new CNetHandler.SEnterZoneInfo
        {
            m_nMapID = map,
            m_lZoneUID = CopyOf(map),
            m_nExitPotalID = portal,
            m_sCurPos = hero.Place,
            m_nPrevMapID = previous,
            m_sPrevPos = before,
        };
        var state = new CNetHandler.Arrival
        {
            Team = hero.FoughtFor ?? hero.Team,
            Number = hero.Number,
            HP = hero.Health,
            MP = hero.Mana,
            World = 1,
        };
        hero.Send(lost ? Answers.SC_ZONE_RECOVER_ACK(0, info, state) : Answers.SC_ZONE_ENTER_ACK(0, info, state));
    }

    /// <summary>
    /// A free place next to the given one, so that characters don't stand inside each other. It is on no exit, where the client would
    /// ask at once whether to leave.
    /// </summary>
    public static Vector3 Beside(Hero hero, Zone zone, Vector3 place)
    {
        if (!IsTaken(place))
        {
            return place;
        }
        bool IsCutOff(Vector3 at) => !zone.Map.Ground.IsOpen((place + at) / 2) || zone.Map.IsWayOut(at) || IsTaken(at);
        return Standing.Places(zone.Map.Ground, place, place + Elbows.Arrival * Vector3.UnitX, IsCutOff, rings: 2).FirstOrDefault(place);

        bool IsTaken(Vector3 at) =>
            zone.Entities.Any(other =>
                other != hero && other is (Hero or Neighbour) && CGameUtility.Flat(other.Position - at).Length() < Elbows.Stranger);
    }

    /// <summary>The place where a player arrives: the requested one if it is free ground, else behind the portal, else the last one.</summary>
    private static Vector3 Arrival(Hero hero, Zone zone, int portal, CNetData.STZonePos wanted)
    {
        NavGrid ground = zone.Map.Ground;
        if (!wanted.IsZero && ground.IsOpen(wanted.m_vPos))
        {
            return ground.OnGround(wanted.m_vPos);
        }
        if (zone.Map.Portals.Find(door => door.Index == portal) is { } found)
        {
            return zone.Map.OnGround(found.Arrival);
        }
        Character character = hero.Character;
        var last = new Vector3(character.X, 0, character.Z);
        return hero.Zone == null && character.Map == zone.Map.Id && last != default && ground.IsOpen(last)
            ? ground.OnGround(last)
            : zone.Map.Spawn;
    }
}
