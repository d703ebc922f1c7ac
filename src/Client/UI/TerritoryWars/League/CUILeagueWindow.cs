namespace Tiv;

/// <summary>The window of a war that is fought in rounds: who meets whom, and what was won.</summary>
internal abstract class CUILeagueWindow : CUIGroupWindow
{
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private CUIHelpPopup m_popupHelp = null!;

    public enum EGroupView
    {
        E_None, E_Info, E_Reward,
    }

    protected static CNetHandler Net => CNetHandler.s_Instance;
    protected static CNetData Data => CNetData.s_Instance;

    /// <summary>What a page shows comes anew each time it opens.</summary>
    public override void OpenView(int viewID)
    {
        base.OpenView(viewID);
        if (SelectViewID == (int)EGroupView.E_Info)
        {
            AskRounds();
        }
        else
        {
            AskRewards();
        }
    }

    public override void Close()
    {
        m_popupHelp.Close();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnHelp.Clicked.Add(m_popupHelp.Open);
    }

    protected abstract void AskRounds();
    protected abstract void AskRewards();
}
