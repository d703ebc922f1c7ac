namespace Tiv;

internal static partial class CGameUtility
{
    /// <summary>What a recipe would take of the items that are held.</summary>
    public readonly record struct Material(uint Item, int Needed, int Held, bool SoulEnchanted);

    /// <summary>The first way to fill a place of a recipe that is held in full, else the one that is held most.</summary>
    public static Material FindAvailableMaterialCountForItemMake(CGameTable.CItemMakeMaterialData material, int enchant, bool soulAllowed)
    {
        CNetData state = CNetData.s_Instance;
        Material? best = null;
        foreach (CGameTable.CItemMakeMaterialSubData way in material.SubDatas)
        {
            if (way.ItemID == 0)
            {
                continue;
            }
            int souls = soulAllowed ? state.GetSoulItemTotalCount(way.ItemID, exceptLock: true, exceptEquip: true, enchant) : 0;
            if (soulAllowed && souls >= way.ItemCount)
            {
                return new Material(way.ItemID, way.ItemCount, souls, SoulEnchanted: true);
            }
            Material found = new(way.ItemID, way.ItemCount, state.GetItemTotleCount(way.ItemID, exceptLock: true, exceptEquip: true, enchant), SoulEnchanted: false);
            if (found.Held >= found.Needed)
            {
                return found;
            }
            best = best is { } other && other.Held >= found.Held ? best : found;
        }
        return best ?? default;
    }
}
