using static Tiv.CLocalization;
using static Tiv.ECWBossState;
using static Tiv.EMapType;
using static Tiv.EWorldBossState;

namespace Tiv;

/// <summary>Some places cost something to enter, or reward only who stays to the end. Whoever is led away from there reads first what is lost by it.</summary>
internal static class Leaving
{
    private static CGameTable.SMapData Here => CGameTable.MapData.GetValue(CNetHandler.s_Instance.MapID);

    /// <summary>What was to be done there is over, and everybody is sent home.</summary>
    private static bool IsOver => CUIManager.HasInstance && CUIManager.s_Instance.m_UIMainHUD is { UIDungeonTime.IsClosing: true };

    private static bool IsUnrewarded => !IsOver && Here.MapType is MT_COLOSSEUM_DUNGEON or MT_TOWER_OF_CHALLENGE or MT_STYLE_DUNGEON or MT_GUILDRAID_DUNGEON;

    /// <summary>In the tower each floor has its own end.</summary>
    private static string Unrewarded => GetValue(Here.MapType == MT_TOWER_OF_CHALLENGE ? "Leave_Floor" : "Leave_Reward");

    /// <summary>Nobody is asked to give up a place for one that wouldn't let them in.</summary>
    public static void Ask(CGameTable.SWarpData way, Action go)
    {
        if (CGameUtility.MapJoinCheck(way.Index, 0))
        {
            Ask(way.MapID, go);
        }
    }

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

    /// <summary>A question about a journey, with what is lost by it, and whether it takes an entry.</summary>
    public static string Tell(string question, uint to)
    {
        string entry = to != Here.Index && EntriesTo(to) is { } left ? Format("Enter_Entry", left) : "";
        return string.Join('\n', new[] { Loss(to), entry, question }.Where(static line => line.Length > 0));
    }

    /// <summary>Asks whoever may come back to the same place, but not to the fight.</summary>
    public static void AskFor(string question, Action leave) => GameState.s_Instance.AskWhenCalm(() =>
        CMessageBox.Show(IsUnrewarded ? $"{Unrewarded}\n{GetValue(question)}" : GetValue(question), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok && GameState.IsPossibleGameQuit())
            {
                leave();
            }
        }));

    /// <summary>Empty where nothing is lost.</summary>
    /// <param name="to">The map where the way leads; 0 for somewhere else.</param>
    public static string Loss(uint to)
    {
        if (to == Here.Index || IsOver)
        {
            return "";
        }
        string reward = IsUnrewarded ? Unrewarded : "", back = WayBack;
        return reward.Length > 0 && back.Length > 0 ? $"{reward}\n{back}" : reward + back;
    }

    /// <summary>Whoever leaves a fight that has begun finds its doors shut.</summary>
    private static bool IsShut => Here.MapType switch
    {
        MT_WORLDBOSS => CNetData.s_Instance.WorldBoss.m_eState.Value is WORLD_BOSS_START or WORLD_BOSS_END or WORLD_BOSS_TRIAL_START,
        MT_CROSSWORLDBOSS => CNetData.s_Instance.CrossWorldBossData.m_eState.Value is CBS_SPAWN_READY or CBS_START,
        _ => false,
    };

    /// <summary>How many are left for now; null for maps that don't count them.</summary>
    private static int? EntriesTo(uint map) =>
        CGameTable.MapData.TryGet(map, out var row) && CGameTable.MapGroup.TryGet(row.Map_Group_Index, out var limit) && limit is { CheckType: MapGroupCheckType.E_MAP_CHECK_COUNT, Play_Count: not 0 }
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
            return CGameTable.MapDataDungeonUI.TryGet(Here.Index, out var dungeon) && CGameTable.WarpData.GetValue(dungeon.Warp_Index) is { CostType: EPropertType.GOLD, CostValue: > 0 } way
                ? Format(Here.MapType == MT_COLOSSEUM_DUNGEON ? "Leave_HoursPrice" : "Leave_Price", StringHelper.GroupSeparator(way.CostValue)) : "";
        }
    }
}
