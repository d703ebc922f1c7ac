/*
 * Draws one loss as a row with icon, name, remaining time and price, and calculates that price.
 * CUIRecoverPopup calls SetSlot for each loss and uses the static Cost again for its question, so
 * both show the same amount. SetSlot stores the loss and the offer, then lets ChangeCostType fill
 * in what depends on the currency.
 */
namespace Tiv;

/// <summary>A loss, and the price of recovering it.</summary>
internal sealed class CUIRecoverSlot : CUIBase
{
    [Widget] private UIToggle m_Toggle = null!;
    [Widget] private Node m_trSlot = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private Picture m_imgType = null!;
    [Widget] private Label m_txtRecoverRatio = null!;
    [Widget] private Label m_txtCost = null!;
    private CNetData.CRecoverInfo _offer = new();

    public UIToggle Toggle => m_Toggle;
    public CNetData.CRecoverElement Loss { get; private set; } = new();

    /// <summary>The price including all fees and taxes, rounded down.</summary>
    public static long Cost(CNetData.CRecoverElement loss, CNetData.CRecoverInfo offer, RecoverCostType type)
    {
        const decimal Whole = 100_000;
        // The shares are added together before they are applied. With 5000 commission, 2000 tax
        // and 3000 for remote recovery, a price of 999 becomes 1098 (from 1098.9), or 1068 without
        // the remote fee. Decimal keeps the sum exact, so the cut to a whole number can't lose a
        // unit through a binary fraction.
        decimal shares = (offer.nCommission + (decimal)offer.nFiefTax + (offer.blRemote ? offer.nRemoteRestoreCommission : 0)) / Whole;
        return (long)((type == RecoverCostType.Gold ? loss.lRestoreGold : loss.nRestoreCash) * (1 + shares));
    }

    public void SetSlot(CNetData.CRecoverElement loss, CNetData.CRecoverInfo offer, RecoverCostType type, bool free, long left)
    {
        (Loss, _offer) = (loss, offer);
        // The limit keeps the cast to int from overflowing.
        m_txtRemainTime.Text = CLocalization.Pair("Text_RemainTime", StringHelper.TimeFormatString((int)Math.Min(left, int.MaxValue)));
        // Type 0 is lost experience, which has no item, so the icon is created with index 0 and
        // then given the amount.
        CUISlotBase? icon = CUISlotBase.CreateBase(m_trSlot, loss.nType == 0 ? 0 : loss.pData.m_item_index,
            loss.pData.m_cCnt, loss.pData.m_cPower, loss.pData.m_bSoulEnchant != 0);
        if (loss.nType == 0)
        {
            icon?.Initialize().SetExp(loss.lDecExp);
            m_txtName.Text = CLocalization.Pair("txt_exp", StringHelper.GroupSeparator(loss.lDecExp));
        }
        else
        {
            m_txtName.Text = CGameTable.ItemData.GetValue(loss.pData.m_item_index)?.Name ?? "";
        }
        ChangeCostType(type);
        m_imgType.Node.ActiveSelf = m_txtCost.Node.ActiveSelf = !free;
    }

    /// <summary>
    /// Reads Loss and _offer, so SetSlot must have stored them first.
    /// </summary>
    public void ChangeCostType(RecoverCostType type)
    {
        m_imgType.Sprite = Propert.Icon((EPropertType)type);
        m_txtCost.Text = StringHelper.GroupSeparator(Cost(Loss, _offer, type));
        m_txtRecoverRatio.Node.ActiveSelf = Loss.nType == 0;
        string share = type == RecoverCostType.Gold
            ? StringHelper.DecimalPlace(Loss.nRestoreGoldPercent * 0.1f, 1)
            : "100";
        m_txtRecoverRatio.Text = CLocalization.Format("Text_Recover_Share", share);
    }
}
