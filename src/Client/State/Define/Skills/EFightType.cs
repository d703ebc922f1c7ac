/*
 * Reach in a fight; the default value 0 is short range.
 */
namespace Tiv;

internal enum EFightType
{
    SHORT_RANGE,
    LONG_RANGE,
}
