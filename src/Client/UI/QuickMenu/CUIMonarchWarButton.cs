/*
 * Maps the state of the monarch war to the phase, title and requests that the league button works
 * with. Changes of state are passed on to OnChangeState, while Tick warns players on the war's map
 * shortly before the entry phase runs out. A tap opens the information view of the war's window.
 */
using static Tiv.EMonarchWarState;

namespace Tiv;

/// <summary>Shown before and during the contest at the Long Oar.</summary>
internal sealed class CUIMonarchWarButton : LeagueButton
{
    /// <summary>
    /// Whether the last Tick was within the warning range, so that each pass through it warns once.
    /// </summary>
    private bool _warned;

    protected override CNetData.CMonarchWar War => Data.MonarchWar;
    private static CGameTable.CMonarchWar Rules => CGameTable.MonarchWar;

    protected override EMapType Place => EMapType.MT_MONARCH_WAR;

    protected override string Title => "Monarch_UI_Title";
    protected override int Sides => LeagueRules.Pair;

    protected override Phase? Present => War.m_eState.Value switch
    {
        MS_WAR_READY => new Phase("Monarch_HUD_Wait", War.m_dateServerEvent, Rules.MonarchReadyTime),
        MS_WAR_ENTER => new Phase(Ready, War.m_dateServerEvent, Rules.Round_ReadyTime),
        MS_WAR_STARTED => new Phase("Monarch_HUD_Progress", War.m_dateServerEvent, Rules.MonarchRoundTime),
        MS_WAR_RESULT => new Phase("Monarch_HUD_Result", War.m_dateServerEvent, Rules.RoundResultTime),
        _ => null,
    };

    protected override bool IsHidden => CMapManager.IsMonarchWarMap && War.m_eState.Value == MS_WAR_STARTED;

    protected override void AskState() => Net.cs_monarch_war_state_req();
    protected override void AskRounds() => Net.cs_monarch_war_round_info_req();

    protected override void OnCreate()
    {
        base.OnCreate();
        R3.ObservableSubscribeExtensions.Subscribe(War.m_eState, state => OnChangeState(gathers: state == MS_WAR_ENTER)).EndWith(this);
    }

    protected override void Tick()
    {
        base.Tick();
        // a range, because a second may be skipped
        bool due = CMapManager.IsMonarchWarMap && War.m_eState.Value == MS_WAR_ENTER && Present!.Value.Left is >= 10 and <= 13;
        // The state is tested before Present is read, which relies on MS_WAR_ENTER having a phase.
        // If Left goes from 14 to 12, this warns at 12 and stays silent at 11 and 10.
        if (due && !_warned)
        {
            string text = CLocalization.GetValue("Monarch_UI_TeleportAlarm");
            ChattingHelper.Announce(text, kind: NewsKind.Warning, stillTrue: CNotice.WhileHere());
        }
        // Falls back to false outside the range, which readies the warning for the next entry
        // phase.
        _warned = due;
    }

    protected override void OnClick()
    {
        EndHunt();
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_MONARCHWAR, showMsg: true))
        {
            CUIManager.s_Instance.OpenGroupWindow(UI_UID.MonarchWarWindow, (int)CUILeagueWindow.EGroupView.E_Info);
        }
    }
}
