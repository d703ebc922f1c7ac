/*
 * Shows three amounts: the diamonds withdrawn, the part of them that was covered, and the debt
 * that remains. The debt is read from the player's balance at each opening, while the withdrawn
 * amount comes from CashWithDrawOpen.
 */
namespace Tiv;

/// <summary>Says that diamonds were withdrawn after a refund, and how many are still owed.</summary>
[Window(UI_UID.CashWithDrawPopup, "UI/MinusDiaPopup", Layer.Effect)]
internal sealed class CUICashWithDrawPopup : CUIPopup
{
    [Widget] private Label m_txtTotalWithDarwCash = null!;
    [Widget] private Label m_txtCurrentWithDarwCash = null!;
    [Widget] private Label m_txtRemainWithDarwCash = null!;
    private int m_nDrawCash;

    public CUICashWithDrawPopup() => (m_blCloseMoveScene, m_blCloseDestroy) = (false, false);

    public static void CashWithDrawOpen(int amount)
    {
        if (CUIManager.s_Instance.GetCreateWindow<CUICashWithDrawPopup>() is { } popup)
        {
            // Must be set before Open, which computes the texts from it.
            popup.m_nDrawCash = amount;
            popup.Open();
        }
    }

    public override void Open()
    {
        base.Open();
        long owed = Math.Min(0, CNetData.s_Instance.m_PropertyData.Dia);
        // With 500 withdrawn and a balance of -300, the labels show 500, 200 and -300.
        long refunded = Math.Max(m_nDrawCash, -owed); // at least the present debt
        m_txtTotalWithDarwCash.Text = StringHelper.GroupSeparator(refunded);
        m_txtCurrentWithDarwCash.Text = StringHelper.GroupSeparator(owed + refunded);
        m_txtRemainWithDarwCash.Text = StringHelper.GroupSeparator(owed);
    }
}
