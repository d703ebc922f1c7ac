/*
 * When a limit at a reward NPC starts anew; day and week have the same numbers as in
 * ENpcShopResetType.
 */
namespace Tiv;

internal enum ERewardNpcLimitResetType
{
    RNLR_NONE,
    RNLR_DAY,
    RNLR_WEEK,
}
