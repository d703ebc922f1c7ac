/*
 * Offers the way into the colosseum while it can be entered and the player isn't inside. The base
 * button reads PhaseEnd to decide whether it is shown, and a click ends the hunt, checks the map
 * and opens the entry window.
 */
namespace Tiv;

/// <summary>Shown while the colosseum of all worlds can be entered.</summary>
internal sealed class CUISColosseumButton : ContentButton
{
    private static CNetData.CSColosseumData Fight => Data.SColosseumData;

    protected override EMapType Place => EMapType.MT_CROSSWORLD_COLOSSEUM;

    /// <summary>
    /// The base expects a point in server time, not a duration: 90.7 seconds left at time 1000 give
    /// 1090.
    /// </summary>
    protected override long? PhaseEnd => Fight.IsEnableEnterSColosseum() && !Fight.m_bMapIn
        ? GameTimer.GetServerTime() + (long)SecondsLeft
        : null;

    private static double SecondsLeft =>
        (Fight.m_dateServerEvent.AddSeconds(CGameTable.GameConfig.Fight_Colosseo_Join_Time) - GameTimer.GetNowDateTime()).TotalSeconds;

    protected override string Step => CGameTable.MapData.GetValue((uint)Fight.m_mapIndex).Name;

    protected override void OnClick()
    {
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_STRUGGLE_COLOSSEUM, showMsg: true))
        {
            EndHunt();
            if (CGameUtility.MapJoinCheck(0, (uint)Fight.m_mapIndex))
            {
                CUIManager.s_Instance.OpenWindow<CUICrossWorldDungeon>()?.OpenStruggleEnter((uint)Fight.m_mapIndex);
            }
        }
    }
}
