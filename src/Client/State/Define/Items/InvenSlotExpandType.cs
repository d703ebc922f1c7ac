/*
 * Says what expands the inventory: DIA or one of two kinds of item.
 */
namespace Tiv;

internal enum InvenSlotExpandType
{
    ISET_NONE,
    ISET_DIA,
    ISET_ITEM_EVENT,
    ISET_ITEM_BELONG,
}
