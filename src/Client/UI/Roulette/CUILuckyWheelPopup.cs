/*
 * Sells spins of the store's wheel and draws out the show for its two best prizes. SetData sorts
 * the offers by their number of spins and takes the wheel from the first; each button then belongs
 * to the offer at its own index. A click leads through Confirm and Buy to AskForSpin, which sends
 * a store purchase. A refusal comes in through StoreBought and frees the buttons, while the
 * results reach the base class, which calls Spin for each.
 */
using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The wheel of the store. Before one of the two best prizes, it stops at lesser ones, and this can't be skipped.</summary>
[Window(UI_UID.LuckyWheelPopup, "UI/RouletteLuckyWindow", Layer.Full)]
internal sealed class CUILuckyWheelPopup : RouletteWindow
{
    private const float BetterTime = 4, BestTime = 2, RequestPause = 1;
    /// <summary>
    /// Tiers count from 0 here: 0 is the best prize, SecondBest the one after it, and the plain
    /// ones start at 2.
    /// </summary>
    private const int BetterTurns = 6, BestTurns = 12, SecondBest = 1, FirstPlain = 2;

    private readonly List<CGameTable.SStoreDataInMoney> _goods = [];

    /// <summary>The buttons for a single spin and for several.</summary>
    [Widget] private List<Button> m_btnSpins = [];
    /// <summary>
    /// Both lists of labels run parallel to m_btnSpins, so they need an entry for each button that
    /// has an offer.
    /// </summary>
    [Widget] private List<Label> m_Text_Spins = [];
    [Widget] private List<Label> m_Text_Prices = [];
    [Widget] private Label m_Text_Warning = null!;
    private readonly Pause _asks = new(RequestPause);

    public void SetData(List<CGameTable.SStoreBase> goods)
    {
        _goods.Clear();
        _goods.AddRange(goods.OfType<CGameTable.SStoreDataInMoney>().OrderBy(static row => row.Roulette_Count));
        if (_goods.Count == 0 || CGameTable.RouletteData.GetValue(_goods[0].Roulette_ID) is not { } row)
        {
            return;
        }
        Open();
        SetRoulette(row);
    }

    protected override void OnDraw()
    {
        // An offer whose two times are equal is treated as having no period, like one that is
        // endless, and only the general warning is shown.
        string dates = _goods is [var first, ..] && first.Open_Time != first.Closing_Time && !StringHelper.IsEndless(first.Closing_Time)
            ? Format("Text_Roulette_Cauition_Info_Date", StringHelper.DateFormatForLobby(first.Open_Time),
                StringHelper.LastDay(first.Closing_Time)) + "\n"
            : "";
        m_Text_Warning.Text = dates + GetValue("Text_Roulette_Cauition_Info_Mileage");
        for (int at = 0; at < m_btnSpins.Count; at++)
        {
            m_btnSpins[at].Node.ActiveSelf = at < _goods.Count;
            CGameUtility.SetButtonActive(m_btnSpins[at], Needs.Ready(!IsBusy));
            if (at < _goods.Count)
            {
                m_Text_Spins[at].Text = Format("Text_LuckyRoulette_Gacha_10", _goods[at].Roulette_Count);
                m_Text_Prices[at].Text = StringHelper.GroupSeparator(_goods[at].Use_Money_Amount);
            }
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int at = 0; at < m_btnSpins.Count; at++)
        {
            // The handler needs its own copy, because all handlers would share the loop variable
            // and see its final value.
            int chosen = at;
            m_btnSpins[at].Clicked.Add(() => Confirm(_goods[chosen]));
        }
        this.Hear(CNetHandler.s_Instance.StoreBought, purchase =>
        {
            // A success leaves the window busy, as the wheel has yet to turn; Run releases it
            // after the last prize.
            if (purchase.Result != 0 && IsBusy)
            {
                SetBusy(false);
            }
        });
    }

    /// <summary>For the two best prizes, the wheel first stops at lesser ones.</summary>
    protected override IEnumerator Spin(int tier, Func<bool> skipped)
    {
        if (tier >= FirstPlain)
        {
            yield return StartRoutine(base.Spin(tier, skipped));
            yield break;
        }
        Func<bool> never = static () => false;
        // Next leaves out its upper end, so with 8 tiers this picks one from 2 to 7. It throws if
        // the wheel has fewer than 2 tiers.
        yield return StartRoutine(m_Wheel.Spin(Luck.Any.Next(FirstPlain, m_Wheel.TierCount), SpinTime, SpinTurns, never));
        if (tier < SecondBest)
        {
            // The best prize gets this extra stop: tier 0 turns the wheel for 3 + 4 + 2 seconds in
            // all, tier 1 for 3 + 2.
            yield return StartRoutine(m_Wheel.Spin(SecondBest, BetterTime, BetterTurns, never));
        }
        yield return StartRoutine(m_Wheel.Spin(tier, BestTime, BestTurns, never));
    }

    private void Confirm(CGameTable.SStoreDataInMoney goods)
    {
        string question = Format("Text_LuckyRoulette_Warning", goods.Roulette_Count);
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, goods.Use_Money_Amount, answer =>
        {
            // This is checked when the answer comes and not at the click, because a spin may have
            // begun while the box was open.
            if (answer == CMessageBox.EButtonResult.Ok && !IsBusy && !_asks.Runs)
            {
                Buy(goods);
            }
        });
    }

    private void Buy(CGameTable.SStoreDataInMoney goods)
    {
        if (Data.m_PropertyData.Dia < goods.Use_Money_Amount)
        {
            CUIStoreWindow.Offer(GetValue("Text_Buy_NotEnoughCash"));
            return;
        }
        if (Data.InventoryRemainingCount < goods.Roulette_Count)
        {
            CMessageBox.Show(GetValue("Text_Inven_NotEnoughSpace"));
            return;
        }
        // The pause begins after both checks, so a purchase that was turned down here doesn't
        // delay the next attempt.
        _asks.Begin();
        AskForSpin(() => CNetHandler.s_Instance.cs_store_buy_req(goods.Index, 1));
    }
}
