namespace Tiv;

/// <summary>Things that wait for the player, such as rewards in other windows.</summary>
internal sealed partial class CNetData
{
    /// <summary>True if money from bounties can be collected.</summary>
    public bool m_blSignalAlramRewardMoney { get; set; }

    /// <summary>Red dots that are kept until the player has looked, and those that only the server can know.</summary>
    public HashSet<UISignal.ESignalType> ToldDots { get; } = [];

    /// <summary>
    /// Alarms that have sounded and aren't ready to sound again, with their time. The one for few potions begins in this state, so
    /// that players who never had many aren't warned.
    /// </summary>
    public Dictionary<CUISoundManager.ESoundType, double> HeardAlarms { get; } = new() { [CUISoundManager.ESoundType.AlramPotionNum] = 0 };

    /// <summary>True if there are drawn pets that can be drawn again.</summary>
    public bool PetRepickWaits { get; set; }

    /// <summary>The number of finished pet adventures.</summary>
    public int PetAdventureCoumpleteCount { get; set; }

    /// <summary>The number of sales to collect, in this world's auction and in the cross-world one.</summary>
    public int AuctionAlartCount { get; set; }
    public int WorldAuctionAlartCount { get; set; }
}
