/*
 * Turns war signals from the network handler and the game data into popups, notices and a
 * countdown. ListenToWars ties the handlers to this manager, so they are removed when it is
 * destroyed; from then on signals drive everything. Results and sieges open windows, while plain
 * notices go through Announce. Only the countdown keeps state between signals: a routine that
 * compares the start with the server time until IsAboutToStart agrees.
 */
using R3;

namespace Tiv;

/// <summary>Windows and notices of wars that open by themselves.</summary>
internal sealed partial class CUIManager
{
    private const int CountsFrom = 10;
    private Routine? _countdown;

    private void ListenToWars()
    {
        CNetHandler net = CNetHandler.s_Instance;
        this.Hear(net.WarCountdown, AwaitStart);
        this.Hear(net.ZoneEntered, () =>
        {
            if (CUISiegeHUD.IsNeeded)
            {
                OpenWindow(UI_UID.SiegeHUD);
            }
        });
        ListenToIslets();
        this.Hear(net.WarAnnounced, Announce);
        this.Hear(net.DomainsTold, news =>
        {
            if (news == CNetHandler.EDomainNews.LateEntry)
            {
                OpenWindow(UI_UID.DomainEnterPopup);
            }
        });
        Node.Add<WorldBossManager>();
        Node.Add<CrossWorldBossManager>();
        this.Hear(net.TeamBattleEnded, ShowOutcome);
        // OpenWindow also returns a window that is already open, so a later change replaces the
        // text in place.
        this.Hear(net.SidesChanged, text => OpenWindow<CUISiegeImagePopup>()?.SetChange(text));
        this.Hear(net.SiegeWarTold, OnSiege);
        this.Hear(net.SiegeRepairs, news => OpenWindow<CUISiegeWarSituationManage>()?.ShowRepairs(news));
        this.Hear(CNetData.s_Instance.SiegeObjectWeakened, TellLantern);
        Broker.Receive<WorldMessages.SiegeRespawn>()
            .Subscribe(static _ => CNetHandler.s_Instance.cs_guild_siegewarfare_obj_regen_list_req())
            .EndWith(this);
    }

    private void ShowOutcome((bool Siege, bool Won, string Text) outcome)
    {
        if (outcome.Siege)
        {
            OpenWindow<CUISiegeImagePopup>()?.SetWinTeam(outcome.Won, outcome.Text);
        }
        else
        {
            OpenWindow<CUIDomainImagePopup>()?.SetText(outcome.Won, outcome.Text);
        }
    }

    private void OnSiege(CNetHandler.ESiegeWarNews news)
    {
        if (news != CNetHandler.ESiegeWarNews.Mercenaries)
        {
            OpenWindow(UI_UID.SiegeWarEnterPopup);
        }
    }

    /// <summary>Announces that a tower of the siege has lost much of its health. Doors aren't announced.</summary>
    private void TellLantern((CNetData.CSiegeWarDestroyState State, string Key) news)
    {
        // Without a map or a matching object the row is 0, and the table lookup below decides
        // alone whether anything is announced.
        uint row = CMapManager.HasInstance
            ? CMapManager.s_Instance.FinObject(news.State.m_nBatchIndex)?.m_objectProperties.m_nDBIndex ?? 0
            : 0;
        if (CGameTable.ObjectDataDestroy.TryGet(row, out var known) && CUISiegeWarBoard.IsTower(known.DestroySubType))
        {
            string text = CLocalization.Format(news.Key, CGameUtility.GetSiegeWarTeamTowerName(news.State.m_byTeam));
            Announce(text);
            ChattingHelper.SystemChat(text);
        }
    }

    /// <summary>
    /// Unlike OpenWindow, this neither calls Open nor sets IsOpen; a popup that already exists just
    /// gets the new text.
    /// </summary>
    private void Announce(string text) => GetCreateWindow<CUIDomainNoticePopup>()?.SetText(text);

    /// <summary>Counts down the last seconds before a war, for players who are on its map by then. A newer announcement replaces the last.</summary>
    private void AwaitStart((EMapType War, long Start) news)
    {
        // Without this, the earlier wait would run on and could begin a second countdown.
        StopRoutine(_countdown);
        _countdown = StartRoutine(Wait());

        System.Collections.IEnumerator Wait()
        {
            long left;
            // A start that has already passed ends the loop at once, with no countdown.
            while ((left = news.Start - GameTimer.GetServerTime()) > 0)
            {
                // Checked again on each pass, so late arrivals still count: with Start 1000, a
                // player who is ready at 996 gets Begin(4), one ready since 980 gets Begin(10).
                if (left <= CountsFrom && IsAboutToStart(news.War))
                {
                    CUISiegeCountDown.Begin(left);
                    yield break;
                }
                yield return null;
            }
        }
    }

    /// <summary>
    /// Needs both the war's map and its state just before the fight; other map types never count
    /// down.
    /// </summary>
    private static bool IsAboutToStart(EMapType war) => war switch
    {
        EMapType.MT_MONARCH_WAR =>
            CMapManager.IsMonarchWarMap && CNetData.s_Instance.MonarchWar.m_eState.Value == EMonarchWarState.MS_WAR_ENTER,
        EMapType.MT_OCCUPY_FIELD =>
            CMapManager.IsOccupyWarMap && CNetData.s_Instance.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_READY,
        EMapType.MT_WORLD_SIEGE_WAR =>
            CMapManager.IsWorldSiegeWarMap && CNetData.s_Instance.WorldSiegeWar.m_eState.Value == EWorldSiegeWarState.ENTER,
        _ => false,
    };
}
