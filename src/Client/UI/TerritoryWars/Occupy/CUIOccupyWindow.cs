namespace Tiv;

/// <summary>The war over the islets: who leads, how the islets stand, signing up, and what there is to win.</summary>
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

/// <summary>A page of it. What it asks for shows as a wait, which ends by itself when nobody answers.</summary>
internal abstract class CUIOccupyView : CUIGroupView
{
    private AnswerWait? _wait;

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData.COccupyWar War => CNetData.s_Instance.OccupyWar;

    protected void AskAndWait(Action ask)
    {
        (_wait ??= new AnswerWait(this)).Begin();
        ask();
    }

    /// <summary>True while the page is looked at: only then an answer changes it.</summary>
    protected bool EndWait()
    {
        _wait?.End();
        return IsVisible;
    }

    protected override void OnHidden() => _wait?.End();
}
