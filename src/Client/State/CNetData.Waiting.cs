namespace Tiv;

/// <summary>Things that wait for the player somewhere else.</summary>
internal sealed partial class CNetData
{
    /// <summary>Money of bounties can be fetched.</summary>
    public bool m_blSignalAlramRewardMoney { get; set; }

    /// <summary>What is new until the player has seen it, and what only servers know to wait.</summary>
    public HashSet<UISignal.ESignalType> ToldDots { get; } = [];

    /// <summary>Alarms whose cause stands or was heard of just now, and when the player heard them. Nobody is warned of few potions who never had many.</summary>
    public Dictionary<CUISoundManager.ESoundType, double> HeardAlarms { get; } = new() { [CUISoundManager.ESoundType.AlramPotionNum] = 0 };

    /// <summary>Drawn pets can be drawn again.</summary>
    public bool PetRepickWaits { get; set; }

    /// <summary>Adventures of pets that have ended.</summary>
    public int PetAdventureCoumpleteCount { get; set; }

    /// <summary>Sales to be settled, here and in the market of all worlds.</summary>
    public int AuctionAlartCount { get; set; }
    public int WorldAuctionAlartCount { get; set; }
}
