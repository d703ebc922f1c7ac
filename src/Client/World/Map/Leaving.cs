using static Tiv.CLocalization;
using static Tiv.ECWBossState;
using static Tiv.EMapType;
using static Tiv.EWorldBossState;

namespace Tiv;

/// <summary>Warns players before they leave a place that costs something to enter or only rewards those who stay to the end.</summary>
internal static class Leaving
{
    private static CGameTable.SMapData Here => CGameTable.MapData.GetValue(CNetHandler.s_Instance.MapID);

    /// <summary>True if the place is closing and all players are being sent home.</summary>
    private static bool IsOver => CUIManager.HasInstance && CUIManager.s_Instance.m_UIMainHUD is { UIDungeonTime.IsClosing: true };

    private static bool IsUnrewarded => !IsOver && MapRules.Of(Here.MapType).RewardsAtEnd;

    /// <summary>The text about the lost reward. In the tower it is about the present floor.</summary>
    private static string Unrewarded => GetValue(Here.MapType == MT_TOWER_OF_CHALLENGE ? "Leave_Floor" : "Leave_Reward");

    /// <summary>Checks whether the player may enter the goal before asking about leaving.</summary>
    public static void Ask(CGameTable.SWarpData way, Action go)
    {
        if (CGameUtility.MapJoinCheck(way.Index, 0))
        {
            Ask(way.MapID, go);
        }
    }

    /// <summary>Goes to another map at the player's wish. Asks first if something would be lost.</summary>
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

    /// <summary>Adds to a question about a journey what would be lost, and the entries left for the goal.</summary>
    public static string Tell(string question, uint to)
    {
        string entry = to != Here.Index && EntriesTo(to) is { } left ? Format("Enter_Entry", left) : "";
        return string.Join('\n', new[] { Loss(to), entry, question }.Where(static line => line.Length > 0));
    }

    /// <summary>Asks before returning to the login or the lobby. The player may come back to this map later, but not to a fight that has begun.</summary>
    public static void AskFor(string question, Action leave) => GameState.s_Instance.AskWhenCalm(() =>
        CMessageBox.Show(IsUnrewarded ? $"{Unrewarded}\n{GetValue(question)}" : GetValue(question),
            CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok && GameState.IsPossibleGameQuit())
            {
                leave();
            }
        }));

    /// <summary>The text about what the player would lose; empty if nothing.</summary>
    /// <param name="to">The map that the player goes to; 0 means anywhere else.</param>
    public static string Loss(uint to)
    {
        if (to == Here.Index || IsOver)
        {
            return "";
        }
        string reward = IsUnrewarded ? Unrewarded : "", back = WayBack;
        return reward.Length > 0 && back.Length > 0 ? $"{reward}\n{back}" : reward + back;
    }

    /// <summary>True if the fight here has begun: whoever leaves can't come back.</summary>
    private static bool IsShut => Here.MapType switch
    {
        MT_WORLDBOSS => CNetData.s_Instance.WorldBoss.m_eState.Value is WORLD_BOSS_START or WORLD_BOSS_END or WORLD_BOSS_TRIAL_START,
        MT_CROSSWORLDBOSS => CNetData.s_Instance.CrossWorldBossData.m_eState.Value is CBS_SPAWN_READY or CBS_START,
        _ => false,
    };

    /// <summary>The number of entries left for a map; null if they aren't limited.</summary>
    private static int? EntriesTo(uint map) =>
        CGameTable.MapData.TryGet(map, out var row) && CGameTable.MapGroup.TryGet(row.Map_Group_Index, out var limit)
        && limit is { CheckType: MapGroupCheckType.E_MAP_CHECK_COUNT, Play_Count: not 0 }
            ? CNetData.s_Instance.m_dicMapLimitList.GetValueOrDefault(row.Map_Group_Index)?.nPlayCount ?? 0 : null;

    private static string WayBack
    {
        get
        {
            if (IsShut)
            {
                return GetValue("Leave_Fight");
            }
            if (EntriesTo(Here.Index) is { } left)
            {
                return left > 0 ? Format("Leave_Entry", left) : GetValue("Leave_LastEntry");
            }
            return CGameTable.MapDataDungeonUI.TryGet(Here.Index, out var dungeon)
                && CGameTable.WarpData.GetValue(dungeon.Warp_Index) is { CostType: EPropertType.GOLD, CostValue: > 0 } way
                ? Format(Here.MapType == MT_COLOSSEUM_DUNGEON ? "Leave_HoursPrice" : "Leave_Price",
                    StringHelper.GroupSeparator(way.CostValue))
                : "";
        }
    }
}
