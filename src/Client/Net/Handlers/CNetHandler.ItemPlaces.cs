/*
 * Enlarges the bag and the storage, asks for the bag's contents and confirms a new character slot.
 * Both expansion answers store the new size on success and then raise their signal in any case, so
 * that a listener also learns of a refusal.
 */
namespace Tiv;

/// <summary>Slots for items and characters.</summary>
internal sealed partial class CNetHandler
{
    public Signal<(Protocol.ErrorCode Result, int Slots)> InventoryExpanded { get; } = new();
    public Signal<(Protocol.ErrorCode Result, int Slots)> StorageExpanded { get; } = new();

    public void cs_inven_item_slot_expansion_req2(InvenSlotExpandType expandType) =>
        Send(CS_INVEN_ITEM_SLOT_EXPANSION_REQ((int)expandType));
    public void cs_warehouse_slot_expansion_req() => Send(CS_WAREHOUSE_SLOT_EXPANSION_REQ());

    public void cs_item_inven_list_req()
    {
        // The items and runes held now are handed over before the request goes out, so that the
        // old contents are noted before a new list can arrive.
        NetData.RelistedItems.Await(NetData.m_listInvenItem);
        NetData.RelistedRunes.Await(NetData.RuneInventory.Keys); // runes are listed together with the bag
        Ask(CS_ITEM_INVEN_LIST_REQ());
        // Each new request marks the list as not yet received.
        IsListRecvDone = false;
    }

    [Answer(Protocol.SC_INVEN_ITEM_SLOT_EXPANSION_ACK, Done = "Done_BagRoom")]
    private void sc_inven_item_slot_expansion_ack(Protocol.ErrorCode error, int slots)
    {
        // The value returned by Told, not the raw error, decides whether the size is stored and is
        // what listeners get.
        Protocol.ErrorCode result = Told(error);
        if (result == 0)
        {
            // The size is kept in a byte, so it must lie between 0 and 255; the signal carries the
            // full number.
            NetData.m_MyPlayer.m_byInvenMax = (byte)slots;
        }
        InventoryExpanded.Raise((result, slots));
    }

    [Answer(Protocol.SC_WAREHOUSE_SLOT_EXPANSION_ACK, Done = "Done_StorageRoom")]
    private void sc_warehouse_slot_expansion_ack(Protocol.ErrorCode error, int slots)
    {
        Protocol.ErrorCode result = Told(error);
        if (result == 0)
        {
            // On a refusal the former size stays, though the signal still carries the number from
            // the answer.
            NetData.StorageMaxCount = slots;
        }
        StorageExpanded.Raise((result, slots));
    }

    [Answer(Protocol.SC_PLAYER_SLOT_ADD_ACK)]
    private void sc_player_slot_add_ack(Protocol.ErrorCode result, int unused)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue("msg_success_character_slot_add"));
        }
    }
}
