using static Tiv.EPlayerPart;

namespace Tiv;

/// <summary>Translates the gear of a player into parts of the model: head, top, bottoms and weapon.</summary>
internal static class PlayerParts
{
    /// <summary>The parts for the gear in a player's record.</summary>
    public static int[] Worn(CNetData.CPlayerData data)
    {
        var playerClass = (EPlayerClass)data.m_bClass;
        return [Head(playerClass, data.m_bHair), Item(PP_TOP, 0), Item(PP_BOTTOMS, 1), Item(PP_WEAPON, 2)];

        int Item(EPlayerPart part, int place) => ItemToPartIndex(playerClass, part, data.m_PartItem[place].m_item_index);
    }

    public static int Head(EPlayerClass playerClass, uint hair) =>
        CGameTable.CustomizeData.TryGet(hair, out var row) ? CGameTable.PlayerRes.GetPartIndex(playerClass, PP_HEAD, row.Head) : 0;

    /// <summary>The part for an item. 0 means the default part of the class, for items without a model.</summary>
    public static int ItemToPartIndex(EPlayerClass playerClass, EPlayerPart part, uint item) =>
        CGameTable.ItemData.GetValueEquip(item) is { } row ? CGameTable.PlayerRes.GetPartIndex(playerClass, part, row.m_Mesh_Name) : 0;

    /// <summary>The form to show; 0 if there is none or if the map doesn't show forms.</summary>
    public static int ShownForm(int petTransIndex) =>
        CMapManager.HasInstance && CMapManager.s_Instance is { IsPetTransformModelVisible: true, IsResourceDefult: false }
            ? petTransIndex : 0;
}
