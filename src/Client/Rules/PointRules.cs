namespace Tiv;

internal static class PointRules
{
    /// <summary>Rounds up, so that even a fraction of a point gives one.</summary>
    public static int Whole(float sum) => (int)MathF.Ceiling(sum);
}
