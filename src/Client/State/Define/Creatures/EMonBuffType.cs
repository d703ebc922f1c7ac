/*
 * Identifies a monster buff, the one for the occupy war, by number.
 */
namespace Tiv;

internal enum EMonBuffType
{
    MBT_OCCUPY_WAR = 101,
}
