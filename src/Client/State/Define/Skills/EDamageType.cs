/*
 * Results of a hit; the double form of 1 to 4 is 6 higher, for example DT_CRITICAL 1 and
 * DT_CRITICAL_DOUBLE 7.
 */
namespace Tiv;

internal enum EDamageType
{
    DT_NONE,
    DT_CRITICAL,
    DT_EXCELLENT,
    DT_NICE,
    DT_GOOD,
    DT_MISS,
    DT_DOUBLE,
    DT_CRITICAL_DOUBLE,
    DT_EXCELLENT_DOUBLE,
    DT_NICE_DOUBLE,
    DT_GOOD_DOUBLE,
}
