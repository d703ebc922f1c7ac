/*
 * Lists the cards of the book by area and shows how complete each area is. Area buttons, the
 * title's dropdown and the sort settings all end in SetAllViewData, which filters and sorts the
 * table into m_DicData and hands it to the scroll view. The scroll view asks for items by card id,
 * and each slot reads the state of its card when it is bound. After an answer from the server,
 * RefreshRows redraws the rows in place, whereas Renew sorts them again but keeps the scroll
 * position. A tap on a row opens the card's panel through Touch.
 */
namespace Tiv;

/// <summary>All creature cards by area, each with the effect that it has drawn.</summary>
internal sealed class CUIMonsterCollectViewList : CUIBase
{
    /// <summary>
    /// New cards by area, kept until the area is opened. The mark on a button depends on whether
    /// the key exists, so an entry has to be removed and not just emptied.
    /// </summary>
    private readonly Dictionary<int, List<int>> _new = [];
    /// <summary>
    /// The order of insertion is the order on screen. The scroll view's lookup is bound to this
    /// very object in OnCreate, so it is cleared and refilled but must not be replaced.
    /// </summary>
    private readonly OrderedDictionary<uint, CUIMonsterCollectData> m_DicData = [];

    /// <summary>Cards that are listed before the others.</summary>
    private List<int> _first = [];

    [Widget] private CUIListView m_UICategoryView = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollViewGrid = null!;
    [Widget] private Label m_MonsterCollectNotice = null!;
    [Widget] private CUIMonsterCollectViewTitle m_ViewTitle = null!;
    [Widget] private CUIMonsterCollectItemInfo m_MonsterCollectItemInfo = null!;

    /// <summary>0 for all areas.</summary>
    public int SelectCategoryIdx { get; private set; }

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>The cards of the selected area or grade. The title shows how many of them are registered.</summary>
    private CGameTable.SMonsterCollect[] Area => [.. CGameTable.MonsterCollection.GetKeyList().Select(CGameTable.MonsterCollection.GetValue)
        .Where(row => SelectCategoryIdx == 0
            ? m_ViewTitle.Type == 0 || (int)row.MonsterGrade == m_ViewTitle.Type - 1
            : row.AreaGroupId == SelectCategoryIdx)];

    private CUIMonsterCollectSort Sort => Node.GetAbove<CUIItemCollect>()!.Search.MonsterSort;

    public void SetCategoryData(int area)
    {
        SelectCategoryIdx = area;
        m_MonsterCollectItemInfo.Close();
        // Has to run before the entry is removed from _new, because it puts those cards first.
        // _first then holds on to them, so they still lead after a Renew although the mark is
        // gone.
        SetAllViewData();
        _new.Remove(area);
        m_UICategoryView.ReleaseAllObject();
        // The default row has Index 0, which the slot shows as the button for all areas. A tap on
        // any of these buttons comes back to this method with the area of the slot.
        m_UICategoryView.AddObject<CUIMonsterCollectCategorySlot>().SetData(default, area == 0, hasNew: false, SetCategoryData);
        foreach (CGameTable.SMonsterCollectArea row in CGameTable.MonsterCollectArea.DicContainer.Values
            .OrderBy(static row => row.LineOrder))
        {
            m_UICategoryView.AddObject<CUIMonsterCollectCategorySlot>()
                .SetData(row, area == (int)row.Index, _new.ContainsKey((int)row.Index), SetCategoryData);
        }
    }

    /// <summary>
    /// Used when the filter or the sorting changes. A card that SendRegistItem had put first loses
    /// that place here.
    /// </summary>
    public void SetAllViewData() => SetAllViewData(_new.GetValueOrDefault(SelectCategoryIdx, []));

    /// <summary>Updates the list without scrolling.</summary>
    public void Renew()
    {
        // Must be read before the list is filled, since SetAllViewData resets the scroll view.
        Vector2 place = m_scrollViewGrid.Place;
        // A card may occur twice in the joined list without harm, as the sorting only asks whether
        // the list contains it.
        SetAllViewData([.. _first, .. _new.GetValueOrDefault(SelectCategoryIdx, [])]);
        m_scrollViewGrid.Place = place;
    }

    /// <summary>Called for a card of the bag: opens its panel and puts it first in the list.</summary>
    public void SendRegistItem(int card, ulong uid)
    {
        // The card leads the list only if it passes the current area and filters. Its panel opens
        // in either case.
        SetAllViewData([card]);
        m_MonsterCollectItemInfo.SetItemData(card, uid);
    }

    /// <summary>
    /// Rows keep their places even if their sort keys have changed: a card that was just registered
    /// stays among the unregistered ones until the list is built again. The title is counted anew.
    /// </summary>
    public void RefreshRows()
    {
        m_scrollViewGrid.Rebind();
        ShowTitle(Area);
    }

    /// <summary>Marks the area of a card that was registered for the first time.</summary>
    public void SetCategoryAlarm(int card)
    {
        // The area that the player is looking at needs no mark. With all areas selected the index
        // is 0, so an area such as 3 does get one.
        if (CGameTable.MonsterCollection.TryGet(card, out var row) && row.AreaGroupId is var area && area != SelectCategoryIdx)
        {
            _new.GetOrCreateValue(area).Add(card);
        }
        // Runs even if nothing was added, because the registration may have completed an area.
        SetCategoryButtons();
    }

    public bool IsEscape()
    {
        // Read before closing, so that the caller learns whether this press of escape had anything
        // to close.
        bool shown = m_MonsterCollectItemInfo.ACTIVE;
        m_MonsterCollectItemInfo.Close();
        return shown;
    }

    /// <summary>Shows a card, even if the player has no copy of it.</summary>
    public void Touch(int card) =>
        m_MonsterCollectItemInfo.SetItemData(card, CardSelection.Held.LastOrDefault(item => item.m_item_index == card)?.m_item_uid ?? 0);

    /// <summary>Called when a copy was registered. If it was the last one, the panel closes.</summary>
    public void KeepMonsterCardInfoUI(int card)
    {
        // Goes by the bag as it is now, so the used copy must already have been taken out of it.
        if (!CardSelection.Held.Any(item => item.m_item_index == card))
        {
            m_MonsterCollectItemInfo.Close();
        }
    }

    protected override void OnCreate()
    {
        m_scrollViewGrid.OnGetItemByKey = m_DicData.GetValueOrDefault;
        m_ViewTitle.Changed.Add(SetAllViewData);
        Sort.Changed.Add(SetAllViewData);
    }

    private void SetCategoryButtons()
    {
        foreach (CUIMonsterCollectCategorySlot slot in m_UICategoryView.List
            .Select(static slot => slot.Get<CUIMonsterCollectCategorySlot>()!))
        {
            slot.Mark(_new.ContainsKey(slot.Area));
        }
    }

    private void SetAllViewData(List<int> first)
    {
        // Remembered for Renew, which builds the list again with the same cards in front.
        _first = first;
        // Read once for both the rows and the title, as every read of Area goes through the whole
        // table. For all areas it obeys the title's dropdown, where type 3 stands for grade 2.
        // Within one area the dropdown is ignored.
        CGameTable.SMonsterCollect[] area = Area;
        m_DicData.Clear();
        // False sorts before true, except in the descending first key. The cards in first
        // therefore lead, then come unregistered ones, then registered ones. Ties go to the higher
        // creature grade, then to cards that are not locked, then to the higher id. With first =
        // [7], card 7 is on top even if it is registered.
        foreach (CGameTable.SMonsterCollect row in area.Where(IsListed)
            .OrderByDescending(row => first.Contains(row.CardId))
            .ThenBy(static row => Data.GetMonColData((uint)row.CardId) != null)
            .ThenByDescending(static row => row.MonsterGrade)
            .ThenBy(static row => CGameUtility.IsMonCardLock(row.CardId))
            .ThenByDescending(static row => row.CardId))
        {
            m_DicData.Add((uint)row.CardId, new CUIMonsterCollectData(row.CardId));
        }
        m_scrollViewGrid.SetDicItems(m_DicData, reset: true);
        m_MonsterCollectNotice.Node.ActiveSelf = m_DicData.Count == 0;
        // Counts the area before IsListed has filtered it, so the rate does not change with the
        // sort settings.
        ShowTitle(area);
    }

    private void ShowTitle(CGameTable.SMonsterCollect[] area) =>
        m_ViewTitle.SetData(SelectCategoryIdx, area.Count(static row => Data.GetMonColData((uint)row.CardId) != null), area.Length);

    private bool IsListed(CGameTable.SMonsterCollect row)
    {
        // Type 0 lets every grade through. Otherwise the distance from EMS_NORMAL is the grade
        // wanted: EMS_NORMAL + 2 lists effects of grade 2. Unregistered cards have a negative
        // grade and are tested on their own.
        int type = (int)Sort.MonsterCollectSortType;
        int grade = (int)Data.GetEffectGrade((uint)row.CardId);
        bool isOfType = type == (int)EMONSTERSORTDROPDWON_TYPE.EMS_UNREGIST
            ? grade < 0
            : grade == type - (int)EMONSTERSORTDROPDWON_TYPE.EMS_NORMAL;
        // The option filter applies to each type, 0 included. A card whose effect group is unknown
        // is tested with an empty list of options.
        return (type == 0 || isOfType)
            && CUIMonsterCollectSort.Filter.Passes(CGameTable.MonsterCollectRandom.m_dicOptionIdx.GetValueOrDefault(row.EffectGroupId, []));
    }
}

/// <summary>
/// Carries just the id. The slot looks up everything else when it is bound, so Rebind shows new
/// data without new items.
/// </summary>
internal sealed class CUIMonsterCollectData(int card) : CBaseScrollItem
{
    public int CardId => card;
}

/// <summary>The button of an area, or of all areas.</summary>
internal sealed class CUIMonsterCollectCategorySlot : CUIBase
{
    [Widget] private Label m_Text = null!;
    [Widget] private Node m_AlarmImage = null!;
    [Widget] private Node m_BgImage = null!;
    [Widget] private Node m_CompleteImage = null!;
    [Widget] private UIButton m_Button = null!;
    private Action<int>? _chosen;

    public int Area { get; private set; }

    public void SetData(CGameTable.SMonsterCollectArea row, bool selected, bool hasNew, Action<int> chosen)
    {
        (Area, _chosen) = ((int)row.Index, chosen);
        NAME = $"Area {Area}";
        m_Text.Text = Area == 0 ? CLocalization.GetValue("Text_All") : row.AreaText;
        m_BgImage.ActiveSelf = selected;
        Mark(hasNew);
    }

    public void Mark(bool hasNew)
    {
        m_AlarmImage.ActiveSelf = hasNew;
        // Worked out at every call, as an area can become complete without its mark changing. With
        // 3 of 4 cards registered it stays hidden, and the button for all areas doesn't show it.
        m_CompleteImage.ActiveSelf = Area != 0 && CGameTable.MonsterCollection.m_dicGroupList.GetValueOrDefault(Area, [])
            .TrueForAll(static card => CNetData.s_Instance.GetMonColData((uint)card.CardId) != null);
    }

    /// <summary>
    /// Reads Area and _chosen at the moment of the tap, so the handler is added once and follows
    /// later calls of SetData.
    /// </summary>
    protected override void OnCreate() => m_Button.Clicked.Add(() => _chosen?.Invoke(Area));
}

/// <summary>A card in the book.</summary>
internal sealed class CUIMonsterCollectViewSlot : CUIScrollSlotBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_TitleText = null!;
    [Widget] private Label m_EffectText = null!;
    [Widget] private UIButton m_LockButton = null!;
    [Widget] private Node m_LockImg = null!;
    [Widget] private Node m_OpenImg = null!;
    [Widget] private Node m_CompleteBGImg = null!;
    [Widget] private Node m_ItemBGImg = null!;
    [Widget] private UIButton m_Button = null!;
    private int m_CardIdx;

    private CNetData.CMonsterCollectionData? Entry => CNetData.s_Instance.GetMonColData((uint)m_CardIdx);

    /// <summary>
    /// Slots are bound again to other cards, so each picture and text is set in both directions and
    /// nothing is left over from the card before.
    /// </summary>
    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // Set first, because Entry and both button handlers look up the card by this field. An
        // item of another kind gives 0, and an id that is not in the table leaves the slot's
        // contents untouched.
        m_CardIdx = (_item as CUIMonsterCollectData)?.CardId ?? 0;
        if (!CGameTable.MonsterCollection.TryGet(m_CardIdx, out var row))
        {
            return;
        }
        MONSTERREGISTER_GRADE grade = CNetData.s_Instance.GetEffectGrade((uint)m_CardIdx);
        Node.Name = $"Card {m_CardIdx}";
        m_ItemSlot.SetIcon((uint)m_CardIdx, EEquipType.ET_None, 1, 0, false, false);
        m_TitleText.Text = row.MonsterName;
        m_EffectText.Text = Entry is { } entry
            ? CGameUtility.EffectListtoString([(uint)entry.m_nEffectID], "\n")
            : CLocalization.GetValue("Text_ItemCollect_NotRegister");
        m_EffectText.Color = Entry != null ? CGameUtility.GetEffectGradeTextColor(grade) : Theme.Current.Color("text.soft");
        m_LockButton.Node.ActiveSelf = Entry != null;
        // Without an entry, m_byLock is null and equals neither 1 nor 0, so both the closed and
        // the open lock are hidden.
        m_LockImg.ActiveSelf = Entry?.m_byLock == 1;
        m_OpenImg.ActiveSelf = Entry?.m_byLock == 0;
        m_CompleteBGImg.ActiveSelf = grade == MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND;
        m_ItemBGImg.ActiveSelf = Entry == null;
    }

    protected override void OnCreate()
    {
        m_Button.Clicked.Add(() => Node.GetAbove<CUIMonsterCollectViewList>()!.Touch(m_CardIdx));
        // Asks for the opposite of the present state: 1 becomes 0, anything else becomes 1. The
        // picture doesn't change here but when the answer raises MonsterCardLocked and the rows
        // are bound again.
        m_LockButton.Clicked.Add(() => CNetHandler.s_Instance.cs_monster_card_lock_req(m_CardIdx, (byte)(Entry?.m_byLock == 1 ? 0 : 1)));
    }
}

/// <summary>
/// How many cards of an area are registered, and the effect of a complete area. For all areas together, the player can filter by
/// the grade of creatures.
/// </summary>
internal sealed class CUIMonsterCollectViewTitle : CUIBase
{
    /// <summary>
    /// The position in this array is Type: 0 for all, then the creature grade plus 1. The order
    /// must follow the values of MonsterGrade, because the list compares the grade with Type - 1.
    /// </summary>
    private static readonly string[] s_types =
    [
        "Text_All", "Text_Achieve_MonsterGrade_None", "Text_Achieve_MonsterGrade_Elite",
        "Text_Achieve_MonsterGrade_Boss", "Text_Achieve_MonsterGrade_Premium",
    ];

    [Widget] private Label m_TitleText = null!;
    [Widget] private Label m_RateText = null!;
    [Widget] private UIBarLong m_EffectSlider = null!;
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Node m_ItemSlotObj = null!;
    [Widget] private UIButton m_SortType = null!;
    [Widget] private Label m_SortTypeText = null!;
    [Widget] private CUIDropdownList m_SortType_ScrollRect = null!;

    public Signal Changed { get; } = new();

    /// <summary>0 for all grades of creatures, otherwise the grade plus 1.</summary>
    public int Type => m_SortType_ScrollRect.SelectedIndex;

    public void SetData(int area, int registered, int total)
    {
        m_RateText.Text = CUIItemCollectView.Rate(registered, total);
        // Takes the total first, the other way round from Rate.
        m_EffectSlider.Init(total, registered);
        m_SortType.Node.ActiveSelf = area == 0;
        m_SortTypeText.Text = CLocalization.GetValue(s_types[Type]);
        // Choosing an entry raises Changed, which leads back here through the list, so this also
        // closes the dropdown after a choice.
        m_SortType_ScrollRect.Close();
        // Hidden first, because the return below leaves all areas, and an area that is not in the
        // table, without a reward.
        m_ItemSlotObj.ActiveSelf = false;
        if (area == 0 || !CGameTable.MonsterCollectArea.TryGet(area, out var row))
        {
            string cards = CLocalization.GetValue("Text_ItemCollect_Category_Monster");
            m_TitleText.Text = CLocalization.Format("Text_ItemCollect_RateText", cards);
            return;
        }
        m_TitleText.Text = row.RewardEffectId != 0
            ? CLocalization.Format("Text_Pair", row.AreaText, CGameUtility.EffectListtoString([row.RewardEffectId], "\n"))
            : row.AreaText;
        // An area has a reward to show only if both its kind and its count are set.
        m_ItemSlotObj.ActiveSelf = row.eRewardType != 0 && row.RewardCnt != 0;
        if (row.eRewardType == ERewardType.ITEM)
        {
            m_ItemSlot.SetIcon(row.RewardId, EEquipType.ET_None, row.RewardCnt, 0, false, false);
        }
        else
        {
            // The cast keeps the number, so it relies on both enums using the same number for the
            // same kind of reward.
            m_ItemSlot.SetIcon((EPropertType)row.eRewardType, row.RewardCnt);
        }
    }

    protected override void OnCreate()
    {
        m_SortType_ScrollRect.Initialize();
        Array.ForEach(s_types, key => m_SortType_ScrollRect.AddItem(CLocalization.GetValue(key)));
        // Added after the entries, so that filling the dropdown can't raise Changed.
        m_SortType_ScrollRect.OnDropdownListItemChanged(_ => Changed.Raise());
        m_SortType_ScrollRect.OpenFrom(m_SortType);
    }
}
