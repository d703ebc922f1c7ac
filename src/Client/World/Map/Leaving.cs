using static Tiv.CLocalization;
using static Tiv.EMapType;

namespace Tiv;

/// <summary>Some places cost something to enter, or reward only who stays to the end. Whoever is led away from there reads first what is lost by it.</summary>
internal static class Leaving
{
    private static CGameTable.SMapData Here => CGameTable.MapData.GetValue(CNetHandler.s_Instance.MapID);

    /// <summary>What was to be done there is over, and everybody is sent home.</summary>
    private static bool IsOver => CUIManager.HasInstance && CUIManager.s_Instance.m_UIMainHUD is { UIDungeonTime.IsClosing: true };

    private static bool IsUnrewarded => !IsOver && Here.MapType is MT_COLOSSEUM_DUNGEON or MT_TOWER_OF_CHALLENGE or MT_STYLE_DUNGEON or MT_GUILDRAID_DUNGEON;

    /// <summary>Leads to another map at the player's wish, but not out of such a place before a yes.</summary>
    public static void Ask(uint to, Action go)
    {
        if (Loss(to).Length == 0)
        {
            go();
            return;
        }
        CMessageBox.Show(Tell(GetValue("msg_dun_out"), to), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                go();
            }
        });
    }

    /// <summary>A question about a journey, with what is lost by it.</summary>
    public static string Tell(string question, uint to) => Loss(to) is { Length: > 0 } loss ? $"{loss}\n{question}" : question;

    /// <summary>A question of somebody who may come back to the same place, but not to the fight.</summary>
    public static string TellReward(string question) => IsUnrewarded ? $"{GetValue("Leave_Reward")}\n{question}" : question;

    /// <summary>Empty where nothing is lost.</summary>
    /// <param name="to">The map where the way leads; 0 for somewhere else.</param>
    public static string Loss(uint to)
    {
        if (to == Here.Index || IsOver)
        {
            return "";
        }
        string reward = IsUnrewarded ? GetValue("Leave_Reward") : "", back = WayBack;
        return reward.Length > 0 && back.Length > 0 ? $"{reward}\n{back}" : reward + back;
    }

    private static string WayBack
    {
        get
        {
            uint group = Here.Map_Group_Index;
            if (CGameTable.MapGroup.TryGet(group, out var limit) && limit is { CheckType: MapGroupCheckType.E_MAP_CHECK_COUNT, Play_Count: not 0 })
            {
                int left = CNetData.s_Instance.m_dicMapLimitList.GetValueOrDefault(group)?.nPlayCount ?? 0;
                return left > 0 ? Format("Leave_Entry", left) : GetValue("Leave_LastEntry");
            }
            return CGameTable.MapDataDungeonUI.TryGet(Here.Index, out var dungeon) && CGameTable.WarpData.GetValue(dungeon.Warp_Index) is { CostType: EPropertType.GOLD, CostValue: > 0 } way
                ? Format("Leave_Price", StringHelper.GroupSeparator(way.CostValue)) : "";
        }
    }
}
