/*
 * Runs a game of pairs from the ready panel to the result. Board states arrive in OnBoard, which
 * shows the ready panel, starts Deal or calls ShowResult. Deal lays out the cards and then sets
 * _playable; after that Pick gathers two cards, the verdict comes to OnMatched, and Settle turns
 * the cards and clears the picks. These steps share the board and the picks in _game, and a slot
 * number means the same card there, in m_arrayMatchCard and in the requests.
 */
using System.Collections;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The pairs game: pets are shown, covered with blankets and shuffled, and the player finds the pairs.</summary>
internal sealed class CUIEventMatchView : CUIGroupView
{
    [Widget] private UIButton m_btnBuyChance = null!;
    [Widget] private UIButton m_btnEnd = null!;
    [Widget] private UIButton m_btnStart = null!;
    [Widget] private UIToggle m_toggleSkip = null!;
    [Widget] private Node _clock = null!;
    [Widget] private Label m_txCountdown = null!;
    [Widget] private Label m_txEventChance = null!;
    [Widget] private Label m_txEventDate = null!;
    [Widget] private Label m_txCount = null!;
    [Widget] private Label m_txConsume = null!;
    [Widget] private Label m_txResultMsg = null!;
    [Widget] private Node m_matchReadey = null!;
    [Widget] private Node m_popupEventMatchResult = null!;
    [Widget] private Node m_objCardHolder = null!;
    [Widget] private CUIListView m_resultCards = null!;
    [Widget] private CUIListView m_objCardList = null!;

    [Authored] private float m_fFlipBackTime = 5;
    [Authored] private float m_shuffleDuration = 0.5f;
    [Authored] private float m_divDuration = 0.3f;
    [Authored] private float m_showResultPopupTime = 3;

    private readonly EventMatchHelper _game = new();
    private readonly List<CUIEventMatchCardSlot> m_arrayMatchCard = [];
    private readonly AnswerWait _answer;
    /// <summary>
    /// Set only at the end of Deal and cleared when the game is finished or dealt anew; Pick and
    /// two of the buttons depend on it.
    /// </summary>
    private bool _playable;

    /// <summary>If no answer comes, the game is dealt anew as the server told it last.</summary>
    public CUIEventMatchView() => _answer = new AnswerWait(this, () => OnBoard((CNetHandler.ECardMatch.Told, _game.Board)));

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CGameTable.SEventList Rules => CGameTable.EventList.GetMatchEventData()!;

    public override void Open()
    {
        base.Open();
        _playable = false;
        // Picks left from the last visit would otherwise count towards the next pair.
        _game.ClearPicks();
        _clock.ActiveSelf = m_matchReadey.ActiveSelf = m_popupEventMatchResult.ActiveSelf = false;
        Net.cs_petcardmatch_data_req();
    }

    public override void Close()
    {
        // A deal or a turn still under way must not go on in a closed view, nor may the delayed
        // EndResult.
        StopRoutines();
        CancelCalls(EndResult);
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        for (int i = 0; i < EventMatchHelper.MAX_PETCARDMATCH_SLOT_CNT; i++)
        {
            // The handler needs its own copy, because i is shared by all passes of the loop.
            int slot = i;
            CUIEventMatchCardSlot card = m_objCardList.AddObject<CUIEventMatchCardSlot>();
            card.InitCard(0);
            card.Put(CUIEventMatchCardSlot.PlaceOf(slot));
            card.Tapped.Add(() => Pick(slot));
            m_arrayMatchCard.Add(card);
        }
        m_btnStart.Clicked.Add(() =>
        {
            m_matchReadey.ActiveSelf = false;
            _answer.For(Net.cs_petcardmatch_open_req);
        });
        m_btnEnd.Clicked.Add(Finish);
        m_btnBuyChance.Clicked.Add(BuyChance);
        this.Hear(Net.CardMatchChanged, OnBoard);
        this.Hear(Net.CardsMatched, OnMatched);
        this.Hear(Net.CardDrawsBought, bought => _game.Board.m_isBuyCashCnt = bought);
    }

    private void Finish()
    {
        _playable = false;
        _answer.For(Net.cs_petcardmatch_finish_req);
    }

    private static void BuyChance()
    {
        if (CNetData.s_Instance.m_PropertyData.Dia < Rules.EventCashValue)
        {
            CMessageBox.Show(GetValue("Text_Buy_NotEnoughCash"));
            return;
        }
        string question = Format("Event_Popup_01", 1, 1, Rules.FuncCashValue);
        CMessageBox.CostShow(question, CMessageBox.EButtonType.YesNo, (uint)EPropertType.DIA, Rules.EventCashValue, static answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_petcardmatch_buy_cashcnt_req();
            }
        });
    }

    private void OnBoard((CNetHandler.ECardMatch What, CNetData.CPetCardMatchData Cards) told)
    {
        if (!IsVisible)
        {
            return;
        }
        // Taken from the old board before it is replaced, as ShowResult needs the pets found in
        // the game that just ended. Both cards of a pair carry the same pet, hence Distinct.
        int[] found =
            [.. _game.Board.m_listPetCardSlot.Where(static card => card.m_isOpen).Select(static card => card.m_nPetIndex).Distinct()];
        _game.Board = told.Cards;
        switch (told.What)
        {
            case CNetHandler.ECardMatch.Told when !told.Cards.m_isOpen:
                OpenMatchReady();
                break;
            // A board that isn't open was caught above, so Told here means a game already running:
            // it is dealt without the memorising phase, as is a new one if the player chose to
            // skip.
            case CNetHandler.ECardMatch.Told or CNetHandler.ECardMatch.Opened:
                // An older Deal or Settle would fight with the new one over the cards and the
                // picks.
                StopRoutines();
                _game.ClearPicks();
                m_matchReadey.ActiveSelf = false;
                StartRoutine(Deal(skip: told.What == CNetHandler.ECardMatch.Told || m_toggleSkip.On));
                break;
            case CNetHandler.ECardMatch.Finished:
                ShowResult(found);
                break;
        }
        Redraw.Ask();
    }

    private void OpenMatchReady()
    {
        _playable = false;
        m_arrayMatchCard.ForEach(static card => card.InitCard(0));
        m_matchReadey.ActiveSelf = true;
    }

    protected override void OnDraw()
    {
        int tickets = CGameUtility.GetMatchTicketCount();
        m_txCount.Text = StringHelper.GroupSeparator(tickets);
        CGameUtility.ShowPrice(m_txConsume, 1, tickets);
        CGameUtility.SetButtonActive(m_btnStart, Needs.Level(Rules.OpenLevel) ?? Needs.That(tickets > 0, "Need_Blankets"));
        m_txEventDate.Text = StringHelper.Until("BingoGameUI_Text_EventDate", Rules.CloseTime);
        m_txEventChance.Text = StringHelper.GroupSeparator(_game.Board.m_isOpen ? _game.GetRemainSelectEventCount() : 0);
        CGameUtility.SetButtonActive(m_btnBuyChance,
            Needs.That(_playable, "Need_Game") ?? Needs.That(!_game.Board.m_isBuyCashCnt, "ERR_EXCEEDED_STORE_BUY_COUNT"));
        CGameUtility.SetButtonActive(m_btnEnd, Needs.That(_playable, "Need_Game") ?? Needs.That(_game.IsOver, "ERR_NOT_READY"));
    }

    private IEnumerator Deal(bool skip)
    {
        _clock.ActiveSelf = _playable = false;
        CNetData.CPetCardMatchSlot[] pets = _game.Board.m_listPetCardSlot;
        for (int i = 0; i < m_arrayMatchCard.Count; i++)
        {
            m_arrayMatchCard[i].InitCard(pets[i].m_nPetIndex);
            m_arrayMatchCard[i].Put(CUIEventMatchCardSlot.PlaceOf(i));
        }
        if (!skip)
        {
            // Slots in the order of their pets, so that equal pets lie side by side: pets 7, 3, 7,
            // 3 give the slots 1, 3, 0, 2.
            int[] sorted = [.. Enumerable.Range(0, pets.Length).OrderBy(slot => pets[slot].m_nPetIndex)];
            for (int place = 0; place < sorted.Length; place++)
            {
                m_arrayMatchCard[sorted[place]].Put(CUIEventMatchCardSlot.PlaceOf(place));
                m_arrayMatchCard[sorted[place]].SetFlipOverCardAtOnce(true);
            }
            _clock.ActiveSelf = true;
            // Counts whole seconds: 5 shows 5, 4, 3, 2, 1, and a value below 1 skips the wait.
            for (int left = (int)m_fFlipBackTime; left > 0; left--)
            {
                m_txCountdown.Text = StringHelper.GroupSeparator(left);
                yield return Wait.Seconds(1);
            }
            _clock.ActiveSelf = false;
            m_arrayMatchCard.ForEach(static card => card.SetFlipOverCard(false));
            // The cards must be fully covered before they move, or their pets could still be seen.
            yield return Wait.Seconds(CUIEventMatchCardSlot.TurnTime);
            m_arrayMatchCard.ForEach(card => card.MoveTo(new Vector2(0.5f), m_shuffleDuration));
            // The extra tenth lets the tweens to the middle end before new ones move the same
            // cards.
            yield return Wait.Seconds(m_shuffleDuration + 0.1f);
            // Changes only the order in which the cards fly out, one a frame. Each card still goes
            // to the place of its own slot, so the slot numbers sent to the server keep their
            // meaning.
            Luck.Any.Shuffle(sorted);
            foreach (int slot in sorted)
            {
                m_arrayMatchCard[slot].MoveTo(CUIEventMatchCardSlot.PlaceOf(slot), m_divDuration);
                yield return null;
            }
            yield return Wait.Seconds(m_divDuration + 0.1f);
        }
        ShowFound();
        _playable = true;
        // Must follow the setting of _playable, or Pick would refuse the kept card. A negative
        // number means that there is none.
        if (_game.LoadPreSelectedSlot() is >= 0 and var kept)
        {
            Pick(kept);
        }
        Redraw.Ask();
    }

    private void ShowFound()
    {
        for (int i = 0; i < m_arrayMatchCard.Count; i++)
        {
            m_arrayMatchCard[i].SetSelect(false);
            // Goes by the board and not by the picks: a card stays up only if its m_isOpen is set,
            // and one already on the right side doesn't turn.
            m_arrayMatchCard[i].SetFlipOverCard(_game.Board.m_listPetCardSlot[i].m_isOpen);
        }
    }

    private void Pick(int slot)
    {
        // The slot is offered to _game only while playing, and a refused one changes nothing on
        // screen.
        if (!_playable || !_game.AddMatchTargetSlot(slot))
        {
            return;
        }
        m_arrayMatchCard[slot].SetSelect(true);
        m_arrayMatchCard[slot].SetFlipOverCard(true);
        if (_game.IsMatchTargetSlotDone)
        {
            // The second card sends both slots; the verdict comes back through OnMatched.
            _answer.For(() => Net.cs_petcardmatch_gacha_req(_game.Picked[0], _game.Picked[1]));
        }
    }

    private void OnMatched(bool matched)
    {
        if (IsVisible)
        {
            StartRoutine(Settle(matched));
        }
    }

    /// <summary>Leaves both cards open for a moment, longer if they differ. Until then no other card can be picked.</summary>
    private IEnumerator Settle(bool matched)
    {
        // A pair stays for 0.45 * 2 = 0.9 seconds, two different cards for 1.8, which leaves time
        // to remember them.
        yield return Wait.Seconds(CUIEventMatchCardSlot.TurnTime * (matched ? 2 : 4));
        if (matched)
        {
            foreach (int slot in _game.Picked)
            {
                m_arrayMatchCard[slot].PlaySuccess();
            }
        }
        ShowFound();
        yield return Wait.Seconds(CUIEventMatchCardSlot.TurnTime);
        // The picks are needed above for the success effect, and are released only once the cards
        // have had time to turn.
        _game.ClearPicks();
        Redraw.Ask();
        if (_game.IsWhole)
        {
            Finish(); // all pairs are found
        }
    }

    private void ShowResult(int[] pets)
    {
        _playable = false;
        // Forgets the kept card, so that it isn't picked at the start of the next game.
        _game.ResetPreSelectedSlot();
        m_txResultMsg.Text = GetValue(pets.Length > 0 ? "Event_Reward_Check_01" : "Event_Reward_Check_02");
        m_objCardHolder.ActiveSelf = pets.Length > 0;
        m_resultCards.ReleaseAllObject();
        foreach (int pet in pets)
        {
            m_resultCards.AddObject().GetBelow<Picture>()!.Sprite =
                CSpriteAtlas.GetPetMarkSprite(CGameTable.PetData.GetValue((uint)pet).Pet_Image);
        }
        m_popupEventMatchResult.ActiveSelf = true;
        // The result gives way to the ready panel by itself; Close cancels this call.
        CallAfter(m_showResultPopupTime, EndResult);
    }

    private void EndResult()
    {
        m_popupEventMatchResult.ActiveSelf = false;
        OpenMatchReady();
        // The buttons need a redraw, as their state was last set before the game ended.
        Redraw.Ask();
    }
}
