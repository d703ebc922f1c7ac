namespace Tiv.LocalWorld.Game;

/// <summary>What a blow does. Everything in the world is counted in them.</summary>
internal static class Blows
{
    private const float CriticalFactor = 1.5f;
    private const int CriticalPercent = 5;
    private const int MissPercent = 3;

    /// <summary>A plain blow of somebody of this level with bare hands.</summary>
    public static int Plain(int level) => 18 + 2 * level;

    /// <summary>Draws whether it hits well, or at all.</summary>
    public static EDamageType Draw(Random luck) => luck.Next(100) switch
    {
        < MissPercent => EDamageType.DT_MISS,
        < MissPercent + CriticalPercent => EDamageType.DT_CRITICAL,
        _ => EDamageType.DT_GOOD,
    };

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
