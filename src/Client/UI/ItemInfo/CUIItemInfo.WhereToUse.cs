/*
 * Leads from the shown item to the window where it is used. ShowWhereToUseByItemData turns the
 * item's type and subtype into a state with caption and reason, and Place turns the state into a
 * window and page. ShowWhereToUse stores the state and sets up the button; a press, or
 * GoWhereUsed, runs OnWhereToUse, which opens the window and lets Bring hand over the item.
 */
using static Tiv.CUIItemInfo.WhereToUseState;
using static Tiv.EItemSubType;
using static Tiv.EItemType;

namespace Tiv;

/// <summary>The button that leads from an item to the window in which it is used.</summary>
internal sealed partial class CUIItemInfo
{
    /// <summary>
    /// The limit itself is refused: level 19 can still be enchanted, level 20 gives
    /// ERR_MAX_ENCHANT_LEVEL.
    /// </summary>
    private const int HighestEnchant = 20;

    [Widget(Optional = true)] private Button? m_btnWhereToUse = null;
    /// <summary>
    /// Written by ShowWhereToUse even when the button stays hidden, and read at the press.
    /// </summary>
    private WhereToUseState eWhereToUseState;

    public enum WhereToUseState
    {
        None,
        Enchant_Equip,
        Enchant_Material,
        SoulStone,
        SoulStone_Enchant,
        SoulStone_Regrant,
        Rune,
        PetOrb,
        Making,
        Mail,
        /// <summary>
        /// Returned with Shown false: callers learn the state, but the panel offers no button.
        /// </summary>
        ItemRegister,
        MonsterRegister,
        SlotCraft,
        Boxes,
    }

    /// <summary>Whether an item has such a button, with its caption, the reason why it is off, and the window it opens.</summary>
    public (bool Shown, string Text, string? WhyOff, WhereToUseState State) ShowWhereToUseByItemData(CGameTable.SItemData itemTableData)
    {
        // An item without a record counts as unlocked here.
        string? free = Needs.Unlocked(ItemData is not { m_blLock: true });
        // The first matching arm wins, so a new arm must stand before any broader one that would
        // catch its items. A choice box needs a count above 1; a single one goes on to the later
        // arms. For equipment the reasons are tried in order: can't be enchanted, locked, highest
        // level reached.
        return (itemTableData.m_Item_Type, itemTableData.ItemSubType) switch
        {
            (IT_WEAPON or IT_ARMOR or IT_ACCESSORY or IT_RELIC or IT_JEWEL, _) =>
                Way("Text_Enchant",
                    Needs.That(itemTableData.m_Enchant_Check, "ERR_ITEM_CANNOT_ENCHANT")
                        ?? free
                        ?? Needs.That((ItemData?.m_cPower ?? 0) < HighestEnchant, "ERR_MAX_ENCHANT_LEVEL"),
                    Enchant_Equip),
            (IT_CONSUMPTION_UICALL, ICT_ENCHANTSCROLL_SOULSTONE) => Way("Text_SoulStone", free, SoulStone_Enchant),
            (IT_CONSUMPTION_UICALL, ICT_RENEWALSCROLL_SOULSTONE) => Way("Text_SoulStone", free, SoulStone_Regrant),
            (IT_CONSUMPTION_UICALL, ICT_ENCHANT_SLOT_CRAFT) => Way("Text_ItemCraft", free, SlotCraft),
            (IT_CONSUMPTION_UICALL, var type) when IsEnchantScroll(type) => Way("Text_Enchant", free, Enchant_Material),
            (IT_MATERIAL, ICT_METERIAL) => Way("Text_Making", free, Making),
            (IT_MATERIAL, ICT_PET_SKILLBOOK) => Way("Text_Pet", free, PetOrb),
            (_, ICT_ITEM_CHOICE) when ItemData is { m_cCnt: > 1 } => Way("Text_OpenSeveral", free, Boxes),
            (_, ICT_PARCEL_STAMP) => Way("Text_Post", free, Mail),
            (IT_MATERIAL, ICT_COLLECTION_SUBITEM) => (false, "", null, ItemRegister),
            (IT_SOUL_STONE, _) => Way("Text_SoulStone", null, SoulStone),
            (IT_CARD_MONSTER, _) => Way("RegisterButton", free, MonsterRegister),
            (IT_PETORB, _) => Way("Text_Pet", free, PetOrb),
            (IT_RUNE, _) => Way("Text_InvenRune", null, Rune),
            _ => (false, "", null, None),
        };

        static (bool, string, string?, WhereToUseState) Way(string text, string? why, WhereToUseState state) =>
            (true, CLocalization.GetValue(text), why, state);
    }

    /// <summary>
    /// The ranges rely on the numeric order of EItemSubType. A value inserted between two bounds
    /// becomes an enchant scroll without any change here.
    /// </summary>
    private static bool IsEnchantScroll(EItemSubType type) =>
        type is (>= ICT_ENCHANTSCROLL_WEA_NOR and <= ICT_ENCHANTSCROLL_ACC_MINUS)
            or ICT_ENCHANTSCROLL_SOUL or ICT_ENCHANTSCROLL_SPIRIT
            or ICT_ENCHANT_ACC_SPECIAL or ICT_ENCHANT_ACC_EVENT or ICT_ENCHANT_WEA_SAFE or ICT_ENCHANT_ARM_SAFE
            or (>= ICT_ENCHANT_ACC_SAFE and <= ICT_ENCHANTSCROLL_RELIC_VIP)
            or (>= ICT_ENCHANT_JEWEL_NOR and <= ICT_ENCHANT_JEWEL_SAFE_VIP)
            or ICT_ENCHANT_EXPANSION;

    /// <summary>The window for each state, and the number of its page if it has several.</summary>
    private static (ContentDefine Content, UI_UID Window, int View)? Place(WhereToUseState state) => state switch
    {
        Enchant_Equip or Enchant_Material => (ContentDefine.CONTENT_ENCHANT, UI_UID.Enchant, 0),
        SoulStone => (ContentDefine.CONTENT_SOULSTONE, UI_UID.SoulStone, 1),
        SoulStone_Enchant => (ContentDefine.CONTENT_SOULSTONE, UI_UID.SoulStone, 2),
        SoulStone_Regrant => (ContentDefine.CONTENT_SOULSTONE, UI_UID.SoulStone, 4),
        Rune => (ContentDefine.CONTENT_RUNE, UI_UID.RuneWindow, 0),
        PetOrb => (ContentDefine.CONTENT_PET, UI_UID.Pet, 0),
        Making => (ContentDefine.CONTENT_MAKING, UI_UID.ItemMake, 0),
        Mail => (ContentDefine.CONTENT_POST, UI_UID.Post, 2),
        ItemRegister => (ContentDefine.CONTENT_COLLECTION, UI_UID.ItemCollection, 0),
        MonsterRegister => (ContentDefine.CONTENT_COLLECTION, UI_UID.ItemCollection, CUIItemCollect.Cards),
        SlotCraft => (ContentDefine.CONTENT_SLOT_CRAFT, UI_UID.SlotCraft, 0),
        Boxes => (ContentDefine.CONTENT_INVEN, UI_UID.ItemChoiceWindow, 0),
        _ => null,
    };

    /// <summary>Shows the button if the main menu already has one for the same window.</summary>
    private void ShowWhereToUse(CGameTable.SItemData row)
    {
        (bool shown, string text, string? why, eWhereToUseState) = ShowWhereToUseByItemData(row);
        // A state without a place, such as None, hides the button even if it were marked as shown.
        Show(m_btnWhereToUse, shown && Place(eWhereToUseState) is { } place && MenuEntries.HasCome(place.Window), why);
        m_btnWhereToUse?.Node.GetBelow<Label>()!.Text = text;
    }

    /// <summary>Acts like a press on the button. False if there is none or it is off.</summary>
    public bool GoWhereUsed()
    {
        // A missing button fails the pattern and gives false. True means that the press was
        // carried out, not that a window opened: OnWhereToUse can still return early.
        bool open = m_btnWhereToUse is { Node.ActiveSelf: true, Interactable: true };
        if (open)
        {
            OnWhereToUse();
        }
        return open;
    }

    private void OnWhereToUse()
    {
        // Copied before the popups close, because hiding this panel sets m_lItemUID to 0, and
        // ItemData could then no longer find the current record.
        WhereToUseState state = eWhereToUseState;
        CNetData.CItemData? item = ItemData;
        uint index = m_itemTableData?.m_Index ?? 0;
        // Tested before anything closes, so without parcels the panel stays open.
        if (state == Mail && !CUIPostWindow.HasParcels())
        {
            return;
        }
        CUIManager.s_Instance.CloseAllActivePopup();
        if (Place(state) is not var (content, window, view))
        {
            return;
        }
        // Page 0 means that the window has no page to choose, and Lead opens it. Otherwise the
        // content must be switched on and the page is opened directly: SoulStone_Regrant, for
        // example, opens page 4 of the soul stone window.
        bool opened = view == 0
            ? Lead(content, window)
            : ProjectSetting.IsOnContentDefine(content, true) && CUIManager.s_Instance.OpenGroupWindow(window, view) != null;
        // Runes have no record in the bag, so item is null for them and the table index is passed
        // instead.
        if (opened && item != null)
        {
            Bring(state, item);
        }
        else if (opened && state == Rune)
        {
            CUIManager.s_Instance.GetWindow<CUIRuneWindow>()?.OpenWithRune(index);
        }
    }

    /// <summary>Puts the item into the window that was opened.</summary>
    private static void Bring(WhereToUseState state, CNetData.CItemData item)
    {
        // Needs the window to be open already; if it isn't found, the item is dropped silently.
        // States without a case, such as PetOrb and SlotCraft, just open their window.
        switch (state)
        {
            case Mail: CUIPostWindow.OpenParcels()?.OpenSendWindowWithItem(item.m_item_uid); break;
            case Enchant_Equip: CUIManager.s_Instance.GetWindow<CUIEnchant>()?.SetEnchantItemSlot(item); break;
            case Enchant_Material: CUIManager.s_Instance.GetWindow<CUIEnchant>()?.SetMaterial(item); break;
            case SoulStone or SoulStone_Enchant or SoulStone_Regrant:
                CUIManager.s_Instance.GetWindow<CUISoulStoneWindow>()?.View?.Take(item);
                break;
            case MonsterRegister:
                CUIManager.s_Instance.GetWindow<CUIItemCollect>()?.CardOpenView(item.m_item_index, item.m_item_uid);
                break;
            case Boxes:
                CUIManager.s_Instance.GetWindow<CUIItemChoiceWindow>()?.SetWindow(item.m_item_uid, item.m_item_index, item.m_cCnt);
                break;
            case Making:
                CUIManager.s_Instance.GetWindow<CUIItemMakeWindow>()
                    ?.SetSearchItemFromOther(CUIItemMakeWindow.ESearchingOptionType.SearchingMaterial, item.m_item_index);
                break;
        }
    }
}
