/*
 * Handles bounties that a player puts on the opponent of a recorded fight, from payment to
 * collection. A bounty lives in the list of the character who paid for it and starts as Open.
 * Settle moves it to Caught or Lapsed once enough time has passed, so Set, List, Sum, ListMine and
 * PayBack call it first. Catch takes the other way: it closes the open bounties on a beaten player
 * and books their sum as one Earned entry for the winner. The diamonds wait in the list until
 * PayBack puts them into the purse.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Bounties on players and neighbours. Neighbours in the world are soon caught by others; for absent ones the time runs out. A
/// player who beats a wanted player gets the diamonds.
/// </summary>
internal sealed partial class BountyRequests(World world) : Requests(world)
{
    private const int EachPage = 5;
    private const int CaughtAfter = 60;
    /// <summary>
    /// A soft limit: Settle drops paid entries above it, but an entry with diamonds still to
    /// collect stays even if the list is longer.
    /// </summary>
    private const int Kept = 30;
    private const int ToCollect = 11;
    private const int ByDiamonds = 1, Mine = 2;

    private CGameTable.CWanted Rules => World.Data!.Wanted;

    /// <summary>
    /// Earned entries are left out because the player didn't pay for them. They would otherwise use
    /// up the daily allowance that Set checks.
    /// </summary>
    public static int Today(Hero hero) =>
        hero.Character.Bounties.Count(static bounty => bounty.State != BountyState.Earned && Purchases.DayOf(bounty.At) == Purchases.Today);

    /// <summary>Tells the player about bounties that ended while they were away, and about diamonds to collect.</summary>
    public override void Greet(Hero hero)
    {
        // TellCaught settles the list, so the count below already includes bounties that have just
        // ended. That count also covers lapsed ones, which TellCaught doesn't report.
        TellCaught(hero);
        Remind(hero, ToCollect, hero.Character.Bounties.Count(static bounty => bounty.State != BountyState.Open && !bounty.PaidBack));
    }

    public override void Wake(Hero hero) => Greet(hero);

    /// <summary>Grade of the bounty on a player, from 1 to 3; 0 for none.</summary>
    public byte GradeOf(uint player) =>
        OpenOn(player) is { Length: > 0 } open ? Rules.GradeOf(open.Sum(static bounty => bounty.Diamonds)) : (byte)0;

    /// <summary>Ends the bounties on a player who was beaten by another player. Neighbours can't earn them.</summary>
    public void Catch(Hero by, Hero wanted)
    {
        Bounty[] caught = OpenOn(wanted.Id);
        if (caught.Length == 0)
        {
            return;
        }
        // Looks for the players in the field whose own lists hold one of the caught bounties. The
        // winner is left out because TellCaught informs them below.
        Hero[] hirers = [.. World.Get<Field>().Heroes.Where(hero => hero != by && hero.Character.Bounties.Exists(caught.Contains))];
        // PaidBack is set at once because the diamonds go to the winner; otherwise Owed would pay
        // them to the hirers too. Bounties of 100 and 250 become two closed entries and one Earned
        // entry of 350.
        Array.ForEach(caught, static bounty => (bounty.State, bounty.PaidBack) = (BountyState.Caught, true));
        by.Character.Bounties.Add(new Bounty
        {
            On = wanted.Id,
            Diamonds = caught.Sum(static bounty => bounty.Diamonds),
            At = ServerClock.Now,
            State = BountyState.Earned,
        });
        // Has to follow the change of states: OpenOn then finds nothing more, and the grade sent
        // is 0.
        TellGrade(wanted);
        TellCaught(by);
        Array.ForEach(hirers, static hirer => hirer.Send(Answers.SC_PLAYER_WANTED_DEAD_ACK()));
    }

    /// <summary>Tells a player the grade of the bounty on them. Others don't need it.</summary>
    private void TellGrade(Hero wanted)
    {
        wanted.Send(Answers.SC_ZONE_PLAYER_WANTED_GRADE_CHANGE_ACK(wanted.Id, GradeOf(wanted.Id)));
    }

    [Request(Protocol.CS_PLAYER_PK_WANTED_REQ)]
    private void Set(Hero hero, int unused, long key, int diamonds)
    {
        (Fight State, FightRow Row)? fight = World.Get<RecordRequests>().Answerable(hero, key);
        // Settling first closes bounties that have run out, so they don't count against ListMax
        // below.
        List<Bounty> bounties = Settle(hero);
        // The first check that fails decides the answer. Pay stands last, so the diamonds are
        // taken once the other checks have passed, and success also proves that the fight isn't
        // null.
        Protocol.ErrorCode result = diamonds < Rules.PrizeMoneyMin || diamonds > Rules.PrizeMoneyMax ? ERR_WRONG_PARAMETER
            : fight == null ? ERR_TIME_EXPIRED
            : bounties.Exists(bounty => bounty.Fight == key) ? ERR_ALREADY_REGISTERED
            : Today(hero) >= Rules.DayAddMax ? ERR_OVER_COUNT_OF_REVENGE_REQ_TODAY
            : bounties.Count(static bounty => bounty.State == BountyState.Open) >= Rules.ListMax ? ERR_OVER_COUNT_OF_PROGRESSING_REVENGE_REQ
            : hero.Pay(EPropertType.DIA, diamonds);
        if (result == ERR_SUCCESS)
        {
            bounties.Add(new Bounty { On = fight!.Value.Row.Other, Fight = key, Diamonds = diamonds, At = ServerClock.Now });
            // One more than CaughtAfter, so that Settle finds the time reached when this runs. It
            // matters for neighbours in the world; a bounty on someone else ends by
            // Rules.WantedTime.
            hero.Zone.After(CaughtAfter + 1, () => TellCaught(hero));
            if (World.Guilds.Hero(fight.Value.Row.Other) is { } wanted)
            {
                TellGrade(wanted);
            }
        }
        hero.Send(Answers.SC_PLAYER_PK_WANTED_ACK(new CNetData.CPkWantedRegisterInfo
        {
            nPlayerUID = (int)hero.Id,
            lPKLogKey = key,
            nWantedCash = diamonds,
            nRet = result,
        }));
    }

    [Request(Protocol.CS_PLAYER_WANTED_LIST_REQ)]
    private void List(Hero hero, uint unused, int order, int page)
    {
        Settle(hero);
        // Neighbours start with the diamonds of their row and player characters with 0, so a
        // character appears only while someone has an open bounty on them.
        CNetData.CPkWantedInfo[] wanted = [.. World.Data!.Neighbours
            .Select(row => Wanted(hero, row.Uid, row.Name, row.Class, row.Level, row.Wanted))
            .Concat(World.Accounts.Accounts
                .SelectMany(static account => account.Characters)
                .Select(character => Wanted(hero, character.Uid, character.Name, character.Class, character.Level, 0)))
            .Where(row => row.nWantedCash > 0 && (order != Mine || row.nIsMyWnated > 0))];
        // Without ByDiamonds, the wanted whose time ends last come first. This also holds for
        // Mine, which has already narrowed the rows above.
        wanted = [.. wanted.OrderByDescending(row => order == ByDiamonds ? row.nWantedCash : row.lWantedEndTime)];
        // Rounds up and gives at least one page, so that the clamp below has a valid range. 11
        // rows make (11 + 4) / 5 = 3 pages, and a request for page 7 shows page 2, the last one
        // counted from 0.
        int pages = Math.Max(1, (wanted.Length + EachPage - 1) / EachPage);
        page = Math.Clamp(page, 0, pages - 1);
        CNetData.CPkWantedInfo[] shown = [.. wanted.Skip(page * EachPage).Take(EachPage)];
        hero.Send(Answers.SC_PLAYER_WANTED_LIST_ACK(0, 0, page, pages, [.. shown]));
    }

    [Request(Protocol.CS_PLAYER_WANTED_LIST_MYWANTED_REQ)]
    private void CountMine(Hero hero, uint unused, int on)
    {
        hero.Send(Answers.SC_PLAYER_WANTED_LIST_MYWANTED_ACK(0, on,
            hero.Character.Bounties.Count(bounty => bounty.On == (uint)on && bounty.State == BountyState.Open)));
    }

    [Request(Protocol.CS_PLAYER_WANTED_MY_INFO_REQ)]
    private void Sum(Hero hero)
    {
        List<Bounty> all = Settle(hero);
        hero.Send(Answers.SC_PLAYER_WANTED_MY_INFO_ACK(new CNetData.CMyPkWantedData
        {
            nPlayerUID = (int)hero.Id,
            nMyMaxCnt = Rules.ListMax,
            nMyInCnt = Count(BountyState.Open),
            nMyTodayMaxCnt = Rules.DayAddMax,
            nMyTodayCnt = Today(hero),
            nMyCancelCnt = Count(BountyState.Lapsed),
            nMyCancelWantedCash = Owed(hero, lapsed: true).Sum(static bounty => bounty.Diamonds),
            nTotalWantedCnt = all.Count,
            nMyComplCnt = Count(BountyState.Caught) + Count(BountyState.Earned),
            nMyComplWantedCash = Owed(hero, lapsed: false).Sum(static bounty => bounty.Diamonds),
        }));

        int Count(BountyState state) => all.Count(bounty => bounty.State == state);
    }

    [Request(Protocol.CS_PLAYER_WANTED_MYLIST_REQ)]
    private void ListMine(Hero hero)
    {
        // New bounties are added at the end, so this shows the newest first. AsEnumerable picks
        // the Reverse that returns a new sequence; the one of List would turn the stored order
        // around, on which Settle relies.
        Bounty[] mine = [.. Settle(hero).AsEnumerable().Reverse()];
        hero.Send(Answers.SC_PLAYER_WANTED_MYLIST_ACK(0, 0, 0, [.. mine.Select(bounty => new CNetData.CPhenomenonMyCommissionData
        {
            nPlayerUID = (int)bounty.On, strName = World.Get<Acquaintances>().Find(bounty.On)?.Name ?? "",
            nWantedCash = bounty.Diamonds, lWantedStartTime = bounty.At, nState = (int)bounty.State,
        })]));
    }

    [Request(Protocol.CS_PLAYER_WANTED_CASHBACK_REQ)]
    private void PayCaught(Hero hero) => PayBack(hero, lapsed: false, Answers.SC_PLAYER_WANTED_CASHBACK_ACK);

    [Request(Protocol.CS_PLAYER_WANTED_CASHBACK_CANCEL_REQ)]
    private void PayLapsed(Hero hero) => PayBack(hero, lapsed: true, Answers.SC_PLAYER_WANTED_CASHBACK_CANCEL_ACK);

    /// <summary>
    /// The middle condition reads as (State == Lapsed) == lapsed. True selects lapsed bounties,
    /// false selects Caught and Earned ones, so the two cashback requests never pay the same entry.
    /// </summary>
    private static List<Bounty> Owed(Hero hero, bool lapsed) =>
        hero.Character.Bounties.FindAll(bounty =>
            bounty.State != BountyState.Open && bounty.State == BountyState.Lapsed == lapsed && !bounty.PaidBack);

    private void PayBack(Hero hero, bool lapsed, Func<int, int, CNetMsg> say)
    {
        Settle(hero);
        List<Bounty> owed = Owed(hero, lapsed);
        int diamonds = owed.Sum(static bounty => bounty.Diamonds);
        // Marking the entries keeps a second request from paying them again and lets Settle remove
        // them. With nothing owed, the answer reports 0 diamonds.
        owed.ForEach(static bounty => bounty.PaidBack = true);
        hero.Purse.Add(EPropertType.DIA, diamonds);
        hero.Send(say(0, diamonds));
    }

    private void TellCaught(Hero hero)
    {
        Settle(hero);
        if (Owed(hero, lapsed: false).Count > 0)
        {
            hero.Send(Answers.SC_PLAYER_WANTED_HAVE_CASHBACK_ACK(0));
            hero.Send(Answers.SC_PLAYER_WANTED_DEAD_ACK());
        }
    }

    /// <summary>Updates the player's bounties. The oldest are removed once their diamonds are paid back.</summary>
    private List<Bounty> Settle(Hero hero)
    {
        List<Bounty> all = hero.Character.Bounties;
        foreach (Bounty bounty in all.Where(static bounty => bounty.State == BountyState.Open))
        {
            long open = ServerClock.Now - bounty.At;
            bool about = World.Data!.Neighbour(bounty.On) is { Map: not 0 };
            // Caught is tested first, so it wins if both times have passed. A bounty on a
            // neighbour whose Map isn't 0 is Open at 59 and Caught at 60; one on a neighbour with
            // Map 0 can only lapse.
            bounty.State =
                about && open >= CaughtAfter ? BountyState.Caught
                : open >= Rules.WantedTime ? BountyState.Lapsed
                : BountyState.Open;
        }
        // Find returns the first paid entry, which is the oldest because entries are added at the
        // end. The loop also stops when no paid entry is left.
        while (all.Count > Kept && all.Find(static bounty => bounty.PaidBack) is { } old)
        {
            all.Remove(old);
        }
        return all;
    }

    /// <summary>Data of a wanted player. Bounties by neighbours start again whenever they run out.</summary>
    private CNetData.CPkWantedInfo Wanted(Hero hero, uint uid, string name, byte playerClass, int level, int byOthers)
    {
        Bounty[] set = OpenOn(uid);
        // Gives the start of the current period without storing it; the level shifts it, so
        // neighbours of different levels don't all run out together. With a WantedTime of 86400,
        // level 10 and a clock of 100000, the remainder of 106000 is 19600, so the period began at
        // 80400 and ends at 166800.
        long begunByNeighbours = ServerClock.Now - (ServerClock.Now + level * 600) % Rules.WantedTime;
        // The computed start counts only if no player has an open bounty here; otherwise the
        // latest of those sets the end time.
        long begun = set.Select(static bounty => bounty.At).DefaultIfEmpty(begunByNeighbours).Max();
        return new CNetData.CPkWantedInfo
        {
            nWantedPlayerUID = (int)uid,
            nWantedPlayerClass = playerClass,
            strName = name,
            nWantedCash = byOthers + set.Sum(static bounty => bounty.Diamonds),
            lWantedEndTime = begun + Rules.WantedTime,
            nIsMyWnated = set.Count(hero.Character.Bounties.Contains),
        };
    }

    /// <summary>
    /// Searches the characters of all accounts, so bounties of absent players count too. The time
    /// is checked as well as the state, because a bounty that has run out stays Open until its
    /// owner's list is settled.
    /// </summary>
    private Bounty[] OpenOn(uint uid) =>
        [.. World.Accounts.Accounts.SelectMany(static account => account.Characters).SelectMany(static character => character.Bounties)
            .Where(bounty => bounty.On == uid && bounty.State == BountyState.Open && ServerClock.Now - bounty.At < Rules.WantedTime)];
}
