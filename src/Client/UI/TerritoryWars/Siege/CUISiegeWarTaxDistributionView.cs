/*
 * Shows the income of the guild's castle and what each member would get under a chosen way of
 * distribution. Choosing a toggle only requests the figures for that way; the distribution itself
 * is requested by CUIAskTaxDivPopup after a confirmation. OnDraw shows everything from the shared
 * Castle record, including which toggle is on. News about the guild or a payment leads to new
 * requests, and _asked prevents guild news from repeating a request for the same castle.
 */
using static Tiv.CLocalization;
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The income of the guild's castle, and three ways to distribute it.</summary>
internal sealed class CUISiegeWarTaxDistributionView : GuildView
{
    /// <summary>
    /// An index into Ways, where 1 is the equal distribution. It is also the way that is asked for
    /// first.
    /// </summary>
    private const int Evenly = 1;

    [Widget] private Node m_goHaveDomain = null!;
    [Widget] private Node m_goHaveNoDomain = null!;
    [Widget] private Label m_txtNoDomain = null!;
    [Widget] private UIButton m_btnTax = null!;
    [Widget] private Label m_txtTaxRate = null!;
    [Widget] private Label m_txtRemainingCash = null!;
    [Widget] private Label m_txtRemainingGold = null!;
    [Widget] private Label m_txtAccumulationCash = null!;
    [Widget] private Label m_txtAccumulationGold = null!;
    [Widget] private Label m_txtEqualDistributionGuild = null!;

    /// <summary>The ways to distribute the income, in the order of <see cref="Ways"/>.</summary>
    [Widget] private List<UIToggle> m_listDistribution = [];
    [Widget] private UIButton m_btnTaxDistribution = null!;
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private CUIAskTaxDivPopup m_cAskTaxDivPopup = null!;
    [Widget] private CUITaxCalculatePopup m_cTaxCalculatePopup = null!;

    /// <summary>The castle whose distribution was requested last; 0 for none.</summary>
    private int _asked;

    /// <summary>Keys of the texts for the ways to distribute the income. The index is the server's number of the way.</summary>
    public static string[] Ways { get; } =
        ["Text_SiegeBattleLordAcquire", "Text_DomainBattleEqualDistribution", "Text_DomainBattleDifferentialDistibution"];

    protected override IEnumerable<CUIPopup> Popups => [m_cTaxCalculatePopup, m_cAskTaxDivPopup];

    private static CNetData.SiegeWarfareTaxDistributionInfo Castle => Data.m_siegeWarfareTaxDistributionIfo;

    public override void Open()
    {
        base.Open();
        // Forgets the last castle, so that opening the view requests the figures again even if the
        // castle is the same.
        _asked = 0;
        AskAnew();
    }

    private void AskAnew()
    {
        // Sends one request per change of castle. From 0 to 5 it asks for castle 5, and a second
        // call with 5 does nothing. From 5 to 0 it only remembers the 0, so that getting castle 5
        // back counts as a change.
        if (_asked != Mine.m_nHaveCastleId)
        {
            _asked = Mine.m_nHaveCastleId;
            if (_asked != 0)
            {
                Ask(Evenly);
            }
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int way = 0; way < m_listDistribution.Count; way++)
        {
            // Each handler needs its own copy. A for loop has a single variable that the handlers
            // would share, and after the loop all of them would see the value of Count.
            int chosen = way;
            m_listDistribution[way].Changed.Add(on =>
            {
                // A change from one toggle to another can also report the one that goes off; only
                // the one that goes on may send a request.
                if (on)
                {
                    Ask(chosen);
                }
            });
        }
        m_btnTax.Clicked.Add(() => m_cTaxCalculatePopup.OpenForCastle(Mine.m_nHaveCastleId));
        // The share type comes from the data and is used as an index of Ways, so it is clamped
        // first: with three ways, -1 becomes 0 and 3 becomes 2. The record is read at the click,
        // so the popup gets the current sums.
        m_btnTaxDistribution.Clicked.Add(() =>
            m_cAskTaxDivPopup.SetData(Math.Clamp(Castle.m_nShareType, 0, Ways.Length - 1),
                Castle.m_lCashIncomeShare, Castle.m_lGoldIncomeShare));
        this.Hear(Net.GuildTold, news =>
        {
            // A hidden view doesn't ask. It misses nothing, as Open clears _asked and asks again.
            if (IsVisible)
            {
                AskAnew();
            }
        });
        this.Hear(Net.CastlesTold, news =>
        {
            // After a payment the figures are out of date, so they are requested anew for the way
            // that is currently shown.
            if (news == ECastleNews.Paid)
            {
                Ask(Castle.m_nShareType);
            }
        });
    }

    private static void Ask(int way) => Net.cs_guild_siegewarfare_my_castle_req(Mine.m_nHaveCastleId, way);

    protected override void OnDraw()
    {
        bool holds = Data.IsGuild() && Mine.m_nHaveCastleId != 0;
        m_goHaveDomain.ActiveSelf = holds;
        m_goHaveNoDomain.ActiveSelf = !holds;
        m_txtNoDomain.Text = GetValue(Data.IsGuild() ? "Text_NoHaveCastle" : "Text_CantDomainContensNoGuild");
        // Null if the player's rank is sufficient. The same reason governs the toggles, the button
        // for the tax rate and the button for the distribution.
        string? why = Needs.Rank(Rules.Distribute_Rates);
        m_listDistribution.ForEach(toggle => toggle.WhyOff = why);
        CGameUtility.SetButtonActive(m_btnTax, why);
        m_txtTaxRate.Text = $"{Castle.m_nTaxRate}%";
        m_txtRemainingGold.Text = StringHelper.GroupSeparator(Castle.m_lGoldIncomeShare);
        m_txtRemainingCash.Text = StringHelper.GroupSeparator(Castle.m_lCashIncomeShare);
        m_txtAccumulationGold.Text = StringHelper.GroupSeparator(Castle.m_lThisweekGoldincome);
        m_txtAccumulationCash.Text = StringHelper.GroupSeparator(Castle.m_lThisweekCashincome);
        for (int way = 0; way < m_listDistribution.Count; way++)
        {
            // The selection follows the data. It is set quietly because a reported change would
            // call Ask, and drawing would then cause another request.
            m_listDistribution[way].SetQuietly(way == Castle.m_nShareType);
        }
        List<CNetData.SiegeWarfareTaxDistributionSlot> members = Castle.m_listSiegeWarfareTaxDistributionSlot;
        // The missing rank is named before the missing shares. For the second test, one member
        // with any gold or diamonds is enough.
        CGameUtility.SetButtonActive(m_btnTaxDistribution,
            why ?? Needs.That(members.Exists(static member => member.m_lGoldByShareType + member.m_lCashByShareType > 0), "Need_Shares"));
        // The number of members is of interest only for equal shares; for the other ways the text
        // is emptied, so that no old one remains.
        m_txtEqualDistributionGuild.Text = Castle.m_nShareType == Evenly
            ? Format("Text_DomainBattleEqualDistributionGuild", members.Count)
            : "";
        m_scrollView.ReleaseAllObject();
        members.ForEach(member => m_scrollView.AddObject<CUITaxDistributionSlot>().Show(member));
    }
}

/// <summary>A member and their share.</summary>
internal sealed class CUITaxDistributionSlot : CUIBase
{
    [Widget] private Label m_txtClass = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtContribution = null!;
    [Widget] private Label m_txtEstimatedDistributionDia = null!;
    [Widget] private Label m_txtEstimatedDistributionGold = null!;
    [Widget] private Label m_txtCumulativeDistributionAmountDia = null!;
    [Widget] private Label m_txtCumulativeDistributionAmountGold = null!;

    public void Show(CNetData.SiegeWarfareTaxDistributionSlot member)
    {
        m_txtClass.Text = CGameUtility.GetGuildClassName(member.m_byGuildGrade);
        m_txtName.Text = member.m_strName;
        m_txtContribution.Text = StringHelper.GroupSeparator(member.m_lContributePointThisweek);
        // These two sums are the ones the view adds up to decide whether there is anything to
        // distribute.
        m_txtEstimatedDistributionGold.Text = StringHelper.GroupSeparator(member.m_lGoldByShareType);
        m_txtEstimatedDistributionDia.Text = StringHelper.GroupSeparator(member.m_lCashByShareType);
        m_txtCumulativeDistributionAmountGold.Text = StringHelper.GroupSeparator(member.m_lAccTaxGoldWeek);
        m_txtCumulativeDistributionAmountDia.Text = StringHelper.GroupSeparator(member.m_lAccTaxCashWeek);
    }
}
