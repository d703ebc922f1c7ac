/*
 * Runs the page on which up to twenty items climb to one common level. Clicks in the bag fill
 * m_listItem and m_listMaterial, the level buttons set m_nGoalEnchantPower, and cost, chance and
 * scroll count are worked out from these three whenever they are read. DoMultiEnchant checks them
 * and may ask about the risk; ProgressMultiEnchant then moves _step to Asked, starts the routine
 * that shows the outcome and sends the request. ResMultiEnchant stores the answer and moves _step
 * on, which releases the waiting IMultiEnchantResult. That routine plays the lights, opens the
 * result window if needed and ends at Told.
 */
using System.Collections;
using static Tiv.EItemSubType;

namespace Tiv;

/// <summary>The second page: enchants several items of one kind up to the same level.</summary>
internal sealed partial class CUIEnchant
{
    /// <summary>
    /// Limits the chosen items, and is also the number of levels offered while no item is chosen.
    /// </summary>
    private const int ITEMSLOT_MAX_COUNT = 20;
    private const int MATERIALSLOT_MAX_COUNT = 2;

    [Widget] private List<CUIItemSlot> m_listItemSlot = [];
    [Widget] private List<Effect> m_listItemSlotFx = [];
    [Widget] private List<CUISlotBase> m_listMaterialSlot = [];
    [Widget] private List<Effect> m_listMaterialSlotFx = [];

    /// <summary>One button for each level.</summary>
    [Widget] private List<UIToggle> m_listEnchantPowerBtn = [];
    [Widget] private ToggleGroup m_tfNumberPadGroup = null!;
    [Widget] private Button m_btnMultiEnchant = null!;
    [Widget] private Button m_bntRegistSameItem = null!;
    [Widget] private Button m_btnRegistClear = null!;
    [Widget] private Node _guide = null!;
    [Widget] private Label m_txtMultiEnchantSafe = null!;
    [Widget] private Label m_txtMultiEnchantNoSafe = null!;
    [Widget] private Label m_txtMultiEnchantPrice = null!;
    [Widget] private Label m_txtMultiEnchantScroll = null!;
    [Widget] private Label _chanceOfMany = null!;
    [Authored] private float m_fSafeMultiEnchantFxDuration = 2;

    /// <summary>
    /// Kept sorted with the highest level first. The first item stands for the whole list when its
    /// kind, safe level or scroll is needed.
    /// </summary>
    private readonly List<CNetData.CItemData> m_listItem = [];
    private readonly List<CNetData.CItemData> m_listMaterial = [];
    private List<CMultiEnchantResult> m_listMultiEnchantResult = [];
    /// <summary>
    /// The level all items shall reach; 0 means that none is marked, and then no item has any steps
    /// to climb.
    /// </summary>
    private int m_nGoalEnchantPower;
    private uint m_nLastSelectItemIndex;

    /// <summary>The result for one of the items.</summary>
    public sealed class CMultiEnchantResult(bool success, CNetData.CItemData item, int before)
    {
        public bool m_blSuccess => success;
        public CNetData.CItemData m_pEnchantItem => item;
        public int m_nBeforePow => before;

        /// <summary>The level at which the item broke. Its data still show the last level it had reached.</summary>
        public int m_nFailChance => success ? int.MaxValue : item.m_cPower + 1;
    }

    private static bool IsMultiEnchantOpen => Net.MultiEnchant_Require || CUIManager.s_Instance.MultiEnchant_Require;
    /// <summary>
    /// Max throws on an empty list, hence the separate 0.
    /// </summary>
    private int Highest => m_listItem.Count == 0 ? 0 : m_listItem.Max(static item => item.m_cPower);
    private int Held => m_listMaterial.Sum(static scroll => scroll.m_cCnt);

    /// <summary>Every single enchantment that is needed. Each costs one scroll and its gold.</summary>
    private IEnumerable<CGameTable.SItemEnchant?> Climbs => m_listItem.SelectMany(StepsOf);
    /// <summary>
    /// A level without a row costs nothing. The sum is taken as long, since many items times many
    /// levels could exceed int.
    /// </summary>
    private long CostOfMany => Climbs.Sum(static step => (long)(step?.Gold ?? 0));
    /// <summary>
    /// With a safe level of 3, items at 1 and a goal of 3 there is no risk; a goal of 4, or one
    /// item already at 3, makes it risky.
    /// </summary>
    private bool IsManyRisky => Highest >= m_nSafeEnchant || m_nGoalEnchantPower > m_nSafeEnchant;
    /// <summary>
    /// The first reason that applies is the one given. When scrolls are short, the text depends on
    /// whether a slot for another stack is still free.
    /// </summary>
    private string? WhyNotEnchantMany =>
        Needs.That(m_listItem.Count > 0, "Err_RuneInstallFail1")
        ?? Needs.That(m_listMaterial.Count > 0, "Need_Scroll")
        ?? Needs.That(Highest < m_nGoalEnchantPower, "ERR_NO_ENCHANT_LEVEL")
        ?? Needs.That(Held >= Climbs.Count(),
            m_listMaterial.Count < MATERIALSLOT_MAX_COUNT ? "msg_not_enough_material" : "Need_FewerScrolls")
        ?? Needs.Gold(Gold >= CostOfMany);

    /// <summary>The chance of the item that is least likely to succeed.</summary>
    private float ChanceOfMany =>
        m_listItem
            .Select(item => StepsOf(item).Aggregate(1f, static (chance, step) => chance * EnchantRules.Chance(step)))
            .DefaultIfEmpty(1)
            .Min();

    /// <summary>True if the item or scroll can't be used on this page: only ordinary scrolls can, and items that need no other scroll.</summary>
    public static bool IsExceptItemForMultiEnchant(uint index, int level)
    {
        if (CGameUtility.IsEquipment(index))
        {
            int most = EnchantRules.GetEnchantMaxLevel(index);
            // The scroll is judged by the row of the next level, so an item at 3 is checked
            // against row 4. A missing row doesn't exclude the item.
            return level >= most
                || (EnchantRules.Step(index, Math.Min(most, level + 1)) is { } step && !IsForManyScroll(step.Basic_Item_Type));
        }
        // Things that are neither equipment nor consumables come out as false here; IsForMany
        // turns them away by its own check.
        return CGameTable.ItemData.GetValue(index) is CGameTable.SItemDataConsumption scroll && !IsForManyScroll(scroll.ItemSubType);
    }

    private static bool IsForManyScroll(EItemSubType scroll) =>
        EnchantRules.IsNormal(scroll) || scroll is ICT_ENCHANTSCROLL_RELIC_NOR or ICT_ENCHANT_JEWEL_NOR;

    /// <summary>
    /// Has to agree with IsForManyScroll: clicking a scroll throws out the items for which this
    /// gives another kind.
    /// </summary>
    private static EItemSubType ScrollOf(EItemType type) => type switch
    {
        EItemType.IT_WEAPON => ICT_ENCHANTSCROLL_WEA_NOR,
        EItemType.IT_ARMOR => ICT_ENCHANTSCROLL_ARM_NOR,
        EItemType.IT_ACCESSORY => ICT_ENCHANTSCROLL_ACC_NOR,
        EItemType.IT_RELIC => ICT_ENCHANTSCROLL_RELIC_NOR,
        EItemType.IT_JEWEL => ICT_ENCHANT_JEWEL_NOR,
        _ => ICT_NONE,
    };

    /// <summary>Once an item is chosen, the bag shows only items that can be enchanted together with it.</summary>
    private bool IsForMany(CNetData.CItemData item)
    {
        if (item.m_blLock
            || CGameTable.ItemData.GetValue(item.m_item_index) is not { } row
            || IsExceptItemForMultiEnchant(item.m_item_index, item.m_cPower))
        {
            return false;
        }
        CNetData.CItemData? first = m_listItem.FirstOrDefault();
        if (row is CGameTable.SItemDataConsumption)
        {
            // Before an item is chosen any scroll for this page is shown, afterwards just the kind
            // that fits the first item.
            return first == null || row.ItemSubType == ScrollOf(CGameUtility.GetItemType(first.m_item_index));
        }
        return CGameUtility.IsEquipment(row.m_Index)
            && row.m_Enchant_Check
            && (first == null || ClimbsWith(item, first))
            && (CurrScrollType == ICT_NONE
                || CGameUtility.IsEquipEnhancementPossible(EEnchantType.ET_Equipment, item.m_item_index, item.m_cPower, CurrScrollType));
    }

    /// <summary>
    /// One goal, one safe level and one row of buttons serve the whole list, which works because
    /// type, safe level and highest level must match.
    /// </summary>
    private static bool ClimbsWith(CNetData.CItemData item, CNetData.CItemData first) =>
        CGameUtility.GetItemType(item.m_item_index) == CGameUtility.GetItemType(first.m_item_index)
        && EnchantRules.GetSafeEnchantLevel(item.m_item_index) == EnchantRules.GetSafeEnchantLevel(first.m_item_index)
        && EnchantRules.GetEnchantMaxLevel(item.m_item_index) == EnchantRules.GetEnchantMaxLevel(first.m_item_index);

    private void InitialForMany()
    {
        m_tfNumberPadGroup.AllowNone = true;
        m_listItemSlot.ForEach(slot => slot.SetSlotEvent(this, CUISlotBase.EventType.Evt_EnchantItem));
        m_listMaterialSlot.ForEach(slot => slot.SetSlotEvent(this, CUISlotBase.EventType.Evt_EnchantMaterial));
        // The handler ignores which toggle fired and searches the whole row: the fifth button
        // gives 4 + 1 = 5, and no marked button gives -1 + 1 = 0.
        m_listEnchantPowerBtn.ForEach(level => level.Changed.Add(_ => ChooseGoal()));
        m_btnMultiEnchant.Clicked.Add(DoMultiEnchant);
        m_bntRegistSameItem.Clicked.Add(DoRegistSameItem);
        m_btnRegistClear.Clicked.Add(() =>
        {
            CloseMultiEnchant();
            CUIInven.Present?.SelectTab(0, true);
        });
        Net.AskAndWait(Net.cs_multi_enchant_open_check_req);
    }

    /// <summary>Reads which level is marked. The toggle that goes off when another is chosen calls this as well.</summary>
    private void ChooseGoal() => m_nGoalEnchantPower = m_listEnchantPowerBtn.FindIndex(static level => level.On) + 1;

    /// <summary>The item and the scroll chosen on the first page are taken over to the second.</summary>
    private void SwitchEnchantMode()
    {
        EndRun();
        CloseMultiEnchant();
        // Both choices are saved before SetItem and SetMaterial clear the first page; otherwise
        // nothing would be left to take over.
        CNetData.CItemData? item = m_selectedItem;
        CNetData.CItemData? scroll = m_selectedMaterial;
        SetItem(null);
        SetMaterial(null);
        if (!IsMultiEnchantView())
        {
            return;
        }
        if (item != null && !IsExceptItemForMultiEnchant(item.m_item_index, item.m_cPower))
        {
            AddItemDataForMultiEnchant(item);
            m_nLastSelectItemIndex = item.m_item_index;
        }
        // The level given here has no effect, because a scroll is judged by its kind alone.
        if (scroll != null && !IsExceptItemForMultiEnchant(scroll.m_item_index, 1))
        {
            m_listMaterial.Add(scroll);
        }
    }

    private void CloseMultiEnchant()
    {
        m_listItem.Clear();
        m_listMaterial.Clear();
        m_nLastSelectItemIndex = 0;
        ResetMultiEnchantPowerBtn();
    }

    private void ResetMultiEnchantPowerBtn()
    {
        m_nGoalEnchantPower = 0;
        m_listEnchantPowerBtn.ForEach(static level => level.SetQuietly(false));
    }

    private void OnEventBaseSlotClickForMultiEnchant(CNetData.CItemData item, CUISlotBase.EventType type)
    {
        // A click on a slot of this page, or on something in the bag that is already chosen, takes
        // it out. Remove does nothing on the list that doesn't hold it.
        if (type != CUISlotBase.EventType.EvT_Inventory || m_listItem.Contains(item) || m_listMaterial.Contains(item))
        {
            m_listItem.Remove(item);
            m_listMaterial.Remove(item);
        }
        else if (CGameUtility.IsEquipment(item.m_item_index))
        {
            // The newly clicked item wins over a scroll that doesn't suit it: the scrolls go and
            // the item comes in.
            if (CurrScrollType != ICT_NONE
                && !CGameUtility.IsEquipEnhancementPossible(EEnchantType.ET_Equipment, item.m_item_index, item.m_cPower, CurrScrollType))
            {
                m_listMaterial.Clear();
            }
            AddItemDataForMultiEnchant(item);
            m_nLastSelectItemIndex = item.m_item_index;
        }
        else if (CGameTable.ItemData.GetValue(item.m_item_index) is { } scroll
            && IsForManyScroll(scroll.ItemSubType)
            && m_listMaterial.Count < MATERIALSLOT_MAX_COUNT)
        {
            // The newly clicked scroll wins over items and scrolls of another kind, so whatever
            // remains can be enchanted with it.
            m_listItem.RemoveAll(held => ScrollOf(CGameUtility.GetItemType(held.m_item_index)) != scroll.ItemSubType);
            m_listMaterial.RemoveAll(held => CGameTable.ItemData.GetValue(held.m_item_index)?.ItemSubType != scroll.ItemSubType);
            m_listMaterial.Add(item);
        }
        CUIInven.Present?.UpdateTab();
    }

    private void AddItemDataForMultiEnchant(CNetData.CItemData item)
    {
        // Turns away, without a message, an item that is already in, a twenty-first one, a locked
        // one and one at its highest level. DoRegistSameItem relies on this and passes items on
        // unchecked.
        if (m_listItem.Contains(item)
            || m_listItem.Count >= ITEMSLOT_MAX_COUNT
            || item.m_blLock
            || item.m_cPower >= EnchantRules.GetEnchantMaxLevel(item.m_item_index))
        {
            return;
        }
        m_listItem.Add(item);
        // Level and grade are compared with a and b swapped, so they fall, while the index rises:
        // +5 comes before +3, and at equal level the higher grade comes first.
        m_listItem.Sort(static (a, b) =>
            (b.m_cPower, CGameUtility.GetItemGrade(b.m_item_index), a.m_item_index)
                .CompareTo((a.m_cPower, CGameUtility.GetItemGrade(a.m_item_index), b.m_item_index)));
    }

    private void DoRegistSameItem()
    {
        foreach (CNetData.CItemData item in Data.m_dicInvenItem.Values
            .Where(item => item.m_item_index == m_nLastSelectItemIndex && !CUIItemInfo.IsWorn(item))
            .ToArray())
        {
            AddItemDataForMultiEnchant(item);
        }
    }

    /// <summary>
    /// An item at 3 with a goal of 6 gives Range(4, 3), the levels 4, 5 and 6. A goal at or below
    /// the item's level gives no steps, since a negative count would throw.
    /// </summary>
    private IEnumerable<CGameTable.SItemEnchant?> StepsOf(CNetData.CItemData item) =>
        Enumerable.Range(item.m_cPower + 1, Math.Max(0, m_nGoalEnchantPower - item.m_cPower))
            .Select(level => EnchantRules.Step(item.m_item_index, level));

    private void RefreshMultiEnchantView()
    {
        Fill(m_listItemSlot, m_listItem);
        Fill(m_listMaterialSlot, m_listMaterial);
        CUIInven.Present?.MarkSlots(uid =>
            m_listItem.Exists(item => item.m_item_uid == uid) || m_listMaterial.Exists(scroll => scroll.m_item_uid == uid));

        // Has to come before the price, chance and scroll count, because it may reset the goal on
        // which they depend.
        RefreshMultiEnchantPowerBtns();
        CGameUtility.ShowPrice(m_txtMultiEnchantPrice, CostOfMany, Gold);
        // Chances multiply along an item's climb: steps of 0.5 and 0.4 give 0.2. The lowest
        // product in the list is shown, or 1 if the list is empty.
        CGameUtility.ShowChance(_chanceOfMany, ChanceOfMany);
        int scrolls = Climbs.Count();
        m_txtMultiEnchantScroll.Text = $"<color=#{(Held >= scrolls ? "ffffffff" : "da4545ff")}>{scrolls}</color> / {Held}";
        bool any = m_listItem.Count > 0;
        m_txtMultiEnchantSafe.Text = CLocalization.Format("Text_SafeEnchantArea", m_nSafeEnchant);
        _guide.ActiveSelf = !any;
        m_txtMultiEnchantSafe.Node.ActiveSelf = any && !IsManyRisky;
        m_txtMultiEnchantNoSafe.Node.ActiveSelf = any && IsManyRisky;
    }

    private static void Fill<T>(List<T> slots, List<CNetData.CItemData> things) where T : CUISlotBase
    {
        for (int at = 0; at < slots.Count; at++)
        {
            // Slots beyond the end of the list get null, which empties those that held something
            // before.
            slots[at].SetItem(things.ElementAtOrDefault(at));
        }
    }

    private void RefreshMultiEnchantPowerBtns()
    {
        int most = m_listItem.Count == 0
            ? ITEMSLOT_MAX_COUNT
            : m_listItem.Max(static item => EnchantRules.GetEnchantMaxLevel(item.m_item_index));
        // Drops a goal that no longer fits the list, for example 5 after an item at +5 was added.
        if (m_nGoalEnchantPower <= Highest || m_nGoalEnchantPower > most)
        {
            ResetMultiEnchantPowerBtn();
        }
        for (int at = 0; at < m_listEnchantPowerBtn.Count; at++)
        {
            UIToggle level = m_listEnchantPowerBtn[at];
            // Button at stands for level at + 1. With a highest item of +3, the buttons 0 to 2 are
            // off and button 3, level 4, is the first that can be used.
            level.WhyOff = Needs.That(at >= Highest, "ERR_NO_ENCHANT_LEVEL");
            level.Node.ActiveSelf = at < most;
            level.Caption!.Color = Theme.Current.Color(m_listItem.Count > 0 && at < m_nSafeEnchant ? "text.link" : "text.strong");
        }
    }

    private void DoMultiEnchant()
    {
        // Keeps a second press from starting another request while a run is going on.
        if (_step != EStep.Choosing)
        {
            return;
        }
        // Runes have to come out first. Nothing is enchanted on this path, so the player has to
        // press the button again afterwards.
        if (m_listItem.Find(CGameUtility.HasRuneInEquipment) is { } full)
        {
            RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(full.m_item_uid));
        }
        else if (Gold < CostOfMany)
        {
            CUIStoreWindow.Offer(CLocalization.GetValue("msg_no_gold"));
        }
        else if (Held < Climbs.Count())
        {
            CMessageBox.Show(CLocalization.GetValue("msg_not_enough_material"));
        }
        else if (IsManyRisky)
        {
            CMessageBox.Show(CLocalization.GetValue("Text_EnchantManyRiskyAsk"), CMessageBox.EButtonType.OkCancel, answer =>
            {
                // The answer comes later, when the window may be closed or items, scrolls and gold
                // may have changed, so the conditions are tested once more.
                if (answer == CMessageBox.EButtonResult.Ok && IsVisible && WhyNotEnchantMany == null)
                {
                    ProgressMultiEnchant();
                }
            });
        }
        else
        {
            ProgressMultiEnchant();
        }
    }

    private void ProgressMultiEnchant()
    {
        // Must come first: the routine waits just as long as the step is Asked, and
        // ResMultiEnchant accepts an answer in no other step.
        To(EStep.Asked);
        // The levels are copied before the request goes out, because the item data may show new
        // levels once it is answered.
        StartRoutine(IMultiEnchantResult(m_listItem.ToDictionary(static item => item.m_item_uid, static item => (int)item.m_cPower)));
        // Needs at least one stack of scrolls; 0 is sent for the second if there is just one.
        _wait.For(() =>
            Net.cs_multi_enchant_req((short)m_nGoalEnchantPower, m_listMaterial[0].m_item_uid,
                m_listMaterial.ElementAtOrDefault(1)?.m_item_uid ?? 0, m_listItem));
    }

    private void ResMultiEnchant((Protocol.ErrorCode Result, List<(bool Success, CNetData.CItemData Item)> Items) answer)
    {
        // An answer that arrives after the step has moved on or the page was changed is dropped.
        if (_step == EStep.Asked && IsMultiEnchantView())
        {
            _refused = answer.Result != 0;
            To(EStep.Glowing);
            // The 0 is provisional. IMultiEnchantResult puts in the real starting level from its
            // own record.
            m_listMultiEnchantResult = [.. answer.Items.Select(static entry => new CMultiEnchantResult(entry.Success, entry.Item, 0))];
        }
    }

    /// <param name="levels">The level of each item before the enchantment.</param>
    private IEnumerator IMultiEnchantResult(Dictionary<ulong, int> levels)
    {
        while (_step == EStep.Asked)
        {
            yield return null;
        }
        // Kept apart from the field, since a redraw after the items have risen can reset the field
        // to 0 while the routine waits.
        int goal = m_nGoalEnchantPower;
        if (!_refused && levels.Values.Any(level => level < m_nSafeEnchant))
        {
            for (int at = 0; at < m_listItemSlotFx.Count; at++)
            {
                // Lights just the items that started below the safe level. An id missing from
                // levels counts as being at the safe level and stays dark.
                m_listItemSlotFx[at].Node.ActiveSelf = m_listItemSlot[at].ItemData is { } item
                    && levels.GetValueOrDefault(item.m_item_uid, m_nSafeEnchant) < m_nSafeEnchant;
            }
            for (int at = 0; at < m_listMaterialSlotFx.Count; at++)
            {
                m_listMaterialSlotFx[at].Node.ActiveSelf = at < m_listMaterial.Count;
            }
            yield return Wait.Seconds(m_fSafeMultiEnchantFxDuration);
            HideLights();
        }
        if (!_refused && m_nSafeEnchant < goal && m_listMultiEnchantResult.Count > 0)
        {
            // Up to the safe level nothing could fail, so the result begins there.
            List<CMultiEnchantResult> shown = [.. m_listMultiEnchantResult.Select(result =>
                new CMultiEnchantResult(result.m_blSuccess, result.m_pEnchantItem,
                    Math.Max(m_nSafeEnchant, levels.GetValueOrDefault(result.m_pEnchantItem.m_item_uid))))];
            CUIEnchantResultMulti? show = CUIManager.s_Instance.OpenWindow<CUIEnchantResultMulti>();
            To(EStep.Covered);
            // With a safe level of 3 and a goal of 5, items from 1 and 4 count as starting at 3
            // and 4, so the window shows the levels from 3 + 1 = 4 to 5.
            show?.SetResult(shown.Min(static result => result.m_nBeforePow) + 1, goal, shown);
            while (show.Alive() is { IsOver: false })
            {
                yield return null;
            }
        }
        // Reached after a refusal and after a purely safe run too, so the page leaves the run in
        // either case.
        To(EStep.Told);
        ResetMultiEnchantPowerBtn();
        CUIInven.Present?.UpdateTab();
    }

    private void HideLights()
    {
        m_listItemSlotFx.ForEach(static light => light.Node.ActiveSelf = false);
        m_listMaterialSlotFx.ForEach(static light => light.Node.ActiveSelf = false);
    }
}
