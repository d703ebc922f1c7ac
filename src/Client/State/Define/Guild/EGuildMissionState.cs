/*
 * Tracks a guild mission; complete, 2, comes before done, 3.
 */
namespace Tiv;

internal enum EGuildMissionState
{
    QS_NONE,
    QMS_ING,
    QMS_COMPLETE,
    QMS_DONE,
}
