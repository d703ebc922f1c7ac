/*
 * Numbers the craftable equipment slots from weapon, 1, to ring, 12.
 */
namespace Tiv;

internal enum ESlotCraftEquip
{
    Weapon = 1,
    Helmet,
    TopArmor,
    BottomArmor,
    Gloves,
    Shoes,
    InnerArmor,
    Belt,
    Necklace,
    Earring,
    Bracelet,
    Ring,
}
