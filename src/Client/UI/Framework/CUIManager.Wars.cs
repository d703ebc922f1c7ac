namespace Tiv;

/// <summary>What opens by itself around a war.</summary>
internal sealed partial class CUIManager
{
    private const int CountsFrom = 10;
    private Routine? _countdown;

    private void ListenToWars()
    {
        this.Hear(CNetHandler.s_Instance.WarCountdown, AwaitStart);
        this.Hear(CNetHandler.s_Instance.WarAnnounced, text => GetCreateWindow<CUIDomainNoticePopup>(UI_UID.DomainNoticePopup)?.SetText(text));
    }

    /// <summary>The last seconds are counted for those who stand there by then. Newer news replace older ones.</summary>
    private void AwaitStart((EMapType War, long Start) news)
    {
        StopRoutine(_countdown);
        _countdown = StartRoutine(Wait());

        System.Collections.IEnumerator Wait()
        {
            long left;
            while ((left = news.Start - GameTimer.GetServerTime()) > 0)
            {
                if (left <= CountsFrom && IsAboutToStart(news.War))
                {
                    CUISiegeCountDown.Begin(left);
                    yield break;
                }
                yield return null;
            }
        }
    }

    private static bool IsAboutToStart(EMapType war) => war switch
    {
        EMapType.MT_MONARCH_WAR => CMapManager.IsMonarchWarMap && CNetData.s_Instance.MonarchWar.m_eState.Value == EMonarchWarState.MS_WAR_ENTER,
        EMapType.MT_OCCUPY_FIELD => CMapManager.IsOccupyWarMap && CNetData.s_Instance.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_READY,
        EMapType.MT_WORLD_SIEGE_WAR => CMapManager.IsWorldSiegeWarMap && CNetData.s_Instance.WorldSiegeWar.m_eState.Value == EWorldSiegeWarState.ENTER,
        _ => false,
    };
}
