/*
 * Says whether to lock or unlock a pet; unlock is 2, not 0.
 */
namespace Tiv;

internal enum PetLock
{
    PTL_LOCK = 1,
    PTL_UNLOCK,
}
