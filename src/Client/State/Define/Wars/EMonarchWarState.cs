/*
 * Stages of a monarch war; the default value 0 means that it is over.
 */
namespace Tiv;

internal enum EMonarchWarState
{
    MS_WAR_END,
    MS_WAR_READY,
    MS_WAR_ENTER,
    MS_WAR_STARTED,
    MS_WAR_RESULT,
}
