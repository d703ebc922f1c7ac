/*
 * Sets elite, boss and MT_PRIMIUM monsters apart from ordinary ones, which have 0.
 */
namespace Tiv;

internal enum EMonsterType
{
    MT_NONE,
    MT_ELITE,
    MT_BOSS,
    MT_PRIMIUM,
}
