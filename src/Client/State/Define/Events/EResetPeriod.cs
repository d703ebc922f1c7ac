/*
 * Names reset periods in rising length, from day, 1, to month, 3.
 */
namespace Tiv;

internal enum EResetPeriod
{
    RP_None,
    RP_Day,
    RP_Week,
    RP_Month,
}
