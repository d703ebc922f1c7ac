/*
 * Raises a chosen emblem by one level per request and shows what the levels of all emblems add up
 * to. A touched card goes through EmblemSlotClick to SetData, which stores the choice and shows
 * its cost and effects. The button starts the routine Ask, kept in m_WatingEnchantResult; while
 * that field is set, new choices and requests are ignored. The answer reaches EnchantResult, which
 * ends the wait before it redraws, and if the request finishes without one, Ask ends the wait
 * itself. Closing the page or changing the grade also ends it.
 */
using System.Collections;

namespace Tiv;

/// <summary>Levels up an emblem for materials and gold. The levels of all emblems together have an effect as well.</summary>
internal sealed class CUIEmblemEnchantView : EmblemListPage
{
    /// <summary>
    /// The EffectType of those EmblemEffect rows whose Level is compared with the sum of all emblem
    /// levels.
    /// </summary>
    private const int ForLevelsInAll = 2;
    /// <summary>
    /// Seconds: how long the start effect plays before the request is sent, and how long the effect
    /// of the result stays.
    /// </summary>
    private const float StartTime = 1, ResultTime = 1;

    [Widget] private CUIEmblemSlot m_Enchant_Slot = null!;
    [Widget] private List<CUIEmblemEnchantMaterialSlot> m_MaterialSlot = [];
    [Widget] private Effect m_Effect_Start = null!;
    [Widget] private Effect m_Effect_Success = null!;
    [Widget] private Effect m_Effect_Fail = null!;
    [Widget] private Node m_Group_Level = null!;

    /// <summary>Instructions, shown until an emblem is chosen.</summary>
    [Widget] private Node _guide = null!;
    [Widget] private Label m_Text_BeforeLevel = null!;
    [Widget] private Label m_Text_AfterLevel = null!;
    [Widget] private Label m_Text_MaterialCost = null!;
    [Widget] private UIButton m_Button_Enchant = null!;
    [Widget] private CUIListView m_ScrollView_Stat = null!;
    [Widget] private UIToggle m_EnchantEffectToggle = null!;
    [Widget] private UIToggle m_TotalEnchantEffectToggle = null!;
    [Widget] private Node m_Group_TotalEffect = null!;
    [Widget] private Node m_Object_NoEffect = null!;
    [Widget] private Label m_Text_Buff = null!;
    [Widget] private CUIListView m_ScrollView_CompleteEffectList = null!;
    [Widget] private Label m_Text_CompleteEffect = null!;
    [Widget] private UIBarLong m_Slider_CompleteEffect = null!;
    /// <summary>
    /// Null while nothing is chosen. RefreshList replaces it when the player's data holds a
    /// different entry for the same emblem.
    /// </summary>
    private CNetData.CEmblemData? m_SelectEmblemData;
    private Routine? m_WatingEnchantResult;

    private bool IsWaiting => m_WatingEnchantResult != null;

    public override void Open()
    {
        // Clears the old choice before base.Open calls RefreshList, which would otherwise mark it
        // again.
        ResetData();
        m_EnchantEffectToggle.On = true;
        // Called directly so that the two parts match the toggles even if setting the toggle
        // changed nothing.
        ShowBonusPage();
        base.Open();
    }

    public override void Close()
    {
        // Stops Ask. If its first second hasn't passed, the request isn't sent at all; if it has,
        // the answer finds no wait and EnchantResult ignores it.
        EndWait();
        base.Close();
    }

    public override void CategoryClick()
    {
        // The choice goes first, because the base method refreshes the list and would select the
        // emblem's card again.
        ResetData();
        base.CategoryClick();
    }

    public override void RefreshList()
    {
        // Emblems at their highest level are left out, so they have no card to touch here. The
        // tuple sorts by grade, then level, then id, each from high to low.
        ShowCards(CUIEmblemSlot.SlotType.EnchantList, OwnEmblems.Where(static emblem => emblem.Level < emblem.m_TableData.MaxLevel)
            .OrderByDescending(static emblem => (emblem.Grade, emblem.Level, emblem.EmblemID)));
        if (m_SelectEmblemData is { } chosen
            && OwnEmblems.FirstOrDefault(own => own.EmblemID == chosen.EmblemID) is { } own
            && own != chosen)
        {
            SetData(own); // its level may have changed while the line was lost
        }
        // The cards were just created anew, so the mark has to be set again. Without a choice the
        // lookup uses 0, and nothing happens if no card matches.
        Card(m_SelectEmblemData?.EmblemID ?? 0)?.SelectSlot(true);
        RefreshEffectList();
    }

    public override void EmblemSlotClick(CUIEmblemSlot slot)
    {
        // During a wait the choice must not move, or the answer would land on another emblem.
        // FollowGrade may rebuild the cards for a new grade, which also resets the choice, so the
        // card it returns is used from here on instead of the one touched.
        if (!IsWaiting && FollowGrade(slot) is { } card)
        {
            SetData(card.GetSlotData!);
        }
    }

    /// <summary>Called by another page to choose this emblem.</summary>
    public void Choose(uint emblem)
    {
        // Needs the list to be drawn already. An emblem without a card, such as one at its highest
        // level, leaves the choice unchanged.
        if (Card(emblem) is { } card)
        {
            EmblemSlotClick(card);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Button_Enchant.Clicked.Add(SetEnchant);
        m_EnchantEffectToggle.Changed.Add(_ => ShowBonusPage());
        m_TotalEnchantEffectToggle.Changed.Add(_ => ShowBonusPage());
        this.Hear(CNetHandler.s_Instance.EmblemRaised, EnchantResult);
    }

    /// <summary>
    /// Checks materials and gold again without touching the cards or the choice.
    /// </summary>
    protected override void OnDraw() => RefreshMaterialItem();

    private void ResetData()
    {
        // The wait must not outlive the emblem it was started for.
        EndWait();
        m_SelectEmblemData = null;
        m_Enchant_Slot.ClearSlotData();
        m_MaterialSlot.ForEach(static slot => slot.ACTIVE = false);
        m_ScrollView_Stat.ReleaseAllObject();
        (m_Group_Level.ActiveSelf, _guide.ActiveSelf) = (false, true);
        m_Text_MaterialCost.Text = "0";
        m_Text_MaterialCost.Color = Color.White;
        CGameUtility.SetButtonActive(m_Button_Enchant, Needs.Choice(false));
    }

    private void SetData(CNetData.CEmblemData emblem)
    {
        // The old card has to be unmarked before the field is overwritten, since the field is how
        // it is found.
        Card(m_SelectEmblemData?.EmblemID ?? 0)?.SelectSlot(false);
        // There is no next level to show, so the choice is cleared. An emblem with MaxLevel 5
        // shows +4 and +5 while at level 4, and ends up here once raised to 5.
        if (emblem.Level >= emblem.m_TableData.MaxLevel)
        {
            CNotice.Log(CLocalization.GetValue("Err_MaxEnchantSelect"));
            ResetData();
            return;
        }
        m_SelectEmblemData = emblem;
        Card(emblem.EmblemID)?.SelectSlot(true);
        m_Enchant_Slot.SetData_Card(CUIEmblemSlot.SlotType.EnchantSlot, emblem);
        (m_Group_Level.ActiveSelf, _guide.ActiveSelf) = (true, false);
        m_Text_BeforeLevel.Text = $"+{emblem.Level}";
        m_Text_AfterLevel.Text = $"+{emblem.Level + 1}";
        RefreshMaterialItem();
        ShowStats(emblem);
    }

    /// <summary>Shows what the next level costs, and whether the player has it.</summary>
    private void RefreshMaterialItem()
    {
        // Without a choice, the cost and button stay as ResetData left them.
        if (m_SelectEmblemData is not { } emblem)
        {
            return;
        }
        // The row of the current level holds the price of the step out of it: going from 3 to 4 is
        // paid by the row with Level 3. If no row matches, cost is the default value, and the test
        // of cost.Level below keeps the button off.
        CGameTable.SEmblemLevel cost = CGameTable.EmblemLevel.GetKeyList()
            .Select(CGameTable.EmblemLevel.GetValue)
            .FirstOrDefault(row => row.Grade == emblem.Grade && row.Level == emblem.Level);
        // A single & calls both methods even if the first returns false; with && the second slot
        // would keep its old content whenever the first material is short.
        bool enough = m_MaterialSlot[0].SetData((uint)cost.ItemIndex_1, cost.ItemCount_1)
            & m_MaterialSlot[1].SetData((uint)cost.ItemIndex_2, cost.ItemCount_2);
        bool paid = Data.m_PropertyData.Gold >= cost.MoneyValue;
        m_Text_MaterialCost.Text = StringHelper.GroupSeparator(cost.MoneyValue);
        m_Text_MaterialCost.Color = paid ? Color.White : Theme.Current.Color("bad");
        // The first unmet need decides what the button reports. The wait comes first, so a redraw
        // during a request can't enable the button.
        CGameUtility.SetButtonActive(m_Button_Enchant,
            Needs.Ready(!IsWaiting)
            ?? Needs.That(cost.Level > 0, "ERR_EMBLEM_MAX_LEVEL")
            ?? Needs.Materials(enough)
            ?? Needs.Gold(paid));
    }

    private void ShowStats(CNetData.CEmblemData emblem)
    {
        m_ScrollView_Stat.ReleaseAllObject();
        Dictionary<EEffectOptionType, (float Sum, bool Percent)> now = Sums(Effects(emblem.m_TableData, emblem.Level));
        Dictionary<EEffectOptionType, (float Sum, bool Percent)> next = Sums(Effects(emblem.m_TableData, emblem.Level + 1));
        // The union keeps options that exist at one of the two levels alone. One that starts at
        // the next level gets a sum of 0 for now, and one that ends gets 0 for next.
        foreach (EEffectOptionType option in now.Keys.Union(next.Keys).Order())
        {
            // Also guards the lookup below: next[option] would throw for an option that the next
            // level lacks.
            bool stays = next.ContainsKey(option);
            m_ScrollView_Stat.AddObject<CUIEmblemEnchantStatSlot>()
                .SetData(option, now.GetValueOrDefault(option).Sum, next.GetValueOrDefault(option).Sum,
                    stays ? next[option].Percent : now[option].Percent, stays);
        }
    }

    /// <summary>
    /// Adds up effects with the same option, so values of 5 and 3 become one line of 8. Ids missing
    /// from the table are dropped.
    /// </summary>
    private static Dictionary<EEffectOptionType, (float Sum, bool Percent)> Sums(List<uint> effects) => effects
        .Where(CGameTable.EffectData.IsKey)
        .Select(CGameTable.EffectData.GetValue)
        .GroupBy(static effect => effect.Option_Type)
        .ToDictionary(static option => option.Key, static option =>
        {
            // The two speed options keep their amount in Option_Rate, the others in Option_Value.
            float sum = option.Sum(IsSpeed(option.Key) ? static effect => effect.Option_Rate : static effect => effect.Option_Value);
            // One flag has to serve the whole sum, and the last effect of the group supplies it.
            return (sum, option.Last().IsShowPercent);
        });

    private static bool IsSpeed(EEffectOptionType option) =>
        option is EEffectOptionType.EOT_Attack_Speed_Rate or EEffectOptionType.EOT_Run_Speed_Rate;

    private void SetEnchant()
    {
        if (!IsWaiting && m_SelectEmblemData is { } emblem)
        {
            // Disables the button at once, before the start effect has played and the request goes
            // out.
            CGameUtility.SetButtonActive(m_Button_Enchant, Needs.AMoment);
            m_WatingEnchantResult = StartRoutine(Ask(emblem.EmblemID));
        }
    }

    /// <summary>Sends the request and waits for the answer. The wait also ends if the line is lost.</summary>
    private IEnumerator Ask(uint emblem)
    {
        m_Effect_Start.Node.ActiveSelf = true;
        yield return Wait.Seconds(StartTime);
        // The result may be null. The condition below then holds immediately, just as it does once
        // a request is no longer under way.
        OpenRequest? request = CNetHandler.s_Instance.Watch(() => CNetHandler.s_Instance.cs_emblem_levelup_req(emblem));
        request?.Cover();
        yield return Wait.Until(() => request is not { IsUnderWay: true });
        // Reached when the request finished without EnchantResult having ended the wait, since
        // that would have stopped this routine. Although EndWait stops this same routine, the code
        // after it still runs, because an iterator gives up control only at a yield. The refresh
        // has to follow, as it keeps the button off while IsWaiting is true.
        EndWait();
        RefreshMaterialItem();
    }

    private void EndWait()
    {
        // Also called when no wait is under way; the routine is null then, and the effects are
        // hidden all the same.
        StopRoutine(m_WatingEnchantResult);
        m_WatingEnchantResult = null;
        HideEffects();
    }

    private void HideEffects()
    {
        // Drops a call still pending from the last result, so that hiding early, for example when
        // the page closes, leaves none to run later.
        CancelCalls(HideEffects);
        m_Effect_Start.Node.ActiveSelf = m_Effect_Success.Node.ActiveSelf = m_Effect_Fail.Node.ActiveSelf = false;
    }

    private void EnchantResult((bool Success, CNetData.CEmblemData? Emblem) answer)
    {
        // An answer that comes after the page was closed or the choice reset must not bring the
        // emblem back.
        if (!IsWaiting)
        {
            return;
        }
        // Comes before the redraw, so that the button is judged without a wait, and before the
        // result's effect is switched on, because EndWait hides all three effects.
        EndWait();
        if (answer.Emblem is { } emblem)
        {
            if (!answer.Success)
            {
                CNotice.Log(CLocalization.GetValue("Text_EmblemNotRaised"));
            }
            // The choice is updated first so that RefreshList marks the right card. Both precede
            // the effect below: at the highest level SetData calls ResetData, which hides the
            // effects again.
            SetData(emblem); // deselects an emblem that can't be levelled any further
            RefreshList();
            (answer.Success ? m_Effect_Success : m_Effect_Fail).Node.ActiveSelf = true;
            CallAfter(ResultTime, HideEffects);
        }
        // Without an emblem in the answer this is the one update that happens, and it gives the
        // button its state back.
        RefreshMaterialItem();
    }

    private void ShowBonusPage()
    {
        m_ScrollView_CompleteEffectList.ACTIVE = m_EnchantEffectToggle.On;
        m_Group_TotalEffect.ActiveSelf = m_TotalEnchantEffectToggle.On;
    }

    /// <summary>Lists the effects for the levels of all emblems together, and the sum of those already reached.</summary>
    private void RefreshEffectList()
    {
        // Counts the emblems of all grades, not just those of the grade shown in the list.
        int total = Data.m_DicEmblemData.Values.SelectMany(static emblems => emblems).Sum(static emblem => emblem.Level);
        // The steps keep the order of the table's keys, and the last one is taken as the highest
        // below, so levels have to rise with the keys.
        CGameTable.SEmblemEffect[] steps = [.. CGameTable.EmblemEffect.GetKeyList()
            .Select(CGameTable.EmblemEffect.GetValue)
            .Where(static row => row.EffectType == ForLevelsInAll)];
        m_ScrollView_CompleteEffectList.ReleaseAllObject();
        foreach (CGameTable.SEmblemEffect step in steps)
        {
            m_ScrollView_CompleteEffectList.AddObject<CUIEmblemCollectionCompleteEffectSlot>().SetData(step, total >= step.Level);
        }
        int highest = steps.Length > 0 ? steps[^1].Level : 0;
        m_Slider_CompleteEffect.Init(highest, total);
        m_Text_CompleteEffect.Text = CLocalization.Format("EmblemDuctility_Lv", total);
        // Scrolls by the share of steps reached: with 1 of 4 reached the position is 0.75, with
        // none 1 and with all 0. The cast prevents an integer division, which would drop the
        // fraction.
        m_ScrollView_CompleteEffectList.SetPosition(steps.Length > 1
            ? 1 - steps.Count(step => total >= step.Level) / (float)steps.Length
            : 1);
        // Collects the effects of every step reached, not just the highest, so the bonuses add up.
        // A buff missing from the table contributes nothing.
        List<uint> effects = [.. steps.Where(step => total >= step.Level).SelectMany(static step => Effects(step.Buff))];
        m_Text_Buff.Text = CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
        m_Object_NoEffect.ActiveSelf = effects.Count == 0;
    }
}

/// <summary>A material, and how many pieces the player has.</summary>
internal sealed class CUIEmblemEnchantMaterialSlot : CUIBase
{
    [Widget] private Picture m_Image_BG = null!;
    [Widget] private Picture m_Image_Icon = null!;
    [Widget] private Label m_Text_Count = null!;
    [Widget] private UIButton m_Button_Icon = null!;
    [Widget] private UIButton m_Button_Make = null!;
    private uint m_ItemIndex;

    /// <summary>Returns true if the player has enough. The slot is hidden if no item is needed.</summary>
    public bool SetData(uint itemIndex, int itemCount)
    {
        m_ItemIndex = itemIndex;
        ACTIVE = itemIndex != 0;
        // Hidden on each update; a touch on the icon brings it back through ShowItem if the item
        // can be made.
        m_Button_Make.Node.ActiveSelf = false;
        if (CGameTable.ItemData.GetValue(itemIndex) is not { } item)
        {
            // Index 0 means that nothing is needed and counts as enough. Any other index without a
            // row counts as missing, which keeps the level-up button off.
            return itemIndex == 0;
        }
        int owned = CNetData.s_Instance.GetItemTotleCount(itemIndex);
        m_Image_BG.Color = CGameUtility.GetItemGradeColor(item.Grade);
        m_Image_Icon.Sprite = CSpriteAtlas.GetItemSprite(item.m_Icon_Img);
        m_Text_Count.Text = $"{StringHelper.GroupSeparator(owned)} / {StringHelper.GroupSeparator(itemCount)}";
        m_Text_Count.Color = owned >= itemCount ? Color.White : Theme.Current.Color("bad");
        return owned >= itemCount;
    }

    protected override void OnCreate()
    {
        m_Button_Icon.Clicked.Add(ShowItem);
        // The index is read at the click, so the recipe belongs to the item set last.
        m_Button_Make.Clicked.Add(() => CUIItemMakePopup.OpenRecipe(m_ItemIndex, 0, null));
    }

    private void ShowItem()
    {
        if (CGameTable.ItemData.GetValue(m_ItemIndex) is { } item)
        {
            CUIManager.s_Instance.ItemNameToolTip(item.Name, Node.Get<UIBox>()!);
            // The button appears only for items that have a recipe under this key.
            m_Button_Make.Node.ActiveSelf = CGameTable.ItemMake.IsKey(m_ItemIndex, 0);
        }
    }
}

/// <summary>An effect of the emblem, now and at the next level.</summary>
internal sealed class CUIEmblemEnchantStatSlot : CUIBase
{
    private static readonly Color s_next = CGameUtility.RGBToColor(175, 255, 0);

    [Widget] private Label m_Text_StatName = null!;
    [Widget] private Label m_Text_BeforeStat = null!;
    [Widget] private Label m_Text_AfterStat = null!;

    public void SetData(EEffectOptionType type, float before, float after, bool percent, bool stays)
    {
        m_Text_StatName.Text = CLocalization.GetValue(type);
        m_Text_BeforeStat.Text = Value(type, before, percent);
        m_Text_AfterStat.Text = Value(type, after, percent);
        // The highlight marks options that the next level has; one that is lost there stays white
        // and shows zero.
        m_Text_AfterStat.Color = stays ? s_next : Color.White;
    }

    /// <summary>
    /// Zero is written out here instead of being formatted, for options that exist at only one of
    /// the two levels.
    /// </summary>
    private static string Value(EEffectOptionType type, float value, bool percent) =>
        value != 0
            ? CGameUtility.GetEffectTextValue(type, value, percent, floatConvert: false, withLabel: false).Trim()
            : percent ? "+0%" : "+0";
}

/// <summary>An effect that is reached with a certain number of levels or collections.</summary>
internal sealed class CUIEmblemCollectionCompleteEffectSlot : CUIBase
{
    [Widget] private Node m_Group_On = null!;
    [Widget] private Label m_Text_Count = null!;
    [Widget] private Label m_Text_Effect = null!;

    public void SetData(CGameTable.SEmblemEffect row, bool complete)
    {
        m_Group_On.ActiveSelf = complete;
        m_Text_Count.Text = StringHelper.GroupSeparator(row.Level);
        // A step whose buff has no row still appears with its level, but without a text.
        m_Text_Effect.Text = CGameTable.BuffData.TryGet(row.Buff, out var known)
            ? CGameUtility.AddEffectOptionListtoString([.. known.Effect_Id], "\n", floatConvert: false)
            : "";
        m_Text_Effect.Tint = Theme.Current.Color(complete ? "text.strong" : "text.soft");
    }
}
