/*
 * Chooses between the local map's list and the special teleports.
 */
namespace Tiv;

internal enum EMapShowListType
{
    ST_NONE,
    ST_LOCAL_MAP,
    ST_SPECIAL_TELEPORT,
}
