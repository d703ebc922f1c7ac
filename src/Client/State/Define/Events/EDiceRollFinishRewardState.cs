/*
 * Tracks the reward for finishing the dice board, from none to complete.
 */
namespace Tiv;

internal enum EDiceRollFinishRewardState
{
    EDFT_NONE,
    EDFT_POSSIBLE,
    EDFT_COMPLETE,
}
