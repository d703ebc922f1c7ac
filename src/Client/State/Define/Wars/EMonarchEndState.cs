/*
 * How a monarch war ended, numbered 1 to 3, with 0 for no result.
 */
namespace Tiv;

internal enum EMonarchEndState
{
    MS_END_NONE,
    MS_END_OVER_TIME,
    MS_END_SHUT_DOWN,
    MS_END_DROP,
}
