namespace Tiv.Engine;

/// <summary>Finds free places to stand beside a character or a thing. Both the client and the local world use it.</summary>
public static class Standing
{
    /// <summary>
    /// Free places around a middle, on rings: first the place straight ahead, then alternately to both sides, then
    /// those farther out. On each ring, places that something reaches into, such as a low treetop, come last.
    /// </summary>
    /// <param name="ground">The ground to stand on.</param>
    /// <param name="around">The middle of the rings.</param>
    /// <param name="first">The place to try first. Its distance from the middle is the radius of the first ring.</param>
    /// <param name="isTaken">Tells whether a place is too close to someone else.</param>
    /// <param name="turns">How many places each ring has.</param>
    /// <param name="rings">How many rings there are.</param>
    /// <param name="apart">The distance between two rings.</param>
    public static IEnumerable<Vector3> Places(NavGrid? ground, Vector3 around, Vector3 first,
        Func<Vector3, bool> isTaken, int turns = 16, int rings = 1, float apart = 1)
    {
        Vector3 away = (first - around) with { Y = 0 };
        (float straight, float distance) = (MathF.Atan2(away.X, away.Z), away.Length());
        for (int place = 0; ground != null && place < 2 * rings * turns; place++)
        {
            int ring = place / turns / 2;
            bool isCramped = place / turns % 2 == 1;
            int turn = place % turns;
            (float sin, float cos) = MathF.SinCos(straight + (turn + 1) / 2 * (turn % 2 == 0 ? -1 : 1) * MathF.Tau / turns);
            Vector3 there = around + (distance + ring * apart) * new Vector3(sin, 0, cos);
            if (ground.IsOpen(there) && ground.IsShunned(there) == isCramped && !isTaken(there))
            {
                yield return ground.OnGround(there);
            }
        }
    }
}
