/*
 * Separates no setting, -1, from limited, 0, which is also the default value.
 */
namespace Tiv;

internal enum EItemUseLimitType
{
    UL_NONE = -1,
    UL_LIMIT,
    UL_ENABLE,
}
