/*
 * Tracks an adventure area; proceeding is 0, so the numbers don't follow time.
 */
namespace Tiv;

internal enum EPetAdventureAreaState
{
    PET_ADV_Proceeding,
    PET_ADV_Ready,
    PET_ADV_Complete,
    PET_ADV_Max,
}
