using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The war for a castle. One guild defends it, and up to three attack. The guild that destroys the castle's lantern takes the
/// castle. The first time, the sides change and everybody starts again; the second time, the war is over. Attackers whose own
/// lantern falls are out. At the end, the attackers stop fighting each other and storm the castle together.
/// </summary>
internal sealed partial class Siege(World world) : Requests(world)
{
    private const byte Keepers = 1;
    private const int Sides = 4;
    public const int SecondsToGather = 40;
    private const double SecondsToLeave = 90, TellsEvery = 1;
    private const int StormsFor = 75;
    private const float GuardsWithin = 8;
    private const int EntersBefore = 60, UsualPeople = 3, CrowdedPeople = 25, DoorBlows = 120, LanternBlows = 200;
    private const uint FirstStart = 101991;
    private const long WinnersGold = 20_000;

    private readonly WarClock _clock = new();
    private readonly Scoreboard _scores = new();
    private readonly List<Rival> _rivals = [];

    /// <summary>The guild of each side, the defenders first; 0 for a side that is out or empty.</summary>
    private readonly uint[] _guilds = new uint[Sides];

    /// <summary>The guilds as the war began. Their fighters keep their numbers, and with them their scores, when the castle changes hands.</summary>
    private uint[] _first = [];
    private readonly HashSet<uint> _out = [];
    private readonly HashSet<uint> _rewarded = [];
    private readonly HashSet<string> _called = [];

    /// <summary>The opponents whom guilds have marked.</summary>
    private readonly Dictionary<uint, Fighter> _marks = [];

    /// <summary>Attackers who have fought other attackers during the storm. Nobody spares them.</summary>
    private readonly HashSet<uint> _traitors = [];
    private Revivals? _revivals;
    private EPhase _phase;
    private uint _castle;

    // Times of the field: beginning and end of the fight, and the moment at which the present guild took the castle.
    private double _start, _end, _since;
    private double _untilTold;
    private bool _changed, _news;

    private enum EPhase
    {
        None, Gathering, Fighting,
    }

    private CGameTable.CGuildWar Rules => World.Data!.Wars.Rules;
    private Field Field => World.Get<Field>();
    private Zone Ground => Field.Zone(_castle)!;
    private IEnumerable<Hero> Fighters => Field.Heroes.Where(hero => _phase != EPhase.None && hero.Zone == Ground && hero.Team != 0);

    private Castles Castles => World.Get<Castles>();
    private bool IsStorm => _phase == EPhase.Fighting && _end - Field.Time <= StormsFor;
    private int PeopleEach => World.Options.Crowd ? CrowdedPeople : UsualPeople;

    /// <summary>Score of a fighter in the present or last war; null if they didn't take part.</summary>
    public int? Deeds(uint fighter) => (int?)_scores.Known(fighter)?.Total;

    /// <summary>The opponent whom a guild's master has marked; null for none, or once they have fallen.</summary>
    public Fighter? Marked(uint guild)
    {
        if (_marks.GetValueOrDefault(guild) is { IsAlive: false })
        {
            _marks.Remove(guild); // otherwise fighters would go for them again once they are back
        }
        return _marks.GetValueOrDefault(guild);
    }

    /// <summary>The castle for which a guild fights in the present war; 0 for none, or if the guild is out.</summary>
    public uint FoughtOverBy(uint guild) => _phase != EPhase.None && _guilds.Contains(guild) ? _castle : 0;

    /// <summary>Adds a hired helper to the fight. Players come by themselves.</summary>
    public void Come(Helper helper, uint guild)
    {
        if (_phase != EPhase.None && helper.Player > Mercenaries.FirstStranger && Array.IndexOf(_guilds, guild) is >= 0 and var side)
        {
            int place = PeopleEach + helper.Number % Mercenaries.MostOffers;
            byte level = (byte)(helper.Power / Mercenaries.PowerEach);
            Put((byte)(side + Keepers), place, (int)helper.Player - Rival.FirstUid, level, hired: true);
        }
    }

    /// <summary>Removes a dismissed helper from the fight.</summary>
    public void Release(uint player)
    {
        if (_rivals.Find(rival => rival.Id == player) is { } stranger)
        {
            _rivals.Remove(stranger);
            stranger.Leave();
        }
        else if (Fighters.FirstOrDefault(hero => hero.Id == player) is { } hero)
        {
            WarMaps.Release(hero);
        }
    }

    /// <summary>Calls the guilds to a castle. The fight begins a little later.</summary>
    private void Call(uint castle, uint keeper, IEnumerable<uint> attackers)
    {
        if (_phase != EPhase.None || Field.Zone(castle) == null)
        {
            return;
        }
        Array.Clear(_guilds);
        _out.Clear();
        uint[] sides = [keeper, .. attackers.Where(guild => guild != 0 && guild != keeper).Distinct().Take(Sides - 1)];
        sides.CopyTo(_guilds, 0);
        _first = sides;
        (_castle, _changed) = (castle, false);
        _scores.Clear();
        _rewarded.Clear();
        _revivals = new Revivals((Rules.Siege_Regen_Time, Rules.Siege_Regen_Add_Time, Rules.Siege_Regen_Max_Time),
            EPropertType.DIA, Rules.Siege_Revival_Dia_Count, Rules.Siegewarfare_ImediateRevival_Max);
        _phase = EPhase.Gathering;
        _start = Field.Time + SecondsToGather;
        _end = Field.Time + SecondsToGather + Rules.Siege_Play_Time;
        _since = _start;
        Castles.Begin(castle, sides[1..], Told(_start));
        _clock.Run(SecondsToGather, Begin);
        PutUp();
        TellAll();
    }

    public override void Tick(double seconds)
    {
        _clock.Tick(seconds);
        if (_phase == EPhase.None && World.Data != null && Castles.Due is not 0 and var due)
        {
            Call(due, Castles.Keeper(due), Castles.Attackers(due));
        }
        if (IsStorm)
        {
            CallOnce(static side => side == Keepers ? "guard" : "storm");
        }
        if (_news && (_untilTold -= seconds) <= 0)
        {
            (_news, _untilTold) = (false, TellsEvery);
            foreach (Hero hero in Fighters.ToArray())
            {
                TellObjects(hero);
            }
        }
    }

    /// <summary>Sends the present state, also if there is no war, because a player with a lost connection may have missed the end.</summary>
    public override void Greet(Hero hero) => TellTimes(hero, changed: false);

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map)
    {
        if (map.MapType != EMapType.MT_CASTLE_BATTLE || hero?.Ticket.Map == map.Index)
        {
            return ERR_SUCCESS;
        }
        return hero == null || _castle != map.Index ? ERR_SIEGEWARFARE_NO_OPEN_TIME : MayJoin(hero);
    }

    public override void Receive(Hero hero, Zone zone)
    {
        if (_phase != EPhase.None && zone == Ground && SideOf(hero) is > 0 and var side)
        {
            Helper? contract = World.Get<Mercenaries>().Of(_castle, GuildOf(hero)).Find(helper => helper.Player == hero.Id);
            // hired helpers keep the number that their employer knows
            (hero.Team, hero.Number, hero.Position) = (side, contract?.Number ?? WarMaps.NumberOf(hero), Start(side));
            hero.IsHired = World.Get<Mercenaries>().Employer(hero.Id) != 0;
            _scores.Of(hero);
        }
    }

    public override (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce) =>
        _phase == EPhase.None || hero.Zone != Ground || hero.Team == 0 ? null : (_revivals!.Rise(hero, atOnce), Start(hero.Team));

    /// <summary>Tells players who arrive at the castle who wears a crown.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ENTER_SCENE && which == _castle && _phase != EPhase.None)
        {
            TellLords([hero]);
            TellDeeds(hero);
        }
        else if (deed == EQuestMissionType.QMT_LEVEL_UP)
        {
            Greet(hero);
        }
    }

    public override void Struck(Fighter by, Fighter target, int damage)
    {
        if (IsHere(target))
        {
            _scores.Struck(by, target, damage);
            _news |= target is Target;
            if (IsStorm && by.Team > Keepers && target.Team > Keepers)
            {
                _traitors.Add(by.Id);
            }
            if (target is Target { Sort: EDestroyObjectType.E_SIEWAR_PROTECT_STONE } lantern && lantern.Health < lantern.MaxHealth / 2)
            {
                CallOnce(side => side == lantern.Team ? "lantern" : "");
            }
        }
    }

    public override void Fell(Fighter by, Fighter target)
    {
        if (!IsHere(target))
        {
            return;
        }
        foreach (Hero changed in _scores.Fell(by, target).OfType<Hero>().Distinct())
        {
            TellDeeds(changed);
        }
        switch (target)
        {
            case Hero hero:
                _revivals!.Fell(hero);
                break;
            case Target { Part: ETDestroySubType.E_SIEGEWAR_DEFENSE } when _phase == EPhase.Fighting && by.Team is > Keepers and <= Sides:
                Take(by.Team);
                break;
            case Target { Sort: EDestroyObjectType.E_SIEWAR_PROTECT_STONE, Team: > Keepers } lantern when _phase == EPhase.Fighting:
                Leave(lantern.Team);
                break;
            case Target { Sort: EDestroyObjectType.E_SIEWAR_CASTLE_GATE } when _phase == EPhase.Fighting:
                CallOnce(static side => side == Keepers ? "breach" : "gate");
                break;
        }
    }

    public override string Word => "siege";
    public override bool HappensOnce => true;

    /// <summary>For tests: "start", "next" for the next phase, or "fell" with an object's number to destroy it.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        switch (words.FirstOrDefault())
        {
            case "start":
                uint mine = hero.Guild?.Uid ?? 0;
                uint castle = World.Data!.Wars.Castles.Keys.Min();
                uint keeper = Castles.Keeper(castle) is not 0 and var held
                    ? held
                    : World.Guilds.All.Select(static guild => guild.Uid).First(guild => guild != mine);
                Call(castle, keeper, [mine, .. World.Guilds.All.Select(static guild => guild.Uid)]);
                break;
            case "next":
                _clock.Hurry();
                break;
            case "fell"
                when _phase != EPhase.None
                    && Objects.FirstOrDefault(target =>
                        target.Placement.Index == WorldText.Number(words.ElementAtOrDefault(1) ?? "")) is { IsAlive: true } target:
                Ground.Fell(target, hero.IsEnemyOf(target) ? hero : _rivals.Find(rival => rival.IsEnemyOf(target)));
                break;
        }
    }

    /// <summary>Lets somebody of each side call something, once in each fight.</summary>
    /// <param name="moment">The call of a side; empty for none.</param>
    private void CallOnce(Func<int, string> moment)
    {
        for (int side = Keepers; side <= Sides; side++)
        {
            if (moment(side) is { Length: > 0 } call && _called.Add($"{call} {side}"))
            {
                World.Get<ChatRequests>().Call(_rivals, side, call);
            }
        }
    }

    private IEnumerable<Target> Objects => Ground.Entities.OfType<Target>();

    private bool IsHere(Fighter fighter) => _phase != EPhase.None && fighter.Zone == Ground;

    /// <summary>The side of the player's guild, or of the guild that has hired them; 0 for none.</summary>
    private byte SideOf(Hero hero) => GuildOf(hero) is not 0 and var guild ? (byte)(Array.IndexOf(_guilds, guild) + Keepers) : (byte)0;

    private uint GuildOf(Hero hero) =>
        World.Get<Mercenaries>().Employer(hero.Id) is not 0 and var employer ? employer : hero.Guild?.Uid ?? 0;

    private Vector3 Start(byte side) =>
        Ground.Map.Portals.Find(portal => portal.Index == FirstStart + side - Keepers) is { } start
            ? Ground.Map.OnGround(start.Arrival)
            : Ground.Map.Spawn;

    private Protocol.ErrorCode MayJoin(Hero hero) =>
        _phase == EPhase.None || _out.Contains(GuildOf(hero)) ? ERR_SIEGEWARFARE_ALREDY_END
        : SideOf(hero) == 0 ? hero.Guild == null ? ERR_NO_GUILD : ERR_SIEGEWARFARE_NO_JOIN_GUILD
        : _start - Field.Time > EntersBefore ? ERR_SIEGEWARFARE_NO_OPEN_TIME
        : ERR_SUCCESS;

    private void Begin()
    {
        WarMaps.Gather(Fighters, Start);
        Fight(TellAll);
    }

    /// <summary>The fight counts from this moment: attacks earn points.</summary>
    private void Fight(Action tell)
    {
        _phase = EPhase.Fighting;
        (_since, _end) = (Field.Time, Field.Time + Rules.Siege_Play_Time);
        _start = Math.Min(_start, _since);
        _clock.Run(Rules.Siege_Play_Time, () => End(Keepers));
        PutUp();
        tell();
    }

    /// <summary>Repairs all objects, and brings all fighters to the start of their sides.</summary>
    private void PutUp()
    {
        foreach (Target target in Objects.ToArray())
        {
            bool lantern = target.Sort == EDestroyObjectType.E_SIEWAR_PROTECT_STONE;
            int whole = (lantern ? LanternBlows : DoorBlows) * Blows.Plain(target.Level);
            if (lantern && _guilds[target.Team - Keepers] == 0)
            {
                target.Stand(target.Team, 0); // the side is empty, so its lantern is already destroyed and nobody attacks it
            }
            else if (target.Health != whole) // undamaged objects aren't replaced, so that players keep them selected
            {
                target.Strengthen(whole);
                target.Restore(target.Team);
            }
        }
        foreach (Guard guard in Ground.Entities.OfType<Guard>().ToArray())
        {
            guard.Restore(Keepers);
        }
        _repairs.Clear();
        _called.Clear();
        Array.ForEach(_guilds, guild => _marks.Remove(guild));
        _traitors.Clear();
        _rivals.ForEach(static rival => rival.Leave());
        _rivals.Clear();
        for (byte side = Keepers; side <= Sides; side++)
        {
            for (int i = 0; _guilds[side - Keepers] != 0 && i < PeopleEach; i++)
            {
                byte level = (byte)Math.Clamp(World.Guilds.Find(_guilds[side - Keepers])?.Level * 3 ?? 0, 15, 30);
                Put(side, i, Array.IndexOf(_first, _guilds[side - Keepers]) * PeopleEach + i + 1, level);
            }
            World.Get<Mercenaries>().Of(_castle, _guilds[side - Keepers]).ForEach(helper => Come(helper, _guilds[side - Keepers]));
        }
        _news = true;
        TellLords(Fighters);
    }

    private void Put(byte side, int place, int number, byte level, bool hired = false)
    {
        Vector3 middle = Ground.Map.Ground.Center(Ground.Map.Ground.Width / 2, Ground.Map.Ground.Depth / 2);
        Vector3 inwards = Vector3.Normalize((middle - Start(side)) with { Y = 0 });
        // players arrive behind them
        Vector3 home = Start(side) + new Vector3(inwards.Z, 0, -inwards.X) * (place % 3 - 1) + inwards * (1 + place / 3 * 0.6f);
        NeighbourRow? known = hired ? null : World.Guilds.Fighter(_guilds[side - Keepers], place);
        var rival = new Rival(number, World.Data!, level, side, home, known)
        {
            Guild = _guilds[side - Keepers],
            Mark = World.Guilds.Known(_guilds[side - Keepers]).Mark,
            IsReady = _phase == EPhase.Fighting,
            IsHired = hired,
            Aim = side == Keepers ? NextAtTheLantern : NextInTheWay,
            Spares = other => IsStorm && side != Keepers && other.Team != Keepers && !_traitors.Contains(other.Id),
        };
        _rivals.Add(rival);
        _scores.Of(rival);
        Ground.Add(rival);
    }

    /// <summary>The next target of attackers: first the gates, then the lantern.</summary>
    private Target? NextInTheWay() => Objects
        .Where(static target => target.IsAlive && target.Team == Keepers && IsInTheWay(target))
        .OrderBy(static target => target.Sort == EDestroyObjectType.E_SIEWAR_PROTECT_STONE)
        .FirstOrDefault();

    /// <summary>The next target of defenders: whoever comes close to their lantern.</summary>
    private Fighter? NextAtTheLantern() =>
        Objects.FirstOrDefault(static target => target.Part == ETDestroySubType.E_SIEGEWAR_DEFENSE) is { } lantern
            ? Ground.NearestEnemy(lantern, GuardsWithin)
            : null;

    private static bool IsInTheWay(Target target) =>
        target.Sort is EDestroyObjectType.E_SIEWAR_CASTLE_GATE or EDestroyObjectType.E_SIEWAR_PROTECT_STONE;

    private void Take(byte side)
    {
        if (_changed)
        {
            End(side);
            return;
        }
        _changed = true;
        (_guilds[0], _guilds[side - Keepers]) = (_guilds[side - Keepers], _guilds[0]);
        foreach (Hero hero in Fighters.ToArray())
        {
            hero.Send(Answers.SC_GUILD_SIEGEWARFARE_CHANGE_DEFATK_ACK(0, SideOf(hero)));
            if (hero.IsAlive)
            {
                hero.Restore(hero.MaxHealth, hero.Ability.m_nMax_MP); // everybody starts again; those who have fallen are revived anyway
            }
            WarMaps.SendHome(hero, ERR_CHANGE_RESET_SIEGEWARFARE);
            hero.Team = 0;
        }
        WarMaps.TellWinner(World, _castle, _guilds[0], changed: true);
        _revivals!.Clear();
        Fight(() => Field.Listeners.ForEach(hero => TellTimes(hero, changed: true)));
    }

    /// <summary>Sends a side home whose lantern was destroyed.</summary>
    private void Leave(byte side)
    {
        foreach (Rival rival in _rivals.Where(rival => rival.Team == side).ToArray())
        {
            _rivals.Remove(rival);
            rival.Leave();
        }
        foreach (Hero hero in Fighters.Where(hero => hero.Team == side).ToArray())
        {
            TellResult(hero, winner: 0);
            hero.Team = 0; // these players don't take part in the end of the war
        }
        _out.Add(_guilds[side - Keepers]);
        _guilds[side - Keepers] = 0;
        if (Array.TrueForAll(_guilds[Keepers..], static guild => guild == 0))
        {
            End(Keepers); // no attackers are left
        }
    }

    private void End(byte winner)
    {
        Guild? owner = World.Guilds.Find(_guilds[winner - Keepers]);
        if (owner != null)
        {
            owner.Fund += WinnersGold;
        }
        _end = Field.Time;
        TellAll();
        foreach (Hero hero in Fighters.ToArray())
        {
            TellResult(hero, winner);
        }
        _scores.All.Select(static deeds => deeds.Fighter).OfType<Hero>().ToList().ForEach(Reward);
        WarMaps.TellWinner(World, _castle, _guilds[winner - Keepers], _changed);
        _rivals.ForEach(static rival => rival.Leave());
        _rivals.Clear();
        _clock.Stop();
        _phase = EPhase.None;
        Zone ground = Ground;
        ground.After(SecondsToLeave, () =>
        {
            foreach (Hero hero in ground.Heroes.Where(_ => _phase == EPhase.None).ToArray())
            {
                WarMaps.SendHome(hero, ERR_SUCCESS);
            }
        });
        Castles.End(_castle, _guilds[winner - Keepers]);
    }
}
