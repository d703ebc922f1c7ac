/*
 * Shows the gold in the bank against the cap for the player's level, and handles paying in and
 * drawing out. Both buttons go through AskAmount, which opens a number pad with an upper limit;
 * the amount then goes to a confirmation, and only Ok there sends the request. No balance is
 * changed here: OnDraw reads the figures from Data.m_BankData each time.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The gold in the bank, the step it has reached, and the buttons to pay in and draw out.</summary>
internal sealed class CUIBankDeposit : CUIBase
{
    /// <summary>
    /// Number of text keys, ending in 01 to 06; a higher count needs a text for each new number.
    /// </summary>
    private const int Explanations = 6;

    [Widget] private Node m_DepositObj = null!;
    [Widget] private Node m_EmptyDepositObj = null!;
    [Widget] private BankStep m_Step = null!;
    [Widget] private UIBarLong m_GoldSlider = null!;
    [Widget] private Label m_GoldSliderText = null!;
    [Widget] private Label m_DepositChangeCnt = null!;
    [Widget] private Label m_Explanation = null!;
    [Widget] private Button m_DepositBtn = null!;
    [Widget] private Button m_PaymentBtn = null!;

    private static CNetData Data => CNetData.s_Instance;
    private static CGameTable.CGameConfig Config => CGameTable.GameConfig;
    private static long Deposit => Data.m_BankData.m_lCurrentDeposit;
    private static long Cap => CGameTable.BankData.GetBankMaxLevelGold(Data.GetMyPlayerLevel());
    /// <summary>
    /// Deposits and withdrawals use up one common allowance: a limit of 10 with 3 deposits and 2
    /// withdrawals leaves 5.
    /// </summary>
    private static int MovesLeft => Config.BankLimit_Trade - Data.m_BankData.m_nDepositCnt - Data.m_BankData.m_nWithdrawCnt;

    /// <summary>The most gold that can be paid in at once.</summary>
    public static long GetMaxAmount() => Math.Min(Math.Min(Cap - Deposit, Data.m_PropertyData.Gold), Config.BankLimitDeposit);

    protected override void OnDraw()
    {
        // Step 0 means that none is reached; it has no row to show, so the empty view takes its
        // place.
        int step = CGameTable.BankData.GetReachedStep(Deposit, Data.GetMyPlayerLevel());
        m_DepositObj.ActiveSelf = step != 0;
        m_EmptyDepositObj.ActiveSelf = step == 0;
        if (step != 0)
        {
            m_Step.Show(CGameTable.BankData.GetValue(step));
        }
        // The bar stops at the cap while the text keeps the true amount: 1200 gold with a cap of
        // 1000 gives a full bar and 1200 / 1000 in the warning colour.
        m_GoldSlider.Init(Cap, Math.Min(Deposit, Cap));
        m_GoldSliderText.Text = $"{StringHelper.GroupSeparator(Deposit)} / {StringHelper.GroupSeparator(Cap)}";
        m_GoldSliderText.Color = Theme.Current.Color(Deposit > Cap ? "bad" : "text.strong");
        m_DepositChangeCnt.Text = Format("Text_Bank_LimitedNumberOfTimes", Math.Max(0, MovesLeft));
        // Null while moves are left, and then each button's own condition counts. With none left,
        // this reason comes first and switches both buttons off.
        string? moves = Needs.That(MovesLeft > 0, "Need_Tries");
        CGameUtility.SetButtonActive(m_DepositBtn, moves ?? Needs.More(Deposit < Cap));
        CGameUtility.SetButtonActive(m_PaymentBtn, moves ?? Needs.That(Deposit > 0, "Need_Deposit"));
    }

    protected override void OnCreate()
    {
        m_Explanation.Text = string.Join("\n", Enumerable.Range(1, Explanations).Select(Explain));
        // The limit is passed as a function, so it is worked out from the data at the time of
        // asking. With a cap of 1000, 900 in the bank, 500 in hand and 300 allowed at once, it is
        // 100.
        m_DepositBtn.Clicked.Add(() => AskAmount(GetMaxAmount, "Text_Bank_deposit_OverAdd", ConfirmDeposit));
        m_PaymentBtn.Clicked.Add(() => AskAmount(static () => Deposit, "Text_Bank_withdraw_OverAdd", ConfirmWithdrawal));
    }

    private static string Explain(int line) => Format($"Text_Bank_Explanation{line:D2}", line switch
    {
        4 => StringHelper.GroupSeparator(Config.BankLimitDeposit),
        5 => Config.BankFeeRate,
        6 => Config.BankLimit_Trade,
        _ => "",
    });

    private void AskAmount(Func<long> most, string tooMuch, Action<long> confirm)
    {
        if (most() <= 0) // only too little gold gets here: all other obstacles switch the button off
        {
            CNotice.Refuse(GetValue("Text_Buy_NotEnoughGold"));
            return;
        }
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad)
        {
            return;
        }
        pad.AttachObject(Node, null, most, null, amount =>
        {
            // Closed before the amount is judged, so neither the notice nor the confirmation has
            // to share the screen with the pad.
            pad.Close();
            if (amount < 1)
            {
                CNotice.Refuse(GetValue("Text_Bank_PadGoldError"));
            }
            else
            {
                confirm(amount);
            }
        }, tooMuch, "", blMinValueSkip: false, "Text_Bank_Gold_Iocp");
        pad.SetHolder(1);
    }

    private static void ConfirmDeposit(long gold) =>
        Ask(Format("msg_bank_deposit_confirm", StringHelper.GroupSeparator(gold)),
            () => CNetHandler.s_Instance.cs_user_bank_deposit_req(gold));

    private static void ConfirmWithdrawal(long gold)
    {
        string amount = StringHelper.GroupSeparator(gold);
        // The limit itself is still free: if it is 1000, drawing 1000 shows the text without a
        // fee, and 1001 shows the rate and the fee. The request carries the entered amount, with
        // no fee taken off here.
        string text = gold <= Config.Bank_Withdrawal_nocharge
            ? Format("msg_bank_withdraw_confirm2", amount, StringHelper.GroupSeparator(Config.Bank_Withdrawal_nocharge))
            : Format("msg_bank_withdraw_confirm", amount, Config.BankFeeRate, StringHelper.GroupSeparator(Config.BankFee(gold)));
        Ask(text, () => CNetHandler.s_Instance.cs_user_bank_withdraw_req(gold));
    }

    private static void Ask(string text, Action agreed) =>
        CMessageBox.ShowTwoButton(text, GetValue("Text_Confirm"), GetValue("Text_Cancel"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                agreed();
            }
        });
}
