/*
 * Groups missions by period, with guild missions, 4, as a separate group.
 */
namespace Tiv;

internal enum EMissionCategory
{
    MT_NONE,
    MT_DAILY,
    MT_WEEK,
    MT_MONTH,
    MT_GUILD,
}
