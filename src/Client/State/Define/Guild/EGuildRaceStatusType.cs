/*
 * Orders a guild race's phases, with settlement, 2, between progress and done.
 */
namespace Tiv;

internal enum EGuildRaceStatusType
{
    Idle,
    Progress,
    Settlement,
    Done,
}
