/*
 * Says whether a map group is checked by time, 1, or count, 2.
 */
namespace Tiv;

internal enum MapGroupCheckType
{
    E_MAP_CHECK_TIME = 1,
    E_MAP_CHECK_COUNT,
}
