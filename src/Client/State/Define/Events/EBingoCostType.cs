/*
 * Says what a bingo draw costs; the values have gaps: 0, 2, 100.
 */
namespace Tiv;

internal enum EBingoCostType
{
    None,
    DIA = 2,
    Ticket = 100,
}
