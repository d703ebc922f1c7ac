/*
 * Lets the player pick an equipment slot, lock effects and craft the others anew. Opening the
 * window asks the server for the crafted effects, and the answer fills the slots in _dicEquipSlot.
 * _curSlot is the slot that drawing, cost, locking and crafting refer to. A craft goes from the
 * button through the diamond check and the popup to the request; its answer stores the effects and
 * starts Uncover, which sets _isPlayingAnim and so blocks selecting, locking and crafting until it
 * ends. A lock is shown before the server answers and taken back if refused.
 */
using System.Collections;

namespace Tiv;

/// <summary>Each equipment slot has three effects of its own, whatever item is worn there. Crafting replaces them and uses up chisels.</summary>
[Window(UI_UID.SlotCraft, "UI/SlotCraftWindow", Layer.Full, Button = "Btn_SlotCraft", Level = 18,
    Content = [ContentDefine.CONTENT_SLOT_CRAFT])]
internal sealed class SlotCraftWindow : CUIWindow
{
    private const float EFFECT_ANIMATION_DELAY = 0.25f;
    private const float LOCK_REQUEST_COOLDOWN = 0.25f;
    private static readonly Color SLOT_ENCHANTED_COLOR = CGameUtility.RGBToColor(149, 116, 216);
    private static readonly Color SLOT_DEFAULT_COLOR = CGameUtility.RGBToColor(230, 230, 230);

    [Widget] private CUIDictionaryView _equipSlotListView = null!;
    [Widget] private Picture _imgEquipSlotBg = null!;
    [Widget] private Picture _imgEquipItemIcon = null!;
    [Widget] private Label _txtEquipItemSlotLabel = null!;
    [Widget] private Effect particleFXEnchantSlot = null!;
    [Widget] private Node _goEffectListState = null!;
    [Widget] private Node _goEmptyState = null!;
    [Widget] private CUISlotCraftEffectSlot[] _effects = [];
    [Widget] private Picture _imgMaterialItemIcon = null!;
    [Widget] private Label _txtMaterialItemLabel = null!;
    [Widget] private Label _txtMaterialItemCount = null!;
    [Widget] private Node _goNoMaximumLock = null!;
    [Widget] private Node _goMaximumLock = null!;
    [Widget] private Label _txtCraftCost = null!;
    [Widget] private Button _btnCraft = null!;
    [Widget] private Button _btnNavigateItemMake = null!;
    [Widget] private CUIScrollViewBaseUint _scrollViewUnit_EffectsInfo = null!;
    [Widget] private CUISlotCraftPopup _infoPopup = null!;

    private readonly SlotCraftModel _model = new();
    /// <summary>
    /// Keyed by the slot's table key, which is also how the server's SlotEffects.Slot is looked up.
    /// </summary>
    private readonly Dictionary<int, CUISlotCraftEquipSlot> _dicEquipSlot = [];
    private CUISlotCraftEquipSlot _curSlot = null!;
    private List<SlotCraftOptionInfoViewData> _options = [];
    /// <summary>
    /// Set by ShowCost while drawing, and read later by the craft request and the recipe button, so
    /// both use the material that was last shown.
    /// </summary>
    private int _materialID;
    private bool _isPlayingAnim;
    /// <summary>
    /// The lock change still waiting for its answer or cooldown; null when a new one may be sent.
    /// </summary>
    private (CUISlotCraftEquipSlot Slot, int Line, bool Lock)? _lock;

    private static CNetHandler Net => CNetHandler.s_Instance;
    /// <summary>
    /// Built anew at each use, because it depends on _curSlot, which changes with the selection.
    /// </summary>
    private SlotCraftCostCalculator _costCalculator => new(_curSlot.Row);
    private static long Dia => CNetData.s_Instance.m_PropertyData.Dia;

    public override void Open()
    {
        base.Open();
        Net.cs_slot_enchant_info_req();
    }

    public override bool Escape()
    {
        // Escape closes the open popup first and reports the key as handled, so the window itself
        // stays open.
        if (!_infoPopup.ACTIVE)
        {
            return base.Escape();
        }
        _infoPopup.ACTIVE = false;
        return true;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        _model.InitializeEffectDescriptions();
        foreach (uint key in CGameTable.SlotCraft.GetKeyList())
        {
            CUISlotCraftEquipSlot slot = _equipSlotListView.AddObject(key).Get<CUISlotCraftEquipSlot>()!;
            slot.Init(CGameTable.SlotCraft.GetValue(key), OnSelectedSlot);
            _dicEquipSlot.Add((int)key, slot);
        }
        // Gives _curSlot a value before ShowOptions and OnDraw use it. The table must hold at
        // least one slot, or First throws.
        _curSlot = _dicEquipSlot.Values.First();
        // Reads the _options field at the time of the call, so ShowOptions can swap the list
        // without setting this again. An index past the end gives null.
        _scrollViewUnit_EffectsInfo.OnGetItem = at => _options.ElementAtOrDefault(at);
        for (int line = 0; line < _effects.Length; line++)
        {
            // A for loop has one variable for all its rounds. Without this copy, the handlers
            // would all see the final value, _effects.Length, instead of their own line.
            int chosen = line;
            _effects[line].OnClickLock.Add(() => OnClickLock(chosen));
        }
        _infoPopup.ACTIVE = false;
        _infoPopup.OnClickCallBack.Add(Craft);
        _btnCraft.Clicked.Add(OnClickCraft);
        _btnNavigateItemMake.Clicked.Add(() => CUIItemMakePopup.OpenRecipe((uint)_materialID, 0, null));
        this.Hear(Net.SlotCraftsListed, OnListed);
        this.Hear(Net.SlotCrafted, OnCrafted);
        this.Hear(Net.SlotCraftLocked, OnEnchantLockResponse);
        ShowOptions();
    }

    private void OnListed(List<CNetHandler.SlotEffects> crafted)
    {
        _lock = null; // the answer to an earlier request may have been lost
        // Slots unknown to the table are skipped, and slots that the answer doesn't mention keep
        // what they had.
        crafted.ForEach(effects => _dicEquipSlot.GetValueOrDefault(effects.Slot)?.Set(effects));
    }

    private void OnSelectedSlot(CUISlotCraftEquipSlot slot)
    {
        // A change of slot during the animation would show the rows that Uncover still keeps
        // hidden, so the click is ignored.
        if (!_isPlayingAnim)
        {
            _curSlot = slot;
            Array.ForEach(_effects, static effect => effect.ResetUI(shown: true));
            ShowOptions();
        }
    }

    /// <summary>Lists all effects that can be crafted onto the slot.</summary>
    private void ShowOptions()
    {
        _options = _model.GetEffectDescriptions(_curSlot.Row.Craft_OptionGroup_ID);
        _scrollViewUnit_EffectsInfo.SetListItems(_options.Count);
    }

    protected override void OnDraw()
    {
        CGameTable.SSlotCraft row = _curSlot.Row;
        foreach (CUISlotCraftEquipSlot slot in _dicEquipSlot.Values)
        {
            slot.IsSelected = slot == _curSlot;
        }
        _imgEquipItemIcon.Sprite = CSpriteAtlas.GetIconSprite(row.Slot_Icon_ID);
        _txtEquipItemSlotLabel.Text = CLocalization.GetValue(row.Slot_Name);
        _imgEquipSlotBg.Color = _curSlot.Crafted != null ? SLOT_ENCHANTED_COLOR : SLOT_DEFAULT_COLOR;
        _goEffectListState.ActiveSelf = _curSlot.Crafted != null;
        _goEmptyState.ActiveSelf = _curSlot.Crafted == null;
        ShowEffects();
        ShowCost();
    }

    private void ShowEffects()
    {
        // The condition also ends the loop at once for a slot that was never crafted. Effects and
        // Locks must have an entry for each row of the layout.
        for (int line = 0; line < _effects.Length && _curSlot.Crafted is { } crafted; line++)
        {
            int effect = crafted.Effects[line];
            _effects[line].SetData(SlotCraftModel.FormatEffectText(effect), crafted.Locks[line], _model.GetOptionGrade(effect));
        }
    }

    private void ShowCost()
    {
        _materialID = _costCalculator.GetAvailableMaterialID();
        CGameTable.SItemData? material = CGameTable.ItemData.GetValue((uint)_materialID);
        int owned = SlotCraftCostCalculator.GetOwnedMaterialCount(_materialID);
        bool enough = owned >= _curSlot.Row.Item_Count;
        _btnNavigateItemMake.Node.ActiveSelf = CGameTable.ItemMake.IsKey((uint)_materialID, 0);
        _imgMaterialItemIcon.Sprite = CSpriteAtlas.GetItemSprite(material?.m_Icon_Img ?? "");
        _txtMaterialItemLabel.Text = material?.Name ?? "";
        _txtMaterialItemCount.Text = CLocalization.Format("Text_CraftStone_Count", _curSlot.Row.Item_Count, owned);
        _txtMaterialItemCount.Color = Theme.Current.Color(enough ? "text.strong" : "bad");
        CGameUtility.ShowPrice(_txtCraftCost, _costCalculator.CalculateCraftCost(_curSlot.LockCount), Dia);
        bool full = _curSlot.LockCount == CUISlotCraftEquipSlot.Effects;
        (_goMaximumLock.ActiveSelf, _goNoMaximumLock.ActiveSelf) = (full, !full);
        // The first check that fails gives the reason, as ?? goes on only after null. With three
        // locks and too little material, the player is told about the locks. Diamonds are left out
        // here on purpose of the flow: the button stays usable and OnClickCraft offers the store.
        CGameUtility.SetButtonActive(_btnCraft,
            Needs.Ready(!_isPlayingAnim)
            ?? Needs.That(!full, "Text_CraftAllLocked")
            ?? Needs.Materials(enough));
    }

    private void OnClickCraft()
    {
        if (Dia >= _costCalculator.CalculateCraftCost(_curSlot.LockCount))
        {
            _infoPopup.Ask();
            return;
        }
        CUIStoreWindow.Offer(CLocalization.GetValue("Text_Buy_NotEnoughCash"));
    }

    private void Craft()
    {
        // Reached through the popup's signal, either after OK or at once if the player has opted
        // out of the question.
        Net.cs_slot_enchant_req((int)_curSlot.Row.ID, _materialID);
    }

    private void OnCrafted(CNetHandler.SlotEffects drawn)
    {
        if (_dicEquipSlot.GetValueOrDefault(drawn.Slot) is not { } slot)
        {
            return;
        }
        // The server's draw replaces the effects, but the locks already held here are kept,
        // including one changed on screen and not yet confirmed. The draw's own locks count only
        // at the first craft.
        slot.Set(drawn with { Locks = slot.Crafted?.Locks ?? drawn.Locks });
        // Goes back to the crafted slot if another was chosen in the meantime. It must come before
        // _isPlayingAnim is set, since OnSelectedSlot does nothing during the animation.
        OnSelectedSlot(slot);
        _isPlayingAnim = true;
        particleFXEnchantSlot.Play();
        StartRoutine(Uncover(slot.Crafted!.Locks));
    }

    /// <summary>Uncovers the new effects one after the other. Locked effects haven't changed and are shown at once.</summary>
    private IEnumerator Uncover(bool[] locks)
    {
        for (int line = 0; line < _effects.Length; line++)
        {
            _effects[line].ResetUI(shown: locks[line]);
        }
        for (int line = 0; line < _effects.Length; line++)
        {
            if (!locks[line])
            {
                _effects[line].Play();
                yield return Wait.Seconds(EFFECT_ANIMATION_DELAY);
            }
        }
        _isPlayingAnim = false;
        // The craft button was drawn as not ready during the animation, so it needs another draw
        // to become usable.
        Redraw.Ask();
    }

    /// <summary>Locks or unlocks an effect, and shows it at once. The server's answer doesn't name the slot, so it is remembered.</summary>
    private void OnClickLock(int line)
    {
        // One change at a time: the answer is a bare bool, so with two requests under way it
        // couldn't be matched to its line.
        if (_lock == null && !_isPlayingAnim && _curSlot.Crafted is { } crafted)
        {
            _lock = (_curSlot, line, !crafted.Locks[line]);
            SetLock(_curSlot, line, !crafted.Locks[line]);
            // SetLock has already flipped the entry in this same array, so it is sent without
            // negation. For an unlocked line, _lock holds true, the array becomes true and true is
            // sent.
            Net.cs_slot_enchant_lock_req((int)_curSlot.Row.ID, line, crafted.Locks[line]);
        }
    }

    private void OnEnchantLockResponse(bool done)
    {
        if (_lock is { } change)
        {
            // If done, the wanted state stays; if not, the comparison gives its opposite. A
            // refused lock (done false, Lock true) gives false, and a refused unlock (false,
            // false) gives true.
            SetLock(change.Slot, change.Line, done == change.Lock);
            // _lock stays set for another 0.25 s after the answer, which also limits how fast the
            // player can toggle.
            CallAfter(LOCK_REQUEST_COOLDOWN, () => _lock = null);
        }
    }

    private void SetLock(CUISlotCraftEquipSlot slot, int line, bool locked)
    {
        // Changes the array in place, so the slot must have been crafted. Set is then called with
        // the same object to refresh the slot's own lock mark.
        slot.Crafted!.Locks[line] = locked;
        slot.Set(slot.Crafted);
    }
}
