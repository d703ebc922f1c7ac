namespace Tiv;

/// <summary>The positions of hanging lamps, relative to the foot of what they hang on.</summary>
internal static class HungLamps
{
    /// <summary>Small lamps among the leaves of an old willow. They are only decoration.</summary>
    public static readonly Vector3[] InLeaves = [.. Enumerable.Range(0, 14).Select(static lamp =>
    {
        (float sin, float cos) = MathF.SinCos(lamp * 2.4f);
        (float away, float high) = lamp % 3 == 0 ? (0.95f, 4.2f) : (2, 2.55f + lamp % 2 * 0.5f);
        return new Vector3(cos * away, high, sin * away);
    })];

    /// <summary>Places for the lamps that players have paid for. On lower branches they would hang in front of people's faces.</summary>
    public static readonly Vector3[] OnWillow = [new(-1.9f, 3.45f, -0.7f), new(-1.95f, 3.55f, 0.4f), new(-1.5f, 3.4f, 1.75f)];
    public static readonly Vector3 OnBow = new(-1.4f, 1.3f, 0);
}
