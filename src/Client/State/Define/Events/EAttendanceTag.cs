/*
 * Labels attendance as special, continuous or accumulated; 0 means no label.
 */
namespace Tiv;

internal enum EAttendanceTag
{
    NONE,
    SPECIAL,
    CONTINUOUS,
    ACCUMULATE,
}
