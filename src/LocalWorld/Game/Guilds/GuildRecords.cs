/*
 * Copies the state of a guild, its members, its applicants and its lamps into new network records
 * and keeps nothing between calls. Listed, Ranked and Applied share the generic Fill for the
 * public part of a guild, while Mine and Whole build a short and a full record for one of its
 * members. GuildBook supplies what a guild can't tell by itself: its rank, its castle, its upkeep
 * and the effects of its lamps. Lamps and tasks are matched by index, so their order must be the
 * same in the tables, the guild and the record.
 */
using static Tiv.CNetData;

namespace Tiv.LocalWorld.Game;

/// <summary>Converts guilds into the form that clients read.</summary>
internal static class GuildRecords
{
    public static CGuildData Listed(GuildBook book, Guild guild) => Fill(new CGuildData(), book, guild);

    /// <summary>The former place isn't known, so it is given as the present one.</summary>
    public static CGuildRankData Ranked(GuildBook book, Guild guild)
    {
        CGuildRankData record = Fill(new CGuildRankData(), book, guild);
        // Must follow Fill, which works out the present place.
        record.m_nGuildLastRanking = record.m_nGuildRanking;
        return record;
    }

    public static CGuildJoinWaitData Applied(GuildBook book, Guild guild, GuildApplicant applicant)
    {
        CGuildJoinWaitData record = Fill(new CGuildJoinWaitData(), book, guild);
        // The time at which the player applied; the rest describes the guild that received the
        // application.
        record.m_CtrateTime = applicant.Since;
        return record;
    }

    public static CGuildAllianceData Other(Guild guild) => new()
    {
        m_nGuildUID = guild.Uid, m_nGuildMark = guild.Mark, m_GuildName = guild.Name, m_nGuildLevel = guild.Level,
        m_GuildMasterName = guild.Master?.Name ?? "",
    };

    public static CGuildMyInfo Mine(GuildBook book, Guild guild, GuildMember me, int chatHost)
    {
        var record = new CGuildMyInfo
        {
            m_nGuildUID = guild.Uid, m_strGuildName = guild.Name, m_sGuildMark = guild.Mark, m_nGuildLevel = guild.Level,
            m_byGuildUserPosition = (byte)me.Position,
            m_nDomainID = guild.Domain, m_byHaveCastle = (byte)(book.CastleOf(guild) == null ? 0 : 1), m_nHostGuildUID = chatHost,
            m_bIsPaidUpkeepGold = book.IsPaid(guild),
        };
        // CopyTo throws if the target array is too short, so the set is cut to the limit first.
        // Places without a guild keep their initial value.
        guild.Allies.Take(MAX_GUILD_ALLIANCE_CNT).ToArray().CopyTo(record.m_nAllianceGuild, 0);
        guild.Enemies.Take(MAX_GUILD_ENEMY_CNT).ToArray().CopyTo(record.m_nEnemyGuild, 0);
        for (int lamp = 0; lamp < guild.Lamps.Length; lamp++)
        {
            // The effect comes from the tables and the end time from the guild, so the tables need
            // at least as many lamps as the guild, or the index fails.
            record.m_nPremiumBuffID[lamp] = book.Tables.Lamps[lamp].Buff;
            record.m_lPremiumBuffEndTime[lamp] = guild.Lamps[lamp].Until;
        }
        for (int slot = 0; slot < guild.Tasks.Length; slot++)
        {
            record.m_nGuildShareMissionIndex[slot] = guild.Tasks[slot].Mission;
            record.m_nGuildShareMissionState[slot] = (uint)guild.Tasks[slot].State;
        }
        return record;
    }

    public static CGuildMyData Whole(GuildBook book, Guild guild, GuildMember me)
    {
        int today = Purchases.Today;
        // The present day is sent as the day of the last donation too, whether or not the member
        // gave anything. The map of the hall is 0 unless the hall is rented, and that of the
        // castle is 0 without one. Upkeep is 1000 for each level, such as 5000 at level 5, but 0
        // up to the free level.
        var record = new CGuildMyData
        {
            m_nGuildUID = guild.Uid, m_GuildName = guild.Name, m_nGuildMark = guild.Mark,
            m_nGuildLevel = guild.Level, m_lGuildExp = guild.Exp, m_nGuildRanking = Place(book, guild), m_GuildGold = guild.Fund,
            m_nGuildMasterUIID = guild.Master?.Uid ?? 0, m_GuildMasterName = guild.Master?.Name ?? "",
            m_nCurMemberCount = guild.Members.Count, m_GuildGreeting = guild.Introduction, m_GuildNotice = guild.Notice,
            m_byJoinType = (byte)guild.Joining, m_nTodayAttendCnt = guild.Present,
            m_nYesterdayAttendCnt = guild.PresentYesterday, m_tAgitEndTime = guild.HallUntil,
            m_nAgitMapID = GuildHallRequests.IsRented(guild) ? (int)GuildHallRequests.Hall : 0,
            m_nToday = today, m_nAttendRecieveDay = me.Attended,
            m_nGroupAttendRecieveDay = me.Rewarded, m_nDonationLastDay = today, m_nDonationCnt = me.GiftsToday.Now,
            m_nContributePoint = me.Contribution, m_tMyJoinTime = me.Joined,
            m_lUpkeepGold = book.Upkeep(guild), m_bIsPaidUpkeepGold = book.IsPaid(guild), m_tUpkeepGoldRewardDate = guild.LastUpkeepGift,
            m_byUpkeepGoldPayType = (byte)(guild.PaysByItself ? EExpensePayType.TYPE_AUTO : EExpensePayType.TYPE_MANUAL),
            m_lPaidUpkeepGold = guild.UpkeepPaid, m_bGuildRecommendRegist = guild.IsPromoted,
            m_nHaveCastleId = (int)(book.CastleOf(guild)?.Map ?? 0),
        };
        Fill(record.GuildAlliance, guild.Allies);
        Fill(record.GuildEnemy, guild.Enemies);
        for (int lamp = 0; lamp < guild.Lamps.Length; lamp++)
        {
            record.PremiumBuff[lamp] = Lamp(book.Tables.Lamps[lamp].Buff, guild.Lamps[lamp]);
        }
        return record;

        // Inside Whole this local function hides the generic Fill of the class.
        void Fill(SortedDictionary<int, CGuildAllianceData> slots, HashSet<uint> guilds)
        {
            foreach (uint uid in guilds)
            {
                if (book.Find(uid) is { } other)
                {
                    // The count before the insertion is the next free key, so keys run from 0
                    // without gaps. Numbers of guilds that no longer exist are skipped: of three
                    // allies with the second one gone, the others get keys 0 and 1.
                    slots[slots.Count] = Other(other);
                }
            }
        }
    }

    public static CPremiumBuffData Lamp(uint buff, GuildLamp lamp)
    {
        // Buyers whose time is over drop out and the later ones move up. With end times 100 and
        // 200 and a present time of 150, the second buyer is sent as the first. Missing buyers
        // become 0 and empty names, and those after the third aren't sent.
        List<LampBuyer> buyers = lamp.Waiting(ServerClock.Now);
        LampBuyer? first = buyers.ElementAtOrDefault(0);
        LampBuyer? second = buyers.ElementAtOrDefault(1);
        LampBuyer? third = buyers.ElementAtOrDefault(2);
        return new CPremiumBuffData
        {
            m_nPremiumBuffID = buff, m_tPremiumBuffEndTime = lamp.Until, m_n1stPlayerUID = first?.Uid ?? 0,
            m_n2stPlayerUID = second?.Uid ?? 0, m_n3stPlayerUID = third?.Uid ?? 0,
            m_ch1stPlayerName = first?.Name ?? "", m_ch2stPlayerName = second?.Name ?? "", m_ch3stPlayerName = third?.Name ?? "",
            m_nPlayer1_buff_hour = first?.Time ?? 0, m_nPlayer2_buff_hour = second?.Time ?? 0, m_nPlayer3_buff_hour = third?.Time ?? 0,
        };
    }

    /// <param name="lastOff">When the member last signed out; null if they are in the world.</param>
    public static CGuildMember Member(GuildMember member, long? lastOff)
    {
        long now = ServerClock.Now;
        // The two times also show whether the member is in the world. For null, the subtraction
        // gives null too, so the last arrival is now and the last departure a second earlier. For
        // a departure at 5000, the arrival is given as 4999, just before it. Days that are still
        // -1 turn into the highest uint when cast without overflow checks.
        var record = new CGuildMember
        {
            m_nPlayerUID = member.Uid, m_strPlayerName = member.Name, m_byJobClass = member.Class,
            m_byGuildUserPosition = (byte)member.Position, m_Greeting = member.Greeting, m_JoinDateTime = member.Joined,
            m_LastOnTime = lastOff - 1 ?? now, m_LastOffTime = lastOff ?? now - 1,
            m_nAttendRecieveDay = (uint)member.Attended, m_nGroupAttendRecieveDay = (uint)member.Rewarded,
            m_nDonationLastDay = (uint)Purchases.Today,
            m_nDonationCnt = (uint)member.GiftsToday.Now, m_nContributePoint = member.Contribution,
            m_nContributePointThisweek = member.ThisWeek.Now, m_lContributePointDonationThisweek = member.GivenThisWeek.Now,
            m_lContributePointEnemyGuildPKThisweek = member.FoughtThisWeek.Now,
            m_lAccDomainTaDisCash = member.SharedDiamonds, m_lAccDomainTaxDisGold = member.SharedGold,
            m_lAccCastleTaxDisCash = member.CastleDiamonds, m_lAccCastleTaxDisGold = member.CastleGold,
            m_nRecvPresentCnt = (uint)member.Presents.Now, m_lContentPointTotal = member.EarlierRacePoints + member.RacePoints,
            m_lContentPointThisWeek = member.RacePoints, m_lWarPoint = member.FightPoints,
        };
        // The set holds the slots of tasks whose reward was taken, and each number is used
        // directly as an index into the record's array.
        foreach (int slot in member.TaskRewards)
        {
            record.m_nShareMissionRewardRecieved[slot] = 1;
        }
        return record;
    }

    /// <summary>
    /// Counts the guilds ahead in the ranking, so the strongest gets 0 + 1 = 1. Guilds with equal
    /// level and experience are ordered by number and never share a place. A guild that isn't in
    /// the book would come after the last one. Each call sorts the guilds again, so filling a long
    /// list repeats that work for every record.
    /// </summary>
    private static uint Place(GuildBook book, Guild guild) => (uint)(book.Ranking.TakeWhile(other => other != guild).Count() + 1);

    /// <summary>
    /// Returns the record it was given with its own type, so that callers can go on to set the
    /// fields of a derived record.
    /// </summary>
    private static T Fill<T>(T record, GuildBook book, Guild guild) where T : CGuildData
    {
        record.m_nGuildUID = guild.Uid;
        record.m_GuildName = guild.Name;
        record.m_nGuildMark = guild.Mark;
        record.m_nGuildLevel = guild.Level;
        record.m_lGuildExp = guild.Exp;
        record.m_nGuildRanking = Place(book, guild);
        record.m_nGuildMasterUIID = guild.Master?.Uid ?? 0;
        record.m_GuildMasterName = guild.Master?.Name ?? "";
        record.m_nCurMemberCount = guild.Members.Count;
        record.m_GuildGreeting = guild.Introduction;
        record.m_byJoinType = (byte)guild.Joining;
        record.m_bRecommend = guild.IsPromoted;
        return record;
    }
}
