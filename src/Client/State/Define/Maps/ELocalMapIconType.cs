/*
 * Sorts local map icons into dealer, storage, recovery and other.
 */
namespace Tiv;

internal enum ELocalMapIconType
{
    LT_NONE,
    LT_DEALER,
    LT_STORAGE,
    LT_RECOVER,
    LT_ETC,
}
