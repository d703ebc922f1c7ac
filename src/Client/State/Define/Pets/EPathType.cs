/*
 * Says whether a path is for a monster or a player.
 */
namespace Tiv;

internal enum EPathType
{
    PT_NONE,
    PT_MONSTER,
    PT_PLAYER,
}
