/*
 * Lets a guild look at its domain's tax under different ways of sharing it and distribute it. The
 * view asks the server for the figures of one way, keeps the answer in _wealth and draws from
 * that; a toggle only sends a new request. Distributing goes through a popup that asks first, and
 * once it is done the figures are asked for again. The history popup opens when the server's log
 * arrives. Ways count from 0 in EDistributionType but from 1 in messages, so each crossing adds or
 * subtracts 1.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The tax of the guild's domain, and four ways to distribute it.</summary>
internal sealed class CUIGuildDomainTaxDistributionView : GuildView
{
    /// <summary>
    /// Must keep the order of EDistributionType. NameOf takes the number from a message: 2 leads to
    /// index 1, the equal distribution. A number outside 1 to 4 finds no entry instead of throwing.
    /// </summary>
    private static readonly string[] s_ways = ["Text_DomainBattleLordAcquire", "Text_DomainBattleEqualDistribution",
        "Text_DomainBattleDifferentialDistibution", "Text_DomainBattleAttendance"];

    [Widget] private Node m_goHaveDomain = null!;
    [Widget] private Node m_goHaveNoDomain = null!;
    [Widget] private Label m_txtNoDomain = null!;
    [Widget] private Label m_txtRemainingCash = null!;
    [Widget] private Label m_txtRemainingGold = null!;
    [Widget] private Label m_txtEqualDistributionGuild = null!;

    /// <summary>The ways to distribute the tax, in the order of <see cref="EDistributionType"/>.</summary>
    [Widget] private List<UIToggle> m_listDistribution = [];
    [Widget] private UIButton m_btnTaxDistribution = null!;
    [Widget] private UIButton m_btnTaxDistributionHistory = null!;
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private CUIGuildDomainTaxDistributionPopup m_cDomainTaxDistributionPopup = null!;
    [Widget] private CUIGuildDomainDistributionHistoryPopup m_cGuildDomainTaxDistributionHistoryPopup = null!;
    /// <summary>
    /// The server's last answer. Null means that none has come since the view was opened, and
    /// OnDraw then shows the part for a guild without a domain.
    /// </summary>
    private CNetHandler.GuildWealth? _wealth;

    /// <summary>
    /// The values also serve as indexes into m_listDistribution, so a new way needs a toggle and a
    /// name at the same position.
    /// </summary>
    public enum EDistributionType
    {
        E_None = -1,
        E_LordAcquisition,
        E_EvenDistribution,
        E_DifferentialDistribution,
        E_BattleAttendance,
    }

    protected override IEnumerable<CUIPopup> Popups => [m_cGuildDomainTaxDistributionHistoryPopup, m_cDomainTaxDistributionPopup];

    /// <summary>The name of a way to distribute the tax. Messages number them from 1.</summary>
    public static string NameOf(int way) => GetValue(s_ways.ElementAtOrDefault(way - 1) ?? "");

    public override void Open()
    {
        base.Open();
        UISignal.SetSignal(UISignal.ESignalType.Tap_GuildDistribution, false);
        // Cleared before asking, so that AskForTax starts with the even distribution instead of
        // the way seen last time.
        _wealth = null;
        AskForTax();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int type = 0; type < m_listDistribution.Count; type++)
        {
            // A copy for each round. The handlers would otherwise share the loop variable and see
            // its final value, one past the last toggle.
            var chosen = (EDistributionType)type;
            m_listDistribution[type].Changed.Add(on =>
            {
                // Only the toggle that goes on sends a request; one that goes off needs no action.
                if (on)
                {
                    Choose(chosen);
                }
            });
        }
        m_btnTaxDistribution.Clicked.Add(() => m_cDomainTaxDistributionPopup.SetData(_wealth!));
        m_btnTaxDistributionHistory.Clicked.Add(Net.cs_guild_wealth_log_req);
        this.Hear(Net.GuildWealthTold, wealth => _wealth = wealth);
        this.Hear(Net.GuildWealthLog, m_cGuildDomainTaxDistributionHistoryPopup.Show);
        // After a distribution the figures are out of date, so they are asked for again.
        this.Hear(Net.GuildWealthGiven, AskForTax);
    }

    private void AskForTax()
    {
        if (Data.IsGuild())
        {
            // Stays with the way on display; without one it sends 1 + 1 = 2, the even
            // distribution. Players without a guild send nothing.
            Net.cs_guild_wealth_req(_wealth?.Way ?? (int)EDistributionType.E_EvenDistribution + 1);
        }
    }

    /// <summary>
    /// Changes nothing in the view: the answer replaces _wealth, and OnDraw then moves the toggles.
    /// The notice for attendance appears if no member has war points, and doesn't hold back the
    /// request.
    /// </summary>
    private static void Choose(EDistributionType type)
    {
        if (type == EDistributionType.E_BattleAttendance && !Data.m_dicGuildMember.Values.Any(static member => member.m_lWarPoint > 0))
        {
            CMessageBox.Show(GetValue("Text_DomainBattleAttendance_Fail"), GetValue("Text_GameAlram"));
        }
        Net.cs_guild_wealth_req((int)type + 1);
    }

    protected override void OnDraw()
    {
        CNetHandler.GuildWealth? wealth = _wealth;
        m_goHaveDomain.ActiveSelf = wealth != null;
        m_goHaveNoDomain.ActiveSelf = wealth == null;
        // Tells a guild without a domain from a player without a guild.
        m_txtNoDomain.Text = GetValue(Data.IsGuild() ? "Text_GuildHasNoDomain" : "Text_CantDomainContensNoGuild");
        if (wealth == null)
        {
            return;
        }
        m_txtRemainingGold.Text = StringHelper.GroupSeparator(wealth.Gold);
        m_txtRemainingCash.Text = StringHelper.GroupSeparator(wealth.Cash);
        m_txtEqualDistributionGuild.Text = Format("Text_DomainBattleEqualDistributionGuild", wealth.Members.Count);
        m_txtEqualDistributionGuild.Node.ActiveSelf = wealth.Way - 1 == (int)EDistributionType.E_EvenDistribution;
        for (int type = 0; type < m_listDistribution.Count; type++)
        {
            // Set quietly because the Changed handlers send a request; drawing the answer must not
            // ask for it again.
            m_listDistribution[type].SetQuietly(wealth.Way == type + 1);
            m_listDistribution[type].WhyOff = Needs.Rank(Rules.Distribute_Rates);
        }
        // Shows the first unmet condition, starting with the master's right. The last one looks at
        // the shares: a tax of 500 gold can't be given out if each member's share is 0.
        CGameUtility.SetButtonActive(m_btnTaxDistribution,
            Needs.Master()
                ?? Needs.That(wealth.Gold + wealth.Cash > 0, "ERR_EMPTY_DISTRIBUTE")
                ?? Needs.That(wealth.CanGive, "ERR_ALREADY_DOMAIN_DISTRIBUTE_TAX")
                ?? Needs.That(wealth.Members.Exists(static member => member.m_lGold + member.m_lCash > 0), "Need_Shares"));
        m_scrollView.ReleaseAllObject();
        // Sorted by grade. OrderBy is stable, so members of the same grade keep the order in which
        // the server sent them.
        foreach (CGuildDistributeMemberInfo member in wealth.Members.OrderBy(static member => member.m_ByKind))
        {
            m_scrollView.AddObject<CUIDomainTaxDistributionSlot_New>().Show(member);
        }
    }
}

internal sealed class CUIDomainTaxDistributionSlot_New : CUIBase
{
    [Widget] private Label m_txtGrade = null!;
    [Widget] private Label m_txtName = null!;
    [Widget] private Label m_txtContribution = null!;
    [Widget] private Label m_txtGold = null!;
    [Widget] private Label m_txtCash = null!;
    [Widget] private Label m_txtTotalGold = null!;
    [Widget] private Label m_txtTotalCash = null!;

    public void Show(CGuildDistributeMemberInfo member)
    {
        m_txtGrade.Text = CGameUtility.GetGuildClassName(member.m_ByKind);
        m_txtName.Text = member.m_nName;
        m_txtContribution.Text = StringHelper.GroupSeparator(member.m_lContributePointThisweek);
        m_txtGold.Text = StringHelper.GroupSeparator(member.m_lGold);
        m_txtCash.Text = StringHelper.GroupSeparator(member.m_lCash);
        m_txtTotalGold.Text = StringHelper.GroupSeparator(member.m_lTotalGold);
        m_txtTotalCash.Text = StringHelper.GroupSeparator(member.m_lTotalCash);
    }
}

/// <summary>Asks before the tax is distributed.</summary>
internal sealed class CUIGuildDomainTaxDistributionPopup : InnerPopup
{
    [Widget] private Label m_txtTaxAskDitribution = null!;
    [Widget] private Label m_txtGold = null!;
    [Widget] private Label m_txtCash = null!;
    [Widget] private UIButton m_btnOK = null!;
    [Widget] private UIButton m_btnCancel = null!;
    /// <summary>
    /// Kept from the moment the question was shown, so OK distributes in the way that the text
    /// named, even if a newer answer has reached the view since.
    /// </summary>
    private int _way;

    public void SetData(CNetHandler.GuildWealth wealth)
    {
        _way = wealth.Way;
        Open();
        m_txtTaxAskDitribution.Text = Format("Text_DomainBattleAskTaxDistribution", CUIGuildDomainTaxDistributionView.NameOf(_way));
        m_txtGold.Text = StringHelper.GroupSeparator(wealth.Gold);
        m_txtCash.Text = StringHelper.GroupSeparator(wealth.Cash);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnCancel.Clicked.Add(Close);
        // Doesn't wait for the outcome; the view hears of it through GuildWealthGiven.
        m_btnOK.Clicked.Add(() =>
        {
            Net.cs_guild_wealth_distribute_req(_way);
            Close();
        });
    }
}

internal sealed class CUIGuildDomainDistributionHistoryPopup : InnerPopup
{
    [Widget] private CUIListView m_scrollView = null!;
    [Widget] private Label m_txtEmpty = null!;

    /// <summary>
    /// Called with the server's answer, so the popup opens only when there is a log to show. Old
    /// entries are cleared first, and an empty log shows a text instead.
    /// </summary>
    public void Show(List<CGuildDistributeLog> log)
    {
        Open();
        m_scrollView.ReleaseAllObject();
        log.ForEach(entry => m_scrollView.AddObject<CUIGuildDomainTaxRecordSlot>().Show(entry));
        m_txtEmpty.Node.ActiveSelf = log.Count == 0;
    }
}

internal sealed class CUIGuildDomainTaxRecordSlot : CUIBase
{
    [Widget] private Label m_txtWay = null!;
    [Widget] private Label m_txtGold = null!;
    [Widget] private Label m_txtCash = null!;
    [Widget] private Label m_txtTime = null!;
    [Widget] private Label m_txtName = null!;

    public void Show(CGuildDistributeLog entry)
    {
        // The log numbers the ways from 1, as NameOf expects, so the value is passed on unchanged.
        m_txtWay.Text = CUIGuildDomainTaxDistributionView.NameOf(entry.m_nDistributeType);
        m_txtGold.Text = StringHelper.GroupSeparator(entry.m_lTotalGold);
        m_txtCash.Text = StringHelper.GroupSeparator(entry.m_lTotalCash);
        m_txtTime.Text = StringHelper.DayAndTime(entry.m_tDateTime);
        m_txtName.Text = entry.m_chMasterName;
    }
}
