namespace Tiv;

/// <summary>The window of the war for the islets: ranking, state of the islets, signing up, and rewards.</summary>
[Window(UI_UID.OccupyWarWindow, "UI/OccupyWindow", Layer.Full)]
internal sealed class CUIOccupyWindow : CUIGroupWindow
{
    public CUIOccupyWindow() => m_blCloseDestroy = false;

    public enum ETab { MAIN = 1, SITUATION, REQ, REWARD }

    public static void Open(ETab tab) => CUIManager.s_Instance.OpenGroupWindow(UI_UID.OccupyWarWindow, (int)tab);

    public void OpenRanking(uint map)
    {
        GetView<CUIOccupyViewMain>((int)ETab.MAIN)?.OpenSlotLocalInfo(map);
        Open(ETab.MAIN);
    }
}

/// <summary>A page of this window.</summary>
internal abstract class CUIOccupyView : CUIGroupView
{
    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData.COccupyWar War => CNetData.s_Instance.OccupyWar;
}
