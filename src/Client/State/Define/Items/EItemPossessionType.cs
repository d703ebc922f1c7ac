/*
 * Names the ways of possession: picking up, equipping and creating.
 */
namespace Tiv;

internal enum EItemPossessionType
{
    IPT_NONE,
    IPT_PICKUP,
    IPT_EQUIP,
    IPT_CREATE,
}
