/*
 * Changes of rank, numbered 1 to 4 in sequence and not as bits: 3 is RANK_UP, not a combination of
 * 1 and 2.
 */
namespace Tiv;

internal enum RankingMask
{
    RANK_NONE = 1,
    RANK_NEW,
    RANK_UP,
    RANK_DOWN,
}
