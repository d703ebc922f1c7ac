/*
 * Sends requests that use items in special ways, redeem a coupon or take off all gear, and handles
 * their answers. A failure is reported by TellFailure and ends the handler without further effect.
 * Success differs: unequipping updates the worn gear, several gold boxes go through the handler
 * for a single item, and a chosen item is published through Broker.
 */
namespace Tiv;

/// <summary>Opening boxes, using several items at once, coupons, and taking off all gear.</summary>
internal sealed partial class CNetHandler
{
    private const uint CouponWidth = 17;

    public void cs_item_unequip_partset_req() => Send(CS_ITEM_UNEQUIP_PARTSET_REQ());

    public void cs_use_multi_goldbox_req(ulong lItemUID, int amount) => Send(CS_USE_MULTI_GOLDBOX_REQ(lItemUID, amount));

    public void cs_use_multi_talent_item_req(List<CNetData.CItemSimpleDataUID> _list)
    {
        Send(CS_USE_MULTI_TALENT_ITEM_REQ(_list));
    }

    public void cs_item_choice_use_req(ulong itemUID, uint itemIndex, int useAmount) =>
        Send(CS_ITEM_CHOICE_USE_REQ(itemUID, itemIndex, useAmount));

    public void cs_coupon_use_req(string _strCoupon) => Send(CS_COUPON_USE_REQ(_strCoupon));

    [Answer(Protocol.SC_ITEM_UNEQUIP_PARTSET_ACK)]
    private void sc_item_unequip_partset_ack(uint player, Protocol.ErrorCode result, List<int> places, List<int> stones)
    {
        if (TellFailure(result))
        {
            return;
        }
        // The server lists the places that were cleared. Gear and soul stones come in separate
        // lists because each has its own method, and the zeros stand for "no item".
        places.ForEach(place => Wear(player, place, 0, 0));
        stones.ForEach(place => EquipSoulStone(place, false, 0));
        CNotice.Log(CLocalization.GetValue("Text_Equip_Release_All_Success"));
    }

    /// <summary>
    /// Treated like the use of a single item. In spite of its name, the first "unused" value is
    /// passed on as the last argument; only the second is dropped.
    /// </summary>
    [Answer(Protocol.SC_USE_MULTI_GOLDBOX_ACK)]
    private void sc_use_multi_goldbox_ack(Protocol.ErrorCode result, ulong uid, uint index, uint unused, uint unused2) =>
        sc_item_use_ack(result, uid, index, unused);

    /// <summary>
    /// Success is silent here; only a failure is told.
    /// </summary>
    [Answer(Protocol.SC_USE_MULTI_TALENT_ITEM_ACK)]
    private void sc_use_multi_talent_item_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_ITEM_CHOICE_USE_ACK)]
    private void sc_item_choice_use_ack(Protocol.ErrorCode result, ulong uid, uint index, int opened, int groupID)
    {
        if (!TellFailure(result))
        {
            // The group comes first in the published message, though it is last in the answer.
            Broker.Publish(new UniRxMessage.SuccessItemChoice(groupID, uid, index, opened));
        }
    }

    [Answer(Protocol.SC_COUPON_USE_ACK)]
    private void sc_coupon_use_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            CNotice.Log(CLocalization.GetValue("Text_Coupon_Success"));
        }
    }
}
