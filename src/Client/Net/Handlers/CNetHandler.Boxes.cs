namespace Tiv;

/// <summary>Boxes, several items at once, coupons and taking everything off.</summary>
internal sealed partial class CNetHandler
{
    private const uint CouponWidth = 17;

    public void cs_item_unequip_partset_req() => Send(Protocol.CS_ITEM_UNEQUIP_PARTSET_REQ);

    public void cs_use_multi_goldbox_req(ulong lItemUID, int amount) => Send(Pair(Protocol.CS_USE_MULTI_GOLDBOX_REQ, lItemUID, amount));

    public void cs_use_multi_talent_item_req(List<CNetData.CItemSimpleDataUID> _list)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_USE_MULTI_TALENT_ITEM_REQ);
        msg.Add(_list.Count);
        _list.ForEach(item => item.Add(msg));
        Send(msg);
    }

    public void cs_item_choice_use_req(ulong itemUID, uint itemIndex, int useAmount)
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ITEM_CHOICE_USE_REQ);
        msg.Add(itemUID);
        msg.Add(itemIndex);
        msg.Add(useAmount);
        Send(msg);
    }

    public void cs_coupon_use_req(string _strCoupon) => SendText(Protocol.CS_COUPON_USE_REQ, _strCoupon, CouponWidth);

    [Answer(Protocol.SC_ITEM_UNEQUIP_PARTSET_ACK)]
    private void sc_item_unequip_partset_ack(CNetMsg msg)
    {
        uint player = msg.GetUint();
        if (TellFailure(msg))
        {
            return;
        }
        for (int left = msg.GetCount(entrySize: 4); left > 0; left--)
        {
            Wear(player, msg.GetInt(), 0, 0);
        }
        for (int left = msg.GetCount(entrySize: 4); left > 0; left--)
        {
            EquipSoulStone(msg.GetInt(), false, 0);
        }
        CNotice.Log(CLocalization.GetValue("Text_Equip_Release_All_Success"));
    }

    [Answer(Protocol.SC_USE_MULTI_GOLDBOX_ACK)]
    private void sc_use_multi_goldbox_ack(CNetMsg msg) => sc_item_use_ack(msg);

    [Answer(Protocol.SC_USE_MULTI_TALENT_ITEM_ACK)]
    private void sc_use_multi_talent_item_ack(CNetMsg msg) => TellFailure(msg);

    [Answer(Protocol.SC_ITEM_CHOICE_USE_ACK)]
    private void sc_item_choice_use_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            (ulong uid, uint index, int opened) = (msg.GetUlong(), msg.GetUint(), msg.GetInt());
            Broker.Publish(new UniRxMessage.SuccessItemChoice(msg.GetInt(), uid, index, opened));
        }
    }

    [Answer(Protocol.SC_COUPON_USE_ACK)]
    private void sc_coupon_use_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            CNotice.Log(CLocalization.GetValue("Text_Coupon_Success"));
        }
    }
}
