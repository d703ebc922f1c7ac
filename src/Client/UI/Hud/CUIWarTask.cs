/*
 * Picks one text key from the map, the player's team and the state of the event, and shows the
 * panel only if there is a key. Task first rules out a missing map manager, a missing own
 * character and a journey that is over, so the arms below can use both instances. The arms are
 * tried from top to bottom, and a map whose condition fails ends at null, which hides the panel.
 */
namespace Tiv;

/// <summary>Says how to win on the map of a war or in the tower, for players who haven't read it before.</summary>
internal sealed class CUIWarTask : CUIBase
{
    /// <summary>
    /// The team that holds the castle. Higher numbers get the text of the other side, which changes
    /// once the gate is down, and team 0 gets none.
    /// </summary>
    private const int Keepers = 1;

    [Widget] private Node m_goPanel = null!;
    [Widget] private Label m_txtTask = null!;

    /// <summary>Key of the text. Null where a board says it already, and once the war is decided.</summary>
    private static string? Task =>
        !CMapManager.HasInstance || !CActorMyPlayer.HasInstance || CNetHandler.s_Instance.Journey is Journey.Here { Over: true } ? null
        : (CMapManager.s_Instance.MapType, CActorMyPlayer.s_Instance.m_nTeam) switch
        {
            (EMapType.MT_WORLDBOSS, _) when WorldBossManager.IsTrialMode =>
                WorldBossManager.IsTried ? "Text_WorldBoss_Trial_Task" : "Text_WorldBoss_Trial_Out",
            (EMapType.MT_CASTLE_BATTLE, Keepers) => "Text_Siege_KeepersTask",
            (EMapType.MT_CASTLE_BATTLE, > Keepers) => CUISiegeWarBoard.IsGateDown ? "Text_Siege_GateDown" : "Text_Siege_CrewsTask",
            (EMapType.MT_FIELD_BATTLE, not 0 and var boat)
                when DomainStones.Here.Any(entry => entry.Team == boat && DomainStones.Stands(entry.Stone)) =>
                "Text_Domain_Task",
            (EMapType.MT_MONARCH_WAR, _)
                when CNetData.s_Instance.MonarchWar.m_eState.Value is EMonarchWarState.MS_WAR_ENTER or EMonarchWarState.MS_WAR_STARTED =>
                "Text_Oar_Task",
            (EMapType.MT_OCCUPY_FIELD, _) when CNetData.s_Instance.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_STARTED =>
                "Text_Islets_Task",
            (EMapType.MT_WORLD_SIEGE_WAR, _)
                when CNetData.s_Instance.WorldSiegeWar.m_eState.Value is EWorldSiegeWarState.ENTER or EWorldSiegeWarState.STARTED =>
                "Text_Bridge_Task",
            (EMapType.MT_TOWER_OF_CHALLENGE, _) when CUIManager.s_Instance.m_UIMainHUD is { UIDungeonTime.IsRunning: true } =>
                "Text_Tower_Task",
            _ => null,
        };

    protected override void OnDraw()
    {
        // Read once, so that the panel and its text follow the same answer.
        string? task = Task;
        m_goPanel.ActiveSelf = task != null;
        m_txtTask.Text = task == null ? "" : CLocalization.GetValue(task);
    }
}
