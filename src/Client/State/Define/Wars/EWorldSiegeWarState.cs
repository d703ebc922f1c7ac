/*
 * Stages of a world siege; BID takes 1, so the later numbers are one higher than in
 * EMonarchWarState.
 */
namespace Tiv;

internal enum EWorldSiegeWarState
{
    END,
    BID,
    READY,
    ENTER,
    STARTED,
    RESULT,
}
