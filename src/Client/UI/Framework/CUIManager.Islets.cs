namespace Tiv;

/// <summary>What opens by itself around the islets.</summary>
internal sealed partial class CUIManager
{
    private void ListenToIslets()
    {
        this.Hear(CNetHandler.s_Instance.OccupyWarTold, OnIslets);
        this.Hear(CNetHandler.s_Instance.OccupyWarMemberTold, ShowIsletsMember);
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

    private void ShowIsletsMember(CNetData.stOccupyWarTotalResult result) => OpenWindow<CUIOccupyResultInfoPopup>()?.SetData(result, effect: false);
}
