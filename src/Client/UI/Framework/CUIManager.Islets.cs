using R3;

namespace Tiv;

/// <summary>What opens by itself around the islets.</summary>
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

    /// <summary>The fight begins on the islets, while those who came for it still stand on the landing.</summary>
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
            CloseWindow(UI_UID.DeathPopup); // everybody goes home now
            OpenWindow(UI_UID.OccupyResultPopup);
        }
    }

    /// <summary>Whoever has left the islets' window meanwhile is busy with something else.</summary>
    private void ShowIsletsMember(CNetHandler.OccupyWarDeeds deeds)
    {
        if (IsVisible(UI_UID.OccupyWarWindow))
        {
            OpenWindow<CUIOccupyResultInfoPopup>()?.SetData(deeds.Result, deeds.World, effect: false);
        }
    }
}
