namespace Tiv.LocalWorld.Game;

/// <summary>The tower. A floor is cleared when its creature has fallen. The floors of a tier have to be climbed in order, and each day begins anew.</summary>
internal sealed partial class TowerRequests(World world) : Requests(world)
{
    private const int FloorsPerTier = 10;
    private const int SecondsToLeave = 30;
    private const int SecondsToRead = 10;

    /// <summary>Seconds until the loot is collected automatically, because the next floor can be entered soon.</summary>
    private const double LiesFor = 1.5;

    /// <summary>Floor of each player in the tower, and when their time ends. It also runs while the connection is lost.</summary>
    private readonly Dictionary<uint, (uint Map, double Ends)> _visits = [];

    /// <summary>Players who will be sent home, with the time. If the connection is lost, that happens when they are back.</summary>
    private readonly Dictionary<uint, double> _leaving = [];

    private double Now => World.Get<Field>().Time;

    /// <summary>Whether a quest's floor is closed until tomorrow, because the player is on another one or has cleared one today.</summary>
    public static bool HasClimbed(Hero hero, uint map) =>
        Floor(hero.Zone.Data, map) > 0 && (Cleared(hero.Character) > 0 || Floor(hero.Zone.Data, hero.Zone.Map.Id) > 0);

    public override void Tick(double seconds)
    {
        foreach (Hero hero in World.Get<Field>().Heroes.Where(hero => hero.IsInField && _visits.ContainsKey(hero.Id)).ToArray())
        {
            (uint map, double ends) = _visits[hero.Id];
            if (hero.Zone.Map.Id != map)
            {
                _visits.Remove(hero.Id);
            }
            else if (Now >= ends && hero.IsAlive) // fallen players were already told that they have lost
            {
                _visits.Remove(hero.Id);
                DungeonRewards.TellEnd(hero, map, Protocol.ErrorCode.ERR_ZONE_FAIL_OVERTIME, 0);
                SendHomeIn(SecondsToRead, hero);
            }
        }
        foreach (Hero hero in World.Get<Field>().Heroes
            .Where(hero => hero.IsInField && _leaving.TryGetValue(hero.Id, out double at) && Now >= at)
            .ToArray())
        {
            _leaving.Remove(hero.Id);
            // otherwise the player has begun another floor, or left the tower
            if (!_visits.ContainsKey(hero.Id) && Floor(hero.Zone.Data, hero.Zone.Map.Id) > 0)
            {
                DungeonRewards.SendHome(hero, hero.Zone.Map.Id);
            }
        }
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        uint map = hero.Zone.Map.Id;
        int floor = deed is EQuestMissionType.QMT_KILL or EQuestMissionType.QMT_ENTER_SCENE ? Floor(hero.Zone.Data, map) : 0;
        if (deed == EQuestMissionType.QMT_ENTER_SCENE)
        {
            if (floor > 0 && floor == Cleared(hero.Character)) // the connection was lost when the floor was cleared
            {
                TellWon(hero, map);
            }
            return;
        }
        if (floor == 0 || hero.Zone.Entities.OfType<Monster>().Any(static monster => monster.IsAlive))
        {
            return;
        }
        // all players on the floor win, whoever made the last hit; the others couldn't continue otherwise
        foreach (Hero climber in hero.Zone.Heroes.Where(climber => _visits.Remove(climber.Id)).ToArray())
        {
            (climber.Character.TowerFloor, climber.Character.TowerDay) = (floor, Purchases.Today);
            DungeonRewards.Clear(climber, map);
            World.Get<GuildRaceRequests>().Score(climber, GuildRaceRequests.Deed.Floor);
            TellWon(climber, map);
            Zone zone = climber.Zone;
            zone.After(LiesFor, () => World.Get<ThingRequests>().Gather(climber, zone));
        }
    }

    /// <summary>Players may enter the next floor of their tier, or the first floor of any tier if they haven't begun one.</summary>
    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map)
    {
        if (hero == null || map.MapType != EMapType.MT_TOWER_OF_CHALLENGE)
        {
            return Protocol.ErrorCode.ERR_SUCCESS;
        }
        int floor = Floor(World.Data!, map.Index);
        int cleared = Cleared(character);
        bool open = floor > 0 && (cleared == 0 ? floor % FloorsPerTier == 1 : floor == cleared + 1 && cleared % FloorsPerTier != 0);
        return open ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_WRONG_MAP_TYPE;
    }

    /// <summary>
    /// Starts the time and places the creature when a player enters a floor. That is left out after a lost connection if the
    /// floor was cleared, or the time is over.
    /// </summary>
    public override void Receive(Hero hero, Zone zone)
    {
        uint map = zone.Map.Id;
        if (Floor(zone.Data, map) is not (> 0 and var floor)
            || floor == Cleared(hero.Character)
            || (hero.IsBack && _leaving.ContainsKey(hero.Id)))
        {
            return;
        }
        if (_visits.GetValueOrDefault(hero.Id).Map != map)
        {
            _visits[hero.Id] = (map, Now + zone.Data.Dungeons[map].Dungeon_PlayTime);
        }
        if (!zone.Entities.OfType<Monster>().Any(static monster => monster.IsAlive))
        {
            zone.Fill();
        }
    }

    /// <summary>Revives a player who has fallen, and sends them home, because there is only one try.</summary>
    public override (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce)
    {
        uint map = hero.Zone.Map.Id;
        if (Floor(hero.Zone.Data, map) == 0)
        {
            return null;
        }
        _visits.Remove(hero.Id);
        hero.Zone.After(0, () => DungeonRewards.SendHome(hero, map));
        return (Protocol.ErrorCode.ERR_SUCCESS, hero.Position);
    }

    [Request(Protocol.CS_PLAYER_CHALLENGE_TOWER_REQ)]
    private void Tell(Hero hero)
    {
        var cleared = new CNetData.CTowerOfChallengeClearInfo { nChallengeTowerLastFloorClear = Cleared(hero.Character) };
        hero.Send(Answers.SC_PLAYER_CHALLENGE_TOWER_ACK(cleared));
    }

    private void TellWon(Hero hero, uint map)
    {
        DungeonRewards.TellEnd(hero, map, Protocol.ErrorCode.ERR_SUCCESS, SecondsToLeave);
        SendHomeIn(SecondsToLeave, hero);
    }

    private void SendHomeIn(int seconds, Hero hero) => _leaving[hero.Id] = Now + seconds;

    private static int Cleared(Character character) => character.TowerDay == Purchases.Today ? character.TowerFloor : 0;

    /// <summary>Number of the floor; 0 for other maps.</summary>
    private static int Floor(GameData data, uint map)
    {
        List<uint> floors = [.. data.Maps.Values
            .Where(static row => row.MapType == EMapType.MT_TOWER_OF_CHALLENGE && row.Level_Min > 1)
            .Select(static row => row.Index)
            .Order()];
        return floors.IndexOf(map) + 1;
    }
}
