/*
 * Connects the buttons of the guild's home page to popups, text boxes and server requests.
 * InitButtons hooks them up once the page's UIInitial calls it. Some open a popup directly, while
 * others pass a check first: lamps need paid upkeep and a day of membership, and leaving depends
 * on the siege map and on rank. Requests that change something for good, such as leaving or giving
 * up the castle, go out from the callback of a question, after Ok.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The buttons on the guild's home page, and who may use them.</summary>
internal sealed partial class CUIGuildInfoView
{
    /// <summary>
    /// Both limits are handed to the text box through Edit, as the most text it accepts.
    /// </summary>
    private const int LongestNotice = 256;
    private const int LongestIntroduction = 20;

    [Widget] private UIButton m_GuildMarkButton = null!;
    [Widget] private UIButton m_LeaveButton = null!;
    [Widget] private UIButton m_JoinStandbyButton = null!;
    [Widget] private Label m_JoinStandbyText = null!;
    [Widget] private UIButton m_NoticeEditButton = null!;
    [Widget] private UIButton m_PrEditButton = null!;
    [Widget] private UIButton m_AttendanceButton = null!;
    [Widget] private UIButton m_DonationButton = null!;
    [Widget] private UIButton m_btnGuildBenefitPopupView = null!;
    [Widget] private UIButton m_QuestButton = null!;
    [Widget] private UIButton m_ChangeGuildNameButton = null!;
    [Widget] private UIButton m_btnExpense = null!;
    [Widget] private UIButton m_btnGiveUp = null!;
    [Widget] private CUIGuildRequestPopup m_UIGuildRequestPopup = null!;
    [Widget] private CUIGuildMarkPopup m_UIGuildMarkPopup = null!;
    [Widget] private CUIGuildAttendancePopup m_UIGuildAttendancePopup = null!;
    [Widget] private CUIGuildDonatePopup m_UIGuildDonatePopup = null!;
    [Widget] private CUIGuildPremiumBuffPopup m_UIGuildPreminumBuffPopup = null!;
    [Widget] private CUIGuildBenefitPopup m_UIGuildBenefitPopup = null!;
    [Widget] private CUIGuildNameChangePopup m_UIChangeNamePopup = null!;
    [Widget] private CUIGuildExpensePopup m_UIGuildExpensePopup = null!;

    protected override IEnumerable<CUIPopup> Popups =>
    [
        m_UIGuildRequestPopup, m_UIGuildMarkPopup, m_UIGuildAttendancePopup,
        m_UIGuildBenefitPopup, m_UIGuildPreminumBuffPopup, m_UIGuildDonatePopup,
        m_UIGuildPromotionApplicationPopup, m_UICUIGuildPromotionCompletionPopup,
        m_UICUIGuildPromotionAlertPopup, m_UIChangeNamePopup, m_UIGuildExpensePopup,
    ];

    /// <summary>
    /// Lets code outside this class open the upkeep popup, which is a private widget here. The
    /// page's own button goes through it too.
    /// </summary>
    public void OpenExpenses() => m_UIGuildExpensePopup.Open();

    private void InitButtons()
    {
        m_GuildMarkButton.Clicked.Add(m_UIGuildMarkPopup.Open);
        m_JoinStandbyButton.Clicked.Add(m_UIGuildRequestPopup.Open);
        m_NoticeEditButton.Clicked.Add(static () =>
            Edit("Text_Guild_Notice", "msg_guild_notice_input_msg",
                "msg_guild_notice_input_box", LongestNotice, Net.cs_guild_notice_update_req));
        m_PrEditButton.Clicked.Add(static () =>
            Edit("Text_Guild_GuildGreeting", "msg_guild_pr_input_msg",
                "msg_guild_pr_input_box", LongestIntroduction, Net.cs_guild_intro_update_req));
        m_AttendanceButton.Clicked.Add(() =>
        {
            // The request leaves before the popup opens, so the popup may appear before the answer
            // is there.
            Net.cs_guild_group_attend_req();
            m_UIGuildAttendancePopup.Open();
        });
        m_DonationButton.Clicked.Add(m_UIGuildDonatePopup.Open);
        // The lamps share one handler: whichever is clicked, the same popup opens, after the tests
        // in OpenLamps.
        m_listGuildPreminumBuff.ForEach(lamp => lamp.Clicked.Add(OpenLamps));
        m_btnGuildBenefitPopupView.Clicked.Add(m_UIGuildBenefitPopup.Open);
        m_QuestButton.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.GuildMission));
        m_btnExpense.Clicked.Add(OpenExpenses);
        m_ChangeGuildNameButton.Clicked.Add(m_UIChangeNamePopup.Open);
        m_btnGiveUp.Clicked.Add(GiveUpCastle);
        m_LeaveButton.Clicked.Add(Leave);
    }

    /// <summary>
    /// Shared by the notice and the introduction, which differ in their text keys, length limit and
    /// the request passed as send. The request gets the text after Ok, and the page's own copy
    /// isn't touched here.
    /// </summary>
    private static void Edit(string title, string question, string hint, int most, Action<string> send) =>
        CSearchMessageBox.Show(GetValue(title), GetValue(question), most, GetValue(hint), "", multiLine: true, (answer, text) =>
        {
            if (answer == CSearchMessageBox.EButtonResult.Ok)
            {
                send(text);
            }
        }, CSearchMessageBox.EUseType.e_GuildGreetingNotice);

    /// <summary>Why a new member can't do this yet, with the time left; null for all others.</summary>
    private static string? WhyWait(string reason)
    {
        // Tested on each call, because the wait runs out with time while the page is open.
        if (!IsNew)
        {
            return null;
        }
        // Join time plus a day minus now: someone who joined 20 hours ago reads that 4 hours
        // remain. IsNew makes sure that this is above zero at the time of the test.
        string left = StringHelper.TimeFormatString(Mine.m_tMyJoinTime + Day - GameTimer.GetServerTime());
        return $"{GetValue(reason)} {Pair("Text_RemainTime", left)}";
    }

    /// <summary>
    /// Runs act at once for anybody past the first day. For a new member it shows the reason with
    /// the time left and drops the act, which isn't run later.
    /// </summary>
    public static void AfterADay(string reason, Action act)
    {
        if (WhyWait(reason) is { } refusal)
        {
            CNotice.Refuse(refusal);
        }
        else
        {
            act();
        }
    }

    private void OpenLamps()
    {
        // Upkeep comes first, so a new member of a guild that hasn't paid is told about the upkeep
        // and not about the wait.
        if (!Mine.m_bIsPaidUpkeepGold)
        {
            CNotice.Refuse(GetValue("Guild_Tax_UnPaid_Alarm"));
            return;
        }
        AfterADay("msg_Guild_PremiumBuff_delay", m_UIGuildPreminumBuffPopup.Open);
    }

    private static void GiveUpCastle()
    {
        // Castle is null when the guild holds none or its map row is missing, and then the click
        // does nothing. The name is needed for the question, while the request itself names no
        // castle.
        if (Castle is { } castle)
        {
            string question = Format("Text_Seige_Castle_Giveup_Popup", castle.Name);
            CMessageBox.ShowTwoButton(question, GetValue("OkButton"), GetValue("CancelButton"), static answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_guild_siegewarfare_my_castle_give_up_ownership_req();
                }
            });
        }
    }

    /// <summary>A guild master has to hand over the guild or disband it before leaving.</summary>
    private static void Leave()
    {
        string title = GetValue("Text_Guild_Leave");
        // The order matters: during a world siege nobody gets further, not even the master. The
        // master then gets advice and no request, so the request to leave can be reached by other
        // members alone.
        if (CMapManager.IsWorldSiegeWarMap)
        {
            CNotice.Refuse(CNetHandler.GetServerErrorLocalText(Protocol.ErrorCode.ERR_IN_WORLD_SIEGE_WAR));
        }
        else if (Data.IsGuildMaster())
        {
            // The member count includes the master. With 2 or more there is somebody to hand the
            // guild to, while with 1 the master is alone and gets the other advice.
            CMessageBox.Show(GetValue(Mine.m_nCurMemberCount > 1 ? "msg_guild_leave_give_master_msg" : "GuildLeavePoepleAloneGuideMsg"),
                title);
        }
        else
        {
            // The question tells how long the player must wait before joining a guild again, so
            // that they know the price of leaving before they answer.
            string question = Format("msg_guild_leave", StringHelper.TimeFormatString(Rules.ReJoin_delay));
            CMessageBox.Show(question, title, CMessageBox.EButtonType.YesNo, static answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_guild_leave_req();
                }
            });
        }
    }
}
