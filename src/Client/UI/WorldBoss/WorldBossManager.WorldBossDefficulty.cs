/*
 * Names the difficulties by which boss pools and their place rewards are matched.
 */
namespace Tiv;

internal partial class WorldBossManager
{
    public enum WorldBossDefficulty
    {
        None = 0,
        Low = 1,
        Middle = 2,
        High = 3,

        /// <summary>Not announced yet.</summary>
        End = 4,
    }
}
