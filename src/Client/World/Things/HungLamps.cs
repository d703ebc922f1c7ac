namespace Tiv;

/// <summary>Where lamps hang that players have paid for, seen from the foot of what they hang on: there it has a bough or a hook.</summary>
internal static class HungLamps
{
    public static readonly Vector3[] OnWillow = [new(-1.9f, 2.3f, -0.7f), new(-1.95f, 2.35f, 0.4f), new(-1.5f, 2.2f, 1.75f)];
    public static readonly Vector3 OnBow = new(-1.4f, 1.3f, 0);
}
