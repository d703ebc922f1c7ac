namespace Tiv.LocalWorld.Game;

/// <summary>A player's account: their characters, and what all of these share.</summary>
internal sealed class Account
{
    public const int ShelfRow = 5;
    private const int FirstShelfPlaces = 50;
    private const long LeavingTime = 7 * GameTimer.TIME_ONE_DAY_SECOND;

    public uint Uid { get; set; }
    public string User { get; set; } = "";
    public int Session { get; set; }
    public uint LastPlayer { get; set; }

    /// <summary>A new account can pay for the Lamp Pass or for three pet baskets. When it could pay for eleven, nobody had to save for a pet.</summary>
    public int Diamonds { get; set; } = 300;

    /// <summary>Diamonds paid for a place in the fight against the Moon's Cousin. They can be paid back until the fight begins.</summary>
    public int PlaceBid { get; set; }

    /// <summary>Time at which the player asked to delete the account; 0 if it isn't being deleted.</summary>
    public long Leaving { get; set; }

    /// <summary>How often characters were deleted at once, for diamonds.</summary>
    public Purchases DirectDeletions { get; set; } = new();

    /// <summary>Code of the creator whom the player supports, and the account's code in the fan community; empty if there is none.</summary>
    public string Sponsor { get; set; } = "";
    public string Community { get; set; } = "";
    public List<Character> Characters { get; set; } = [];

    /// <summary>Things in the storage, and how many fit in. All characters of the account share it.</summary>
    public List<Belonging> Shelves { get; set; } = [];
    public int ShelfPlaces { get; set; } = FirstShelfPlaces;

    /// <summary>Purchases of store goods that are limited for the whole account.</summary>
    public Dictionary<uint, Purchases> StoreBought { get; set; } = [];

    /// <summary>When the player last passed the check that they are a person; 0 if never.</summary>
    public long PersonSeen { get; set; }

    /// <summary>Gold in the bank, and how often some was deposited or withdrawn today.</summary>
    public long Deposit { get; set; }
    public Purchases Deposits { get; set; } = new();
    public Purchases Withdrawals { get; set; } = new();

    /// <summary>The last day on which the bank sent its gifts.</summary>
    public int PresentDay { get; set; }

    public bool HasLeft(long now) => Leaving != 0 && now >= Leaving + LeavingTime;

    /// <summary>Moves the things and places of older saves, in which each character had a storage, into the shared one.</summary>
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
