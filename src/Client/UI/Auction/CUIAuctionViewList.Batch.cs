using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The first three offers of a list can be bought together.</summary>
internal sealed partial class CUIAuctionViewList
{
    private const int m_MaxBatchBuyCount = 3;

    [Widget] private Node m_goBatch = null!;
    [Widget] private Button m_btnBatchSelect = null!;
    [Widget] private Button m_btnBatchBuy = null!;
    [Widget] private Label m_txtBatchSelect = null!;
    [Widget] private CUIAuctionBatchBuyPopup m_BatchPopup = null!;

    public void ResetBatchBuy() => SelectBatch([]);

    private void SetBatch()
    {
        m_btnBatchSelect.Clicked.Add(() =>
            SelectBatch(Data.m_batchAuctionList.Count > 0 ? [] : Rows.Take(m_MaxBatchBuyCount).Where(static row => row.wCount != 0)));
        m_btnBatchBuy.Clicked.Add(() => m_BatchPopup.SetOpen_Comfirm([.. Data.m_batchAuctionList]));
        m_BatchPopup.Done.Add(ResetBatchBuy);
    }

    private void ShowBatch(bool shown)
    {
        int chosen = Data.m_batchAuctionList.Count;
        m_goBatch.ActiveSelf = shown;
        CGameUtility.SetButtonActive(m_btnBatchBuy, Needs.Choice(chosen > 0));
        m_txtBatchSelect.Text = Format("Text_AuctionBatchSelect_Main", chosen, m_MaxBatchBuyCount);
    }

    private void SelectBatch(IEnumerable<CNetData.CAuctionData> offers)
    {
        CNetData.CAuctionData[] chosen = [.. offers];
        Data.m_batchAuctionList.Clear();
        Data.m_batchAuctionList.AddRange(chosen);
    }
}
