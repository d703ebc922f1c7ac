/*
 * Runs the war as a chain of timed phases. Begin opens the sign-up, and the clock then calls
 * OpenLanding, Fight and End in turn; each of them goes through Turn, which sets the state, starts
 * the next timer and tells all heroes. Tick drives that clock. During the fight, the world's
 * events arrive through Receive, Done and Fell, which write to the shared scores, while MayEnter
 * uses the phase and the sign-up list to decide who gets in. Scores and sign-ups outlive the war
 * until the next Begin, so that results can still be asked for.
 */
using static Tiv.CNetData;
using static Tiv.EOccupyWarState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The war for four islets, at half past each hour. Players who have signed up gather at the landing, and go to an islet from
/// there. Four worlds fight. Points are given for beaten opponents, creatures, and the lantern in the middle, which belongs to
/// the world that destroyed it last.
/// </summary>
internal sealed partial class Islets(World world) : Requests(world), IEvent
{
    private const int OurWorld = 1;
    private const byte FirstTeam = (byte)EOccupyTeam.OCCUPY_TEAM_START;
    /// <summary>
    /// Both in seconds.
    /// </summary>
    private const double TellsEvery = 5, LanternOutFor = 4;
    private const int LanternBlows = 50;

    /// <summary>The great creature would otherwise outlast the war.</summary>
    private const int BossDivisor = 3;

    /// <summary>Worlds of the fighters on each islet who are controlled by the world. One of them is on the players' side.</summary>
    private static readonly int[] s_homes = [OurWorld, 2, 2, 3, 3, 4];

    /// <summary>
    /// Holds the one timer of the present phase. Turn stops it before it starts another.
    /// </summary>
    private readonly WarClock _clock = new();
    private readonly List<Rival> _rivals = [];

    /// <summary>Fighters of the players' own world, including those who are controlled by the world.</summary>
    private readonly List<stOccupyWarReqInfo> _signed = [];
    /// <summary>
    /// Changed only by Turn, together with the time at which the phase began.
    /// </summary>
    private EOccupyWarState _state;
    private long _since;
    private double _untilTold;
    /// <summary>
    /// Null until somebody asks for results or Begin makes a new one.
    /// </summary>
    private IsletScores? _scores;

    public Appointment When { get; } = new(TimeSpan.FromMinutes(30), TimeSpan.FromHours(1));
    /// <summary>
    /// Also true during the sign-up and the wait, not only during the fight.
    /// </summary>
    public bool IsOn => _state != STATE_WAR_END;

    private GameData Data => World.Data!;
    private CGameTable.COccupyWar Rules => Data.Wars.Islets;
    private Field Field => World.Get<Field>();
    /// <summary>
    /// Sorted, because IsletOf turns a fighter's number into a position in this array. Without a
    /// fixed order, a fighter could be assigned to different islets in Hire and Fight.
    /// </summary>
    private uint[] Maps => [.. Data.Wars.IsletDoors.Keys.Order()];

    /// <summary>Results of the last war. Before the first one, they are invented.</summary>
    private IsletScores Scores => _scores ??= Remember();

    public override void Tick(double seconds)
    {
        _clock.Tick(seconds);
        // The state is tested first, so the countdown to the next score message runs only during
        // the fight.
        if (_state == STATE_WAR_STARTED && (_untilTold -= seconds) <= 0)
        {
            _untilTold = TellsEvery;
            foreach (Hero hero in Field.Heroes.Where(hero => hero.IsInField && IsIslet(hero.Zone)).ToArray())
            {
                TellScore(hero, hero.Zone.Map.Id);
            }
        }
    }

    public override void Greet(Hero hero) => TellState(hero);

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map)
    {
        // The checks go from general to special, and the first that fails gives the reason. Maps
        // outside the war pass at once. The phase is compared by number, so the order of the
        // enum's values matters. The landing needs only a sign-up, but an islet also needs a
        // running fight and a player who comes from the landing or another islet. The limit of
        // members isn't applied to a player who is already on that islet.
        bool islet = map.MapType == EMapType.MT_OCCUPY_FIELD;
        return !islet && map.MapType != EMapType.MT_OCCUPY_TOWN ? ERR_SUCCESS
            : _state < STATE_WAR_READY ? ERR_NO_USE_OCCUPY_WAR_TIME
            : !_signed.Exists(who => (uint)who.m_nPlayerID == character.Uid) ? ERR_NO_OCCUPY_WAR_MEMBER
            : !islet ? ERR_SUCCESS
            : _state != STATE_WAR_STARTED || hero == null || !IsHere(hero.Zone) ? ERR_NO_OCCUPY_WAR_START_TIME
            : hero.Zone.Map.Id != map.Index && CountOurs(map.Index) >= Rules.Team_MaxUser_Count ? ERR_OVER_OCCUPY_MEMBER_COUNT
            : ERR_SUCCESS;
    }

    public override void Receive(Hero hero, Zone zone)
    {
        if (hero is { IsWanted: true, IsBack: false })
        {
            // Must be cleared before Sign, which reads it for the message.
            hero.IsWanted = false;
            hero.Send(Sign(hero)); // other players are told of the change in another way
        }
        if (IsIslet(zone) && Who(hero) is { } who)
        {
            // The result isn't needed: the call enters the player in the islet's scores, even if
            // they never do anything there. Players belong to our world and so get the first team
            // and its starting place.
            Scores.On(zone.Map.Id, who);
            (hero.Team, hero.Position) = (FirstTeam, Start(zone, FirstTeam));
        }
    }

    /// <summary>
    /// Null outside the islets, where this war has no say about the place.
    /// </summary>
    public override (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce) =>
        IsIslet(hero.Zone) ? (ERR_SUCCESS, Start(hero.Zone, hero.Team)) : null;

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_SKILL && IsIslet(hero.Zone) && Who(hero) is { } who)
        {
            Scores.On(hero.Zone.Map.Id, who).m_nSkillUseCount++;
        }
    }

    public override void Fell(Fighter by, Fighter target)
    {
        // Falls on the landing, or before and after the fight, don't count.
        if (_state != STATE_WAR_STARTED || !IsIslet(target.Zone))
        {
            return;
        }
        uint islet = target.Zone.Map.Id;
        // There is no winner if a fighter caused their own fall, or if the victor is a creature or
        // hasn't signed up. The loser's fall is still counted below.
        stOccupyWarMember? winner = by != target && Who(by) is { } who ? Scores.On(islet, who) : null;
        if (Who(target) is { } loser)
        {
            IsletScores.Fall(Scores.On(islet, loser));
            Mark(target, false);
        }
        if (winner == null)
        {
            return;
        }
        switch (target)
        {
            case Monster monster:
                Scores.Chase(islet, winner, Data.Monsters[monster.Row].Grade);
                break;
            case Target lantern:
                Scores.Light(winner);
                // The lantern stays out for a few seconds and then comes back for the victor's
                // side. From then on, Aim sends that side after creatures and the others after the
                // lantern.
                lantern.Zone.After(LanternOutFor, () => lantern.Restore(by.Team));
                break;
            default:
                Scores.Beat(winner);
                // Read after Beat, so that this victory is part of the streak. Testing for
                // equality shows the mark once, when the number is reached, and not again at each
                // further victory.
                if (winner.m_nContinuityKillCount == Rules.KillComboTarget_Icon)
                {
                    Mark(by, true);
                }
                break;
        }
    }

    public override string Word => "islets";
    public override bool HappensOnce => true;

    /// <summary>For tests: "start" opens the sign-up, and "next" ends the present phase.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        // Without words this is null, and no case matches. "start" is ignored while a war is on.
        switch (words.FirstOrDefault())
        {
            case "start" when !IsOn: Begin(); break;
            case "next": _clock.Hurry(); break;
        }
    }

    /// <summary>Opens the sign-up.</summary>
    public void Begin()
    {
        // Replaces the last results, real or invented. Since the field is no longer null, Remember
        // can't run during the war, where it would empty the list of fighters.
        _scores = new IsletScores(Data.Wars, Maps);
        _signed.Clear();
        Hire();
        // Hire must come first, as it makes the fighters. Those of our world join the sign-up list
        // and so appear among the members before any player has signed up.
        _signed.AddRange(_rivals.Where(static rival => rival.World == OurWorld).Select(Who).OfType<stOccupyWarReqInfo>());
        Turn(STATE_WAR_REQUEST, Rules.Subscription_Time, OpenLanding);
    }

    private void OpenLanding()
    {
        // Signing up and cancelling end here, and the landing opens to those on the list.
        Turn(STATE_WAR_READY, Rules.PlayWait_Time, Fight);
        CNetMsg msg = Answers.SC_OCCUPY_WAR_COUNT_DOWN_NOTI(ServerClock.Now, ServerClock.Now + Rules.PlayWait_Time, 0);
        Field.Heroes.ToList().ForEach(hero => hero.Send(msg));
    }

    private void Fight()
    {
        foreach (Zone zone in Maps.Select(Field.Zone).OfType<Zone>())
        {
            // Creatures left from before are removed so that Fill starts from an empty islet. The
            // copy is needed because Remove changes the collection.
            foreach (Monster old in zone.Entities.OfType<Monster>().ToArray())
            {
                zone.Remove(old, EDisappearType.ED_Normal);
            }
            zone.Fill();
            foreach (Monster boss in zone.Entities.OfType<Monster>().Where(static monster => monster.IsBoss))
            {
                boss.Weaken(BossDivisor);
            }
            foreach (Target lantern in zone.Entities.OfType<Target>().ToArray())
            {
                // Gives the lantern strength in proportion to its level: 50 times a plain blow.
                lantern.Strengthen(LanternBlows * Blows.Plain(lantern.Level));
                lantern.Restore((byte)EOccupyTeam.OCCUPY_TEAM_END + 1); // belongs to nobody at the beginning
            }
        }
        foreach (Rival rival in _rivals)
        {
            Zone zone = Field.Zone(IsletOf(rival.Number))!;
            zone.Add(rival);
            // Enters the fighters in the scores at once, so that they are listed even without a
            // deed.
            Scores.On(zone.Map.Id, Who(rival)!);
        }
        // Comes last: until the state changes, MayEnter keeps players off the islets, so they find
        // creatures, lanterns and opponents in place.
        Turn(STATE_WAR_STARTED, Rules.Play_Time, End);
    }

    private void End()
    {
        // Set before Reward, which takes its grades and places from these scores.
        Scores.IsOver = true;
        _rivals.ForEach(static rival => rival.Leave());
        _rivals.Clear();
        Reward();
        // No further phase follows, so the clock stays stopped. Players are told of the end before
        // they are taken off the war's maps.
        Turn(STATE_WAR_END, 0, null);
        foreach (Hero hero in Field.Heroes.Where(hero => IsHere(hero.Zone)).ToArray())
        {
            WarMaps.End(hero, ERR_OCCUPY_WAR_TIME_END);
        }
    }

    private void Turn(EOccupyWarState state, int seconds, Action? next)
    {
        (_state, _since) = (state, ServerClock.Now);
        _clock.Stop();
        if (next != null)
        {
            _clock.Run(seconds, next);
        }
        Field.Heroes.ToList().ForEach(TellState);
    }

    private void Hire()
    {
        // Six levels below the strongest hero present, within the limits: 40 gives 34, and an
        // empty world gives 1 - 6 = -5, which is raised to the lowest level for signing up. Clamp
        // throws if that level is above 60.
        byte level = (byte)Math.Clamp(Field.Heroes.Select(static hero => (int)hero.Level).DefaultIfEmpty(1).Max() - 6, Rules.LimiteLv, 60);
        _rivals.ForEach(static rival => rival.Leave());
        _rivals.Clear();
        for (int number = 1; number <= s_homes.Length * Maps.Length; number++)
        {
            // Numbers start at 1 and repeat the homes for each islet: 1 gives world 1, 2 and 3
            // give world 2, and 7 begins again with world 1 on the next islet.
            int home = s_homes[(number - 1) % s_homes.Length];
            var team = (byte)(FirstTeam + home - 1);
            Zone zone = Field.Zone(IsletOf(number))!;
            // Moves odd numbers one step aside. Worlds with two fighters have one even and one odd
            // number, so the two don't stand in the same place.
            Vector3 start = Start(zone, team) + new Vector3(number % 2, 0, number % 2);
            _rivals.Add(new Rival(number, Data, level, team, start) { World = home, Aim = () => Aim(zone, team, start) });
        }
    }

    /// <summary>
    /// Whole division: 1 to 6 are on the first islet, 7 to 12 on the second.
    /// </summary>
    private uint IsletOf(int number) => Maps[(number - 1) / s_homes.Length];

    /// <summary>The next target of a fighter: the lantern, or if their side has it, the nearest creature.</summary>
    private static Fighter? Aim(Zone zone, byte team, Vector3 from) =>
        zone.Entities.OfType<Target>().FirstOrDefault(lantern => lantern.IsAlive && lantern.Team != team)
        ?? (Fighter?)zone.Entities
            .OfType<Monster>()
            .Where(static monster => monster.IsAlive)
            .MinBy(monster => Vector3.Distance(monster.Position, from));

    private Vector3 Start(Zone zone, byte team)
    {
        CGameTable.SMapDataOccupyWar doors = Data.Wars.IsletDoors[zone.Map.Id];
        // Counts from the first team, so FirstTeam + 2 takes the third door. Numbers outside the
        // first three take the fourth.
        int door = (team - FirstTeam) switch
        {
            0 => doors.Team1_Starting_Potal_ID,
            1 => doors.Team2_Starting_Potal_ID,
            2 => doors.Team3_Starting_Potal_ID,
            _ => doors.Team4_Starting_Potal_ID,
        };
        // If the map has no such portal, the fighter starts at its general spawn point.
        return zone.Map.Portals.Find(portal => portal.Index == door) is { } start ? zone.Map.OnGround(start.Arrival) : zone.Map.Spawn;
    }

    private bool IsIslet(Zone? zone) => zone != null && Data.Maps[zone.Map.Id].MapType == EMapType.MT_OCCUPY_FIELD;

    /// <summary>Whether a map belongs to the war: an islet or the landing.</summary>
    private bool IsHere(Zone? zone) => IsIslet(zone) || (zone != null && Data.Maps[zone.Map.Id].MapType == EMapType.MT_OCCUPY_TOWN);

    /// <summary>
    /// The pattern covers both types, so the team is tested for heroes and rivals alike. The zone
    /// of the islet must exist.
    /// </summary>
    private int CountOurs(uint islet) =>
        Field.Zone(islet)!.Entities.OfType<Fighter>().Count(static fighter => fighter.Team == FirstTeam && fighter is Hero or Rival);

    /// <summary>Data of a fighter; null for creatures and objects, and for players who haven't signed up.</summary>
    private stOccupyWarReqInfo? Who(Fighter fighter) => fighter switch
    {
        Hero hero => _signed.Find(who => (uint)who.m_nPlayerID == hero.Id),
        Rival rival => new stOccupyWarReqInfo
        {
            m_nWorldID = rival.World, m_nAccountID = (int)rival.Id, m_nPlayerID = (int)rival.Id, m_nPlayerClass = rival.Class,
            m_chPlayerName = rival.Name, m_nClassRank = rival.Number, m_nRealPower = rival.MaxHealth * 2,
        },
        _ => null,
    };

    /// <summary>Shows everybody that a fighter has won several times in a row.</summary>
    private static void Mark(Fighter fighter, bool shown)
    {
        // Set before Sign builds the message from it.
        fighter.IsWanted = shown;
        fighter.Zone.Tell(fighter, Sign(fighter));
    }

    private static CNetMsg Sign(Fighter fighter)
    {
        return Answers.SC_ZONE_OCCUPY_WANTED_NOTI(fighter.Id, fighter.IsWanted);
    }

    private IsletScores Remember()
    {
        var scores = new IsletScores(Data.Wars, Maps) { IsOver = true };
        // The fighters are made only for their names and numbers, and are never put in a zone.
        // That is why they are cleared below without leaving.
        Hire();
        foreach (Rival rival in _rivals)
        {
            uint islet = IsletOf(rival.Number);
            stOccupyWarMember deeds = scores.On(islet, Who(rival)!);
            // Spreads the deeds by number, without chance. Number 1 gives 5, so six rounds with
            // two elites (5 and 2). Number 4 gives 6, so seven rounds that begin with the boss.
            // Number 7 gives 0, a single round.
            for (int i = rival.Number * 5 % 7; i >= 0; i--)
            {
                scores.Beat(deeds);
                scores.Chase(islet, deeds, i == 6 ? EMonsterType.MT_BOSS : i % 3 == 2 ? EMonsterType.MT_ELITE : EMonsterType.MT_NONE);
            }
            IsletScores.Fall(deeds);
        }
        _rivals.Clear();
        return scores;
    }
}
