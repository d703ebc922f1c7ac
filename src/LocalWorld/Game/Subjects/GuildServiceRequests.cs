/*
 * Runs what a guild offers day by day: attendance, donations, lamps, the rented hall and the
 * weekly upkeep. Attendance depends on BeginDay, which moves the guild's counters to the current
 * day when somebody first needs them; it has to run before Today, Present or PresentYesterday is
 * used. Purchases follow one pattern: all conditions first, then the payment, and changes to the
 * guild only on success. Upkeep is paid on request or from Tick, and both ways end in CountUpkeep,
 * which marks the week as paid and hands out gifts.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Daily services of a guild and its members: attendance, gifts, lamps, the hall and the upkeep.</summary>
internal sealed partial class GuildServiceRequests(World world) : GuildSubject(world)
{
    private const int Weekly = (int)ENpcShopResetType.NSRT_WEEKLY, Daily = (int)ENpcShopResetType.NSRT_DAILY;
    private const int MostBuyers = 3, WithThing = 1;

    public override void Greet(Hero hero)
    {
        const int Attendance = 6;
        if (hero.Guild is { } guild && !IsNew(hero))
        {
            // Without this, Today could still be an earlier day, and a reward claimed then would
            // look like one claimed today.
            BeginDay(guild);
            // Reminds only if the reward is unclaimed and yesterday's attendance earned one.
            Remind(hero, Attendance, Me(hero, guild).Rewarded != guild.Today && ForAttendance(guild).Index != 0 ? 1 : 0);
        }
    }

    public override void Wake(Hero hero)
    {
        Greet(hero);
        if (hero.Guild != null)
        {
            TellRecord(hero);
        }
    }

    /// <summary>Counts a member's attendance, once a day. Neighbours always attend.</summary>
    [Request(Protocol.CS_GUILD_TODAY_ATTEND_REQ)]
    private void Attend(Hero hero)
    {
        Protocol.ErrorCode result = hero.Guild == null ? ERR_NO_GUILD_MEMBER : IsNew(hero) ? ERR_GUILD_JOIN24HOUR : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            Guild guild = hero.Guild!;
            GuildMember me = Me(hero, guild);
            BeginDay(guild);
            // Attended holds the number of the day, not a flag, so it needs no reset: a new Today
            // makes it differ.
            result = me.Attended == guild.Today ? ERR_GUILD_ATTEND_ALREADY : ERR_SUCCESS;
            if (result == ERR_SUCCESS)
            {
                (me.Attended, guild.Present) = (guild.Today, guild.Present + 1);
            }
        }
        hero.Send(Answers.SC_GUILD_TODAY_ATTEND_ACK(0, result, 0, 0));
    }

    [Request(Protocol.CS_GUILD_GROUP_ATTEND_REQ)]
    private void TakeAttendance(Hero hero)
    {
        Protocol.ErrorCode result = hero.Guild == null ? ERR_NO_GUILD_MEMBER : IsNew(hero) ? ERR_GUILD_JOIN24HOUR : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            Guild guild = hero.Guild!;
            GuildMember me = Me(hero, guild);
            BeginDay(guild);
            CGameTable.SGuildGroupAttendance reward = ForAttendance(guild);
            // Bag.Give comes last because it already hands over the item. If it fails, Rewarded
            // stays unchanged and the member can claim again later that day; the money is only
            // added after it succeeded.
            result = me.Rewarded == guild.Today ? ERR_GUILD_ALREADY_GROUP_ATTEND_TODAY
                : reward.Index == 0 ? ERR_GUILD_NO_ATTEND_YESTERDAY
                : reward.Reward_Item_Count > 0 ? hero.Bag.Give(new Goods((uint)reward.Reward_Item_ID, reward.Reward_Item_Count))
                : ERR_SUCCESS;
            if (result == ERR_SUCCESS)
            {
                me.Rewarded = guild.Today;
                hero.Purse.Add((EPropertType)reward.Reward_Money_type, reward.Reward_Money_value);
            }
        }
        hero.Send(Answers.SC_GUILD_GROUP_ATTEND_ACK(0, result, 0));
    }

    /// <summary>
    /// Both ends of a row's range are included. The count is yesterday's, so attending today only
    /// affects tomorrow's reward. Callers read an Index of 0 as no matching row.
    /// </summary>
    private CGameTable.SGuildGroupAttendance ForAttendance(Guild guild) =>
        Book.Tables.Visits.Find(row => row.Count_Min <= guild.PresentYesterday && guild.PresentYesterday <= row.Count_Max);

    [Request(Protocol.CS_GUILD_DONATION_REQ)]
    private void Donate(Hero hero, int grade)
    {
        // A negative or too large grade gives null, which is refused below.
        GuildGift? gift = Book.Tables.Gifts.ElementAtOrDefault(grade);
        // Pay comes last, as it charges the member. The item is handed over in its callback, so
        // the steps below deal only with coins, contribution and the guild's fund.
        Protocol.ErrorCode result = gift == null ? ERR_WRONG_PARAMETER
            : hero.Guild == null ? ERR_NO_GUILD_MEMBER
            : IsNew(hero) ? ERR_GUILD_JOIN24HOUR
            : Me(hero, hero.Guild).GiftsToday.Now >= Rules.Max_Donate_Count ? ERR_GUILD_MAX_DONATION_CNT
            : hero.Pay(gift.Currency, gift.Price, () =>
                gift.ItemCount > 0 ? hero.Bag.Give(new Goods((uint)gift.Item, gift.ItemCount)) : ERR_SUCCESS);
        // Stays 0 in the answer if the donation fails.
        int given = 0;
        if (result == ERR_SUCCESS)
        {
            GuildMember me = Me(hero, hero.Guild!);
            hero.Purse.Add(EPropertType.GUILD_COIN, gift!.Coins);
            // This counter is what the limit above reads through Now. It is added with the daily
            // reset, the two contribution counters below with the weekly one, while Contribution
            // itself keeps growing.
            me.GiftsToday.Add(1, Daily);
            me.Contribution += gift.Contribution;
            me.ThisWeek.Add(gift.Contribution, Weekly);
            me.GivenThisWeek.Add(gift.Contribution, Weekly);
            hero.Guild!.Fund += gift.Fund;
            Book.Grow(hero.Guild, gift.Exp);
            given = me.GiftsToday.Now;
        }
        hero.Send(Answers.SC_GUILD_DONATION_ACK(grade, 0, result, Purchases.Today, given));
    }

    /// <summary>Lights a lamp for the guild. If it is burning, the member gets the next turn.</summary>
    [Request(Protocol.CS_GUILD_PREMIUMBUFF_BUY_REQ)]
    private void LightLamp(Hero hero, uint unused, uint unused2, int grade, int payment, int time)
    {
        LampPrice? price = Book.Tables.LampTimes.ElementAtOrDefault(time);
        long now = ServerClock.Now;
        // The same grade also indexes Book.Tables.Lamps, so the guild's lamps must be kept in the
        // order of that table.
        GuildLamp? lamp = hero.Guild?.Lamps.ElementAtOrDefault(grade);
        Protocol.ErrorCode result = hero.Guild is not { } guild ? ERR_NO_GUILD_MEMBER
            : lamp == null || price == null ? ERR_WRONG_PARAMETER
            : !Book.IsPaid(guild) ? ERR_GUILD_UNPAID_UPKEEPGOLD
            : IsNew(hero) ? ERR_GUILD_JOIN24HOUR
            : guild.Level < Book.Tables.Lamps[grade].Level ? ERR_NO_GUILD_LEVEL
            : lamp.Waiting(now).Count >= MostBuyers ? ERR_NO_PREMIUMBUFF_SLOT
            : hero.Pay([payment == WithThing ? new Cost(price.Thing, 1) : new Cost(EPropertType.DIA, price.Diamonds)]);
        CNetData.CPremiumBuffData? lit = null;
        if (result == ERR_SUCCESS)
        {
            // Drops the buyers whose turn is over, so that only waiting ones count towards
            // MostBuyers and appear in the answer.
            lamp!.Buyers = lamp.Waiting(now);
            // A burning lamp is extended, a dark one starts now. At 1000, a turn of 600 seconds
            // ends at 1900 if the lamp burns until 1300, but at 1600 if it went out at 800.
            lamp.Until = Math.Max(now, lamp.Until) + price!.Seconds;
            lamp.Buyers.Add(new LampBuyer(hero.Id, hero.Character.Name, time, lamp.Until));
            lit = GuildRecords.Lamp(Book.Tables.Lamps[grade].Buff, lamp);
            // The lamp serves the whole guild, so the heroes in it are favoured right away, not
            // just the buyer.
            foreach (Hero member in Book.Heroes(hero.Guild!))
            {
                Book.Favour(member);
            }
        }
        hero.Send(lit == null
            ? Answers.SC_GUILD_PREMIUMBUFF_BUY_ACK(0, result)
            : Answers.SC_GUILD_PREMIUMBUFF_BUY_ACK(0, result, grade, lit));
    }

    /// <summary>Rents the hall, or extends the rent up to a limit.</summary>
    [Request(Protocol.CS_GUILD_AGIT_BUY_REQ)]
    private void RentHall(Hero hero, uint unused, uint unused2, int choice)
    {
        HallRent? rent = Book.Tables.Rents.ElementAtOrDefault(choice);
        // Rent is added to what is left of the current one. At 1000, with the hall rented until
        // 1500, another 600 seconds lead to 2100; a limit of 1000 seconds allows 2000 at most, so
        // that is refused. A missing guild or rent counts as 0 here and is rejected below.
        long until = Math.Max(ServerClock.Now, hero.Guild?.HallUntil ?? 0) + (rent?.Seconds ?? 0);
        Protocol.ErrorCode result = !May(hero, Rules.Agit_Rent) ? ERR_NO_PERMISSION
            : rent == null ? ERR_WRONG_PARAMETER
            : until > ServerClock.Now + Rules.Guild_Agit_LimitSec ? ERR_GUILD_SHOP_OVER_DAY_CNT
            : hero.Guild!.Level < rent.Level ? ERR_NO_GUILD_LEVEL
            : hero.Pay(EPropertType.GOLD, rent.Gold);
        if (result == ERR_SUCCESS)
        {
            hero.Guild!.HallUntil = until;
        }
        hero.Send(Answers.SC_GUILD_AGIT_BUY_ACK(0, result, 0, 0, until));
    }

    [Request(Protocol.CS_GUILD_UPKEEPGOLD_PAY_REQ)]
    private void PayUpkeep(Hero hero)
    {
        Protocol.ErrorCode result = !May(hero, (int)EGuildUserPosition.GUP_SUBMASTER) ? ERR_NO_PERMISSION : Pay(hero.Guild!);
        // Tells when the guild last received upkeep gifts, or -1 without a guild.
        hero.Send(Answers.SC_GUILD_UPKEEPGOLD_PAY_ACK(result, hero.Guild?.LastUpkeepGift ?? -1));
    }

    [Request(Protocol.CS_GUILD_UPKEEPGOLD_PAY_TYPE_REQ)]
    private void SetPayment(Hero hero, [Sent(1)] EExpensePayType way)
    {
        // The "or" belongs to the pattern, so both ways require the master. Any other value is
        // refused with the same code.
        bool may = IsMaster(hero) && way is EExpensePayType.TYPE_MANUAL or EExpensePayType.TYPE_AUTO;
        if (may)
        {
            hero.Guild!.PaysByItself = way == EExpensePayType.TYPE_AUTO;
        }
        hero.Send(Answers.SC_GUILD_UPKEEPGOLD_PAY_TYPE_ACK(may ? ERR_SUCCESS : ERR_NO_PERMISSION));
    }

    /// <summary>
    /// Used by PayUpkeep and Tick. Either the whole upkeep is taken from the fund or nothing, and a
    /// paid week can't be charged twice.
    /// </summary>
    private Protocol.ErrorCode Pay(Guild guild)
    {
        long upkeep = Book.Upkeep(guild);
        if (Book.IsPaid(guild))
        {
            return ERR_GUILD_ALREADY_UPKEEPGOLD_PAY;
        }
        if (guild.Fund < upkeep)
        {
            return ERR_GUILD_NOT_ENOUGH_UPKEEPGOLD;
        }
        guild.Fund -= upkeep;
        CountUpkeep(guild);
        return ERR_SUCCESS;
    }

    /// <summary>Counts a paid upkeep. When the guild has paid enough, all members get gifts.</summary>
    private void CountUpkeep(Guild guild)
    {
        // Also keeps Tick from counting the same guild again this week. Tick calls this method
        // directly for guilds led by neighbours, so their fund isn't touched.
        guild.PaidWeek = GuildBook.Week;
        guild.UpkeepPaid += Book.Upkeep(guild);
        CGameTable.SGuildLevel level = Book.Tables.Levels[guild.Level];
        if (guild.UpkeepPaid >= level.TaxBenefit_Count)
        {
            // The surplus counts towards the next gifts: with a threshold of 1000, a payment of
            // 300 on top of 900 gives 1200, and 200 remain.
            guild.UpkeepPaid -= level.TaxBenefit_Count;
            guild.LastUpkeepGift = ServerClock.Now;
            // Things and counts are paired by position, and slots with the id 0 are empty.
            foreach ((uint thing, uint count) in level.Reward_ID.Zip(level.Reward_Count).Where(static gift => gift.First != 0))
            {
                // Gifts go by post to the member's uid, so no hero has to be present.
                guild.Members.ForEach(member =>
                    World.Get<PostRequests>().Send(member.Uid,
                        Letter.Present("post_guild_upkeep", CNetData.EPostAttachType.PAT_ITEM, thing, (int)count)));
            }
        }
    }

    /// <summary>
    /// Does nothing when called again on the same day, so each handler can call it freely.
    /// </summary>
    private void BeginDay(Guild guild)
    {
        if (guild.Today != Purchases.Today)
        {
            int always = guild.Members.Count(member => World.Data!.Neighbour(member.Uid) != null);
            // Present is yesterday's count only if the counters were last moved yesterday; after a
            // longer gap nobody but the neighbours attended. Last moved on day 10 with 7 present,
            // 3 of them neighbours, this gives 7 on day 11 but 3 on day 12. It must be read before
            // the next line restarts it.
            guild.PresentYesterday = guild.Today == Purchases.Today - 1 ? guild.Present : always;
            (guild.Today, guild.Present) = (Purchases.Today, always);
        }
    }

    public override void Tick(double seconds)
    {
        if (World.Data == null)
        {
            return;
        }
        // At most one guild pays per tick. Once paid it no longer matches, so the others get their
        // turn in later ticks. A guild whose fund is too small is passed over until it suffices.
        Guild? owing = World.Accounts.Guilds.Find(guild =>
            guild is { PaysByItself: true } && !Book.IsPaid(guild) && guild.Fund >= Book.Upkeep(guild));
        if (owing != null)
        {
            Pay(owing);
        }
        // neighbours who lead a guild always pay the upkeep
        Book.All
            .FindAll(guild => guild.PaidWeek < GuildBook.Week && Book.Upkeep(guild) > 0 && Book.IsLedByNeighbour(guild))
            .ForEach(CountUpkeep);
    }
}
