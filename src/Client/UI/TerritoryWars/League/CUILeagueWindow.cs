namespace Tiv;

/// <summary>The window of a war that is fought in rounds: the matches and the prizes.</summary>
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

    /// <summary>Opens a page and requests its contents anew.</summary>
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
