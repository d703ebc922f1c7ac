/*
 * Separates guild race rewards for ranking, tier and a member's own ranking.
 */
namespace Tiv;

internal enum EGuildRaceRewardType
{
    RankingReward = 1,
    TierReward,
    MemberRankingReward,
}
