using System.Text.Json.Serialization;

namespace Tiv.LocalWorld.Game;

/// <summary>A castle as the world keeps it: who holds it, what it earns, and who bids for it.</summary>
internal sealed class Castle
{
    /// <summary>So many guilds win a place in its war.</summary>
    public const int Places = 3;
    private const int GoldEach = 800, DiamondsEach = 3, StreakGold = 500;
    private const int Weekly = 2, DaysAWeek = 7, UsualPayment = 5;

    public uint Map { get; set; }

    /// <summary>Number of the guild; 0 for nobody.</summary>
    public uint Keeper { get; set; }

    /// <summary>The day on which it came.</summary>
    public int KeptSince { get; set; } = Purchases.Today;

    /// <summary>How many weeks in a row it has the castle, with the present one.</summary>
    [JsonIgnore] public int Weeks => Keeper == 0 ? 0 : (Purchases.Today - KeptSince) / DaysAWeek + 1;

    /// <summary>Of these, how many have brought the guild its bonus.</summary>
    public int WeeksPaid { get; set; }

    /// <summary>In percent, as are the rates that its domains pay.</summary>
    public int Tax { get; set; } = 5;
    public Dictionary<uint, int> Payments { get; set; } = [];

    /// <summary>What hasn't been shared out yet, and what came in this week.</summary>
    public long Gold { get; set; }
    public long Diamonds { get; set; }
    public Purchases WeeksGold { get; set; } = new();
    public Purchases WeeksDiamonds { get; set; } = new();
    public int CountedOn { get; set; }
    public int SharedOn { get; set; } = -1;

    /// <summary>The gold is paid when a guild bids.</summary>
    public List<CastleBid> Bids { get; set; } = [];

    [JsonIgnore] public CNetData.ESiegeWarfareProcessState Phase { get; set; } = CNetData.ESiegeWarfareProcessState.e_Bid_Going;
    [JsonIgnore] public long BidsFrom { get; set; }
    [JsonIgnore] public long BidsUntil { get; set; }
    [JsonIgnore] public long WarFrom { get; set; }
    [JsonIgnore] public IReadOnlyList<uint> Fought { get; set; } = [];

    public IEnumerable<CastleBid> Ranked => Bids.OrderByDescending(static bid => bid.Gold);
    public int GoldADay => Tax * GoldEach;
    public int DiamondsADay => Tax * DiamondsEach;

    /// <summary>The tax of a domain, which its own window names, too.</summary>
    public int Payment(uint domain) => Payments.GetValueOrDefault(domain, UsualPayment);

    /// <summary>How long it had the castle in the week before.</summary>
    public int DaysLastWeek => Math.Clamp(Purchases.Today - Purchases.Today % DaysAWeek - KeptSince, 0, DaysAWeek);
    public long Bonus(int weeks) => Math.Max(0, weeks) * StreakGold;

    /// <summary>How long it has had the castle in the present week, with today.</summary>
    public int DaysThisWeek => Math.Min(Purchases.Today - KeptSince, Purchases.Today % DaysAWeek) + 1;

    /// <summary>The tax of each day comes in, with what the domains pay.</summary>
    /// <param name="until">The last day that counts, if it isn't this one.</param>
    public void Count(long goldPaid, long diamondsPaid, int? until = null)
    {
        int last = until ?? Purchases.Today;
        int days = Keeper == 0 ? 0 : Math.Clamp(last - CountedOn, 0, DaysAWeek);
        CountedOn = last;
        (long gold, long diamonds) = (GoldADay + goldPaid, DiamondsADay + diamondsPaid);
        (Gold, Diamonds) = (Gold + days * gold, Diamonds + days * diamonds);
        int thisWeek = Math.Min(days, Purchases.Today % DaysAWeek + 1); // the others passed while nobody played
        WeeksGold.Add((int)(thisWeek * gold), Weekly);
        WeeksDiamonds.Add((int)(thisWeek * diamonds), Weekly);
    }

    /// <summary>A guild has won it, or holds it still. A new one finds the tax of a day, if nobody has had that yet.</summary>
    public void Take(uint guild)
    {
        if (guild != Keeper)
        {
            (Keeper, KeptSince, Gold, Diamonds, SharedOn, CountedOn) = (guild, Purchases.Today, 0, 0, -1, Math.Max(CountedOn, Purchases.Today - 1));
            (WeeksGold, WeeksDiamonds, WeeksPaid) = (new Purchases(), new Purchases(), 0);
        }
    }
}

internal sealed class CastleBid
{
    public uint Guild { get; set; }
    public long Gold { get; set; }

    /// <summary>It has a place in the war. Others have their gold back: 0 is left of their bid.</summary>
    public bool Won { get; set; }
}
