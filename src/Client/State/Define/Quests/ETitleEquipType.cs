/*
 * The condition for wearing a title; the one value is 0, the default.
 */
namespace Tiv;

internal enum ETitleEquipType
{
    EET_NO_CONDITION,
}
