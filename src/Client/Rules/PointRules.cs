namespace Tiv;

internal static class PointRules
{
    /// <summary>What points make of a value that is whole: the first one is felt already.</summary>
    public static int Whole(float sum) => (int)MathF.Ceiling(sum);
}
