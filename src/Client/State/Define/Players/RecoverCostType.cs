/*
 * Says whether recovery costs gold, 1, or cash, 2; 0 is unnamed.
 */
namespace Tiv;

internal enum RecoverCostType
{
    Gold = 1,
    Cash,
}
