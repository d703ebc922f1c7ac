/*
 * Tells a window which role a tapped slot plays. SetSlotEvent stores the role beside the receiver,
 * and each reported tap hands it to OnEventBaseSlotClick, so that one handler can tell its slots
 * apart. The slot itself also reads it, to decide whether a long press shows details and which
 * text a selected slot gets.
 */
namespace Tiv;

internal partial class CUISlotBase
{
    /// <summary>Role of a slot, for the window that is told about its taps.</summary>
    public enum EventType
    {
        /// <summary>
        /// The role of a slot that isn't bound to a window. With it, a tap on a reward opens the
        /// item's details.
        /// </summary>
        EvT_None,
        EvT_Inventory,
        Evt_Equipment,
        Evt_NpcShop_General,
        Evt_NpcShop_Sell,
        Evt_NpcShop_Reserve,
        Evt_EnchantItem,
        Evt_EnchantMaterial,
        Evt_Dissolve,
        Evt_ItemMake_Item,
        Evt_ItemMake_Material,
        Evt_ItemMake_Material_ItemInfo,
        Evt_Storage_Item,
        Evt_Storage_Reserve,
        Evt_ItemInfo_SlotChange,
        Evt_Parcel_Slot,
        Evt_Parcel_Map_Item,
        Evt_Guild_Auction_Item,
        Evt_Guild_Reward_Item,
        Evt_RuneWindow_Rune,
        Evt_RuneWindow_Equipment,
        Evt_ItemInfo_Rune,
        Evt_Dissolve_Rune,
        Evt_ItemUse_Material,
        Evt_ItemInfo_PetAube_A,
        Evt_ItemInfo_PetAube_B,
        Evt_Choice_ScrollView,
        Evt_SeasonPass_ScrollView,
        Evt_Dice_Item,
        Evt_Force_Enchant_Panel_Material,
        Evt_Force_Promotion_Material,
        Evt_ItemChange_Rune,
        Evt_ItemChange_Shop,
        Evt_ItemChange_Select,
        Evt_ItemChange_SelectChange,
    }
}
