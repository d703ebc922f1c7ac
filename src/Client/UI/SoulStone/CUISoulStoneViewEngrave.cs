/*
 * Lets the player lay stones into the material places, sends them to the server and shows the
 * lines that come back. Taps in the list and on the places end in Take or in emptying a place, and
 * OnDraw redraws lines and buttons from the stored data. A first engraving is sent at once, and
 * the lights play when OnEngraved hears the answer. A reroll runs the other way: question, lights,
 * request, then a choice in regrantPanel between old and new line. SetState moves _state through
 * these steps and blocks the window with it.
 */
using static Tiv.CNetHandler;
using static Tiv.CUISoulStoneInfo;

namespace Tiv;

/// <summary>
/// Five fully enchanted stones of five kinds become a line of permanent effects. Once the player has all lines, one of them can
/// be rerolled for another five stones and some diamonds.
/// </summary>
internal sealed class CUISoulStoneViewEngrave : CUISoulStoneView
{
    [Widget] private Node m_trSlotMaterialParent = null!;
    [Widget] private ThingPlace[] m_slotMaterial = [];
    [Widget] private CUISoulStoneEngraveOptionSlot m_slotBaseOption = null!;
    [Widget] private Node m_txtNoEngrave = null!;
    [Widget] private Button m_btnEngrave = null!;
    [Widget] private Button m_btnEngraveHelp = null!;
    [Widget] private CUIHelpPopup m_popupHelp = null!;
    [Widget] private Button m_btnEngraveRegrant = null!;
    [Widget] private Node _pay = null!;
    [Widget] private Label _price = null!;
    [Widget] private Label _guide = null!;
    [Widget] private CEngraveEffectPlayer m_effectPlayer = null!;
    [Widget] private EngraveReGrantPanel regrantPanel = null!;
    /// <summary>
    /// Used for the reroll request. GiveUp is handed to it as the way back to READY.
    /// </summary>
    private readonly AnswerWait _wait;
    private EState _state;

    public CUISoulStoneViewEngrave() => _wait = new AnswerWait(this, GiveUp);

    /// <summary>
    /// ENGRAVING lasts while the lights play and, for a reroll, on until the answer arrives.
    /// CONFIRM_REENGRAVE lasts while old and new line stand side by side.
    /// </summary>
    private enum EState { READY, ENGRAVING, CONFIRM_REENGRAVE }

    private static int Price => CGameTable.GameConfig.Seal_ResetCost;
    /// <summary>
    /// Empty places have Uid 0 and are left out, so the length is the number of stones laid in:
    /// with three places filled it is 3.
    /// </summary>
    private ulong[] Materials => [.. m_slotMaterial.Where(static place => place.Uid != 0).Select(static place => place.Uid)];
    /// <summary>
    /// The lines are the children of the node that holds the base slot. Line uses the component of
    /// a child unchecked, so each child there needs a CUISoulStoneEngraveOptionSlot.
    /// </summary>
    private Node Lines => m_slotBaseOption.Node.Parent!;
    private CUISoulStoneEngraveOptionSlot? ChosenLine =>
        Enumerable.Range(0, Lines.ChildCount).Select(Line).FirstOrDefault(static line => line.IsChosen);

    public override bool VisibleCheck(CNetData.CItemData item) => PassesFilters(item) && CanEngrave(item);

    public override void OnEventBaseSlotClick(CUISoulStoneSlot slot, CNetData.CItemData item)
    {
        if (_state != EState.READY)
        {
            return;
        }
        // A stone that already lies in a place is taken out again by a tap in the list.
        if (PlaceOf(item.m_item_uid) is { } place)
        {
            place.Put(0);
            Window.CloseInfo();
        }
        else if (Window.m_arrStoneInfoPopup[1].Shown == item.m_item_uid)
        {
            // The second tap on a stone whose panel is open adds it, just like the button in the
            // panel.
            Take(item);
        }
        else
        {
            Window.m_arrStoneInfoPopup[1].Open(item, () =>
            [
                new Way("Text_Btn_Evolution_Set_Material", () => Take(item),
                    Needs.That(CanEngrave(item), "ERR_INVALID_MATERIAL_FOR_STONE_ENGRAVE")),
            ]);
        }
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_state == EState.READY && Array.Find(m_slotMaterial, place => place.Holds(_slot)) is { } place)
        {
            place.Put(0);
            Window.CloseInfo();
        }
    }

    /// <summary>Adds a stone, unless there is already one of its kind.</summary>
    public override void Take(CNetData.CItemData item)
    {
        // The check is repeated here because OpenWith and the second tap call Take without asking
        // CanEngrave first.
        if (_state != EState.READY || !CanEngrave(item))
        {
            return;
        }
        Window.CloseInfo();
        EStoneType? type = CSoulStoneHelper.GetStoneType(item.m_item_index);
        // The kind is compared before a free place is sought, so a second stone of one kind is
        // refused for its kind even when the places are full.
        if (Array.Exists(m_slotMaterial, place => place.Item is { } held && CSoulStoneHelper.GetStoneType(held.m_item_index) == type))
        {
            CNotice.Refuse(CLocalization.GetValue("SoulStone_Engrave_Guide03"));
        }
        else if (PlaceOf(0) is { } free)
        {
            free.Put(item.m_item_uid);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("SoulStone_Engrave_Guide02"));
        }
    }

    public override void Mark(CUISoulStoneSlot slot, CNetData.CItemData item)
    {
        if (PlaceOf(item.m_item_uid) != null)
        {
            slot.SetSelectEvolutionTarget(EEvolutionSlotState.MATERIAL_SELECTED);
        }
        else
        {
            slot.SetSelect(Window.m_arrStoneInfoPopup[1].Shown == item.m_item_uid);
        }
    }

    protected override void OnDraw()
    {
        Array.ForEach(m_slotMaterial, static place => place.Refresh());
        UpdateButtons();
        if (_state == EState.ENGRAVING)
        {
            return; // the new line is shown after the lights
        }
        // The sorted position decides which child shows a line. It need not equal m_bySlotIdx, so
        // requests take the index from the line itself.
        CNetData.StStoneEngrave[] lines = [.. Data.StoneEngrave.GetValues().OrderBy(static line => line.m_bySlotIdx)];
        // Line(at) below indexes the children, so there must be one for each line by then.
        CUIUtile.SyncSlotCount(Lines, lines.Length, m_slotBaseOption.Node);
        for (int at = 0; at < lines.Length; at++)
        {
            // A line can be picked when the set is full and nothing is running, since the pick
            // serves the reroll.
            Line(at).SetSlot(lines[at], mayChoose: _state == EState.READY && Data.StoneEngrave.IsFullOptionSlot());
        }
        m_txtNoEngrave.ActiveSelf = lines.Length == 0;
    }

    public override void Open()
    {
        SetState(EState.READY);
        base.Open();
        // Comes last, because an open offer replaces READY with CONFIRM_REENGRAVE. Set afterwards,
        // READY would hide the choice again.
        OffersChoice();
    }

    public override void Close()
    {
        SetState(EState.READY);
        m_trSlotMaterialParent.ActiveSelf = true;
        Array.ForEach(m_slotMaterial, static place => place.Put(0));
        // The loop writes into the collection it reads, so it walks over a copy.
        foreach (CNetData.StStoneEngrave line in Data.StoneEngrave.GetValues().ToArray())
        {
            Data.StoneEngrave.Add(line with { m_bIsNew = false }); // the player has seen the line
        }
        base.Close();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(m_slotMaterial, place => place.Listen(this, CUISlotBase.EventType.Evt_EnchantMaterial));
        m_btnEngrave.Clicked.Add(Engrave);
        m_btnEngraveHelp.Clicked.Add(m_popupHelp.Open);
        m_btnEngraveRegrant.Clicked.Add(OfferRedraw);
        this.Hear(Net.Engraved, OnEngraved);
    }

    private static bool CanEngrave(CNetData.CItemData item) =>
        CSoulStoneHelper.Row(item) != null && item.m_cPower >= CSoulStoneHelper.MAX_ENCHANT_COUNT && CUIInven.IsFree(item);

    private CUISoulStoneEngraveOptionSlot Line(int at) => Lines.Child(at).Get<CUISoulStoneEngraveOptionSlot>()!;
    private ThingPlace? PlaceOf(ulong uid) => Array.Find(m_slotMaterial, place => place.Uid == uid);

    /// <summary>
    /// Both buttons share the first objections: a running step, then a wrong number of stones. The
    /// reroll button adds a missing line as the last one. With all stones laid in and no line
    /// picked, just the reroll is held back. The price isn't among the reasons; DrawAgain checks
    /// it.
    /// </summary>
    private void UpdateButtons()
    {
        bool full = Data.StoneEngrave.IsFullOptionSlot();
        string? may = Needs.Ready(_state == EState.READY)
            ?? Needs.That(Materials.Length == CSoulStoneHelper.MAX_ENGRAVED_MATERIAL_COUNT, "Need_FiveStones");
        m_btnEngrave.Node.ActiveSelf = !full;
        m_btnEngraveRegrant.Node.ActiveSelf = full;
        _pay.ActiveSelf = full;
        CGameUtility.SetButtonActive(m_btnEngrave, may);
        CGameUtility.SetButtonActive(m_btnEngraveRegrant, may ?? Needs.That(ChosenLine != null, "Need_Line"));
        CGameUtility.ShowPrice(_price, Price, Data.m_PropertyData.Dia);
        _guide.Text = CLocalization.GetValue(full ? "Text_StonesRerollGuide" : "Text_StonesEngraveGuide");
    }

    /// <summary>
    /// Block, panel and state change together here, so a new state needs a decision on each of
    /// them.
    /// </summary>
    private void SetState(EState state)
    {
        _state = state;
        Redraw.Ask();
        Window.SetBlock(state != EState.READY, chooses: state == EState.CONFIRM_REENGRAVE);
        regrantPanel.ACTIVE = state == EState.CONFIRM_REENGRAVE;
    }

    /// <summary>
    /// Leaves the stones in their places, unlike ShowAnew, so the player can try again with them.
    /// </summary>
    private void GiveUp() => SetState(EState.READY);

    private void Engrave() => Net.cs_stone_engrave_req(Materials);

    private void OfferRedraw()
    {
        if (ChosenLine is { } line)
        {
            string question = CLocalization.Format("Text_SoulStone_Engrave_Regrant_Confirm", line.About);
            // The line is handed on to DrawAgain, which compares it with the line chosen when the
            // answer comes.
            CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)EPropertType.DIA, Price,
                answer => DrawAgain(answer, line));
        }
    }

    private void DrawAgain(CMessageBox.EButtonResult answer, CUISoulStoneEngraveOptionSlot line)
    {
        // The box is answered later. By then the page may be closed or another line picked, and
        // the player agreed to the line named in the question.
        if (answer != CMessageBox.EButtonResult.Ok || this == null || !IsVisible || line != ChosenLine)
        {
            return;
        }
        if (Data.m_PropertyData.Dia < Price)
        {
            CMessageBox.Show(CLocalization.GetValue("Text_Buy_NotEnoughCash"));
            return;
        }
        (byte chosen, ulong[] materials) = (line.Line.m_bySlotIdx, Materials);
        // Slot index and stones were read before the lights start, as the request goes out when
        // they end and has to carry what the player confirmed.
        Shine(() => _wait.For(() => Net.cs_stone_engrave_regrant_req(chosen, materials)));
    }

    /// <summary>
    /// The state is set before the lights start, so input stays blocked and OnDraw keeps the old
    /// lines meanwhile. The callback has to lead out of ENGRAVING, directly through ShowAnew or by
    /// a request whose answer or GiveUp does so.
    /// </summary>
    private void Shine(Action after)
    {
        SetState(EState.ENGRAVING);
        Window.CloseInfo();
        m_effectPlayer.PlayEffectEngrave(m_trSlotMaterialParent, after);
    }

    private void OnEngraved(Engraving engraving)
    {
        if (!IsVisible)
        {
            return; // the new lines are stored already
        }
        switch (engraving.What)
        {
            case EEngrave.Engraved:
                Shine(ShowAnew);
                break;
            // The guard does the work: OffersChoice opens the panel and returns true. If there is
            // nothing to choose, Redrawn drops to the next label and the page is reset.
            case EEngrave.Redrawn when OffersChoice():
                break;
            case EEngrave.Redrawn or EEngrave.Chosen:
            case EEngrave.Listed when _state == EState.CONFIRM_REENGRAVE: // if the choice is still open, it is offered again
                ShowAnew();
                break;
        }
    }

    /// <summary>
    /// Lets the player choose between the old line and the rerolled one, also later, if they left the page or lost the
    /// connection before choosing. Returns false if there is nothing to choose.
    /// </summary>
    private bool OffersChoice()
    {
        // Both versions are needed for the comparison, so an offer for a slot without a stored
        // line is passed over.
        if (Data.StoneEngrave.Offered is not { } offered || Data.StoneEngrave.Get(offered.m_bySlotIdx) is not { } now)
        {
            return false;
        }
        SetState(EState.CONFIRM_REENGRAVE);
        regrantPanel.Open(now, offered);
        return true;
    }

    private void ShowAnew()
    {
        // READY lets OnDraw show the stored lines again, the new one among them.
        SetState(EState.READY);
        Array.ForEach(m_slotMaterial, static place => place.Put(0));
    }
}
