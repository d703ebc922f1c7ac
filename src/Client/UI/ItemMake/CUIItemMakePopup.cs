/*
 * Runs the crafting of an item, from choosing materials to the result. OpenRecipe leads through
 * SetPopup to Show, which makes a recipe the current one; OnDraw then renews its materials and
 * draws it. StartMakeEvent starts a bar that OnFrame fills, and when it is full EndMakeEvent sends
 * the request, whose answer arrives in OnItemMade. m_IsMaking and m_CurValue together tell whether
 * the popup is idle, filling the bar or waiting for the answer. Recipes that wait for a material
 * lie on a stack, from which Close takes the next one.
 */
namespace Tiv;

/// <summary>Crafts an item by its recipe. The player can first craft a missing material here, and then returns to this recipe.</summary>
[Window(UI_UID.ItemMakePopup, "UI/ItemMakePopup", Layer.Popup)]
internal sealed class CUIItemMakePopup : CUIPopup
{
    /// <summary>
    /// The part of the bar up to which the cancel button is shown. With a make time of 3, that is
    /// the first 2.4.
    /// </summary>
    private const float NoWayBack = 0.8f;
    /// <summary>
    /// The pause between the arrival of the result and the popup that shows it.
    /// </summary>
    private const float ResultDelay = 0.5f;
    /// <summary>
    /// The free places that the bag must have before crafting starts, whatever the amount.
    /// </summary>
    private const int FreePlaces = 2;

    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label _gain = null!;
    [Widget] private Node m_trItem = null!;
    [Widget] private Node _well = null!;
    [Widget] private Picture m_sldMake = null!;
    [Widget] private Effect m_goUIFxMakingBar = null!;
    [Widget] private Effect m_normalSlotFx = null!;
    [Widget] private CUIListView m_scMaterials = null!;
    [Widget] private Picture m_imgMakePriceType = null!;
    [Widget] private Label m_txtMakePriceValue = null!;
    [Widget] private Button m_btnAmount = null!;
    [Widget] private Label m_txtAmount = null!;
    [Widget] private Button m_btnMinus = null!;
    [Widget] private Button m_btnPlus = null!;
    [Widget] private Button m_btnMake = null!;
    [Widget] private Button m_btnCancel = null!;
    [Widget] private CUIMakeMaterialChangePopup m_goChangeWindow = null!;
    [Widget] private CUIMakeMaterialOption m_goInfoOptionPopup = null!;
    [Widget] private Node spiritEnchantedFx = null!;
    [Widget] private Label m_txtTimeCount = null!;
    [Widget] private Label m_txtLimitServerCount = null!;
    [Widget] private Label m_txtCaution = null!;
    [Widget] private Label _chance = null!;
    [Authored] private float m_fMakeTime = 3;

    /// <summary>
    /// The recipes below the current one, with the latest on top. The current one is in _shown and
    /// not on the stack.
    /// </summary>
    private readonly Stack<MakeItemInfo> m_MakeItemInfos = [];
    private MakeItemInfo? _shown;
    private bool m_IsMaking;
    /// <summary>
    /// The filled part of the bar, from 0. A value of 1 or more while crafting means that the bar
    /// has run out and the request is due or sent.
    /// </summary>
    private float m_CurValue;

    /// <summary>How many items of a limited edition were already crafted.</summary>
    public int AlreadyMade { get; private set; }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>
    /// False while no recipe is shown.
    /// </summary>
    private bool IsOneAtATime =>
        _shown?.Recipe.Limit_Type is CGameTable.ITEM_MAKE_LIMIT_TYPE_SERVER or CGameTable.ITEM_MAKE_LIMIT_TYPE_WORLD;

    /// <summary>A recipe, with the materials and the amount that the player has chosen.</summary>
    private sealed record MakeItemInfo(CGameTable.SItemMake Recipe, List<ItemMake.MaterialInfo> Materials)
    {
        /// <summary>
        /// Can be changed, unlike the recipe. OnDraw limits it again whenever the bag allows less
        /// than before.
        /// </summary>
        public int Amount { get; set; } = 1;
        public bool IsSoulEnchant => Materials.Exists(static material => material.IsSoulEnchant);
    }

    /// <param name="materials">The materials that the player has chosen; null for those that the bag suggests.</param>
    public static void OpenRecipe(uint item, int enchant, List<ItemMake.MaterialInfo>? materials)
    {
        // Without a recipe for this item and enchant nothing opens, and no notice is given.
        if (CGameTable.ItemMake.GetValue(item, enchant) is not { } recipe)
        {
            return;
        }
        if (recipe.IsMakeTypeLimitedEdition && CMapManager.IsOccupyWarMap)
        {
            CNotice.Refuse(CLocalization.GetValue("ERR_UNABLE_MAKE_CROSSWORLD"));
            return;
        }
        CUIManager.s_Instance.OpenWindow<CUIItemMakePopup>()?.SetPopup(recipe, materials);
    }

    /// <summary>Returns to the recipe that waits for its material, if there is one.</summary>
    public override void Close()
    {
        // The number pad belongs to the recipe being left, so it goes first. Crafting is reset
        // before the stack is read, so that a waiting recipe comes up idle.
        CUIManager.s_Instance.CloseWindow(UI_UID.NumberPadPopup);
        CancelMakeEvent();
        // With a waiting recipe the window stays open and changes its content. The base class
        // closes it once the stack is empty.
        if (m_MakeItemInfos.TryPop(out MakeItemInfo? waiting))
        {
            Show(waiting);
        }
        else
        {
            base.Close();
        }
    }

    /// <summary>True if the request was sent. The popup can't be closed before the result has come.</summary>
    private bool IsPaid => m_IsMaking && m_CurValue >= 1;

    public override bool Escape()
    {
        // An open inner popup takes the key for itself, and the recipe stays. Otherwise true is
        // returned while the answer is awaited, which uses up the key without closing anything.
        if (!m_goInfoOptionPopup.ACTIVE && !m_goChangeWindow.ACTIVE)
        {
            return IsPaid || base.Escape();
        }
        m_goInfoOptionPopup.ACTIVE = m_goChangeWindow.ACTIVE = false;
        return true;
    }

    public override void OnCloseButton()
    {
        if (!IsPaid)
        {
            base.OnCloseButton();
        }
    }

    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        // Materials can't be changed during crafting, because the request is built from them when
        // the bar is full.
        if (_type == CUISlotBase.EventType.Evt_ItemMake_Material && !m_IsMaking && _slot is CUISlotMakeChange { Material: { } material })
        {
            m_goInfoOptionPopup.SetEvent(material.SelItemIndex, material.MatItemEnchant,
                () => m_goChangeWindow.SetMaterialChangeData(_shown!.Recipe, material));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnMake.Clicked.Add(StartMakeEvent);
        m_btnMinus.Clicked.Add(() => SetMakeAmount(_shown!.Amount - 1));
        m_btnPlus.Clicked.Add(() => SetMakeAmount(_shown!.Amount + 1));
        m_btnAmount.Clicked.Add(AskAmount);
        m_btnCancel.Clicked.Add(() =>
        {
            CancelMakeEvent();
            CNotice.Log(CLocalization.GetValue("Text_MakeCanceled"));
        });
        // MatIndex is the material's place in the list, so the choice replaces the former one for
        // the same ingredient.
        m_goChangeWindow.Chosen.Add(material =>
        {
            _shown!.Materials[material.MatIndex] = material;
        });
        m_goChangeWindow.ACTIVE = m_goInfoOptionPopup.ACTIVE = false;
        // Brings the buttons and effects into the idle state before the first use.
        SetMaking(false);
        this.Hear(Net.ItemMade, OnItemMade);
        this.Hear(Net.MakeLimitTold, OnLimitTold);
    }

    /// <summary>While an item is being crafted, the recipe stays as it is.</summary>
    protected override void OnDraw()
    {
        if (_shown is not { } info)
        {
            return;
        }
        if (!m_IsMaking)
        {
            // The order matters: the highest amount depends on the renewed materials, and what is
            // drawn depends on the amount.
            ItemMake.Renew(info.Recipe, info.Materials);
            // The inner Max keeps the upper limit from falling below the lower one, which Clamp
            // would answer with an exception. An amount of 5 with a maximum of 3 becomes 3; with a
            // maximum of 0 it becomes 1, and the make button is left to tell what is missing.
            info.Amount = Math.Clamp(info.Amount, 1, Math.Max(1, GetMaxAmount()));
            ShowRecipe(info);
            ShowMaterials(info);
        }
        // Done during crafting too, since that is when these buttons have to be locked. The first
        // reason found is the one given.
        foreach (Button button in (ReadOnlySpan<Button>)[m_btnMinus, m_btnPlus, m_btnAmount])
        {
            CGameUtility.SetButtonActive(button, Needs.Ready(!m_IsMaking) ?? Needs.That(!IsOneAtATime, "ERR_ITEMMAKE_ONLYONE"));
        }
    }

    protected override void OnFrame()
    {
        // The second condition keeps a full bar from calling EndMakeEvent again while the answer
        // is awaited.
        if (!m_IsMaking || m_CurValue >= 1)
        {
            return;
        }
        // Adds the frame's share of the whole time: with a make time of 3, a step of 0.3 adds 0.1.
        m_CurValue += Clock.Delta / m_fMakeTime;
        m_sldMake.Fill = Math.Min(1, m_CurValue);
        m_btnCancel.Node.ActiveSelf = m_CurValue <= NoWayBack;
        if (m_CurValue >= 1)
        {
            EndMakeEvent();
        }
    }

    private void SetPopup(CGameTable.SItemMake recipe, List<ItemMake.MaterialInfo>? materials)
    {
        // The current recipe is put aside with its materials and amount, so that Close can bring
        // it back as it was.
        if (_shown != null)
        {
            m_MakeItemInfos.Push(_shown);
        }
        // The list is copied, so replacing an entry here doesn't change the caller's list.
        Show(new MakeItemInfo(recipe, [.. materials ?? ItemMake.Match(recipe)]));
    }

    private void Show(MakeItemInfo info)
    {
        // Must be compared before _shown is overwritten. For the same recipe the count is kept and
        // the server isn't asked again.
        bool another = _shown?.Recipe != info.Recipe;
        _shown = info;
        m_goInfoOptionPopup.ACTIVE = m_goChangeWindow.ACTIVE = false;
        CGameTable.SItemMake recipe = info.Recipe;
        if (!another)
        {
            return;
        }
        // A first value from ItemMake, until the server's answer replaces it in OnLimitTold.
        // Recipes without a limit count from 0.
        AlreadyMade = recipe.IsMakeTypeLimitedEdition ? ItemMake.Made(recipe.Item_Id) : 0;
        if (recipe.IsMakeTypeLimitedEdition)
        {
            Net.cs_item_make_limit_count_req(recipe.Limit_Type, (int)recipe.Item_Id, recipe.Result_Enchant_Value);
        }
    }

    private void ShowRecipe(MakeItemInfo info)
    {
        CGameTable.SItemMake recipe = info.Recipe;
        // Takes both a soul-enchanted material and a recipe or item that allows the spirit.
        bool spirit = info.IsSoulEnchant && (recipe.MakeSpiritUs == 1 || CGameUtility.TakesSpirit(recipe.Item_Id));
        m_txtItemName.Text = ItemMake.NameOf(recipe.Item_Id, recipe.Result_Enchant_Value, spirit);
        spiritEnchantedFx.ActiveSelf = spirit;
        _gain.Text = ItemMake.Gain(recipe.Item_Id, recipe.Result_Enchant_Value, spirit);
        _gain.Node.ActiveSelf = _gain.Text.Length > 0;
        CUISlotBase result = CUIUtile.GetSlotPool<CUISlotBase>(m_trItem, "UI/BaseSlot")!;
        result.ClearItem();
        result.SetIcon(recipe.Item_Id, EEquipType.ET_None, 0, recipe.Result_Enchant_Value, false, false);
        bool limited = recipe.IsMakeTypeLimitedEdition;
        string scope = recipe.Limit_Type switch { 1 => "Character", 2 => "Account", 3 => "Server", 4 => "WorldServer", _ => "" };
        bool open = ItemMake.IsOpen(recipe);
        // Shown for a recipe that isn't open, to say so, or for a limited one that has a real end.
        // A closing time of "0" or an endless one hides the label.
        m_txtTimeCount.Node.ActiveSelf = !open || (limited && recipe.Closing_Time != "0" && !StringHelper.IsEndless(recipe.Closing_Time));
        m_txtTimeCount.Text = !open
            ? CLocalization.GetValue("ERR_NO_ITEM_MAKE_TIME")
            : CLocalization.Pair("Text_Period",
                $"{StringHelper.DateFormatForLobby(recipe.Open_Time)} ~ {StringHelper.LastDay(recipe.Closing_Time)}");
        m_txtLimitServerCount.Node.ActiveSelf = limited && scope.Length > 0;
        m_txtLimitServerCount.Text = CLocalization.Pair($"Text_Limit_{scope}", $"{AlreadyMade} / {recipe.Limit_Amount}");
        bool full = ItemMake.RoomFor(recipe.Item_Id) < 1;
        // A lack of room goes before the risk of failure when both apply.
        m_txtCaution.Node.ActiveSelf = full || recipe.Failed_Rate > 0;
        m_txtCaution.Text = full ? CGameUtility.TooManyPotions("ERR_ITEM_HAVE_REWARD") : CLocalization.GetValue("Text_MakeCaution");
        CGameUtility.ShowChance(_chance, ItemMake.Chance(recipe));
    }

    private int GetMaxAmount() => ItemMake.GetMaxAmount(_shown!.Recipe, _shown.Materials, AlreadyMade);

    /// <summary>Below 1 the amount continues with the highest possible one, and above that with 1.</summary>
    private void SetMakeAmount(int amount)
    {
        MakeItemInfo info = _shown!;
        // An item that doesn't stack can't go into a series, so the amount falls back to 1. This
        // also skips the next notice, so the player gets one message and not two.
        if (amount != 1
            && info.Materials.Exists(static material => CGameTable.ItemData.GetValue(material.SelItemIndex) is { m_Stack_Count: 1 }))
        {
            CNotice.Refuse(CLocalization.GetValue("msg_temp_make"));
            amount = 1;
        }
        int most = GetMaxAmount();
        if (most <= 1 && amount != 1)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_err_limitcount_over_itemmake"));
        }
        // With a maximum of 7, minus at 1 asks for 0 and gives 7, while plus at 7 asks for 8 and
        // gives 1. The outer Max keeps the amount at 1 if the maximum is 0.
        info.Amount = Math.Max(1, amount <= 0 ? most : amount > most ? 1 : amount);
    }

    private void ShowMaterials(MakeItemInfo info)
    {
        int amount = info.Amount;
        m_scMaterials.ReleaseAllObject();
        foreach (ItemMake.MaterialInfo material in info.Materials)
        {
            m_scMaterials.AddObject<CUIItemMakePopupSlot>().SetSlot(this, info.Recipe, material, amount);
        }
        bool paid = ItemMake.CanPay(info.Recipe, amount);
        m_imgMakePriceType.Sprite = Propert.ItemIcon(info.Recipe.Money_Type);
        // Widened before multiplying: 100,000 times a price of 50,000 is 5,000,000,000, which
        // doesn't fit into an int.
        m_txtMakePriceValue.Text = StringHelper.GroupSeparator((long)amount * info.Recipe.Money_Value);
        m_txtMakePriceValue.Color = Theme.Current.Color(paid ? "text.strong" : "bad");
        m_txtAmount.Text = StringHelper.GroupSeparator(amount);
        // The first unmet condition gives the reason, so their order decides what the player is
        // told. Room is needed for the whole amount here, while the caution above appears when
        // there is none: with room for 3 and an amount of 5 the button is off without that
        // caution.
        CGameUtility.SetButtonActive(m_btnMake,
            Needs.That(ItemMake.IsOpen(info.Recipe), "ERR_NO_ITEM_MAKE_TIME")
                ?? Needs.That(!ItemMake.IsUsedUp(info.Recipe, AlreadyMade), "ERR_CANT_MAKE_ANY_MORE")
                ?? Needs.Materials(IsEnough(info))
                ?? Needs.Money(info.Recipe.Money_Type, paid)
                ?? Needs.That(ItemMake.RoomFor(info.Recipe.Item_Id) >= amount, "ERR_INVEN_NO_SPACE"));
    }

    private static bool IsEnough(MakeItemInfo info) => info.Materials.TrueForAll(material =>
    {
        if (!material.IsEnough)
        {
            return false;
        }
        // Soul-enchanted items are counted apart from the others. An amount of 3 with 4 pieces
        // each needs 12, so 12 held are enough and 11 are not.
        int held = material.IsSoulEnchant
            ? Data.GetInvenSoulItemTotalCount(material.SelItemIndex, material.MatItemEnchant)
            : Data.GetInvenItemTotalCount(material.SelItemIndex, true, material.MatItemEnchant);
        return info.Amount * material.MatItemCount <= held;
    });

    private void AskAmount()
    {
        if (CUIManager.s_Instance.OpenWindow<CUINumberPadPopup>() is { } pad)
        {
            // The maximum is passed as a function, so that the pad can ask for the current one.
            pad.AttachObject(Node, null, () => GetMaxAmount(), null, amount =>
            {
                pad.Close();
                // Raised to 1 because SetMakeAmount takes 0 as a step below 1 and would jump to
                // the maximum.
                SetMakeAmount((int)Math.Max(1, amount));
            }, "msg_err_limitcount_over_itemmake", "", blMinValueSkip: false, "Text_EnterNumber");
            pad.SetHolder(1);
        }
    }

    private void StartMakeEvent()
    {
        m_goInfoOptionPopup.ACTIVE = m_goChangeWindow.ACTIVE = false;
        // A material that still holds runes stops the start. The message offers to take them out,
        // and the player has to start the crafting again afterwards.
        if (_shown!.Materials
            .Select(static material => Data.GetInvenItemFromUID(material.SelItemUID))
            .FirstOrDefault(static item => item != null && CGameUtility.HasRuneInEquipment(item)) is { } full)
        {
            RuneUIUtility.ShowExportingMessage(() => Net.cs_rune_unequip_all_req(full.m_item_uid));
            return;
        }
        if (Data.InventoryRemainingCount < FreePlaces)
        {
            CMessageBox.Show(CLocalization.Format("Text_InventoryAtLeastNumber", FreePlaces));
            return;
        }
        m_CurValue = 0;
        SetMaking(true);
    }

    /// <summary>
    /// Also used by Close, so it must do no harm when nothing is being crafted.
    /// </summary>
    private void CancelMakeEvent()
    {
        CancelCalls();
        m_CurValue = 0;
        m_sldMake.Fill = 0;
        SetMaking(false);
    }

    private void SetMaking(bool making)
    {
        m_IsMaking = making;
        // The draw locks or frees the amount buttons according to the new state.
        Redraw.Ask();
        _well.ActiveSelf = m_goUIFxMakingBar.Node.ActiveSelf = m_normalSlotFx.Node.ActiveSelf = m_btnCancel.Node.ActiveSelf = making;
        m_btnMake.Node.ActiveSelf = !making;
    }

    private void EndMakeEvent()
    {
        // The connection is checked when the bar is full and not at the start. Without one,
        // nothing is sent and the popup closes after a message.
        if (Net.IsConnected)
        {
            CGameTable.SItemMake recipe = _shown!.Recipe;
            List<CNetData.MakeMaterial> materials = [.. _shown.Materials
                .Select(static material => new CNetData.MakeMaterial(material.MatIndex, material.SelItemIndex, material.SelItemUID))];
            // Crafting stays on after this, which keeps the popup open until OnItemMade answers.
            // Close is handed over for the case that the answer is lost.
            Net.Watch(() => Net.cs_item_make_req(recipe.Item_Id, recipe.Result_Enchant_Value, _shown.Amount, materials))
                ?.Cover(lost: Close);
            return;
        }
        CMessageBox.Show(CLocalization.GetValue("Text_ItemMakeError"));
        Close();
    }

    /// <summary>Called with the result. Until then, the bar stays full.</summary>
    private void OnItemMade(CNetData.CItemMakeResult? result)
    {
        // An answer that comes after the crafting was reset has no popup state to act on.
        if (!m_IsMaking)
        {
            return;
        }
        if (result == null)
        {
            Close();
            return;
        }
        // Taken now, because the call below runs later and shouldn't depend on which recipe is
        // current then.
        int enchant = _shown!.Recipe.Result_Enchant_Value;
        CallAfter(ResultDelay, () =>
        {
            CUIManager.s_Instance.OpenWindow<CUIItemMakeResultPopup>()?.SetResult(result, enchant);
            // Ends the crafting state and brings back the waiting recipe, if there is one.
            Close();
        });
    }

    private void OnLimitTold(CNetData.SItemMadeCountData count)
    {
        // The answer may belong to a recipe that was left meanwhile, so both item and enchant must
        // match the current one. During crafting the count stays as it was at the start.
        if (_shown is { } info
            && count.m_nItemIndex == info.Recipe.Item_Id
            && count.m_shItemPower == info.Recipe.Result_Enchant_Value
            && !m_IsMaking)
        {
            AlreadyMade = count.m_nMakeCount;
        }
    }
}

/// <summary>A material of the recipe. A touch shows how to get it.</summary>
internal sealed class CUIItemMakePopupSlot : CUIBase
{
    [Widget] private CUISlotMakeChange _slot = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Button m_btnChange = null!;
    private CUIItemMakePopup? _popup;

    public void SetSlot(CUIItemMakePopup popup, CGameTable.SItemMake recipe, ItemMake.MaterialInfo material, int amount)
    {
        _popup = popup;
        // Touches on the slot go to the popup, which opens the options for the material, so the
        // slot's own tooltip is turned off.
        _slot.SetSlotEvent(popup, CUISlotBase.EventType.Evt_ItemMake_Material);
        _slot.ShowTooltip = false;
        _slot.SetMaterial(recipe, material, amount);
        // Named after the chosen item, which can differ from the one first suggested.
        m_txtItemName.Text = ItemMake.NameOf(material.SelItemIndex, material.MatItemEnchant, material.IsSoulEnchant);
    }

    /// <summary>
    /// The button takes the same way as a touch on the slot, so the check against changes during
    /// crafting holds for both. Before SetSlot there is no popup and a click does nothing.
    /// </summary>
    protected override void OnCreate() =>
        m_btnChange.Clicked.Add(() => _popup?.OnEventBaseSlotClick(_slot, false, CUISlotBase.EventType.Evt_ItemMake_Material));
}
