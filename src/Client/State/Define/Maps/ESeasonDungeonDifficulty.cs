/*
 * Orders the season dungeon's difficulties from 1 to 3; SD_MAX is 4.
 */
namespace Tiv;

internal enum ESeasonDungeonDifficulty
{
    SD_NONE,
    SD_BASIC,
    SD_EXPERT,
    SD_MASTER,
    SD_MAX,
}
