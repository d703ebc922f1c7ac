using static Tiv.CNetData;
using static Tiv.CNetData.ESiegeWarfareProcessState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// The bids for castles. Every few hours, guilds of neighbours bid for the castle that has a battlefield. A player's guild can
/// bid at any time: neighbours then make lower bids, and after some seconds the bids close, or after a minute if players lead
/// several guilds. The highest three fight for the castle. For castles without a battlefield, the highest bid wins.
/// </summary>
internal sealed partial class Castles(World world) : GuildSubject(world), IEvent
{
    private const int BidsLast = 10, BidsLastAmongPlayers = 60, RestsFor = 180, FirstRivalAfter = 3, Rivals = 3, HoursBetween = 4;
    private const long ContributionNeeded = 100, UsualBid = 5000;
    private readonly List<(double At, Action Act)> _plans = [];
    private double _now;

    /// <summary>The castle whose bids have closed and whose war hasn't begun yet; 0 for none.</summary>
    public uint Due { get; private set; }

    private CGameTable.CGuildWar War => World.Data!.Wars.Rules;
    public Appointment When =>
        field ??= new Appointment(new TimeSpan(War.Siege_Start_Time_Hour, War.Siege_Start_Time_Min, 0), TimeSpan.FromHours(HoursBetween));

    /// <summary>A castle with a battlefield and without bids; null if there is none.</summary>
    private Castle? Free => Book.Castles.Find(castle => HasGround(castle) && castle.Bids.Count == 0);
    bool IEvent.IsOn => Free == null;

    /// <summary>Number of the guild that holds a castle; 0 for none.</summary>
    public uint Keeper(uint castle) => Book.Castle(castle)?.Keeper ?? 0;

    /// <summary>Guilds that have won a place in the war, the highest bid first. After the war, those who fought in it.</summary>
    public IReadOnlyList<uint> Attackers(uint castle) =>
        Book.Castle(castle) is not { } fought ? []
            : fought.Phase is e_WarStart or e_None ? fought.Fought
            : [.. fought.Ranked.Where(static bid => bid.Won).Select(static bid => bid.Guild)];

    public ESiegeWarfareProcessState Phase(uint castle) => Book.Castle(castle)?.Phase ?? e_None;

    /// <summary>Time at which the fight of the present war begins or has begun; 0 if there is none.</summary>
    public long Starts(uint castle) => Book.Castle(castle)?.WarFrom ?? 0;

    /// <summary>Time at which the bids close. A bid of a player's guild makes that earlier.</summary>
    private long Closes(Castle castle) => castle.BidsUntil != 0 ? castle.BidsUntil : When.Next + BidsLast;

    void IEvent.Begin() => LetNeighboursQuarrel(Free!);

    /// <summary>Called when the war for a castle is announced. Guilds gather, and can hire helpers.</summary>
    /// <param name="attackers">The attacking guilds.</param>
    /// <param name="start">Time at which the fight begins.</param>
    public void Begin(uint castle, IReadOnlyList<uint> attackers, long start)
    {
        Due = 0;
        if (Book.Castle(castle) is { } held)
        {
            held.Phase = e_WarStart;
            held.Fought = attackers;
            held.WarFrom = start;
        }
    }

    /// <summary>Ends the war for a castle and gives it to a guild. After a pause, new bids are possible.</summary>
    public void End(uint castle, uint keeper)
    {
        if (Book.Castle(castle) is not { } held)
        {
            return;
        }
        uint before = held.Keeper;
        keeper = Book.Known(keeper).Name.Length > 0 ? keeper : 0; // the guild may have been disbanded during the war
        HandOver(held, keeper);
        held.Bids.Clear();
        held.Phase = e_None;
        held.BidsFrom = ServerClock.Now + RestsFor;
        held.BidsUntil = 0;
        held.WarFrom = 0;
        After(RestsFor, () => held.Phase = e_Bid_Going);
        TellKeepers(before);
        TellKeepers(keeper);
    }

    public override void Tick(double seconds)
    {
        _now += seconds;
        foreach ((double at, Action act) in _plans.FindAll(plan => plan.At <= _now))
        {
            _plans.Remove((at, act));
            act();
        }
        foreach (Castle castle in World.Data == null ? [] : Book.Castles.Where(static castle => castle.WeeksPaid < castle.Weeks))
        {
            castle.WeeksPaid = castle.Weeks;
            Book.Find(castle.Keeper)?.Fund += castle.Bonus(castle.Weeks);
        }
    }

    /// <summary>Closes bids that were left open when the world was stopped before the war.</summary>
    public override void Greet(Hero hero)
    {
        foreach (Castle castle in Book.Castles
            .Where(static castle => castle.Phase == e_Bid_Going && castle.Bids.Count > 0 && castle.BidsUntil == 0))
        {
            castle.Bids.RemoveAll(static bid => bid.Gold == 0);
            CloseSoon(castle);
        }
        Book.Favour(hero);
        Wake(hero);
    }

    public override string Word => "castle";

    /// <summary>For tests: "close" ends bids and pauses, "take" gives the player's guild a castle, and "war" lets neighbours fight for one.</summary>
    public override void Happen(Hero hero, string[] words)
    {
        uint map = words.Length > 1 ? (uint)WorldText.Number(words[1]) : Book.Castles[0].Map;
        switch (words.FirstOrDefault())
        {
            case "close":
                _now = _plans.Select(static plan => plan.At).Append(_now).Max();
                Tick(0);
                break;
            case "take" when hero.Guild is { } guild:
                End(map, guild.Uid);
                break;
            case "war" when Book.Castle(map) is { } castle:
                LetNeighboursQuarrel(castle);
                break;
        }
    }

    /// <summary>The guild's bids, which all members see.</summary>
    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        yield return (string.Join(' ', Book.Castles.Select(castle => Mine(guild.Uid, castle))), TellCastles);
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_LIST_REQ)]
    private void TellCastles(Hero hero)
    {
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_LIST_ACK(0, Book.Castles.ConvertAll(castle => Record(hero, castle))));
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_BID_REQ)]
    private void Bid(Hero hero, uint unused, uint unused2, uint map, long gold)
    {
        Castle? castle = Book.Castle(map);
        Protocol.ErrorCode result = MayBid(hero, castle, gold);
        if (result == ERR_SUCCESS)
        {
            Guild guild = hero.Guild!;
            guild.Fund -= gold - Mine(guild.Uid, castle!);
            castle!.Bids.RemoveAll(bid => bid.Guild == guild.Uid);
            castle.Bids.Add(new CastleBid { Guild = guild.Uid, Gold = gold });
            if (castle.BidsUntil == 0)
            {
                LetRivalsBid(castle, gold);
                CloseSoon(castle);
            }
        }
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_BID_ACK(0, 0, (int)map, gold, hero.Guild?.Fund ?? 0, result));
    }

    private Protocol.ErrorCode MayBid(Hero hero, Castle? castle, long gold)
    {
        if (castle is not { Phase: e_Bid_Going } || !World.Data!.Wars.Castles[castle.Map].Siege_Open)
        {
            return ERR_NO_BID_TIME;
        }
        if (hero.Guild is not { } guild || !May(hero, Rules.Domain_Declare))
        {
            return ERR_NO_PERMISSION;
        }
        long mine = Mine(guild.Uid, castle);
        long[] others = [.. castle.Ranked.Where(bid => bid.Guild != guild.Uid).Select(static bid => bid.Gold)];
        return !Book.IsPaid(guild) ? ERR_GUILD_UNPAID_UPKEEPGOLD
            : guild.Level < War.Siege_Min_Guild_Lv ? ERR_NO_GUILD_LEVEL
            : Contribution(guild) < ContributionNeeded ? ERR_SIEGE_NO_INRATE
            : Book.Castles.Exists(other => other.Keeper == guild.Uid || (other != castle && Mine(guild.Uid, other) > 0)) ? ERR_NO_DUPL_BID
            : gold <= mine || gold < World.Data.Wars.Castles[castle.Map].Siege_MinBid ? ERR_NO_MIN_BID_GOLD
            : gold > War.Siege_BidMoneyMax ? ERR_DOMIAN_INVALID_BID
            : others.Contains(gold) ? ERR_SIEGEWAR_BID_SAME_GOLD
            : others.Length >= Castle.Places && gold < others[Castle.Places - 1] ? ERR_SIEGEWAR_BID_MORE_3RD_GOLD
            : guild.Fund + mine < gold ? ERR_NO_GOLD
            : ERR_SUCCESS;
    }

    private static long Mine(uint guild, Castle castle) => castle.Bids.Find(bid => bid.Guild == guild)?.Gold ?? 0;
    private static long Contribution(Guild guild) => guild.Members.Sum(static member => (long)member.ThisWeek.Now);

    /// <summary>Lets guilds of neighbours bid, always less than guilds of players.</summary>
    private void LetRivalsBid(Castle castle, long usual)
    {
        Entrant[] rivals = [.. BidThemselves
            .Where(guild =>
                guild.Uid != castle.Keeper
                    && guild.Level >= War.Siege_Min_Guild_Lv
                    && Book.Castles.TrueForAll(other => other.Keeper != guild.Uid))
            .Take(Rivals)];
        for (int place = 1; place <= rivals.Length; place++)
        {
            (uint rival, int tenths) = (rivals[place - 1].Uid, 10 - place);
            After(FirstRivalAfter + place, () =>
            {
                long least = castle.Bids
                    .Where(bid => !Array.Exists(rivals, other => other.Uid == bid.Guild))
                    .Select(static bid => bid.Gold)
                    .DefaultIfEmpty(usual)
                    .Min();
                long bid = least * tenths / 10;
                if (bid >= World.Data!.Wars.Castles[castle.Map].Siege_MinBid)
                {
                    castle.Bids.Add(new CastleBid { Guild = rival, Gold = bid });
                }
            });
        }
    }

    private void LetNeighboursQuarrel(Castle castle)
    {
        if (castle.Phase == e_Bid_Going)
        {
            LetRivalsBid(castle, UsualBid);
            CloseSoon(castle);
        }
    }

    private void CloseSoon(Castle castle)
    {
        bool rivals = World.Get<Field>().Heroes
            .Where(hero => May(hero, Rules.Domain_Declare))
            .Select(static hero => hero.Guild!.Uid)
            .Distinct()
            .Count() > 1;
        int lasts = rivals ? BidsLastAmongPlayers : BidsLast;
        (castle.BidsFrom, castle.BidsUntil) = (ServerClock.Now, ServerClock.Now + lasts);
        After(lasts, () => Close(castle));
    }

    /// <summary>Closes the bids. Guilds without a place get their gold back.</summary>
    private void Close(Castle castle)
    {
        if (castle.Bids.Count == 0) // the bidding guild may have been disbanded
        {
            castle.BidsUntil = 0;
            return;
        }
        castle.Phase = e_Bid_End;
        CastleBid[] ranked = [.. castle.Ranked];
        int places = HasGround(castle) ? Castle.Places : 1;
        for (int place = 0; place < ranked.Length; place++)
        {
            ranked[place].Won = place < places;
            if (!ranked[place].Won && Book.Find(ranked[place].Guild) is { } outbid)
            {
                outbid.Fund += ranked[place].Gold;
                ranked[place].Gold = 0;
            }
        }
        if (HasGround(castle))
        {
            Due = castle.Map;
        }
        else
        {
            End(castle.Map, ranked.Length > 0 ? ranked[0].Guild : castle.Keeper);
        }
    }

    private bool HasGround(Castle castle) => World.Get<Field>().Zone(castle.Map) != null;

    private void After(double seconds, Action act) => _plans.Add((_now + seconds, act));

    /// <summary>Tells the members of a guild that it has won or lost a castle.</summary>
    private void TellKeepers(uint guild)
    {
        if (Book.Find(guild) is not { } keepers)
        {
            return;
        }
        Book.TellLord(keepers.Master?.Uid ?? 0);
        foreach (Hero hero in Book.Heroes(keepers).ToArray())
        {
            TellMembership(hero); // clients then ask for the guild's data
            Book.Favour(hero);
        }
    }

    /// <summary>The data of a castle. It contains the number of bids, but only the own one.</summary>
    private SiegeWarfareInfo Record(Hero hero, Castle castle)
    {
        (string name, short mark, int level, string master) = Book.Known(castle.Keeper);
        CastleBid? mine = hero.Guild is { } guild ? castle.Bids.Find(bid => bid.Guild == guild.Uid) : null;
        long closes = Closes(castle);
        (int Day, int Time) bids = OnTheClock(castle.BidsFrom);
        (int Day, int Time) end = OnTheClock(closes);
        (int Day, int Time) war = OnTheClock(castle.WarFrom != 0 ? castle.WarFrom : closes + Siege.SecondsToGather);
        var record = new SiegeWarfareInfo
        {
            m_nMapID = (int)castle.Map, m_nState = castle.Phase == e_Bid_Going ? 1 : 0,
            m_eSiegeWarfareProcessState = castle.Phase, m_nTaxRate = castle.Tax,
            m_nGuildUID = (int)castle.Keeper, m_nGuildLevel = level, m_shGuildMark = mark, m_strGuildName = name,
            m_strGuildOwnerName = master, m_nThisWeekWinContinue = castle.Weeks,
            m_nBidStartDay = bids.Day, m_nBidStartTime = bids.Time, m_nBidEndDay = end.Day,
            m_nBidEndTime = end.Time, m_nStartDay = war.Day, m_nStartTime = war.Time,
            m_lBidStartTime = castle is { BidsUntil: 0, Phase: e_Bid_Going } ? closes - HoursBetween * 3600 : castle.BidsFrom,
            m_lBidEndTime = closes,
            m_nMyGuildBidGrade = mine == null ? 0 : castle.Ranked.ToList().IndexOf(mine) + 1,
            m_lMyGuildGold = May(hero, Rules.Domain_Declare) ? hero.Guild!.Fund : 0, m_lMyGuildBidGold = mine?.Gold ?? 0,
            m_eMyGuildBidState = hero.Guild != null && hero.Guild.Uid == castle.Keeper ? EMyGuildBidState.e_State_Owner
                : mine == null ? EMyGuildBidState.e_State_No_Bid
                : castle.Phase == e_Bid_Going ? EMyGuildBidState.e_State_Process
                : mine.Won ? EMyGuildBidState.e_State_In3rd : EMyGuildBidState.e_State_Fail,
            m_lLastWeekDomainTaxCashInCome = castle.DaysLastWeek * PaidDiamonds(castle),
            m_lLastWeekDomainTaxGoldInCome = castle.DaysLastWeek * PaidGold(castle),
            m_lLastWeekCashInCome = castle.DaysLastWeek * castle.DiamondsADay,
            m_lLastWeekGoldInCome = castle.DaysLastWeek * castle.GoldADay,
            m_lLastWeekWinContinueGuildGoldBonus = castle.Bonus(castle.Weeks - 1),
            m_lThisWeekWinContinueGuildGoldBonus = castle.Bonus(castle.Weeks),
            m_nCurrentBidGuildCnt = castle.Bids.Count, m_lNeedGuildContributePointThisWeek = ContributionNeeded,
            m_lMyGuildContributePointThisWeek = hero.Guild == null ? 0 : Contribution(hero.Guild),
        };
        if (mine is { Gold: > 0 }) // guilds without a place may bid elsewhere
        {
            record.m_listBidCountInfo.Add(new SBidCountInfo
            {
                m_nBidGuildUID = (int)mine.Guild,
                m_strGuildName = hero.Guild!.Name,
                m_lBidGold = mine.Gold,
            });
        }
        return record;
    }

    /// <summary>Weekday (1 for Sunday) and time, in the form that clients read.</summary>
    private static (int Day, int Time) OnTheClock(long time) =>
        GameTimer.ServerTimeToDateTime(time) is var at ? ((int)at.DayOfWeek + 1, at.Hour * 100 + at.Minute) : default;
}
