/*
 * Lets the player enter a whole percentage and sends it, once confirmed, as a castle's tax rate or
 * a domain's share. OpenForCastle and OpenForDomain pass their limits and their request to the
 * private Open, which has to run before the keys are used, as it sets the range and the callback.
 * Each key works out a new rate and gives it to Show, which stores it, draws it and decides
 * whether OK is on.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>A number pad for the tax rate of a castle, or for the share that one of its domains pays.</summary>
internal sealed class CUITaxCalculatePopup : InnerPopup
{
    private const int Thousandths = 1000;

    [Widget] private Label m_txtRange = null!;
    [Widget] private Label m_txtCurrentTaxGold = null!;
    [Widget] private UIButton m_btnMinusGold = null!;
    [Widget] private UIButton m_btnAddGold = null!;

    /// <summary>The keys 1 to 9, then 0.</summary>
    [Widget] private List<UIButton> m_listBtnNumber = [];
    [Widget] private UIButton m_btnBack = null!;
    [Widget] private UIButton m_btnMax = null!;
    [Widget] private UIButton m_btnCancel = null!;
    [Widget] private UIButton m_btnOK = null!;

    private int m_nCurrentTax;
    private int m_nMinTax;
    private int m_nMaxTax;
    /// <summary>
    /// True from opening until the first digit, which then replaces the minimum shown at the start:
    /// with a minimum of 5, pressing 7 gives 7 and not 57. Only the digit keys clear it.
    /// </summary>
    private bool m_blOpen;
    private Action<int> _set = static _ => { };

    public void OpenForCastle(int castle) =>
        Open(CGameTable.GameConfig.ContinentTax_Min, CGameTable.GameConfig.ContinentTax_Max,
            rate => Net.cs_guild_siegewarfare_my_castle_tax_change_req(castle, rate));

    public void OpenForDomain(int castle, int domain) =>
        Open(CGameTable.GameConfig.DomainPaymetn_Min, CGameTable.GameConfig.DomainPaymetn_Max,
            rate => Net.cs_guild_siegewarfare_my_castle_domaintax_change_req(castle, domain, rate));

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int place = 0; place < m_listBtnNumber.Count; place++)
        {
            // The tenth key wraps round to zero: place 8 gives 9, place 9 gives 10 % 10 = 0. The
            // variable belongs to one pass of the loop, so each handler keeps its own digit.
            int digit = (place + 1) % 10;
            m_listBtnNumber[place].Clicked.Add(() =>
            {
                Show(TaxPad.Append(m_nCurrentTax, digit, m_nMaxTax, m_blOpen));
                m_blOpen = false;
            });
        }
        m_btnMinusGold.Clicked.Add(() => Show(TaxPad.Lower(m_nCurrentTax, m_nMinTax)));
        m_btnAddGold.Clicked.Add(() => Show(Math.Min(m_nCurrentTax + 1, m_nMaxTax)));
        // Integer division drops the last digit: 15 becomes 1, then 0. The result may lie below
        // the minimum, in which case Show turns OK off.
        m_btnBack.Clicked.Add(() => Show(m_nCurrentTax / 10));
        m_btnMax.Clicked.Add(() => Show(m_nMaxTax));
        m_btnCancel.Clicked.Add(Close);
        m_btnOK.Clicked.Add(Confirm);
    }

    /// <param name="least">The lowest rate, in thousandths of a percent, like the highest one.</param>
    private void Open(int least, int most, Action<int> set)
    {
        Open();
        // 5000 in the table becomes 5 here, and a remainder is dropped. The pad and the requests
        // both work in whole percents.
        m_nMinTax = least / Thousandths;
        m_nMaxTax = most / Thousandths;
        m_blOpen = true;
        _set = set;
        m_txtRange.Text = Format("Text_TaxInfo", m_nMinTax, m_nMaxTax);
        Show(m_nMinTax);
    }

    private void Show(int rate)
    {
        m_nCurrentTax = rate;
        m_txtCurrentTaxGold.Text = $"{rate}%";
        // the first digit of a longer number can be too low
        CGameUtility.SetButtonActive(m_btnOK, Needs.That(rate >= m_nMinTax, "ERR_INVALID_DOMAIN_TAX"));
    }

    /// <summary>
    /// Copies the rate and the callback before asking, so the answer applies to the rate named in
    /// the question even if the fields change meanwhile. The pad closes after either answer, but
    /// the request is sent only on OK.
    /// </summary>
    private void Confirm()
    {
        (int rate, Action<int> set) = (m_nCurrentTax, _set);
        CMessageBox.ShowTwoButton(Format("Text_AskDomainTaxRewardDivide", rate), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                set(rate);
            }
            Close();
        });
    }
}
