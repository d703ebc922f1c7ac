/*
 * Numbers seven character classes from 2 to 8, after PC_COMMON, 1.
 */
namespace Tiv;

internal enum EPlayerClass
{
    PC_NONE,
    PC_COMMON,
    PC_WARRIOR,
    PC_ARCHER,
    PC_SORCERESS,
    PC_ROGUE,
    PC_PALADIN,
    PC_WARLOCK,
    PC_LANCER,
    PC_MAX,
}
