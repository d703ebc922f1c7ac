namespace Tiv.LocalWorld.Game;

/// <summary>Object numbers, a range for each kind. They come round again when a range is used up.</summary>
internal sealed class ObjectIds
{
    private const uint Range = 99_999;
    private readonly Dictionary<EObjectBaseType, uint> _used = [];

    public uint Next(EObjectBaseType kind)
    {
        uint used = _used.GetValueOrDefault(kind);
        _used[kind] = used + 1;
        return First(kind) + used % Range;
    }

    private static uint First(EObjectBaseType kind) => kind switch
    {
        EObjectBaseType.OT_ACTOR_MONSTER => 100_001,
        EObjectBaseType.OT_ACTOR_NPC_NORMAL => 200_001,
        EObjectBaseType.OT_DROP_ITEM => 300_001,
        EObjectBaseType.OT_OBJECT_INTERACTION => 400_001,
        EObjectBaseType.OT_OBJECT_DESTROY => 500_001,
        EObjectBaseType.OT_ACTOR_NPC_ACTION => 600_001,
        EObjectBaseType.OT_OBJECT_AREA => 700_001,
        _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "This kind has no range of its own."),
    };
}

/// <summary>All maps that somebody has been to, and everybody who plays.</summary>
internal sealed class Field(World world) : Requests(world)
{
    private const double KeptFor = 60, SavesEvery = 10;
    private readonly Dictionary<uint, Zone> _zones = [];
    private readonly Dictionary<uint, Hero> _heroes = [];
    private double _untilSave = SavesEvery;

    public GameData Data => World.Data ?? throw new InvalidOperationException("This world has no field.");
    public World Owner => World;
    /// <summary>Seconds that the field has run, the same on all maps.</summary>
    public double Time { get; private set; }
    public ObjectIds Ids { get; } = new();
    public Random Luck { get; } = new(world.Options.Seed);
    public IEnumerable<Hero> Heroes => _heroes.Values;

    /// <summary>Tells all subjects what a player has done.</summary>
    public void Tell(Hero hero, EQuestMissionType deed, uint which, int count = 1) => World.Subjects.ForEach(subject => subject.Done(hero, deed, which, count));

    public Zone? Zone(uint map)
    {
        if (!_zones.TryGetValue(map, out Zone? zone) && Data.Field(map) is { } ground)
        {
            _zones[map] = zone = new Zone(this, new FieldMap(ground));
            if (World.Options.Crowd)
            {
                Crowd.Fill(zone);
            }
        }
        return zone;
    }

    /// <summary>A neighbour who is about, by name.</summary>
    public Neighbour? Neighbour(string name) => Data.Neighbours.Find(row => row.Map != 0 && row.Name == name) is { } row ? Zone(row.Map)?.Find(row.Uid) as Neighbour : null;

    /// <summary>The character of this session: as it was left, if its connection was lost a moment ago.</summary>
    public Hero? Enter(Session session)
    {
        Character? character = session.Character;
        if (session.Hero is { } other && character != null && other.Character != character)
        {
            Forget(other);
        }
        Hero? hero = character != null ? _heroes.GetValueOrDefault(character.Uid) : _heroes.Values.FirstOrDefault(hero => hero.Account == session.Account);
        if (hero == null && character != null)
        {
            hero = new Hero(session, session.Account!, character, Data, Time);
            hero.Guild = World.Guilds.Begin(hero);
            _heroes[character.Uid] = hero;
        }
        if (hero != null)
        {
            if (hero.Session != session)
            {
                hero.Session.Hero = null;
                hero.Session.Close();
            }
            (hero.Session, session.Hero, session.Character, hero.Lost) = (session, hero, hero.Character, 0);
        }
        return hero;
    }

    public override void Tick(double seconds)
    {
        Time += seconds;
        foreach (Zone zone in _zones.Values.ToArray()) // somebody may be sent to a map where nobody was before
        {
            zone.Tick(seconds);
        }
        foreach (Hero hero in _heroes.Values.Where(static hero => hero.Session.Closed).ToArray())
        {
            if ((hero.Lost += seconds) > KeptFor)
            {
                Forget(hero);
            }
        }
        if ((_untilSave -= seconds) <= 0 && _heroes.Count > 0)
        {
            _untilSave = SavesEvery;
            Save();
        }
    }

    public override void Leave(Session session)
    {
        if (session.Hero is { } hero)
        {
            hero.IsInField = false;
            hero.Way.Stop();
        }
    }

    /// <summary>Signed out: nothing to come back to.</summary>
    public void Forget(Hero hero)
    {
        hero.Keep();
        hero.Zone.Remove(hero, EDisappearType.ED_Teleport);
        hero.Session.Hero = null;
        _heroes.Remove(hero.Id);
        World.Accounts.Save();
    }

    public override void Stop()
    {
        if (_heroes.Count > 0) // everything else is saved when it happens, and the file may be another world's by now
        {
            Save();
        }
    }

    private void Save()
    {
        foreach (Hero hero in _heroes.Values.Where(static hero => hero.Zone != null))
        {
            hero.Keep();
        }
        World.Accounts.Save();
    }
}
