/*
 * Holds the chosen item and scroll and decides what the player may do with them at each stage of
 * an enchantment. Clicks pass through OnEventBaseSlotClick to Choose, SetItem and SetMaterial,
 * which turn away pairs that don't go together; OnDraw then drops what has left the bag and shows
 * the rest. The kind of enchantment isn't stored but follows from the scroll, so a change of
 * scroll can also change which rules apply to the item. The stage in _step guards all this: the
 * choice and the page stay fixed until the result is known, and a new enchantment waits for
 * Choosing. UIInitial has to run first, as it makes the slots and registers for the server's
 * answers.
 */
using System.Collections;
using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>
/// Improves items, or breaks them. The first page enchants one item with one scroll, the second up to twenty items together. The
/// bag beside it shows only what can be used.
/// </summary>
[Window(UI_UID.Enchant, "UI/EnchantWindow", Layer.Full, Button = "Btn_Enchant", Level = 6,
    Content = [ContentDefine.CONTENT_ENCHANT, ContentDefine.CONTENT_SOULENCHANT])]
internal sealed partial class CUIEnchant : CUIGroupWindow, IInvenFilter, IResultShow
{
    /// <summary>
    /// These numbers go to the bag's SelectTab and come back as _nTab in VisibleCheck, so they must
    /// agree with the order of the bag's tabs.
    /// </summary>
    private const int GearTab = 1;
    private const int ScrollTab = 2;

    /// <summary>Seconds after a result in which a new enchantment can't begin.</summary>
    private const float RestTime = 0.5f;

    [Widget] private Node inventoryParent = null!;
    [Widget] private Node m_goCoverBlock = null!;
    [Widget] private Node m_objNormalEnchant = null!;
    [Widget] private Node m_objMultiEnchant = null!;
    [Widget] private Node m_trItemSlot = null!;
    [Widget] private Node m_trMaterialSlot = null!;
    [Widget] private Node ImgEquipmentEmpty = null!;
    [Widget] private Node ImgMaterialEmpty = null!;
    [Widget] private Label m_txtItemName = null!;
    [Authored] private Color m_clrEnchantLevelColor = Theme.Current.Color("plus");

    private readonly AnswerWait _wait;
    private EEnchantTap m_selectEnchantTapMode = EEnchantTap.NormalEnchant;
    private CUISlotBase m_itemSlot = null!;
    private CUISlotBase m_materialSlot = null!;
    /// <summary>
    /// Can outlast the item's stay in the bag while a result is pending, because LetGo runs only
    /// once the player knows the result.
    /// </summary>
    private CNetData.CItemData? m_selectedItem;
    private CNetData.CItemData? m_selectedMaterial;

    /// <summary>Returns to the window from which the player came to enchant an item.</summary>
    private Action? _back;

    /// <summary>
    /// The wait needs this instance and its GiveUp method, which a field initializer can't refer
    /// to, so it is made here.
    /// </summary>
    public CUIEnchant() => _wait = new AnswerWait(this, GiveUp);

    /// <summary>The pages by their number.</summary>
    public enum EEnchantTap { NormalEnchant = 1, MultiEnchant }

    /// <summary>What the scroll does. Without a scroll, equipment is enchanted.</summary>
    public EEnchantType EnchantType => KindOf(CurrScrollType);
    /// <summary>
    /// On the page for many items, the first scroll in the list decides for all of them.
    /// </summary>
    public EItemSubType CurrScrollType =>
        TypeOf(IsMultiEnchantView() ? m_listMaterial.FirstOrDefault() : m_selectedMaterial);

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static long Gold => Data.m_PropertyData.Gold;

    public (CNetData.CItemData? Item, CNetData.CItemData? Scroll) Chosen => (m_selectedItem, m_selectedMaterial);
    /// <summary>
    /// True in Asked, Glowing and Covered, when the item's data may already hold a result that the
    /// player hasn't seen.
    /// </summary>
    public bool KeepsSecret => !IsEndEnchantEvent;
    public bool IsMultiEnchantView() => m_selectEnchantTapMode == EEnchantTap.MultiEnchant;

    /// <summary>
    /// Once an item is chosen, the scroll tab shows only scrolls that have an effect on it. The
    /// other tabs are judged by the chosen scroll alone.
    /// </summary>
    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) =>
        IsMultiEnchantView()
            ? IsForMany(_item)
            : CUIInven.CanBeEnchanted(EnchantType, CurrScrollType, _nTab, _item)
                && (_nTab != ScrollTab || m_selectedItem == null || Suits(m_selectedItem, TypeOf(_item)));

    /// <summary>The name of an item with its enchant level in front.</summary>
    public string NameOf(CNetData.CItemData item, string prefix = "")
    {
        string colour = CGameUtility.HexConverter(m_clrEnchantLevelColor);
        // An item at level 7 starts with a coloured +7, followed by the prefix and the name from
        // the table.
        return $"<color={colour}>+{item.m_cPower}</color> {prefix}{CGameTable.ItemData.GetValue(item.m_item_index)?.Name}";
    }

    /// <summary>Chooses the scroll, or none. Scrolls used in the bag come here, too.</summary>
    public void SetMaterial(CNetData.CItemData? scroll)
    {
        m_selectedMaterial = scroll;
        // The field is set first, because CurrScrollType reads it. The item is dropped only if it
        // can't take a second such scroll; an item on which the scroll merely has no effect stays
        // here.
        if (m_selectedItem is { } item && RefusesScroll(item, CurrScrollType))
        {
            SetItem(null);
        }
        ChoiceChanged();
    }

    /// <summary>
    /// Takes an item chosen outside this window, with the way back to where the player came from.
    /// Each call replaces the way back, so a call without one drops an earlier one.
    /// </summary>
    public void SetEnchantItemSlot(CNetData.CItemData item, Action? back = null)
    {
        _back = back;
        CUIItemInfoWindow.GetWindow()?.CloseItemInfoAll(true, true);
        SetItem(item);
        StartRoutine(OfferScrolls());
    }

    public override void OpenView(int viewID)
    {
        // The page must not change before the result is known: Answered ignores answers on the
        // page for many items, and the outcome is told according to the page.
        if (IsVisible && !IsEndEnchantEvent)
        {
            return;
        }
        // If the second page is still locked, the player is told the condition and gets the first
        // page instead.
        if (viewID == (int)EEnchantTap.MultiEnchant && !IsMultiEnchantOpen)
        {
            CUIManager.s_Instance.SetMultiEnchantConditionInfo();
            CNotice.Refuse(CLocalization.Format("msg_MultiEnchant_OpenCondition",
                CUIManager.s_Instance.m_strMultiEnchantConditionName, CUIManager.s_Instance.m_nMultiEnchantConditionStep));
            viewID = (int)EEnchantTap.NormalEnchant;
        }
        base.OpenView(viewID);
        ClearEnchantNoticeFx();
        m_objNormalEnchant.ActiveSelf = viewID == (int)EEnchantTap.NormalEnchant;
        m_objMultiEnchant.ActiveSelf = viewID == (int)EEnchantTap.MultiEnchant;
        if ((EEnchantTap)viewID is var page && page != m_selectEnchantTapMode)
        {
            // The mode is set before the bag's tab is selected, because VisibleCheck reads it to
            // filter the items. If the page stays the same, none of this runs and the choice is
            // kept.
            m_selectEnchantTapMode = page;
            SwitchEnchantMode();
            CUIInven.Present?.SelectTab(0, true);
        }
    }

    public override bool Escape() => LeadBack(base.Escape);

    public override void OnCloseButton() => LeadBack(() =>
    {
        base.OnCloseButton();
        return true;
    });

    public override void Close()
    {
        base.Close();
        // Without this, a later visit could lead back to a window that has nothing to do with it.
        _back = null;
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // ShowOutcome and TellInNotice still read the chosen item and scroll, so the choice is
        // frozen until the result is known.
        if (!IsEndEnchantEvent)
        {
            return;
        }
        if (_slot.ItemData is not { } item)
        {
            if (_type != EvT_Inventory) // touching an empty slot of the bag does nothing
            {
                // An empty scroll slot turns the bag to the scrolls, an empty item slot to the
                // gear.
                CUIInven.Present?.SelectTab(_type == Evt_EnchantMaterial ? ScrollTab : GearTab, true);
            }
        }
        else if (IsMultiEnchantView())
        {
            OnEventBaseSlotClickForMultiEnchant(item, _type);
        }
        else if (_type == Evt_EnchantMaterial || item == m_selectedMaterial)
        {
            // Touching a chosen thing takes it out again, whether in its slot or in the bag. This
            // is checked before Choose, which would only choose it once more.
            SetMaterial(null);
        }
        else if (_type == Evt_EnchantItem || item == m_selectedItem)
        {
            SetItem(null);
        }
        else
        {
            Choose(item);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_itemSlot = MakeSlot(m_trItemSlot, "UI/ItemSlot", Evt_EnchantItem);
        m_materialSlot = MakeSlot(m_trMaterialSlot, "UI/BaseSlot", Evt_EnchantMaterial);
        m_btnEnchant.Clicked.Add(ProgressEnchant);
        m_btnSafeMaxBefore.Clicked.Add(() => ChooseDirect(DirectEnchantType.BeforeMax));
        m_btnSafeMax.Clicked.Add(() => ChooseDirect(DirectEnchantType.Max));
        // OnSoulEnchanted takes an active popup for a running automatic enchantment, so it has to
        // start inactive.
        autoEnchantPopup.ACTIVE = false;
        InitialForMany();
        // Answers for a single item end in Answered, which acts only in the stage Asked. During an
        // automatic soul run, they go to the popup instead.
        this.Hear(Net.Enchanted, ResEnchant);
        this.Hear(Net.SafeEnchanted, ResEnchantSafe);
        this.Hear(Net.SoulEnchanted, OnSoulEnchanted);
        this.Hear(Net.MultiEnchanted, ResMultiEnchant);
    }

    /// <summary>The chosen items stay as they are until the player has seen the result.</summary>
    protected override void OnDraw()
    {
        if (IsEndEnchantEvent)
        {
            // Comes before the drawing, so that no slot shows an item that has left the bag.
            LetGo();
            if (IsMultiEnchantView())
            {
                RefreshMultiEnchantView();
            }
            else
            {
                ShowSelection();
            }
        }
        bool free = _step == EStep.Choosing;
        // The cover also stays during the short rest after a result, until Rested sets the stage
        // back to Choosing.
        m_goCoverBlock.ActiveSelf = !free;
        // while the light is shown, the button skips it
        CGameUtility.SetButtonActive(m_btnEnchant, _step == EStep.Glowing ? null : Needs.Ready(free) ?? WhyNotEnchant);
        // The second argument is the first obstacle found, or null if the button can be used. The
        // stage is asked first, so its reason goes before one about the choice.
        CGameUtility.SetButtonActive(m_btnMultiEnchant, Needs.Ready(free) ?? WhyNotEnchantMany);
        CGameUtility.SetButtonActive(m_bntRegistSameItem, Needs.Ready(free) ?? Needs.That(m_listItem.Count > 0, "Err_RuneInstallFail1"));
        // One scroll without any item is enough to clear the choice (0 + 1 > 0), while the button
        // above needs an item.
        CGameUtility.SetButtonActive(m_btnRegistClear, Needs.Ready(free) ?? Needs.Choice(m_listItem.Count + m_listMaterial.Count > 0));
    }

    protected override void OnVisible(bool visible)
    {
        // Runs on showing as well as on hiding, so each visit starts in Choosing. If the window is
        // hidden before a result was seen, EndRun tells it in a notice.
        EndRun();
        // The consent to the risk holds for one visit only.
        _risked = null;
        if (!visible)
        {
            CUIInven.CloseInventory(this);
        }
        else if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(inventoryParent, worldPositionStays: false);
            bag.Open(this, false);
        }
    }

    /// <summary>Leads the player back only if they closed the window themselves. Another page or a journey leads elsewhere.</summary>
    private bool LeadBack(Func<bool> leave)
    {
        // Read before leaving, because Close clears the field. If the window is still visible
        // afterwards, the player isn't led anywhere.
        Action? back = _back;
        bool left = leave();
        if (!IsVisible)
        {
            back?.Invoke();
        }
        return left;
    }

    private static EEnchantType KindOf(EItemSubType scroll) => scroll switch
    {
        EItemSubType.ICT_ENCHANTSCROLL_SOUL => EEnchantType.ET_Soul,
        EItemSubType.ICT_ENCHANTSCROLL_SPIRIT => EEnchantType.ET_Spirit,
        _ => EEnchantType.ET_Equipment,
    };

    private CUISlotBase MakeSlot(Node place, string template, CUISlotBase.EventType type)
    {
        CUISlotBase slot = CUIUtile.AddChildGetComponent<CUISlotBase>(place, template)!;
        // OnEventBaseSlotClick uses this type to tell the item slot, the scroll slot and the bag
        // apart.
        slot.SetSlotEvent(this, type);
        return slot;
    }

    /// <summary>Chooses an item or a scroll. A scroll that has no effect on the chosen item is refused.</summary>
    private void Choose(CNetData.CItemData item)
    {
        // Things that are neither consumables nor equipment are ignored.
        if (CGameUtility.IsConsumption(item.m_item_index))
        {
            if (m_selectedItem is { } thing && !Suits(thing, TypeOf(item)))
            {
                RefuseTogether(thing, item);
            }
            else
            {
                SetMaterial(item);
            }
        }
        else if (CGameUtility.IsEquipment(item.m_item_index))
        {
            // Here the new item wins: the scroll is removed and the item taken. In the opposite
            // case above, the new scroll is refused and the chosen item stays. For example, an
            // item at its last soul grade pushes out a soul scroll.
            if (m_selectedMaterial is { } scroll && !Suits(item, CurrScrollType))
            {
                RefuseTogether(item, scroll);
                // Has to come before SetItem, which judges a locked item by the kind of the
                // scroll. Without the soul or spirit scroll the kind is equipment, and a locked
                // item is not accepted.
                SetMaterial(null);
            }
            SetItem(item);
        }
    }

    private void RefuseTogether(CNetData.CItemData thing, CNetData.CItemData scroll) =>
        CNotice.Refuse(CLocalization.Format("Text_EnchantWrongScroll",
            CGameTable.ItemData.GetValue(scroll.m_item_index)?.Name, NameOf(thing)));

    /// <summary>
    /// No scroll is looked up as index 0. An index without an entry gives ICT_NONE, which KindOf
    /// counts as equipment.
    /// </summary>
    private static EItemSubType TypeOf(CNetData.CItemData? scroll) =>
        CGameTable.ItemData.GetValue(scroll?.m_item_index ?? 0)?.ItemSubType ?? EItemSubType.ICT_NONE;

    /// <summary>True if the scroll has an effect on the item.</summary>
    private static bool Suits(CNetData.CItemData item, EItemSubType scroll) => !RefusesScroll(item, scroll) && KindOf(scroll) switch
    {
        EEnchantType.ET_Soul => !AutoEnchantPopup.IsLastGrade(item),
        EEnchantType.ET_Spirit => CGameTable.SpiritEnchantData.IsKey(item.m_item_index),
        var kind => CGameUtility.IsEquipEnhancementPossible(kind, item.m_item_index, item.m_cPower, scroll),
    };

    /// <summary>True if the item has been under such a scroll already and can't take a second one.</summary>
    private static bool RefusesScroll(CNetData.CItemData item, EItemSubType scroll) =>
        KindOf(scroll) == EEnchantType.ET_Spirit
            ? item.m_bSoulEnchant != 0
            : CGameUtility.UsedHighEnchantScroll(scroll, CGameUtility.GetItemType(item.m_item_index), item.m_bBelong);

    private void SetItem(CNetData.CItemData? item)
    {
        // A locked item can take a soul or a spirit, but for equipment scrolls the slot is left
        // empty instead.
        m_selectedItem = item is { m_blLock: true } && EnchantType == EEnchantType.ET_Equipment ? null : item;
        ChoiceChanged();
    }

    /// <summary>The bag shows only what can be used with the choice, so it is updated.</summary>
    private void ChoiceChanged()
    {
        // A target level belongs to one pair of item and scroll. If it were kept, ProgressEnchant
        // would send the request for a direct enchantment with the next pair.
        _mDirectEnchantType = DirectEnchantType.None;
        if (IsVisible)
        {
            CUIInven.Present?.UpdateTab();
        }
    }

    /// <summary>Removes items that have left the bag from the choice, and a scroll that the chosen item doesn't take any more.</summary>
    private void LetGo()
    {
        // The item goes first, so that the scroll is compared only with an item that is still in
        // the bag.
        if (m_selectedItem is { } item && !IsThere(item))
        {
            SetItem(null);
        }
        // This asks RefusesScroll and not Suits, so a scroll that merely has no more effect, as at
        // the last soul grade, stays here. ClearWhatIsDone deals with that case.
        if (m_selectedMaterial is { } scroll && (!IsThere(scroll) || (m_selectedItem is { } thing && RefusesScroll(thing, TypeOf(scroll)))))
        {
            SetMaterial(null);
        }
        m_listItem.RemoveAll(static item => !IsThere(item));
        m_listMaterial.RemoveAll(static scroll => !IsThere(scroll));
    }

    private static bool IsThere(CNetData.CItemData item) => Data.m_dicInvenItem.ContainsKey(item.m_item_uid);

    private void ShowSelection()
    {
        m_itemSlot.SetItem(m_selectedItem);
        m_materialSlot.SetItem(m_selectedMaterial);
        ImgEquipmentEmpty.ActiveSelf = m_selectedItem == null;
        ImgMaterialEmpty.ActiveSelf = m_selectedMaterial == null;
        m_txtItemName.Text = m_selectedItem == null ? "" : NameOf(m_selectedItem);
        ShowPanel();
        // If nothing is chosen, each uid is compared with null, so none matches.
        CUIInven.Present?.MarkSlots(uid => uid == m_selectedItem?.m_item_uid || uid == m_selectedMaterial?.m_item_uid);
    }

    private IEnumerator OfferScrolls()
    {
        while (!IsVisible)
        {
            yield return null;
        }
        yield return null; // the bag has opened only in this frame
        // The item was set before this routine started, so VisibleCheck already limits the tab to
        // scrolls that suit it.
        CUIInven.Present?.SelectTab(ScrollTab, true);
    }
}
