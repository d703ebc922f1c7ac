namespace Tiv.LocalWorld.Game;

/// <summary>Numbers for everything on the maps. Each kind has a range of its own, too large to be used up. Players have lower numbers of their own.</summary>
internal sealed class ObjectIds
{
    private const uint Range = 50_000_000;
    private readonly Dictionary<EObjectBaseType, uint> _used = [];

    public uint Next(EObjectBaseType kind) => (uint)kind * Range + (_used[kind] = _used.GetValueOrDefault(kind) + 1);
}

/// <summary>All maps that players have visited, and all players in the world.</summary>
internal sealed class Field(World world) : Requests(world)
{
    private const double SavesEvery = 10;

    /// <summary>Seconds for which a character stays in the world after its connection was lost.</summary>
    public const int KeptFor = 60;

    private readonly Dictionary<uint, Zone> _zones = [];
    private readonly Dictionary<uint, Hero> _heroes = [];
    private double _untilSave = SavesEvery;

    public GameData Data => World.Data ?? throw new InvalidOperationException("This world has no field.");
    public World Owner => World;

    /// <summary>Seconds that the world has run, the same for all maps.</summary>
    public double Time { get; private set; }
    public ObjectIds Ids { get; } = new();
    public Random Luck => World.Luck;
    public IEnumerable<Hero> Heroes => _heroes.Values;

    /// <summary>Players who have arrived on a map and are connected. A copy, because players may leave while it is used.</summary>
    public List<Hero> Present => [.. Heroes.Where(static hero => hero.IsInField)];

    /// <summary>Players who receive news, also while they load a map, because news isn't repeated.</summary>
    public List<Hero> Listeners => [.. Heroes.Where(static hero => hero.IsHere)];

    /// <summary>Tells all subjects what a player has done.</summary>
    public void Tell(Hero hero, EQuestMissionType deed, uint which, int count = 1) => Tell([hero], deed, which, count);

    /// <summary>Tells all subjects what several players have done together.</summary>
    public void Tell(IReadOnlyList<Hero> heroes, EQuestMissionType deed, uint which, int count = 1) =>
        World.Subjects.ForEach(subject => subject.Done(heroes, deed, which, count));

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

    /// <summary>Finds a neighbour in the world by name, at home or with a player's party.</summary>
    public Neighbour? Neighbour(string name)
    {
        NeighbourRow? row = Data.OtherPlayers
            .FirstOrDefault(row => row.Map != 0 && row.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
        if (row == null)
        {
            return null;
        }
        Entity? there = Zone(row.Map)?.Find(row.Uid)
            ?? _zones.Values.Select(zone => zone.Find(row.Uid)).FirstOrDefault(static who => who != null);
        return there as Neighbour;
    }

    /// <summary>The session's character in the world, also one that was left there by a lost connection.</summary>
    public Hero? FigureOf(Session session) =>
        session.Character is { } character
            ? _heroes.GetValueOrDefault(character.Uid)
            : _heroes.Values.FirstOrDefault(hero => hero.Account == session.Account);

    /// <summary>Returns the session's character. If its connection was lost a moment ago, it continues as it was left.</summary>
    public Hero? Enter(Session session)
    {
        Character? character = session.Character;
        if (session.Hero is { } other && character != null && other.Character != character)
        {
            Forget(other);
        }
        Hero? hero = FigureOf(session);
        if (hero == null && character != null)
        {
            new CharacterMaker(Data, World.Accounts).LeaveOldChapter(character);
            hero = new Hero(session, session.Account!, character, Data, Time);
            hero.Guild = World.Guilds.Of(character);
            _heroes[character.Uid] = hero;
        }
        if (hero != null)
        {
            if (hero.Session != session)
            {
                hero.Session.Hero = null;
                hero.Session.Close();
            }
            hero.Session = session;
            session.Hero = hero;
            session.Character = hero.Character;
            hero.Lost = null;
        }
        return hero;
    }

    public override void Tick(double seconds)
    {
        Time += seconds;
        foreach (Zone zone in _zones.Values.ToArray()) // a copy, because a player may be sent to a map that is new in the list
        {
            zone.Tick(seconds);
        }
        foreach (Hero hero in _heroes.Values.Where(hero => (hero.Lost += seconds) > KeptFor).ToArray())
        {
            Forget(hero);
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
            hero.Lost = 0;
            hero.Stop(); // otherwise others would see the character walk on for ever
        }
    }

    /// <summary>Removes a character from the world after its player has signed out.</summary>
    public void Forget(Hero hero)
    {
        World.Get<BossRunRequests>().Settle(hero);
        hero.Keep();
        if (!hero.Session.Closed) // if the connection was lost, the others have been told already
        {
            World.Get<FriendRequests>().TellComing(hero.Id, here: false);
        }
        hero.Zone.Remove(hero, EDisappearType.ED_Teleport);
        (hero.Lost, hero.Session.Hero) = (0, null);
        _heroes.Remove(hero.Id);
        World.Accounts.Save();
    }

    public override void Stop()
    {
        // only with players in the world, because everything else is saved at once, and the file may belong to another world by now
        if (_heroes.Count > 0)
        {
            Array.ForEach([.. _heroes.Values], World.Get<BossRunRequests>().Settle);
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
