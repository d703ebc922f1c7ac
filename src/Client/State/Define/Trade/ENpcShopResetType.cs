/*
 * When a shop's limit starts anew; the periods are 1 to 3, and 4 and 5 aren't periods.
 */
namespace Tiv;

internal enum ENpcShopResetType
{
    NSRT_NONE,
    NSRT_DAILY,
    NSRT_WEEKLY,
    NSRT_MONTHLY,
    NSRT_UNLIMIT,
    NSRT_LIMIT,
}
