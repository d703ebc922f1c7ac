/*
 * Fills the guild's home page with name, level, members, castle, gold, upkeep and lamps, and hides
 * or turns off what the player's rank or time in the guild doesn't allow. Open asks the server for
 * fresh details, and OnDraw writes what Mine holds at that moment, so the page can show older
 * values until the answer comes. UIInitial must hook up the buttons, the promotion and the list of
 * applicants before they can react. Helpers such as MayDo, Castle and IsNew are shared with the
 * other parts of this class.
 */
using System.Globalization;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The home page of the guild, which also holds its popups.</summary>
internal sealed partial class CUIGuildInfoView : GuildView
{
    [Widget] private Label m_GuildNameText = null!;
    [Widget] private Label m_GuildLevelText = null!;
    [Widget] private Label m_GuildMasterText = null!;
    [Widget] private Label m_GuildRankingText = null!;
    [Widget] private Label m_GuildCastle = null!;
    [Widget] private Label m_GuildMemberCountText = null!;
    [Widget] private Label m_GuildAgitRemainTimeText = null!;
    [Widget] private Label m_GuildPointText = null!;
    [Widget] private Label m_NoticeText = null!;
    [Widget] private Label m_BaseNoticeText = null!;
    [Widget] private Label m_PrText = null!;
    [Widget] private Label m_PrNoneText = null!;
    [Widget] private Label m_txtGuildExpense = null!;
    [Widget] private Picture m_GuildMark = null!;
    [Widget] private UIBarLong m_GuildEXPBar = null!;
    [Widget] private Label m_AttendanceData = null!;
    [Widget] private Label m_DonationData = null!;
    [Widget] private List<SGuildPreminumBuffInfo> m_listGuildPreminumBuff = [];
    [Widget] private Node m_goExpenseSaleIcon = null!;
    [Widget] private Label m_SaleText = null!;
    [Widget] private Node m_goExpenseUnpaid = null!;

    /// <summary>The time left for the guild hall. The hours are always shown: otherwise a player who has just paid for three days would read "2d".</summary>
    public static string HallTime(long left) =>
        left < 1 ? GetValue("Text_GuildAgitNone") : StringHelper.TimeFormatString(left, blDayInHour: true, blMininuteInSecond: false);

    public override void Open()
    {
        base.Open();
        // These requests don't block. The checks further down in this method work with the values
        // Mine already holds.
        Net.cs_guild_detail_info_req();
        Net.cs_guild_today_attend_req();
        if (IsNew)
        {
            UISignal.SetSignal(UISignal.ESignalType.Tap_GuildCOMission, false);
        }
        // The signal stands for a guild that has to change its name. The button appears just while
        // it is set, together with a message that gives the present name.
        bool renames = UISignal.IsSignal(UISignal.ESignalType.Sub_GuildNameChange);
        m_ChangeGuildNameButton.Node.ActiveSelf = renames;
        if (renames)
        {
            CMessageBox.Show(Format("msg_need_guild_name_change", Mine.m_GuildName));
        }
        // Guilds up to the free level aren't reminded. With a free level of 3, a guild of level 3
        // gets no notice, while one of level 4 does as long as its upkeep is unpaid.
        if (Mine.m_nGuildLevel > Rules.Guild_Tax_FreeLv && !Mine.m_bIsPaidUpkeepGold)
        {
            // shown at the top, because the button to pay lies at the bottom
            CNotice.Show(GetValue("Guild_Tax_UnPaid_Alarm"), stillTrue: static () => !Mine.m_bIsPaidUpkeepGold);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        InitButtons();
        InitPromotion();
        this.Hear(Net.GuildApplicants, m_UIGuildRequestPopup.UpdateJoinStandbyList);
    }

    /// <summary>
    /// Exactly one day after joining, a member no longer counts as new, since the comparison is
    /// strict.
    /// </summary>
    private static bool IsNew => GameTimer.GetServerTime() - Mine.m_tMyJoinTime < Day;
    /// <summary>
    /// The rules store each right as a number, which is read here as a position in the guild.
    /// </summary>
    private static bool MayDo(int right) => Data.IsGuildPosition((EGuildUserPosition)right);

    protected override void OnDraw()
    {
        // The level row is needed for the bar and the member limit. Without it nothing is written,
        // so the widgets keep what they had.
        if (!CGameTable.GuildLevel.TryGet(Mine.m_nGuildLevel, out var level))
        {
            return; // the data of the guild haven't arrived yet
        }
        m_GuildNameText.Text = Mine.m_GuildName;
        CUITextHelper.SetGuildLevel(m_GuildLevelText, Mine.m_nGuildLevel);
        m_GuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(Mine.m_nGuildMark);
        // Mine holds the guild's total experience, and level.Exp is what the level starts from.
        // With a start of 1000, a total of 1300 and 500 needed, the bar shows 300 of 500.
        m_GuildEXPBar.Init(level.Lv_Up_Need_Exp, Mine.m_lGuildExp - level.Exp);
        m_GuildMasterText.Text = Mine.m_GuildMasterName;
        m_GuildMemberCountText.Text = $"{Mine.m_nCurMemberCount} / {level.Max_User_Count}";
        // A ranking of 0 means the guild has none, so a dash stands in its place.
        m_GuildRankingText.Text = Mine.m_nGuildRanking == 0 ? "-" : Mine.m_nGuildRanking.ToString(CultureInfo.CurrentCulture);
        // Three cases: without a castle a text says so, with a known castle its name is shown, and
        // with an id that the map table lacks the label stays empty. In the last case the button
        // to give it up is hidden too, as Castle is null.
        m_GuildCastle.Text = Mine.m_nHaveCastleId == 0 ? GetValue("Text_GuildCastleNone") : Castle?.Name ?? "";
        m_btnGiveUp.Node.ActiveSelf = Castle != null && Data.IsGuildMaster();
        // After the end the difference is negative, and HallTime turns anything below 1 into the
        // text for no hall.
        m_GuildAgitRemainTimeText.Text = HallTime(Mine.m_tAgitEndTime - GameTimer.GetServerTime());
        // A greater position number means a lower rank here. If ViewGold is 2, positions 1 and 2
        // see the amount and position 3 sees a question mark.
        m_GuildPointText.Text = Rules.ViewGold < Mine.m_byGuildUserPosition ? "?" : StringHelper.GroupSeparator(Mine.m_GuildGold);
        CGameUtility.SetButtonActive(m_GuildMarkButton, Needs.Rank(Rules.Mark_Release));
        CGameUtility.SetButtonActive(m_JoinStandbyButton, Needs.Rank(Rules.User_Join));
        // WhyWait gives null once the first day is over, and the button is then usable. Until then
        // its text, with the time left, is the reason the button is off.
        CGameUtility.SetButtonActive(m_AttendanceButton, WhyWait("msg_Guild_Attendance_delay"));
        CGameUtility.SetButtonActive(m_DonationButton, WhyWait("msg_Guild_Donation_delay"));
        m_NoticeEditButton.Node.ActiveSelf = MayDo(Rules.Notice_Release);
        m_PrEditButton.Node.ActiveSelf = MayDo(Rules.Message_Release);
        UpdateJoinStandby();
        // Trimmed at the end, so a notice of nothing but spaces or line breaks counts as empty and
        // brings up the substitute text.
        Write(m_NoticeText, m_BaseNoticeText, Mine.m_GuildNotice.TrimEnd());
        Write(m_PrText, m_PrNoneText, Mine.m_GuildGreeting);
        UpdatePromotion();
        // Yesterday's attendance is set against today's member count, so the first number can be
        // the greater one after members have left.
        m_AttendanceData.Text = $"({Mine.m_nYesterdayAttendCnt}/{Mine.m_nCurMemberCount})";
        m_DonationData.Text = $"({CUIGuildDonatePopup.GivenToday}/{Rules.Max_Donate_Count})";
        UpdateExpenseState();
    }

    /// <summary>
    /// Null both when the guild has no castle and when its id has no row in the map table. The row
    /// is looked up on each use, so it follows a change in Mine.
    /// </summary>
    private static CGameTable.SMapData? Castle =>
        Mine.m_nHaveCastleId != 0 && CGameTable.MapData.TryGet((uint)Mine.m_nHaveCastleId, out var row) ? row : null;

    private void UpdateExpenseState()
    {
        bool paid = Mine.m_bIsPaidUpkeepGold;
        for (int lamp = 0; lamp < m_listGuildPreminumBuff.Count; lamp++)
        {
            // The lamp's index serves three times: for the widget, for its entry in
            // GuildPrices.Lamps and as the key in PremiumBuff, so all three must keep the same
            // order. A lamp without an entry has a null end time, and comparing null with the
            // server's time gives false, so it counts as unlit. So does one whose time ends at
            // this very moment.
            m_listGuildPreminumBuff[lamp]
                .Show(GuildPrices.Lamps(Rules)[lamp].Buff,
                    lit: Mine.PremiumBuff.GetValueOrDefault(lamp)?.m_tPremiumBuffEndTime > GameTimer.GetServerTime(), paid);
        }
        m_txtGuildExpense.Text = StringHelper.GroupSeparator(Mine.m_lUpkeepGold);
        m_txtGuildExpense.Color = Theme.Current.Color(paid ? "text.strong" : "bad");
        m_goExpenseUnpaid.ActiveSelf = !paid;
        m_goExpenseSaleIcon.ActiveSelf = Rules.Guild_Tax_Discount == 1;
        m_SaleText.Text = Format("Text_Percent", Rules.Guild_Tax_Discount_Rate);
    }

    private void UpdateJoinStandby()
    {
        // A player who may not accept applicants counts as seeing 0, which drops the brackets from
        // the text. With the right and 3 of 20 places taken, the button's text ends in (3/20).
        int count = MayDo(Rules.User_Join) ? m_UIGuildRequestPopup.Count : 0;
        m_JoinStandbyText.Text = GetValue("Text_Guild_JoinStandby") + (count == 0 ? "" : $" ({count}/{Rules.Max_JoinStandby})");
    }

    /// <summary>
    /// Both labels are set on each call. The substitute must also be hidden again when a text
    /// arrives, or the two would stand together.
    /// </summary>
    private static void Write(Label shown, Label otherwise, string text)
    {
        shown.Text = text;
        otherwise.Node.ActiveSelf = text.Length == 0;
    }
}

/// <summary>One of the guild's lamps on the home page.</summary>
internal sealed class SGuildPreminumBuffInfo : CUIBase
{
    [Widget] private UIButton m_btnRegisterPremiumBuff = null!;
    [Widget] private Node m_imgLit = null!;
    [Widget] private Node m_imgRegister = null!;
    [Widget] private Node m_goLock = null!;

    public Signal Clicked => m_btnRegisterPremiumBuff.Clicked;

    /// <summary>Shows the lamp's effect as a hint, too, because new members can't open the popup about lamps yet.</summary>
    public void Show(uint buff, bool lit, bool paid)
    {
        // Lit and paid are independent: a lamp that still burns is shown lit and locked at once if
        // the upkeep is unpaid.
        m_imgLit.ActiveSelf = lit;
        m_imgRegister.ActiveSelf = !lit;
        m_goLock.ActiveSelf = !paid;
        // An effect without a row clears the hint, so the widget doesn't keep that of an earlier
        // one.
        m_btnRegisterPremiumBuff.Hint = CGameTable.BuffData.TryGet(buff, out var row)
            ? CGameUtility.EffectListtoString([.. row.Effect_Id], "\n")
            : "";
    }
}
