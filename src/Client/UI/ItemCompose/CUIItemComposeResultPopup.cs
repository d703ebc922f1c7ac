/*
 * Takes the popup through the states of EState. SetFirst fills the slots and enters WAIT_START, a
 * click opens them, then the light runs and END_FIRST marks the result. From there the action
 * button can buy a second result, which goes from WAIT_RESPONSE through another run to END_SECOND.
 * State changes go through SetState, which stops the running routine, updates the widgets and
 * starts what the new state needs. The material list in ItemComposeHelper has to stay filled until
 * Close, as it sets the price of the second result.
 */
using System.Collections;
using static Tiv.CUIItemComposeResultPopup.EState;

namespace Tiv;

/// <summary>Shows all possible results of a fusion, and a light that stops at the real one. The player can then buy a second one.</summary>
[Window(UI_UID.ItemComposeResultPopup, "UI/SynthesisResultWindow", Layer.Popup)]
internal sealed class CUIItemComposeResultPopup : CUIPopup, IResultShow
{
    private const float StartDelay = 1;

    [Widget] private Node _waiting = null!;

    /// <summary>Has the colour of the best possible grade.</summary>
    [Widget] private Picture _promise = null!;
    [Widget] private Button btnClickFullScreen = null!;
    [Widget] private Node _opened = null!;
    [Widget] private CUIItemComposeResultSlot[] arrSlot = [];
    [Widget] private UIBox effRoulette = null!;
    [Widget] private Effect _bestEffect = null!;
    [Widget] private Button btnAction = null!;
    [Widget] private Button btnCloseTop = null!;
    [Widget] private Label _won = null!;
    [Widget] private Node _prices = null!;
    [Widget] private Label _grades = null!;
    [Widget] private Label _costs = null!;
    private readonly ComposeRoulette _roulette = new(Luck.Any);
    private readonly AnswerWait _second;
    /// <summary>
    /// Holds either the start delay or the run of the light. SetState stops it on each change, so a
    /// skipped routine can't change the state later.
    /// </summary>
    private Routine? _running;
    private uint m_nCurResultItemIndex;

    public CUIItemComposeResultPopup() => _second = new AnswerWait(this, () => SetState(END_FIRST));

    /// <summary>
    /// The order matters: SetState compares states with &gt; and &gt;=, and Play adds 1 to get from
    /// PLAYING_FIRST to END_FIRST and from PLAYING_SECOND to END_SECOND.
    /// </summary>
    public enum EState { NONE, WAIT_START, OPEN_WIDGET, PLAYING_FIRST, END_FIRST, WAIT_RESPONSE, PLAYING_SECOND, END_SECOND }

    public EState State { get; private set; }

    /// <summary>
    /// Also true in WAIT_RESPONSE, when the second result has been asked for but not shown.
    /// </summary>
    public bool KeepsSecret => State is not (NONE or END_FIRST or END_SECOND);

    private CUIItemComposeResultSlot[] ActiveSlots => Array.FindAll(arrSlot, static slot => !slot.IsChosen);
    /// <summary>
    /// Counts the chosen slots too, so the second result is measured against the same grade as the
    /// first.
    /// </summary>
    private EItemGrade BestGrade => ItemComposeHelper.GetMaxGrade(arrSlot.Select(static slot => slot.GetItemIndex));
    private bool IsBest => ItemComposeHelper.GetGrade(m_nCurResultItemIndex) >= BestGrade;

    /// <summary>
    /// Needs at least as many candidates as there are slots, or the index runs out of range. The
    /// slots are filled before the colour is set because BestGrade reads them.
    /// </summary>
    public void SetFirst(uint result, uint[] candidates)
    {
        m_nCurResultItemIndex = result;
        for (int i = 0; i < arrSlot.Length; i++)
        {
            arrSlot[i].SetItem(candidates[i]);
        }
        _promise.Color = CGameUtility.GetItemGradeColor(BestGrade);
        SetState(WAIT_START);
    }

    public override void Close()
    {
        // Stops the delay or the light before the popup goes. The list is emptied only now, since
        // an offer made with an empty list would cost 0.
        SetState(NONE);
        ItemComposeHelper.s_Instance.m_listMaterialIndex.Clear();
        base.Close();
    }

    /// <summary>
    /// Skips to the end of the current run. WAIT_RESPONSE keeps its state, as there is no second
    /// result to show yet.
    /// </summary>
    public void EndShow() => SetState(State switch
    {
        WAIT_START or OPEN_WIDGET or PLAYING_FIRST => END_FIRST,
        PLAYING_SECOND => END_SECOND,
        _ => State,
    });

    protected override void UIInitial()
    {
        base.UIInitial();
        btnClickFullScreen.Clicked.Add(() => SetState(OPEN_WIDGET));
        btnAction.Clicked.Add(OnClickActionButton);
        btnCloseTop.Clicked.Add(OnCloseButton);
        // Grades and costs are two separate labels. Both take their lines from Rows in the same
        // order, so that each price stands beside its grade.
        _grades.Text = string.Join('\n', ItemComposeHelper.Rows().Select(static row =>
        {
            string grade = CLocalization.GetValue(((EItemGrade)row.Mt_Item_Grade).ToString());
            return CLocalization.Format("Text_ItemCompose_Onemore_Slot_Format", grade);
        }));
        _costs.Text = string.Join('\n', ItemComposeHelper.Rows()
            .Select(static row => StringHelper.GroupSeparator(row.Item_Compose_Onemore_Price)));
        this.Hear(CNetHandler.s_Instance.ItemComposedAgain, OnComposedAgain);
    }

    protected override void OnFrame()
    {
        // A press cuts the start delay short; SetState then stops BeginLater, which would
        // otherwise start the light again.
        if (State == OPEN_WIDGET && CGameUtility.GetMouseDownOrTouch())
        {
            SetState(PLAYING_FIRST);
        }
    }

    private void SetState(EState state)
    {
        // Must be set before Play is called below, which works out the next state from it and may
        // call SetState again at once.
        State = state;
        StopRoutine(_running);
        bool ended = state is END_FIRST or END_SECOND;
        _waiting.ActiveSelf = state == WAIT_START;
        _opened.ActiveSelf = state > WAIT_START;
        btnCloseTop.Node.ActiveSelf = ended;
        btnAction.Node.ActiveSelf = state >= PLAYING_FIRST;
        effRoulette.Node.ActiveSelf = state is PLAYING_FIRST or PLAYING_SECOND;
        _prices.ActiveSelf = state == END_FIRST;
        CGameUtility.SetButtonActive(btnAction, Needs.Ready(state != WAIT_RESPONSE));
        btnAction.Node.GetBelow<Label>()!.Text = CLocalization.GetValue(state switch
        {
            END_FIRST or WAIT_RESPONSE => "Btn_ItemCompose_Addition_Acquisition",
            END_SECOND => "Text_Close",
            _ => "Btn_ItemCompose_Effect_Skip",
        });
        switch (state)
        {
            case OPEN_WIDGET: _running = StartRoutine(BeginLater()); break;
            case PLAYING_FIRST or PLAYING_SECOND: Play(); break;
            case END_FIRST or END_SECOND:
                // Skips chosen slots, so if the same item is shown in slots 1 and 4 and is won
                // twice, the first win marks slot 1 and the second slot 4.
                Array.Find(arrSlot, slot => !slot.IsChosen && slot.GetItemIndex == m_nCurResultItemIndex)?.Choose();
                break;
        }
        IEnumerable<string> names = arrSlot
            .Where(static slot => slot.IsChosen)
            .Select(static slot => CGameTable.ItemData.GetValue(slot.GetItemIndex)?.Name ?? "");
        string[] won = [.. CGameUtility.Counted(names)];
        _won.Node.ActiveSelf = won.Length > 0;
        _won.Text = CLocalization.Format("msg_item_pickup", string.Join(", ", won));
    }

    private IEnumerator BeginLater()
    {
        yield return Wait.Seconds(StartDelay);
        SetState(PLAYING_FIRST);
    }

    private void Play()
    {
        // The goal and the positions of the light are indexes into this reduced array, not into
        // arrSlot. If slot 2 of eight is already chosen, the second run has seven places and slot
        // 3 is at index 2.
        CUIItemComposeResultSlot[] places = ActiveSlots;
        int goal = Array.FindIndex(places, slot => slot.GetItemIndex == m_nCurResultItemIndex);
        if (goal < 0)
        {
            SetState(State + 1); // the result isn't among the items shown
            return;
        }
        // The roulette only reports places after its first step, so the light has to be put on the
        // start by hand.
        MoveLight(places[0]);
        _running = StartRoutine(_roulette.Run(goal, places.Length, IsBest ? _bestEffect.Play : null,
            at => MoveLight(places[at]), () => SetState(State + 1)));
    }

    private void MoveLight(CUIItemComposeResultSlot slot)
    {
        effRoulette.Node.SetParent(slot.Node, keepWorld: false);
        CUISoundManager.Play(CUISoundManager.ESoundType.BTTN_CLK, alarm: false);
    }

    private void OnClickActionButton()
    {
        switch (State)
        {
            case PLAYING_FIRST or PLAYING_SECOND:
                if (IsBest)
                {
                    // EndShow stops the routine that would have played this effect near its end,
                    // so a skipped run plays it here.
                    _bestEffect.Play();
                }
                EndShow();
                break;
            case END_FIRST:
                ItemComposeHelper.s_Instance.OfferOneMore("Msg_ItemCompose_Addiction_Acquistion_Confirm", () =>
                {
                    // The box is answered later, and the popup may have been closed or moved on by
                    // then.
                    if (State == END_FIRST)
                    {
                        // Entered before the request is sent, because OnComposedAgain ignores
                        // answers in any other state. It also blocks the button against a second
                        // purchase.
                        SetState(WAIT_RESPONSE);
                        _second.For(CNetHandler.s_Instance.cs_item_compose_second_req);
                    }
                });
                break;
            case END_SECOND: Close(); break;
        }
    }

    /// <summary>The server sends 0 if it has refused: the player can then try again.</summary>
    private void OnComposedAgain(uint item)
    {
        if (State != WAIT_RESPONSE)
        {
            return;
        }
        // After a refusal the first result stays the current one, and END_FIRST makes the offer
        // available again.
        m_nCurResultItemIndex = item != 0 ? item : m_nCurResultItemIndex;
        SetState(item != 0 ? PLAYING_SECOND : END_FIRST);
    }
}
