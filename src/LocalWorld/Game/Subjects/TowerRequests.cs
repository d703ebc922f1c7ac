namespace Tiv.LocalWorld.Game;

/// <summary>
/// The tower, floor by floor: it is cleared when its tenant has gone home. A tier is climbed in order; each day one may
/// begin again.
/// </summary>
internal sealed class TowerRequests(World world) : Requests(world)
{
    private const int FloorsPerTier = 10;
    private const int SecondsToLeave = 30;
    private const int SecondsToRead = 10;

    /// <summary>The next floor calls soon: what the tenant left is seen, and then comes along.</summary>
    private const double LiesFor = 1.5;

    /// <summary>Who climbs, where, and until when. Whoever comes back after a lost line finds the clock still running.</summary>
    private readonly Dictionary<uint, (uint Map, double Ends)> _visits = [];

    /// <summary>Who is taken home, and when. Whoever has no line then waits for it.</summary>
    private readonly Dictionary<uint, double> _leaving = [];

    private double Now => World.Get<Field>().Time;

    /// <summary>The map is a floor, and the hero is on another one, or has cleared one today: the lower ones are closed until tomorrow then.</summary>
    public static bool HasClimbed(Hero hero, uint map) => Floor(hero.Zone.Data, map) > 0 && (Cleared(hero.Character) > 0 || Floor(hero.Zone.Data, hero.Zone.Map.Id) > 0);

    public override void Tick(double seconds)
    {
        foreach (Hero hero in World.Get<Field>().Heroes.Where(hero => hero.IsInField && _visits.ContainsKey(hero.Id)).ToArray())
        {
            (uint map, double ends) = _visits[hero.Id];
            if (hero.Zone.Map.Id != map)
            {
                _visits.Remove(hero.Id);
            }
            else if (Now >= ends && hero.IsAlive) // the fallen have been told
            {
                _visits.Remove(hero.Id);
                DungeonRewards.TellEnd(hero, map, Protocol.ErrorCode.ERR_ZONE_FAIL_OVERTIME, 0);
                SendHomeIn(SecondsToRead, hero);
            }
        }
        foreach (Hero hero in World.Get<Field>().Heroes.Where(hero => hero.IsInField && _leaving.TryGetValue(hero.Id, out double at) && Now >= at).ToArray())
        {
            _leaving.Remove(hero.Id);
            if (!_visits.ContainsKey(hero.Id) && Floor(hero.Zone.Data, hero.Zone.Map.Id) > 0) // else they climb again, or have left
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
            if (floor > 0 && floor == Cleared(hero.Character)) // the line was lost as the tenant fell
            {
                TellWon(hero, map);
            }
            return;
        }
        if (floor == 0 || hero.Zone.Entities.OfType<Monster>().Any(static monster => monster.IsAlive))
        {
            return;
        }
        foreach (Hero climber in hero.Zone.Heroes.Where(climber => _visits.Remove(climber.Id)).ToArray()) // whoever struck last: nobody else would ever get on
        {
            (climber.Character.TowerFloor, climber.Character.TowerDay) = (floor, Purchases.Today);
            DungeonRewards.Clear(climber, map);
            World.Get<GuildRaceRequests>().Score(climber, GuildRaceRequests.Deed.Floor);
            TellWon(climber, map);
            Zone zone = climber.Zone;
            zone.After(LiesFor, () => World.Get<ThingRequests>().Gather(climber, zone));
        }
    }

    /// <summary>The next floor of the tier that was begun, or the first of any.</summary>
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

    /// <summary>Whoever comes finds the tenant in, but for somebody who comes back after a lost line and has beaten it, or whose time is up.</summary>
    public override void Receive(Hero hero, Zone zone)
    {
        uint map = zone.Map.Id;
        if (Floor(zone.Data, map) is not (> 0 and var floor) || floor == Cleared(hero.Character) || (hero.IsBack && _leaving.ContainsKey(hero.Id)))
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

    /// <summary>A floor is tried once: who has fallen there gets up to go home.</summary>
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
        hero.Send(Answers.SC_PLAYER_CHALLENGE_TOWER_ACK(new CNetData.CTowerOfChallengeClearInfo { nChallengeTowerLastFloorClear = Cleared(hero.Character) }));
    }

    private void TellWon(Hero hero, uint map)
    {
        DungeonRewards.TellEnd(hero, map, Protocol.ErrorCode.ERR_SUCCESS, SecondsToLeave);
        SendHomeIn(SecondsToLeave, hero);
    }

    private void SendHomeIn(int seconds, Hero hero) => _leaving[hero.Id] = Now + seconds;

    private static int Cleared(Character character) => character.TowerDay == Purchases.Today ? character.TowerFloor : 0;

    /// <summary>0 for other maps.</summary>
    private static int Floor(GameData data, uint map) =>
        data.Maps.Values.Where(static row => row.MapType == EMapType.MT_TOWER_OF_CHALLENGE && row.Level_Min > 1).Select(static row => row.Index).Order().ToList().IndexOf(map) + 1;
}
