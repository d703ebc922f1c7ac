/*
 * Says what is enchanted; equipment is 0, so there is no value for none.
 */
namespace Tiv;

internal enum EEnchantType
{
    ET_Equipment,
    ET_Soul,
    ET_Spirit,
}
