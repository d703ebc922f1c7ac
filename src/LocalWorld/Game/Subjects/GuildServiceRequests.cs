using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What guild and members do for each other each day: attendance, gifts, lamps, the hall and the upkeep.</summary>
internal sealed class GuildServiceRequests(World world) : GuildSubject(world)
{
    private const int Weekly = (int)ENpcShopResetType.NSRT_WEEKLY, Daily = (int)ENpcShopResetType.NSRT_DAILY;
    private const int MostBuyers = 3, WithThing = 1;

    private sealed record Gift(int Currency, int Price, int Contribution, int Coins, int Item, int ItemCount, int Fund, int Exp);

    private Gift? GiftOf(int grade) => grade switch
    {
        0 => new(Rules.Donate01_money_Type, Rules.Donate01_value, Rules.Donate01_Reward_Contribution_Point, Rules.Donate01_Reward_Guild_Coin, Rules.Donate01_Reward_Item_ID, Rules.Donate01_Reward_Item_Count, Rules.Donate01_GuildReward_Gold, Rules.Donate01_GuildReward_EXP),
        1 => new(Rules.Donate02_money_Type, Rules.Donate02_value, Rules.Donate02_Reward_Contribution_Point, Rules.Donate02_Reward_Guild_Coin, Rules.Donate02_Reward_Item_ID, Rules.Donate02_Reward_Item_Count, Rules.Donate02_GuildReward_Gold, Rules.Donate02_GuildReward_EXP),
        2 => new(Rules.Donate03_money_Type, Rules.Donate03_value, Rules.Donate03_Reward_Contribution_Point, Rules.Donate03_Reward_Guild_Coin, Rules.Donate03_Reward_Item_ID, Rules.Donate03_Reward_Item_Count, Rules.Donate03_GuildReward_Gold, Rules.Donate03_GuildReward_EXP),
        _ => null,
    };

    /// <summary>Coming once a day counts; members that the world plays always come.</summary>
    [Request(Protocol.CS_GUILD_TODAY_ATTEND_REQ)]
    private void Attend(Hero hero, CNetMsg msg)
    {
        Protocol.ErrorCode result = hero.Guild == null ? ERR_NO_GUILD : IsNew(hero) ? ERR_GUILD_JOIN24HOUR : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            Guild guild = hero.Guild!;
            GuildMember me = Me(hero, guild);
            BeginDay(guild);
            result = me.Attended == guild.Today ? ERR_GUILD_ATTEND_ALREADY : ERR_SUCCESS;
            if (result == ERR_SUCCESS)
            {
                (me.Attended, guild.Present) = (guild.Today, guild.Present + 1);
            }
        }
        CNetMsg answer = Message(Protocol.SC_GUILD_TODAY_ATTEND_ACK, 0, (int)result, 0);
        answer.Add(0L);
        hero.Send(answer);
    }

    [Request(Protocol.CS_GUILD_GROUP_ATTEND_REQ)]
    private void TakeAttendance(Hero hero, CNetMsg msg)
    {
        Protocol.ErrorCode result = hero.Guild == null ? ERR_NO_GUILD_MEMBER : IsNew(hero) ? ERR_GUILD_JOIN24HOUR : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            Guild guild = hero.Guild!;
            GuildMember me = Me(hero, guild);
            BeginDay(guild);
            CGameTable.SGuildGroupAttendance reward = Book.Tables.Visits.Find(row => row.Count_Min <= guild.PresentYesterday && guild.PresentYesterday <= row.Count_Max);
            result = me.Rewarded == guild.Today ? ERR_GUILD_ALREADY_GROUP_ATTEND_TODAY
                : reward.Index == 0 ? ERR_GUILD_NO_ATTEND_YESTERDAY
                : reward.Reward_Item_Count > 0 ? hero.Bag.Give(new Goods((uint)reward.Reward_Item_ID, reward.Reward_Item_Count)) : ERR_SUCCESS;
            if (result == ERR_SUCCESS)
            {
                me.Rewarded = guild.Today;
                hero.Purse.Add((EPropertType)reward.Reward_Money_type, reward.Reward_Money_value);
                hero.TellTotals(ExpMoneyAddType.ET_GUILD_GROUP_ATTEND);
            }
        }
        Answer(hero, Protocol.SC_GUILD_GROUP_ATTEND_ACK, 0, (int)result, 0);
    }

    [Request(Protocol.CS_GUILD_DONATION_REQ)]
    private void Donate(Hero hero, CNetMsg msg)
    {
        int grade = msg.GetInt();
        Gift? gift = GiftOf(grade);
        Protocol.ErrorCode result = gift == null || !msg.IsWhole() ? ERR_WRONG_PARAMETER
            : hero.Guild == null ? ERR_NO_GUILD
            : IsNew(hero) ? ERR_GUILD_JOIN24HOUR
            : Me(hero, hero.Guild).GiftsToday.Now >= Rules.Max_Donate_Count ? ERR_GUILD_MAX_DONATION_CNT
            : hero.Purse[(EPropertType)gift.Currency] < gift.Price ? Purse.Lacking((EPropertType)gift.Currency)
            : gift.ItemCount > 0 ? hero.Bag.Give(new Goods((uint)gift.Item, gift.ItemCount))
            : ERR_SUCCESS;
        int given = 0;
        if (result == ERR_SUCCESS)
        {
            GuildMember me = Me(hero, hero.Guild!);
            hero.Purse.Add((EPropertType)gift!.Currency, -gift.Price);
            hero.Purse.Add(EPropertType.GUILD_COIN, gift.Coins);
            hero.TellTotals(ExpMoneyAddType.ET_GUILD_DONATION);
            me.GiftsToday.Add(1, Daily);
            me.Contribution += gift.Contribution;
            me.ThisWeek.Add(gift.Contribution, Weekly);
            me.GivenThisWeek.Add(gift.Contribution, Weekly);
            hero.Guild!.Fund += gift.Fund;
            Book.Grow(hero.Guild, gift.Exp);
            given = me.GiftsToday.Now;
        }
        Answer(hero, Protocol.SC_GUILD_DONATION_ACK, grade, 0, (int)result, Purchases.Today, given);
    }

    /// <summary>Whoever pays while a lamp burns comes next.</summary>
    [Request(Protocol.CS_GUILD_PREMIUMBUFF_BUY_REQ)]
    private void LightLamp(Hero hero, CNetMsg msg)
    {
        (_, _, int grade, int payment, int time) = (msg.GetUint(), msg.GetUint(), msg.GetInt(), msg.GetInt(), msg.GetInt());
        (int price, int thing, int seconds) = (EPreminumBuffTimeType)time switch
        {
            EPreminumBuffTimeType.TYPE_1HOUR => (Rules.Guild_Premium_Buff_Cost1, Rules.Guild_Premium_Buff_Supplies1, Rules.Guild_Premium_Buff_Time1),
            EPreminumBuffTimeType.TYPE_24HOUR => (Rules.Guild_Premium_Buff_Cost2, Rules.Guild_Premium_Buff_Supplies2, Rules.Guild_Premium_Buff_Time2),
            EPreminumBuffTimeType.TYPE_6HOUR => (Rules.Guild_Premium_Buff_Cost3, Rules.Guild_Premium_Buff_Supplies3, Rules.Guild_Premium_Buff_Time3),
            _ => default,
        };
        long now = ServerClock.Now;
        GuildLamp? lamp = hero.Guild?.Lamps.ElementAtOrDefault(grade);
        Protocol.ErrorCode result = hero.Guild is not { } guild ? ERR_NO_GUILD
            : !msg.IsWhole() || lamp == null || seconds == 0 ? ERR_WRONG_PARAMETER
            : !Book.IsPaid(guild) ? ERR_GUILD_UNPAID_UPKEEPGOLD
            : IsNew(hero) ? ERR_GUILD_JOIN24HOUR
            : guild.Level < Book.Tables.Lamps[grade].Level ? ERR_NO_GUILD_LEVEL
            : lamp.Waiting(now).Count >= MostBuyers ? ERR_NO_PREMIUMBUFF_SLOT
            : payment == WithThing ? (hero.Bag.CountFree((uint)thing) > 0 ? ERR_SUCCESS : ERR_NO_ITEM)
            : hero.Account.Diamonds < price ? ERR_NO_CASH : ERR_SUCCESS;
        CNetMsg answer = Message(Protocol.SC_GUILD_PREMIUMBUFF_BUY_ACK, 0, (int)result, grade);
        if (result == ERR_SUCCESS)
        {
            if (payment == WithThing)
            {
                hero.Bag.TakeFree((uint)thing, 1);
            }
            else
            {
                hero.Purse.Add(EPropertType.DIA, -price);
                hero.TellTotals(ExpMoneyAddType.ET_GUILD_PREMIUMBUFF_BUY);
            }
            lamp!.Buyers = lamp.Waiting(now);
            lamp.Until = Math.Max(now, lamp.Until) + seconds;
            lamp.Buyers.Add(new LampBuyer(hero.Id, hero.Character.Name, time, lamp.Until));
            GuildRecords.Lamp(Book.Tables.Lamps[grade].Buff, lamp).Add(answer);
            foreach (Hero member in Book.Heroes(hero.Guild!))
            {
                member.Effects.Add(Book.Tables.Lamps[grade].Buff, lamp.Until - now);
            }
        }
        hero.Send(answer);
    }

    /// <summary>Never for longer ahead than the rules allow.</summary>
    [Request(Protocol.CS_GUILD_AGIT_BUY_REQ)]
    private void RentHall(Hero hero, CNetMsg msg)
    {
        (_, _, int choice) = (msg.GetUint(), msg.GetUint(), msg.GetInt());
        (int price, int level, int seconds) = choice switch
        {
            0 => (Rules.Guild_Agit1_cost, Rules.Guild_Agit1_LimiteLv, Rules.Guild_Agit1_sec),
            1 => (Rules.Guild_Agit2_cost, Rules.Guild_Agit2_LimiteLv, Rules.Guild_Agit2_sec),
            2 => (Rules.Guild_Agit3_cost, Rules.Guild_Agit3_LimiteLv, Rules.Guild_Agit3_sec),
            _ => default,
        };
        long until = Math.Max(ServerClock.Now, hero.Guild?.HallUntil ?? 0) + seconds;
        Protocol.ErrorCode result = !May(hero, Rules.Agit_Rent) ? ERR_NO_PERMISSION
            : !msg.IsWhole() || seconds == 0 || until > ServerClock.Now + Rules.Guild_Agit_LimitSec ? ERR_WRONG_PARAMETER
            : hero.Guild!.Level < level ? ERR_NO_GUILD_LEVEL
            : hero.Character.Gold < price ? ERR_NO_GOLD : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            hero.Purse.Add(EPropertType.GOLD, -price);
            hero.TellTotals(ExpMoneyAddType.ET_GUILD_AGIT_BUY);
            hero.Guild!.HallUntil = until;
        }
        CNetMsg answer = Message(Protocol.SC_GUILD_AGIT_BUY_ACK, 0, (int)result, 0, 0);
        answer.Add(until);
        hero.Send(answer);
    }

    [Request(Protocol.CS_GUILD_UPKEEPGOLD_PAY_REQ)]
    private void PayUpkeep(Hero hero, CNetMsg msg)
    {
        Protocol.ErrorCode result = !May(hero, (int)EGuildUserPosition.GUP_SUBMASTER) ? ERR_NO_PERMISSION : Pay(hero.Guild!);
        CNetMsg answer = Message(Protocol.SC_GUILD_UPKEEPGOLD_PAY_ACK, (int)result);
        answer.Add(hero.Guild?.LastUpkeepGift ?? -1);
        hero.Send(answer);
    }

    [Request(Protocol.CS_GUILD_UPKEEPGOLD_PAY_TYPE_REQ)]
    private void SetPayment(Hero hero, CNetMsg msg)
    {
        var way = (EExpensePayType)msg.GetByte();
        bool may = IsMaster(hero) && way is EExpensePayType.TYPE_MANUAL or EExpensePayType.TYPE_AUTO;
        if (may)
        {
            hero.Guild!.PaysByItself = way == EExpensePayType.TYPE_AUTO;
        }
        Answer(hero, Protocol.SC_GUILD_UPKEEPGOLD_PAY_TYPE_ACK, (int)(may ? ERR_SUCCESS : ERR_NO_PERMISSION));
    }

    /// <summary>Once enough was paid, the members who are here get a gift.</summary>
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
        guild.PaidWeek = GuildBook.Week;
        guild.UpkeepPaid += upkeep;
        CGameTable.SGuildLevel level = Book.Tables.Levels[guild.Level];
        if (guild.UpkeepPaid >= level.TaxBenefit_Count)
        {
            guild.UpkeepPaid -= level.TaxBenefit_Count;
            guild.LastUpkeepGift = ServerClock.Now;
            foreach (Hero member in Book.Heroes(guild))
            {
                member.Bag.Give(new Goods(level.Reward_ID[0], (int)level.Reward_Count[0]));
            }
        }
        return ERR_SUCCESS;
    }

    private void BeginDay(Guild guild)
    {
        if (guild.Today != Purchases.Today)
        {
            int always = guild.Members.Count(member => World.Data!.Neighbours.Exists(row => row.Uid == member.Uid));
            guild.PresentYesterday = guild.Today == Purchases.Today - 1 ? guild.Present : always;
            (guild.Today, guild.Present) = (Purchases.Today, always);
        }
    }

    public override void Tick(double seconds)
    {
        if (World.Data != null && World.Accounts.Guilds.Find(guild => guild is { PaysByItself: true } && !Book.IsPaid(guild) && guild.Fund >= Book.Upkeep(guild)) is { } owing)
        {
            Pay(owing);
        }
    }
}
