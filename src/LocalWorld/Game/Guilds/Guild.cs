namespace Tiv.LocalWorld.Game;

/// <summary>A guild as it is saved.</summary>
internal sealed class Guild
{
    private const int WeeksGold = 12_000, WeeksDiamonds = 40;

    public uint Uid { get; set; }
    public string Name { get; set; } = "";
    public short Mark { get; set; } = 1;
    public int Level { get; set; } = 1;
    public long Exp { get; set; }
    public long Fund { get; set; }
    public string Introduction { get; set; } = "";
    public string Notice { get; set; } = "";
    public EGuildJoinType Joining { get; set; } = EGuildJoinType.MANUAL_JOIN;

    /// <summary>The guild was renamed by the operators, and may choose a new name.</summary>
    public bool NeedsName { get; set; }

    /// <summary>Time until which the guild is at the top of lists.</summary>
    public long PromotedUntil { get; set; }
    public List<GuildMember> Members { get; set; } = [];
    public List<GuildApplicant> Applicants { get; set; } = [];

    /// <summary>Numbers of other guilds: allies, hostile guilds, and those that were asked to become allies.</summary>
    public HashSet<uint> Allies { get; set; } = [];
    public HashSet<uint> Enemies { get; set; } = [];
    public HashSet<uint> Asked { get; set; } = [];

    /// <summary>The last day with a visit, the number of members who came on it, and on the day before.</summary>
    public int Today { get; set; }
    public int Present { get; set; }
    public int PresentYesterday { get; set; }
    public long HallUntil { get; set; }
    public GuildLamp[] Lamps { get; set; } = [new(), new(), new()];

    /// <summary>The last week for which the upkeep was paid.</summary>
    public int PaidWeek { get; set; } = -1;
    public bool PaysByItself { get; set; }
    public long UpkeepPaid { get; set; }
    public long LastUpkeepGift { get; set; } = -1;

    public GuildTask[] Tasks { get; set; } = [.. Enumerable.Range(0, CNetData.MAX_GUILD_SHARE_MISSION_CNT)
        .Select(static _ => new GuildTask())];
    public int TaskWeek { get; set; }
    public Dictionary<uint, GuildRaid> Raids { get; set; } = [];

    public List<GuildLot> Lots { get; set; } = [];
    public List<GuildSale> Sales { get; set; } = [];
    public Dictionary<uint, Purchases> Presents { get; set; } = [];
    public List<GuildPresent> PresentLog { get; set; } = [];

    public bool Races { get; set; }
    public long[] RacePoints { get; set; } = new long[5];

    /// <summary>Gold paid for a place in the Three-Bridge Argument; 0 once the first fight has begun.</summary>
    public long BridgeBid { get; set; }

    /// <summary>Gold paid for a place in the fight for the domain.</summary>
    public long DomainBid { get; set; }

    /// <summary>The week to which the race's points belong.</summary>
    public int RaceWeek { get; set; }

    /// <summary>Result of the last race; place 0 if the guild didn't take part.</summary>
    public int LastRacePlace { get; set; }
    public long LastRacePoints { get; set; }

    /// <summary>The guild's domain (0 for none), and the part of its tax that hasn't been shared out.</summary>
    public uint Domain { get; set; }
    public long TaxGold { get; set; }
    public long TaxDiamonds { get; set; }
    public int SharedOn { get; set; }

    /// <summary>The master's diamonds for hired helpers. They are kept until the war is over.</summary>
    public int HeldForHelpers { get; set; }
    public List<GuildHandout> Handouts { get; set; } = [];
    public List<GuildGrudge> Grudges { get; set; } = [];

    public GuildMember? Master => Members.Find(static member => member.Position == EGuildUserPosition.GUP_MASTER);
    public bool IsPromoted => PromotedUntil > ServerClock.Now;

    /// <summary>Last week's tax of a domain, even if it has been shared out already.</summary>
    public static (int Gold, int Diamonds) LastWeeksTax(bool held) => held ? (WeeksGold, WeeksDiamonds) : default;

    /// <summary>Takes over a domain with a week's tax, or gives it up with 0. What hasn't been shared out yet stays.</summary>
    public void Hold(uint domain)
    {
        Domain = domain;
        (int gold, int diamonds) = LastWeeksTax(domain != 0);
        TaxGold += gold;
        TaxDiamonds += diamonds;
    }

    public GuildMember? Find(uint player) => Members.Find(member => member.Uid == player);
    public GuildMember? Find(string name) => Members.Find(member => member.Name == name);

    /// <summary>The member's share of a distribution, from 0 to 1.</summary>
    public double Share(GuildMember member, SharedBy by)
    {
        long all = Members.Sum(Weight);
        return all == 0 ? 0 : (double)Weight(member) / all;

        long Weight(GuildMember of) => by switch
        {
            SharedBy.Master => of.Position == EGuildUserPosition.GUP_MASTER ? 1 : 0,
            SharedBy.Contribution => of.ThisWeek.Now,
            SharedBy.Fights => of.FightPoints,
            _ => 1,
        };
    }
}

/// <summary>The client uses these numbers for the tax of a domain. For that of a castle they begin with 0.</summary>
internal enum SharedBy
{
    Master = 1, Heads, Contribution, Fights,
}

internal sealed class GuildMember
{
    public uint Uid { get; set; }
    public string Name { get; set; } = "";
    public byte Class { get; set; }
    public EGuildUserPosition Position { get; set; } = EGuildUserPosition.GUP_MEMBER;
    public string Greeting { get; set; } = "";
    public long Joined { get; set; }
    public long Contribution { get; set; }
    public Purchases ThisWeek { get; set; } = new();
    public Purchases GivenThisWeek { get; set; } = new();

    /// <summary>Fights against players of hostile guilds.</summary>
    public Purchases FoughtThisWeek { get; set; } = new();
    public Purchases GiftsToday { get; set; } = new();
    public Purchases Presents { get; set; } = new();

    /// <summary>The last day on which the member came, and the last on which they took the reward for attendance.</summary>
    public int Attended { get; set; } = -1;
    public int Rewarded { get; set; } = -1;

    /// <summary>Number of fights for the domain in which the member took part.</summary>
    public long FightPoints { get; set; }
    public HashSet<int> TaskRewards { get; set; } = [];
    public long SharedGold { get; set; }
    public long SharedDiamonds { get; set; }
    public long CastleGold { get; set; }
    public long CastleDiamonds { get; set; }
    public long RacePoints { get; set; }

    /// <summary>Points of earlier races.</summary>
    public long EarlierRacePoints { get; set; }
    public bool RaceRewarded { get; set; }
}

internal sealed record GuildApplicant(uint Uid, string Name, byte Class, string Message, long Since);

/// <summary>A lamp of the guild, which gives an effect to all members. Members who pay while it burns get the next turn.</summary>
internal sealed class GuildLamp
{
    public List<LampBuyer> Buyers { get; set; } = [];
    public long Until { get; set; }

    /// <summary>Members whose turn is now or later.</summary>
    public List<LampBuyer> Waiting(long now) => Buyers.FindAll(buyer => buyer.Until > now);
}

internal sealed record LampBuyer(uint Uid, string Name, int Time, long Until);

internal sealed class GuildTask
{
    public uint Mission { get; set; }
    public int Count { get; set; }
    public EGuildShareMissionState State { get; set; }
    public bool Open { get; set; }
}

internal sealed record GuildRaid(long Start, long End, bool Cleared)
{
    public bool Runs => !Cleared && End > ServerClock.Now;

    /// <summary>A committee that was cleared today comes back tomorrow.</summary>
    public bool Rests => Cleared && Purchases.DayOf(End) == Purchases.Today;
}

internal sealed class GuildLot
{
    public long Uid { get; set; }
    public long Since { get; set; }
    public uint Item { get; set; }
    public int Count { get; set; } = 1;
    public int StartPrice { get; set; }
    public int People { get; set; } = 1;
    public CNetData.E_GuildAuctionState State { get; set; } = CNetData.E_GuildAuctionState.e_GuildAuctionState_Ready;
    public uint Bidder { get; set; }

    /// <summary>The highest bid of each member. The diamonds are kept until the auction of this item ends.</summary>
    public Dictionary<uint, int> Bids { get; set; } = [];
}

internal sealed record GuildSale(uint Buyer, string Name, byte Class,
    uint Item, int Price, long When, CNetData.E_GuildAuctionState Outcome);
internal sealed record GuildPresent(uint Goods, string Receiver, long Price, long When);
internal sealed record GuildHandout(int Way, long When, long Gold, long Diamonds, uint Master, string Name);

/// <summary>A member was beaten by another player, and asks the guild for revenge.</summary>
internal sealed record GuildGrudge(long Key, uint Killer, uint Asks, long Until, string Avenger = "")
{
    public bool IsOpen(long now) => Avenger.Length == 0 && Until > now;
}
