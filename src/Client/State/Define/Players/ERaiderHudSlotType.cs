/*
 * Puts E_NONE last, at 2, so the default value means attack.
 */
namespace Tiv;

internal enum ERaiderHudSlotType
{
    E_ATTACK,
    E_SELECT,
    E_NONE,
}
