/*
 * Manages the hiring of helpers by attacking guilds, from the application to the pay. Each guild
 * led by a player has a Helpers record in _all with its terms, applicants and hired people, while
 * _offers holds how each player's application to each guild stands; hiring, leaving and dismissal
 * must update both. Led creates the record, Seek sets terms and keeps the diamonds back, and the
 * master's decisions all run through Decide. Applications to guilds without a record wait in
 * _waiting until Tick answers them. Tick also brings in made-up applicants, settles each record
 * after the war and finally clears the applications.
 */
using static Tiv.CNetData;
using static Tiv.CNetData.CSiegeWarRecruitment.E_ApplyState;
using static Tiv.CNetData.ESiegeWarfareProcessState;
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>
/// Hired helpers in the war for a castle. After the bids have closed, players can apply to other guilds; those of neighbours
/// accept everybody. If the player's own guild looks for helpers, one applies every few seconds.
/// </summary>
internal sealed partial class Mercenaries(World world) : GuildSubject(world)
{
    /// <summary>
    /// Made-up helpers get IDs from FirstStranger plus their number. MostOffers holds back made-up
    /// applicants alone: a player's application is added even to a full list.
    /// </summary>
    public const int FirstStranger = Rival.FirstUid + 1000, MostOffers = 20, PowerEach = 70;
    private const int OffersEvery = 5, DecidesAfter = 5, UsualPay = 50, UsualVictoryPay = 300;
    private readonly List<Helpers> _all = [];

    /// <summary>State of the players' applications, by player and guild.</summary>
    private readonly Dictionary<(uint Player, uint Guild), CSiegeWarRecruitment.E_ApplyState> _offers = [];
    /// <summary>
    /// Applications to guilds that have no Helpers record. At is a time on the clock _now, which
    /// adds up the seconds given to Tick.
    /// </summary>
    private readonly List<(double At, uint Player, uint Castle, uint Guild)> _waiting = [];
    private double _now, _untilOffer;
    /// <summary>
    /// One counter numbers players and made-up helpers alike, in the order in which they apply.
    /// </summary>
    private ushort _number;

    private Castles Castles => World.Get<Castles>();
    private Siege Siege => World.Get<Siege>();
    private CGameTable.CGuildWar War => World.Data!.Wars.Rules;

    /// <summary>The guild that has hired a player for the present war; 0 for none.</summary>
    public uint Employer(uint player) =>
        _offers.FirstOrDefault(offer => offer.Key.Player == player && offer.Value == e_Request_Complete).Key.Guild;

    /// <summary>The helpers that a guild has hired for the present war.</summary>
    public List<Helper> Of(uint castle, uint guild) => [.. Find(castle, guild)?.Hired ?? []];

    /// <summary>
    /// Each step works on the copy made by FindAll, so the actions may change the records and lists
    /// behind it.
    /// </summary>
    public override void Tick(double seconds)
    {
        _now += seconds;
        AnswerWaiting();
        if ((_untilOffer -= seconds) <= 0)
        {
            _untilOffer = OffersEvery;
            // A guild that seeks helpers gets one made-up applicant every 5 seconds until 20
            // applications are open. Hiring or refusing somebody makes room for the next.
            _all.FindAll(static helpers => helpers.Seeks && helpers.Offers.Count < MostOffers).ForEach(Offer);
        }
        // The pattern covers both phases, so an unpaid record is settled when its castle is in
        // either of them. Settle sets IsPaid, which keeps it from being paid again.
        _all.FindAll(helpers => !helpers.IsPaid && Castles.Phase(helpers.Castle) is e_None or e_Bid_Going).ForEach(Settle);
        // A guild that no longer fights over any castle stops looking; its open applications are
        // refused, but those already hired stay.
        _all.FindAll(helpers => helpers.Seeks && Siege.FoughtOverBy(helpers.Guild) == 0).ForEach(Stop);
        if (_offers.Count > 0 && Book.Castles.TrueForAll(static castle => castle.Phase != e_WarStart))
        {
            // Must run before the clearing, since it finds the people to pay in _offers. The
            // clearing in turn keeps them from being paid again at the next tick, and lets players
            // apply anew in the next war.
            PayHired();
            _offers.Clear();
            _waiting.Clear();
        }
    }

    /// <summary>Lets neighbours' guilds answer the applications of players.</summary>
    private void AnswerWaiting()
    {
        // Takes one due application per turn and searches again, until FindIndex gives -1. The
        // search can't be done once for all, because Take removes all waiting applications of the
        // player.
        while (_waiting.FindIndex(offer => offer.At <= _now) is >= 0 and var due)
        {
            (_, uint player, uint castle, uint guild) = _waiting[due];
            _waiting.RemoveAt(due);
            // Asked again because the guild may have dropped out of the fight since the player
            // applied.
            if (Hires(castle, guild))
            {
                Take(player, castle, guild);
            }
            else
            {
                Refuse(player, castle, guild);
            }
        }
    }

    /// <summary>Pays the players who have fought for neighbours' guilds, after the war.</summary>
    private void PayHired()
    {
        // Covers guilds not led by a player; helpers of the others are paid by Settle. Only those
        // with deeds in the siege are paid. The query reads _offers while the loop runs, so the
        // loop must not add entries to it.
        foreach ((uint player, uint guild) in _offers
            .Where(offer => offer.Value == e_Request_Complete && !IsPlayers(offer.Key.Guild) && Siege.Deeds(offer.Key.Player) != null)
            .Select(static offer => offer.Key))
        {
            // 50 diamonds, or 50 + 300 = 350 if the guild now keeps a castle.
            Pay(player, UsualPay + (Book.Castles.Exists(castle => castle.Keeper == guild) ? UsualVictoryPay : 0));
        }
    }

    /// <summary>
    /// Returns diamonds that were kept for helpers of a war that never took place, because the world was stopped. Players who are
    /// hired are told again, and asked to come.
    /// </summary>
    public override void Greet(Hero hero)
    {
        // Take can tell only a player who is present, so one hired while absent learns of it here.
        // Employer gives 0 for none, as the default entry has guild 0.
        if (Employer(hero.Id) is not 0 and var employer && Siege.FoughtOverBy(employer) is not 0 and var castle)
        {
            TellHired(hero, castle, employer);
        }
        // With an unpaid record the war is still to be settled, and Settle will return the rest.
        // Without one nothing else would, so keeping 0 gives the master everything back.
        if (hero.Guild is { HeldForHelpers: > 0 } guild
            && IsMaster(hero)
            && !_all.Exists(helpers => helpers.Guild == guild.Uid && !helpers.IsPaid))
        {
            Hold(hero, guild, 0);
        }
    }

    /// <summary>
    /// Lists the attackers of a castle with their terms and how the player's application to each
    /// stands. While bids are open the list is empty.
    /// </summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_RECRUIT_LIST_REQ)]
    private void Sides(Hero hero, uint castle)
    {
        ESiegeWarfareProcessState phase = Castles.Phase(castle);
        IReadOnlyList<uint> attackers = phase == e_Bid_Going ? [] : Castles.Attackers(castle);
        var record = new CSiegeWarMercenaryRecruitmentInfo
        {
            m_nSiegeWarMapIdx = (int)castle, m_byState = (byte)(phase == e_Bid_Going ? 1 : 0),
            m_eSiegeWarState = (CSiegeWarMercenaryRecruitmentInfo.E_SiegeWarBidState)phase,
            m_lSiegeWarStartTime = Castles.Starts(castle),
        };
        for (int place = 0; place < attackers.Count; place++)
        {
            uint guild = attackers[place];
            Helpers? own = Find(castle, guild);
            record.m_listSiegeWarRecruitment.Add(new CSiegeWarRecruitment
            {
                m_nGuildUID = guild,
                m_strGuildName = Book.Known(guild).Name,
                m_byTeamIdx = (byte)(place + 2),
                m_blRecruit = Hires(castle, guild),
                m_byApplyState = _offers.GetValueOrDefault((hero.Id, guild),
                    Employer(hero.Id) != 0 ? e_Request_Mercenary_Already : e_Request_None),
                m_nJoinreward = own?.Pay ?? (IsPlayers(guild) ? 0 : UsualPay),
                m_nWinReward = own?.VictoryPay ?? (IsPlayers(guild) ? 0 : UsualVictoryPay),
            });
        }
        hero.Send(Answers.SC_SIEGE_MERCENARY_RECRUIT_LIST_ACK(record));
    }

    /// <summary>
    /// The checks run in order and the first that fails gives the answer. Any earlier application
    /// to the same guild bars a new one, even if it was withdrawn or refused, until Tick clears
    /// _offers after the war.
    /// </summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_APPLY_REQ)]
    private void Apply(Hero hero, uint castle, uint guild)
    {
        Protocol.ErrorCode result = hero.Level < War.Mercenary_Level_Limit ? ERR_NO_MERCENARY_QUALIFICATION
            : hero.Guild != null
                && (Castles.Keeper(castle) == hero.Guild.Uid || Castles.Attackers(castle).Contains(hero.Guild.Uid))
                    ? ERR_ATK_GUILD_MEMBER_CANT_APPLY_MERC
            : Employer(hero.Id) != 0 ? ERR_ALREADY_MERCENARY
            : !Castles.Attackers(castle).Contains(guild) || !Hires(castle, guild) ? ERR_MERC_RECRUIT_END
            : Find(castle, guild) is { } terms && !Wants(terms, hero.Guild) ? ERR_WRONG_RECRUIT_TYPE
            : _offers.GetValueOrDefault((hero.Id, guild)) switch
            {
                e_Request_None => ERR_SUCCESS,
                e_Request_Execute => ERR_ALREADY_MERCENARY_APPLICANT,
                e_Request_Mercneary_Apply_Cancel => ERR_CANCELED_MERC,
                e_Request_Mercenary_Leave => ERR_LEAVED_MERC,
                e_Request_Mercenary_Reject => ERR_REJECTED_MERCENARY_APPLICANT,
                _ => ERR_BANISHED_MERC,
            };
        if (result == ERR_SUCCESS)
        {
            _offers[(hero.Id, guild)] = e_Request_Execute;
            // A guild with a record has a master who decides, so the applicant joins that list,
            // with a power of 70 per level: level 50 gives 3500. Other guilds answer by themselves
            // 5 seconds later.
            if (Find(castle, guild) is { } helpers)
            {
                helpers.Offers.Add(new Helper(hero.Id, ++_number, hero.Character.Class, hero.Level * PowerEach));
            }
            else
            {
                _waiting.Add((_now + DecidesAfter, hero.Id, castle, guild));
            }
        }
        hero.Send(result == ERR_SUCCESS
            ? Answers.SC_SIEGE_MERCENARY_APPLY_ACK(0, result, 0, guild)
            : Answers.SC_SIEGE_MERCENARY_APPLY_ACK(0, result));
    }

    [Request(Protocol.CS_SIEGE_MERCENARY_APPLY_CANCEL_REQ)]
    private void Withdraw(Hero hero, uint castle, uint guild)
    {
        Protocol.ErrorCode result = _offers.GetValueOrDefault((hero.Id, guild)) == e_Request_Execute ? ERR_SUCCESS : ERR_IS_NOT_MERCENARY;
        if (result == ERR_SUCCESS)
        {
            // The entry is kept with a new state rather than removed, which is why Apply refuses a
            // second try. The application itself may be in either list, so both are searched.
            _offers[(hero.Id, guild)] = e_Request_Mercneary_Apply_Cancel;
            _waiting.RemoveAll(offer => offer.Player == hero.Id && offer.Guild == guild);
            Find(castle, guild)?.Offers.RemoveAll(offer => offer.Player == hero.Id);
        }
        hero.Send(result == ERR_SUCCESS
            ? Answers.SC_SIEGE_MERCENARY_APPLY_CANCEL_ACK(0, result, 0, guild)
            : Answers.SC_SIEGE_MERCENARY_APPLY_CANCEL_ACK(0, result));
    }

    [Request(Protocol.CS_SIEGE_MERCENARY_LEAVE_REQ)]
    private void Leave(Hero hero, uint castle, uint guild)
    {
        // Employer gives 0 for a player without one, so a request with guild 0 would match if it
        // weren't excluded.
        Protocol.ErrorCode result = guild != 0 && Employer(hero.Id) == guild ? ERR_SUCCESS : ERR_IS_NOT_MERCENARY;
        hero.Send(result == ERR_SUCCESS
            ? Answers.SC_SIEGE_MERCENARY_LEAVE_ACK(0, result, (int)castle, guild, 0)
            : Answers.SC_SIEGE_MERCENARY_LEAVE_ACK(0, result));
        if (result == ERR_SUCCESS)
        {
            _offers[(hero.Id, guild)] = e_Request_Mercenary_Leave;
            // Moves the helper to those who are gone, who get no reward in Settle. A neighbours'
            // guild has no record, and then nothing happens here.
            Dismiss(Find(castle, guild), hero.Id);
            Siege.Release(hero.Id);
            TellLeft(hero, castle, guild, hero.Id);
            if (Master(guild) is { } master)
            {
                TellLeft(master, castle, guild, hero.Id);
            }
        }
    }

    [Request(Protocol.CS_SIEGE_MERCENARY_LIST_REQ)]
    private void List(Hero hero, uint castle)
    {
        // Null for everyone but the master of an attacking guild during the war phase, so the
        // refusal prepared below stands.
        Helpers? helpers = Led(hero, castle);
        CNetMsg answer = Answers.SC_SIEGE_MERCENARY_LIST_ACK(0, ERR_NO_PERMISSION);
        if (helpers != null)
        {
            var record = new CSiegeWarMercenaryList
            {
                m_nSiegeWarMapIdx = (int)castle, m_nGuildUID = (int)helpers.Guild, m_blRecruit = helpers.Seeks,
                m_byMaxMercenaryCnt = (byte)(helpers.Heads == 0 ? War.Mercenary_Recruitment_Max : helpers.Heads),
            };
            record.ListSiegeWarMercenaryApplicantData.AddRange(helpers.Offers
                .Select(static offer => offer.Fill(new CSiegeWarMercenaryApplicant())));
            // Helpers without deeds in the siege are shown as logged out, with a contribution of
            // 0.
            record.ListSiegeWarEmployementData.AddRange(helpers.Hired.Select(hired => hired.Fill(new CSiegeWarMercenaryEmployment
            {
                m_eCurState = Siege.Deeds(hired.Player) == null ? CSiegeWarMercenaryEmployment.E_CurState.e_Log_Out
                    : CSiegeWarMercenaryEmployment.E_CurState.e_JoinUs,
                m_nContribution = Siege.Deeds(hired.Player) ?? 0,
            })));
            answer = Answers.SC_SIEGE_MERCENARY_LIST_ACK(0, ERR_SUCCESS, record);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_SIEGE_MERCENARY_RECRUIT_SETTING_REQ)]
    private void Terms(Hero hero, uint castle)
    {
        Helpers? helpers = Led(hero, castle);
        hero.Send(helpers == null
            ? Answers.SC_SIEGE_MERCENARY_RECRUIT_SETTING_ACK(0, ERR_NO_PERMISSION)
            : Answers.SC_SIEGE_MERCENARY_RECRUIT_SETTING_ACK(0, 0, helpers.Terms(hero.Guild!.HeldForHelpers)));
    }

    /// <summary>Looks for helpers. The highest possible cost is taken at once, and kept until the war is over.</summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_RECRUIT_REQ)]
    private void Seek(Hero hero, uint castle, bool unused, byte heads, byte whom, int pay, int victory)
    {
        // Led also creates the record if there is none, so the terms below always have a place
        // once permission is given.
        Helpers? helpers = Led(hero, castle);
        // Fixed pay for all heads times the option, plus the victory pay once: with pay 100, 5
        // heads, option 3 and victory 1000 it is 1500 + 1000 = 2500. Calculated as long so that
        // large requests don't overflow before they are checked.
        long cost = (long)pay * heads * War.Money_Fixed_Pay_Value_Option + victory;
        // The missing record must be tested first, as the later checks read it. Heads and both
        // payments have the present terms as their lower limit, so a guild can raise an offer but
        // not lower it. The diamonds already kept count as available, because Hold gives them back
        // before taking the new cost.
        Protocol.ErrorCode result = helpers == null ? ERR_NO_PERMISSION
            : Siege.FoughtOverBy(helpers.Guild) == 0 ? ERR_MERC_RECRUIT_END
            : heads < Math.Max(War.Mercenary_Recruitment_Min, helpers.Heads)
                || heads > War.Mercenary_Recruitment_Max ? ERR_OVER_RECRUIT_COUNT_RANGE
            : whom > (int)CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType.e_ExeceptionEnemyGuild ? ERR_WRONG_RECRUIT_TYPE
            : victory < Math.Max(War.Mercenary_Reward_Value_Min, helpers.VictoryPay)
                || victory > War.Mercenary_Reward_Value_Max ? ERR_OVER_WIN_REWARD_RANGE
            : pay < Math.Max(War.Money_Fixed_Pay_Value_Min, helpers.Pay) || pay > War.Money_Fixed_Pay_Value_Max ? ERR_OVER_JOIN_REWARD_RANGE
            : hero.Account.Diamonds + hero.Guild!.HeldForHelpers < cost ? ERR_NO_CASH
            : ERR_SUCCESS;
        if (result == ERR_SUCCESS)
        {
            helpers!.Seeks = true;
            helpers.Heads = heads;
            helpers.Whom = (CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType)whom;
            helpers.Pay = pay;
            helpers.VictoryPay = victory;
            Hold(hero, hero.Guild!, (int)cost);
        }
        hero.Send(Answers.SC_SIEGE_MERCENARY_RECRUIT_ACK(0, result));
    }

    /// <summary>
    /// Ends the search but leaves hired helpers and the kept diamonds alone; the diamonds are
    /// returned in Settle.
    /// </summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_RECRUIT_END_REQ)]
    private void Stop(Hero hero, uint castle)
    {
        Helpers? helpers = Led(hero, castle);
        Protocol.ErrorCode result = helpers == null ? ERR_NO_PERMISSION : helpers.Seeks ? ERR_SUCCESS : ERR_MERC_RECRUIT_END;
        if (result == ERR_SUCCESS)
        {
            Stop(helpers!);
        }
        hero.Send(Answers.SC_SIEGE_MERCENARY_RECRUIT_END_ACK(0, result));
    }

    [Request(Protocol.CS_SIEGE_MERCENARY_APPORVAL_REQ)]
    private void Hire(Hero hero, uint castle, uint player) =>
        Decide(hero, castle, player, Answers.SC_SIEGE_MERCENARY_APPORVAL_ACK, Answers.SC_SIEGE_MERCENARY_APPORVAL_ACK,
            static helpers => helpers.Offers, (helpers, person) =>
            {
                // The limit is checked here and not when people apply, so there can be more
                // applicants than places.
                if (helpers.Hired.Count >= helpers.Heads)
                {
                    return ERR_MERCENARY_COUNT_OVER;
                }
                helpers.Hired.Add(person);
                Siege.Come(person, helpers.Guild);
                // Made-up helpers have no entry in _offers and need no news. For a player, Take
                // also withdraws the applications to other guilds; this guild's own list is left
                // to Decide.
                if (_offers.ContainsKey((person.Player, helpers.Guild))) // a player, who may be absent
                {
                    Take(person.Player, helpers.Castle, helpers.Guild);
                }
                return ERR_SUCCESS;
            });

    [Request(Protocol.CS_SIEGE_MERCENARY_REJECT_REQ)]
    private void Refuse(Hero hero, uint castle, uint player) =>
        Decide(hero, castle, player, Answers.SC_SIEGE_MERCENARY_REJECT_ACK, Answers.SC_SIEGE_MERCENARY_REJECT_ACK,
            static helpers => helpers.Offers, (helpers, person) =>
            {
                Refuse(person.Player, helpers.Castle, helpers.Guild);
                return ERR_SUCCESS;
            });

    /// <summary>Dismisses a helper before the fight begins.</summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_CANCEL_REQ)]
    private void Cancel(Hero hero, uint castle, uint player) =>
        Decide(hero, castle, player, Answers.SC_SIEGE_MERCENARY_CANCEL_ACK, Answers.SC_SIEGE_MERCENARY_CANCEL_ACK,
            static helpers => helpers.Hired, (helpers, person) =>
            {
                // Together with Banish this splits time at the start of the siege: before it only
                // Cancel works, and from that very moment only Banish.
                if (ServerClock.Now >= Castles.Starts(helpers.Castle))
                {
                    return ERR_NOT_TIME_TO_USE;
                }
                SendAway(person, helpers, Answers.SC_SIEGE_MERCENARY_CANCEL_NOTI);
                return ERR_SUCCESS;
            });

    /// <summary>Dismisses a helper during the fight.</summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_BANISH_REQ)]
    private void Banish(Hero hero, uint castle, uint player) =>
        Decide(hero, castle, player, Answers.SC_SIEGE_MERCENARY_BANISH_ACK, Answers.SC_SIEGE_MERCENARY_BANISH_ACK,
            static helpers => helpers.Hired, (helpers, person) =>
            {
                if (ServerClock.Now < Castles.Starts(helpers.Castle))
                {
                    return ERR_NOT_MEET_BANISH_CONDITION;
                }
                SendAway(person, helpers, Answers.SC_SIEGE_MERCENARY_BANISH_NOTI);
                return ERR_SUCCESS;
            });

    /// <summary>
    /// Shows the result of the last settled war to members of the guild itself; others get an empty
    /// list. Deeds and rewards come from Settle, so an unpaid record is not shown.
    /// </summary>
    [Request(Protocol.CS_SIEGE_MERCENARY_CONTRIBUTION_LIST_REQ)]
    private void Rewards(Hero hero, uint castle, uint guild)
    {
        Helpers? helpers = hero.Guild?.Uid == guild
            ? _all.FindLast(entry => entry.Castle == castle && entry.Guild == guild && entry.IsPaid)
            : null;
        Helper[] people = [.. helpers?.Hired ?? [], .. helpers?.Gone ?? []];
        List<CSiegeWarMercenaryContributionReward> rewards = [];
        foreach (Helper person in people)
        {
            // The record can't be null here, since without one there are no people to go through.
            // Those who left or were dismissed are listed with a reward of 0.
            bool gone = helpers!.Gone.Contains(person);
            rewards.Add(new CSiegeWarMercenaryContributionReward
            {
                m_nMercenaryId = person.Number, m_byClass = person.Class, m_byState = (byte)(gone ? 1 : 0),
                m_nContribution = person.Deeds, m_nReward = gone ? 0 : helpers.RewardEach,
            });
        }
        hero.Send(Answers.SC_SIEGE_MERCENARY_CONTRIBUTION_LIST_ACK(0, 0, 1, rewards));
    }

    /// <summary>
    /// Skips paid records, which stay in _all just for Rewards.
    /// </summary>
    private Helpers? Find(uint castle, uint guild) =>
        _all.Find(helpers => helpers.Castle == castle && helpers.Guild == guild && !helpers.IsPaid);

    /// <summary>The helpers of an attacking guild, for its master; null for all others.</summary>
    private Helpers? Led(Hero hero, uint castle)
    {
        // IsMaster comes first, since the last test needs the hero to have a guild.
        if (!IsMaster(hero) || Castles.Phase(castle) != e_WarStart || !Castles.Attackers(castle).Contains(hero.Guild!.Uid))
        {
            return null;
        }
        if (Find(castle, hero.Guild.Uid) is not { } helpers)
        {
            // Old records of the guild go when a new one is made, so its last results can be seen
            // in Rewards until the master first opens the lists of a new war.
            _all.RemoveAll(old => old.Guild == hero.Guild.Uid);
            _all.Add(helpers = new Helpers(castle, hero.Guild.Uid));
        }
        return helpers;
    }

    /// <summary>Whether the guild is led by a player, who decides about applications. Other guilds accept everybody.</summary>
    private bool IsPlayers(uint guild) =>
        Book.Find(guild)?.Master is { } master
            && World.Accounts.Accounts.Exists(account => account.Characters.Exists(character => character.Uid == master.Uid));

    /// <summary>Whether a guild looks for helpers. Guilds that have lost their lantern don't any more.</summary>
    private bool Hires(uint castle, uint guild) =>
        Siege.FoughtOverBy(guild) == castle && (!IsPlayers(guild) || Find(castle, guild)?.Seeks == true);

    /// <summary>
    /// A guild that isn't in the book wants nobody. The first type demands an allied guild, the
    /// second also takes players without a guild, and any other type takes all but members of enemy
    /// guilds.
    /// </summary>
    private bool Wants(Helpers helpers, Guild? of) => Book.Find(helpers.Guild) is { } guild && helpers.Whom switch
    {
        CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType.e_OnlyAllianceGuild => of != null && guild.Allies.Contains(of.Uid),
        CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType.e_AlianceGuildWithNoGuildUser => of == null || guild.Allies.Contains(of.Uid),
        _ => of == null || !guild.Enemies.Contains(of.Uid),
    };

    private Hero? Master(uint guild) => Book.Find(guild)?.Master is { } master ? Book.Hero(master.Uid) : null;

    /// <summary>
    /// Adds a made-up applicant, who has no entry in _offers and so gets no messages.
    /// </summary>
    private void Offer(Helpers helpers)
    {
        _number++;
        // The argument is the distance of the new ID from Rival.FirstUid, 1000 plus the number, so
        // the class follows from the ID.
        byte playerClass = Rival.ClassOf(FirstStranger - Rival.FirstUid + _number);
        // The remainder is 0 to 16, so power is 12 to 28 times 70, like that of a player of level
        // 12 to 28. Number 4 gives 20 % 17 = 3, and 15 * 70 = 1050.
        int power = (12 + _number * 5 % 17) * PowerEach;
        helpers.Offers.Add(new Helper((uint)(FirstStranger + _number), _number, playerClass, power));
    }

    /// <summary>
    /// Common path of Hire, Refuse, Cancel and Banish: finds the person in the list chosen by
    /// among, lets act check and carry out the decision, and answers with agree or refuse.
    /// </summary>
    private void Decide(Hero hero, uint castle, uint player, Func<int, Protocol.ErrorCode, CNetMsg> refuse,
        Func<int, Protocol.ErrorCode, int, int, int, CNetMsg> agree, Func<Helpers, List<Helper>> among,
        Func<Helpers, Helper, Protocol.ErrorCode> act)
    {
        Helpers? helpers = Led(hero, castle);
        Helper? person = helpers == null ? null : among(helpers).Find(entry => entry.Player == player);
        Protocol.ErrorCode result = helpers == null ? ERR_NO_PERMISSION : person == null ? ERR_NOT_EXIST_MERCENARY : act(helpers, person);
        if (result == ERR_SUCCESS)
        {
            // Removal comes after act has succeeded, so a refused decision leaves the list as it
            // was, and act needn't remove the person itself.
            among(helpers!).Remove(person!);
            hero.Send(agree(0, result, (int)castle, (int)hero.Guild!.Uid, (int)player));
        }
        else
        {
            hero.Send(refuse(0, result));
        }
    }

    /// <summary>Accepts an application. The player's other applications are removed.</summary>
    private void Take(uint player, uint castle, uint guild)
    {
        // Copied to an array because the loop removes entries from the dictionary it searches.
        foreach ((uint Player, uint Guild) other in _offers.Keys
            .Where(offer => offer.Player == player && offer.Guild != guild && _offers[offer] == e_Request_Execute)
            .ToArray())
        {
            // Removed rather than marked as rejected, so a player who leaves this employer can
            // still apply to those guilds.
            _offers.Remove(other);
            Find(castle, other.Guild)?.Offers.RemoveAll(offer => offer.Player == player);
        }
        _waiting.RemoveAll(offer => offer.Player == player);
        _offers[(player, guild)] = e_Request_Complete;
        // An absent player gets no message now; Greet sends it when they come.
        if (Book.Hero(player) is { } hero)
        {
            TellHired(hero, castle, guild);
        }
    }

    private static void TellHired(Hero hero, uint castle, uint guild)
    {
        hero.Send(Answers.SC_SIEGE_MERCENARY_APPROVE_NOTI(0, castle, guild, 0));
    }

    private void Stop(Helpers helpers)
    {
        helpers.Seeks = false;
        // Refuse changes states and sends news but leaves the list alone, so the list can be
        // walked here and emptied afterwards.
        helpers.Offers.ForEach(offer => Refuse(offer.Player, helpers.Castle, helpers.Guild));
        helpers.Offers.Clear();
    }

    private void Refuse(uint player, uint castle, uint guild)
    {
        Tell(player, guild, e_Request_Mercenary_Reject, Answers.SC_SIEGE_MERCENARY_REJECT_NOTI(0, 0, 0, (byte)Team(castle, guild)));
    }

    /// <summary>
    /// Used by both kinds of dismissal. The person is added to those who are gone, while Decide
    /// takes them off the hired list. The state set here makes Apply answer that the player is
    /// banished.
    /// </summary>
    private void SendAway(Helper person, Helpers helpers, Func<int, int, int, int, CNetMsg> say)
    {
        helpers.Gone.Add(person);
        Tell(person.Player, helpers.Guild, e_Request_Ban_Cancel, say(0, 0, 0, Team(helpers.Castle, helpers.Guild)));
        Siege.Release(person.Player);
    }

    /// <summary>
    /// Attackers are numbered from 2 in their order, as in Sides: the first is 2 and the second 3.
    /// A guild that isn't an attacker gives -1 + 2 = 1.
    /// </summary>
    private int Team(uint castle, uint guild) => Castles.Attackers(castle).ToList().IndexOf(guild) + 2;

    private void Tell(uint player, uint guild, CSiegeWarRecruitment.E_ApplyState state, CNetMsg news)
    {
        // Made-up helpers have no entry, so callers can pass anyone from a list without asking who
        // is a player.
        if (_offers.ContainsKey((player, guild)))
        {
            _offers[(player, guild)] = state;
            Book.Hero(player)?.Send(news);
        }
    }

    private static void Dismiss(Helpers? helpers, uint player)
    {
        if (helpers?.Hired.Find(person => person.Player == player) is { } person)
        {
            helpers.Hired.Remove(person);
            helpers.Gone.Add(person);
        }
    }

    private static void TellLeft(Hero hero, uint castle, uint guild, uint player)
    {
        hero.Send(Answers.SC_SIEGE_MERCENARY_LEAVE_NOTI(0, (int)castle, guild, (int)player, 0));
    }

    /// <summary>Pays the helpers after the war, and returns the rest of the diamonds.</summary>
    private void Settle(Helpers helpers)
    {
        // Hired people who never came to the siege are moved out first, so they are neither paid
        // nor counted in the cost below.
        helpers.Hired.FindAll(person => Siege.Deeds(person.Player) == null).ForEach(person => Dismiss(helpers, person.Player));
        // Those who are gone get their deeds noted too, because Rewards lists them as well.
        helpers.Hired.Concat(helpers.Gone).ToList().ForEach(person => person.Deeds = Siege.Deeds(person.Player) ?? 0);
        helpers.IsPaid = true;
        helpers.Seeks = false;
        // Set before RewardEach is read for the payments and the rest.
        helpers.HasWon = Castles.Keeper(helpers.Castle) == helpers.Guild;
        foreach (Helper person in helpers.Hired)
        {
            Pay(person.Player, helpers.RewardEach);
        }
        if (Book.Find(helpers.Guild) is { } guild && guild.Master is { } master)
        {
            // What was kept less what was paid: 2500 kept and 3 helpers at 400 leave 1300. It is
            // never below 0.
            int left = Math.Max(0, guild.HeldForHelpers - helpers.Hired.Count * helpers.RewardEach);
            // Set to 0 so that Greet doesn't return the same diamonds again.
            guild.HeldForHelpers = 0;
            // The rest goes to the account of the guild's present master, who needn't be in the
            // world.
            if (World.Accounts.Accounts.Find(account => account.Characters.Exists(character => character.Uid == master.Uid)) is { } account)
            {
                account.Diamonds += left;
            }
        }
    }

    private void Pay(uint player, int diamonds) =>
        World.Get<PostRequests>().Send(player, Letter.Present("post_helper", EPostAttachType.PAT_CASH, (uint)diamonds));

    private static void Hold(Hero hero, Guild guild, int diamonds)
    {
        // Gives back what was kept and takes the new sum in one step. With 2000 in the account,
        // 500 kept and a new sum of 2400, the account changes by -1900 to 100. A sum of 0 returns
        // everything.
        hero.Account.Diamonds += guild.HeldForHelpers - diamonds;
        guild.HeldForHelpers = diamonds;
    }
}
