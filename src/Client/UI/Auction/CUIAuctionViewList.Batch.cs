/*
 * Keeps the player's choice for a joint purchase in Page.m_batchAuctionList, so it belongs to the
 * page that is shown. SetBatch wires the buttons, SelectBatch replaces the choice, and ShowBatch
 * sets the buttons and the counter from it.
 */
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

    /// <summary>Those of the first offers that can be bought.</summary>
    private static IEnumerable<CNetData.CAuctionData> First => Rows.Take(m_MaxBatchBuyCount)
        .Where(static row => row.wCount != 0 && !AuctionMarket.IsMine(row.lAuctionUID));

    public void ResetBatchBuy() => SelectBatch([]);

    private void SetBatch()
    {
        // A second press clears the choice. First cuts the list to three rows before it drops
        // unsuitable ones, so a fourth row doesn't move up: with one own offer among the three,
        // two are chosen.
        m_btnBatchSelect.Clicked.Add(() =>
            SelectBatch(Page.m_batchAuctionList.Count > 0 ? [] : First));
        m_btnBatchBuy.Clicked.Add(m_BatchPopup.SetOpen_Comfirm);
        m_BatchPopup.Done.Add(ResetBatchBuy);
    }

    private void ShowBatch(bool shown)
    {
        int chosen = Page.m_batchAuctionList.Count;
        m_goBatch.ActiveSelf = shown;
        CGameUtility.SetButtonActive(m_btnBatchSelect, Needs.That(First.Any(), "ERR_AUCTION_CANT_BUY_MINE"));
        CGameUtility.SetButtonActive(m_btnBatchBuy, Needs.Choice(chosen > 0));
        m_txtBatchSelect.Text = Format("Text_AuctionBatchSelect_Main", chosen, m_MaxBatchBuyCount);
    }

    private void SelectBatch(IEnumerable<CNetData.CAuctionData> offers)
    {
        // Runs the lazy query before the list is cleared, so it may even read the old choice.
        CNetData.CAuctionData[] chosen = [.. offers];
        Page.m_batchAuctionList.Clear();
        Page.m_batchAuctionList.AddRange(chosen);
    }
}
