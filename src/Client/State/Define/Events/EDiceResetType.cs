/*
 * Says whether a dice event resets daily, weekly or, at 0, not.
 */
namespace Tiv;

internal enum EDiceResetType
{
    EDFT_NONE,
    EDFT_DAILY,
    EDFT_WEEKLY,
}
