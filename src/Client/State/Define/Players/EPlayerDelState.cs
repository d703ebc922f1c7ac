/*
 * Says whether a character lives, is deleted or waits; 0 means it lives.
 */
namespace Tiv;

internal enum EPlayerDelState
{
    DEL_STATE_LIVE,
    DEL_STATE_DEL,
    DEL_STATE_WAIT,
}
