using static Tiv.Protocol;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The fight for a domain. Each guild has a boat with a guard stone. When the time is over, the guild whose stone has the most
/// health wins; if two are equal, nobody does.
/// </summary>
internal sealed class DomainBattle
{
    public const byte FirstTeam = 5;
    private const int CrewOfEach = 2;
    private const int BlowsOfAStone = 120;
    private const double Flies = 3, TellsEvery = 1;
    private const uint Wind = Known.BuffMarshWind;
    private const float AtMachine = 3;

    /// <summary>Steps of a stone's remaining health, in per cent, at which players are warned.</summary>
    private static readonly int[] s_steps = [70, 50, 30, 10, 0];

    private readonly Zone _zone;
    private readonly IReadOnlyList<uint> _boats;
    private readonly CGameTable.CGuildWar _rules;
    private readonly List<Target> _stones;
    private readonly List<Rival> _crews = [];
    private readonly Dictionary<Target, int> _warned = [];
    private bool _tells;

    /// <param name="zone">The map of the fight.</param>
    /// <param name="boats">The guilds, in the order of their boats.</param>
    /// <param name="level">Level of the fighters who are controlled by the world.</param>
    public DomainBattle(Zone zone, IReadOnlyList<uint> boats, byte level)
    {
        _zone = zone;
        _boats = boats;
        _rules = zone.Data.Wars.Rules;
        Revivals = new Revivals((_rules.DomainRegenTime, _rules.DomainRegenAddTime, _rules.DomainRegenMaxTime), EPropertType.DIA,
            _rules.RevivalDiaCount, _rules.Domain_ImediateRevival_Max);
        _stones = [.. zone.Entities.OfType<Target>().OrderBy(static stone => stone.Part)];
        foreach (Target stone in _stones)
        {
            stone.Strengthen(BlowsOfAStone * Blows.Plain(level));
            stone.Restore((byte)stone.Part);
            if (stone.Team >= FirstTeam + boats.Count)
            {
                stone.Health = 0; // boats without a guild have no stone to defend
            }
        }
        for (int number = 0; number < boats.Count * CrewOfEach; number++)
        {
            byte team = (byte)(FirstTeam + number % boats.Count);
            uint guild = boats[team - FirstTeam];
            NeighbourRow? known = zone.World.Guilds.Fighter(guild, number / boats.Count);
            var rival = new Rival(number + 1, zone.Data, level, team, Home(team, number / boats.Count + 1), known)
            {
                Guild = guild,
                Mark = zone.Data.Guilds.Neighbours.Find(row => row.Uid == guild)?.Mark ?? zone.World.Guilds.Find(guild)?.Mark ?? 0,
                Aim = () => BestOfOthers(team),
                // every third fighter also attacks players at a catapult; if all did, nobody could ever use one
                Spares = number % 3 == 0 ? static _ => false : IsAtMachine,
                ComesBackAfter = _rules.DomainRegenTime,
            };
            _crews.Add(rival);
            zone.Add(rival);
        }
    }

    public Scoreboard Deeds { get; } = new();
    public Revivals Revivals { get; }

    /// <summary>At most one stone is left.</summary>
    public bool IsDecided => _stones.Count(static stone => stone.IsAlive) <= 1;
    public Zone Zone => _zone;

    /// <summary>Number of a guild's side; 0 if it doesn't take part.</summary>
    public byte Team(uint guild) => (byte)(_boats.Contains(guild) ? FirstTeam + _boats.ToList().IndexOf(guild) : 0);

    public bool IsOut(uint guild) => _stones.Find(stone => stone.Team == Team(guild)) is not { IsAlive: true };

    public Vector3 Home(byte team, int place = 0)
    {
        CGameTable.SDomainBattle row = _zone.Data.Wars.Domains.GetValue(_zone.Map.Id);
        uint[] portals = [row.DomainRespawn1, row.DomainRespawn2, row.DomainRespawn3,
            row.DomainRespawn4, row.DomainRespawn5, row.DomainRespawn6];
        Vector3 home = _zone.Map.Portals.Find(portal => portal.Index == portals[team - FirstTeam]) is { } boat
            ? _zone.Map.OnGround(boat.Arrival)
            : _zone.Map.Spawn;
        Vector3 beside = home + new Vector3(place % 2 == 0 ? place : -place, 0, 0);
        return _zone.Map.Ground.IsOpen(beside) ? _zone.Map.Ground.OnGround(beside) : home;
    }

    /// <summary>The winning side; 0 if it is a draw.</summary>
    public byte Winner()
    {
        int best = _stones.Max(static stone => stone.Health);
        Target[] standing = [.. _stones.Where(stone => stone.Health == best)];
        return standing.Length == 1 ? standing[0].Team : (byte)0;
    }

    public void End()
    {
        _crews.ForEach(static rival => rival.Leave());
        _crews.Clear();
    }

    public void Struck(Fighter by, Fighter target, int damage)
    {
        Deeds.Struck(by, target, damage);
        if (target is Target stone)
        {
            Warn(stone);
            if (!_tells)
            {
                _tells = true;
                _zone.After(TellsEvery, TellStones);
            }
        }
    }

    /// <summary>Tells everybody the health of all stones.</summary>
    public void TellStones()
    {
        _tells = false;
        _zone.Present.ToList().ForEach(_zone.World.Get<Siege>().TellObjects);
    }

    /// <summary>Warns that a stone is losing health, once for each step.</summary>
    private void Warn(Target stone)
    {
        int left = (int)(stone.Health * 100L / stone.MaxHealth);
        int step = s_steps.Count(step => step == 0 ? stone.Health == 0 : left <= step);
        if (step <= _warned.GetValueOrDefault(stone))
        {
            return;
        }
        _warned[stone] = step;
        Tell(Answers.SC_ZONE_GUARD_STONE_HP_NOTI(0, 0, stone.Team, stone.MaxHealth, stone.Health));
    }

    /// <summary>Counts the use of a machine. A drum gives an effect to its whole boat.</summary>
    public void Worked(Hero hero, uint machine)
    {
        Deeds.Of(hero).Operations++;
        if (_zone.Data.Operables.GetValueOrDefault(machine).InteractionType == EInteractionEventType.E_MAGIC_SQUARE)
        {
            TellUse(hero, _zone.Map.Objects.Find(thing => thing.Row == machine)!, 0);
            foreach (Fighter fellow in _zone.Entities
                .OfType<Fighter>()
                .Where(fighter => fighter.Team == hero.Team && fighter.IsAlive && fighter is Hero or Rival)
                .ToArray())
            {
                fellow.Effects.Add(Wind);
            }
        }
    }

    /// <summary>Fires a catapult, which takes a tenth of a stone's health.</summary>
    public void Fire(Hero hero, uint catapult, uint placement)
    {
        var machine = _zone.Find(catapult) as Operable;
        Target? stone = _stones.Find(stone => stone.Placement.Index == placement && stone.Team != hero.Team);
        ErrorCode result = ObjectRequests.MayUse(hero, machine);
        if (result != ErrorCode.ERR_SUCCESS
            || stone is not { IsAlive: true }
            || _zone.Data.Operables.GetValueOrDefault(machine!.Placement.Row).InteractionType != EInteractionEventType.E_CATAPULT)
        {
            hero.Send(ObjectRequests.Result(hero, machine, result != ErrorCode.ERR_SUCCESS ? result : ErrorCode.ERR_INVALID_TARGET));
            return;
        }
        machine.Use();
        Deeds.Of(hero).Operations++;
        TellUse(hero, machine.Placement, stone.Team);
        _zone.After(Flies, () =>
        {
            if (stone.IsAlive)
            {
                _zone.Throw(hero, machine, stone, stone.MaxHealth / 10);
            }
        });
    }

    /// <param name="by">The player for whom it counts.</param>
    /// <param name="boat">Letter of the boat.</param>
    public void Fell(Hero by, string boat)
    {
        if (_stones.Find(stone => boat == $"{(char)('A' + stone.Team - FirstTeam)}") is { IsAlive: true } stone)
        {
            _zone.Fell(stone, by);
        }
    }

    public void Tell(CNetMsg msg)
    {
        foreach (Hero hero in _zone.Present)
        {
            hero.Send(msg);
        }
    }

    private void TellUse(Hero hero, Placement machine, int target)
    {
        Tell(Answers.SC_ZONE_INTERACTION_DOMAIN(hero.Id, hero.Team, 0, machine.Index, target));
    }

    private bool IsAtMachine(Fighter fighter) =>
        _zone.Entities.OfType<Operable>().Any(machine => fighter.DistanceTo(machine.Position) < AtMachine);

    /// <summary>The stone with the most health among those of the other sides.</summary>
    private Target? BestOfOthers(byte team) =>
        _stones.Where(stone => stone.Team != team && stone.IsAlive).MaxBy(static stone => stone.Health);
}
