/*
 * Shows one record of a fight and sends the player's response to it. SetInfo stores the record and
 * fills what stays fixed, while OnDraw works out from m_data which buttons are possible and what
 * they cost. The paid responses go through Ask, which shows a refusal or asks for the price, and
 * send their request only on Ok. Nothing is marked as done at that point: OnUsed and the guild
 * handler update m_data when the server's news arrives, and the next draw shows it.
 */
using System.Globalization;
using static Tiv.CLocalization;
using static Tiv.CUIBattleRecordWindow;

namespace Tiv;

/// <summary>The details of a fight and the ways to respond: a taunt if the player has won; revenge, a bounty or a call to the guild if they have lost.</summary>
internal sealed class CUIBattleRecordDetailInfoPopup : InnerPopup
{
    private const float REVENGE_MOVE_BUTTON_COOLTIME = 3;
    /// <summary>
    /// Gold the player must own for Provoke to go on: 9,999 is refused, 10,000 passes. The price
    /// itself comes from Prices.
    /// </summary>
    private const int LeastGoldForTaunts = 10_000;
    /// <summary>
    /// Values of nMovePKMap. At 0 neither has happened; both of these count as avenged, so going
    /// there and asking the guild exclude each other.
    /// </summary>
    private const int WentThere = 1, AskedGuild = 2;

    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtDateOfOccurrence = null!;
    [Widget] private Label m_txtLocationName = null!;
    [Widget] private Label m_txtNameTitle = null!;
    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtPlayerName = null!;
    [Widget] private UIButton m_btnRegisterBoundryPlayer = null!;
    [Widget] private Picture m_imgGuildMark = null!;
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private UIButton m_btnRegisterEnemyGuild = null!;
    [Widget] private Node m_goLosses = null!;
    [Widget] private Label m_txtDecliningExperience = null!;
    [Widget] private Label m_txtLostThings = null!;
    [Widget] private CUIListView m_trDropItems = null!;
    [Widget] private Label m_txtRemainTime = null!;

    [Widget] private Node m_goWinPanel = null!;
    [Widget] private DropdownField m_Provocation = null!;
    [Widget] private Label m_txtCostOfProvocation = null!;
    [Widget] private UIButton m_btnProvocation = null!;

    [Widget] private Node m_goLosePanel = null!;
    [Widget] private Label m_txtCostMovingExpenses = null!;
    [Widget] private UIButton m_btnRevenge = null!;
    [Widget] private Label m_txtPhenomenonCount = null!;
    [Widget] private UIButton m_btnAreaPhenomenon = null!;
    [Widget] private Label m_txtCostPhenomenon = null!;
    [Widget] private UIButton m_btnPhenomenon = null!;
    [Widget] private Label m_txtGuildRevengeCount = null!;
    [Widget] private Label m_txtGuildRevengeCost = null!;
    [Widget] private UIButton m_btnGuildRevengeReq = null!;

    /// <summary>
    /// Begins as an empty record so that OnDraw and the handlers have something to read before
    /// SetInfo is called.
    /// </summary>
    private CNetData.CBattleRecordDetailInfo m_data = new();
    /// <summary>
    /// The bounty on offer. SetInfo sets it to the least amount, EnterBounty changes it and
    /// SetBounty sends it.
    /// </summary>
    private int m_nWantedDia;
    private Color m_crDefaultCostText;
    /// <summary>
    /// Begins once a revenge request is sent. While it runs, OnDraw keeps the button from being
    /// used again.
    /// </summary>
    private readonly Pause _revenge = new(REVENGE_MOVE_BUTTON_COOLTIME);

    private static CGameTable.CWanted Prices => CGameTable.WantedData;
    private static long Diamonds => Data.m_PropertyData.Dia;

    private bool IsKnown => m_data.eShowPlayerInfo == CNetData.E_ShowPlayerInfo.e_Show;
    /// <summary>
    /// With an expiry of 1000, the record is still open at 999 and out of time at 1000.
    /// </summary>
    private bool IsTimeOut => m_data.tExpireTime - GameTimer.GetServerTime() < 1;

    private bool IsAvenged => m_data.nMovePKMap is WentThere or AskedGuild;
    /// <summary>
    /// Depends on how many requests were made today, so it is read afresh for each draw and each
    /// question; a successful request can change it.
    /// </summary>
    private int GuildPrice => Prices.GetCurrentGuildWantedPay(m_data.nTodayRegisteredRequestCnt);

    public void SetInfo(CNetData.CBattleRecordDetailInfo record)
    {
        m_data = record;
        // Goes back to the least amount, so that a sum typed for the last record isn't carried
        // over to this one.
        m_nWantedDia = Prices.PrizeMoneyMin;
        bool won = record.byType == (byte)E_PkState.e_Kill;
        m_txtTitle.Text = GetValue(won ? "Text_ADeathRecordWin" : "Text_ADeathRecord");
        m_txtNameTitle.Text = GetValue(won ? "Text_NameDeath" : "Text_NameAttack");
        m_txtDateOfOccurrence.Text = CUIBattleRecordSlot.Date(record.lTime);
        m_txtLocationName.Text = CGameTable.MapData.GetValue((uint)record.nZoneIndex).Name ?? "";
        m_imgClass.Sprite = CGameUtility.GetClassSprite((EPlayerClass)record.nClass);
        CUIBattleRecordSlot.ShowOther(record.eShowPlayerInfo, record.strName, record.nGuildMark,
            record.strGuildName, m_txtPlayerName, m_imgGuildMark, m_txtGuildName);
        // A loss of 1.5 shows as "-1.5%", with the decimal sign of the player's culture. Zero is
        // handled apart so that it gets no minus sign.
        m_txtDecliningExperience.Text = record.fDecPercent == 0
            ? "0"
            : string.Create(CultureInfo.CurrentCulture, $"-{record.fDecPercent}%");
        m_txtLostThings.Node.ActiveSelf = record.listItemData.Count > 0;
        // Clears the items of the record shown before. At most 8 of the new ones are listed, so of
        // 10 lost items 2 don't appear.
        m_trDropItems.ReleaseAllObject();
        record.listItemData.Take(8).ToList().ForEach(item => m_trDropItems.AddObject<CUIItemSlot>().SetItem(item));
        m_Provocation.Show(0);
        m_goWinPanel.ActiveSelf = won;
        m_goLosePanel.ActiveSelf = m_goLosses.ActiveSelf = !won;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // Has to be read before the first draw, because ShowPrice may turn this label red. The
        // same colour then serves for all the prices.
        m_crDefaultCostText = m_txtCostPhenomenon.Color;
        // Provoke sends the position of the choice, so the entries must keep the order of
        // CNetHandler.Provocations.
        m_Provocation.Fill(CNetHandler.Provocations.Select(GetValue));
        m_btnProvocation.Clicked.Add(Provoke);
        m_btnRevenge.Clicked.Add(Revenge);
        m_btnAreaPhenomenon.Clicked.Add(EnterBounty);
        m_btnPhenomenon.Clicked.Add(SetBounty);
        m_btnGuildRevengeReq.Clicked.Add(AskGuild);
        m_btnRegisterEnemyGuild.Clicked.Add(NameEnemy);
        m_btnRegisterBoundryPlayer.Clicked.Add(Watch);
        this.Hear(Net.BattleRecordUsed, used => OnUsed(used.Act, used.LogKey));
        // Asks for the record again, since a response may have been confirmed while news was
        // missed.
        this.HearMissedNews(() => Net.cs_player_pk_log_detail_req(m_data.nPlayerUID, m_data.lPKLogKey));
        this.Hear(Net.GuildRevengeAsked, () =>
        {
            // Marks the record as avenged, which rules out both kinds of revenge. The count below
            // moves the daily limit and the guild price.
            m_data.nMovePKMap = AskedGuild;
            m_data.nTodayRegisteredRequestCnt = (byte)(m_data.nTodayRegisteredRequestCnt + 1);
        });
    }

    /// <summary>Shows which responses are possible, and what they cost.</summary>
    protected override void OnDraw()
    {
        bool won = m_data.byType == (byte)E_PkState.e_Kill;
        // An unknown opponent leaves nothing to respond to, so the record counts as answered. A
        // win needs one taunt; a loss needs both a revenge and a bounty, so with nMovePKMap 1 and
        // nWanted 0 the time limit is still shown.
        bool answered = !IsKnown || (won ? m_data.nProvoke > 0 : IsAvenged && m_data.nWanted > 0);
        m_txtRemainTime.Text = m_data.nDeadWantedGrade > 0 ? GetValue("Text_FelledForBounty")
            : answered ? GetValue("Text_CompleteCombatResponse")
            : IsTimeOut ? GetValue("Text_TimeOut")
            : Format("Text_AnswerUntil", CUIBattleRecordSlot.Date(m_data.tExpireTime));
        // Each of these is null if there is no objection, otherwise the reason. They build on each
        // other: known asks for the name, late adds the time limit, and fights adds that no bounty
        // has felled the opponent. With ?? the first reason found is the one given.
        string? known = Needs.That(IsKnown, "Need_Name");
        string? late = known ?? Needs.That(!IsTimeOut, "Text_BattleRecordTimeOut");
        string? fights = late ?? Needs.That(m_data.nDeadWantedGrade < 1, "Text_FelledForBounty");
        CGameUtility.SetButtonActive(m_btnProvocation, late ?? Needs.That(m_data.nProvoke < 1, "Text_CantSendProvokeMsgAlreadySend"));
        CGameUtility.SetButtonActive(m_btnRevenge,
            fights ?? Needs.That(!IsAvenged, "Text_CantRevengeAlready") ?? Needs.Ready(!_revenge.Runs));
        CGameUtility.SetButtonActive(m_btnPhenomenon, fights ?? Needs.That(m_data.nWanted < 1, "Text_CantPhenomenonAlready"));
        CGameUtility.SetButtonActive(m_btnAreaPhenomenon, fights ?? Needs.That(m_data.nWanted < 1, "Text_CantPhenomenonAlready"));
        // The order decides which reason the player reads: guild, earlier revenge, daily limit,
        // and only then diamonds. With 3 requests of 3 the limit is reached.
        CGameUtility.SetButtonActive(m_btnGuildRevengeReq,
            fights
                ?? Needs.Guild()
                ?? Needs.That(m_data.nMovePKMap == 0, "Text_CantRevengeAlready")
                ?? Needs.That(m_data.nTodayRegisteredRequestCnt < m_data.nTodayRegisteredRequestMaxCnt,
                    "ERR_OVER_COUNT_OF_REVENGE_REQ_TODAY")
                ?? Needs.Diamonds(Diamonds >= GuildPrice));
        // Builds on known rather than late, so an enemy guild can still be named after the time
        // for responses has run out. The same goes for the watch list below.
        CGameUtility.SetButtonActive(m_btnRegisterEnemyGuild,
            known
                ?? Needs.That(m_data.nGuildUID != 0, "Need_TheirGuild")
                ?? Needs.Rank(Rules.Hostile_SignUp)
                ?? Needs.That(!Mine.FindEnemyGuild(m_data.nGuildUID), "ERR_GUILD_ALREADY_ENEMY"));
        CGameUtility.SetButtonActive(m_btnRegisterBoundryPlayer,
            known ?? Needs.That(!Data.m_FriendData.IsAlreadyAlertFriend(m_data.strName), "Text_CantRegisterAlertAlreadyAlert"));
        ShowPrice(m_txtCostOfProvocation, Prices.Battle_Mockery_Message_Gold, Data.m_PropertyData.Gold);
        ShowPrice(m_txtCostMovingExpenses, Prices.Battle_Teleport_cash, Diamonds);
        ShowPrice(m_txtCostPhenomenon, m_nWantedDia, Diamonds);
        ShowPrice(m_txtGuildRevengeCost, GuildPrice, Diamonds);
        m_txtPhenomenonCount.Text = Of(m_data.byWantdReqTodayCount, m_data.byWantedReqMaxCnt);
        m_txtGuildRevengeCount.Text = Of(m_data.nTodayRegisteredRequestCnt, m_data.nTodayRegisteredRequestMaxCnt);
    }

    private void ShowPrice(Label label, int price, long owned)
    {
        label.Text = StringHelper.GroupSeparator(price);
        // Owning exactly the price is enough and keeps the usual colour.
        label.Color = owned < price ? new Color(1, 0, 0) : m_crDefaultCostText;
    }

    private static string Of(int count, int most) => string.Create(CultureInfo.CurrentCulture, $"{count}/{most}");

    private void OnUsed(CNetHandler.EBattleRecordAct act, long key)
    {
        // The answer may arrive after the popup was closed or given another record, so the counts
        // may only change if the key still matches.
        bool shown = IsVisible && key == m_data.lPKLogKey;
        switch (act)
        {
            // The notice appears for whichever record was meant, but the count rises only for the
            // one shown. The two cases below do nothing at all for another record.
            case CNetHandler.EBattleRecordAct.Provoke:
                CNotice.Log(GetValue("Text_SuccessProvoke"));
                m_data.nProvoke += shown ? 1 : 0;
                break;
            case CNetHandler.EBattleRecordAct.Revenge when shown:
                CNotice.Log(GetValue("Text_SuccessBattleRevenge"));
                CUIManager.s_Instance.CloseWindow(UI_UID.BattleWindow);
                return;
            case CNetHandler.EBattleRecordAct.Wanted when shown:
                // Raises both the record's own count, which turns off the bounty buttons, and
                // today's count, which is only displayed.
                m_data.nWanted++;
                m_data.byWantdReqTodayCount++;
                CNotice.Log(GetValue("Text_SuccessBattleWant"));
                break;
        }
    }

    private void Provoke()
    {
        // The first reason that applies is the one told. An empty text means that nothing stands
        // in the way and lets Ask go on to the price.
        string refusal = Data.m_PropertyData.Gold < LeastGoldForTaunts ? "Text_CantSendProvokeMsg"
            : m_data.nProvoke > 0 ? "Text_CantSendProvokeMsgAlreadySend"
            : IsTimeOut ? "Text_BattleRecordTimeOut"
            : "";
        // Chosen counts from 0 and the request from 1, so the first taunt is sent as 1.
        Ask(refusal, Format("Text_AskBattleProvoke", m_txtPlayerName.Text), EPropertType.GOLD, Prices.Battle_Mockery_Message_Gold,
            () => Net.cs_player_pk_provoke_by_log_req(m_data.nPlayerUID, m_data.lPKLogKey, m_Provocation.Chosen + 1));
    }

    private void Revenge()
    {
        // In prison and in league maps the map's own reason comes before those of the record.
        string refusal = CMapManager.On(EMapType.MT_PRISON) || CMapManager.Rules.IsLeague ? CMapManager.Rules.WhyNot
            : IsAvenged ? "Text_CantRevengeAlready"
            : IsTimeOut ? "Text_BattleRecordTimeOut"
            : Diamonds < Prices.Battle_Teleport_cash ? "Text_CantBattleContentsNotEnoughDia"
            : "";
        // The character rests and the pause begins only after Ok, so a cancelled question leaves
        // the button usable.
        Ask(refusal, Leaving.Tell(GetValue("Text_AskBattleRevenge"), to: 0), EPropertType.DIA, Prices.Battle_Teleport_cash, () =>
        {
            CActorMyPlayer.s_Instance.Rest();
            Net.cs_player_pk_movemap_req(m_data.nPlayerUID, m_data.lPKLogKey);
            _revenge.Begin();
        });
    }

    private void SetBounty()
    {
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_WANTED, showMsg: true))
        {
            // The overall limit is tested before the plain "already" case: if TotalWanted is 3, a
            // count of 3 gives the first reason and a count of 1 the third.
            string refusal = m_data.nWanted >= Prices.TotalWanted ? "Text_CantWantedRegisterMax"
                : Data.m_myPkWantedData.nMyTodayCnt >= Prices.DayAddMax ? "Text_CantWantedDayMax"
                : m_data.nWanted > 0 ? "Text_CantPhenomenonAlready"
                : IsTimeOut ? "Text_BattleRecordTimeOut"
                : Diamonds < m_nWantedDia ? "Text_CantBattleContentsNotEnoughDia"
                : "";
            Ask(refusal, Format("Text_AskBattleWant", m_txtPlayerName.Text), EPropertType.DIA, m_nWantedDia,
                () => Net.cs_player_pk_wanted_req(m_data.nPlayerUID, m_data.lPKLogKey, m_nWantedDia));
        }
    }

    private void AskGuild()
    {
        if (ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_WANTED, showMsg: true))
        {
            // Passes no refusal, because the guild, daily limit and price conditions are applied
            // to the button in OnDraw.
            Ask("", GetValue("Text_GuildRevenge_Req_Confirm"), EPropertType.DIA,
                GuildPrice, () => Net.cs_guild_revenge_request_req(m_data.lPKLogKey));
        }
    }

    /// <summary>Says why something can't be done or, if it can, asks the player to accept the price.</summary>
    private static void Ask(string refusal, string question, EPropertType currency, int price, Action act)
    {
        if (refusal.Length > 0)
        {
            // The refusal is a text key and is looked up here, while question arrives as finished
            // text.
            CNotice.Refuse(GetValue(refusal));
            return;
        }
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)currency, price, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                act();
            }
        });
    }

    private void EnterBounty()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            // Confirming the number only stores the amount, and the next draw shows it as the
            // price. The request is sent by SetBounty.
            pad.AttachObject(Node, static () => Prices.PrizeMoneyMin, static () => Prices.PrizeMoneyMax, null, diamonds =>
            {
                m_nWantedDia = (int)diamonds;
                pad.Close();
            }, "msg_err_limitcount_over_battlerecord", "msg_err_limitcount_min_battlerecord", blMinValueSkip: true, "Text_EnterNumber");
            pad.SetHolder(Prices.PrizeMoneyMin);
        }
    }

    private void NameEnemy()
    {
        // Null means no objection to this guild. Only then is the player's own limit of enemies
        // checked, and the request sent if there is room.
        if (GuildRelations.EnemyRefusal(m_data.strGuildName) is { } refusal)
        {
            CMessageBox.ShowOneButton(refusal, GetValue("CloseButton"));
        }
        else if (Mine.IsMaxGuildEnemy())
        {
            CMessageBox.Show(GetValue("msg_MoreRegisterFailEnemyGuild"));
        }
        else
        {
            Net.cs_guild_enemy_adddel_req(0, delete: false, m_data.strGuildName);
        }
    }

    private void Watch()
    {
        // The list may be filled up to the limit: one below it still passes, and at the limit the
        // player is told that it is full.
        if (Data.m_FriendData.listAlertFriendInfo.Count < CUIFriend.FRIEND_ALRET_MAX)
        {
            Net.cs_alert_friend_add_req(m_data.strName);
        }
        else
        {
            CNotice.Refuse(GetValue("Text_Cant_RegisterFriendFullMe"));
        }
    }
}
