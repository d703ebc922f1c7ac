/*
 * Keeps the engraved effects in NetData.StoneEngrave in line with the server and reports every
 * change through the signal Engraved, whose EEngrave value names the step. Drawing an effect again
 * takes two answers: the first only stores the offer and leaves the current effect alone, the
 * second removes the offer and takes over the new effect if the player chose it. Locking changes a
 * stored effect in place.
 */
namespace Tiv;

/// <summary>Effects that are engraved from soul stones.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Option is empty for Listed, for Redrawn and for a refused choice, and listeners then have to
    /// read NetData.StoneEngrave. Taken is true in these cases only because that is its default.
    /// </summary>
    public Signal<Engraving> Engraved { get; } = new();

    public enum EEngrave { Listed, Engraved, Locked, Redrawn, Chosen }

    /// <param name="Taken">For a redrawn effect: true if the player has chosen the new one.</param>
    public readonly record struct Engraving(EEngrave What, CNetData.StStoneEngrave Option, bool Taken = true);

    public void cs_stone_engrave_safelock_add_req(byte _bySlotIdx) => Send(CS_STONE_ENGRAVE_SAFELOCK_ADD_REQ(_bySlotIdx));
    public void cs_stone_engrave_safelock_del_req(byte _bySlotIdx) => Send(CS_STONE_ENGRAVE_SAFELOCK_DEL_REQ(_bySlotIdx));
    public void cs_stone_engrave_regrant_confirm_req(byte _byType) => Send(CS_STONE_ENGRAVE_REGRANT_CONFIRM_REQ(_byType));

    public void cs_stone_engrave_req(ulong[] _arrStoneUid)
    {
        // With any other number of stones nothing is sent. No answer or signal follows then, so a
        // caller mustn't wait for one.
        if (_arrStoneUid.Length == EngraveStones)
        {
            Send(CS_STONE_ENGRAVE_REQ(_arrStoneUid));
        }
    }

    public void cs_stone_engrave_regrant_req(byte _bySlotIdx, ulong[] _arrStoneUid)
    {
        // MaxSlot itself is a valid slot. Here too, a call that doesn't fit ends without a signal.
        if (_bySlotIdx <= CNetData.CStoneEngrave.MaxSlot && _arrStoneUid.Length == EngraveStones)
        {
            Send(CS_STONE_ENGRAVE_REGRANT_REQ(_bySlotIdx, _arrStoneUid));
        }
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_LIST_NOTI)]
    private void sc_stone_engrave_list_noti([Sent(1)] List<CNetData.StStoneEngrave> options)
    {
        // The message is the complete list, so effects that it doesn't name must go.
        NetData.StoneEngrave.Clear();
        NetData.StoneEngrave.Offered = null; // sent on arrival and after a lost connection; an open choice is offered after this message
        NetData.StoneOffered = null;
        options.ForEach(NetData.StoneEngrave.Add);
        Engraved.Raise(new Engraving(EEngrave.Listed, default));
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_ACK)]
    private void sc_stone_engrave_ack(Protocol.ErrorCode result, CNetData.StStoneEngrave option)
    {
        if (!TellFailure(result))
        {
            TakeEngraving(EEngrave.Engraved, option, taken: true);
        }
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_SAFELOCK_ADD_ACK)]
    private void sc_stone_engrave_safelock_add_ack(Protocol.ErrorCode result, byte slotIdx) => LockEngraving(result, slotIdx, 1);

    [Answer(Protocol.SC_STONE_ENGRAVE_SAFELOCK_DEL_ACK)]
    private void sc_stone_engrave_safelock_del_ack(Protocol.ErrorCode result, byte slotIdx) => LockEngraving(result, slotIdx, 0);

    private void LockEngraving(Protocol.ErrorCode result, byte slotIdx, byte locked)
    {
        // A refusal or an empty slot changes nothing and raises no signal.
        if (!TellFailure(result) && NetData.StoneEngrave.Get(slotIdx) is { } option)
        {
            option.m_bySafeLock = locked;
            // Written back so that the lock reaches the stored effects even if Get has handed out
            // a copy.
            NetData.StoneEngrave.Add(option);
            Engraved.Raise(new Engraving(EEngrave.Locked, option));
        }
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_REGRANT_ACK)]
    private void sc_stone_engrave_regrant_ack(Protocol.ErrorCode result, CNetData.StStoneEngrave stoneEngrave)
    {
        // A refused redraw also removes an earlier offer. The signal is the same in both cases,
        // and listeners tell them apart by whether Offered is null.
        NetData.StoneEngrave.Offered = TellFailure(result) ? null : stoneEngrave;
        Engraved.Raise(new Engraving(EEngrave.Redrawn, default));
    }

    [Answer(Protocol.SC_STONE_ENGRAVE_REGRANT_CONFIRM_ACK)]
    private void sc_stone_engrave_regrant_confirm_ack(Protocol.ErrorCode result, byte changeFlag, CNetData.StStoneEngrave option)
    {
        // Happens before the result is checked, because the offer is used up whether the player
        // takes it, declines it or is refused.
        NetData.StoneEngrave.Offered = null;
        if (TellFailure(result))
        {
            Engraved.Raise(new Engraving(EEngrave.Chosen, default)); // the offer has expired, and the choice with it
            return;
        }
        // Any flag other than 1 means that the old effect stays. The signal is still raised, with
        // Taken false, so that the choice can be closed.
        bool taken = changeFlag == 1;
        TakeEngraving(EEngrave.Chosen, option, taken);
    }

    private void TakeEngraving(EEngrave what, CNetData.StStoneEngrave option, bool taken)
    {
        if (taken)
        {
            // Set before the effect is stored and raised, so that both carry the mark.
            option.m_bIsNew = true;
            NetData.StoneEngrave.Add(option);
        }
        Engraved.Raise(new Engraving(what, option, taken));
    }
}
