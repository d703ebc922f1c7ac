using static Tiv.EPlayerPart;

namespace Tiv;

/// <summary>From what a player wears to the parts of the model: head, top, bottoms, weapon.</summary>
internal static class PlayerParts
{
    /// <summary>The places of top, bottoms and weapon among the things that a record lists.</summary>
    public static int[] Worn(CNetData.CPlayerData data)
    {
        var playerClass = (EPlayerClass)data.m_bClass;
        return [Head(playerClass, data.m_bHair), Item(PP_TOP, 0), Item(PP_BOTTOMS, 1), Item(PP_WEAPON, 2)];

        int Item(EPlayerPart part, int place) => ItemToPartIndex(playerClass, part, data.m_PartItem[place].m_item_index);
    }

    public static int Head(EPlayerClass playerClass, uint hair) =>
        CGameTable.CustomizeData.TryGet(hair, out var row) ? CGameTable.PlayerRes.GetPartIndex(playerClass, PP_HEAD, row.Head) : 0;

    /// <summary>0, what the class wears by default, for whatever has no model.</summary>
    public static int ItemToPartIndex(EPlayerClass playerClass, EPlayerPart part, uint item) =>
        CGameTable.ItemData.GetValueEquip(item) is { } row ? CGameTable.PlayerRes.GetPartIndex(playerClass, part, row.m_Mesh_Name) : 0;

    /// <summary>The form somebody has taken, where the map shows such forms; else 0.</summary>
    public static int ShownForm(int petTransIndex) =>
        CMapManager.HasInstance && CMapManager.s_Instance is { IsPetTransformModelVisible: true, IsResourceDefult: false } ? petTransIndex : 0;
}
