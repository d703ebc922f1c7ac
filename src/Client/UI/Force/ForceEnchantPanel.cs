/*
 * Collects items in materials and sends them to the server as food for one force. Open clears the
 * choice and borrows the bag; clicks on slots reach Touch through the window, while FillUp
 * replaces the choice with an automatic one. OnDraw shows the choice and what it gives and costs.
 * Feed asks before using up valuable items, and Send makes the request. Initialize has to run
 * first, as it supplies the window and the slots.
 */
namespace Tiv;

/// <summary>Feeds a force with spare items, which the player chooses one by one in the bag or all at once.</summary>
internal sealed class ForceEnchantPanel : CUIBase
{
    [Widget] private Node inventoryParent = null!;
    [Widget] private CUIForceExp forceExp = null!;
    [Widget] private Node _grid = null!;
    [Widget] private ThingPlace _place = null!;
    [Widget] private Label materialAmountText = null!;
    [Widget] private Label costText = null!;
    [Widget] private Button enchantButton = null!;
    [Widget] private Button promotionButton = null!;
    [Widget] private Button batchRegistrationButton = null!;
    [Widget] private Button batchRegistrationOptionButton = null!;
    [Widget] private Button closePanelButton = null!;
    [Widget] private CUIForceBatchRegistrationPopup batchRegistrationPopup = null!;
    private readonly List<CNetData.CItemData> materials = [];
    private CUIForceWindow _window = null!;
    private EForceType forceType;

    private static CNetData Data => CNetData.s_Instance;
    private static int Most => CGameTable.GameConfig.ForceEnchantMaterialMaxAmount;
    /// <summary>
    /// 0 if the table has no row for this level; the force then counts as full, and Touch adds
    /// nothing.
    /// </summary>
    private int Full => CGameTable.ForceLevelTable.GetData(forceType, Data.Forces.GetForceLevel(forceType))?.LevelUpExp ?? 0;
    private int Exp => Data.Forces.GetForceExp(forceType);
    private int AddedExp => materials.Sum(static item => ForceFood.Worth(item).Exp);

    public void Initialize(CUIForceWindow window)
    {
        _window = window;
        CUIUtile.SyncSlotCount(_grid, Most, _place.Node);
        for (int at = 0; at < Most; at++)
        {
            _grid.Child(at).Get<ThingPlace>()!.Listen(window, CUISlotBase.EventType.Evt_Force_Enchant_Panel_Material);
        }
        enchantButton.Clicked.Add(Feed);
        promotionButton.Clicked.Add(() => window.OpenPanel(EForcePanelType.Promotion));
        batchRegistrationButton.Clicked.Add(FillUp);
        batchRegistrationOptionButton.Clicked.Add(OpenSettings);
        closePanelButton.Clicked.Add(() => window.OpenPanel(EForcePanelType.Information));
        batchRegistrationPopup.ACTIVE = ACTIVE = false;
    }

    public void Open(EForceType kind)
    {
        (forceType, ACTIVE) = (kind, true);
        materials.Clear();
        if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(inventoryParent, worldPositionStays: false);
            bag.Open(_window, false);
        }
    }

    public bool ClosePopup() => batchRegistrationPopup.ACTIVE && !(batchRegistrationPopup.ACTIVE = false);

    /// <summary>Gives the bag back and clears the choice.</summary>
    public void Close()
    {
        // OpenPanel calls this at every change of view, even when the panel isn't showing; without
        // the check it would then close a bag that this panel hadn't opened.
        if (ACTIVE)
        {
            CUIInven.Present?.MarkSlots(static _ => false);
            CUIInven.CloseInventory(_window);
            batchRegistrationPopup.ACTIVE = ACTIVE = false;
        }
    }

    /// <summary>Chooses an item, or removes it from the choice.</summary>
    public void Touch(CNetData.CItemData item)
    {
        if (materials.Remove(item))
        {
            return;
        }
        // The test uses the experience before this item, so the last one may overshoot: at 90 of
        // 100 an item worth 50 is still taken, and the next one is refused.
        if (Exp + AddedExp < Full && materials.Count < Most && ForceFood.IsFood(item))
        {
            materials.Add(item);
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue("Force_broadcast_1"));
        }
    }

    protected override void OnDraw()
    {
        // Has to come first, because the slots, marks, experience and price below are all taken
        // from this list.
        materials.RemoveAll(static item => Data.GetInvenItemFromUID(item.m_item_uid) == null);
        for (int at = 0; at < Most; at++)
        {
            _grid.Child(at).Get<ThingPlace>()!.Put(at < materials.Count ? materials[at].m_item_uid : 0);
        }
        CUIInven.Present?.MarkSlots(uid => materials.Exists(item => item.m_item_uid == uid));
        materialAmountText.Text = CLocalization.Format("Force_Registration_Item", materials.Count, Most);
        forceExp.UpdateExp(forceType, AddedExp);
        bool full = Exp >= Full;
        // Cast before adding, because Sum over int throws on overflow.
        long price = materials.Sum(static item => (long)ForceFood.Worth(item).Gold);
        bool affordable = CGameUtility.ShowPrice(costText, price, Data.m_PropertyData.Gold);
        (enchantButton.Node.ActiveSelf, promotionButton.Node.ActiveSelf) = (!full, full);
        costText.Node.Parent!.ActiveSelf = !full; // the next page shows the price of a new level
        CGameUtility.SetButtonActive(enchantButton, Needs.Choice(materials.Count > 0) ?? Needs.Gold(affordable));
        CGameUtility.SetButtonActive(batchRegistrationButton, Needs.More(!full));
    }

    private void FillUp()
    {
        materials.Clear();
        // Choose stops once the need is covered: at 420 of 500 the need is 80, and of items worth
        // 30 each it takes three, 90 in total.
        materials.AddRange(ForceFood.Choose(Data.m_dicInvenItem.Values.Where(ForceFood.IsFood), ForceBatch.Load(), Full - Exp, Most));
        if (materials.Count == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_NothingToSelect"));
            OpenSettings();
        }
    }

    private void OpenSettings() => batchRegistrationPopup.Open(ForceBatch.Load());

    private void Feed()
    {
        // One of these is enough: an enchant level, a soul enchant, or a grade above IG_GOOD. The
        // question names just those items, but Send takes the whole choice.
        List<CNetData.CItemData> dear = materials.FindAll(static item =>
            item.m_cPower > 0
            || item.m_bSoulEnchant > 0
            || CGameUtility.GetItemGrade(item.m_item_index) > EItemGrade.IG_GOOD);
        if (dear.Count > 0)
        {
            string names = ItemMake.NamesOf(dear.Select(static item => (item.m_item_index, (CNetData.CItemData?)item)));
            ForceQuestion.Ask(CLocalization.Format("Force_Enchant_Info", names), Send);
        }
        else
        {
            Send();
        }
    }

    private void Send()
    {
        // If Feed asked first, this runs after the answer, and OnDraw or Open may have emptied the
        // list by then.
        if (materials.Count > 0)
        {
            CNetHandler.s_Instance.cs_force_expUp_req(forceType, [.. materials.Select(static item => item.m_item_uid)]);
            // The request got its own list of ids, so clearing doesn't affect it and keeps a
            // second click from sending the same items.
            materials.Clear();
        }
    }
}
