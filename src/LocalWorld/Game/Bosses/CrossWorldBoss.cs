using static Tiv.ECWBossState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The Moon's Cousin, a boss that appears each evening. Players bid for places at Moonlit Bend, four teams fight from four banks,
/// and the loot is auctioned. Bidders from other worlds are only numbers that grow. Those who win a place stand on the banks, and
/// their damage is counted as one sum for each team.
/// </summary>
internal sealed partial class CrossWorldBoss(World world) : Requests(world), IEvent
{
    private const int FirstTeam = 51, Teams = 4, EachTeam = 10;
    private const int ScoresEvery = 2, RaiseEvery = 5;
    private const double OthersShare = 0.95;

    // How far other banks are ahead of the players' one or behind it, as a share; for how long, in seconds; and how much faster than
    // usual they can become.
    private const double Lead = 0.12, LeadLasts = 8;
    private const int FastestPace = 8;

    /// <summary>One fighter of another world falls in so many updates of the scores, on average.</summary>
    private const int FallsEvery = 2;

    /// <summary>Distance at which the fighters of other worlds stand around the boss, and the angle between two of them, in radians.</summary>
    private const float RoundIt = 2.5f, Beside = 0.16f;
    private const uint FirstBank = 2;

    private readonly WarClock _clock = new();
    private readonly Dictionary<uint, int> _bids = [];
    private readonly HashSet<uint> _invited = [];

    /// <summary>Each player's team and damage.</summary>
    private readonly Dictionary<uint, (int Team, int Damage)> _scores = [];
    private readonly int[] _others = new int[Teams];
    private List<int> _otherBids = [];
    private LootSale? _sale;
    private ECWBossState _state;
    private long _since;
    private Monster? _cousin;
    private double _untilNext;

    public override string Word => "cousin";
    public override bool HappensOnce => true;

    public Appointment When =>
        field ??= new Appointment(new TimeSpan(Rules.CWBoss_Start_Bid_Hour, Rules.CWBoss_Start_Bid_Min, 0), TimeSpan.FromDays(1));
    public bool IsOn => _state != CBS_NONE;
    private CGameTable.CWorldBossConfig Rules => World.Data!.Wars.Bosses;
    private uint Map => (uint)Rules.CWBoss_Content_Map;
    private Field Field => World.Get<Field>();
    private Zone Zone => Field.Zone(Map)!;

    /// <summary>For tests: "start" opens the bids; "next" ends the present phase at once, the fight with a victory.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        switch (words.FirstOrDefault())
        {
            case "start" when !IsOn:
                Begin();
                break;
            case "next" when _state == CBS_START && _cousin is { IsAlive: true }:
                Zone.Fell(_cousin);
                break;
            case "next" when _sale != null:
                _sale.Hurry();
                break;
            case "next":
                _clock.Hurry();
                break;
        }
    }

    public override void Tick(double seconds)
    {
        if (!IsOn)
        {
            return;
        }
        _clock.Tick(seconds);
        _sale?.Tick(seconds);
        if ((_untilNext -= seconds) > 0)
        {
            return;
        }
        switch (_state)
        {
            case CBS_BID_START:
                _untilNext = RaiseEvery;
                _otherBids[Field.Luck.Next(_otherBids.Count)]++;
                break;
            case CBS_START when _cousin != null:
                _untilNext = ScoresEvery;
                int each = (int)(_cousin.MaxHealth * OthersShare * ScoresEvery / Rules.CWBoss_PlayTime_Limit / Teams);
                int[] ours = [.. _scores.Values.Select(static score => score.Team - FirstTeam).Distinct()];
                int best = ours.Select(Score).DefaultIfEmpty().Max();
                for (int team = 0; team < Teams; team++)
                {
                    int pace = each / 2 + Field.Luck.Next(each);
                    // without players, a bank follows theirs, sometimes ahead and sometimes behind, so that the lead changes
                    double goal = best * (1 + Lead * Math.Sin(Field.Time / LeadLasts + team * Math.Tau / Teams));
                    _others[team] += ours.Contains(team) ? pace : Math.Clamp((int)goal - _others[team], pace / 2, pace * FastestPace);
                }
                Rival[] standing = [.. OtherFighters.Where(static rival => rival.IsAlive)];
                if (standing.Length > 0 && Field.Luck.Next(FallsEvery) == 0)
                {
                    Zone.Fell(standing[Field.Luck.Next(standing.Length)], _cousin); // not everybody steps out of its way in time
                }
                Zone.Present.ForEach(TellScores);
                Zone.Wear(_cousin, each * Teams); // the boss may fall here, so the scores are sent before
                break;
        }
    }

    public override void Greet(Hero hero)
    {
        TellState(hero); // also tells the end, which a player with a lost connection may have missed
        // the server was stopped before the last fight began, or the fight began without this player
        if (_state is CBS_NONE or CBS_BID_START)
        {
            GiveBack(hero);
        }
        TellBids(hero);
    }

    /// <summary>Returns the diamonds of a player who paid for a place and didn't take part.</summary>
    private static void GiveBack(Hero hero)
    {
        if (hero.Account.PlaceBid > 0)
        {
            hero.Account.Diamonds += hero.Account.PlaceBid;
            hero.Account.PlaceBid = 0;
        }
    }

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map) =>
        hero == null || map.Index != Map || hero.Zone.Map.Id == Map ? ERR_SUCCESS
            : _state != CBS_ENTER ? ERR_CROSS_WORLD_BOSS_ENTER_TIME
            : _invited.Contains(character.Uid) ? ERR_SUCCESS : ERR_CROSS_WORLD_BOSS_MEMBER;

    /// <summary>Assigns arriving players to a team and its bank.</summary>
    public override void Receive(Hero hero, Zone zone)
    {
        if (zone.Map.Id == Map)
        {
            int bank = (int)(hero.Id % Teams);
            hero.Team = (byte)(FirstTeam + bank);
            if (hero.Zone != zone && zone.Map.Portals.Find(portal => portal.Index == FirstBank + bank) is { } place)
            {
                hero.Position = zone.Map.OnGround(place.Arrival);
            }
        }
    }

    /// <summary>Sends home players who reach the map after the fight has ended.</summary>
    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed != EQuestMissionType.QMT_ENTER_SCENE || which != Map)
        {
            return;
        }
        if (_state is CBS_NONE or CBS_BID_START or CBS_ENTER_READY)
        {
            DungeonRewards.SendHome(hero, which);
            return;
        }
        if (_state == CBS_ENTER && _invited.All(player => Zone.Heroes.Any(other => other.Id == player)))
        {
            CloseWay(); // everybody who may take part is there
            return;
        }
        TellState(hero);
        if (_state is CBS_START or CBS_RESULT or CBS_AUCTION)
        {
            TellScores(hero); // sent now, because the next hit may end the fight, or has just ended it
        }
        _sale?.Welcome(hero);
    }

    public override void Struck(Fighter by, Fighter target, int damage)
    {
        if (target == _cousin && by is Hero hero)
        {
            _scores[hero.Id] = (hero.Team, _scores.GetValueOrDefault(hero.Id).Damage + damage);
        }
    }

    public override void Fell(Fighter by, Fighter target)
    {
        if (target == _cousin && _state == CBS_START)
        {
            End(won: true);
        }
    }

    [Request(Protocol.CS_CROSS_WORLD_BOSS_BID_REQ)]
    private void Bid(Hero hero, int more)
    {
        long total = _bids.GetValueOrDefault(hero.Id) + (long)more;
        Protocol.ErrorCode result = more < 1 ? ERR_WRONG_PARAMETER
            : _state != CBS_BID_START ? ERR_CROSS_WORLD_BOSS_ENTER_TIME
            : hero.Level < Rules.CWBoss_Level_Limit ? ERR_NO_LEVEL
            : total > hero.Account.Diamonds ? ERR_NO_CASH : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            _bids[hero.Id] = (int)total;
        }
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_BID_ACK(result, 0, _bids.GetValueOrDefault(hero.Id)));
        if (result != ERR_SUCCESS)
        {
            TellBids(hero); // the client forgets its standing bid when a new one is refused
        }
    }

    [Request(Protocol.CS_CROSS_WORLD_BOSS_BID_REFRESH_INFO_REQ)]
    private void Bids(Hero hero)
    {
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_BID_REFRESH_INFO_ACK(0, _otherBids.Count + _bids.Count, _invited.Contains(hero.Id), 0));
        TellBids(hero);
    }

    [Request(Protocol.CS_CROSS_WORLD_BOSS_AUCTION_LIST_REQ)]
    private void Loot(Hero hero)
    {
        if (_sale != null)
        {
            _sale.TellList(hero);
            return;
        }
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_LIST_ACK(0, []));
    }

    [Request(Protocol.CS_CROSS_WORLD_BOSS_AUCTION_BID_REQ)]
    private void BidForLoot(Hero hero, int index, int bid)
    {
        Protocol.ErrorCode result = _sale == null || hero.Zone != Zone ? ERR_GUILD_AUCTION_BID_OVERTIME : _sale.Bid(hero, index, bid);
        if (result != ERR_SUCCESS)
        {
            hero.Send(Answers.SC_CROSS_WORLD_BOSS_AUCTION_BID_ACK(result, index, 0, 0));
        }
    }

    /// <summary>Opens the bids for places.</summary>
    public void Begin()
    {
        _bids.Clear();
        _otherBids = [.. Enumerable.Range(1, Rules.CWBoss_Join_User_Limit + EachTeam)];
        Begin(CBS_BID_START, Rules.CWBoss_End_Bid_Time, CloseBids);
        Field.Heroes.ToList().ForEach(TellBids);
    }

    private void Begin(ECWBossState state, int seconds, Action next)
    {
        _state = state;
        _since = ServerClock.Now;
        _untilNext = 0;
        _clock.Run(seconds, next);
        Field.Heroes.ToList().ForEach(TellState);
    }

    /// <summary>Gives the places to the highest bids. Only those are charged.</summary>
    private void CloseBids()
    {
        _invited.Clear();
        int least = _otherBids.OrderDescending().ElementAt(Rules.CWBoss_Join_User_Limit - 1);
        foreach (Hero hero in Field.Heroes.Where(hero => _bids.ContainsKey(hero.Id)))
        {
            int bid = _bids[hero.Id];
            bool won = bid > least && hero.Account.Diamonds >= bid;
            if (won)
            {
                (hero.Account.Diamonds, hero.Account.PlaceBid) = (hero.Account.Diamonds - bid, bid);
                _invited.Add(hero.Id);
            }
            else
            {
                _bids.Remove(hero.Id); // otherwise a later request would show a bid that no longer counts
            }
            hero.Send(Answers.SC_CROSS_WORLD_BOSS_BID_RESULT_NOTI(won));
        }
        Begin(CBS_ENTER_READY, Rules.CWBoss_Join_Wait_Time, () =>
        {
            Zone.Clear();
            Gather();
            Begin(CBS_ENTER, Rules.CWBoss_Join_Time, CloseWay);
        });
    }

    private void CloseWay() => Begin(CBS_SPAWN_READY, Rules.CWBoss_Start_Time, Fight);

    /// <summary>Places the fighters of other worlds, each team on its own bank.</summary>
    private void Gather()
    {
        Herd it = Zone.Map.Herds[0];
        Vector3 middle = Zone.Map.OnGround(it.Cells[0]);
        for (int number = 1; number <= Teams * (EachTeam - 1); number++)
        {
            Vector3 bank = Zone.Map.OnGround(Zone.Map.Portals.Find(portal => portal.Index == FirstBank + number % Teams)!.Arrival) - middle;
            float turn = MathF.Atan2(bank.Z, bank.X) + (number / Teams - EachTeam / 2 + 0.5f) * Beside;
            float far = Zone.Data.BodyOf(it.Row) + RoundIt + number / Teams % 2;
            Vector3 place = Zone.Map.OnGround(new Vector2(middle.X + far * MathF.Cos(turn), middle.Z + far * MathF.Sin(turn)));
            Zone.Add(new Rival(number, Zone.Data, (byte)Rules.CWBoss_Level_Limit, team: 0, place)
            {
                World = 1 + number % Teams,
                OnlySwings = true,
                Aim = () => _cousin,
            });
        }
    }

    private void Fight()
    {
        foreach (Hero hero in Zone.Heroes)
        {
            hero.Account.PlaceBid = 0;
        }
        Field.Heroes.ToList().ForEach(GiveBack);
        _scores.Clear();
        Array.Clear(_others);
        Zone.Fill();
        _cousin = Zone.Entities.OfType<Monster>().First();
        _cousin.IsBesieged = true;
        Begin(CBS_START, Rules.CWBoss_PlayTime_Limit, () => End(won: false));
    }

    /// <summary>Ends the fight. Clients need to know the winner before they hear of the end.</summary>
    private void End(bool won)
    {
        int best = Enumerable.Range(0, Teams).MaxBy(Score);
        foreach (Hero hero in Zone.Heroes)
        {
            hero.TellResult(won
                ? Answers.SC_CROSS_WORLD_BOSS_END_NOTI((int)Map, won, FirstTeam + best, _scores.GetValueOrDefault(hero.Id).Damage)
                : Answers.SC_CROSS_WORLD_BOSS_END_NOTI((int)Map, won));
        }
        Reward(won ? FirstTeam + best : 0);
        if (!won)
        {
            Zone.Remove(_cousin!, EDisappearType.ED_Normal);
        }
        _cousin = null;
        Begin(CBS_RESULT, Rules.CWBoss_Result_Time, won && Zone.Heroes.Count > 0 ? Sell : Leave);
    }

    /// <summary>Rewards everybody who came, even after a defeat. The best team gets more, but only after a victory.</summary>
    private void Reward(int bestTeam)
    {
        foreach (Hero hero in Zone.Heroes)
        {
            _scores.TryAdd(hero.Id, (hero.Team, 0));
        }
        GameData data = World.Data!;
        foreach ((uint player, (int team, int damage)) in _scores)
        {
            CGameTable.SWorldBossGrade grade = data.Wars.Grades.GetValue(data.Wars.Grades.GetIndex(damage, contentsType: 2));
            World.Get<PostRequests>().Send(player,
                [
                    .. BossLetters.Row(data, (int)Known.TookPart),
                    BossLetters.Of(grade),
                    .. team == bestTeam ? BossLetters.Row(data, (int)Known.BestTeam) : [],
                ], BossLetters.Memo);
        }
    }

    private void Sell()
    {
        (_state, _since) = (CBS_AUCTION, ServerClock.Now);
        Zone.Present.ForEach(TellState);
        _sale = new LootSale(Zone, Rules, Leave);
        _sale.Begin();
    }

    private void Leave()
    {
        _sale = null;
        _clock.Stop();
        _invited.Clear();
        _bids.Clear();
        Zone.Clear();
        (_state, _since) = (CBS_NONE, ServerClock.Now);
        Field.Heroes.ToList().ForEach(TellState);
    }

    /// <summary>The fighters of other worlds. All from one world stand on one bank.</summary>
    private IEnumerable<Rival> OtherFighters => Zone.Entities.OfType<Rival>();

    private int Score(int team) =>
        _others[team] + _scores.Values.Where(score => score.Team == FirstTeam + team).Sum(static score => score.Damage);

    [Request(Protocol.CS_CROSS_WORLD_BOSS_STATE_REQ)]
    private void TellState(Hero hero)
    {
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_STATE_NOTI((int)Map, _state, _sale?.Since ?? _since));
    }

    private void TellBids(Hero hero)
    {
        int bids = _otherBids.Count + _bids.Count;
        int invited = _invited.Contains(hero.Id) ? 1 : 0;
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_BID_INFO_ACK(0, bids, _bids.GetValueOrDefault(hero.Id), invited, When.Next));
    }

    private void TellScores(Hero hero)
    {
        hero.Send(Answers.SC_CROSS_WORLD_BOSS_SITUATION_NOTI(Teams,
            [.. Enumerable.Range(0, Teams).Select(team => new CNetData.CCrossWorldBossTeamInfo
            {
                nTeamID = FirstTeam + team,
                nTeamScore = Score(team),
                nAliveCnt = OtherFighters.Count(rival => rival.World == 1 + team && rival.IsAlive)
                    + Zone.Heroes.Count(hero => hero.Team == FirstTeam + team && hero.IsAlive),
            })], _state));
    }
}
