/*
 * Shows the guild's weekly upkeep, lets its leaders pay it and lists the reward for paying. The
 * figures come from the shared Mine and Rules data and are written anew in OnDraw. The pay button
 * opens a second popup, which compares the guild's gold with the upkeep and sends the request.
 * Success isn't assumed there: it arrives as Upkeep news on Net.GuildTold, and PaySuccess then
 * closes the inner popup, asks for fresh guild data and shows a message.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The guild's weekly upkeep, how it is paid, and the reward once enough was paid.</summary>
internal sealed class CUIGuildExpensePopup : InnerPopup
{
    [Widget] private Label m_txtExpense = null!;
    [Widget] private Label m_txtPayAmount = null!;
    [Widget] private Label m_txtRecentlyPayDay = null!;
    [Widget] private Node m_goSale = null!;
    [Widget] private Label m_txtSale = null!;
    [Widget] private Node m_goPayOff = null!;
    [Widget] private Label m_txtPayOn = null!;
    [Widget] private UIButton m_BtnPay = null!;

    /// <summary>Manual and automatic payment, in this order.</summary>
    [Widget] private List<UIToggle> m_PayTypes = [];
    [Widget] private UIBarLong m_brPay = null!;
    [Widget] private CUIListView m_RewardView = null!;
    [Widget] private CUIGuildExpensePayPopup m_ExpensePayPopup = null!;

    /// <summary>
    /// The inner popup gets the first chance to react. This popup handles Escape itself when the
    /// inner one returns false, so one press doesn't close both.
    /// </summary>
    public override bool Escape() => m_ExpensePayPopup.Escape() || base.Escape();

    protected override void UIInitial()
    {
        base.UIInitial();
        m_BtnPay.Clicked.Add(() =>
        {
            // The right to pay is tested at the click, so a member without it gets the reason
            // instead of the payment popup.
            if (Data.IsGuildMasterSubmaster())
            {
                m_ExpensePayPopup.Open();
            }
            else
            {
                CNotice.Refuse(GetValue("Guild_Tax_NoAuthority"));
            }
        });
        for (int type = 0; type < m_PayTypes.Count; type++)
        {
            // Payment types count from 1 and the toggles from 0: toggle 0 stands for type 1 and
            // toggle 1 for type 2. OnDraw makes the same shift, so the two must change together.
            // Being declared inside the loop, each handler keeps its own value.
            var way = (EExpensePayType)(type + 1);
            m_PayTypes[type].Changed.Add(on =>
            {
                // The toggle being switched off is ignored, so one change of type sends one
                // request. The master's choice is stored locally before the request, so a redraw
                // before the server's answer already shows the new type.
                if (on && Data.IsGuildMaster())
                {
                    Mine.m_byUpkeepGoldPayType = (byte)way;
                    Net.cs_guild_upkeepgold_pay_type_req(way);
                }
            });
        }
        this.Hear(Net.GuildTold, news =>
        {
            if (news == CNetHandler.EGuildNews.Upkeep)
            {
                PaySuccess();
            }
        });
    }

    protected override void OnDraw()
    {
        m_txtExpense.Text = StringHelper.GroupSeparator(Mine.m_lUpkeepGold);
        m_goSale.ActiveSelf = Rules.Guild_Tax_Discount == 1;
        m_txtSale.Text = Format("Text_Percent", Rules.Guild_Tax_Discount_Rate);
        CGameUtility.SetButtonActive(m_BtnPay, Needs.That(!Mine.m_bIsPaidUpkeepGold, "ERR_GUILD_ALREADY_UPKEEPGOLD_PAY"));
        m_goPayOff.ActiveSelf = !Mine.m_bIsPaidUpkeepGold;
        // Empty while the upkeep is unpaid. Once it counts as paid, the guild's level decides the
        // words: with a free level of 3, a guild of level 3 reads that its upkeep is free, and one
        // of level 4 that it has paid.
        m_txtPayOn.Text = !Mine.m_bIsPaidUpkeepGold ? ""
            : Mine.m_nGuildLevel > Rules.Guild_Tax_FreeLv ? GetValue("Guild_Expense_Paid")
            : Format("Guild_Expense_FreeText", Rules.Guild_Tax_FreeLv);
        for (int type = 0; type < m_PayTypes.Count; type++)
        {
            // Mine's value is the one that counts: the toggle whose index plus 1 equals it is set
            // on and the others off.
            m_PayTypes[type].SetQuietly(Mine.m_byUpkeepGoldPayType == type + 1);
            m_PayTypes[type].WhyOff = Needs.Master();
        }
        // A date of 0 or less means there is no day to show, and turning it into a date would
        // print a meaningless one.
        m_txtRecentlyPayDay.Text = Mine.m_tUpkeepGoldRewardDate <= 0
            ? ""
            : Format("Guild_Expense_Reward3",
                StringHelper.DateFormat(GameTimer.ServerTimeToDateTime(Mine.m_tUpkeepGoldRewardDate), 0, 5, -1));
        // The reward depends on the guild's level. If the table has no row for it, the amount, bar
        // and reward list below stay as they were.
        if (!CGameTable.GuildLevel.TryGet(Mine.m_nGuildLevel, out var level))
        {
            return;
        }
        m_txtPayAmount.Text = Format("Guild_Expense_Reward2", StringHelper.GroupSeparator(level.TaxBenefit_Count));
        // Measures the gold paid so far against the amount that earns the reward, for example 300
        // of 1000.
        m_brPay.Init(level.TaxBenefit_Count, Mine.m_lPaidUpkeepGold);
        // The old slots go first, or each redraw would add the same rewards again.
        m_RewardView.ReleaseAllObject();
        // Items and counts are parallel lists. Zip stops at the end of the shorter, so an item
        // without a count gets no slot.
        foreach ((uint item, uint count) in level.Reward_ID.Zip(level.Reward_Count))
        {
            m_RewardView.AddObject<CUIRewardSlot>().GuildExpenseReward(item, count);
        }
    }

    private void PaySuccess()
    {
        m_ExpensePayPopup.Escape();
        // Asks for the guild's data again, since the payment changed more than this popup knows.
        Net.cs_guild_detail_info_req();
        CMessageBox.Show(GetValue("Guild_Expense_PaySuccese"), CMessageBox.EButtonType.OK, _ =>
        {
            // The callback runs when the player answers, which may be after this popup was closed
            // by other means, so it looks again before closing.
            if (this != null && IsVisible)
            {
                Close();
            }
        });
    }
}

/// <summary>Asks before the upkeep is paid from the guild's fund.</summary>
internal sealed class CUIGuildExpensePayPopup : InnerPopup
{
    [Widget] private Label m_txtCurGuildGold = null!;
    [Widget] private Label m_txtWeekExpense = null!;
    [Widget] private UIButton m_btnOK = null!;
    [Widget] private UIButton m_btnCancel = null!;

    protected override void OnDraw()
    {
        m_txtCurGuildGold.Text = StringHelper.GroupSeparator(Mine.m_GuildGold);
        m_txtWeekExpense.Text = StringHelper.GroupSeparator(Mine.m_lUpkeepGold);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCancel.Clicked.Add(Close);
        m_btnOK.Clicked.Add(static () =>
        {
            // Having exactly the upkeep is enough: 500 gold pays an upkeep of 500, while 499 leads
            // to the message. The popup stays open after the request, and PaySuccess closes it
            // when the news arrives.
            if (Mine.m_GuildGold < Mine.m_lUpkeepGold)
            {
                CMessageBox.Show(GetValue("Guild_Expense_PayFail"), CMessageBox.EButtonType.OK);
            }
            else
            {
                Net.cs_guild_upkeepgold_pay_req();
            }
        });
    }
}
