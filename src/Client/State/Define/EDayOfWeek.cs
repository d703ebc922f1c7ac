/*
 * Gives each weekday its own bit, so Monday and Wednesday combine to 5.
 */
namespace Tiv;

internal enum EDayOfWeek
{
    DW_NONE,
    DW_MONDAY,
    DW_TUESDAY,
    DW_WEDNESDAY = 4,
    DW_THURSDAY = 8,
    DW_FRIDAY = 16,
    DW_SATURDAY = 32,
    DW_SUNDAY = 64,
}
