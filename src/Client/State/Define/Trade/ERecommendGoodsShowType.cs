/*
 * The place of recommended goods; the default value 0 is the upper one.
 */
namespace Tiv;

internal enum ERecommendGoodsShowType
{
    Upper,
    Lower,
}
