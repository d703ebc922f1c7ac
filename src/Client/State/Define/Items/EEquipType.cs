/*
 * Says whether something is equipped, and if so, whether as A or B.
 */
namespace Tiv;

internal enum EEquipType
{
    ET_None,
    ET_Equipped,
    ET_Equipped_A,
    ET_Equipped_B,
}
