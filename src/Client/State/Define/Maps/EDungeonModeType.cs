/*
 * Names a dungeon's goal, such as killing everything, defending or beating the clock.
 */
namespace Tiv;

internal enum EDungeonModeType
{
    DMT_NONE,
    DMT_ALL_KILL,
    DMT_BOSS_KILL,
    DMT_DEFNCE,
    DMT_TIMEATTACK,
}
