namespace Tiv.LocalWorld.Game;

/// <summary>Somebody who plays: their characters, and what all of these share.</summary>
internal sealed class Account
{
    public const int ShelfRow = 5;
    private const int FirstShelfPlaces = 50;
    private const long LeavingTime = 7 * GameTimer.TIME_ONE_DAY_SECOND;

    public uint Uid { get; set; }
    public string User { get; set; } = "";
    public int Session { get; set; }
    public uint LastPlayer { get; set; }

    /// <summary>At first enough for the Lamp Pass or three baskets: with eleven of them nobody saved for a pet any more.</summary>
    public int Diamonds { get; set; } = 300;

    /// <summary>What it has paid for a place before the Moon's Cousin, until the fight begins.</summary>
    public int PlaceBid { get; set; }

    /// <summary>Since when it is being deleted; 0 if it stays.</summary>
    public long Leaving { get; set; }

    /// <summary>Characters that were let go at once, for diamonds.</summary>
    public Purchases DirectDeletions { get; set; } = new();

    /// <summary>Code of the one it supports, and its name in the community; empty without.</summary>
    public string Sponsor { get; set; } = "";
    public string Community { get; set; } = "";
    public List<Character> Characters { get; set; } = [];

    /// <summary>What lies with the storekeeper, and how much may. All characters find it there.</summary>
    public List<Belonging> Shelves { get; set; } = [];
    public int ShelfPlaces { get; set; } = FirstShelfPlaces;

    /// <summary>Goods of the store that all characters together may have only so often.</summary>
    public Dictionary<uint, Purchases> StoreBought { get; set; } = [];

    /// <summary>When it last showed that a person plays; 0 before the first time.</summary>
    public long PersonSeen { get; set; }

    /// <summary>Gold in the bank, and how often some was moved today.</summary>
    public long Deposit { get; set; }
    public Purchases Deposits { get; set; } = new();
    public Purchases Withdrawals { get; set; } = new();

    /// <summary>The last day on which the bank sent its presents.</summary>
    public int PresentDay { get; set; }

    public bool HasLeft(long now) => Leaving != 0 && now >= Leaving + LeavingTime;

    /// <summary>Characters once had shelves of their own. Nothing that lay there or was paid for is lost.</summary>
    public void JoinShelves()
    {
        foreach (Character character in Characters)
        {
            Shelves.AddRange(character.Shelves ?? []);
            ShelfPlaces += Math.Max(0, character.ShelfPlaces - FirstShelfPlaces);
            (character.Shelves, character.ShelfPlaces) = (null, 0);
        }
        ShelfPlaces = Math.Max(ShelfPlaces, (Shelves.Count + ShelfRow - 1) / ShelfRow * ShelfRow);
    }
}
