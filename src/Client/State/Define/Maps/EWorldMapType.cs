/*
 * Classifies places on the world map, with a dungeon's inside apart from the dungeon.
 */
namespace Tiv;

internal enum EWorldMapType
{
    WT_NONE,
    WT_CASTLE,
    WT_TOWN,
    WT_FIELD,
    WT_DUNGEON,
    WT_DUNGEON_INSIDE,
}
