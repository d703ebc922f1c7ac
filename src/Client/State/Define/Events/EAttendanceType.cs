/*
 * Distinguishes attendance programmes, such as daily ones and those for returning players.
 */
namespace Tiv;

internal enum EAttendanceType
{
    NONE,
    DAILY,
    NEWBIE,
    RETURN,
    EVENT,
    PREMIUM,
}
