namespace Tiv;

/// <summary>Explains who can bid, and what the winner gets.</summary>
internal sealed class CUIBattleBidHelpPopup : InnerPopup
{
    [Widget] private Label m_txtPossibleDomainBattle = null!;

    public void Open(string whoMayBid)
    {
        m_txtPossibleDomainBattle.Text = whoMayBid;
        Open();
    }
}
