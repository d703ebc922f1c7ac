namespace Tiv;

/// <summary>Windows that open because something was bought, whatever else is open.</summary>
internal sealed partial class CUIManager
{
    private void ListenToTrade()
    {
        CNetHandler.s_Instance.StoreBought.Add(OnStoreBought);
        CNetHandler.s_Instance.PaidPurchaseChecked.Add(OnPaidPurchase);
    }

    private void LeaveTrade()
    {
        CNetHandler.s_Instance.StoreBought.Remove(OnStoreBought);
        CNetHandler.s_Instance.PaidPurchaseChecked.Remove(OnPaidPurchase);
    }

    /// <summary>Draws show their own results.</summary>
    private void OnStoreBought(CNetHandler.StorePurchase purchase)
    {
        if (purchase.Result == 0 && purchase.Goods is { Buy_Result_Show: true } goods && !CUIStoreWindow.IsEmblemGoods(goods))
        {
            GetCreateWindow<CUIStoreBuyResultPopup>(UI_UID.StoreBuyResultPopup)?.SetItem(goods, purchase.Amount);
        }
    }

    private void OnPaidPurchase(CNetHandler.PaidPurchase purchase)
    {
        if (purchase is { Outcome: CNetHandler.EPaidResult.Done, Goods: { } goods })
        {
            GetCreateWindow<CUIStoreBuyResultPopup>(UI_UID.StoreBuyResultPopup)?.SetItem(goods, 1);
        }
    }
}
