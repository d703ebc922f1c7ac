/*
 * Offers entry to the colosseum until its entry time has passed; a tap ends the hunt and opens the
 * dungeon window for the first listed map, if the join check allows it.
 */
namespace Tiv;

/// <summary>Shown while the colosseum can be entered.</summary>
internal sealed class CUIColosseumButton : ContentButton
{
    protected override EMapType Place => EMapType.MT_COLOSSEUM_DUNGEON;

    /// <summary>
    /// Null without colosseum info; the moment of EnterableTime itself still counts.
    /// </summary>
    protected override long? PhaseEnd => Data.m_colosseumInfo is { } info && info.EnterableTime >= GameTimer.GetServerTime()
        ? info.EnterableTime
        : null;

    protected override string Step => CLocalization.GetValue("Text_Colosseum_Enter");

    protected override void OnClick()
    {
        EndHunt();
        if (Data.m_colosseumInfo is { } info && CGameUtility.MapJoinCheck(0, info.m_nMapIndex[0]))
        {
            CUIManager.s_Instance.OpenWindow<CUIDungeon>()?.OpenColosseumEnter(info.m_nMapIndex[0]);
        }
    }
}
