/*
 * Buys the selected offers in turn, in a popup with two panes: the question and the result.
 * SetOpen_Comfirm opens the question and requests recent prices, and OnDraw fills both the texts
 * and _offers. Begin checks money and limit, switches panes and starts BuyAll, which sends one
 * purchase at a time and marks each slot with its answer. The active pane serves as the state: it
 * decides whether OnDraw reloads the selection and whether Close raises Done.
 */
using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Buys up to three offers, one after the other, and tells how each went.</summary>
internal sealed class CUIAuctionBatchBuyPopup : CUIBase
{
    private const float BetweenPurchases = 0.5f;

    /// <summary>Seconds to wait until a bought item has arrived in the bag.</summary>
    private const float ItemPatience = 5;

    [Widget] private Label m_Text_Title = null!;
    [Widget] private Button m_btnClose = null!;
    [Widget] private Node m_Group_Confirm = null!;
    [Widget] private Label m_Text_ItemCount_Confirm = null!;
    [Widget] private List<CUIAuctionBatchBuySlot> m_Slot_Confirm = [];
    [Widget] private Node m_Text_PriceInfo_Comfirm = null!;
    [Widget] private Label m_Text_TotalPrice_Confirm = null!;
    [Widget] private Button m_btnBuy_Confirm = null!;
    [Widget] private Button m_BtnCancel_Confirm = null!;
    [Widget] private Node m_Group_Complete = null!;
    [Widget] private Label m_Text_ItemCount_Complete = null!;
    [Widget] private List<CUIAuctionBatchBuySlot> m_Slot_Complete = [];
    [Widget] private Label m_Text_TotalPrice_Complete = null!;
    [Widget] private Button m_btnComplete = null!;
    private readonly AnswerWait _wait;
    /// <summary>
    /// Follows the selection only while the question is open. After Begin it stays fixed, so the
    /// indices in BuyAll keep matching the result slots.
    /// </summary>
    private CNetData.CAuctionData[] _offers = [];

    /// <summary>Closes if no answer comes. The player is told later what was paid and what was received.</summary>
    public CUIAuctionBatchBuyPopup() => _wait = new AnswerWait(this, Close);

    /// <summary>Raised when the player closes the result.</summary>
    public Signal Done { get; } = new();

    private static CNetData Data => CNetData.s_Instance;
    private static List<CNetData.CAuctionData> Selected => Data.AuctionPage.m_batchAuctionList;
    /// <summary>
    /// Sum adds with overflow checks, so a total beyond int throws instead of turning negative and
    /// passing the money check in Begin.
    /// </summary>
    private int Total => _offers.Sum(static offer => offer.nPrice);

    /// <summary>Asks whether the selected offers shall be bought.</summary>
    public void SetOpen_Comfirm()
    {
        if (Selected is not [var first, ..])
        {
            return;
        }
        ACTIVE = m_Group_Confirm.ActiveSelf = true;
        m_Group_Complete.ActiveSelf = false;
        m_btnClose.Node.ActiveSelf = true;
        // Zeros stand in the lines until the answer arrives, so prices of an earlier selection
        // don't linger. The first offer speaks for all: title and prices come from it alone.
        AuctionPrices.Clear(m_Text_PriceInfo_Comfirm);
        AuctionMarket.AskPrices(first.nItemIndex, first.wItemPower, ResItemPriceInfo);
    }

    public void Close()
    {
        ACTIVE = false;
        // Closing the question raises nothing; Done is raised only if the result pane was up.
        if (m_Group_Complete.ActiveSelf)
        {
            Done.Raise();
        }
    }

    protected override void OnDraw()
    {
        if (m_Group_Confirm.ActiveSelf)
        {
            _offers = [.. Selected]; // somebody else may have bought one while the question is open
        }
        // The selection can become empty while the question is open; then nothing is left to ask.
        if (_offers is not [var first, ..])
        {
            Close();
            return;
        }
        m_Text_Title.Text = AuctionTexts.NameOf(first);
        m_Text_ItemCount_Confirm.Text = Format("Text_AuctionBatchSelect", _offers.Length);
        Show(m_Slot_Confirm);
        CGameUtility.SetButtonActive(m_btnBuy_Confirm,
            Needs.Diamonds(CGameUtility.ShowPrice(m_Text_TotalPrice_Confirm, Total, Data.m_PropertyData.Dia)));
    }

    protected override void OnCreate()
    {
        ACTIVE = false;
        m_btnBuy_Confirm.Clicked.Add(Begin);
        m_BtnCancel_Confirm.Clicked.Add(Close);
        m_btnClose.Clicked.Add(Close);
        m_btnComplete.Clicked.Add(Close);
    }

    protected override void OnHidden() => _wait.End();

    private void Show(List<CUIAuctionBatchBuySlot> slots)
    {
        for (int at = 0; at < slots.Count; at++)
        {
            // Past the last offer this gives null, which hides the slot: with two offers the third
            // slot disappears.
            slots[at].SetData(_offers.ElementAtOrDefault(at));
        }
    }

    private void ResItemPriceInfo(List<float> _result)
    {
        if (this != null)
        {
            AuctionPrices.Show(m_Text_PriceInfo_Comfirm, _result);
        }
    }

    private void Begin()
    {
        // A click is ignored while a purchase is awaited, so that a second BuyAll can't run beside
        // the first.
        if (_wait.Waits || Data.m_PropertyData.Dia < Total)
        {
            return;
        }
        // One remaining purchase is enough to start, whatever the number of offers; how each one
        // fares is told by its own answer.
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_AUCTION_POINT) && CUIItemInfo.PurchasesLeft() < 1)
        {
            CNotice.Refuse(GetValue("msg_err_limitcount_over_buy"));
            return;
        }
        (m_Group_Confirm.ActiveSelf, m_Group_Complete.ActiveSelf) = (false, true);
        // The player can't close the popup with its buttons during the purchases; BuyAll brings
        // them back at the end.
        m_btnClose.Node.ActiveSelf = m_btnComplete.Node.ActiveSelf = false;
        Show(m_Slot_Complete);
        StartRoutine(BuyAll());
    }

    /// <summary>
    /// Sends a purchase only after the previous one was answered and, if it succeeded, its item
    /// came or the patience ran out. A failure adds nothing and doesn't stop the rest: offers of
    /// 100, 200 and 300 with the second refused end as 2 of 3 bought and 400 paid.
    /// </summary>
    private IEnumerator BuyAll()
    {
        (int bought, int paid) = (0, 0);
        // Taken once, before the first purchase, and passed to every Begin, so that it stands for
        // the belongings before the whole batch.
        var had = Belongings.Now();
        for (int at = 0; at < _offers.Length; at++)
        {
            ShowOutcome(bought, paid);
            _wait.Begin(had); // keeps the player in the auction until all purchases are done
            yield return Wait.Seconds(BetweenPurchases);
            Protocol.ErrorCode? result = null;
            bool came = false;
            // Both variables are declared inside the loop, so each purchase has its own pair, and
            // an item that arrives late can't count as the arrival of the next one.
            AuctionMarket.Buy(_offers[at].lAuctionUID, answer => result = answer, _ => came = true);
            // Has no time limit of its own; if the answer stays away, _wait closes the popup.
            while (result == null)
            {
                yield return null;
            }
            // Needs a result slot for each offer, since the same index is used for both.
            m_Slot_Complete[at].Result_Complete(result.Value);
            if (result == 0)
            {
                (bought, paid) = (bought + 1, paid + _offers[at].nPrice);
                // Ends at once if the item came before or together with the answer.
                for (double until = Clock.Now + ItemPatience; !came && Clock.Now < until;)
                {
                    yield return null;
                }
            }
        }
        ShowOutcome(bought, paid);
        _wait.End();
        m_btnClose.Node.ActiveSelf = m_btnComplete.Node.ActiveSelf = true;
    }

    private void ShowOutcome(int bought, int paid)
    {
        m_Text_ItemCount_Complete.Text = Format("Text_AuctionBatchBuyResult", bought, _offers.Length);
        m_Text_TotalPrice_Complete.Text = StringHelper.GroupSeparator(paid);
    }
}

/// <summary>
/// One offer in either pane. SetData clears both marks, and they stay off until Result_Complete
/// lights exactly one of them.
/// </summary>
internal sealed class CUIAuctionBatchBuySlot : CUIBase
{
    [Widget] private Node m_TrSlot = null!;
    [Widget] private Label m_Text_Price = null!;
    [Widget] private Node m_Obj_Result_Success = null!;
    [Widget] private Node m_Obj_Result_Fail = null!;

    public void SetData(CNetData.CAuctionData? offer)
    {
        ACTIVE = offer != null;
        if (offer != null)
        {
            AuctionTexts.ShowIcon(m_TrSlot, offer);
            m_Text_Price.Text = StringHelper.GroupSeparator(offer.nPrice);
            m_Obj_Result_Success.ActiveSelf = m_Obj_Result_Fail.ActiveSelf = false;
        }
    }

    public void Result_Complete(Protocol.ErrorCode _result)
    {
        m_Obj_Result_Success.ActiveSelf = _result == 0;
        m_Obj_Result_Fail.ActiveSelf = _result != 0;
    }
}
