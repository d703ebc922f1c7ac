namespace Tiv.LocalWorld.Game;

/// <summary>Damage of attacks. The strength of everything in the world is measured in ordinary hits.</summary>
internal static class Blows
{
    private const float CriticalFactor = 1.5f;

    /// <summary>Numbers out of a thousand attacks.</summary>
    private const int Criticals = 50, Misses = 30, MostByAccuracy = 250;

    /// <summary>Damage of an ordinary hit without a weapon.</summary>
    public static int Plain(int level) => 18 + 2 * level;

    /// <summary>
    /// Draws whether an attack misses, hits or is critical. Each point of accuracy turns one miss in a thousand into a hit, and
    /// one hit into a critical one.
    /// </summary>
    public static EDamageType Draw(Random luck, int accuracy)
    {
        accuracy = Math.Clamp(accuracy, 0, MostByAccuracy);
        int misses = Math.Max(0, Misses - accuracy), drawn = luck.Next(1000);
        return drawn < misses ? EDamageType.DT_MISS : drawn < misses + Criticals + accuracy ? EDamageType.DT_CRITICAL : EDamageType.DT_NONE;
    }

    /// <summary>
    /// Factor for fights between a creature and a player of a much lower level: the creature hits that much harder, and is hurt
    /// that much less. The client warns by showing its name in red.
    /// </summary>
    public static float Odds(int levelsAbove)
    {
        const float Hopeless = 10;
        return levelsAbove < CActorMonster.MuchStronger
            ? 1
            : (1 + (levelsAbove - CActorMonster.Stronger) / 4f) * MathF.Max(1, levelsAbove / Hopeless);
    }

    /// <summary>Damage after defence, which takes away at most half, and after reduction.</summary>
    /// <param name="reduction">Share of the damage that effects take away, from 0 to 1.</param>
    public static int Damage(float blow, int defence, float reduction, EDamageType type)
    {
        if (type == EDamageType.DT_MISS)
        {
            return 0;
        }
        float left = Math.Max(blow - defence, blow / 2) * (1 - Math.Clamp(reduction, 0, 0.9f));
        return Math.Max(1, (int)MathF.Round(left * (type == EDamageType.DT_CRITICAL ? CriticalFactor : 1)));
    }
}
