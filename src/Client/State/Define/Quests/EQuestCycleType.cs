/*
 * Gives week 1 and day 2, the reverse of EResetPeriod's order.
 */
namespace Tiv;

internal enum EQuestCycleType
{
    QCT_NONE,
    QCT_WEEK,
    QCT_DAY,
}
