using static Tiv.CNetData.CDomainInfo;
using static Tiv.CNetData.CDomainInfo.E_DOMAIN_STATUS;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Eel Rights, the fight for a domain. Guilds bid for the one domain that has a battlefield, and the highest ones fight against
/// its holder. The fight isn't bound to a weekday: once a player's guild has bid, it begins soon. The other domains never change
/// their holder.
/// </summary>
internal sealed partial class Domains(World world) : GuildSubject(world)
{
    private const int BidsFor = 600, BidsAfterPlayer = 60, CastsOffAfter = 20, RestsFor = 120;
    private const int SecondsToLeave = 75;
    private const int Minute = 60;
    private const int WinnersGold = 5000, TaxOfNobody = 1200;
    private readonly WarClock _clock = new();
    private E_DOMAIN_STATUS _phase;
    private long _began, _ends, _castsOff, _lands;
    private bool _extended;

    /// <summary>Guilds that take part, the holder first; empty during the bids.</summary>
    private List<uint> _boats = [];
    private DomainBattle? _battle;

    /// <summary>Created when needed, because requests may come before the first step of the world.</summary>
    private DomainBids Bids
    {
        get => field ??= new DomainBids(Rows.GetValue(Domain), War);
        set;
    }

    private CGameTable.CGuildWar War => World.Data!.Wars.Rules;
    private CGameTable.CMapDataDomain Rows => World.Data!.Wars.Domains;
    private uint Domain => Rows.GetKeyList().First(key => Rows.GetValue(key).DomainRespawn1 != 0);
    private uint Holder => Book.Holder(Domain);
    private bool IsLate => _ends - ServerClock.Now <= War.ExtensionTime;

    private IEnumerable<Entrant> Rivals => BidThemselves.Where(guild => guild.Level >= War.MinGuildLv && guild.Uid != Holder);

    public override string Word => "domain";
    public override bool HappensOnce => true;

    /// <summary>
    /// For tests: "start", "next" for the next phase, "outbid" the player's guild, "late" to close the entry, or "fell" with a
    /// boat's letter to destroy its stone.
    /// </summary>
    public override void Happen(Hero hero, string[] words)
    {
        switch (words.FirstOrDefault())
        {
            case "start":
                if (hero.Guild is { } guild)
                {
                    guild.PaidWeek = GuildBook.Week;
                    TellMembership(hero);
                }
                Book.HandOver(Domain, Book.All.First(other => other != hero.Guild).Uid);
                TakeBids();
                break;
            case "next":
                _clock.Hurry();
                break;
            case "outbid":
                Rivals.ToList().ForEach(row => Bids.Place(row.Uid, row.Name, War.Domain_BidMoneyMax, late: false));
                TellBid();
                break;
            case "fell":
                _battle?.Fell(hero, words.ElementAtOrDefault(1) ?? "");
                break;
            case "late":
                _castsOff = ServerClock.Now - CNetData.TeamBattle.EntryTime - Minute;
                World.Get<Field>().Listeners.ForEach(TellPlan);
                break;
        }
    }

    public override void Tick(double seconds)
    {
        if (World.Data == null)
        {
            return;
        }
        if (!_clock.IsRunning)
        {
            TakeBids();
        }
        _clock.Tick(seconds);
        if (_battle is { IsDecided: true } && _phase == DOMAIN_WAR_START)
        {
            _clock.Hurry();
        }
    }

    /// <summary>Sends the present state, also if there is no fight, because a player with a lost connection may have missed the end.</summary>
    public override void Greet(Hero hero) => TellPlan(hero);

    public override Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map) =>
        map.MapType != EMapType.MT_FIELD_BATTLE || hero?.Zone?.Map.Id == map.Index ? ERR_SUCCESS
            : hero == null ? ERR_DOMAIN_WAR_NO_OPEN_TIME
            : MayRow(hero);

    public override void Receive(Hero hero, Zone zone)
    {
        if (_battle?.Zone == zone)
        {
            (hero.Team, hero.Number) = (_battle.Team(hero.Guild?.Uid ?? 0), WarMaps.NumberOf(hero));
            hero.Position = hero.Team != 0 ? _battle.Home(hero.Team) : hero.Position;
            _battle.Deeds.Of(hero);
        }
    }

    public override (Protocol.ErrorCode Result, Vector3 Place)? Rise(Hero hero, bool atOnce) =>
        _battle?.Zone != hero.Zone || hero.Team == 0 ? null : (_battle.Revivals.Rise(hero, atOnce), _battle.Home(hero.Team));

    public override void Struck(Fighter by, Fighter target, int damage)
    {
        if (_battle?.Zone == target.Zone)
        {
            _battle.Struck(by, target, damage);
        }
    }

    public override void Fell(Fighter by, Fighter target)
    {
        if (_battle?.Zone == target.Zone)
        {
            _battle.Deeds.Fell(by, target).OfType<Hero>().Distinct().ToList().ForEach(TellDeeds);
            if (target is Hero hero)
            {
                _battle.Revivals.Fell(hero);
            }
        }
    }

    public override void Done(Hero hero, EQuestMissionType deed, uint which, int count)
    {
        if (deed == EQuestMissionType.QMT_ACTION && _battle?.Zone == hero.Zone)
        {
            _battle.Worked(hero, which);
            TellDeeds(hero);
        }
        else if (deed == EQuestMissionType.QMT_ENTER_SCENE && _battle?.Zone == hero.Zone)
        {
            TellDeeds(hero);
            World.Get<Siege>().TellObjects(hero);
        }
        else if (deed == EQuestMissionType.QMT_LEVEL_UP)
        {
            TellPlan(hero);
        }
    }

    private void TakeBids()
    {
        _battle?.End();
        Book.All.ForEach(GiveBack); // returns bids whose fight was never finished
        Bids = new DomainBids(Rows.GetValue(Domain), War);
        _boats = [];
        _battle = null;
        _phase = DOMAIN_BID_START;
        _began = ServerClock.Now;
        _ends = ServerClock.Now + BidsFor;
        _extended = false;
        _clock.Run(BidsFor, CloseBids);
    }

    private void EndBidsIn(long seconds)
    {
        _ends = ServerClock.Now + seconds;
        _clock.Run(seconds, CloseBids);
    }

    /// <summary>Announces a new bid. Clients that show the bids then ask for them again.</summary>
    private void TellBid()
    {
        CNetMsg msg = Answers.SC_DOMAIN_BID_EXTENDTIME_ACK((int)Domain, _ends);
        World.Get<Field>().Listeners.ForEach(hero => hero.Send(msg));
    }

    private void CloseBids()
    {
        if (IsPlayed(Holder) || Rivals.Any(row => IsPlayed(row.Uid)))
        {
            Rivals.Where(row => Bids.Of(row.Uid) == null)
                .ToList()
                .ForEach(row => Bids.Place(row.Uid, row.Name, Bids.Least(row.Uid), late: false));
        }
        (List<DomainBids.Bid> won, List<DomainBids.Bid> lost) = Bids.Close(Holder != 0);
        lost.ForEach(bid => GiveBack(Book.Find(bid.Guild)));
        _boats = [.. Holder is not 0 and var holder ? [holder] : Array.Empty<uint>(), .. won.Select(static bid => bid.Guild)];
        if (!_boats.Concat(lost.Select(static bid => bid.Guild)).Any(IsPlayed))
        {
            TakeBids(); // without a guild of players, there is no fight
            return;
        }
        (_phase, _castsOff) = (DOMAIN_BID_END, ServerClock.Now + CastsOffAfter);
        _lands = _castsOff + War.DomainWaitTime * Minute + War.DomainPlayTime;
        _clock.Run(CastsOffAfter + War.DomainWaitTime * Minute, CastOff);
        World.Get<Field>().Listeners.ForEach(TellPlan);
    }

    private void CastOff()
    {
        byte level = World.Get<Field>().Heroes
            .Where(hero => hero.Guild is { } guild && _boats.Contains(guild.Uid))
            .Select(static hero => hero.Level)
            .DefaultIfEmpty((byte)1)
            .Max();
        (_phase, _battle) = (DOMAIN_WAR_START, new DomainBattle(World.Get<Field>().Zone(Domain)!, _boats, level));
        if (ServerClock.Now < _castsOff)
        {
            // the fight was started earlier by a test command
            (_castsOff, _lands) = (ServerClock.Now, ServerClock.Now + War.DomainPlayTime);
            World.Get<Field>().Listeners.ForEach(TellPlan);
        }
        _clock.Run(War.DomainPlayTime, GoAshore);
    }

    /// <summary>Ends the fight. The winning guild gets the domain and gold, and everybody who took part gets a letter.</summary>
    private void GoAshore()
    {
        (DomainBattle battle, _battle) = (_battle!, null);
        byte winner = battle.Winner();
        battle.TellStones(); // the result shows them
        // in a draw, the holder keeps the domain, unless its own stone is lost
        winner = winner == 0 && Holder != 0 && !battle.IsOut(Holder) ? battle.Team(Holder) : winner;
        battle.End();
        _boats.Select(Book.Find).OfType<Guild>().ToList().ForEach(static guild => guild.DomainBid = 0);
        _phase = DOMAIN_WAR_END;
        _castsOff = 0;
        _lands = 0;
        (_began, _ends) = (ServerClock.Now + RestsFor, ServerClock.Now + RestsFor + BidsFor);
        World.Get<Field>().Listeners.ForEach(TellPlan);
        _clock.Run(RestsFor, TakeBids);
        uint best = winner != 0 ? _boats[winner - DomainBattle.FirstTeam] : 0;
        uint keeps = best != 0 ? best : Holder; // in a draw, the domain keeps its holder
        WarMaps.TellWinner(World, Domain, keeps, changed: keeps != Holder);
        if (best != 0)
        {
            Book.HandOver(Domain, best);
            Pay(best, -WinnersGold);
        }
        List<CNetData.DomainWarContributeInfo> rows = [.. battle.Deeds.All.Select(deeds => deeds.Fill(new CNetData.DomainWarContributeInfo
        {
            m_nPlayerOID = deeds.Fighter.Id, m_nDieCount = deeds.Deaths,
            nImediateReviveCount = (uint)battle.Revivals.Paid(deeds.Fighter.Id),
        }))];
        // also those who have lost their connection
        foreach (Scoreboard.Deeds deeds in battle.Deeds.All.Where(static deeds => deeds.Fighter is Hero))
        {
            if (Book.Of(deeds.Fighter.Id)?.Find(deeds.Fighter.Id) is { } member)
            {
                member.FightPoints++;
            }
            if (deeds.Total > 0)
            {
                Thank(deeds.Fighter.Id);
            }
        }
        foreach (Hero hero in battle.Zone.Heroes.Where(static hero => hero.Team != 0).ToArray())
        {
            WarMaps.End(hero, ERR_END_DOMAIN_WAR, Answers.SC_DOMAIN_SCORE_NOTI(hero.Team, winner, winner == 0, (ulong)WinnersGold, rows));
            battle.Zone.After(SecondsToLeave, () =>
            {
                if (hero.Zone == battle.Zone && _battle == null)
                {
                    WarMaps.SendHome(hero, ERR_SUCCESS);
                }
            });
        }
    }

    private void Thank(uint player)
    {
        CGameTable.SDungeonReward_DataItem gold = World.Data!.DungeonRewards[(uint)Rows.GetValue(Domain).DomainRewardID].ListReward[0];
        World.Get<PostRequests>().Send(player, Letter.Present("post_eels", CNetData.EPostAttachType.PAT_GOLD, (uint)gold.count));
    }

    private void TellDeeds(Hero hero)
    {
        Scoreboard.Deeds deeds = _battle!.Deeds.Of(hero);
        hero.Send(Answers.SC_ZONE_DOMAIN_WAR_CONTRIBUTE_NOTI(deeds.Kills, deeds.Deaths,
            deeds.Assists, deeds.Operations, _battle.Revivals.Paid(hero.Id)));
    }

    private void TellPlan(Hero hero)
    {
        (long castsOff, long lands) = WarMaps.Call(hero, Domain) ? (_castsOff, _lands) : default;
        var plan = new CNetData.CDomainJoinInfo
        {
            m_tDomainStartTime = castsOff,
            m_nDomainWaitTime = War.DomainWaitTime * Minute,
            m_nDomainPlayTime = (int)(lands - castsOff),
        };
        plan.m_nMapIndex.Add((int)Domain);
        hero.Send(Answers.SC_ZONE_DOMAIN_WAR_START_NOTI(plan));
    }

    /// <summary>Takes a guild's bid from its fund. It is noted until a fight has ended, so that it can be returned if the world is stopped before.</summary>
    private static void Stake(Guild guild, long gold) => (guild.DomainBid, guild.Fund) = (guild.DomainBid + gold, guild.Fund - gold);

    private void GiveBack(Guild? guild)
    {
        if (guild is { DomainBid: > 0 and var gold })
        {
            guild.DomainBid = 0;
            Pay(guild.Uid, -gold);
        }
    }

    /// <summary>Takes gold from a guild's fund. Guilds of other worlds have none here.</summary>
    private void Pay(uint guild, long gold)
    {
        if (Book.Find(guild) is { } payer)
        {
            payer.Fund -= gold;
        }
    }
}
