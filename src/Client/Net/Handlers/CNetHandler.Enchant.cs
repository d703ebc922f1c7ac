/*
 * Sends the requests for enchanting items, alone or several at once, and for restoring broken
 * ones, and passes each result on by signal. The signals are raised after a refusal as well, so
 * listeners must look at the result code, or at null for the list of broken items, before they use
 * the rest. Only the permission to enchant several items and the list of broken items are kept
 * between messages. Restoring takes two requests: the first fills that list, and the answer to the
 * second closes the window.
 */
namespace Tiv;

/// <summary>Enchanting items, which can break them.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>True if the server allows enchanting several items at once.</summary>
    public bool MultiEnchant_Require { get; private set; }

    /// <summary>
    /// Success only says that the server reported no failed try. A refused request can have it set
    /// too, so Result has to be checked with it.
    /// </summary>
    public Signal<Enchantment> Enchanted { get; } = new();

    /// <summary>Raised after a safe enchant. It only tells the window that it can continue.</summary>
    public Signal<Protocol.ErrorCode> SafeEnchanted { get; } = new();
    public Signal<(bool Spirit, Protocol.ErrorCode Result)> SoulEnchanted { get; } = new();
    public Signal<(Protocol.ErrorCode Result, List<(bool Success, CNetData.CItemData Item)> Items)> MultiEnchanted { get; } = new();

    /// <summary>Broken items that a scroll can restore; null closes the window.</summary>
    public Signal<List<CNetData.CItemData>?> BrokenItemsListed { get; } = new();

    /// <param name="Level">For a soul stone, its new effect.</param>
    public readonly record struct Enchantment(EItemType Type, Protocol.ErrorCode Result, ulong Item, bool Success, int Level, long Gold);

    public void cs_item_enchant_req(ulong lItemUID_Target, ulong lItemUID_Source) =>
        SendAndWait(CS_ITEM_ENCHANT_REQ(lItemUID_Target, lItemUID_Source));
    public void cs_item_soul_enchant_req(ulong _lItemUID_Target, ulong _lItemUID_Source) =>
        Send(CS_ITEM_SOUL_ENCHANT_REQ(_lItemUID_Target, _lItemUID_Source));
    public void cs_item_spirit_enchant_req(ulong _lItemUID_Target, ulong _lItemUID_Source) =>
        Send(CS_ITEM_SPIRIT_ENCHANT_REQ(_lItemUID_Target, _lItemUID_Source));
    public void cs_multi_enchant_open_check_req() => Ask(CS_MULTI_ENCHANT_OPEN_CHECK_REQ());

    /// <param name="nEnchantPower">The level to reach.</param>
    public void cs_item_enchant_safe_req(ulong lItemUID_Target, ulong lItemUID_Source, int nEnchantPower) =>
        SendAndWait(CS_ITEM_ENCHANT_SAFE_REQ(lItemUID_Target, lItemUID_Source, nEnchantPower));

    /// <summary>
    /// Sends only the unique ids of the items, in the order of the list.
    /// </summary>
    public void cs_multi_enchant_req(short _nGoalPow, ulong _nScrolluid01, ulong _nScrolluid02, List<CNetData.CItemData> _listItem)
    {
        Send(CS_MULTI_ENCHANT_REQ(_nGoalPow, _nScrolluid01, _nScrolluid02, _listItem.ConvertAll(static item => item.m_item_uid)));
    }

    public void cs_getrestore_enchant_item_list_req(int _nScrollItemIndex)
    {
        // Emptied before asking, so that the items for an earlier scroll aren't taken for the new
        // ones while the answer is on its way.
        NetData.m_listRestoreItem.Clear();
        Ask(CS_GETRESTORE_ENCHANT_ITEM_LIST_REQ(_nScrollItemIndex));
    }

    public void cs_restore_enchant_item_req(int _nScrollItemIndex, int _nRestoreItemIndex) =>
        SendAndWait(CS_RESTORE_ENCHANT_ITEM_REQ(_nScrollItemIndex, _nRestoreItemIndex));

    [Answer(Protocol.SC_ITEM_ENCHANT_ACK)]
    private void sc_item_enchant_ack(EItemType type, Protocol.ErrorCode result, ulong item,
        ulong scroll, int failed, int level, long gold, int unused, int unused2)
    {
        // Raised before any error is shown and whatever the result is, so a waiting listener
        // always gets its answer.
        Enchanted.Raise(new Enchantment(type, result, item, failed == 0, level, gold));
        // The offer to take the runes out doesn't replace the error, which is still passed on
        // below.
        if (result == Protocol.ErrorCode.ERR_UNEQUIP_RUNE)
        {
            OfferRunesOut(item);
        }
        if (result != 0)
        {
            ServerErrorCode(result);
        }
    }

    [Answer(Protocol.SC_ITEM_ENCHANT_SAFE_ACK)]
    private void sc_item_enchant_safe_ack(Protocol.ErrorCode result)
    {
        // The answer holds nothing but the code; the item's new level isn't part of it.
        SafeEnchanted.Raise(Told(result));
    }

    [Answer(Protocol.SC_ITEM_SOUL_ENCHANT_ACK)]
    private void sc_item_soul_enchant_ack(Protocol.ErrorCode result) => ReadSoulEnchant(result, spirit: false);

    [Answer(Protocol.SC_ITEM_SPIRIT_ENCHANT_ACK)]
    private void sc_item_spirit_enchant_ack(Protocol.ErrorCode result) => ReadSoulEnchant(result, spirit: true);

    /// <summary>Reads the result of a soul enchant. A failed try is a normal result, not an error.</summary>
    private void ReadSoulEnchant(Protocol.ErrorCode result, bool spirit)
    {
        // For a failed try this signal is the only report, because the test below keeps that code
        // from the error display.
        SoulEnchanted.Raise((spirit, result));
        if (result is not (0 or Protocol.ErrorCode.ERR_SOUL_ENCHANT_FAIL))
        {
            ServerErrorCode(result);
        }
    }

    [Answer(Protocol.SC_MULTI_ENCHANT_ACK)]
    private void sc_multi_enchant_ack(Protocol.ErrorCode result, List<(bool Success, CNetData.CItemData Item)> items)
    {
        // The return value isn't needed, as listeners get the signal in both cases and read the
        // code themselves.
        TellFailure(result);
        MultiEnchanted.Raise((result, items));
    }

    [Answer(Protocol.SC_MULTI_ENCHANT_OPEN_CHECK_ACK)]
    private void sc_multi_enchant_open_check_ack(Protocol.ErrorCode result)
    {
        // A refusal is a valid answer here and shows no error. Each answer sets the value anew,
        // and before the first one it is false.
        MultiEnchant_Require = result == 0;
    }

    [Answer(Protocol.SC_GETRESTORE_ENCHANT_ITEM_LIST_ACK)]
    private void sc_getrestore_enchant_item_list_ack(Protocol.ErrorCode result, int unused, List<CNetData.CItemData> items)
    {
        // Needed although the request has cleared the list already. If two requests go out before
        // the first answer, both have cleared it by then, and the second answer would otherwise be
        // added to the first.
        NetData.m_listRestoreItem.Clear();
        if (TellFailure(result))
        {
            BrokenItemsListed.Raise(null);
            return;
        }
        NetData.m_listRestoreItem.AddRange(items);
        // Passes the list itself and not a copy, so the next request empties it for the listener
        // too.
        BrokenItemsListed.Raise(NetData.m_listRestoreItem);
    }

    [Answer(Protocol.SC_RESTORE_ENCHANT_ITEM_ACK)]
    private void sc_restore_enchant_item_ack(Protocol.ErrorCode result, ulong thing, int unused)
    {
        TellFailure(result);
        // Closes the window after success and refusal alike. The stored list remains until it is
        // requested again.
        BrokenItemsListed.Raise(null);
    }
}
