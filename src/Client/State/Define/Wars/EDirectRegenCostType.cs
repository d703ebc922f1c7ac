/*
 * What pays for a direct regeneration; ITEM is 3 here but 100 in EPropertType, so don't cast
 * between them.
 */
namespace Tiv;

internal enum EDirectRegenCostType
{
    NONE,
    GOLD,
    DIA,
    ITEM,
}
