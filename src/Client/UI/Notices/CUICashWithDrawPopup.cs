namespace Tiv;

/// <summary>Diamonds were taken back after a refund; what can't be taken now is owed.</summary>
internal sealed class CUICashWithDrawPopup : CUIPopup
{
    [Widget] private Label m_txtTotalWithDarwCash = null!;
    [Widget] private Label m_txtCurrentWithDarwCash = null!;
    [Widget] private Label m_txtRemainWithDarwCash = null!;
    private int m_nDrawCash;

    public CUICashWithDrawPopup() => (m_nUID, m_blCloseMoveScene, m_blCloseDestroy) = (UI_UID.CashWithDrawPopup, false, false);

    public static void CashWithDrawOpen(int amount)
    {
        if (CUIManager.s_Instance.GetCreateWindow<CUICashWithDrawPopup>(UI_UID.CashWithDrawPopup) is { } popup)
        {
            popup.m_nDrawCash = amount;
            popup.Open();
        }
    }

    public override void Open()
    {
        base.Open();
        long owed = Math.Min(0, CNetData.s_Instance.m_PropertyData.Dia);
        m_txtTotalWithDarwCash.Text = StringHelper.GroupSeparator(m_nDrawCash);
        m_txtCurrentWithDarwCash.Text = StringHelper.GroupSeparator(owed + m_nDrawCash);
        m_txtRemainWithDarwCash.Text = StringHelper.GroupSeparator(owed);
    }
}
