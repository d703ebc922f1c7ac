/*
 * Provides the tables of the guild race: schedules, descriptions, tiers, points and rewards.
 * Schedules and tiers are found by going through the rows, and a default row stands for no match.
 * The rewards need a step in between: CreateCurGuildRaceMemberRewardList picks one reward group
 * and sorts it into three dictionaries, for guild ranks, tiers and member ranks. The other methods
 * of CGuildRaceReward read only these, so they have nothing to return until it has run.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CGuildRaceInfo GuildRaceInfo { get; } = new();
    public static CGuildRaceTier GuildRaceTier { get; } = new();
    public static CGuildRaceReward GuildRaceReward { get; } = new();
    public static CGuildRaceCollosseumPoint GuildRaceCollosseumPoint { get; } = new();
    public static CGuildRaceSchedule GuildRaceSchedule { get; } = new();

    /// <summary>
    /// If no row has Active at 1, GetActiveSchedule returns a default row, which an Index of 0
    /// gives away.
    /// </summary>
    internal sealed class CGuildRaceSchedule : TableNodeDictionary<uint, SGuildRaceSchedule>
    {
        /// <summary>The first active schedule.</summary>
        public SGuildRaceSchedule GetActiveSchedule() => m_dicSrcPosition.Keys.Select(GetValue).FirstOrDefault(row => row.Active == 1);
    }

    internal struct SGuildRaceSchedule
    {
        [Cell] public uint Index;
        [Cell] public int Active;
        [Cell] public int Start_Year;
        [Cell] public int Start_Month;
        [Cell] public int Start_Day;
        [Cell] public int Report_Year;
        [Cell] public int Report_Month;
        [Cell] public int Report_Day;
        [Cell] public int End_Year;
        [Cell] public int End_Month;
        [Cell] public int End_Day;
        /// <summary>
        /// Only Monday to Friday have a column, so code that goes by the day of the week has to
        /// handle the weekend itself.
        /// </summary>
        [Cell] public uint ContentType_Mon;
        [Cell] public uint ContentType_Tue;
        [Cell] public uint ContentType_Wed;
        [Cell] public uint ContentType_Thu;
        [Cell] public uint ContentType_Fri;
    }

    internal sealed class CGuildRaceInfo : TableNodeDictionary<uint, SGuildRaceInfo>
    {
        /// <summary>
        /// For an unknown number the result is a default row, whose texts are null and not empty.
        /// </summary>
        public SGuildRaceInfo GetGuildRaceInfo(uint index) => IsKey(index) ? GetValue(index) : default;
    }

    internal struct SGuildRaceInfo
    {
        [Cell] public uint Index;
        [Cell] public int GuildRaceType;
        [Cell] public string GuildRaceName;
        [Cell] public string GuildRaceDescription;
        [Cell] public string GuildRaceRule;
        [Cell] public string GuildRaceBanner;
    }

    internal sealed class CGuildRaceTier : TableNodeDictionary<uint, SGuildRaceTier>
    {
        public List<SGuildRaceTier> GeTierList() => [.. m_dicSrcPosition.Keys.Select(GetValue)];

        /// <summary>
        /// Both ends belong to a tier, so with 1 to 3 and 4 to 10, rank 3 is in the first. A rank
        /// outside all ranges gives a default row with null texts.
        /// </summary>
        public SGuildRaceTier GetTierInfo(int _rank) =>
            m_dicSrcPosition.Keys.Select(GetValue).FirstOrDefault(tier => tier.GuildRankMin <= _rank && _rank <= tier.GuildRankMax);
    }

    internal struct SGuildRaceTier
    {
        [Cell] public uint Index;
        [Cell] public int Tier_Group;
        [Cell] public int GuildRankMin;
        [Cell] public int GuildRankMax;
        [Cell] public string Tier_Img;
        [Cell] public string Tier_Text;
        [Cell(LocalName = true)] public string Tier_Roman;
    }

    internal sealed class CGuildRaceCollosseumPoint : TableNodeDictionary<uint, SGuildRaceCollosseumPoint>;

    internal struct SGuildRaceCollosseumPoint
    {
        [Cell] public uint Index;
        [Cell] public int Rank_Min;
        [Cell] public int Rank_Max;
        [Cell] public int RacePointIndex;
    }

    internal sealed class CGuildRaceReward : TableNodeDictionary<uint, SGuildRaceReward>
    {
        /// <summary>
        /// The three values of Reward_Category that are used here. A row with another value is
        /// passed over without an error.
        /// </summary>
        private const int GuildRank = 1;
        private const int Tier = 2;
        private const int MemberRank = 3;

        /// <summary>
        /// The key is a running number from 0 in the order of Index, not a rank. The ranks are in
        /// the row itself.
        /// </summary>
        public readonly Dictionary<int, SGuildRaceReward> m_DicGuildRaceGuildRaceRankRewards = [];
        /// <summary>
        /// Also numbered from 0 in the order of Index. The value is only the amount of race coins;
        /// items of a tier's row aren't kept.
        /// </summary>
        public readonly Dictionary<int, int> m_DicGuildRaceTierRewards = [];
        /// <summary>
        /// The key is the member's rank less 1, so the best rank has the key 0.
        /// </summary>
        public readonly Dictionary<int, SGuildRaceMemberRewardData> m_DicGuildRaceMemberRewards = [];

        /// <summary>Prepares the rewards, once schedules and rewards are loaded. If ranges of ranks overlap, the first counts.</summary>
        public void CreateCurGuildRaceMemberRewardList(uint rewardGroup)
        {
            // Emptying all three lets this run again for another group. Without it, the running
            // numbers would go on from the old count and TryAdd would keep the old members'
            // rewards.
            m_DicGuildRaceGuildRaceRankRewards.Clear();
            m_DicGuildRaceTierRewards.Clear();
            m_DicGuildRaceMemberRewards.Clear();
            // The order matters twice: it gives the guild ranks and tiers their running numbers,
            // and it decides which row comes first for a member rank.
            foreach (SGuildRaceReward row in m_dicSrcPosition.Keys.Select(GetValue)
                .Where(row => row.Reward_Group == rewardGroup)
                .OrderBy(row => row.Index))
            {
                switch (row.Reward_Category)
                {
                    case GuildRank: m_DicGuildRaceGuildRaceRankRewards.Add(m_DicGuildRaceGuildRaceRankRewards.Count, row); break;
                    case Tier: m_DicGuildRaceTierRewards.Add(m_DicGuildRaceTierRewards.Count, row.MemberData.Reward_RaceCoin); break;
                    case MemberRank:
                        // A range is spread out to one entry for each rank. If row 10 covers the
                        // ranks 1 to 3 and row 11 the ranks 3 to 5, row 10 fills the keys 0 to 2
                        // and row 11 only 3 and 4, as key 2 is taken.
                        for (int rank = row.Rank_Min; rank <= row.Rank_Max; rank++)
                        {
                            m_DicGuildRaceMemberRewards.TryAdd(rank - 1, row.MemberData);
                        }
                        break;
                }
            }
        }

        /// <summary>Ranks begin with 1 here, but with 0 in <see cref="GetCurGuildRaceMemberRewardData"/>.</summary>
        public int GetCurGuildRaceMemberRewardItemCount(int rank)
        {
            // A rank without a reward gives a default value, whose array is null; it is treated as
            // empty here. The first item decides: if its type is NONE, the result is 0 even if
            // later ones are set. Otherwise all items with a type above NONE count, so a gap in
            // second place gives 2 of 3.
            SGuildRaceMemberItemRewardData[] items = GetCurGuildRaceMemberRewardData(rank - 1).Reward_ItemInfos ?? [];
            return items.Length == 0 || items[0].Reward_Type == ERewardType.NONE
                ? 0 : items.Count(item => item.Reward_Type > ERewardType.NONE);
        }

        /// <summary>
        /// A rank without a reward gives 0 coins and null for Reward_ItemInfos, so check that array
        /// before using it.
        /// </summary>
        public SGuildRaceMemberRewardData GetCurGuildRaceMemberRewardData(int rank) => m_DicGuildRaceMemberRewards.GetValueOrDefault(rank);

        /// <summary>
        /// Returns null and not an empty list if the group has no such rewards or hasn't been
        /// prepared. The list is a copy, so changing it leaves the dictionary as it is.
        /// </summary>
        public List<SGuildRaceReward>? GetActiveGuildRaceRankRewardList() =>
            m_DicGuildRaceGuildRaceRankRewards.Count == 0 ? null : [.. m_DicGuildRaceGuildRaceRankRewards.Values];

        /// <summary>
        /// Null has the same meaning as for the guild ranks. The numbers are race coins, one for
        /// each tier row.
        /// </summary>
        public List<int>? GetActiveGuildRaceTierRewardList() =>
            m_DicGuildRaceTierRewards.Count == 0 ? null : [.. m_DicGuildRaceTierRewards.Values];
    }

    internal struct SGuildRaceReward
    {
        [Cell] public uint Index;
        [Cell] public int Reward_Group;
        [Cell] public int Reward_Category;
        [Cell] public int Rank_Min;
        [Cell] public int Rank_Max;
        /// <summary>
        /// Shared by all categories of rewards, but a tier uses only the coins in it.
        /// </summary>
        [Cell] public SGuildRaceMemberRewardData MemberData;
    }

    internal struct SGuildRaceMemberRewardData
    {
        [Cell] public int Reward_RaceCoin;
        /// <summary>
        /// A loaded row has three entries, and unused ones have the type NONE, so the length
        /// doesn't tell the number of rewards. GetCurGuildRaceMemberRewardItemCount counts them.
        /// </summary>
        [Cell(Count = 3)] public SGuildRaceMemberItemRewardData[] Reward_ItemInfos;
    }

    internal struct SGuildRaceMemberItemRewardData
    {
        [Cell] public ERewardType Reward_Type;
        [Cell] public int Reward_ID;
        [Cell] public int Reward_Count;
    }
}
