/*
 * Groups items by carrying limit: HP, MP and the rest.
 */
namespace Tiv;

internal enum EItemMaxHaveType
{
    ICLT_NONE,
    ICLT_HP,
    ICLT_MP,
    ICLT_ETC,
}
