/*
 * Checks on the client whether the character may enter a map, warp away or hide, and which items
 * the current map permits. MapJoinCheck runs its conditions in a fixed order and stops at the
 * first that fails, so the player sees one reason. Most refusals go through Refuse, which reports
 * the text and returns false. Warping and hiding share IsHeldInFight. The answers come from the
 * game tables and from the current state of the player and the map, so they can change between
 * calls.
 */
namespace Tiv;

/// <summary>Whether the character may go somewhere. The server decides again; the player learns the reason at once.</summary>
internal static partial class CGameUtility
{
    private static CNetData.CPlayerGameData Me => CNetData.s_Instance.m_MyPlayer;

    /// <param name="_nWarpIndex">0 for a map that is entered without one.</param>
    public static bool MapJoinCheck(uint _nWarpIndex, uint _nMapIndex)
    {
        // A warp replaces the map index that was passed in with its own target, so the caller's
        // _nMapIndex matters only without a warp or when the warp has no row.
        CGameTable.SWarpData? warp = _nWarpIndex != 0 ? CGameTable.s_WarpData.GetValue(_nWarpIndex) : null;
        bool paysItem = false;
        if (warp != null)
        {
            _nMapIndex = warp.MapID;
            CGameTable.SMapData target = CGameTable.MapData.GetValue(_nMapIndex);
            // Paying with an item on a cross-world map lifts both level limits below and also
            // selects the message for a missing cost.
            paysItem = target.Cross_World == 1 && warp.CostType == EPropertType.ITEM;
            if (CNetData.s_Instance.m_PropertyData.HonorCoin < target.HonorMin)
            {
                return Refuse("msg_failed_dungeon_enter_not_enough_honor");
            }
            if (!CNetData.s_Instance.m_PropertyData.PropertyCheck(warp.CostType, warp.CostValue))
            {
                return Refuse(paysItem ? "msg_not_enough_item" : "Text_Buy_NotEnoughMaterial");
            }
        }
        if (!CGameTable.MapData.IsKey(_nMapIndex))
        {
            return false;
        }
        // The current map is accepted here, before the level, alignment, party and time checks.
        // The honor and cost of a warp have already been checked by then.
        if (_nMapIndex == CNetHandler.s_Instance.MapID)
        {
            return true;
        }
        CGameTable.SMapData map = CGameTable.MapData.GetValue(_nMapIndex);
        if (CNetData.s_Instance.m_PropertyData.HonorCoin < map.HonorMin)
        {
            return Refuse("msg_failed_dungeon_enter_not_enough_honor");
        }
        // Group 0 leaves the map open to every warp; otherwise the groups must be equal. A map of
        // group 3 refuses a warp of group 2.
        if (warp != null && map.WarpGroup != 0 && map.WarpGroup != warp.WarpGroup)
        {
            return Refuse("ERR_NO_WARP_GROUP");
        }
        if (!paysItem && Me.m_bLevel < map.Level_Min)
        {
            return Refuse("msg_not_join_min_level", map.Level_Min);
        }
        if (!paysItem && Me.m_bLevel > map.Level_Max)
        {
            return Refuse("msg_not_join_max_level", map.Level_Max);
        }
        // The enum is compared by its order, and both bounds are included, so the members of
        // EPlayerAlignment must stay sorted.
        if ((EPlayerAlignment)Me.m_byAlignment < map.Alignment_Min || (EPlayerAlignment)Me.m_byAlignment > map.Alignment_Max)
        {
            return Refuse("msg_not_join_alignment");
        }
        if (map.Player_Info_Check == 1 && CNetData.s_Instance.Party.IsParty)
        {
            return Refuse("msg_not_join_party");
        }
        return HasTimeLeft(map.Map_Group_Index);
    }

    /// <param name="_bIsForceWarp">Portals work where others don't.</param>
    public static bool IsPosibleWarp(bool _bIsForceWarp)
    {
        // A forced warp skips only the map's own ban. A walk block, the fight buff and the war
        // maps below still refuse it.
        bool allowed = _bIsForceWarp || !CMapManager.HasInstance || !CMapManager.s_Instance.IsNotWarp;
        if (allowed && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.StateWalkBlock)
        {
            return Refuse("msg_state_walk_block");
        }
        if (!allowed || IsHeldInFight())
        {
            // One branch serves both the ban and the fight buff; the text depends on the hunt
            // schedule step, not on which of them applied.
            CNotice.Show(CLocalization.GetValue(CNetData.s_Instance.m_nHuntScheduleStep < 0 ? "ERR_NO_WARP_ZONE" : "server_error_487"));
            return false;
        }
        if (CMapManager.HasInstance && (CMapManager.IsMonarchWarMap || CMapManager.IsWorldSiegeWarMap))
        {
            CNotice.Show(CLocalization.GetValue("ERR_IN_MONARCH_WAR"));
            return false;
        }
        return true;
    }

    public static bool IsHideBuffID(long buff) => buff is 924 or 925;

    /// <summary>
    /// Only the ids in IsHideBuffID are tied to the fight buff; any other buff passes without a
    /// message.
    /// </summary>
    public static bool IsPosibleHide(long buff)
    {
        bool possible = !IsHideBuffID(buff) || !IsHeldInFight();
        if (!possible)
        {
            CNotice.Show(CLocalization.GetValue("server_error_720"));
        }
        return possible;
    }

    /// <summary>
    /// An unknown warp gives false. A group below 1 works from any map, while group 3 works only
    /// from a map of group 3.
    /// </summary>
    public static bool GetWorldWarpGroup(uint warp) => CGameTable.s_WarpData.GetValue(warp) is { } row
        && (row.WarpGroup < 1 || row.WarpGroup == CGameTable.MapData.GetValue(CNetHandler.s_Instance.MapID).WarpGroup);

    /// <summary>Some scrolls work on a map that forbids the others.</summary>
    public static bool IsUseLimitIgnore(uint item) =>
        CGameTable.s_ItemData.GetValueConsumptionSpecial(item)?.ItemSubType is EItemSubType.ICT_TELEPORT or EItemSubType.ICT_TELEPORT_TOWN or EItemSubType.ICT_TELEPORT_AGIT or EItemSubType.ICT_TELEEPORT_POINT
        && CGameTable.s_UseLimitIgnoreData.GetKeyList().Select(CGameTable.s_UseLimitIgnoreData.GetValue).Any(row => row.MapIndex == CNetHandler.s_Instance.MapID && row.ItemIndex == item);

    /// <summary>
    /// UL_NONE means the item has no such limit, UL_ENABLE that this is its place, and UL_LIMIT
    /// that it isn't. A missing map manager or table row also gives UL_LIMIT, so a limited item
    /// stays blocked when the place is unknown.
    /// </summary>
    public static EItemUseLimitType IsMapUseOnly(uint item)
    {
        if (CGameTable.s_ItemData.GetValueConsumptionSpecial(item) is not { Map_UseOnly: not 0 and var only })
        {
            return EItemUseLimitType.UL_NONE;
        }
        return CMapManager.HasInstance && CGameTable.s_MapUseOnlyData.GetValue((uint)only) is { } row
            && row.MapGroupIndex == CMapManager.s_Instance.MapGroupIndex && row.MapIndex == CMapManager.s_Instance.MapID ? EItemUseLimitType.UL_ENABLE : EItemUseLimitType.UL_LIMIT;
    }

    /// <summary>
    /// The fight lasts, for these checks, as long as the buff named in the wanted table is active.
    /// </summary>
    private static bool IsHeldInFight() => CTimeContentManager.s_Instance.GetBuff((uint)CGameTable.WantedData.Battle_Teleport_BuffID) != null;

    /// <summary>
    /// A map group without a row, or with a play time or count of 0 in the table, has no limit.
    /// Where a limit exists, a missing entry in m_dicMapLimitList counts as nothing left and
    /// refuses.
    /// </summary>
    private static bool HasTimeLeft(uint mapGroup)
    {
        if (!CGameTable.s_MapGroup.IsKey(mapGroup))
        {
            return true;
        }
        CGameTable.SMapGroup limit = CGameTable.s_MapGroup.GetValue(mapGroup);
        CNetData.CMapGroupData? left = CNetData.s_Instance.m_dicMapLimitList.GetValueOrDefault(mapGroup);
        return limit.CheckType switch
        {
            MapGroupCheckType.E_MAP_CHECK_TIME when limit.Play_Time != 0 => left != null && left.RemainTime() != 0 || Refuse("msg_not_join_remaintime"),
            MapGroupCheckType.E_MAP_CHECK_COUNT when limit.Play_Count != 0 => left is { nPlayCount: not 0 } || Refuse("msg_not_join_remaincount"),
            _ => true,
        };
    }

    /// <summary>
    /// Always returns false, so that a check can report and fail in one expression, also on the
    /// right of an || where it runs only after the condition failed. The values fill the
    /// placeholders of the text, such as the level limit.
    /// </summary>
    private static bool Refuse(string key, params object[] values)
    {
        CNotice.Log(CLocalization.Format(key, values));
        return false;
    }
}
