/*
 * Stages of an occupation war; the default value 0 means that it is over.
 */
namespace Tiv;

internal enum EOccupyWarState
{
    STATE_WAR_END,
    STATE_WAR_REQUEST,
    STATE_WAR_READY,
    STATE_WAR_STARTED,
}
