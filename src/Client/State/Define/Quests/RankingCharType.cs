/*
 * Classes in rankings: class n from 1 to 7 has the flag 1 << (n - 1) in EUseClass, and RANK_MAX is
 * 8.
 */
namespace Tiv;

internal enum RankingCharType
{
    RANK_COMMON,
    RANK_WARRIOR,
    RANK_ARCHER,
    RANK_SORCERESS,
    RANK_ROGUE,
    RANK_PALADIN,
    RANK_WARLOCK,
    RANK_LANCER,
    RANK_MAX,
}
