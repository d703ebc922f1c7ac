/*
 * Chooses between the item collection, 0, and the monster collection, 1.
 */
namespace Tiv;

internal enum COLLECTSORT_TYPE
{
    SORT_ITEMCOLLECT,
    SORT_MONSTERCOLLECT,
}
