/*
 * Takes the player through a portal, either by a row of the warp table or by the portal's own exit
 * map and exit portal. Both ways first check whether the map may be joined, then usually ask the
 * player, and only then send the request. If the check fails, the player declines or the request
 * returns false, BackToExitPointCall moves the character towards the portal's first sub position.
 * Answers can come much later than the question, so the state of the character is tested again
 * before acting.
 */
namespace Tiv;

/// <summary>Portals: the player is asked before leaving the map. Those who decline step back out of the portal.</summary>
internal sealed partial class CMapManager
{
    private const float StepBack = 7;

    /// <summary>
    /// A known warp row wins over the portal's exit. The exit is only used if both of its numbers
    /// are set and the map is in the table; otherwise nothing happens.
    /// </summary>
    public void MovePortal(CEditorPortal? portal)
    {
        if (portal == null || !CActorMyPlayer.HasInstance)
        {
            return;
        }
        CPortalProperties properties = portal.m_portalProperties;
        if (CGameTable.WarpData.GetValue(properties.m_nWarpIndex) is { } warp)
        {
            MoveByWarp(portal, warp);
        }
        else if (properties.m_nExitMapID != 0 && properties.m_nExitPortalID != 0 && CGameTable.MapData.IsKey(properties.m_nExitMapID))
        {
            MoveToExit(portal, properties);
        }
    }

    /// <summary>
    /// A warp with both a cost type and a cost value always asks, even if a quest leads there,
    /// because only Lead skips the question.
    /// </summary>
    private void MoveByWarp(CEditorPortal portal, CGameTable.SWarpData warp)
    {
        if (!CGameUtility.MapJoinCheck(warp.Index, 0))
        {
            BackToExitPointCall(portal);
        }
        else if (warp.CostType != 0 && warp.CostValue != 0)
        {
            KeepOn(portal, CMessageBox.CostShow(Leaving.Tell(CLocalization.GetValue("msg_move_map"), warp.MapID),
                CMessageBox.EButtonType.OkCancel, (uint)warp.CostType, warp.CostValue, Answer));
        }
        else
        {
            Lead(portal, warp.MapID, warp.Name, Answer);
        }

        void Answer(CMessageBox.EButtonResult answer)
        {
            // The request is sent only after Ok, as the || stops at any other answer. A result of
            // false is treated like declining.
            if (answer != CMessageBox.EButtonResult.Ok
                || !Net.cs_zone_free_warp_cost_req(warp.Index, portal.m_portalProperties.m_nBatchIndex))
            {
                BackToExitPointCall(portal);
            }
        }
    }

    private void MoveToExit(CEditorPortal portal, CPortalProperties properties)
    {
        if (!CGameUtility.MapJoinCheck(0, properties.m_nExitMapID))
        {
            BackToExitPointCall(portal);
            return;
        }
        Lead(portal, properties.m_nExitMapID, CGameTable.MapData.GetValue(properties.m_nExitMapID).Name, answer =>
        {
            // After Ok, a character that is dead or gone by now neither travels nor steps back.
            if (answer != CMessageBox.EButtonResult.Ok)
            {
                BackToExitPointCall(portal);
            }
            else if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.DeadState != CActorMyPlayer.EDeadState.DT_DEATH)
            {
                // The journey starts at the first sub position, the same point that
                // BackToExitPointCall steps towards, or where the character stands if there is
                // none.
                Vector3 from = portal.m_baseProperties.m_listSubPositions.Count > 0
                    ? portal.m_baseProperties.m_listSubPositions[0]
                    : CActorMyPlayer.s_Instance.Node.Position;
                if (!Net.EnterZone(Travel.Wish, properties.m_nExitMapID, (int)properties.m_nExitPortalID, from: from))
                {
                    BackToExitPointCall(portal);
                }
            }
        });
    }

    /// <summary>Goes through a portal. If the player's quest leads there, they have agreed already and aren't asked.</summary>
    private void Lead(CEditorPortal portal, uint map, string name, Action<CMessageBox.EButtonResult> answer)
    {
        // Without a pursued quest the left side is null, which equals no map number, so the
        // question is shown. On a match, the answer runs at once, before Lead returns.
        if (CQuestManager.Pursued?.Step.Map == map)
        {
            answer(CMessageBox.EButtonResult.Ok);
        }
        else
        {
            KeepOn(portal, CMessageBox.Show(Leaving.Tell(CLocalization.Format("msg_move_map_free_1param", name), map),
                CMessageBox.EButtonType.OkCancel, answer));
        }
    }

    /// <summary>Closes a question when its portal does, and when the server moves the character away.</summary>
    private void KeepOn(CEditorPortal portal, uint question) =>
        CMessageBox.KeepWhile(question, () => portal.On && !IsRaidOver(portal) && IsOn(portal));

    /// <summary>False if the server has moved the character away meanwhile.</summary>
    private bool IsOn(CEditorPortal portal) =>
        CActorMyPlayer.HasInstance && FindPortal(GetPortalIndex(CActorMyPlayer.s_Instance.Node.Position)) == portal;

    /// <summary>
    /// The raid state is found by the map that the portal leads to, not by the one it stands on.
    /// </summary>
    public static bool IsRaidOver(CEditorPortal portal) =>
        CNetData.s_Instance.m_dicGuildRaidState.GetValueOrDefault((int)portal.m_portalProperties.m_nExitMapID)
        == CNetData.EGuildRaidStateType.RST_Clear;

    /// <summary>Moves the character out of the portal, as it could only be entered again from outside.</summary>
    public void LeavePortal()
    {
        if (CActorMyPlayer.HasInstance && FindPortal(GetPortalIndex(CActorMyPlayer.s_Instance.Node.Position)) is { } portal)
        {
            BackToExitPointCall(portal);
        }
    }

    public void BackToExitPointCall(CEditorPortal portal)
    {
        // IsOn must come first: it is false without a player, so the next test can read
        // s_Instance.
        if (!IsOn(portal) || CActorMyPlayer.s_Instance.DeadState != CActorMyPlayer.EDeadState.DT_NONE || !Net.Journey.OnMap)
        {
            return; // the character is elsewhere, has fallen or is travelling already
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        Vector3 from = player.Node.Position;
        Vector3 to = portal.m_baseProperties.m_listSubPositions.Count > 0 ? portal.m_baseProperties.m_listSubPositions[0] : from;
        // Limits the step: a point 5 away is used as it is, while for one 20 away the target
        // becomes 7 times the direction towards it, added to the present position.
        if (Vector3.Distance(from, to) > StepBack)
        {
            to = from + StepBack * CGameUtility.Direction(to - from);
        }
        // If no ground is found at the target, the character stays where it is and isn't stopped.
        if (CGameUtility.SamplePosition(to, out Vector3 ground, sampleAllowed: true))
        {
            player.SetPosition(CResManager.s_Instance.FreeBeside(ground));
            player.OnActorStop();
        }
    }
}
