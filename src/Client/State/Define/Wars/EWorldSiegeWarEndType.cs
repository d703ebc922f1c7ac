/*
 * How a world siege ended; DROP is 2 here but 3 in EMonarchEndState, so don't cast between them.
 */
namespace Tiv;

internal enum EWorldSiegeWarEndType
{
    NONE,
    OVER_TIME,
    DROP,
}
