/*
 * Sorts zones by danger, with safe, normal, combat and extra zones.
 */
namespace Tiv;

internal enum EZoneType
{
    ZT_NONE,
    ZT_SAFTY,
    ZT_NORMAL,
    ZT_COMBAT,
    ZT_EXTRA,
}
