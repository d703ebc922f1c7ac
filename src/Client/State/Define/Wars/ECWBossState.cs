/*
 * Stages of a boss fight, numbered 1 to 7 from bidding to auction, with 0 for none.
 */
namespace Tiv;

internal enum ECWBossState
{
    CBS_NONE,
    CBS_BID_START,
    CBS_ENTER_READY,
    CBS_ENTER,
    CBS_SPAWN_READY,
    CBS_START,
    CBS_RESULT,
    CBS_AUCTION,
}
