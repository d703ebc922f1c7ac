namespace Tiv.LocalWorld.Game;

/// <summary>Equipment of the players who are controlled by the world: a weapon that fits their level, and varied clothes.</summary>
internal static class Outfit
{
    private const int LevelsPerGrade = 6;

    public static CNetData.CPlayerData Dress(CNetData.CPlayerData player, GameData data, int level)
    {
        CGameTable.SItemDataEquip[] found = [.. data.Items.Values.OfType<CGameTable.SItemDataEquip>()
            .Where(item =>
                item.Mesh_Name.Length > 0
                    && item.Grade > EItemGrade.IG_NARMAL
                    && (int)item.Grade <= 1 + (level / LevelsPerGrade)
                    && CGameUtility.IsUseClass((EPlayerClass)player.m_bClass, item.UseClass))
            .OrderBy(static item => item.Grade)];
        for (int part = 0; part < CNetData.MAX_PLAYER_PART; part++)
        {
            // 0 means no item, so that the ordinary clothes of the class are shown
            uint[] choices = [0, .. found.Where(item => item.Equip_Slot == (EItemEquipSlot)part).Select(static item => item.Index)];
            player.m_PartItem[part].m_item_index = (EItemEquipSlot)part == EItemEquipSlot.IES_WEAPON
                ? choices[^1]
                : choices[player.m_nPlayerUID % choices.Length];
        }
        return player;
    }
}
