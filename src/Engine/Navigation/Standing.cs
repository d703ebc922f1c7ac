namespace Tiv.Engine;

/// <summary>Where somebody can stand beside somebody or something: whoever looks for such a place, on either side of the line, looks here.</summary>
public static class Standing
{
    /// <summary>
    /// Free places round a middle: the first one straight ahead, then to one side and the other of it, then farther out. On each
    /// ring those come last into which something reaches, such as a low crown.
    /// </summary>
    /// <param name="ground">On which one stands.</param>
    /// <param name="around">The middle.</param>
    /// <param name="first">Says how far away, and on which side it begins.</param>
    /// <param name="isTaken">Whether somebody would be too near there.</param>
    /// <param name="turns">How many places there are on each ring.</param>
    /// <param name="rings">How many rings there are,</param>
    /// <param name="apart">and how far one lies behind the other.</param>
    public static IEnumerable<Vector3> Places(NavGrid? ground, Vector3 around, Vector3 first, Func<Vector3, bool> isTaken, int turns = 16, int rings = 1, float apart = 1)
    {
        Vector3 away = (first - around) with { Y = 0 };
        (float straight, float distance) = (MathF.Atan2(away.X, away.Z), away.Length());
        for (int place = 0; ground != null && place < 2 * rings * turns; place++)
        {
            (int ring, bool isCramped, int turn) = (place / turns / 2, place / turns % 2 == 1, place % turns);
            (float sin, float cos) = MathF.SinCos(straight + (turn + 1) / 2 * (turn % 2 == 0 ? -1 : 1) * MathF.Tau / turns);
            Vector3 there = around + (distance + ring * apart) * new Vector3(sin, 0, cos);
            if (ground.IsOpen(there) && ground.IsShunned(there) == isCramped && !isTaken(there))
            {
                yield return ground.OnGround(there);
            }
        }
    }
}
