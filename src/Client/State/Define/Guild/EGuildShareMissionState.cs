/*
 * Tracks a shared guild mission with the same numbers as EGuildMissionState.
 */
namespace Tiv;

internal enum EGuildShareMissionState
{
    GUMS_NONE,
    GUMS_ING,
    GUMS_COMPLETE,
    GUMS_DONE,
}
