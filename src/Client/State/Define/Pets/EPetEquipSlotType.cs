/*
 * Numbers a pet's four orb slots from 0; IES_PET_MAX is their count.
 */
namespace Tiv;

internal enum EPetEquipSlotType
{
    IES_PET_REDORB,
    IES_PET_BLUEORB,
    IES_PET_DARKORB,
    IES_PET_AWAKEORB,
    IES_PET_MAX,
}
