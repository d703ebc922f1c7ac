/*
 * Kinds of reward NPCs, numbered 1 to 3, with 0 for none.
 */
namespace Tiv;

internal enum ERewardNpcSubType
{
    RNST_NONE,
    RNST_DONATION_POT,
    RNST_GIVING_TREE,
    RNST_LV100_ANNIVERSARY_STATUE,
}
