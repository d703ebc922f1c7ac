/*
 * Handles the requests by which a guild manages its castle, and the reports about castles and
 * their domains. Income isn't added by a timer here: Count brings a castle up to date when the
 * figures are needed, and has to run before a rate changes or the income is shared out. Requests
 * that change something get their castle from Ruled, which returns null without the right to
 * manage it. The players' request, Wake and HandOver all pay through the private ShareOut.
 */
using static Tiv.CNetData;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What a guild can do with its castle: set the tax, share it out, and give up the castle.</summary>
internal sealed partial class Castles
{
    /// <summary>
    /// The configured limits of the rates are in thousandths of a per cent. DiamondsPaid is the
    /// counterpart of GoldPaid: diamonds per day for each per cent of a domain's rate.
    /// </summary>
    private const int Thousandths = 1000, DiamondsPaid = 1;

    /// <summary>Gold per day for each per cent of tax. Even the highest rate takes less than a domain earns.</summary>
    private const int GoldPaid = 150;

    private CGameTable.CGameConfig Limits => World.Data!.Config;

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_REQ)]
    private void Tell(Hero hero, uint unused, int unused2, int way)
    {
        // An unknown way is moved to the nearest known one, so that Share below gets a valid
        // SharedBy.
        var record = new SiegeWarfareTaxDistributionInfo
        {
            m_nPlayerUID = (int)hero.Id,
            m_nShareType = Math.Clamp(way, 0, SharedBy.Contribution - SharedBy.Master),
        };
        // Members without the right to manage the castle can look too. A player whose guild holds
        // none gets a record without figures.
        if (hero.Guild is { } guild && Book.CastleOf(guild) is { } castle)
        {
            Count(castle);
            record.m_nMapIndex = (int)castle.Map;
            record.m_nTaxRate = castle.Tax;
            record.m_lGoldIncomeShare = castle.Gold;
            record.m_lCashIncomeShare = castle.Diamonds;
            record.m_lThisweekGoldincome = castle.WeeksGold.Now;
            record.m_lThisweekCashincome = castle.WeeksDiamonds.Now;
            foreach (GuildMember member in guild.Members)
            {
                double share = guild.Share(member, SharedBy.Master + record.m_nShareType);
                record.m_listSiegeWarfareTaxDistributionSlot.Add(new SiegeWarfareTaxDistributionSlot
                {
                    m_byGuildGrade = (byte)member.Position, m_strName = member.Name, m_lContributePointThisweek = member.ThisWeek.Now,
                    m_lGoldByShareType = (long)(castle.Gold * share),
                    m_lCashByShareType = (long)(castle.Diamonds * share), m_lAccTaxGoldWeek = member.CastleGold,
                    m_lAccTaxCashWeek = member.CastleDiamonds,
                });
            }
        }
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_MY_CASTLE_ACK(record));
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_CHANGE_REQ)]
    private void SetTax(Hero hero, uint unused, uint map, int rate)
    {
        Protocol.ErrorCode result =
            Ruled(hero, map) == null ? ERR_NO_PERMISSION
            : IsWithin(rate, Limits.ContinentTax_Min, Limits.ContinentTax_Max) ? ERR_SUCCESS
            : ERR_WRONG_PARAMETER;
        if (result == ERR_SUCCESS)
        {
            // Counted first, so that the days up to and including today keep the old rate, and the
            // new one applies from tomorrow. At 5 per cent and two uncounted days, the castle's
            // own tax is 2 * 5 * 800 = 8000 gold.
            Count(Book.Castle(map)!);
            Book.Castle(map)!.Tax = rate;
        }
        Answer(hero, result, Answers.SC_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_CHANGE_ACK(0, (int)map, rate, result));
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_DOMAINTAX_CHANGE_REQ)]
    private void SetPayment(Hero hero, uint unused, uint map, uint domain, int rate)
    {
        Protocol.ErrorCode result = Ruled(hero, map) is not { } castle || !Domains(castle).Contains(domain) ? ERR_NO_PERMISSION
            : IsWithin(rate, Limits.DomainPaymetn_Min, Limits.DomainPaymetn_Max) ? ERR_SUCCESS : ERR_WRONG_PARAMETER;
        if (result == ERR_SUCCESS)
        {
            Count(Book.Castle(map)!);
            Book.Castle(map)!.Payments[domain] = rate;
            World.Get<Field>().Listeners.ForEach(listener => listener.Send(Answers.SC_DOMAIN_TAX_RATE_CHANGE_NOTI_ACK(domain, rate)));
        }
        Answer(hero, result, Answers.SC_GUILD_SIEGEWARFARE_MY_CASTLE_DOMAINTAX_CHANGE_ACK(0, (int)map, (int)domain, rate, result));
    }

    /// <summary>Sends an answer, also to the other members if the request was successful.</summary>
    private void Answer(Hero hero, Protocol.ErrorCode result, CNetMsg answer)
    {
        hero.Send(answer);
        if (result == ERR_SUCCESS)
        {
            Book.Tell(hero.Guild!, answer, but: hero);
        }
    }

    /// <summary>Shares out the tax among the members, by mail. That is possible once a day.</summary>
    [Request(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_SHARE_REQ)]
    private void ShareOut(Hero hero, uint unused, uint map, int way)
    {
        // The way isn't clamped as in Tell; a value outside the known range is refused below.
        SharedBy by = SharedBy.Master + way;
        Castle? castle = Ruled(hero, map);
        if (castle != null)
        {
            // Today's income has to be in before the check for an empty castle. Counting again on
            // the same day adds nothing, so this can run even if the request is then refused.
            Count(castle);
        }
        // The right to manage the castle isn't enough; Distribute_Rates is needed too. If the
        // shares add up to 0, ShareOut would pay nobody and still use up the day, so that case is
        // refused.
        Protocol.ErrorCode result = castle == null || !May(hero, Rules.Distribute_Rates) ? ERR_NO_PERMISSION
            : castle.SharedOn == Purchases.Today ? ERR_SIEGE_TAX_SHARE_ONEDAY_ONETIME
            : by is < SharedBy.Master or > SharedBy.Contribution || castle.Gold + castle.Diamonds == 0
                || hero.Guild!.Members.Sum(member => hero.Guild.Share(member, by)) == 0 ? ERR_SIEGE_TAX_SHARE_NO_MAN
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            ShareOut(castle!, hero.Guild!, by);
        }
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_MY_CASTLE_TAX_SHARE_ACK(0, (int)map, way, result));
    }

    private void ShareOut(Castle castle, Guild guild, SharedBy by)
    {
        (long allGold, long allDiamonds) = (castle.Gold, castle.Diamonds);
        // Shares are taken from the totals saved above, because castle.Gold shrinks in the loop.
        // Two members with a share of 0.5 each get 500 of 1000; from the reduced amount, the
        // second would get only 250.
        foreach (GuildMember member in guild.Members)
        {
            // The casts below cut off fractions: of 1000 gold in three equal shares, each member
            // gets 333, and 1 is left.
            double share = guild.Share(member, by);
            (long gold, long diamonds) = ((long)(allGold * share), (long)(allDiamonds * share));
            // the remainder stays for the next time
            castle.Gold -= gold;
            castle.Diamonds -= diamonds;
            member.CastleGold += gold;
            member.CastleDiamonds += diamonds;
            Post(member, "post_castle", gold, diamonds);
        }
        // Stops the request and Wake until tomorrow. Take resets it, so a new guild can share on
        // the day it gets the castle.
        castle.SharedOn = Purchases.Today;
    }

    /// <summary>Gives the castle to another guild. Income that wasn't shared out is first paid to the old one.</summary>
    private void HandOver(Castle castle, uint keeper)
    {
        // The old guild has to be paid before Take, which sets the income to 0. The limit of once
        // a day isn't applied here.
        if (castle.Keeper != keeper && Book.Find(castle.Keeper) is { } before)
        {
            // If the last count was on day 98 and today is 100, day 99 goes to the old guild and
            // day 100 to the new one. If today is already counted, counting until yesterday would
            // only set CountedOn back, and today's income would be counted a second time.
            if (castle.CountedOn < Purchases.Today)
            {
                Count(castle, Purchases.Today - 1); // today's income belongs to the new guild
            }
            ShareOut(castle, before, SharedBy.Heads);
        }
        castle.Take(keeper);
    }

    /// <summary>Shares out the tax once a day if the guild is led by a neighbour. It is divided evenly.</summary>
    public override void Wake(Hero hero)
    {
        // The first call of a day that passes these checks pays the whole guild; ShareOut then
        // sets SharedOn, so later calls do nothing.
        if (hero.Guild is { } guild
            && Book.IsLedByNeighbour(guild)
            && !IsNew(hero)
            && Book.CastleOf(guild) is { } castle
            && castle.SharedOn != Purchases.Today)
        {
            Count(castle);
            ShareOut(castle, guild, SharedBy.Heads);
        }
    }

    [Request(Protocol.CS_GUILD_SIEGEWARFARE_MY_CASTLE_GIVE_UP_OWNERSHIP_REQ)]
    private void GiveUp(Hero hero, uint map)
    {
        Castle? castle = Ruled(hero, map);
        // The right that Ruled checks isn't enough here: only the master can give the castle up,
        // and not while its war is being fought.
        Protocol.ErrorCode result =
            castle == null || !IsMaster(hero) ? ERR_NO_PERMISSION
            : castle.Phase == ESiegeWarfareProcessState.e_WarStart ? ERR_IS_ING_SIEGEWARFARE
            : ERR_SUCCESS;
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_MY_CASTLE_GIVE_UP_OWNERSHIP_ACK(0, result));
        if (result == ERR_SUCCESS)
        {
            GiveUp(hero.Guild!);
        }
    }

    /// <summary>Gives up a guild's castle. Nobody holds it then.</summary>
    public void GiveUp(Guild guild)
    {
        // Neither rights nor the phase of the war are checked here; that is up to the caller.
        if (Book.CastleOf(guild) is { } castle)
        {
            HandOver(castle, 0);
            TellKeepers(guild.Uid);
        }
    }

    /// <summary>Sends the rate that each domain pays to the castle.</summary>
    [Request(Protocol.CS_GUILD_SIEGEWARFARE_TAX_INFO_REQ)]
    private void Payments(Hero hero, uint castleId, int unused)
    {
        Castle? castle = Book.Castle(castleId);
        uint[] domains = castle == null ? [] : [.. Domains(castle)];
        List<CNetData.DomainPayMentInfo> payments = [];
        foreach (uint domain in domains)
        {
            int rate = castle!.Payment(domain);
            // Worked out from the present rate: 7 days at 5 per cent are 7 * 5 * 150 = 5250 gold
            // and 7 * 5 * 1 = 35 diamonds.
            payments.Add(new DomainPayMentInfo
            {
                m_nDomainMapIndex = (int)domain, m_nTaxRate = rate,
                m_lLastweekDomainTaxGoldincomePerDomain = castle!.DaysLastWeek * rate * GoldPaid,
                m_lLastweekDomainTaxCashincomePerDomain = castle.DaysLastWeek * rate * DiamondsPaid,
            });
        }
        hero.Send(Answers.SC_GUILD_SIEGEWARFARE_TAX_INFO_ACK(0, 0, payments));
    }

    [Request(Protocol.CS_SIEGEWARFARE_DOMAIN_LIST_REQ)]
    private void Vassals(Hero hero, uint unused, uint map)
    {
        // Unlike Payments, this needs the right to manage the castle; without it the list is
        // empty.
        Castle? castle = Ruled(hero, map);
        uint[] domains = castle == null ? [] : [.. Domains(castle)];
        List<CNetData.SiegeWarfareDomainPrizeMoneyInfo> siegeWarfareDomainPrizeMoneies = [];
        foreach (uint domain in domains)
        {
            int rate = castle!.Payment(domain);
            uint owner = Book.Holder(domain);
            (string name, short mark, _, string master) = Book.Known(owner);
            // DaysThisWeek includes today, so a castle won today already shows one day: 1 * 5 *
            // 150 = 750 gold at 5 per cent.
            siegeWarfareDomainPrizeMoneies.Add(new SiegeWarfareDomainPrizeMoneyInfo
            {
                m_nDomainMapId = (int)domain, m_nOnwerGuildUID = (int)owner, m_strOwnerGuildName = name,
                m_strGuildMasterName = master, m_nGuildMark = mark, m_nTaxRate = rate,
                m_lGoldComeToday = rate * GoldPaid, m_lCashInComeToday = rate * DiamondsPaid,
                m_lThisWeekTaxGold = castle!.DaysThisWeek * rate * GoldPaid, m_lThisWeekTaxCash = castle.DaysThisWeek * rate * DiamondsPaid,
            });
        }
        hero.Send(Answers.SC_SIEGEWARFARE_DOMAIN_LIST_ACK(0, (int)map, siegeWarfareDomainPrizeMoneies));
    }

    [Request(Protocol.CS_SIEGEWARFARE_WORLDMAP_INFO_REQ)]
    private void OnTheMap(Hero hero)
    {
        List<CNetData.CSiegeMapInfo> castles = [];
        foreach (Castle castle in Book.Castles)
        {
            SiegeWarfareInfo known = Record(hero, castle);
            // nWarProcess is 0 for a castle whose Siege_Open is false, whatever its phase.
            castles.Add(new CSiegeMapInfo
            {
                m_nMapIndex = known.m_nMapID, m_nStatus = known.m_nState, nProcess = (int)known.m_eSiegeWarfareProcessState,
                m_nOwnerGuildUID = known.m_nGuildUID, m_strOwnerGuildName = known.m_strGuildName,
                m_strOwnerGuildMasterName = known.m_strGuildOwnerName, m_nOwnerGuildMark = known.m_shGuildMark,
                m_lLastWeekTaxGold = known.m_lLastWeekGoldInCome, m_lLastWeekTaxCash = known.m_lLastWeekCashInCome,
                m_lThisWeekTaxGold = castle.WeeksGold.Now,
                m_lThisWeekTaxCash = castle.WeeksDiamonds.Now, m_lBidGold = known.m_lMyGuildBidGold,
                nWarProcess = World.Data!.Wars.Castles[castle.Map].Siege_Open ? (int)castle.Phase : 0,
                nCurrentGuildBidCnt = known.m_nCurrentBidGuildCnt,
            });
        }
        hero.Send(Answers.SC_SIEGEWARFARE_WORLDMAP_INFO_ACK(0, castles));
    }

    /// <summary>The guild's castle, if the player may manage it; else null.</summary>
    private Castle? Ruled(Hero hero, uint map) =>
        hero.Guild is { } guild && May(hero, Rules.Asset_Admin) && Book.CastleOf(guild) is { } castle && castle.Map == map
            ? castle
            : null;

    private IEnumerable<uint> Domains(Castle castle) =>
        World.Data!.Wars.Domains
            .GetKeyList()
            .Where(domain => World.Data.Wars.Domains.GetValue(domain).Domain_Continent == castle.Map)
            .Order();

    /// <summary>
    /// Adds what the domains pay to the castle's own tax. With a tax of 5 and two domains at 5 and
    /// 10, a day brings 5 * 800 + 15 * 150 = 6250 gold and 5 * 3 + 15 * 1 = 30 diamonds.
    /// </summary>
    private void Count(Castle castle, int? until = null) => castle.Count(PaidGold(castle), PaidDiamonds(castle), until);
    private long PaidGold(Castle castle) => Domains(castle).Sum(domain => castle.Payment(domain) * GoldPaid);
    private long PaidDiamonds(Castle castle) => Domains(castle).Sum(domain => castle.Payment(domain) * DiamondsPaid);
    /// <summary>
    /// Limits of 3000 and 10000 allow rates from 3 to 10, both included.
    /// </summary>
    private static bool IsWithin(int rate, int least, int most) => rate >= least / Thousandths && rate <= most / Thousandths;
}
