/*
 * Contests that have a ranking; RANK_MAX (3) is one above the last real value.
 */
namespace Tiv;

internal enum RankingDungeon
{
    RANK_NONE,
    RANK_COLOSSEUM,
    RANK_FREEBATTLE,
    RANK_MAX,
}
