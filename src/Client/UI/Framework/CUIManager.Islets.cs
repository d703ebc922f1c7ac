using R3;

namespace Tiv;

/// <summary>Windows and notices of the war for the islets that open by themselves.</summary>
internal sealed partial class CUIManager
{
    private const float BoatTime = 6;

    private void ListenToIslets()
    {
        this.Hear(CNetHandler.s_Instance.OccupyWarTold, OnIslets);
        this.Hear(CNetHandler.s_Instance.OccupyWarMemberTold, ShowIsletsMember);
        this.Hear(CNetHandler.s_Instance.ZoneEntered, TellOfBoats);
        CNetData.s_Instance.OccupyWar.m_eState.DistinctUntilChanged().Subscribe(_ => TellOfBoats()).EndWith(this);
    }

    /// <summary>Tells players who still stand on the landing that the fight on the islets has begun, and how to get there.</summary>
    private static void TellOfBoats()
    {
        if (CMapManager.On(EMapType.MT_OCCUPY_TOWN) && CNetData.s_Instance.OccupyWar.m_eState.Value == EOccupyWarState.STATE_WAR_STARTED)
        {
            CNotice.ShowMissionInfo(CLocalization.GetValue("Msg_OccupyWar_MoveFail_useNPC"), BoatTime);
        }
    }

    private void OnIslets(CNetHandler.EOccupyWarNews news)
    {
        if (news == CNetHandler.EOccupyWarNews.Ways)
        {
            OpenWindow(UI_UID.OccupyMapMovePopup);
        }
        else if (news == CNetHandler.EOccupyWarNews.Result)
        {
            OpenWindow(UI_UID.OccupyResultPopup);
        }
    }

    /// <summary>Shows what a member did in the war, unless the player has closed the islets' window before the answer came.</summary>
    private void ShowIsletsMember(CNetHandler.OccupyWarDeeds deeds)
    {
        if (IsVisible(UI_UID.OccupyWarWindow))
        {
            OpenWindow<CUIOccupyResultInfoPopup>()?.SetData(deeds.Result, deeds.World, effect: false);
        }
    }
}
