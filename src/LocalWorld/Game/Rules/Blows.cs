namespace Tiv.LocalWorld.Game;

/// <summary>What a blow does. Everything in the world is counted in them.</summary>
internal static class Blows
{
    private const float CriticalFactor = 1.5f;

    /// <summary>Of a thousand blows.</summary>
    private const int Criticals = 50, Misses = 30, MostByAccuracy = 250;

    /// <summary>A plain blow of somebody of this level with bare hands.</summary>
    public static int Plain(int level) => 18 + 2 * level;

    /// <summary>Draws whether it hits well, or at all; plain hits need no word over them. Each point of accuracy turns one miss in a thousand into a hit, and one hit into a critical one.</summary>
    public static EDamageType Draw(Random luck, int accuracy)
    {
        accuracy = Math.Clamp(accuracy, 0, MostByAccuracy);
        int misses = Math.Max(0, Misses - accuracy), drawn = luck.Next(1000);
        return drawn < misses ? EDamageType.DT_MISS : drawn < misses + Criticals + accuracy ? EDamageType.DT_CRITICAL : EDamageType.DT_NONE;
    }

    /// <summary>
    /// How many times harder a creature strikes whoever is far below its level, and how much less
    /// it feels their blows: its red name warns of it. Ten levels below, no potion helps for long.
    /// </summary>
    public static float Odds(int levelsAbove)
    {
        const float Hopeless = 10;
        return levelsAbove < CActorMonster.MuchStronger ? 1 : (1 + (levelsAbove - CActorMonster.Stronger) / 4f) * MathF.Max(1, levelsAbove / Hopeless);
    }

    /// <summary>Defence takes off at most half of a blow; a blow that hits always hurts.</summary>
    /// <param name="reduction">Share that effects take off, 0 to 1.</param>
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
