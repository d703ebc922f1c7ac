/*
 * Follows the state of the occupy war: it labels the phase, announces the sign-up and calls those
 * who have signed up. The phase's end and the sign-up status come from OccupyWarHelper, and a tap
 * opens the war's window on the tab that suits the state.
 */
using R3;
using static Tiv.CUIOccupyWindow;
using static Tiv.EOccupyWarState;

namespace Tiv;

/// <summary>The button of the war for the islets: players can sign up first, and travel there later.</summary>
internal sealed class CUIOccupyButton : ContentButton
{
    private static CNetData.COccupyWar War => Data.OccupyWar;

    protected override EMapType Place => EMapType.MT_OCCUPY_FIELD;

    protected override long? PhaseEnd => OccupyWarHelper.GetPhaseEnd();

    /// <summary>
    /// After the end the label is empty; states without a case of their own count as ongoing.
    /// </summary>
    protected override string Step => War.m_eState.Value == STATE_WAR_END ? "" : CLocalization.GetValue(War.m_eState.Value switch
    {
        STATE_WAR_REQUEST => "Text_OccupyWar_Situation_Domain_Apply",
        STATE_WAR_READY => "Text_OccupyWar_Situation_Domain_Waiting",
        _ => "Text_OccupyWar_Situation_Domain_Ing",
    });

    /// <summary>Calls players who have signed up to the landing.</summary>
    protected override Call? Invitation =>
        War.m_eState.Value is STATE_WAR_READY or STATE_WAR_STARTED && OccupyWarHelper.HasRequestedCurCharacter()
            ? new Call(CLocalization.GetValue("Text_Islets_Call")) : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Repeated values are dropped, so the notice comes once per change to the sign-up state,
        // for players of sufficient level. It stops being true when that state ends or the window
        // is open.
        War.m_eState.DistinctUntilChanged()
            .Where(static state => state == STATE_WAR_REQUEST && Data.GetMyPlayerLevel() >= CGameTable.OccupyWar.LimiteLv)
            .Subscribe(static _ => CNotice.Show(CLocalization.GetValue("Text_Islets_Opens"), stillTrue: static () =>
                War.m_eState.Value == STATE_WAR_REQUEST && !CUIManager.s_Instance.IsVisible(UI_UID.OccupyWarWindow)))
            .EndWith(this);
    }

    protected override void OnClick()
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.StateWalkBlock)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_state_walk_block"));
            // Leaves before EndHunt, so a refused tap doesn't interrupt the hunt.
            return;
        }
        EndHunt();
        Open(War.m_eState.Value == STATE_WAR_STARTED && !OccupyWarHelper.IsJoinedCurrentCharacter() ? ETab.SITUATION : ETab.REQ);
    }
}
