/*
 * The first five places, each equal to its number, so 0 names no place.
 */
namespace Tiv;

internal enum EWorldBossRank
{
    WBR_1 = 1,
    WBR_2,
    WBR_3,
    WBR_4,
    WBR_5,
}
