namespace Tiv;

/// <summary>Effects engraved from soul stones.</summary>
internal sealed partial class CNetHandler
{
    public Signal<Engraving> Engraved { get; } = new();

    public enum EEngrave { Listed, Engraved, Locked, Redrawn, Chosen }

    /// <param name="Taken">Of a redrawn effect: the player chose the new one.</param>
    public readonly record struct Engraving(EEngrave What, CNetData.StStoneEngrave Option, bool Taken = true);

    public void cs_stone_engrave_safelock_add_req(byte _bySlotIdx) => Send(Protocol.CS_STONE_ENGRAVE_SAFELOCK_ADD_REQ, _bySlotIdx);
    public void cs_stone_engrave_safelock_del_req(byte _bySlotIdx) => Send(Protocol.CS_STONE_ENGRAVE_SAFELOCK_DEL_REQ, _bySlotIdx);
    public void cs_stone_engrave_regrant_confirm_req(byte _byType) => Send(Protocol.CS_STONE_ENGRAVE_REGRANT_CONFIRM_REQ, _byType);

    public void cs_stone_engrave_req(ulong[] _arrStoneUid)
    {
        if (_arrStoneUid.Length == EngraveStones)
        {
            CNetMsg msg = FreeSendMsg(Protocol.CS_STONE_ENGRAVE_REQ);
            Array.ForEach(_arrStoneUid, msg.Add);
            Send(msg);
        }
    }

    public void cs_stone_engrave_regrant_req(byte _bySlotIdx, ulong[] _arrStoneUid)
    {
        if (_bySlotIdx <= CNetData.CStoneEngrave.MaxSlot && _arrStoneUid.Length == EngraveStones)
        {
            CNetMsg msg = FreeSendMsg(Protocol.CS_STONE_ENGRAVE_REGRANT_REQ);
            msg.Add(_bySlotIdx);
            Array.ForEach(_arrStoneUid, msg.Add);
            Send(msg);
        }
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_LIST_NOTI)]
    private void sc_stone_engrave_list_noti(CNetMsg msg)
    {
        NetData.StoneEngrave.Clear();
        List<CNetData.StStoneEngrave> options = [];
        msg.GetRecords(msg.GetByte(), options);
        options.ForEach(NetData.StoneEngrave.Add);
        Engraved.Raise(new Engraving(EEngrave.Listed, default));
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_ACK)]
    private void sc_stone_engrave_ack(CNetMsg msg)
    {
        if (!TellFailure(msg))
        {
            TakeEngraving(EEngrave.Engraved, msg.Get<CNetData.StStoneEngrave>(), taken: true);
        }
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_SAFELOCK_ADD_ACK)]
    private void sc_stone_engrave_safelock_add_ack(CNetMsg msg) => LockEngraving(msg, 1);

    [Answer(Protocol.SC_STONE_ENGRAVE_SAFELOCK_DEL_ACK)]
    private void sc_stone_engrave_safelock_del_ack(CNetMsg msg) => LockEngraving(msg, 0);

    private void LockEngraving(CNetMsg msg, byte locked)
    {
        if (!TellFailure(msg) && NetData.StoneEngrave.Get(msg.GetByte()) is { } option)
        {
            option.m_bySafeLock = locked;
            NetData.StoneEngrave.Add(option);
            Engraved.Raise(new Engraving(EEngrave.Locked, option));
        }
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_REGRANT_ACK)]
    private void sc_stone_engrave_regrant_ack(CNetMsg msg)
    {
        NetData.StoneEngrave.Offered = TellFailure(msg) ? null : msg.Get<CNetData.StStoneEngrave>();
        Engraved.Raise(new Engraving(EEngrave.Redrawn, default));
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_REGRANT_CONFIRM_ACK)]
    private void sc_stone_engrave_regrant_confirm_ack(CNetMsg msg)
    {
        NetData.StoneEngrave.Offered = null;
        if (TellFailure(msg))
        {
            Engraved.Raise(new Engraving(EEngrave.Chosen, default)); // the offer is gone, and so is the choice
            return;
        }
        bool taken = msg.GetByte() == 1;
        TakeEngraving(EEngrave.Chosen, msg.Get<CNetData.StStoneEngrave>(), taken);
    }

    private void TakeEngraving(EEngrave what, CNetData.StStoneEngrave option, bool taken)
    {
        if (taken)
        {
            option.m_bIsNew = true;
            NetData.StoneEngrave.Add(option);
        }
        Engraved.Raise(new Engraving(what, option, taken));
    }
}
