namespace Tiv;

/// <summary>Items that can only be used on certain maps.</summary>
internal static partial class CGameUtility
{
    public static bool IsBattleMap() => CMapManager.IsBattleMap;

    /// <summary>True for scrolls that can leave this map although it forbids such items.</summary>
    public static bool IsUseLimitIgnore(CGameTable.SItemData item)
    {
        if (item.Item_Type != EItemType.IT_CONSUMPTION_SPECIAL
            || item.ItemSubType is not (EItemSubType.ICT_TELEPORT or EItemSubType.ICT_TELEPORT_TOWN
                or EItemSubType.ICT_TELEPORT_AGIT or EItemSubType.ICT_TELEEPORT_POINT))
        {
            return false;
        }
        uint map = CMapManager.HasInstance ? CMapManager.s_Instance.MapID : 0;
        return CGameTable.UseLimitIgnoreData.GetKeyList()
            .Select(CGameTable.UseLimitIgnoreData.GetValue)
            .Any(row => row.MapIndex == map && row.ItemIndex == item.Index);
    }

    /// <summary>Whether an item can be used here, if it is limited to one place.</summary>
    public static EItemUseLimitType IsMapUseOnly(CGameTable.SItemData item)
    {
        if (item is not CGameTable.SItemDataConsumptionSpecial { Map_UseOnly: not 0 and var place })
        {
            return EItemUseLimitType.UL_NONE;
        }
        return CMapManager.HasInstance && CGameTable.MapUseOnlyData.TryGet((uint)place, out var only)
            && only.MapGroupIndex == CMapManager.s_Instance.MapGroupIndex && only.MapIndex == CMapManager.s_Instance.MapID
                ? EItemUseLimitType.UL_ENABLE : EItemUseLimitType.UL_LIMIT;
    }
}
