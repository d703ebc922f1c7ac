/*
 * Holds the tables for pet adventures: areas, episodes, specs, rewards and mileage. Areas and
 * episodes both carry an EpisodeGroup, and an episode's RewardGroup has its counterpart in a
 * reward row's RewardGroupID. No index by group is built here, so finding the members of a group
 * means going through the rows.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CPetAdventureArea PetAdventureArea { get; } = new();
    public static CPetAdventureEpisode PetAdventureEpisode { get; } = new();
    public static CPetAdventureSpec PetAdventureSpec { get; } = new();
    public static CPetAdventureReward PetAdventureReward { get; } = new();
    public static CPetAdventureMileage PetAdventureMileage { get; } = new();

    /// <summary>
    /// Looked up by int although Index in the row is uint, so code that goes from a row back to its
    /// key needs a cast. The same holds for the reward, spec and mileage tables.
    /// </summary>
    internal sealed class CPetAdventureArea : TableNodeDictionary<int, SPetAdventureArea>;

    internal struct SPetAdventureArea
    {
        [Cell] public uint Index;
        [Cell] public int Type;
        [Cell] public string MapName;
        [Cell] public EPatGrade Grade;
        [Cell] public int PetMaxCount;
        [Cell] public int BaseTime;
        [Cell] public int SpecialPetIndex;
        [Cell] public int EpisodeChangePoint;
        [Cell] public int EpisodeGroup;
    }

    internal sealed class CPetAdventureEpisode : TableNodeDictionary<int, SPetAdventureEpisode>;

    internal struct SPetAdventureEpisode
    {
        [Cell] public uint EpisodeID;
        [Cell] public int EpisodeGroup;
        /// <summary>
        /// Base and change are kept apart; nothing here combines them or limits the sum.
        /// </summary>
        [Cell] public int EpisodeRateBase;
        [Cell] public int EpisodeRateChange;
        [Cell] public string EpisodeName;
        [Cell] public int RewardGroup;
        [Cell] public string Prefab;
        [Cell] public string EpisodeText;
        [Cell] public string EpisodeIcon;
    }

    internal sealed class CPetAdventureSpec : TableNodeDictionary<int, SPetAdventureSpec>;

    internal struct SPetAdventureSpec
    {
        [Cell] public uint Index;
        [Cell] public int Type;
        [Cell] public int Value;
        [Cell] public int AdventurePoint;
    }

    internal sealed class CPetAdventureReward : TableNodeDictionary<int, SPetAdventureReward>;

    internal struct SPetAdventureReward
    {
        [Cell] public uint Index;
        [Cell] public int RewardGroupID;
        /// <summary>
        /// Stored as read: no check is made that the rows of a group add up to a fixed total.
        /// </summary>
        [Cell] public int Prob;
        [Cell] public int RewardPetExp;
        /// <summary>
        /// Item and count belong together by their number, RewardItem1 with RewardCount1. They are
        /// separate fields, so a fourth pair would also have to be added wherever the three are
        /// read.
        /// </summary>
        [Cell] public int RewardItem1;
        [Cell] public int RewardCount1;
        [Cell] public int RewardItem2;
        [Cell] public int RewardCount2;
        [Cell] public int RewardItem3;
        [Cell] public int RewardCount3;
    }

    internal sealed class CPetAdventureMileage : TableNodeDictionary<int, SPetAdventureMileage>;

    internal struct SPetAdventureMileage
    {
        [Cell] public uint Index;
        [Cell] public int ItemID;
        [Cell] public int ItemCount;
    }
}
