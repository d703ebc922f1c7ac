/*
 * Harmful states from 1 to 10; BK_MAX (11) is the length of an array indexed by them.
 */
namespace Tiv;

internal enum EBuffKind
{
    BK_NONE,
    BK_POISON,
    BK_BLEED,
    BK_BURN,
    BK_STUN,
    BK_SLEEP,
    BK_HOLD,
    BK_STONE,
    BK_SILENCE,
    BK_POLLUTION,
    BK_FROSTBITE,
    BK_MAX,
}
