/*
 * Moves copies between list cards, which count what can still be placed, and fusion slots, which
 * count what is placed. A touch goes through EmblemSlotClick and SetAutoSelect works alone, but
 * both add copies with Place; TakeBackOne and ResetData give them back. CheckFusionEmblemCount has
 * to follow such a change, because it sets the text and the button from the slots. SetFusion then
 * turns the slots into a request, and OnFused empties them once the server has agreed.
 */
namespace Tiv;

/// <summary>Fuses spare copies of one grade into other emblems, which are sometimes of a better grade.</summary>
internal sealed class CUIEmblemFusionView : EmblemListPage
{
    private const int ForFusion = 1;
    private const int MostFusions = 10;

    /// <summary>Failures are counted for this grade and those above it, except the highest.</summary>
    private const int CountedFrom = 3;

    [Widget] private List<Picture> m_Image_FailIcon = [];
    [Widget] private List<Label> m_Text_FailCount = [];
    [Widget] private List<CUIEmblemSlot> m_EmblemFusionSlot = [];
    [Widget] private Label m_Text_Info = null!;
    [Widget] private UIButton m_Button_Auto = null!;
    [Widget] private UIButton m_Button_Fusion = null!;

    /// <summary>
    /// Evaluated anew at each use. The order of the keys decides which row CopiesFor finds first
    /// and which counter a grade gets.
    /// </summary>
    private static IEnumerable<CGameTable.SEmblemPickData> Fusions =>
        CGameTable.EmblemPickData.GetKeyList()
            .Select(CGameTable.EmblemPickData.GetValue)
            .Where(static row => row.Emblem_Pick_Type == ForFusion);

    private IEnumerable<CUIEmblemSlot> Filled => m_EmblemFusionSlot.Where(static place => place.Emblem != 0);

    private int Placed => Filled.Sum(static place => place.FusionCount);

    /// <summary>The grade of the placed copies, which all have the same one.</summary>
    private int PlacedGrade => Filled.FirstOrDefault()?.GetSlotData?.Grade ?? (int)Window.SelectCategory;

    public override void Open()
    {
        // RefreshList puts back whatever it finds in the slots, so they are emptied before the
        // base class goes on.
        ResetFusionSlot();
        base.Open();
    }

    public override void CategoryClick()
    {
        ResetFusionSlot();
        base.CategoryClick();
    }

    /// <summary>Keeps the placed copies, as far as the player still owns them.</summary>
    public override void RefreshList()
    {
        (uint Emblem, int Copies)[] placed = [.. Filled.Select(static place => (place.Emblem, place.FusionCount))];
        // Must come after the copies were noted in an array, because Filled reads the slots only
        // when it is enumerated.
        ResetFusionSlot();
        // One copy stays with the player, so an emblem needs at least two to be listed.
        ShowCards(CUIEmblemSlot.SlotType.FusionList, OwnEmblems.Where(static emblem => emblem.Count > 1)
            .OrderByDescending(static emblem => (emblem.Grade, emblem.Count, emblem.Level, emblem.EmblemID)));
        foreach ((uint emblem, int copies) in placed)
        {
            if (Card(emblem) is { FusionCount: > 0 } card)
            {
                // With 5 copies placed and only 4 still owned, the new card offers 3, so 3 are
                // placed again.
                Place(card, Math.Min(copies, card.FusionCount));
            }
        }
        CheckFusionEmblemCount();
        // Cut to the number of labels, as the loop uses one index for rows, icons and labels.
        // There must be at least as many icons as rows kept here.
        CGameTable.SEmblemPickData[] counted = [.. Fusions
            .Where(static row => row.Emblem_Grade is >= CountedFrom and < (int)EEmblemGrade.EE_MYTH)
            .Take(m_Text_FailCount.Count)];
        for (int i = 0; i < counted.Length; i++)
        {
            m_Image_FailIcon[i].Color = CGameUtility.GetEmblemGradeColor((EEmblemGrade)counted[i].Emblem_Grade);
            // Runs from 0 up to the limit and then starts over: with a limit of 9, 9 failures show
            // 9, 10 show 0 and 23 show 3. The added 1 also keeps the divisor above zero for a
            // limit of 0.
            int fails = Data.m_DicEmblemFailData.GetValueOrDefault(counted[i].Emblem_Grade) % (counted[i].Emblem_Fail_Count + 1);
            m_Text_FailCount[i].Text = $"{fails} / {counted[i].Emblem_Fail_Count}";
        }
    }

    public override void EmblemSlotClick(CUIEmblemSlot slot)
    {
        if (slot.Type == CUIEmblemSlot.SlotType.FusionSlot)
        {
            slot.TakeBackOne();
        }
        else if (FollowGrade(slot) is { } card)
        {
            // Counted in copies, not fusions: at 4 copies for each fusion, 40 may be placed. With
            // empty slots PlacedGrade falls back to the selected category.
            int most = MostFusions * CopiesFor(PlacedGrade);
            if (IsHighest)
            {
                RefuseAll();
            }
            else if (card.FusionCount < 1)
            {
                CNotice.Refuse(CLocalization.GetValue("Text_Fusion_NoneLeft"));
            }
            else if (Placed >= most || !Place(card, 1))
            {
                // Reached both at the limit of copies and when all slots hold other emblems, so
                // the text gets both numbers.
                CNotice.Refuse(CLocalization.Format("Text_Fusion_Most", most, m_EmblemFusionSlot.Count));
            }
        }
        CheckFusionEmblemCount();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Button_Auto.Clicked.Add(SetAutoSelect);
        m_Button_Fusion.Clicked.Add(SetFusion);
        this.Hear(CNetHandler.s_Instance.EmblemsFused, OnFused);
        this.Hear(CNetHandler.s_Instance.ChoiceLost, ResetFusionSlot);
    }

    /// <summary>True if emblems of the shown grade can't be fused any further.</summary>
    private bool IsHighest => Window.SelectCategory != EEmblemGrade.EE_MAX && CopiesFor((int)Window.SelectCategory) == 0;

    private void RefuseAll() => CNotice.Refuse(CLocalization.GetValue(IsHighest ? "Text_EmblemNotFused" : "Text_EmblemNoSpare"));

    /// <summary>
    /// A result of 0 means that the grade can't be fused. Callers that divide by it have to rule
    /// that out first.
    /// </summary>
    private static int CopiesFor(int grade) => Fusions.FirstOrDefault(row => row.Emblem_Grade == grade).Emblem_Combine_Amount;

    private void ResetFusionSlot()
    {
        m_EmblemFusionSlot.ForEach(static place => place.ResetData());
        CheckFusionEmblemCount();
    }

    /// <summary>Returns false if all slots hold other emblems.</summary>
    private bool Place(CUIEmblemSlot card, int copies)
    {
        // Copies of an emblem that is already placed join its slot, so an emblem takes up one slot
        // at most.
        if (Filled.FirstOrDefault(place => place.Emblem == card.Emblem) is { } same)
        {
            same.FusionCount += copies;
        }
        else if (m_EmblemFusionSlot.Find(static place => place.Emblem == 0) is { } free)
        {
            free.SetData_Slot(CUIEmblemSlot.SlotType.FusionSlot, card, copies);
        }
        else
        {
            return false;
        }
        // Done only after a slot has taken the copies, so a failed call changes nothing. Callers
        // must not pass more than the card has: the count stops at 0, while the slot would keep
        // the full number.
        card.FusionCount -= copies;
        return true;
    }

    private void CheckFusionEmblemCount()
    {
        int each = CopiesFor(PlacedGrade);
        m_Text_Info.Text = each > 0 ? CLocalization.Format("Emblem_Compose_text", each) : "";
        // The order matters: the check for a positive amount stops the chain before the remainder
        // would divide by zero. With 4 copies for each fusion, 8 placed copies pass and 6 do not.
        CGameUtility.SetButtonActive(m_Button_Fusion,
            Needs.Choice(Placed > 0)
            ?? Needs.That(each > 0, "Text_EmblemNotFused")
            ?? Needs.That(Placed % each == 0, "ERR_EMBLEM_COMPOSE_COUNT_MISMATCH"));
    }

    /// <summary>Places copies automatically: of the lowest grade with enough copies, those emblems that have the most.</summary>
    private void SetAutoSelect()
    {
        ResetFusionSlot();
        for (int grade = 1; grade < (int)EEmblemGrade.EE_MAX; grade++)
        {
            int each = CopiesFor(grade);
            // Each emblem needs a slot of its own, so only as many emblems are considered as there
            // are slots.
            CNetData.CEmblemData[] most = IsShown(grade)
                ? [.. Data.m_DicEmblemData.GetValueOrDefault(grade, [])
                    .OrderByDescending(static emblem => emblem.Count).Take(m_EmblemFusionSlot.Count)]
                : [];
            int spare = most.Sum(static emblem => Math.Max(0, emblem.Count - 1));
            if (each <= 0 || spare < each)
            {
                continue;
            }
            // Rounded down to whole fusions: 11 spare copies at 4 each give 8, and 50 give 40
            // because of the limit of ten.
            int wanted = Math.Min(spare / each, MostFusions) * each;
            // Comes before the loop, since Card has to find the cards of this grade in the list.
            Window.ChangeCategory((EEmblemGrade)grade);
            foreach (CNetData.CEmblemData emblem in most)
            {
                // For counts of 7, 4 and 2 with 8 wanted, the first emblem gives 6, the second 2
                // and the third none.
                int copies = Math.Min(emblem.Count - 1, wanted);
                if (copies > 0 && Card(emblem.EmblemID) is { } card)
                {
                    Place(card, copies);
                    wanted -= copies;
                }
            }
            break;
        }
        if (Placed == 0)
        {
            RefuseAll();
        }
        CheckFusionEmblemCount();
    }

    private void SetFusion()
    {
        int grade = PlacedGrade;
        // At least 1, so that the divisions below also work for a grade that can't be fused.
        int each = Math.Max(1, CopiesFor(grade));
        // The request names each copy singly: 3 of one emblem and 5 of another become eight
        // entries.
        List<uint> copies = [.. Filled
            .SelectMany(static place => Enumerable.Repeat(place.Emblem, place.FusionCount))
            .Take(MostFusions * each)];
        // Cuts off what doesn't fill a whole fusion: of 10 copies at 4 each, the two from index 8
        // on are dropped.
        copies.RemoveRange(copies.Count / each * each, copies.Count % each);
        if (copies.Count > 0)
        {
            CNetHandler.s_Instance.AskAndWait(() => CNetHandler.s_Instance.cs_emblem_compose_req(grade, copies));
        }
    }

    /// <summary>If the server has refused the fusion, the copies stay where they were placed.</summary>
    private void OnFused(bool done)
    {
        if (done)
        {
            ResetFusionSlot();
        }
    }
}
