using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Diamonds set on people. Those who are about are soon caught; those who keep away wait until the time is over.</summary>
internal sealed class BountyRequests(World world) : Requests(world)
{
    private const int EachPage = 5;
    private const int CaughtAfter = 60;
    private const int Kept = 30;
    private const int ByDiamonds = 1, Mine = 2;

    private CGameTable.CWanted Rules => World.Data!.Wanted;

    public static int Today(Hero hero) => hero.Character.Bounties.Count(static bounty => GameTimer.ServerTimeToDateTime(bounty.At).Date == GameTimer.ServerTimeToDateTime(ServerClock.Now).Date);

    /// <summary>Whoever was away as somebody was caught has diamonds to collect.</summary>
    public override void Greet(Hero hero) => TellCaught(hero);

    /// <summary>Players are caught by players alone.</summary>
    public override void Fell(Fighter by, Fighter target)
    {
        if (by is Hero && target is Hero && by != target && OpenOn(target.Id) is { Length: > 0 } caught)
        {
            Array.ForEach(caught, static bounty => bounty.State = BountyState.Caught);
            World.Get<Field>().Heroes.Where(hero => hero.Character.Bounties.Exists(caught.Contains)).ToList().ForEach(TellCaught);
        }
    }

    [Request(Protocol.CS_PLAYER_PK_WANTED_REQ)]
    private void Set(Hero hero, CNetMsg msg)
    {
        (_, long key, int diamonds) = (msg.GetInt(), msg.GetLong(), msg.GetInt());
        (Fight State, FightRow Row)? fight = World.Get<RecordRequests>().Answerable(hero, key);
        List<Bounty> bounties = Settle(hero);
        Protocol.ErrorCode result = !msg.IsWhole() || fight == null || diamonds < Rules.PrizeMoneyMin || diamonds > Rules.PrizeMoneyMax || bounties.Exists(bounty => bounty.Fight == key)
            || Today(hero) >= Rules.DayAddMax || bounties.Count(static bounty => bounty.State == BountyState.Open) >= Rules.ListMax ? ERR_WRONG_PARAMETER
            : hero.Purse[EPropertType.DIA] < diamonds ? ERR_NO_CASH : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            bounties.Add(new Bounty { On = fight!.Value.Row.Other, Fight = key, Diamonds = diamonds, At = ServerClock.Now });
            RecordRequests.Pay(hero, EPropertType.DIA, diamonds, ExpMoneyAddType.ET_PK_WANTED);
            hero.Zone.After(CaughtAfter + 1, () => TellCaught(hero));
        }
        var answer = new CNetMsg(Protocol.SC_PLAYER_PK_WANTED_ACK);
        new CNetData.CPkWantedRegisterInfo { nPlayerUID = (int)hero.Id, lPKLogKey = key, nWantedCash = diamonds, nRet = (int)result }.Add(answer);
        hero.Send(answer);
    }

    [Request(Protocol.CS_PLAYER_WANTED_LIST_REQ)]
    private void List(Hero hero, CNetMsg msg)
    {
        (_, int order, int page) = (msg.GetUint(), msg.GetInt(), msg.GetInt());
        Settle(hero);
        CNetData.CPkWantedInfo[] wanted = [.. World.Data!.Neighbours.Select(row => Wanted(hero, row.Uid, row.Name, row.Class, row.Level, row.Wanted))
            .Concat(World.Accounts.Accounts.SelectMany(static account => account.Characters).Select(character => Wanted(hero, character.Uid, character.Name, character.Class, character.Level, 0)))
            .Where(row => row.nWantedCash > 0 && (order != Mine || row.nIsMyWnated > 0))];
        wanted = [.. wanted.OrderByDescending(row => order == ByDiamonds ? row.nWantedCash : row.lWantedEndTime)];
        int pages = Math.Max(1, (wanted.Length + EachPage - 1) / EachPage);
        page = Math.Clamp(page, 0, pages - 1);
        CNetData.CPkWantedInfo[] shown = [.. wanted.Skip(page * EachPage).Take(EachPage)];
        CNetMsg answer = Message(Protocol.SC_PLAYER_WANTED_LIST_ACK, 0, 0, page, pages, shown.Length);
        Array.ForEach(shown, row => row.Add(answer));
        hero.Send(answer);
    }

    [Request(Protocol.CS_PLAYER_WANTED_LIST_MYWANTED_REQ)]
    private void CountMine(Hero hero, CNetMsg msg)
    {
        (_, int on) = (msg.GetUint(), msg.GetInt());
        Answer(hero, Protocol.SC_PLAYER_WANTED_LIST_MYWANTED_ACK, 0, on, hero.Character.Bounties.Count(bounty => bounty.On == (uint)on && bounty.State == BountyState.Open));
    }

    [Request(Protocol.CS_PLAYER_WANTED_MY_INFO_REQ)]
    private void Sum(Hero hero, CNetMsg msg)
    {
        List<Bounty> all = Settle(hero);
        var answer = new CNetMsg(Protocol.SC_PLAYER_WANTED_MY_INFO_ACK);
        new CNetData.CMyPkWantedData
        {
            nPlayerUID = (int)hero.Id,
            nMyMaxCnt = Rules.ListMax,
            nMyInCnt = Count(BountyState.Open),
            nMyTodayMaxCnt = Rules.DayAddMax,
            nMyTodayCnt = Today(hero),
            nMyCancelCnt = Count(BountyState.Lapsed),
            nMyCancelWantedCash = Owed(hero, BountyState.Lapsed).Sum(static bounty => bounty.Diamonds),
            nTotalWantedCnt = all.Count,
            nMyComplCnt = Count(BountyState.Caught),
            nMyComplWantedCash = Owed(hero, BountyState.Caught).Sum(static bounty => bounty.Diamonds),
        }.Add(answer);
        hero.Send(answer);

        int Count(BountyState state) => all.Count(bounty => bounty.State == state);
    }

    [Request(Protocol.CS_PLAYER_WANTED_MYLIST_REQ)]
    private void ListMine(Hero hero, CNetMsg msg)
    {
        Bounty[] mine = [.. Settle(hero).AsEnumerable().Reverse()];
        CNetMsg answer = Message(Protocol.SC_PLAYER_WANTED_MYLIST_ACK, 0, 0, 0, mine.Length);
        foreach (Bounty bounty in mine)
        {
            new CNetData.CPhenomenonMyCommissionData { nPlayerUID = (int)bounty.On, strName = World.Get<Acquaintances>().Find(bounty.On)?.Name ?? "", nWantedCash = bounty.Diamonds, lWantedStartTime = bounty.At, nState = (int)bounty.State }.Add(answer);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_PLAYER_WANTED_CASHBACK_REQ)]
    private void PayCaught(Hero hero, CNetMsg msg) => PayBack(hero, BountyState.Caught, Protocol.SC_PLAYER_WANTED_CASHBACK_ACK, ExpMoneyAddType.ET_WANTED_CASHBACK);

    [Request(Protocol.CS_PLAYER_WANTED_CASHBACK_CANCEL_REQ)]
    private void PayLapsed(Hero hero, CNetMsg msg) => PayBack(hero, BountyState.Lapsed, Protocol.SC_PLAYER_WANTED_CASHBACK_CANCEL_ACK, ExpMoneyAddType.ET_WANTED_CASHBACK_CANCEL);

    private static List<Bounty> Owed(Hero hero, BountyState state) => hero.Character.Bounties.FindAll(bounty => bounty.State == state && !bounty.PaidBack);

    private void PayBack(Hero hero, BountyState state, int id, ExpMoneyAddType reason)
    {
        Settle(hero);
        List<Bounty> owed = Owed(hero, state);
        int diamonds = owed.Sum(static bounty => bounty.Diamonds);
        owed.ForEach(static bounty => bounty.PaidBack = true);
        RecordRequests.Pay(hero, EPropertType.DIA, -diamonds, reason);
        Answer(hero, id, 0, diamonds);
    }

    private void TellCaught(Hero hero)
    {
        Settle(hero);
        if (Owed(hero, BountyState.Caught).Count > 0)
        {
            Answer(hero, Protocol.SC_PLAYER_WANTED_HAVE_CASHBACK_ACK, 0);
            Answer(hero, Protocol.SC_PLAYER_WANTED_DEAD_ACK);
        }
    }

    /// <summary>What has become of them by now. The oldest are forgotten once they are paid back.</summary>
    private List<Bounty> Settle(Hero hero)
    {
        List<Bounty> all = hero.Character.Bounties;
        foreach (Bounty bounty in all.Where(static bounty => bounty.State == BountyState.Open))
        {
            long open = ServerClock.Now - bounty.At;
            bool about = World.Data!.Neighbour(bounty.On) is { Map: not 0 };
            bounty.State = about && open >= CaughtAfter ? BountyState.Caught : open >= Rules.WantedTime ? BountyState.Lapsed : BountyState.Open;
        }
        while (all.Count > Kept && all.Find(static bounty => bounty.PaidBack) is { } old)
        {
            all.Remove(old);
        }
        return all;
    }

    /// <summary>What others have set on them is set anew whenever it runs out.</summary>
    private CNetData.CPkWantedInfo Wanted(Hero hero, uint uid, string name, byte playerClass, int level, int byOthers)
    {
        Bounty[] set = OpenOn(uid);
        return new CNetData.CPkWantedInfo
        {
            nWantedPlayerUID = (int)uid,
            nWantedPlayerClass = playerClass,
            strName = name,
            nWantedCash = byOthers + set.Sum(static bounty => bounty.Diamonds),
            lWantedEndTime = set.Select(static bounty => bounty.At).DefaultIfEmpty(ServerClock.Now - (ServerClock.Now + level * 600) % Rules.WantedTime).Max() + Rules.WantedTime,
            nIsMyWnated = set.Count(hero.Character.Bounties.Contains),
        };
    }

    private Bounty[] OpenOn(uint uid) =>
        [.. World.Accounts.Accounts.SelectMany(static account => account.Characters).SelectMany(static character => character.Bounties).Where(bounty => bounty.On == uid && bounty.State == BountyState.Open)];
}
