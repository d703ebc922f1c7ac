/*
 * Numbers transcendence categories from 100; EPTS_MAX is 106 here but 3 in EPetTranscendState.
 */
namespace Tiv;

internal enum EPetTranscendCategory
{
    EPTC_PRIMORDIAL = 100,
    EPTC_ANCIENT,
    EPTC_MYTH,
    EPTC_PRIMORDIAL_ACHIEVE,
    EPTC_ANCIENT_ACHIEVE,
    EPTC_MYTH_ACHIEVE,
    EPTS_MAX,
}
