/*
 * Broad classes of buffs, numbered 0 to 4, with 0 for none.
 */
namespace Tiv;

internal enum EBuffType
{
    BT_NONE,
    BT_BUFF,
    BT_DEBUFF,
    BT_DOT,
    BT_ABNORMAL,
}
