/*
 * Shows the news of two wars fought in rounds and brings the player home afterwards.
 * ListenToLeagues ties the network events to a handler for each war. On RoundEnd a handler shows
 * the outcome and starts LeadHome; on Result it opens the result window after ResultWaits.
 */
using System.Collections;

namespace Tiv;

/// <summary>Windows of the wars that are fought in rounds and open by themselves.</summary>
internal sealed partial class CUIManager
{
    private const float OarWaits = 5, BridgesWait = 4, ResultWaits = 1;

    private void ListenToLeagues()
    {
        CNetHandler net = CNetHandler.s_Instance;
        this.Hear(net.MonarchWarEvent, news => OarMessages?.SetBroadCasting(news));
        this.Hear(net.MonarchWarTold, OnOarNews);
        this.Hear(net.WorldSiegeWarTold, OnBridgeNews);
    }

    /// <summary>
    /// Creates the window hidden, so that news can be handed to it before it shows. If it can't be
    /// had, the callers skip the news.
    /// </summary>
    private CUIMonarchWarBattleMessage? OarMessages =>
        CreateWindow(UI_UID.MonarchWarBattleMessage, visible: false) as CUIMonarchWarBattleMessage;

    private void OnOarNews(CNetHandler.EMonarchWarNews news)
    {
        if (news == CNetHandler.EMonarchWarNews.RoundEnd)
        {
            OarMessages?.RoundEnd((EMonarchEndState)CNetData.s_Instance.MonarchWar.m_nMonarchWar_EndType);
            StartRoutine(LeadHome(OarWaits));
        }
        else if (news == CNetHandler.EMonarchWarNews.Result)
        {
            CallAfter(ResultWaits, () => OpenWindow(UI_UID.MonarchWarBattleResult));
        }
    }

    private void OnBridgeNews(CNetHandler.EWorldSiegeWarNews news)
    {
        if (news == CNetHandler.EWorldSiegeWarNews.RoundEnd)
        {
            CNetData.CWorldSiegeWarTeamDataUpdCLI result = CNetData.s_Instance.WorldSiegeWar.m_WorldSiegeWarResult;
            // If the winning guild belongs to no team, the name is looked up with team number 0.
            string winner = CGameUtility.GetWorldSiegeWarTeamNo(result.TeamOf((uint)result.m_nWinGuildUID)?.m_nTeamID ?? 0);
            OpenWindow<CUIWorldSiegeWarImagePopup>()?.SetText(CLocalization.Format("msg_domain_state_win", winner));
            StartRoutine(LeadHome(BridgesWait));
        }
        else if (news == CNetHandler.EWorldSiegeWarNews.Result)
        {
            CallAfter(ResultWaits, () => OpenWindow(UI_UID.WorldSiegeWarResult));
        }
    }

    /// <summary>Takes the player home after a round, and tries again every second until it works.</summary>
    private IEnumerator LeadHome(float after)
    {
        yield return Wait.Seconds(after);
        CloseWindow(UI_UID.WorldSiegeWarImagePopup);
        while (CMapManager.Rules.IsLeague)
        {
            // While a zone is being chosen or the connection is down, this round of the loop sends
            // nothing. The loop ends once the player is on a map whose rules aren't a league's, so
            // it sends nothing if they have already left.
            if (!CNetHandler.s_Instance.ZoneSelecting && CNetHandler.s_Instance.IsConnected)
            {
                CNetHandler.s_Instance.OutDungeon(Travel.Order);
            }
            yield return Wait.Seconds(1);
        }
    }
}
