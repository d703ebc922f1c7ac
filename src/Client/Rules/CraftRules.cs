/*
 * Lets a recipe take souls if either flag equals 1.
 */
namespace Tiv;

internal static class CraftRules
{
    public static bool AcceptsSouls(CGameTable.SItemMake recipe) => recipe.MakeSoulUse == 1 || recipe.MakeSpiritUs == 1;
}
