/*
 * Kinds of recommendations in the store; the three 12-star ones are neighbours, 4 to 6.
 */
namespace Tiv;

internal enum EStoreRecommendType
{
    SRT_NONE,
    SRT_PACKAGE,
    SRT_RECOMMEND,
    SRT_SPECIAL,
    SRT_12STAR_ORANGE,
    SRT_12STAR_RED,
    SRT_12STAR_PURPLE,
    SRT_BLACKFRIDAY,
}
