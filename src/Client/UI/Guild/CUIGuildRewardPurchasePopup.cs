/*
 * Lets one present be bought for several guild members at once and paid from the guild's fund.
 * SelectItem starts a purchase: it stores the present and the number left, empties the choice and
 * asks the server for the member list. Presses on the member rows then go through Select, which
 * changes the set of chosen player IDs, and drawing derives the cost, the counters and the row
 * marks from that set. Buy checks the choice and the fund, asks for confirmation and sends the
 * request. The same eligibility check decides the order of the rows, which rows can be pressed and
 * whom "select all" takes.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Chooses the members who receive the present, one for each of them.</summary>
internal sealed class CUIGuildRewardPurchasePopup : InnerPopup
{
    /// <summary>
    /// Player IDs of the chosen members. As a set it holds each member once, so its size is also
    /// the number of presents to pay for.
    /// </summary>
    private readonly HashSet<uint> _chosen = [];

    [Widget] private CUISlotBase m_imgItem = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtItemCount = null!;
    [Widget] private Label m_txtCash = null!;
    [Widget] private Label m_txtSelectMemberCount = null!;
    [Widget] private Label m_txtCurrentGuildGold = null!;
    [Widget] private Label m_txtCost = null!;
    [Widget] private UIButton m_btnAllSelect = null!;
    [Widget] private Label m_txtAllSelect = null!;
    [Widget] private UIButton m_btnBuy = null!;
    [Widget] private CUIDictionaryView m_UIListView = null!;
    private CGameTable.SNpcStoreItem m_selectItem;
    /// <summary>
    /// Presents that can still be bought, or CUIGuildRewardGoodsSlot.NoLimit. 0 is a real value and
    /// means that none are left.
    /// </summary>
    private int m_nPurchasesCount;

    /// <summary>
    /// The price is widened to long before multiplying, because the product can exceed 32 bits: 50
    /// members at 100,000,000 cost 5,000,000,000.
    /// </summary>
    private long Cost => (long)m_selectItem.Money_Value * _chosen.Count;
    /// <summary>
    /// Worked out anew at each read, so it follows the current member data and the guild master's
    /// settings.
    /// </summary>
    private uint[] Receivers => [.. Data.m_dicGuildMember.Values.Where(MayReceive).Select(static member => member.m_nPlayerUID)];
    /// <summary>
    /// Only counts are compared, which relies on _chosen holding none but eligible members. Without
    /// the first condition, a guild with no eligible member (0 of 0) would count as fully chosen.
    /// </summary>
    private bool AllChosen => _chosen.Count > 0 && _chosen.Count == Receivers.Length;

    /// <summary>True if the member has done enough to receive presents, by the game's rules and by the guild master's settings.</summary>
    public static bool GiftConditionCheck(CGuildMember member, int week, int contents, bool fights) =>
        WhyNot(member, week, contents, fights) == null;

    /// <param name="left">How many of these presents can still be bought; -1 for no limit.</param>
    public void SelectItem(CGameTable.SNpcStoreItem goods, int left)
    {
        (m_selectItem, m_nPurchasesCount) = (goods, left);
        // The old choice belongs to another present, so it must be gone before the popup opens and
        // draws.
        _chosen.Clear();
        Open();
        Net.cs_guild_member_list_req();
        m_imgItem.SetIcon(goods.Item_Id, EEquipType.ET_None, goods.Item_Count, 0, false, false);
        m_txtItemName.Text = CGameTable.ItemData.GetValue(goods.Item_Id)?.Name ?? "";
        m_txtCash.Text = StringHelper.GroupSeparator(goods.Money_Value);
    }

    public void Select(CGuildMember member)
    {
        // Remove returns true if the member was chosen, so a second press takes the member out,
        // and the limit never stands in the way of that.
        if (!_chosen.Remove(member.m_nPlayerUID))
        {
            // NoLimit is tested first because it is -1: without that test, 0 >= -1 would refuse
            // even the first member. With 2 left, the third member is refused; with 0 left, the
            // first is.
            if (m_nPurchasesCount != CUIGuildRewardGoodsSlot.NoLimit && _chosen.Count >= m_nPurchasesCount)
            {
                CMessageBox.Show(GetValue("Text_GuildReward_BuyItemNotEnough"));
                return;
            }
            _chosen.Add(member.m_nPlayerUID);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnAllSelect.Clicked.Add(SelectAll);
        m_btnBuy.Clicked.Add(Buy);
    }

    /// <summary>
    /// Returns the text for the first condition that isn't met, or null if the member meets them
    /// all. The order of the chain therefore decides which reason is shown when several apply.
    /// </summary>
    private static string? WhyNot(CGuildMember member, int week, int contents, bool fights)
    {
        // The guild's setting can raise the game's minimum but not lower it: with a minimum of
        // 100, a setting of 50 still requires 100.
        int least = Math.Max(week, Rules.Gift_Restricted_Score);
        return Needs.That(member.m_nRecvPresentCnt < Rules.Gift_Count, "Need_PresentsLeft")
            ?? Needs.That(member.m_nContributePointThisweek >= least, "Need_WeekContribution", least)
            ?? Needs.That(member.m_lContentPointTotal >= contents, "Need_RelayPoints", contents)
            ?? Needs.That(!fights || member.m_lContributePointEnemyGuildPKThisweek != 0, "Need_Fight");
    }

    private static string? WhyNot(CGuildMember member) =>
        WhyNot(member, COption.GuildRewardThisWeekContrituion,
            COption.nGuildRewardContentsJoinUsScore, COption.GuildRewardEnemyPKNonJoinException == 1);

    private static bool MayReceive(CGuildMember member) => WhyNot(member) == null;

    protected override void OnDraw()
    {
        m_UIListView.ReleaseAllObject();
        // True sorts after false, so the descending order puts the members who may receive a
        // present at the top.
        foreach (CGuildMember member in Data.m_dicGuildMember.Values.OrderByDescending(MayReceive)
            .ThenBy(static member => member.m_byGuildUserPosition))
        {
            // The row is stored under the player ID, which UpdateGoodsInfo uses to find out
            // whether its member is chosen.
            m_UIListView.AddObject(member.m_nPlayerUID).Get<CUIGuildRewardGoodsGuildMemberSlot>()!.SetData(member, WhyNot(member));
        }
        // Has to follow the loop, since it marks the rows that were just created.
        UpdateGoodsInfo();
    }

    private void UpdateGoodsInfo()
    {
        long fund = Data.m_PropertyData.GuildFund;
        // The second number is what is left, not the full limit: with 5 allowed and 2 bought, one
        // chosen member shows as (1/3).
        m_txtItemCount.Text = m_selectItem.Goods_LimitCount > 0 ? $"({_chosen.Count}/{m_nPurchasesCount})" : "";
        m_txtSelectMemberCount.Text = StringHelper.GroupSeparator(_chosen.Count);
        m_txtCurrentGuildGold.Text = StringHelper.GroupSeparator(fund);
        m_txtCost.Text = StringHelper.GroupSeparator(Cost);
        m_txtCost.Color = Theme.Current.Color(fund < Cost ? "bad" : "text.strong");
        m_txtAllSelect.Text = GetValue(AllChosen ? "Text_UIReleaseSelectAll" : "Text_UISelectAll");
        // "Select all" works only if there are enough presents for every eligible member: with 8
        // left and 10 eligible, the button is off.
        CGameUtility.SetButtonActive(m_btnAllSelect,
            Needs.That(m_nPurchasesCount == CUIGuildRewardGoodsSlot.NoLimit || m_nPurchasesCount >= Receivers.Length, "Need_ForAll"));
        foreach ((uint uid, Node row) in m_UIListView.Dictionary)
        {
            row.Get<CUIGuildRewardGoodsGuildMemberSlot>()!.SetOnOff(_chosen.Contains(uid));
        }
    }

    private void SelectAll()
    {
        // Read before the set is emptied, because AllChosen would be false afterwards and a second
        // press could no longer release everyone.
        bool all = AllChosen;
        _chosen.Clear();
        if (Receivers.Length == 0)
        {
            CNotice.Refuse(GetValue("Text_Guild_SelectAll_Fail"));
        }
        else if (!all)
        {
            _chosen.UnionWith(Receivers);
        }
    }

    private void Buy()
    {
        // A fund that exactly equals the cost is enough. If nobody is chosen, that message wins
        // over the one about the fund.
        if (_chosen.Count == 0 || Data.m_PropertyData.GuildFund < Cost)
        {
            CNotice.Refuse(GetValue(_chosen.Count == 0 ? "Msg_Gift_Fail2" : "Text_Guild_Goldlack"));
            return;
        }
        string question = Format("Text_GuildRewardSend", _chosen.Count, m_txtItemName.Text);
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.GUILD_FUND, Cost, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_guild_present_buy_req(m_selectItem.Store_Item_ID, _chosen);
                Close();
            }
        });
    }
}

internal sealed class CUIGuildRewardGoodsGuildMemberSlot : CUIBase
{
    [Widget] private UIButton m_Touch = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private Node m_Off = null!;
    [Widget] private Picture m_ClassImg = null!;
    [Widget] private Label m_NameText = null!;
    [Widget] private Label m_txtLeft = null!;
    [Widget] private Label m_txtWeek = null!;
    [Widget] private Label m_txtContents = null!;
    private CGuildMember _member = new();

    public void SetOnOff(bool on) => m_Selected.ActiveSelf = on;

    /// <summary>
    /// A null reason means that the member may receive the present; otherwise the row is switched
    /// off.
    /// </summary>
    public void SetData(CGuildMember member, string? whyOff)
    {
        _member = member;
        int most = CGameTable.GuildData.Gift_Count;
        m_ClassImg.Sprite = CGameUtility.GetClassSprite((EPlayerClass)member.m_byJobClass);
        m_NameText.Text = (EGuildUserPosition)member.m_byGuildUserPosition switch
        {
            EGuildUserPosition.GUP_MASTER => Format("Text_Guild_PlayerGrade_Master_Color", member.m_strPlayerName),
            EGuildUserPosition.GUP_SUBMASTER => Format("Text_Guild_PlayerGrade_SubMaster_Color", member.m_strPlayerName),
            _ => member.m_strPlayerName,
        };
        // Stops at 0, so a member who has received 5 where 3 are allowed shows 0/3.
        m_txtLeft.Text = $"{Math.Max(0, most - (long)member.m_nRecvPresentCnt)}/{most}";
        m_txtWeek.Text = StringHelper.GroupSeparator(member.m_nContributePointThisweek);
        m_txtContents.Text = StringHelper.GroupSeparator(member.m_lContentPointTotal);
        CGameUtility.SetButtonActive(m_Touch, whyOff);
        m_Off.ActiveSelf = whyOff != null;
    }

    /// <summary>
    /// Added once, yet it passes the member of the latest SetData. The row must sit below the
    /// purchase popup, or the lookup yields nothing to call.
    /// </summary>
    protected override void OnCreate() => m_Touch.Clicked.Add(() => Node.GetAbove<CUIGuildRewardPurchasePopup>()!.Select(_member));
}
