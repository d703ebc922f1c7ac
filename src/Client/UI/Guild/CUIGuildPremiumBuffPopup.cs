/*
 * Shows the guild's lamps and sells time on them. Opening the main popup fills its slots from the
 * guild rules, with the place in the list as the lamp's grade, and each slot's OnDraw then shows
 * the buyers and the time left from the guild data. The buy button passes name, grade and duration
 * through Ask to the payment popup, which checks the player's means and sends the request. A
 * duration travels through all of this as an EPreminumBuffTimeType, whose number is also its index
 * in GuildPrices.LampTimes.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The three lamps of the guild, each of which gives its members a buff: who lit them, who comes next, and how long they burn.</summary>
internal sealed class CUIGuildPremiumBuffPopup : InnerPopup
{
    /// <summary>
    /// The position in this list is the grade. GuildPrices.Lamps must return at least as many
    /// entries as there are slots, or Open fails on the index.
    /// </summary>
    [Widget] private List<CUIGuildPremiumBuffSlot> m_listView = [];
    [Widget] private CUIGuildPreminumBuffBuyPopup m_cAskUseBuffPopup = null!;

    public override void Open()
    {
        base.Open();
        (uint Buff, int Level)[] lamps = GuildPrices.Lamps(Rules);
        for (int grade = 0; grade < m_listView.Count; grade++)
        {
            m_listView[grade].SetSlotData(CGameTable.BuffData.GetValue(lamps[grade].Buff), grade, lamps[grade].Level);
        }
    }

    /// <summary>
    /// The payment popup gets the first chance. If it reports true, the right side is not evaluated
    /// and this popup stays open.
    /// </summary>
    public override bool Escape() => m_cAskUseBuffPopup.Escape() || base.Escape();

    public override void Close()
    {
        // The payment popup lies inside this one, so it is dismissed first and does not remain
        // open behind a closed parent.
        m_cAskUseBuffPopup.Escape();
        base.Close();
    }

    public void Ask(string name, int grade, EPreminumBuffTimeType time) => m_cAskUseBuffPopup.Show(name, grade, time);
}

/// <summary>One of the lamps.</summary>
internal sealed class CUIGuildPremiumBuffSlot : CUIBase
{
    /// <summary>The durations in the order of <see cref="EPreminumBuffTimeType"/>.</summary>
    [Widget] private List<UIToggle> m_Times = [];
    [Widget] private UIButton m_btnBuyPremiumBuff = null!;
    [Widget] private Label m_txtBuyButton = null!;
    [Widget] private Label m_txtUseBuffUser_First = null!;
    [Widget] private Label m_txtUseBuffUser_Second = null!;
    [Widget] private Label m_txtUseBuffUser_Third = null!;
    [Widget] private Node m_objBuffRemainTimeInfo = null!;
    [Widget] private Label m_txtRemainTime = null!;
    [Widget] private Node m_objLockInfo = null!;
    [Widget] private Label m_txtRequireGuildLevel = null!;
    [Widget] private Label m_txtBuffName = null!;
    [Widget] private Label m_txtBuffEffect = null!;
    [Widget] private Node m_imgBuffOn = null!;
    [Widget] private Node m_goEvent = null!;
    [Widget] private Label m_txtEvent = null!;
    private CGameTable.SBuffData m_buffData;
    /// <summary>
    /// The key of this lamp in PremiumBuff, and the grade that is sent when time is bought.
    /// </summary>
    private int _grade;

    private static CGameTable.CGuildData Rules => CGameTable.GuildData;
    /// <summary>
    /// Null if the guild data has no entry for this grade.
    /// </summary>
    private CNetData.CPremiumBuffData? Lamp => CNetData.s_Instance.m_GuildMyData.PremiumBuff.GetValueOrDefault(_grade);
    /// <summary>
    /// The end time less the server time: an end at 5000 with the clock at 4400 leaves 600. Without
    /// an entry the end counts as 0, so the result is negative and the lamp is dark.
    /// </summary>
    private long Left => (Lamp?.m_tPremiumBuffEndTime ?? 0) - GameTimer.GetServerTime();

    public void SetSlotData(CGameTable.SBuffData buff, int grade, int level)
    {
        (m_buffData, _grade) = (buff, grade);
        m_txtBuffName.Text = buff.Name;
        m_txtBuffEffect.Text = CGameUtility.EffectListtoString([.. buff.Effect_Id], "\n");
        bool locked = CNetData.s_Instance.GetGuildLevel() < level;
        m_objLockInfo.ActiveSelf = locked;
        m_txtRequireGuildLevel.Text = Format("Text_GuildPreminumPopupRequire", level);
        CGameUtility.SetButtonActive(m_btnBuyPremiumBuff, Needs.That(!locked, "ERR_GUILD_INVALID_LEVEL"));
        m_goEvent.ActiveSelf = Rules.Guild_Premium_Event_Mark != 0;
        // The mark decides how the number is read: with mark 2, a value of 30 gives "30%", and
        // with mark 3, a value of 500 is divided by 100 and shown as the amount 5. Mark 0 also
        // gets a text here, but its node is hidden.
        m_txtEvent.Text = Rules.Guild_Premium_Event_Mark switch
        {
            2 => $"{Rules.Guild_Premium_Event_Data}% {GetValue("Text_Discount")}",
            3 => $"{Format("Text_AsMoney", Rules.Guild_Premium_Event_Data / 100)} {GetValue("Text_Benefit")}",
            _ => GetValue("Text_Event"),
        };
        LampPrice[] times = GuildPrices.LampTimes(Rules);
        // LampTimes must cover each toggle, since both lists are read with the same index.
        for (int time = 0; time < m_Times.Count; time++)
        {
            // Seconds become whole hours, so 86400 shows as 24.
            m_Times[time].Node.GetBelow<Label>()!.Text =
                $"{StringHelper.GroupSeparator(times[time].Diamonds)} [{times[time].Seconds / 3600}{GetValue("sys_time")}]";
            // Filling the slot puts the choice back on the first duration and drops what the
            // player had picked.
            m_Times[time].SetQuietly(time == 0);
        }
        // Moves the nodes on screen and leaves m_Times in the order of the enum, which the buy
        // button relies on. Durations of 24, 8 and 72 hours get the places 1, 0 and 2, yet the
        // 8-hour toggle keeps index 1.
        foreach ((int place, (UIToggle choice, _)) in m_Times.Zip(times).OrderBy(static pair => pair.Second.Seconds).Index())
        {
            choice.Node.Index = place; // the shortest duration comes first
        }
    }

    protected override void OnDraw()
    {
        bool lit = Left > 0;
        // A positive Left implies that Lamp exists. For a dark lamp a blank record stands in, so
        // the names of a run that has ended are no longer shown.
        CNetData.CPremiumBuffData lamp = lit ? Lamp! : new CNetData.CPremiumBuffData();
        m_txtUseBuffUser_First.Text = Buyer(lamp.m_ch1stPlayerName, lamp.m_nPlayer1_buff_hour, 0);
        m_txtUseBuffUser_Second.Text = Buyer(lamp.m_ch2stPlayerName, lamp.m_nPlayer2_buff_hour, 1);
        m_txtUseBuffUser_Third.Text = Buyer(lamp.m_ch3stPlayerName, lamp.m_nPlayer3_buff_hour, 2);
        // With a first buyer present, a further purchase has to queue, so the button speaks of a
        // reservation.
        m_txtBuyButton.Text = GetValue(lamp.m_n1stPlayerUID == 0 ? "Text_GulidPreminumBuffBuy" : "Text_GulidPreminumBuffBuyReservation");
        (m_objBuffRemainTimeInfo.ActiveSelf, m_imgBuffOn.ActiveSelf) = (lit, lit);
        m_txtBuffEffect.Color = Theme.Current.Color(lit ? "good" : "text.soft");
        m_txtRemainTime.Text = lit ? StringHelper.GuildBuffTimeFormat(Left) : "";

        // Place 0 is the buyer whose time is running and gets no prefix; 1 and 2 are put into the
        // reservation text as the position in the queue. An empty name leaves the line blank.
        static string Buyer(string name, int time, int place)
        {
            if (name.Length == 0)
            {
                return "";
            }
            string waits = place == 0 ? "" : Format("Text_GuildPreminumBuffReservation", place) + " ";
            return $"{waits}{name} [{Hours(time)}{GetValue("sys_time")}]";
        }
    }

    protected override void OnCreate() => m_btnBuyPremiumBuff.Clicked.Add(() =>
    {
        // Refuses when the lamp burns and all three places are taken. Once the time is up, names
        // still in the record no longer block a purchase.
        if (Left > 0 && Lamp is { m_n1stPlayerUID: not 0, m_n2stPlayerUID: not 0, m_n3stPlayerUID: not 0 })
        {
            CMessageBox.Show(GetValue("GuildPreminumBuffMax_msg"));
        }
        else
        {
            // FindIndex gives -1 if no toggle is on, and Math.Max turns that into 0, the first
            // duration.
            Node.GetAbove<CUIGuildPremiumBuffPopup>()!.Ask(m_buffData.Name, _grade,
                (EPreminumBuffTimeType)Math.Max(0, m_Times.FindIndex(static time => time.On)));
        }
    });

    /// <summary>
    /// The argument is an index into LampTimes, although the fields it comes from are named after
    /// hours. If entry 1 lasts 28800 seconds, then 1 gives 8. An index outside the list gives 0.
    /// </summary>
    private static int Hours(int time) => GuildPrices.LampTimes(Rules).ElementAtOrDefault(time) is { } price ? price.Seconds / 3600 : 0;
}

/// <summary>Pays for a lamp with diamonds or with an item.</summary>
internal sealed class CUIGuildPreminumBuffBuyPopup : InnerPopup
{
    /// <summary>
    /// This and WithThing are sent as the payment argument of the request, so their numbers must
    /// agree with what the server expects.
    /// </summary>
    private const int WithDiamonds = 0;
    private const int WithThing = 1;

    [Widget] private UIButton m_btnAskCashUse = null!;
    [Widget] private Label m_txtCash = null!;
    [Widget] private UIButton m_btnAskItemUse = null!;
    [Widget] private Label m_txtAskItem = null!;
    [Widget] private Picture m_imgRequireItem = null!;
    private int m_eBuffGrade;
    private EPreminumBuffTimeType m_TimeType;

    /// <summary>
    /// Reads the price for the current m_TimeType on each use, so Show must store the duration
    /// before anything asks for the cost.
    /// </summary>
    private LampPrice Cost => GuildPrices.LampTimes(Rules)[(int)m_TimeType];

    public void Show(string name, int grade, EPreminumBuffTimeType time)
    {
        (m_eBuffGrade, m_TimeType) = (grade, time);
        Open();
        m_txtAskItem.Text = Format("Text_AskGuildPreminumBuff", name);
        m_txtCash.Text = StringHelper.GroupSeparator(Cost.Diamonds);
        CGameTable.SItemData? thing = CGameTable.ItemData.GetValue(Cost.Thing);
        // Without a matching row in the item table, diamonds are the one way to pay.
        m_btnAskItemUse.Node.ActiveSelf = thing != null;
        m_imgRequireItem.Sprite = thing == null ? null : CSpriteAtlas.GetItemSprite(thing.m_Icon_Img);
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // The comparison sits inside the handler, so it uses the diamonds owned at the click and
        // not those owned when the popup opened.
        m_btnAskCashUse.Clicked.Add(() =>
            Buy(WithDiamonds, Data.m_PropertyData.Dia >= Cost.Diamonds, "Text_Storage_Expasion_NotEnoughDia"));
        // One piece of the item pays for any duration, so a count above 0 is enough.
        m_btnAskItemUse.Clicked.Add(() => Buy(WithThing, Data.GetItemTotleCount(Cost.Thing) > 0, "Text_Storage_NotEnoughItem"));
    }

    /// <summary>
    /// Closes the popup whether or not the player could pay. After a refusal, the purchase has to
    /// be started again from the slot.
    /// </summary>
    private void Buy(int payment, bool has, string otherwise)
    {
        if (has)
        {
            Net.cs_guild_premiumbuff_buy_req(m_eBuffGrade, payment, m_TimeType);
        }
        else
        {
            CMessageBox.Show(GetValue(otherwise));
        }
        Close();
    }
}
