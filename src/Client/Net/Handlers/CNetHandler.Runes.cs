/*
 * Sends the requests for runes and keeps the stacks in NetData in step with the server. Stacks
 * change only through the list, add, remove and change messages; the answers to equipping,
 * composing and dissolving just report the result. TellMoreRunes announces gains by comparing a
 * message with the stack still stored, so it has to run before the stack is updated. Equipment
 * that still holds runes leads through ReadItemResult to an offer to take them all out.
 */
namespace Tiv;

/// <summary>Runes: kept in stacks and inserted into equipment.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the new runes; none if it failed.</summary>
    public Signal<(Protocol.ErrorCode Result, List<uint> Runes)> RunesComposed { get; } = new();

    /// <param name="slotIndex">From 0 to 2.</param>
    public void cs_rune_equip_req(ulong equipmentUID, uint slotIndex, uint runeIndex) =>
        SendAndWait(CS_EQUIP_RUNE_REQ(equipmentUID, slotIndex, runeIndex));

    public void cs_rune_unequip_req(ulong equipmentUID, int slotIndex) =>
        SendAndWait(CS_UNEQUIP_RUNE_REQ(equipmentUID, slotIndex));

    public void cs_rune_unequip_all_req(ulong equipmentUID)
    {
        // An ID of 0 means no equipment, and nothing is sent.
        if (equipmentUID != 0)
        {
            Send(CS_ALL_UNEQUIP_RUNE_REQ(equipmentUID));
        }
    }

    public void cs_rune_compose_req(uint runeIndex, uint amount)
    {
        // The grade comes from the rune used, and is stored before the request so that it is there
        // when the answer arrives.
        NetData.CurrentEnchantingGrade = CGameTable.RuneTableData.GetValue(runeIndex).RuneGrade;
        SendAndWait(CS_RUNE_COMPOSE_REQ(runeIndex, amount));
    }

    public void cs_rune_dissolve_req(List<uint> runes) => Send(CS_RUNE_DISSOLVE_REQ(runes));

    [Answer(Protocol.SC_RUNE_INVEN_LIST_ACK)]
    private void sc_rune_inven_list_ack(List<CNetData.RuneItem> runeItems)
    {
        foreach (CNetData.RuneItem rune in runeItems)
        {
            // Naming a rune marks it as still present. Those left unnamed after the loop are taken
            // out of the inventory below.
            NetData.RelistedRunes.Name(rune.index);
            NetData.AddRuneInInventory(rune);
        }
        Array.ForEach(NetData.RelistedRunes.TakeMissing(), NetData.RemoveRuneInInventory);
    }

    [Answer(Protocol.SC_RUNE_ADD_ACK)]
    private void sc_rune_add_ack(List<CNetData.RuneItem> runes) => runes.ForEach(rune =>
    {
        // This must come before the stack is stored, or the difference would be 0 and nothing
        // would be announced.
        TellMoreRunes(rune);
        NetData.AddRuneInInventory(rune);
    });

    [Answer(Protocol.SC_RUNE_REMOVE_ACK)]
    private void sc_rune_remove_ack(List<uint> rune) => rune.ForEach(NetData.RemoveRuneInInventory);

    [Answer(Protocol.SC_RUNE_CHANGE_ACK)]
    private void sc_rune_change_ack(List<CNetData.RuneItem> runes) => runes.ForEach(rune =>
    {
        TellMoreRunes(rune);
        NetData.ChangeRuneInInventory(rune.index, rune.amount);
    });

    /// <summary>Announces new runes, but not those that were taken out of equipment.</summary>
    private void TellMoreRunes(CNetData.RuneItem rune)
    {
        // The message holds the whole stack, not the gain: with 5 stored and 8 sent, 3 are
        // announced. A smaller stack gives a negative number and stays silent.
        int more = rune.amount - NetData.GetRuneCount(rune.index);
        // Runes coming back from equipment also enlarge a stack, so nothing is announced while a
        // request to take them out is open.
        if (more > 0 && !IsAsked(Protocol.CS_UNEQUIP_RUNE_REQ) && !IsAsked(Protocol.CS_ALL_UNEQUIP_RUNE_REQ))
        {
            TellGain(rune.index, more);
        }
    }

    [Answer(Protocol.SC_RUNE_COMPOSE_ACK)]
    private void sc_rune_compose_ack(Protocol.ErrorCode result, List<uint> rune)
    {
        TellFailure(result);
        // Raised on failure too, with an empty list, so that the listener can finish.
        RunesComposed.Raise((result, result == 0 ? rune : []));
    }

    [Answer(Protocol.SC_EQUIP_RUNE_ACK)]
    private void sc_rune_equip_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_UNEQUIP_RUNE_ACK)]
    private void sc_rune_unequip_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_ALL_UNEQUIP_RUNE_ACK)]
    private void sc_rune_unequip_all_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            TellInBox(CLocalization.GetValue("Msg_Rune_Extraction_Sucess"));
        }
    }

    /// <summary>
    /// Shares its handling with salvaged items, so Dissolved and DissolveFailed are raised for
    /// runes as well.
    /// </summary>
    [Answer(Protocol.SC_RUNE_DISSOLVE_ACK)]
    private void sc_rune_dissolve_ack(Protocol.ErrorCode result, List<CNetData.CItemData> items) => ReadDissolved(result, items);

    /// <summary>Shows a result. If the item still contains runes, offers to take them out.</summary>
    private Protocol.ErrorCode ReadItemResult(Protocol.ErrorCode result, ulong item)
    {
        // This error is answered with an offer instead of a message. The result is still returned
        // as a failure, so the caller must not treat the item as processed.
        if (result == Protocol.ErrorCode.ERR_UNEQUIP_RUNE)
        {
            OfferRunesOut(item);
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
        return result;
    }

    private void OfferRunesOut(ulong item) => RuneUIUtility.ShowExportingMessage(() => cs_rune_unequip_all_req(item));
}
