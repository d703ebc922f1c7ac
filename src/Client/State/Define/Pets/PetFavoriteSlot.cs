/*
 * Numbers the two favourite slots from 1, so an index needs 1 subtracted.
 */
namespace Tiv;

internal enum PetFavoriteSlot
{
    PTS_Slot1 = 1,
    PTS_Slot2,
}
