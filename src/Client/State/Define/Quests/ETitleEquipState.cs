/*
 * Whether a title is worn; the default value 0 means it isn't.
 */
namespace Tiv;

internal enum ETitleEquipState
{
    TITLE_UNEQUIP,
    TITLE_EQUIP,
}
