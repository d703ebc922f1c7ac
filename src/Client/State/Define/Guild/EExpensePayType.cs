/*
 * Says whether an expense is paid by hand, 1, or automatically, 2.
 */
namespace Tiv;

internal enum EExpensePayType
{
    TYPE_MANUAL = 1,
    TYPE_AUTO,
}
