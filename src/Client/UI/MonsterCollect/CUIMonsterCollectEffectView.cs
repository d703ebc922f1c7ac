/*
 * Fills the panel beside the book and passes its button taps to the CUIMonsterCollectView above
 * it. SetMonsterCollectEffectData decides which toggles and buttons a page offers, ShowPanel turns
 * the toggles into visible panels, and OnDraw refills the contents. The bag list reads page, area,
 * fusion tab and selection from the view and makes one slot per stack. A tap on a slot goes back
 * to the view as SelectInvenItem, so neither the list nor its slots change the selection
 * themselves.
 */
using static Tiv.MONSTERVIEW_TYPE;

namespace Tiv;

/// <summary>The panel beside the book: the cards in the bag, or the effects of the registered ones, and buttons for the other pages.</summary>
internal sealed class CUIMonsterCollectEffectView : CUIBase
{
    [Widget] private UIToggle m_CardionToggle = null!;
    [Widget] private UIToggle m_CollectionToggle = null!;
    [Widget] private UIToggle m_RegistrationToggle = null!;
    [Widget] private CUIMonsterCollectInvenEffect m_CollectInven = null!;
    [Widget] private CUIItemCollectEffect m_CollectEffect = null!;
    [Widget] private CUIItemCollectRegistrationEffect m_RegistrationEffect = null!;
    [Widget] private UIButton m_FusionBtn = null!;
    [Widget] private UIButton m_RegistAllBtn = null!;
    [Widget] private UIButton m_BackBtn = null!;
    [Widget] private UIButton m_AutoSelectLockBtn = null!;
    [Widget] private UIButton m_AutoSelectAllBtn = null!;

    /// <summary>
    /// Looked up through the node tree at each use, so this panel has to sit somewhere below a
    /// CUIMonsterCollectView.
    /// </summary>
    private CUIMonsterCollectView View => Node.GetAbove<CUIMonsterCollectView>()!;

    /// <summary>On the pages where cards are chosen, only the cards in the bag are shown.</summary>
    public void SetMonsterCollectEffectData(MONSTERVIEW_TYPE page)
    {
        bool list = page == MONSTERVIEW_LIST;
        m_CardionToggle.On = true; // must come first: hidden toggles don't hear that they go off
        m_FusionBtn.Node.ActiveSelf = m_RegistAllBtn.Node.ActiveSelf = list;
        m_CollectionToggle.Node.ActiveSelf = m_RegistrationToggle.Node.ActiveSelf = list;
        m_BackBtn.Node.ActiveSelf = !list;
        m_AutoSelectLockBtn.Node.ActiveSelf = m_AutoSelectAllBtn.Node.ActiveSelf = page == MONSTERVIEW_COMPOSE;
        // Called directly, so that the panels match the toggles even if setting the card toggle
        // raised no change.
        ShowPanel();
    }

    /// <summary>
    /// Fills the three panels whichever of them is showing, so that a toggle only has to switch
    /// visibility.
    /// </summary>
    protected override void OnDraw()
    {
        m_CollectInven.InitInvenData(View);
        m_CollectEffect.SetMonsterData();
        m_RegistrationEffect.SetMonsterData();
    }

    protected override void OnCreate()
    {
        m_CardionToggle.Changed.Add(_ => ShowPanel());
        m_CollectionToggle.Changed.Add(_ => ShowPanel());
        m_RegistrationToggle.Changed.Add(on =>
        {
            // The panel becomes active before its own toggles are reset. The reset is left out
            // when this toggle goes off.
            ShowPanel();
            if (on)
            {
                m_RegistrationEffect.ResetToggle();
            }
        });
        m_FusionBtn.Clicked.Add(() => View.SetCollectView(MONSTERVIEW_COMPOSE));
        m_RegistAllBtn.Clicked.Add(() => View.SetCollectView(MONSTERVIEW_REGISTER_ALL));
        m_BackBtn.Clicked.Add(() => View.SetCollectView(MONSTERVIEW_LIST));
        m_AutoSelectLockBtn.Clicked.Add(() => View.AutoComposeSlot(all: false));
        m_AutoSelectAllBtn.Clicked.Add(() => View.AutoComposeSlot(all: true));
    }

    private void ShowPanel()
    {
        m_CollectInven.ACTIVE = m_CardionToggle.On;
        m_CollectEffect.ACTIVE = m_CollectionToggle.On;
        m_RegistrationEffect.ACTIVE = m_RegistrationToggle.On;
    }
}

/// <summary>The cards in the bag that can be used on this page, without those already chosen.</summary>
internal sealed class CUIMonsterCollectInvenEffect : CUIBase
{
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_txtEmpty = null!;

    public void InitInvenData(CUIMonsterCollectView view)
    {
        m_scrollViewGrid.ReleaseAllObject();
        // False sorts before true, so cards that are not locked in the book come first. Within
        // each half the higher grade leads, and among equal grades the higher card id.
        foreach (CNetData.CItemData card in CardSelection.Held.Where(card => IsOffered(view, card))
            .OrderBy(static card => CGameUtility.IsMonCardLock((int)card.m_item_index))
            .ThenByDescending(CardSelection.GradeOf)
            .ThenByDescending(static card => card.m_item_index))
        {
            m_scrollViewGrid.AddObject<CUIMonsterCollectInvenEffectSlot>().SetInvenData(card, view.Selection.Left(card));
        }
        m_txtEmpty.Node.ActiveSelf = m_scrollViewGrid.ListCount == 0;
        // Tells an empty bag from a filter that lets nothing through: with five cards held and
        // none of the chosen grade, the text says that none fits.
        m_txtEmpty.Text = CLocalization.GetValue(CardSelection.Held.Any() ? "Text_MonsterCollect_NoneFits" : "Text_MonsterCollect_NoCards");
    }

    /// <summary>
    /// The fusion tab is the grade plus 1, so a card of grade 2 is offered on tab 3 and on tab 0.
    /// For registering many, a card is left out if its entry is locked or its effect has the
    /// highest grade, since a new draw could not improve it. The list page goes by area.
    /// </summary>
    private static bool IsOffered(CUIMonsterCollectView view, CNetData.CItemData card) => view.Page switch
    {
        MONSTERVIEW_COMPOSE => view.FusionTab == 0 || CardSelection.GradeOf(card) + 1 == view.FusionTab,
        MONSTERVIEW_REGISTER_ALL => !CGameUtility.IsMonCardLock((int)card.m_item_index)
            && CNetData.s_Instance.GetEffectGrade(card.m_item_index) != MONSTERREGISTER_GRADE.MONSTERREGISTER_LEGEND,
        _ => view.Area == 0 || CardSelection.Row(card).AreaGroupId == view.Area,
    };
}

/// <summary>A stack of cards in the bag.</summary>
internal sealed class CUIMonsterCollectInvenEffectSlot : CUIBase
{
    [Widget] private CUISlotBase m_ItemSlot = null!;
    [Widget] private Label m_ItemCntText = null!;
    [Widget] private Node m_ItemLockImage = null!;
    [Widget] private Node m_AlarmImage = null!;
    [Widget] private UIButton m_Button = null!;
    /// <summary>
    /// Read by the button's handler at the moment of the tap, so SetInvenData must have run before
    /// the slot can be touched.
    /// </summary>
    private CNetData.CItemData m_MonsterData = null!;

    /// <summary>
    /// The number shown is left, not the stack's own count, so that copies already chosen are not
    /// offered again.
    /// </summary>
    public void SetInvenData(CNetData.CItemData card, int left)
    {
        m_MonsterData = card;
        NAME = $"Slot {card.m_item_index}";
        m_ItemSlot.SetIcon(card.m_item_index, EEquipType.ET_None, 1, 0, false, false);
        m_ItemCntText.Text = StringHelper.GroupSeparator(left);
        m_ItemLockImage.ActiveSelf = CGameUtility.IsMonCardLock((int)card.m_item_index);
        // Marks a card that has no entry in the book yet.
        m_AlarmImage.ActiveSelf = CNetData.s_Instance.GetMonColData(card.m_item_index) == null;
    }

    protected override void OnCreate() =>
        m_Button.Clicked.Add(() =>
            Node.GetAbove<CUIMonsterCollectView>()!.SelectInvenItem(m_MonsterData.m_item_index, m_MonsterData.m_item_uid));
}
