using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Checks whether the character can travel. The server decides, but this avoids requests that would fail and tells the reason at once.</summary>
internal static partial class CGameUtility
{
    /// <summary>Checks a map, and the warp that leads there (0 if none), which may have further conditions. Tells the player a refusal.</summary>
    public static bool MapJoinCheck(uint warpIndex, uint mapIndex)
    {
        string? refusal = MapJoinRefusal(warpIndex, mapIndex);
        if (refusal is { Length: > 0 })
        {
            CNotice.Refuse(refusal);
        }
        return refusal == null;
    }

    /// <summary>Why the player can't go there; null if they can, and empty for a map that doesn't exist.</summary>
    public static string? MapJoinRefusal(uint warpIndex, uint mapIndex)
    {
        CNetData data = CNetData.s_Instance;
        CGameTable.SWarpData? warp = CGameTable.WarpData.GetValue(warpIndex);
        mapIndex = warp?.MapID ?? mapIndex;
        if (!CGameTable.MapData.TryGet(mapIndex, out var map))
        {
            return "";
        }
        bool here = mapIndex == CNetHandler.s_Instance.MapID;
        if ((warp != null || !here) && data.m_PropertyData.HonorCoin < map.HonorMin)
        {
            return GetValue("msg_failed_dungeon_enter_not_enough_honor");
        }
        bool paidByItem = warp is { CostType: EPropertType.ITEM } && map.Cross_World == 1;
        if (warp != null && !data.m_PropertyData.PropertyCheck(warp.CostType, warp.CostValue))
        {
            return GetValue(paidByItem ? "msg_not_enough_item" : "Text_Buy_NotEnoughMaterial");
        }
        if (here)
        {
            return null;
        }
        if (warp != null && map.WarpGroup != 0 && map.WarpGroup != warp.WarpGroup)
        {
            return GetValue("ERR_NO_WARP_GROUP");
        }
        var alignment = (EPlayerAlignment)data.m_MyPlayer.m_byAlignment;
        return !paidByItem && LevelRefusal(mapIndex) is { } refusal ? refusal
            : alignment < map.Alignment_Min || alignment > map.Alignment_Max ? GetValue("msg_not_join_alignment")
            : map.Player_Info_Check == 1 && data.Party.IsParty ? GetValue("msg_not_join_party")
            : VisitRefusal(map.Map_Group_Index);
    }

    /// <summary>Null if the player has the level for the map.</summary>
    public static string? LevelRefusal(uint mapIndex)
    {
        int level = CNetData.s_Instance.GetMyPlayerLevel();
        return !CGameTable.MapData.TryGet(mapIndex, out var map) ? null
            : level < map.Level_Min ? Format("msg_not_join_min_level", map.Level_Min)
            : level > map.Level_Max ? Format("msg_not_join_max_level", map.Level_Max)
            : null;
    }

    public static int FirstLevelFor(EMapType kind) =>
        CGameTable.MapData.GetMapIndexList(kind)
            .Select(static map => (int)CGameTable.MapData.GetValue(map).Level_Min)
            .DefaultIfEmpty(int.MaxValue).Min();

    /// <summary>True if there is a map of this kind for the player's level.</summary>
    public static bool HasLevelFor(EMapType kind) =>
        CGameTable.MapData.GetMapIndexList(kind).Exists(static map => LevelRefusal(map) == null);

    /// <summary>True if no time or entries are left today. Players who are on the map can stay.</summary>
    public static bool IsUsedUp(uint map) =>
        map != CNetHandler.s_Instance.MapID && CGameTable.MapData.TryGet(map, out var row) && VisitRefusal(row.Map_Group_Index) != null;

    /// <summary>Why a group of maps can't be entered any more today: no time or no entries left.</summary>
    private static string? VisitRefusal(uint group)
    {
        if (!CGameTable.MapGroup.IsKey(group))
        {
            return null;
        }
        CNetData.CMapGroupData? left = CNetData.s_Instance.m_dicMapLimitList.GetValueOrDefault(group);
        return CGameTable.MapGroup.GetValue(group) switch
        {
            { CheckType: MapGroupCheckType.E_MAP_CHECK_TIME, Play_Time: not 0 } when left == null || left.RemainTime() == 0 =>
                GetValue("msg_not_join_remaintime"),
            { CheckType: MapGroupCheckType.E_MAP_CHECK_COUNT, Play_Count: not 0 } when left is null or { nPlayCount: 0 } =>
                GetValue("msg_not_join_remaincount"),
            _ => null,
        };
    }

    /// <summary>Whether the character can leave this place by a warp; tells the player why not. Forced warps also work on maps that forbid it.</summary>
    public static bool IsPosibleWarp(bool forced)
    {
        bool allowed = forced || !CMapManager.HasInstance || !CMapManager.s_Instance.IsNotWarp;
        if (allowed && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.StateWalkBlock)
        {
            CNotice.Refuse(GetValue("msg_state_walk_block"));
            return false;
        }
        string? reason = !allowed || IsJustTeleported ? (CNetData.m_nHuntScheduleStep < 0 ? "ERR_NO_WARP_ZONE" : "server_error_487")
            : CMapManager.Rules.IsLeague ? CMapManager.Rules.WhyNot
            : null;
        if (reason != null)
        {
            CNotice.Refuse(GetValue(reason));
        }
        return reason == null;
    }

    public static bool FitsLevel(uint map) =>
        CGameTable.MapData.TryGet(map, out var row) && CNetData.s_Instance.GetMyPlayerLevel() is var level
        && level >= row.Level_Min && level <= row.Level_Max;

    /// <summary>True if the warp can be used from this map: those with a group only work from its maps.</summary>
    public static bool GetWorldWarpGroup(uint warpIndex) => CGameTable.WarpData.GetValue(warpIndex) is { } warp
        && (warp.WarpGroup < 1 || warp.WarpGroup == CGameTable.MapData.GetValue(CNetHandler.s_Instance.MapID).WarpGroup);

    /// <summary>The two buffs that hide the character. Their groups have the same numbers.</summary>
    public static bool IsHideBuffID(long buff) => buff is 924 or 925;

    /// <summary>False if the character can't hide because it has just jumped to another player; the player is told.</summary>
    public static bool IsPosibleHide(long buff)
    {
        if (!IsHideBuffID(buff) || !IsJustTeleported)
        {
            return true;
        }
        CNotice.Refuse(GetValue("server_error_720"));
        return false;
    }

    /// <summary>True shortly after the player has jumped to another one for revenge. Other ways to travel don't work then.</summary>
    public static bool IsJustTeleported =>
        CTimeContentManager.HasInstance && CTimeContentManager.s_Instance.DicBuff.ContainsKey(CGameTable.WantedData.Battle_Teleport_BuffID);
}
