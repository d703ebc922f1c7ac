/*
 * Lets a guild master buy gifts for members from the guild's fund, and splits a domain's tax among
 * the members by mail. A gift request passes through two methods named Give: the first checks the
 * master and the goods, the second checks and books the gift for one receiver. Tax leaves through
 * ShareOut, reached by the master's request, by Greet and Wake for guilds led by a neighbour, and
 * by ShareLast when the domain is lost. SharedOn holds the day of the last ordinary distribution
 * and blocks a second one that day. Gifts and distributions are logged on the guild.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Gifts from the guild's fund, and the shares of a domain's tax.</summary>
internal sealed partial class GuildFundRequests(World world) : GuildSubject(world)
{
    /// <summary>
    /// Limit for both logs, gifts and handouts; the oldest entries are dropped beyond it.
    /// </summary>
    private const int MostNoted = 100;

    /// <summary>Most members in the list of shares, because a message can't hold more. The others get their shares as well.</summary>
    private const int MostListed = 100;

    /// <summary>Shares the tax once a day if the guild is led by a neighbour. It is divided evenly among the members, except for new ones.</summary>
    public override void Greet(Hero hero)
    {
        // One member who isn't new is enough to start the distribution for the whole guild.
        if (hero.Guild is { } guild && Book.IsLedByNeighbour(guild) && MayShare(guild) && !IsNew(hero))
        {
            ShareOut(guild, SharedBy.Heads, guild.Master!);
        }
    }

    /// <summary>
    /// A Wake after a Greet on the same day shares nothing more, because ShareOut has set SharedOn
    /// to today and MayShare then refuses.
    /// </summary>
    public override void Wake(Hero hero) => Greet(hero);

    public override IEnumerable<(object Seen, Action<Hero> Tell)> Shown(Guild guild)
    {
        // this message makes open windows ask for the shares again
        yield return ((guild.TaxGold, guild.TaxDiamonds), static hero => hero.Send(Answers.SC_GUILD_WEALTH_DISTRIBUTE_ACK(0, 0)));
        // New gifts are inserted at the front, so the first entry is enough to show that the log
        // has changed; 0 stands for an empty log.
        yield return (guild.PresentLog.FirstOrDefault() ?? (object)0, TellPresents);
    }

    private List<CGameTable.SNpcStoreItem> Presents
    {
        get
        {
            // If several stores sell presents, the one with the lowest key is used, so the choice
            // doesn't depend on the table's order. Without such a store the key becomes 0, and the
            // list is empty unless goods are filed under 0.
            IEnumerable<uint> stores = World.Data!.Stores
                .Where(static store => store.Value.Store_Type == ENpcShopType.NST_PRESENT)
                .Select(static store => store.Key);
            return World.Data.StoreGoods.GetValueOrDefault(stores.Order().FirstOrDefault()) ?? [];
        }
    }

    /// <summary>Sends all gifts, even those that were never bought, because clients keep the old number for missing ones.</summary>
    [Request(Protocol.CS_GUILD_PRESENT_LIST_REQ)]
    private void List(Hero hero)
    {
        // A player without a guild gets the same goods, with 0 as the number bought.
        List<CGameTable.SNpcStoreItem> goods = Presents;
        hero.Send(Answers.SC_GUILD_PRESENT_LIST_ACK(0, [.. goods.Select(row => new CNetData.CGuildPresentItem
        {
            m_nItemIdx = (int)row.Store_Item_ID,
            m_nBuyCnt = hero.Guild?.Presents.GetValueOrDefault(row.Store_Item_ID)?.Now ?? 0,
        })]));
    }

    [Request(Protocol.CS_GUILD_PRESENT_LOG_REQ)]
    private static void TellPresents(Hero hero)
    {
        List<GuildPresent> log = hero.Guild?.PresentLog ?? [];
        hero.Send(Answers.SC_GUILD_PRESENT_LOG_ACK(0, 0, log.ConvertAll(present => new CNetData.CGuildPresentLog
        {
            m_nItemIdx = (int)present.Goods,
            m_CharName = present.Receiver,
            m_lItemPrice = present.Price,
            m_tDate = present.When,
        })));
    }

    [Request(Protocol.CS_GUILD_PRESENT_BUY_REQ)]
    private void Give(Hero hero, uint product, List<uint> receivers)
    {
        // A receiver who is named twice gets one gift and counts once among the failures.
        receivers = [.. receivers.Distinct()];
        // An unknown product gives a default row, whose Item_Id of 0 is refused below.
        CGameTable.SNpcStoreItem row = Presents.Find(goods => goods.Store_Item_ID == product);
        // Everybody counts as failed until the checks are passed, so a refused request reports the
        // full number.
        int failed = receivers.Count;
        if (IsMaster(hero) && row.Item_Id != 0 && hero.Guild!.Level >= row.Open_GuildLvLimit)
        {
            // The count also does the buying: each successful call lowers the fund before the next
            // receiver is checked. With a fund of 250, a price of 100 and three otherwise eligible
            // receivers, the third is refused, so failed is 1 and the fund ends at 50.
            failed = receivers.Count(uid => !Give(hero.Guild, row, uid));
        }
        // The result depends on the sender's position alone; gifts that were refused for other
        // reasons show up in the number of failures.
        Protocol.ErrorCode result = IsMaster(hero) ? ERR_SUCCESS : ERR_GUILD_INVALID_GRADE;
        hero.Send(Answers.SC_GUILD_PRESENT_BUY_ACK(0, result, failed, 0, hero.Guild?.Fund ?? 0));
    }

    private bool Give(Guild guild, CGameTable.SNpcStoreItem row, uint uid)
    {
        // A new counter is stored in the guild only after a successful gift, so refused ones leave
        // no entry.
        Purchases bought = guild.Presents.GetValueOrDefault(row.Store_Item_ID) ?? new Purchases();
        // The receiver must be a member with enough points this week and gifts left, the fund must
        // cover the price, and the guild must be below the limit of these goods. A limit of 0
        // means that there is none.
        bool may = guild.Find(uid) is { } member
            && member.ThisWeek.Now >= Rules.Gift_Restricted_Score
            && member.Presents.Now < Rules.Gift_Count
            && guild.Fund >= row.Money_Value
            && (row.Goods_LimitCount == 0 || bought.Now < row.Goods_LimitCount);
        if (may)
        {
            // sent by mail, because the letter says who the gift is from
            World.Get<PostRequests>().Send(uid,
                Letter.Present("post_guild_present", CNetData.EPostAttachType.PAT_ITEM, row.Item_Id, row.Item_Count));
            // Two counters grow here: the guild's, which resets as the goods' row says, and
            // further down the member's, which is weekly.
            bought.Add(1, (int)row.Reset_Type);
            guild.Presents[row.Store_Item_ID] = bought;
            guild.Fund -= row.Money_Value;
            guild.Find(uid)!.Presents.Add(1, (int)ENpcShopResetType.NSRT_WEEKLY);
            guild.PresentLog.Insert(0, new GuildPresent(row.Store_Item_ID, guild.Find(uid)!.Name, row.Money_Value, ServerClock.Now));
            // Keeps the newest entries, which are at the front. With 101 entries, one is removed
            // at index 100; with fewer than 100, the start is the end of the list and nothing is
            // removed.
            guild.PresentLog.RemoveRange(Math.Min(MostNoted, guild.PresentLog.Count), Math.Max(0, guild.PresentLog.Count - MostNoted));
        }
        return may;
    }

    [Request(Protocol.CS_GUILD_WEALTH_REQ)]
    private void Wealth(Hero hero, uint unused, SharedBy way)
    {
        // The way comes from the client, so values outside the known range are refused here, just
        // like guilds without a domain.
        if (hero.Guild is not { Domain: not 0 } guild || way is < SharedBy.Master or > SharedBy.Fights)
        {
            hero.Send(Answers.SC_GUILD_WEALTH_ACK(ERR_INVALID_DW_NO_OWN_GUILD));
            return;
        }
        List<CNetData.CGuildDistributeMemberInfo> members = [];
        foreach (GuildMember member in guild.Members.Take(MostListed))
        {
            // A preview with the same formula as in ShareOut; nothing is changed or sent by mail.
            double share = guild.Share(member, way);
            members.Add(new CNetData.CGuildDistributeMemberInfo
            {
                m_nPlayerOID = member.Uid, m_ByKind = (byte)member.Position, m_nName = member.Name,
                m_lContributePointThisweek = member.ThisWeek.Now, m_lGold = (long)(guild.TaxGold * share),
                m_lCash = (long)(guild.TaxDiamonds * share), m_lTotalGold = member.SharedGold,
                m_lTotalCash = member.SharedDiamonds, m_lWarPoint = member.FightPoints,
            });
        }
        hero.Send(Answers.SC_GUILD_WEALTH_ACK(0, 0, guild.TaxGold, guild.TaxDiamonds, 0, MayShare(guild), (int)way, members));
    }

    [Request(Protocol.CS_GUILD_WEALTH_LOG_REQ)]
    private void Handouts(Hero hero)
    {
        List<GuildHandout> log = hero.Guild?.Handouts ?? [];
        hero.Send(Answers.SC_GUILD_WEALTH_LOG_ACK(0, 0, log.ConvertAll(entry => new CNetData.CGuildDistributeLog
        {
            m_nDistributeType = entry.Way, m_tDateTime = entry.When, m_lTotalGold = entry.Gold, m_lTotalCash = entry.Diamonds,
            m_nMasterUID = entry.Master, m_chMasterName = entry.Name,
        })));
    }

    /// <summary>Shares out the tax among the members, by mail. That is possible once a day.</summary>
    [Request(Protocol.CS_GUILD_WEALTH_DISTRIBUTE_REQ)]
    private void Distribute(Hero hero, uint unused, SharedBy way)
    {
        // The order matters: the guild is read only after IsMaster has agreed, and an earlier
        // distribution today gets its own error before MayShare would refuse it for the same
        // reason. Shares that add up to 0 are refused too, because nobody would get anything and
        // the day would still be used up.
        Protocol.ErrorCode result = !IsMaster(hero) ? ERR_NO_PERMISSION
            : hero.Guild!.SharedOn == Purchases.Today ? ERR_ALREADY_DOMAIN_DISTRIBUTE_TAX
            : way is < SharedBy.Master or > SharedBy.Fights || !MayShare(hero.Guild)
                || hero.Guild.Members.Sum(member => hero.Guild.Share(member, way)) == 0 ? ERR_DOMAIN_NONE_DISTRIBUTE_TAX : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            ShareOut(hero.Guild!, way, Me(hero, hero.Guild!));
        }
        hero.Send(Answers.SC_GUILD_WEALTH_DISTRIBUTE_ACK(result, 0));
    }

    /// <summary>Shares out the rest of the tax before the guild loses its domain.</summary>
    public void ShareLast(Guild guild)
    {
        // Doesn't ask MayShare, so the rest is paid out even if the guild has already shared
        // today.
        if (guild.TaxGold + guild.TaxDiamonds > 0 && guild.Master is { } master)
        {
            ShareOut(guild, SharedBy.Heads, master, isLast: true);
        }
    }

    /// <summary>
    /// Callers decide whether sharing is allowed; nothing is checked here. The totals are copied
    /// first, so that each share is taken from the full amount and not from what earlier members
    /// have left.
    /// </summary>
    private void ShareOut(Guild guild, SharedBy way, GuildMember by, bool isLast = false)
    {
        (long allGold, long allDiamonds) = (guild.TaxGold, guild.TaxDiamonds);
        foreach (GuildMember member in guild.Members)
        {
            double share = guild.Share(member, way);
            // Fractions are cut off. With 100 gold and three shares of a third, each member gets
            // 33 and 1 stays in the tax.
            long gold = (long)(allGold * share);
            int diamonds = (int)(allDiamonds * share);
            // the remainder stays for the next time
            guild.TaxGold -= gold;
            guild.TaxDiamonds -= diamonds;
            member.SharedGold += gold;
            member.SharedDiamonds += diamonds;
            Post(member, isLast ? "post_domain_lost" : "post_domain", gold, diamonds);
        }
        // Notes what was really handed out, which is the old total less the remainder: 99 in the
        // case of 100 gold and three equal shares.
        guild.Handouts.Add(new GuildHandout((int)way, ServerClock.Now, allGold - guild.TaxGold, allDiamonds - guild.TaxDiamonds, by.Uid, by.Name));
        // New handouts are added at the end, unlike gifts, so the oldest are removed from the
        // front.
        guild.Handouts.RemoveRange(0, Math.Max(0, guild.Handouts.Count - MostNoted));
        guild.SharedOn = isLast ? guild.SharedOn : Purchases.Today; // the rest of a lost domain doesn't count as today's distribution
    }

    private static bool MayShare(Guild guild) =>
        guild.Domain != 0 && guild.SharedOn != Purchases.Today && guild.TaxGold + guild.TaxDiamonds > 0;
}
