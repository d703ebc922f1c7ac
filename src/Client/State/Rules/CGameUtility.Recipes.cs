namespace Tiv;

internal static partial class CGameUtility
{
    /// <summary>What a recipe would take of the items that are held.</summary>
    public readonly record struct Material(uint Item, int Needed, int Held, bool SoulEnchanted);
}
