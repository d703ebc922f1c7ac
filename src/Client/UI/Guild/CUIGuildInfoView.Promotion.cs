/*
 * Lets the guild's leaders reserve a promotion and shows where it stands. A click on either
 * promotion button asks the server how many guilds are waiting, and the answer arrives through
 * Net.GuildPromotion. If it isn't about a new application, the application popup opens with that
 * number, and Pay sends the chosen currency. The same signal then reports success with Applied
 * set, which opens the completion popup, while refusals come through Net.GuildPromotionRefused and
 * open the alert.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Guilds can pay to stand first in the lists for a day.</summary>
internal sealed partial class CUIGuildInfoView
{
    [Widget] private UIButton m_btnGuildPromotion = null!;
    [Widget] private UIButton m_btnGuildPromotionStandBy = null!;
    [Widget] private CUIGuildPromotionApplicationPopup m_UIGuildPromotionApplicationPopup = null!;
    [Widget] private CUIGuildPromotionCompletionPopup m_UICUIGuildPromotionCompletionPopup = null!;
    [Widget] private CUIGuildPromotionAlertPopup m_UICUIGuildPromotionAlertPopup = null!;

    private void InitPromotion()
    {
        // Both buttons ask the same question. Which face the popup shows depends on
        // m_bGuildRecommendRegist when the answer arrives, not on the button.
        m_btnGuildPromotion.Clicked.Add(AskForPromotion);
        m_btnGuildPromotionStandBy.Clicked.Add(AskForPromotion);
        this.Hear(Net.GuildPromotion, told =>
        {
            // An answer can arrive after the player has left the page, and a popup should not open
            // for it then.
            if (!IsVisible)
            {
                return;
            }
            // One signal carries two kinds of answer: a finished application, or the plain number
            // of waiting guilds. After an application the guild's data are asked for again,
            // because m_bGuildRecommendRegist decides which button UpdatePromotion shows.
            if (told.Applied)
            {
                m_UICUIGuildPromotionCompletionPopup.Show(Format("Text_Count_Type_01", told.Waiting));
                Net.cs_guild_detail_info_req();
            }
            else
            {
                m_UIGuildPromotionApplicationPopup.Show(told.Waiting, Mine.m_bGuildRecommendRegist);
            }
        });
        this.Hear(Net.GuildPromotionRefused, m_UICUIGuildPromotionAlertPopup.Show);
    }

    private static void AskForPromotion()
    {
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_GUILD_RECOMMEND_REGIST))
        {
            Net.cs_guild_recommend_reserve_cnt_req();
        }
        else
        {
            CMessageBox.Show(GetValue("Msg_ComingSoon_Common"));
        }
    }

    private void UpdatePromotion()
    {
        bool promoted = Mine.m_bGuildRecommendRegist;
        // The buttons take turns: one is for guilds not yet registered, the other for those that
        // are, so exactly one of them is active.
        m_btnGuildPromotion.Node.ActiveSelf = !promoted;
        m_btnGuildPromotionStandBy.Node.ActiveSelf = promoted;
        // WhyNotPromoted stops at the first need that isn't met, so its order sets which reason
        // the player reads. The level row is looked up last, after the other needs hold. A guild
        // must also have a free place: 49 of 50 members passes, 50 of 50 doesn't.
        CGameUtility.SetButtonActive(m_btnGuildPromotion, WhyNotPromoted);
    }

    /// <summary>Why the player can't have the guild promoted; null if they can.</summary>
    private static string? WhyNotPromoted =>
        Needs.That(ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_GUILD_RECOMMEND_REGIST), "Msg_ComingSoon_Common")
        ?? Needs.That(Data.IsGuildMasterSubmaster(), "Text_NotGuildAuthority")
        ?? Needs.That(Mine.m_bIsPaidUpkeepGold, "Guild_Tax_UnPaid_Alarm")
        ?? Needs.That(Mine.m_byJoinType != (byte)EGuildJoinType.NO_JOIN, "Guild_Promotion_Closed")
        ?? Needs.That(Mine.m_nCurMemberCount < CGameTable.GuildLevel.GetValue(Mine.m_nGuildLevel).Max_User_Count, "ERR_OVER_GUILD_MEMBER");
}

/// <summary>How many guilds wait for their promotion, and the two ways to pay for it.</summary>
internal sealed class CUIGuildPromotionApplicationPopup : InnerPopup
{
    [Widget] private Label m_txtGuildPromoteMsg = null!;
    [Widget] private Label m_txtGuildStandbyCnt = null!;
    [Widget] private Label m_txtGoldAmount = null!;
    [Widget] private Label m_txtDiaAmount = null!;
    [Widget] private UIButton m_btnUseGoldConfirm = null!;
    [Widget] private UIButton m_btnUseDiaConfirm = null!;
    [Widget] private UIButton m_btnConfirm = null!;

    /// <summary>
    /// The numbers go to the server through the cast in Pay: Gold is 1 and Dia is 2, so reordering
    /// the names would change what is paid.
    /// </summary>
    public enum MoneyType { Gold = 1, Dia }

    /// <summary>
    /// One popup with two faces. A registered guild sees the waiting text and a button that closes
    /// it, while another sees the two ways to pay. Labels and buttons are set before Open, so it
    /// doesn't appear with the previous face.
    /// </summary>
    public void Show(int waiting, bool promoted)
    {
        m_txtGuildStandbyCnt.Text = Format("Text_Count_Type_01", waiting);
        m_txtGuildPromoteMsg.Text = GetValue(promoted ? "Guild_Promotion_Desc_Wait" : "Guild_Promotion_Desc_Apply");
        m_btnConfirm.Node.ActiveSelf = promoted;
        m_btnUseGoldConfirm.Node.ActiveSelf = m_btnUseDiaConfirm.Node.ActiveSelf = !promoted;
        Open();
    }

    protected override void OnDraw()
    {
        CNetData.CPropertyData purse = Data.m_PropertyData;
        // ShowPrice writes the price into its label, and its result goes on to Needs, which gives
        // the reason to turn the button off. The gold price is held against the purse in
        // m_PropertyData, not against the guild's gold.
        CGameUtility.SetButtonActive(m_btnUseGoldConfirm,
            Needs.Gold(CGameUtility.ShowPrice(m_txtGoldAmount, Rules.GuildPromoteGuildCoin, purse.Gold)));
        CGameUtility.SetButtonActive(m_btnUseDiaConfirm,
            Needs.Diamonds(CGameUtility.ShowPrice(m_txtDiaAmount, Rules.GuildPromoteDia, purse.Dia)));
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnUseGoldConfirm.Clicked.Add(() => Pay(MoneyType.Gold));
        m_btnUseDiaConfirm.Clicked.Add(() => Pay(MoneyType.Dia));
        m_btnConfirm.Clicked.Add(Close);
    }

    private void Pay(MoneyType money)
    {
        // Closes without waiting for the answer. The page listens for the result and opens the
        // completion or alert popup, so this one must be out of the way.
        Net.cs_guild_recommend_regist_req((int)money);
        Close();
    }
}

/// <summary>Confirms that the guild will be promoted.</summary>
internal sealed class CUIGuildPromotionCompletionPopup : TextPopup;

/// <summary>Says why the guild isn't promoted.</summary>
internal sealed class CUIGuildPromotionAlertPopup : TextPopup;

/// <summary>
/// A popup with one text and a button that closes it. Callers go through Show, which opens it and
/// replaces the text of the last time. The subclasses add nothing but a type of their own, so that
/// each can be a separate widget.
/// </summary>
internal abstract class TextPopup : InnerPopup
{
    [Widget] private Label m_txtDesc = null!;
    [Widget] private UIButton m_btnConfirm = null!;

    public void Show(string text)
    {
        Open();
        m_txtDesc.Text = text;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnConfirm.Clicked.Add(Close);
    }
}
