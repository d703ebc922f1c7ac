/*
 * Durations whose numbers don't follow their length: 24 hours is 1 but 6 hours is 2, so don't sort
 * by them.
 */
namespace Tiv;

internal enum EPreminumBuffTimeType
{
    TYPE_1HOUR,
    TYPE_24HOUR,
    TYPE_6HOUR,
}
