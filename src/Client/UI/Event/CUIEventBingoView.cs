/*
 * Shows the bingo board and sends the player's draws, claims and board changes to the server. A
 * draw or a tap on a cell goes through Ask, which locks the view with m_isFx until the answer is
 * handled; for a successful draw that is the end of Turn. Most handlers then request the board
 * again, and SetInfo stores it in m_bingoBoardData, from which OnDraw fills the cells, limits and
 * buttons. Open requests the first board, so that field is null until SetInfo accepts one.
 */
using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>
/// The bingo event: draws turn shirts on a washing line at random. The player empties their pockets, and a full line of empty
/// ones finishes the board.
/// </summary>
internal sealed class CUIEventBingoView : CUIGroupView
{
    /// <summary>
    /// FullLines reads five cells for a line, so this can't change without the line table and that
    /// method.
    /// </summary>
    private const int Side = 5;

    [Widget] private Picture m_imgBG = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private Label m_txtResetDate = null!;
    [Widget] private Label m_txtTickets = null!;
    [Widget] private Label m_txtCurrentTicketCount = null!;
    [Widget] private Label m_txtCurrentDiaCountForBingo = null!;
    [Widget] private Label m_txtCurrentDiaCountForChangeBG = null!;
    [Widget] private Label m_txtBingoTicketLimit = null!;
    [Widget] private Label m_txtBingoCashLimit = null!;
    [Widget] private Label m_txtBingoTotalLimit = null!;
    [Widget] private Label m_CompleteRewardTitle = null!;
    [Widget] private CUIItemSlot m_completeReward = null!;
    [Widget] private UIButton m_btnTicketBingo = null!;
    [Widget] private UIButton m_btnDiaBingo = null!;
    [Widget] private UIButton m_btnChangeBG = null!;
    [Widget] private UIButton m_btnGetCompleteReward = null!;
    [Widget] private UIButton m_btnGetTotalReward = null!;
    [Widget] private UIToggle m_continuousToggle = null!;
    [Widget] private Node m_allClearStamp = null!;
    [Widget] private CUIListView m_slots = null!;
    [Widget] private CUIBingoAccRewardPopup m_accRewardPopup = null!;
    [Widget] private UIButton m_btnHelp = null!;
    [Widget] private CUIHelpPopup m_helpPopup = null!;

    [Authored] private float m_effectDelay = 0.06f;
    [Authored] private float m_effectDelayAdd = 0.01f;
    [Authored] private float m_eftFinalDelay = 0.5f;

    private readonly List<AttrBingoSlot> _cells = [];
    /// <summary>
    /// Its callback unlocks the view through Wait(false).
    /// </summary>
    private readonly AnswerWait _answer;
    private CNetData.StBingoBoardData? m_bingoBoardData;
    /// <summary>
    /// True while a request is awaited or Turn is running. The cells read it at each tap, and
    /// ShowCounts turns it into disabled buttons.
    /// </summary>
    private bool m_isFx;

    public CUIEventBingoView() => _answer = new AnswerWait(this, () => Wait(false));

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CGameTable.SEventList Rules => CGameTable.EventList.GetBingoEventData()!;
    /// <summary>
    /// Throws while no board is stored, so callers must be sure that one has arrived.
    /// </summary>
    private CGameTable.SBingoBG Board => CGameTable.BingoBG.GetValue(m_bingoBoardData!.m_nBingoIndex);

    /// <summary>How many draws are left that the player can pay for.</summary>
    private int DrawsForDiamonds => (int)Math.Min(Data.m_PropertyData.Dia / Math.Max(1, Rules.EventCashValue),
        Math.Min(Board.TotalGachaLimit - m_bingoBoardData!.m_nTotalGachaCount, Board.CashGachaLimit - m_bingoBoardData.m_nCashGachaCount));

    public override void Open()
    {
        base.Open();
        // Close may have stopped Turn before it could unlock the view, so the lock is cleared
        // here.
        m_isFx = false;
        Net.cs_bingo_data_req();
    }

    /// <summary>
    /// The popup gets the first chance to handle the key; the view itself reacts only if the popup
    /// didn't.
    /// </summary>
    public override bool Escape() => m_accRewardPopup.Escape() || base.Escape();

    public override void Close()
    {
        StopRoutines();
        m_accRewardPopup.Close();
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int i = 0; i < Side * Side; i++)
        {
            AttrBingoSlot cell = m_slots.AddObject<AttrBingoSlot>();
            // Puts cell 0 in the row with the highest y. Cell 7 gets corner (2, 3) and so the
            // anchors (0.4, 0.6) to (0.6, 0.8).
            var corner = new Vector2(i % Side, Side - 1 - i / Side);
            cell.Node.Get<UIBox>()!.SetAnchors(corner / Side, (corner + Vector2.One) / Side);
            cell.IsLocked = () => m_isFx;
            cell.Asked = pocket => Ask(() => Net.cs_get_bingo_reward_req(pocket));
            _cells.Add(cell);
        }
        m_btnTicketBingo.Clicked.Add(ReqGachaTicket);
        m_btnDiaBingo.Clicked.Add(AskDiaGacha);
        m_btnChangeBG.Clicked.Add(AskChange);
        m_btnGetCompleteReward.Clicked.Add(ReqGetCompleteReward);
        m_btnHelp.Clicked.Add(m_helpPopup.Open);
        m_btnGetTotalReward.Clicked.Add(m_accRewardPopup.Open);
        this.Hear(Net.BingoBoardTold, SetInfo);
        this.Hear(Net.BingoDrawn, OnDrawn);
        this.Hear(Net.BingoRewarded, OnRewarded);
        this.Hear(Net.BingoBoardChanged, OnChanged);
        this.Hear(Net.BingoCompleted, OnCompleted);
        this.Hear(Net.BingoAccrued, OnAccrued);
    }

    private static uint Sound(string name) => CUISoundManager.Play($"Sound/UISound/UI_FX_Bingo_{name}", loop: false);
    private static void Tell(string text) => CMessageBox.Show(GetValue(text));

    /// <summary>Asks before diamonds are spent. The question closes if the board changes, as it does for free every morning.</summary>
    private void Pay(string question, int count, int least, int cost, Action act)
    {
        // Compares with the price of a single action, while cost may cover several draws.
        // AskDiaGacha has already limited their number to what the diamonds allow.
        if (Data.m_PropertyData.Dia < least)
        {
            Tell("Text_Buy_NotEnoughCash");
            return;
        }
        CNetData.StBingoBoardData? board = m_bingoBoardData;
        uint asked = CMessageBox.CostShow(Format(question, count), CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, cost, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                act();
            }
        });
        // Ties the question to the board it was asked about, so an OK can't spend diamonds on
        // another one.
        CMessageBox.KeepWhile(asked, () => m_bingoBoardData == board);
    }

    private void SetInfo(CNetData.StBingoBoardData board)
    {
        // Board and OnDraw look up this index without checking it again, so a board that is
        // missing from either table must not be stored.
        if (!IsVisible
            || !CGameTable.BingoBG.IsKey(board.m_nBingoIndex)
            || !CGameTable.BingoReward.m_bingoRewardDataDic.ContainsKey(board.m_nBingoIndex))
        {
            return;
        }
        // Compares the cells in full lines before and after. If cells 0 to 4 were full and the
        // column 0, 5, 10, 15, 20 now joins them, the four new cells cause the sound. A first
        // board or a different one stays silent.
        if (m_bingoBoardData is { } before
            && before.m_nBingoIndex == board.m_nBingoIndex
            && FullLines(board).Except(FullLines(before)).Any())
        {
            Sound("Line");
        }
        m_bingoBoardData = board;
    }

    /// <summary>The cells of all lines whose pockets are empty.</summary>
    private static HashSet<int> FullLines(CNetData.StBingoBoardData board) =>
        [.. CGameTable.BingoLineCheck.DicContainer.Values
            .Select(static line =>
                (int[])[line.CheckSlot1 - 1, line.CheckSlot2 - 1, line.CheckSlot3 - 1, line.CheckSlot4 - 1, line.CheckSlot5 - 1])
            .Where(line => line.All(cell => board.m_listNormalSlot[cell] == CNetData.BingoSlotState.BSS_COMPLETE))
            .SelectMany(static line => line)];

    protected override void OnDraw()
    {
        m_txtResetDate.Text = StringHelper.Until("BingoGameUI_Text_EventDate", Rules.CloseTime);
        // The closing date needs no board, so it is shown even before the first answer.
        if (m_bingoBoardData is not { } board)
        {
            return;
        }
        m_imgBG.Color = EventBoards.ColorOf(Board.BingoBGColor).m_crBG;
        m_txtTitle.Text = GetValue(Board.BingoBGName);
        m_completeReward.SetIcon(Board.RewardItemIndex, default, Board.RewardValue, 0, false, false);
        List<CGameTable.SBingoReward> rewards = CGameTable.BingoReward.m_bingoRewardDataDic[board.m_nBingoIndex];
        // Holds cell numbers from 0, which FullLines gets by taking 1 from the slot numbers in the
        // table.
        HashSet<int> full = FullLines(board);
        // The reward table may list fewer cells than the view has, or more; only the common part
        // is filled.
        for (int i = 0; i < Math.Min(_cells.Count, rewards.Count); i++)
        {
            _cells[i].SetSlotReward(i, rewards[i].RewardItemIndex, rewards[i].RewardValue);
            _cells[i].SetSlotState(board.m_listNormalSlot[i], full.Contains(i));
        }
        m_accRewardPopup.SetEnableRewardBtn(board.m_listAccrueReward, board.m_nTotalCompleteCount);
        ShowCounts(board);
    }

    /// <summary>
    /// Asks for a redraw together with the change, as the buttons show the lock only after
    /// ShowCounts has run.
    /// </summary>
    private void Wait(bool busy)
    {
        m_isFx = busy;
        Redraw.Ask();
    }

    private void ShowCounts(CNetData.StBingoBoardData board)
    {
        bool all = board.m_nTotalGachaCount >= Board.TotalGachaLimit;
        bool cleared = board.m_nTotalCompleteCount >= Rules.EventLimitCount;
        // the boards begin again on the morning after all rewards were collected
        string? over = Needs.That(!cleared, board.m_listAccrueReward.Contains(false) ? "ERR_EXIST_ACHIEVE_REWARD" : "Need_Tries");
        // A check gives null when it passes, and ?? keeps the first reason found. A finished board
        // therefore blocks draws and a change of board until its reward is collected.
        string? stopped = Needs.Ready(!m_isFx) ?? over ?? Needs.That(!board.m_isBingoComplete, "ERR_EXIST_ACHIEVE_REWARD");
        // The limit on total draws is added only here, so a board without draws left can still be
        // changed.
        string? draws = stopped ?? Needs.That(!all, "Need_Board");
        long tickets = CGameUtility.GetBingoTicketCount();
        long diamonds = Data.m_PropertyData.Dia;
        m_txtTickets.Text = StringHelper.GroupSeparator(tickets);
        CGameUtility.ShowPrice(m_txtCurrentTicketCount, 1, tickets);
        CGameUtility.ShowPrice(m_txtCurrentDiaCountForBingo, Rules.EventCashValue, diamonds);
        CGameUtility.ShowPrice(m_txtCurrentDiaCountForChangeBG, Rules.FuncCashValue, diamonds);
        // Writes the limit to the label and also tells whether it is used up, which the button
        // below needs.
        bool noTickets = EventBoards.ShowLimit(m_txtBingoTicketLimit, m_btnTicketBingo,
            "DiceGameUI_Text_NormalDiceLimit_002", board.m_nTicketGachaCount, Board.TicketGachaLimit);
        bool noDiamonds = EventBoards.ShowLimit(m_txtBingoCashLimit, m_btnDiaBingo,
            "DiceGameUI_Text_CashDiceLimit_002", board.m_nCashGachaCount, Board.CashGachaLimit);
        m_txtBingoTotalLimit.Text = Format(all ? "BingoGameUI_Text_Gacha_Limit_Full" : "BingoGameUI_Text_Gacha_Limit",
            board.m_nTotalGachaCount, Board.TotalGachaLimit);
        CGameUtility.SetButtonActive(m_btnTicketBingo, draws ?? Needs.That(!noTickets, "Need_Board"));
        CGameUtility.SetButtonActive(m_btnDiaBingo, draws ?? Needs.That(!noDiamonds, "Need_Board"));
        CGameUtility.SetButtonActive(m_btnChangeBG, stopped);
        // Uses over rather than stopped, because stopped rejects a finished board and this button
        // requires one.
        CGameUtility.SetButtonActive(m_btnGetCompleteReward,
            Needs.Ready(!m_isFx) ?? over ?? Needs.That(board.m_isBingoComplete, "Need_WashingLine"));
        // Depends on the lock alone, so earlier rewards can be claimed even after the event is
        // cleared.
        CGameUtility.SetButtonActive(m_btnGetTotalReward, Needs.Ready(!m_isFx));
        CGameUtility.SetButtonActive(m_btnHelp, Needs.Ready(!m_isFx));
        m_CompleteRewardTitle.Text = Format("BingoGameUI_Text_CoreCount", board.m_nTotalCompleteCount, Rules.EventLimitCount);
        m_allClearStamp.ActiveSelf = cleared;
    }

    private void ReqGachaTicket()
    {
        // Checked before Draw, so that the view isn't locked for a request that can't be paid.
        if (CGameUtility.GetBingoTicketCount() < 1)
        {
            Tell("ERR_NO_ITEM_COUNT");
            return;
        }
        Draw(EBingoCostType.Ticket);
    }

    private void AskDiaGacha()
    {
        // DrawsForDiamonds is the least of what the diamonds buy and what the total and cash
        // limits leave. With 1000 diamonds, a price of 300, 8 draws left in total and 2 for cash,
        // it is 2, and the question names a cost of 600.
        int count = m_continuousToggle.On ? DrawsForDiamonds : 1;
        Pay("BingoGameUI_Text_Popup_UseCashGacha", count, Rules.EventCashValue,
            Rules.EventCashValue * count, () => Draw(EBingoCostType.DIA));
    }

    /// <summary>
    /// Sends only whether to draw continuously, not the count that the question named.
    /// </summary>
    private void Draw(EBingoCostType cost) => Ask(() => Net.cs_bingo_gacha_req(cost, m_continuousToggle.On));

    private void Ask(Action ask)
    {
        // Locks before the request goes out, so a second tap can't send another.
        Wait(true);
        _answer.For(ask);
    }

    /// <summary>True if rewards are left on this board, which a new board would remove. Tells the player.</summary>
    private bool HasLeft()
    {
        // BSS_REWARD marks a shirt that is turned but whose pocket is still full.
        bool left = m_bingoBoardData!.m_listNormalSlot.Contains(CNetData.BingoSlotState.BSS_REWARD);
        if (left)
        {
            Tell("BingoGameUI_Popup_GetCoreReward_Error");
        }
        return left;
    }

    private void AskChange()
    {
        if (!HasLeft())
        {
            // HasLeft has ruled out full pockets, so emptied ones are the remaining sign that this
            // board was played. They decide which question is asked.
            bool begun = m_bingoBoardData!.m_listNormalSlot.Contains(CNetData.BingoSlotState.BSS_COMPLETE);
            Pay(begun ? "BingoGameUI_Popup_ChangeBingo_Turned" : "BingoGameUI_Popup_ChangeBingo_02",
                1, Rules.FuncCashValue, Rules.FuncCashValue, Net.cs_bingo_board_change_req);
        }
    }

    private void ReqGetCompleteReward()
    {
        // Comes before the question, so that the player collects what is in the pockets first.
        if (HasLeft())
        {
            return;
        }
        CMessageBox.Show(GetValue("BingoGameUI_Popup_ChangeBingo_03"), CMessageBox.EButtonType.OkCancel, static answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_get_bingo_complete_reward_req();
            }
        });
    }

    /// <summary>The list is empty if the server has refused the draw.</summary>
    private void OnDrawn(List<CNetData.StBingoSlotResult>? drawn)
    {
        // Nothing needs unlocking here, because Open clears the lock and requests the board again.
        if (!IsVisible)
        {
            return;
        }
        if (drawn is not { Count: > 0 })
        {
            // A refused draw has no animation that would unlock the view at its end.
            Wait(false);
        }
        else
        {
            StartRoutine(Turn(drawn));
        }
    }

    /// <summary>Wind moves some of the shirts before those that were drawn turn around.</summary>
    private IEnumerator Turn(List<CNetData.StBingoSlotResult> drawn)
    {
        // Shuffles a copy, since the position in _cells is the cell's number.
        AttrBingoSlot[] blown = [.. _cells];
        Luck.Any.Shuffle(blown);
        float delay = m_effectDelay;
        uint shuffle = Sound("Shuffle");
        // Shakes a multiple of three shirts, at least six. The pause after each grows, with the
        // default values from 0.06 to 0.07 and 0.08 seconds, so the wind seems to die down.
        foreach (AttrBingoSlot cell in blown.Take(3 * Luck.Any.Next(2, 5)))
        {
            cell.PlayShuffleFx();
            yield return Tiv.Engine.Wait.Seconds(delay);
            delay += m_effectDelayAdd;
        }
        yield return Tiv.Engine.Wait.Seconds(m_eftFinalDelay);
        CUISoundManager.Stop(shuffle);
        // Skips numbers outside the board, which would make the lookups below throw.
        foreach (CNetData.StBingoSlotResult result in drawn.Where(result => result.nSlot >= 0 && result.nSlot < _cells.Count))
        {
            // Changes the stored board at once, so the redraw asked for by Wait shows the turned
            // shirts before the server's new board arrives.
            m_bingoBoardData!.m_listNormalSlot[result.nSlot] = CNetData.BingoSlotState.BSS_REWARD;
            _cells[result.nSlot].PlayOpenFx();
        }
        Sound("Burst");
        // Continuous drawing has to be chosen again for the next draw.
        m_continuousToggle.On = false;
        Wait(false);
        // The draw counts weren't updated above; they come with this answer.
        Net.cs_bingo_data_req();
    }

    private void OnRewarded(CNetHandler.BingoReward reward)
    {
        if (!IsVisible)
        {
            return;
        }
        // Unlocks after a refusal as well, or the cells would stay dead.
        Wait(false);
        if (!reward.Failed && reward.Finished)
        {
            Tell("BingoGameUI_Popup_ChangeBingo_01");
        }
        Net.cs_bingo_data_req(); // the server may have refused because an earlier request succeeded before the line was lost
    }

    private void OnChanged()
    {
        if (IsVisible)
        {
            CUISoundManager.Play("Sound/UISound/UI_FX_StageOpen", loop: false);
            Net.cs_bingo_data_req();
        }
    }

    private void OnCompleted()
    {
        // Board reads the stored data, which must exist and still be that of the completed board
        // for the right reward to be shown.
        if (IsVisible && m_bingoBoardData != null)
        {
            CUIManager.s_Instance.GetCreateWindow<CUIRewardPopup>()?.SetReward([new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)Board.RewardType,
                itemId = Board.RewardItemIndex,
                count = Board.RewardValue,
            }]);
        }
    }

    private void OnAccrued()
    {
        if (IsVisible)
        {
            // The popup shows the rewards of the slot tapped last, as this event carries none.
            m_accRewardPopup.ActivateRewardMsgPopup();
        }
    }
}
