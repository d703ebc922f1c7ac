namespace Tiv;

internal static partial class CGameUtility
{
    /// <summary>A material for a recipe: how many are needed, and how many the player has.</summary>
    public readonly record struct Material(uint Item, int Needed, int Held, bool SoulEnchanted);
}
