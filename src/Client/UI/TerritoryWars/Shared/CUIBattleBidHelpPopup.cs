namespace Tiv;

/// <summary>Who can bid, and what comes of it.</summary>
internal sealed class CUIBattleBidHelpPopup : InnerPopup
{
    [Widget] private Label m_txtPossibleDomainBattle = null!;

    public void Open(string whoMayBid)
    {
        m_txtPossibleDomainBattle.Text = whoMayBid;
        Open();
    }
}
