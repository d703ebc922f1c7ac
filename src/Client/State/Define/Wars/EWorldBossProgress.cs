/*
 * Whether the world boss is closed (0, the default) or open (1).
 */
namespace Tiv;

internal enum EWorldBossProgress
{
    WBP_WorldBoss_Close,
    WBP_WorldBoss_Open,
}
