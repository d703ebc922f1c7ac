/*
 * Shows one person in the list of helpers, in one of three forms: applicant, hired helper or
 * reward. Each form first goes through Set, which hides the buttons and the reward, and then turns
 * on what it needs, so a row can be reused for another form. SetPerson also stores the map and the
 * player that the buttons send to the server; a reward stores neither, as its buttons stay hidden.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>A helper of the guild, present or past, or a player who wants to become one.</summary>
internal sealed class CUISiegeWarMSManagementSlot : CUIBase
{
    private static readonly Color s_active = new(0.9411765f, 0.9411765f, 0.9411765f);
    private static readonly Color s_gone = new(0.7058824f, 0.7058824f, 0.7058824f);

    [Widget] private Picture m_imgClassMark = null!;
    [Widget] private Label m_txtMSName = null!;
    [Widget] private Label m_txtPower = null!;

    /// <summary>Says whether the helper is offline or online and, once hired, whether they are on the castle's map.</summary>
    [Widget] private Label m_txtStateConnection = null!;
    [Widget] private UIButton m_btnRefuse = null!;
    [Widget] private UIButton m_btnApply = null!;
    [Widget] private UIButton m_btnUnRegister = null!;
    [Widget] private UIButton m_btnKickOut = null!;
    [Widget] private Node m_goReward = null!;
    [Widget] private Label m_txtContribution = null!;
    [Widget] private Label m_txtRewardCash = null!;
    private int m_nSiegeMapId;
    private int m_nPlayerUID;

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void SetApplicant(int team, int map, CSiegeWarMercenaryApplicant person)
    {
        SetPerson(team, map, person);
        m_txtStateConnection.Text = GetValue(person.m_blLogOn ? "Text_FriendOnline" : "Text_FriendOffline");
        m_btnRefuse.Node.ActiveSelf = m_btnApply.Node.ActiveSelf = true;
    }

    public void SetHired(int team, int map, CSiegeWarMercenaryEmployment person)
    {
        SetPerson(team, map, person);
        // Being offline comes first: the state on the map is looked at for those who are logged
        // on, and anything but e_JoinUs counts as away.
        m_txtStateConnection.Text = GetValue(!person.m_blLogOn ? "Text_FriendOffline"
            : person.m_eCurState == CSiegeWarMercenaryEmployment.E_CurState.e_JoinUs ? "Text_HelperIsHere" : "Text_HelperIsAway");
        // One of the two buttons is shown. Before the start the contract can be ended; from the
        // very moment of the start, as equal times count as begun, the helper can be dismissed
        // instead.
        bool begun = GameTimer.GetServerTime() >= s_Instance.SiegeWarMercenaryRecruitmentInfo.m_lSiegeWarStartTime;
        (m_btnKickOut.Node.ActiveSelf, m_btnUnRegister.Node.ActiveSelf) = (begun, !begun);
    }

    /// <summary>Shows a reward. Helpers who left or were dismissed are greyed out.</summary>
    public void SetReward(int team, CSiegeWarMercenaryContributionReward reward)
    {
        // Has to come first, since Set hides the reward and writes the name in the default format;
        // both are replaced below.
        Set(team, reward.m_nMercenaryId, (EPlayerClass)reward.m_byClass);
        m_txtMSName.Color = reward.m_byState == 0 ? s_active : s_gone;
        // Set doesn't touch these two labels, so without clearing them a reused row would keep the
        // power and the state of another person.
        m_txtPower.Text = "";
        m_txtStateConnection.Text = "";
        m_txtMSName.Text = MercenaryRules.Name(team, reward.m_nMercenaryId, format: "0");
        m_goReward.ActiveSelf = true;
        m_txtContribution.Text = StringHelper.GroupSeparator(reward.m_nContribution);
        m_txtRewardCash.Text = StringHelper.GroupSeparator(reward.m_nReward);
    }

    protected override void OnCreate()
    {
        // Refusing and accepting are sent at once, while ending a contract and dismissing go
        // through Ask. The name is read from the label at the click, so the server call gets the
        // name that the player sees.
        m_btnRefuse.Clicked.Add(() => Net.cs_siege_mercenary_reject_req(m_nSiegeMapId, m_nPlayerUID, m_txtMSName.Text));
        m_btnApply.Clicked.Add(() => Net.cs_siege_mercenary_apporval_req(m_nSiegeMapId, m_nPlayerUID, m_txtMSName.Text));
        m_btnUnRegister.Clicked.Add(() => Ask("Text_AskMercenaryUnRegister", Net.cs_siege_mercenary_cancel_req));
        m_btnKickOut.Clicked.Add(() => Ask("Text_AskKickOutMercenarySoldier", Net.cs_siege_mercenary_banish_req));
    }

    private void SetPerson(int team, int map, SiegeWarMercenary person)
    {
        Set(team, person.Number, person.m_ePlayerClass);
        (m_nSiegeMapId, m_nPlayerUID) = (map, person.m_nPlayerUID);
        // Undoes the grey that SetReward may have left on this row.
        m_txtMSName.Color = s_active;
        m_txtPower.Text = StringHelper.GroupSeparator(person.m_nBattlePower);
    }

    private void Set(int team, int number, EPlayerClass playerClass)
    {
        m_goReward.ActiveSelf = false;
        m_btnKickOut.Node.ActiveSelf = false;
        m_btnUnRegister.Node.ActiveSelf = false;
        m_btnApply.Node.ActiveSelf = false;
        m_btnRefuse.Node.ActiveSelf = false;
        m_txtMSName.Text = MercenaryRules.Name(team, number);
        m_imgClassMark.Sprite = CGameUtility.GetClassSprite(playerClass);
    }

    private void Ask(string question, Action<int, int, string> request)
    {
        // The answer can come after the row has been given to someone else, so the request uses
        // the person the question was about, not the fields.
        int map = m_nSiegeMapId;
        int player = m_nPlayerUID;
        string name = m_txtMSName.Text;
        CMessageBox.ShowTwoButton(Format(question, name), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                request(map, player, name);
            }
        });
    }
}
