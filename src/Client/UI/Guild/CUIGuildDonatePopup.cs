/*
 * Offers three sizes of guild donation, sends the chosen one to the server and floats a line of
 * thanks for small ones. The popup's position in the list of donations is the grade: it picks the
 * price from GuildPrices.Gifts, is handed to Ask and goes to the server as it stands. Ask tests
 * the daily limit and the purse before a request leaves. The thanks don't come from the popup:
 * CUIGuildDonateFX listens to CNetHandler's GuildDonated, counts donations of grade 0 and releases
 * them line by line as frames pass.
 */
using static Tiv.CLocalization;
using static Tiv.CMessageBox;

namespace Tiv;

/// <summary>Three donations to the guild, from small to large, and what the guild and the player get for each.</summary>
internal sealed class CUIGuildDonatePopup : InnerPopup
{
    [Widget] private Label m_txtDonateCount = null!;
    [Widget] private List<SDonateInfo> m_listDonateInfo = [];

    /// <summary>
    /// The stored count belongs to the day stored with it, so an older count reads as 0 without
    /// having to be reset. With 3 donations on day 41, this gives 3 on day 41 and 0 on day 42.
    /// </summary>
    public static int GivenToday => Mine.m_nDonationLastDay == Mine.m_nToday ? Mine.m_nDonationCnt : 0;

    public override void Open()
    {
        base.Open();
        GuildGift[] gifts = GuildPrices.Gifts(Rules);
        // Widgets and gifts are matched by index, so the gift list must hold at least as many
        // entries as there are widgets, in the same order.
        for (int grade = 0; grade < m_listDonateInfo.Count; grade++)
        {
            m_listDonateInfo[grade].Show(gifts[grade]);
        }
    }

    public override void Close()
    {
        base.Close();
        // Asks for the guild's details again on closing, so that the page behind can show what the
        // donations changed.
        Net.cs_guild_detail_info_req();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int grade = 0; grade < m_listDonateInfo.Count; grade++)
        {
            // A for loop has one variable for all its rounds. Without this copy each button would
            // call Ask with the final value, 3 for three widgets, instead of its own grade.
            int given = grade;
            m_listDonateInfo[grade].Clicked.Add(() => Ask(given));
        }
    }

    /// <summary>
    /// Shows what is left of the daily limit: 5 allowed and 2 given leaves 3. Math.Max keeps the
    /// label at 0 if more was given than the rules now allow.
    /// </summary>
    protected override void OnDraw() =>
        m_txtDonateCount.Text = Format("Text_DonateCount", Math.Max(0, Rules.Max_Donate_Count - GivenToday));

    /// <summary>Makes a donation. The smallest one needs no confirmation.</summary>
    private static void Ask(int grade)
    {
        // The tests run from the limit to the purse, and the first that fails decides the message.
        // A player who has used up the limit is told so even when short of money as well. Missing
        // gold opens an offer from the store, while missing diamonds gives just a message.
        GuildGift gift = GuildPrices.Gifts(Rules)[grade];
        if (GivenToday >= Rules.Max_Donate_Count)
        {
            Show(GetValue("msg_CantGuildDonateMaxCount"));
        }
        else if (gift.Currency == EPropertType.DIA && Data.m_PropertyData.Dia < gift.Price)
        {
            Show(GetValue("Text_Storage_Expasion_NotEnoughDia"));
        }
        else if (gift.Currency == EPropertType.GOLD && Data.m_PropertyData.Gold < gift.Price)
        {
            CUIStoreWindow.Offer(GetValue("msg_no_gold"), EStoreCategory.Package, GetValue("Text_DonateNormal"));
        }
        else if (grade == 0)
        {
            Net.cs_guild_donation_req(grade);
        }
        else
        {
            // The larger grades go through a question, and the request leaves from its callback,
            // after Ok. Any other answer sends nothing.
            string price = StringHelper.GroupSeparator(gift.Price);
            string question = Format("Text_DonateAskConfirm", Propert.Name(gift.Currency).ToLowerInvariant(), price);
            ShowTwoButton(question, GetValue("OkButton"), GetValue("CancelButton"), answer =>
            {
                if (answer == EButtonResult.Ok)
                {
                    Net.cs_guild_donation_req(grade);
                }
            }, GetValue(grade == 1 ? "Text_DonateAdvanced" : "Text_DonateMaxinum"));
        }
    }
}

/// <summary>One of the donations.</summary>
internal sealed class SDonateInfo : CUIBase
{
    [Widget] private Picture m_imgRequireDonation = null!;
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Label m_txtContribution = null!;
    [Widget] private Label m_txtCoins = null!;
    [Widget] private Label m_txtExp = null!;
    [Widget] private Label m_txtFund = null!;
    [Widget] private CUISlotBase m_Item = null!;
    [Widget] private Label m_textRewardItemName = null!;
    [Widget] private UIButton m_btnDonation = null!;
    [Widget] private Node m_goEvnetMark = null!;

    public Signal Clicked => m_btnDonation.Clicked;

    public void Show(GuildGift gift)
    {
        m_goEvnetMark.ActiveSelf = CGameTable.GuildData.Donate_Event_Mark != 0;
        m_imgRequireDonation.Sprite = Propert.ItemIcon(gift.Currency);
        m_txtPrice.Text = StringHelper.GroupSeparator(gift.Price);
        m_txtContribution.Text = StringHelper.GroupSeparator(gift.Contribution);
        m_txtCoins.Text = StringHelper.GroupSeparator(gift.Coins);
        m_txtExp.Text = StringHelper.GroupSeparator(gift.Exp);
        m_txtFund.Text = StringHelper.GroupSeparator(gift.Fund);
        m_Item.ACTIVE = gift.Item != 0;
        // Cleared first, because the widget is filled again at each opening and would otherwise
        // keep the previous item's name when this gift has none.
        m_textRewardItemName.Text = "";
        if (CGameTable.ItemData.GetValue((uint)gift.Item) is { } item)
        {
            m_Item.SetIcon(item.Index, EEquipType.ET_None, gift.ItemCount, 0, false, false);
            m_textRewardItemName.Text = item.Name;
        }
    }
}

/// <summary>Words of thanks that float over the window, a line for each small donation.</summary>
internal sealed class CUIGuildDonateFX : CUIBase
{
    private const float m_fPrintIntervalTime = 0.3f;
    private const float ShownTime = 1;

    [Widget] private CUIListView m_tfDonateContent = null!;
    /// <summary>
    /// Donations of grade 0 that the server has reported but that have no line yet. The handler
    /// adds to it and OnFrame takes from it.
    /// </summary>
    private int _waiting;
    /// <summary>
    /// The earliest Clock time at which the next line may appear.
    /// </summary>
    private double _next;

    protected override void OnCreate() => this.Hear(CNetHandler.s_Instance.GuildDonated, given =>
    {
        if (given.Grade == 0)
        {
            _waiting++;
        }
        else
        {
            Show(GetValue("msg_CompleteGuildDonate"));
        }
    });

    protected override void OnFrame()
    {
        // At most one line appears per frame, and lines keep m_fPrintIntervalTime apart. Three
        // donations reported together at time 10 appear at about 10, 10.3 and 10.6, instead of on
        // top of each other.
        if (_waiting == 0 || Clock.Now < _next)
        {
            return;
        }
        _waiting--;
        _next = Clock.Now + m_fPrintIntervalTime;
        CUIGuildDonateFXObject line = m_tfDonateContent.AddObject<CUIGuildDonateFXObject>();
        line.Show(GuildPrices.Gifts(CGameTable.GuildData)[0]);
        // Each callback holds its own line, so lines that overlap in time are released one by one,
        // in the order they came.
        CallAfter(ShownTime, () => m_tfDonateContent.ReleaseObject(line.Node));
    }
}

internal sealed class CUIGuildDonateFXObject : CUIBase
{
    [Widget] private Label m_ContributeText = null!;
    [Widget] private Label m_GuildCoinText = null!;

    public void Show(GuildGift gift) => (m_ContributeText.Text, m_GuildCoinText.Text) = ($"+{gift.Contribution}", $"+{gift.Coins}");
}
