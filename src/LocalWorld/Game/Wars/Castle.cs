using System.Text.Json.Serialization;

namespace Tiv.LocalWorld.Game;

/// <summary>A castle as it is saved: its guild, its income, and the bids for it.</summary>
internal sealed class Castle
{
    /// <summary>Number of guilds that can win a place in its war.</summary>
    public const int Places = 3;
    private const int GoldEach = 800, DiamondsEach = 3, StreakGold = 500;
    private const int Weekly = 2, DaysAWeek = 7, UsualPayment = 5;

    public uint Map { get; set; }

    /// <summary>Number of the guild that holds the castle; 0 for none.</summary>
    public uint Keeper { get; set; }

    /// <summary>The day on which the guild won the castle.</summary>
    public int KeptSince { get; set; } = Purchases.Today;

    /// <summary>Number of weeks in a row for which the guild has held the castle, including this one.</summary>
    [JsonIgnore] public int Weeks => Keeper == 0 ? 0 : (Purchases.Today - KeptSince) / DaysAWeek + 1;

    /// <summary>Number of these weeks for which the guild has received its bonus.</summary>
    public int WeeksPaid { get; set; }

    /// <summary>Tax rate in per cent, and below it the rates of the domains.</summary>
    public int Tax { get; set; } = 5;
    public Dictionary<uint, int> Payments { get; set; } = [];

    /// <summary>Income that hasn't been shared out, and income of this week.</summary>
    public long Gold { get; set; }
    public long Diamonds { get; set; }
    public Purchases WeeksGold { get; set; } = new();
    public Purchases WeeksDiamonds { get; set; } = new();
    public int CountedOn { get; set; }
    public int SharedOn { get; set; } = -1;

    /// <summary>Bids for a place in the war. Guilds pay when they bid.</summary>
    public List<CastleBid> Bids { get; set; } = [];

    [JsonIgnore] public CNetData.ESiegeWarfareProcessState Phase { get; set; } = CNetData.ESiegeWarfareProcessState.e_Bid_Going;
    [JsonIgnore] public long BidsFrom { get; set; }
    [JsonIgnore] public long BidsUntil { get; set; }
    [JsonIgnore] public long WarFrom { get; set; }
    [JsonIgnore] public IReadOnlyList<uint> Fought { get; set; } = [];

    public IEnumerable<CastleBid> Ranked => Bids.OrderByDescending(static bid => bid.Gold);
    public int GoldADay => Tax * GoldEach;
    public int DiamondsADay => Tax * DiamondsEach;

    /// <summary>Tax rate of a domain.</summary>
    public int Payment(uint domain) => Payments.GetValueOrDefault(domain, UsualPayment);

    /// <summary>Number of days in the last week on which the guild held the castle.</summary>
    public int DaysLastWeek => Math.Clamp(Purchases.Today - Purchases.Today % DaysAWeek - KeptSince, 0, DaysAWeek);
    public long Bonus(int weeks) => Math.Max(0, weeks) * StreakGold;

    /// <summary>Number of days in this week on which the guild has held the castle, including today.</summary>
    public int DaysThisWeek => Math.Min(Purchases.Today - KeptSince, Purchases.Today % DaysAWeek) + 1;

    /// <summary>Adds the income of the days since the last count, with the payments of the domains.</summary>
    /// <param name="until">The last day to count; today if it isn't given.</param>
    public void Count(long goldPaid, long diamondsPaid, int? until = null)
    {
        int last = until ?? Purchases.Today;
        int days = Keeper == 0 ? 0 : Math.Clamp(last - CountedOn, 0, DaysAWeek);
        CountedOn = last;
        (long gold, long diamonds) = (GoldADay + goldPaid, DiamondsADay + diamondsPaid);
        (Gold, Diamonds) = (Gold + days * gold, Diamonds + days * diamonds);
        int thisWeek = Math.Min(days, Purchases.Today % DaysAWeek + 1); // earlier days belong to weeks in which nobody was playing
        WeeksGold.Add((int)(thisWeek * gold), Weekly);
        WeeksDiamonds.Add((int)(thisWeek * diamonds), Weekly);
    }

    /// <summary>Gives the castle to a guild, which may already hold it. A new guild gets today's tax if it wasn't counted yet.</summary>
    public void Take(uint guild)
    {
        if (guild != Keeper)
        {
            Keeper = guild;
            KeptSince = Purchases.Today;
            Gold = 0;
            Diamonds = 0;
            SharedOn = -1;
            CountedOn = Math.Max(CountedOn, Purchases.Today - 1);
            WeeksGold = new Purchases();
            WeeksDiamonds = new Purchases();
            WeeksPaid = 0;
        }
    }
}

internal sealed class CastleBid
{
    public uint Guild { get; set; }
    public long Gold { get; set; }

    /// <summary>The guild has won a place in the war. If not, it gets its gold back, and the bid is 0.</summary>
    public bool Won { get; set; }
}
