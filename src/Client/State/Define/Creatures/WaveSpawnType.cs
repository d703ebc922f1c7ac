/*
 * Ties a wave's spawn to a wave's start or a target group's creation or destruction.
 */
namespace Tiv;

internal enum WaveSpawnType
{
    WST_None,
    WST_AfterStartWave,
    WST_AfterCreateTargetGroup,
    WST_AfterDestroyTargetGroup,
}
