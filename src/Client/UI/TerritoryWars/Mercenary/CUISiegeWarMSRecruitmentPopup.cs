/*
 * Lets the guild master edit the terms for helpers and sends them to the server. SetData starts
 * from the agreed terms or, where there are none, from the least values of the table; the buttons
 * and the number pad change the fields, and OnDraw works out the costs from them. Nothing reaches
 * the server until Confirm. Each way out runs through Close, which requests the guild list anew
 * and calls Done.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The terms on which the guild hires helpers: how many, who, and for how much. Terms that are agreed can only be raised.</summary>
internal sealed class CUISiegeWarMSRecruitmentPopup : InnerPopup
{
    [Widget] private Label m_txtTitle = null!;
    [Widget] private UIButton m_btnInitRecruitment = null!;
    [Widget] private Label m_txtMsCount = null!;
    [Widget] private UIButton m_btnAreaRecruitmentMax = null!;
    [Widget] private UIButton m_btnRecruitmentMax = null!;

    /// <summary>The kinds of helpers that are wanted, in the order of the server's numbers.</summary>
    [Widget] private List<UIToggle> m_listRecruitmentType = [];
    [Widget] private Label m_txtJoinUsPerReward = null!;
    [Widget] private UIButton m_btnJoinUsPerReward = null!;
    [Widget] private Label m_txtJoinUsTotalReward = null!;
    [Widget] private Label m_txtVictoryTotalReward = null!;
    [Widget] private UIButton m_btnAreaictoryTotalReward = null!;
    [Widget] private Label m_txtMSTotalReward = null!;
    [Widget] private UIButton m_btnEndRecruitment = null!;
    [Widget] private UIButton m_btnConfirmRecruitment = null!;

    private int _map;
    private byte m_byRecruitmentPeopleCnt;
    private int m_nJoinUsReward;
    private int m_nVictoryReward;
    /// <summary>
    /// The colour of a sum that can be paid. It is read in UIInitial, before OnDraw can paint the
    /// label in the colour for sums that are too high.
    /// </summary>
    private Color m_crOriginal;

    /// <summary>Called when this popup closes, to close the window below it, too.</summary>
    public Action Done { get; set; } = static () => { };

    private static CGameTable.CGuildWar War => CGameTable.GuildWar;
    private static CNetData.CSiegeWarMercenaryRecruitmentSetting Agreed => Data.SiegeWarMercenaryRecruitmentSetting;
    /// <summary>
    /// This and the next two are the lower limits. An agreed value replaces the table's minimum,
    /// and 0 means that nothing is agreed: with 5 agreed and a minimum of 1, the pad accepts 5 or
    /// more; with 0 agreed, 1 or more.
    /// </summary>
    private static int LeastHeads => Agreed.m_byRecruitmentCnt != 0 ? Agreed.m_byRecruitmentCnt : War.Mercenary_Recruitment_Min;
    private static int LeastPay => Agreed.m_nJoinReward >= 1 ? Agreed.m_nJoinReward : War.Money_Fixed_Pay_Value_Min;
    private static int LeastForVictory => Agreed.m_nVictoryReward >= 1 ? Agreed.m_nVictoryReward : War.Mercenary_Reward_Value_Min;

    public void SetData(int map)
    {
        _map = map;
        Open();
        m_txtTitle.Text = CGameTable.MapData.TryGet((uint)map, out var row) ? Format("Text_TitleMSRecruitment", row.Name) : "";
        m_byRecruitmentPeopleCnt = (byte)LeastHeads;
        m_nJoinUsReward = LeastPay;
        m_nVictoryReward = LeastForVictory;
        int type = (int)Agreed.m_eRecruitmentType;
        // A type for which there is no toggle falls back to the first one, so the index stays
        // inside the list.
        m_listRecruitmentType[type < m_listRecruitmentType.Count ? type : 0].SetQuietly(true);
        CGameUtility.SetButtonActive(m_btnEndRecruitment, Needs.That(Agreed.m_blRecruitment, "ERR_CANCELED_MERC"));
    }

    public override void Close()
    {
        base.Close();
        // Sent on every closing, even if nothing was changed. Done comes last, as it closes the
        // window below.
        Net.cs_siege_mercenary_recruit_list_req(_map);
        Done();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_crOriginal = m_txtMSTotalReward.Color;
        m_btnInitRecruitment.Clicked.Add(() => SetHeads(LeastHeads));
        m_btnRecruitmentMax.Clicked.Add(() => SetHeads(War.Mercenary_Recruitment_Max));
        m_btnAreaRecruitmentMax.Clicked.Add(() =>
        {
            // Chosen at the click from the present number: above the table's minimum the message
            // is about changing the number, at the minimum it is about the minimum itself.
            string tooFew = m_byRecruitmentPeopleCnt > War.Mercenary_Recruitment_Min
                ? "ERR_SIEGEWAR_MERCENARY_CHANGE_PEOPLE"
                : "ERR_SIEGEWAR_MERCENARY_MIN_PEOPLE";
            Type("Text_PersonnelSetting", m_byRecruitmentPeopleCnt, static () => LeastHeads, static () => War.Mercenary_Recruitment_Max,
                "ERR_SIEGEWAR_MERCENARY_MAX_PEOPLE", tooFew, SetHeads);
        });
        m_btnJoinUsPerReward.Clicked.Add(() =>
            TypeMoney(m_nJoinUsReward, static () => LeastPay, static () => War.Money_Fixed_Pay_Value_Max, sum => m_nJoinUsReward = sum));
        m_btnAreaictoryTotalReward.Clicked.Add(() =>
            TypeMoney(m_nVictoryReward, static () => LeastForVictory,
                static () => War.Mercenary_Reward_Value_Max, sum => m_nVictoryReward = sum));
        m_btnEndRecruitment.Clicked.Add(() =>
        {
            // Sent before Close, so that the list requested there is asked for after the end of
            // recruitment; Confirm keeps the same order.
            Net.cs_siege_mercenary_recruit_end_req(_map);
            Close();
        });
        m_btnConfirmRecruitment.Clicked.Add(Confirm);
    }

    /// <summary>
    /// The number must fit into a byte, which holds up to 255; both the buttons and the pad take
    /// their limits from LeastHeads and the table.
    /// </summary>
    private void SetHeads(int heads) => m_byRecruitmentPeopleCnt = (byte)heads;

    private void TypeMoney(int now, Func<long> least, Func<long> most, Action<int> set) =>
        Type("Text_Bank_Gold_Iocp", now, least, most, "ERR_GUILD_AUCTION_BID_MAX_MONEY", "ERR_GUILD_AUCTION_BID_MIN_MONEY", set);

    /// <summary>
    /// Opens the number pad for one value. The limits are passed as functions, so they are read
    /// when the pad calls them. If the pad can't be opened, the value stays as it was.
    /// </summary>
    private void Type(string title, int now, Func<long> least, Func<long> most, string tooMuch, string tooLittle, Action<int> set)
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is not { } pad)
        {
            return;
        }
        pad.AttachTextObject(Node, GetValue(title), least, most, null, number =>
        {
            set((int)number);
            pad.Close();
        }, tooMuch, tooLittle, blMinValueSkip: false);
        pad.SetHolder(now);
    }

    /// <summary>Shows the costs. What the guild master has paid for the present terms is counted as available.</summary>
    protected override void OnDraw()
    {
        (long joining, long all) =
            MercenaryRules.Cost(m_nJoinUsReward, m_byRecruitmentPeopleCnt, War.Money_Fixed_Pay_Value_Option, m_nVictoryReward);
        // With 300 diamonds and 500 already paid for the agreed terms, 800 are held: new terms for
        // 700 can be confirmed, terms for 900 can't.
        long held = Data.m_PropertyData.Dia + Agreed.m_nMercTotalReward;
        m_txtMsCount.Text = StringHelper.GroupSeparator(m_byRecruitmentPeopleCnt);
        m_txtJoinUsPerReward.Text = StringHelper.GroupSeparator(m_nJoinUsReward);
        m_txtVictoryTotalReward.Text = StringHelper.GroupSeparator(m_nVictoryReward);
        Sum(m_txtJoinUsTotalReward, joining);
        Sum(m_txtMSTotalReward, all);
        CGameUtility.SetButtonActive(m_btnConfirmRecruitment, Needs.Diamonds(held >= all));

        void Sum(Label label, long sum)
        {
            label.Text = StringHelper.GroupSeparator(sum);
            // Both sums are compared with the whole amount held, so the pay for joining can look
            // normal while the total is marked as too high.
            label.Color = held < sum ? Theme.Current.Color("bad") : m_crOriginal;
        }
    }

    private void Confirm()
    {
        // Builds a new object and leaves the agreed terms alone; whether the guild recruits is
        // passed on unchanged. If no toggle is on, FindIndex gives -1, which Math.Max turns into
        // 0, the first type.
        Net.cs_siege_mercenary_recruit_req(new CNetData.CSiegeWarMercenaryRecruitmentSetting
        {
            m_nMap = _map,
            m_blRecruitment = Agreed.m_blRecruitment,
            m_byRecruitmentCnt = m_byRecruitmentPeopleCnt,
            m_nJoinReward = m_nJoinUsReward,
            m_nVictoryReward = m_nVictoryReward,
            m_eRecruitmentType = (CNetData.CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType)Math.Max(0,
                m_listRecruitmentType.FindIndex(static toggle => toggle.On)),
        });
        Close();
    }
}
