/*
 * Separates normal accessories, the default of 0, from cash ones.
 */
namespace Tiv;

internal enum EAccessoryType
{
    TYPE_NORMAL,
    TYPE_CASH,
}
