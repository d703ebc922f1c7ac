/*
 * Shows the chosen way and both sums, and sends the request to share the tax only when OK is
 * clicked. SetData has to supply the way before that.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Asks for a confirmation before the castle's tax is distributed.</summary>
internal sealed class CUIAskTaxDivPopup : InnerPopup
{
    [Widget] private Label m_txtTaxAskDitribution = null!;
    [Widget] private Label m_txtGold = null!;
    [Widget] private Label m_txtDia = null!;
    [Widget] private UIButton m_btnCancel = null!;
    [Widget] private UIButton m_btnOk = null!;
    private int _way;

    public void SetData(int way, long diamonds, long gold)
    {
        // Kept for the OK handler, which is registered once and reads it at the click. It must be
        // a valid index of Ways, as it picks the text below.
        _way = way;
        Open();
        m_txtTaxAskDitribution.Text = Format("Text_DomainBattleAskTaxDistribution", GetValue(CUISiegeWarTaxDistributionView.Ways[way]));
        m_txtDia.Text = StringHelper.GroupSeparator(diamonds);
        m_txtGold.Text = StringHelper.GroupSeparator(gold);
        // One sum above zero is enough: 0 diamonds and 50 gold can be distributed.
        CGameUtility.SetButtonActive(m_btnOk, Needs.That(diamonds + gold > 0, "ERR_EMPTY_DISTRIBUTE"));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCancel.Clicked.Add(Close);
        m_btnOk.Clicked.Add(() =>
        {
            Net.cs_guild_siegewarfare_my_castle_tax_share_req(_way, Mine.m_nHaveCastleId);
            Close();
        });
    }
}
