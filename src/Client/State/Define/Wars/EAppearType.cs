/*
 * Ways to appear; AT_Max (4) is one above the last real value.
 */
namespace Tiv;

internal enum EAppearType
{
    AT_None,
    AT_Warp,
    AT_Grap,
    AT_Appear,
    AT_Max,
}
