/*
 * What an NPC gives as a reward: nothing (0), a buff (1) or an item (2).
 */
namespace Tiv;

internal enum ENpcRewardType
{
    NRT_NONE,
    NRT_BUFF,
    NRT_ITEM,
}
