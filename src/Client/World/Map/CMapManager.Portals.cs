namespace Tiv;

/// <summary>Walking into a portal asks before it leads away; whoever stays steps back out of it.</summary>
internal sealed partial class CMapManager
{
    private const float StepBack = 7;

    public void MovePortal(CEditorPortal? portal)
    {
        if (portal == null || !CActorMyPlayer.HasInstance)
        {
            return;
        }
        CPortalProperties properties = portal.m_portalProperties;
        if (properties.m_nExitMapID == 0 || properties.m_nExitPortalID == 0 || !CGameTable.MapData.IsKey(properties.m_nExitMapID))
        {
            return;
        }
        string question = CLocalization.Format("msg_move_map_free_1param", CGameTable.MapData.GetValue(properties.m_nExitMapID).Name);
        CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                BackToExitPointCall(portal);
            }
            else if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.DeadState != CActorMyPlayer.EDeadState.DT_DEATH)
            {
                Vector3 from = portal.m_baseProperties.m_listSubPositions.Count > 0 ? portal.m_baseProperties.m_listSubPositions[0] : CActorMyPlayer.s_Instance.Node.Position;
                Net.EnterZone(properties.m_nExitMapID, (int)properties.m_nExitPortalID, from);
            }
        });
    }

    public void BackToExitPointCall(CEditorPortal portal)
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 from = player.Node.Position;
        Vector3 to = portal.m_baseProperties.m_listSubPositions.Count > 0 ? portal.m_baseProperties.m_listSubPositions[0] : from;
        if (Vector3.Distance(from, to) > StepBack)
        {
            to = from + StepBack * CGameUtility.Direction(to - from);
        }
        if (CGameUtility.SamplePosition(to, out Vector3 ground, sampleAllowed: true))
        {
            player.SetPosition(ground);
            player.OnActorStop();
        }
    }
}
