/*
 * Keeps the entities of one map by their id and drives them with Tick, which runs the due actions
 * first, then the entities, and last what players see. Add and Remove keep the dictionary, the
 * list of players and what each player has seen in step, so entities have to come and go through
 * them. Actions for later are queued with After on the clock of the field. Fill places only the
 * herds, so that Renew can repeat it, while the constructor places everything else once.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>One map, with everybody and everything on it.</summary>
internal sealed partial class Zone
{
    private const float CreatureSpread = 1;

    private readonly Field _field;
    private readonly Dictionary<uint, Entity> _entities = [];
    private readonly PriorityQueue<Action, double> _later = new();
    private readonly PathSearch _paths = new();
    private readonly NavPath _path = new();

    public Zone(Field field, FieldMap map)
    {
        (_field, Map) = (field, map);
        // Data reads _field, so the fields have to be set before this line.
        MapBuff = Data.Maps[map.Id].Map_Buff;
        foreach (Placement person in map.People)
        {
            uint id = field.Ids.Next(EObjectBaseType.OT_ACTOR_NPC_NORMAL);
            Add(new Person(id, person) { Position = map.OnGround(person.Cell), Facing = person.Facing });
        }
        // Objects without a row in Operables are left out. Targets and guards are not filtered
        // like this: their rows are looked up directly and have to exist.
        foreach (Placement thing in map.Objects.Where(thing => Data.Operables.ContainsKey(thing.Row)))
        {
            uint id = field.Ids.Next(EObjectBaseType.OT_OBJECT_INTERACTION);
            Add(new Operable(id, thing) { Position = map.OnGround(thing.Cell), Facing = thing.Facing });
        }
        foreach (Placement thing in map.Targets)
        {
            uint id = field.Ids.Next(EObjectBaseType.OT_OBJECT_DESTROY);
            var target = new Target(id, thing, Data.Wars.Targets[thing.Row])
            {
                Position = map.OnGround(thing.Cell),
                Facing = thing.Facing,
            };
            // Add comes first, so that the target already belongs to this zone when it closes the
            // way.
            Add(target);
            target.CloseWay();
        }
        foreach (Placement guard in map.Guards)
        {
            uint id = field.Ids.Next(EObjectBaseType.OT_ACTOR_NPC_ACTION);
            Add(new Guard(id, guard, Data.Wars.Guards[guard.Row]) { Position = map.OnGround(guard.Cell), Facing = guard.Facing });
        }
        Fill();
        foreach (NeighbourRow neighbour in Data.OtherPlayers.Where(neighbour => neighbour.Map == map.Id && neighbour.Visits.Stays == 0))
        {
            Add(new Neighbour(neighbour, Data, map.OnGround(neighbour.Cell)));
        }
    }

    public FieldMap Map { get; }
    public World World => _field.Owner;
    public GameData Data => _field.Data;
    public Random Luck => _field.Luck;
    public double Time => _field.Time;

    /// <summary>What holds on this kind of map.</summary>
    public MapRules Rules => MapRules.Of(Data.Maps[Map.Id].MapType);

    /// <summary>The effect that the map has on all players; 0 for none.</summary>
    public uint MapBuff { get; }
    /// <summary>
    /// Also contains players whose IsInField is false, so whoever sends messages or picks a target
    /// from it has to test that.
    /// </summary>
    public List<Hero> Heroes { get; } = [];

    /// <summary>Players who are on the map and connected.</summary>
    public List<Hero> Present => [.. Heroes.Where(static hero => hero.IsInField)];
    public IEnumerable<Entity> Entities => _entities.Values;

    /// <summary>If no player is there, creatures and neighbours don't stroll.</summary>
    public bool IsWatched => Heroes.Count > 0;

    public Entity? Find(uint id) => _entities.GetValueOrDefault(id);

    public void Tick(double seconds)
    {
        // The earliest action comes first. An action may queue another one, which runs in this
        // same loop if it is already due.
        while (_later.TryPeek(out _, out double due) && due <= Time)
        {
            _later.Dequeue()();
        }
        // Works on a copy, because entities may add or remove others during their tick. A newcomer
        // is first ticked in the next round, and one removed during this round still gets its
        // tick.
        foreach (Entity entity in _entities.Values.ToArray())
        {
            entity.Tick(seconds);
        }
        Look(seconds);
    }

    /// <summary>
    /// Actions due at the same moment run in no guaranteed order. Remove doesn't cancel queued
    /// actions, so they have to check themselves whether their entities are still here, as Strike
    /// does with Find.
    /// </summary>
    public void After(double seconds, Action action) => _later.Enqueue(action, Time + seconds);

    public void Add(Entity entity)
    {
        entity.Zone = this;
        _entities[entity.Id] = entity;
        if (entity is Hero hero)
        {
            Heroes.Add(hero);
        }
        // Players nearby see the newcomer at once, without waiting for the next Look.
        Show(entity);
    }

    public void Remove(Entity entity, EDisappearType how)
    {
        // Removing an entity twice does nothing the second time. Its Zone still points here
        // afterwards, so only Find tells whether it is present.
        if (!_entities.Remove(entity.Id))
        {
            return;
        }
        if (entity is Hero hero)
        {
            Heroes.Remove(hero);
        }
        // The filter itself takes the id out of Seen, so just those who saw the entity are told. A
        // leaving player is already off the list and gets no message about himself.
        foreach (Hero watcher in Heroes.Where(watcher => watcher.Seen.Remove(entity.Id)))
        {
            TellGone(watcher, [(entity.Id, how)]);
        }
    }

    /// <summary>Places all creatures of the map.</summary>
    public void Fill()
    {
        foreach (Herd herd in Map.Herds)
        {
            herd.Cells.ForEach(cell => Spawn(herd, Map.OnGround(cell)));
        }
    }

    /// <summary>Sets the map back to its original state.</summary>
    public void Renew()
    {
        // Without clearing first, the herds would stand here twice. Rivals and drops are taken
        // away, too, but Fill doesn't bring them back.
        Clear();
        Fill();
    }

    /// <summary>Removes all creatures and items.</summary>
    public void Clear()
    {
        foreach (Entity left in _entities.Values.Where(static entity => entity is Monster or Rival or Drop).ToArray())
        {
            Remove(left, EDisappearType.ED_Normal);
        }
    }

    public Monster Spawn(Herd herd, Vector3 home)
    {
        var creature = new Monster(_field.Ids.Next(EObjectBaseType.OT_ACTOR_MONSTER),
            Data.Monsters[herd.Row], herd, home, Data.BodyOf(herd.Row))
        {
            Facing = Luck.Next(360), Appears = EAppearType.AT_Appear,
        };
        // Without players MinBy gives null and the random facing stays. The turn comes before Add,
        // which already shows the creature.
        if (creature.IsBoss && Heroes.MinBy(creature.DistanceTo) is { } visitor)
        {
            creature.LookAt(visitor.Position);
        }
        Add(creature);
        return creature;
    }

    /// <summary>Lets a creature appear that doesn't usually live here.</summary>
    public void Call(uint creature, Vector3 to)
    {
        if (Data.Monsters.GetValueOrDefault(creature).Npc_Type == EObjectBaseType.OT_ACTOR_MONSTER) // the table also contains plants
        {
            Herd herd = Map.Herds.Find(herd => herd.Row == creature) ?? new Herd(0, creature, 0, [], 0);
            // The copy leaves the map's own herd and its Respawn unchanged.
            Spawn(herd with { Respawn = 0 }, to);
        }
    }

    /// <summary>Puts an item on the ground, at a place that can be reached.</summary>
    public Drop Lay(Goods goods, Vector3 near, uint owner, Party? party = null, float around = CreatureSpread)
    {
        // Each axis is shifted by -around to +around: a draw of 0.75 with around 1 gives 0.5. If
        // that place is closed, the item lies at near itself.
        Vector3 at = near + new Vector3(Luck.NextSingle() - 0.5f, 0, Luck.NextSingle() - 0.5f) * 2 * around;
        var drop = new Drop(_field.Ids.Next(EObjectBaseType.OT_DROP_ITEM), goods, owner, party)
        {
            Position = Map.Ground.OnGround(Map.Ground.IsOpen(at) ? at : near),
            Appears = EAppearType.AT_Appear,
        };
        Add(drop);
        return drop;
    }

    /// <summary>The corners of a path, without its start; null if there is no path.</summary>
    public List<Vector3>? Path(Vector3 from, Vector3 to)
    {
        // The search object and its result are reused by all calls, so old corners have to go
        // first. The caller gets a list of its own: three corners found give two, and a lone start
        // gives null.
        _path.Corners.Clear();
        return _paths.Run(Map.Ground, from, to, _path) && _path.Corners.Count > 1 ? _path.Corners[1..] : null;
    }

    /// <summary>
    /// Takes any kind of fighter and leaves the question of sides to IsEnemyOf. The limit is
    /// inclusive, and null means that nobody fits.
    /// </summary>
    public Fighter? NearestEnemy(Fighter of, float within) =>
        Entities.OfType<Fighter>()
            .Where(other =>
                other.IsAlive
                    && !other.IsHidden
                    && other.IsEnemyOf(of)
                    && other is not Hero { IsInField: false }
                    && other.DistanceTo(of) <= within)
            .MinBy(of.DistanceTo);

    /// <summary>
    /// The condition fits is asked first, so it also has to cope with players who are dead or not
    /// in the field.
    /// </summary>
    public Hero? Nearest(Entity to, float within, Func<Hero, bool> fits) =>
        Heroes.Where(hero => fits(hero) && hero.IsAlive && hero.IsInField && !hero.IsHidden
                && hero.DistanceTo(to) <= within && !Map.IsSafe(hero.Position) && !hero.IsAtPeace)
            .MinBy(hero => hero.DistanceTo(to));
}
