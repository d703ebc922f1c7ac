/*
 * Times before an event; each value is the number in its name, so the values fall from 60 to 10.
 */
namespace Tiv;

internal enum EWorldBossTime
{
    WBT_Before60 = 60,
    WBT_Before30 = 30,
    WBT_BeforeTrial10 = 10,
}
