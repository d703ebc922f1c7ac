/*
 * Lists the applicants and hired helpers of a siege or, once it is over, the rewards. Show chooses
 * between the two through _over, which also stops the requests and bars the buttons. During the
 * siege OnFrame renews the list whenever _unasked has run out, and OnDraw rebuilds all rows from
 * the shared data. The recruitment button asks the server for the terms; the inner popup opens
 * when the Terms news arrives, not on the click.
 */
using R3;
using static Tiv.CLocalization;
using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The helpers that the guild hires for the siege of a castle and, after the siege, what they have done.</summary>
[Window(UI_UID.SiegeMercenaryManagementPopup, "UI/SiegeMercenaryManagementPopup", Layer.Popup)]
internal sealed class CUISiegeWarMSManagementPopup : CUIPopup
{
    private const float Rest = 10;

    [Widget] private Label m_txtLockGuideMsg = null!;
    [Widget] private UIButton m_btnRefresh = null!;
    [Widget] private CUIListView m_listViewMercenarySoldier = null!;
    [Widget] private Node m_goRecruitmentTag = null!;
    [Widget] private UIToggle m_tgShowApplicant = null!;
    [Widget] private Label m_txtMercenarySoldierCount = null!;
    [Widget] private UIButton m_btnRecruitment = null!;
    [Widget] private CUISiegeWarMSRecruitmentPopup m_cRecruitmentPopup = null!;

    private readonly Pause _refresh = new(Rest);

    /// <summary>Requests the list again and again, as the server doesn't announce new applicants.</summary>
    private readonly Pause _unasked = new(Rest);
    private readonly Renewal _begins = new();
    private bool _over;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static CNetData.CSiegeWarMercenaryList People => Data.SiegeWarMercenaryList;

    /// <summary>The side of the player's guild: 2 to 4, or 0 for none.</summary>
    private static int Team =>
        Data.SiegeWarMercenaryRecruitmentInfo.m_listSiegeWarRecruitment
            .Find(static guild => guild.m_nGuildUID == Data.GetGuildUID())?.m_byTeamIdx ?? 0;

    /// <param name="over">True after the siege: the list then shows rewards instead of applicants.</param>
    public void Show(bool over)
    {
        _over = over;
        m_tgShowApplicant.SetQuietly(false);
    }

    public override void Open()
    {
        base.Open();
        UISignal.SetSignal(UISignal.ESignalType.Tap_SiegeWarMercenaryManagement, false);
    }

    /// <summary>
    /// The inner popup gets the key first; this window handles it if the inner one had nothing to
    /// do.
    /// </summary>
    public override bool Escape() => m_cRecruitmentPopup.Escape() || base.Escape();

    protected override void UIInitial()
    {
        base.UIInitial();
        // Both pauses start at once, so the button rests at first and the first automatic request
        // waits for a full pause.
        _refresh.Begin();
        _unasked.Begin();
        m_btnRefresh.Clicked.Add(() =>
        {
            _refresh.Begin();
            Renew();
        });
        m_btnRecruitment.Clicked.Add(() => Net.cs_siege_mercenary_recruit_setting_req(People.m_nSiegeWarMapIdx));
        // Closing the terms closes this window as well, whether they were confirmed, ended or just
        // dismissed.
        m_cRecruitmentPopup.Done = Close;
        // Subscribing delivers the present plan at once; Skip(1) ignores it, as otherwise a siege
        // that has already ended would close the window that shows its rewards. Without a plan the
        // comparison with null is false, and the window stays open.
        Data.m_SiegeWarJoinInfo.Skip(1)
            .Where(static plan => plan?.m_nSiegeWarEndTime <= GameTimer.GetServerTime())
            .Subscribe(_ => Close())
            .EndWith(this);
        this.Hear(Net.MercenariesTold, news =>
        {
            if (news == EMercenaryNews.Terms)
            {
                m_cRecruitmentPopup.SetData(People.m_nSiegeWarMapIdx);
            }
        });
    }

    protected override void OnFrame()
    {
        _refresh.Show(m_btnRefresh, Needs.That(!_over, "ERR_MERC_RECRUIT_END"));
        // from then on, the rows offer to dismiss a helper instead of ending the contract
        bool begins = _begins.IsDue(Data.m_SiegeWarJoinInfo.Value?.m_nSiegeWarStartTime ?? long.MaxValue);
        // Two things lead to a request: the start of the siege, which doesn't wait for the pause,
        // and the end of the pause. After the siege the rewards are final here, so neither counts.
        if (!_over && (begins || !_unasked.Runs))
        {
            Renew();
        }
    }

    private void Renew()
    {
        // A refresh by hand also restarts the automatic pause. If the player refreshes 7 into a
        // pause of 10, the next automatic request comes 10 later, not 3.
        _unasked.Begin();
        Net.cs_siege_mercenary_list_req(People.m_nSiegeWarMapIdx, opens: false);
    }

    protected override void OnDraw()
    {
        m_listViewMercenarySoldier.ReleaseAllObject();
        if (_over)
        {
            foreach (CNetData.CSiegeWarMercenaryContributionReward reward in Data.ListSiegeWarMercenaryContributonReward
                .OrderByDescending(static reward => reward.m_nContribution))
            {
                Row().SetReward(Team, reward);
            }
        }
        else
        {
            foreach (CNetData.CSiegeWarMercenaryApplicant applicant in People.ListSiegeWarMercenaryApplicantData
                .OrderByDescending(static person => person.m_nBattlePower))
            {
                Row().SetApplicant(Team, People.m_nSiegeWarMapIdx, applicant);
            }
            // Hired helpers follow the applicants, the strongest first in both groups. The toggle
            // leaves them out and keeps the applicants.
            foreach (CNetData.CSiegeWarMercenaryEmployment hired in People.ListSiegeWarEmployementData
                .Where(hired => !m_tgShowApplicant.On)
                .OrderByDescending(static person => person.m_nBattlePower))
            {
                Row().SetHired(Team, People.m_nSiegeWarMapIdx, hired);
            }
        }
        int shown = m_listViewMercenarySoldier.ListCount;
        bool recruits = People.m_blRecruit && !_over;
        // The guide text stands in for an empty list: one text if the guild recruits but has no
        // rows to show, another if it doesn't recruit or the siege is over.
        m_txtLockGuideMsg.Text = shown > 0 ? "" : GetValue(recruits ? "Text_GuideNoMSJoin" : "Text_GuideNotMSRecruitment");
        m_txtMercenarySoldierCount.Text = $"{shown}/{People.m_byMaxMercenaryCnt}";
        (m_goRecruitmentTag.ActiveSelf, m_tgShowApplicant.Node.ActiveSelf) = (recruits, !_over);
        CGameUtility.SetButtonActive(m_btnRecruitment, Needs.That(!_over, "ERR_MERC_RECRUIT_END"));

        CUISiegeWarMSManagementSlot Row() => m_listViewMercenarySoldier.AddObject<CUISiegeWarMSManagementSlot>();
    }
}
