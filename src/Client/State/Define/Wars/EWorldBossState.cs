/*
 * Stages of the world boss; the trial has its own start (4) and end (5).
 */
namespace Tiv;

internal enum EWorldBossState
{
    WORLD_BOSS_NONE,
    WORLD_BOSS_OPEN,
    WORLD_BOSS_START,
    WORLD_BOSS_END,
    WORLD_BOSS_TRIAL_START,
    WORLD_BOSS_TRIAL_END,
}
