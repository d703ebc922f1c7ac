/*
 * A limit kept as an enum constant; cast it to int to count with it.
 */
namespace Tiv;

internal enum EWorldBossCount
{
    WBC_MaxRewardCount = 5,
}
