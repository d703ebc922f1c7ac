namespace Tiv;

/// <summary>On the ground of a war: what wins it. Not everybody has opened its window before.</summary>
internal sealed class CUIWarTask : CUIBase
{
    private const int Keepers = 1;

    [Widget] private Node m_goPanel = null!;
    [Widget] private Label m_txtTask = null!;

    /// <summary>Key of a text; null for whoever only watches, where a board tells it, and once the war is decided.</summary>
    private static string? Task => !CMapManager.HasInstance || !CActorMyPlayer.HasInstance || CNetHandler.s_Instance.Journey is Journey.Here { Over: true } ? null : (CMapManager.s_Instance.MapType, CActorMyPlayer.s_Instance.m_nTeam) switch
    {
        (EMapType.MT_WORLDBOSS, _) when WorldBossManager.IsTried => "Text_WorldBoss_Trial_Task",
        (EMapType.MT_CASTLE_BATTLE, Keepers) => "Text_Siege_KeepersTask",
        (EMapType.MT_CASTLE_BATTLE, > Keepers) => "Text_Siege_CrewsTask",
        (EMapType.MT_FIELD_BATTLE, not 0 and var boat) when DomainStones.Here.Any(entry => entry.Team == boat && DomainStones.Stands(entry.Stone)) => "Text_Domain_Task",
        (EMapType.MT_MONARCH_WAR, _) when CNetData.s_Instance.MonarchWar.m_eState.Value is EMonarchWarState.MS_WAR_ENTER or EMonarchWarState.MS_WAR_STARTED => "Text_Oar_Task",
        _ => null,
    };

    protected override void OnDraw()
    {
        string? task = Task;
        m_goPanel.ActiveSelf = task != null;
        m_txtTask.Text = task == null ? "" : CLocalization.GetValue(task);
    }
}
