/*
 * Equips, upgrades and regrants soul stones and applies the server's answers. Equipped stones lie
 * in two arrays of NetData.m_MyPlayer, one for each set, while messages number the slots of both
 * sets in one row; StoneSlot makes that number and EquipSoulStone splits it again. A regrant takes
 * two steps: its answer puts the offered effects into NetData.StoneOffered, and the answer to the
 * confirmation clears them.
 */
namespace Tiv;

/// <summary>Soul stones: seven for each set of equipment.</summary>
internal sealed partial class CNetHandler
{
    private const int StoneTypes = CNetData.MAX_EQUIP_SOUL_STONE_SLOT;
    private const int EngraveStones = 5;
    /// <summary>
    /// The fixed number of effects that sc_stone_regrant_confirm_ack reads from its message.
    /// </summary>
    private const int StoneEffects = 5;

    public Signal SoulStonesChanged { get; } = new();
    public Signal<(Protocol.ErrorCode Result, bool Success, int Item)> StoneEvolved { get; } = new();

    /// <summary>Raised when new effects can be chosen, or when there are none any more.</summary>
    public Signal StoneRegranted { get; } = new();
    public Signal<(Protocol.ErrorCode Result, ulong Stone, int[] Effects)> StoneRegrantConfirmed { get; } = new();

    public void cs_stone_equip_req(int _nStoneType, ulong _itemUid) =>
        SendAndWait(CS_STONE_EQUIP_REQ(StoneSlot(_nStoneType), _itemUid));

    public void cs_stone_unequip_req(int _nStoneType) => SendAndWait(CS_STONE_UNEQUIP_REQ(StoneSlot(_nStoneType)));

    public void cs_stone_upgrade_req(ulong _targetUid, ulong _sourceUid) =>
        SendAndWait(CS_STONE_UPGRADE_REQ(_targetUid, _sourceUid));
    /// <summary>
    /// The target is passed along as what the request is about, so that sc_stone_regrant_ack can
    /// get it back with Asked.
    /// </summary>
    public void cs_stone_regrant_req(ulong _targetUid, ulong _materialUid) =>
        SendAndWait(CS_STONE_REGRANT_REQ(_targetUid, _materialUid), about: _targetUid);

    public void cs_stone_regrant_confirm_req(ulong _targetUid, int _nChangeType) =>
        SendAndWait(CS_STONE_REGRANT_CONFIRM_REQ(_targetUid, _nChangeType));

    /// <summary>
    /// Type 3 in the first set (0) stays 3, and in the second (1) it becomes 3 + 7 = 10.
    /// </summary>
    private int StoneSlot(int type) => type + StoneTypes * NetData.m_MyPlayer.m_nSelectPartSet;

    /// <param name="StoneType">0 to 6 in the first set, 7 to 13 in the second.</param>
    private void EquipSoulStone(int StoneType, bool equip, ulong stoneIdx)
    {
        if (StoneType is < 0 or >= 2 * StoneTypes)
        {
            return;
        }
        // Slot 10 isn't below 7, so it lies in the second set, at 10 % 7 = 3.
        CNetData.EquipItem[] set = StoneType < StoneTypes ? NetData.m_MyPlayer.m_EquipSoulStoneA : NetData.m_MyPlayer.m_EquipSoulStoneB;
        // Has to be read before the slot is overwritten, because the old uid is known from there
        // alone.
        CNetData.CItemData? before = NetData.GetInvenItemFromUID(set[StoneType % StoneTypes].m_item_uid);
        CNetData.CItemData? stone = equip ? NetData.GetInvenItemFromUID(stoneIdx) : null;
        // When unequipping, or if the stone isn't in the inventory, both fields become 0, which
        // marks the slot as empty.
        set[StoneType % StoneTypes] = new CNetData.EquipItem
        {
            m_item_index = stone?.m_item_index ?? 0,
            m_item_uid = stone?.m_item_uid ?? 0,
        };
        // The stone taken out and the one put in both change their state, so both are announced; a
        // missing one is skipped.
        foreach (CNetData.CItemData? changed in (ReadOnlySpan<CNetData.CItemData?>)[before, stone])
        {
            if (changed != null)
            {
                NetData.ItemChanged.Raise(changed);
            }
        }
        SoulStonesChanged.Raise();
    }

    [Answer(Protocol.SC_STONE_EQUIP_ACK)]
    private void sc_stone_equip_ack(uint unused, Protocol.ErrorCode result, int stoneType, ulong stoneIdx, int unused2)
    {
        if (!TellFailure(result))
        {
            EquipSoulStone(stoneType, true, stoneIdx);
        }
    }

    [Answer(Protocol.SC_STONE_UNEQUIP_ACK)]
    private void sc_stone_unequip_ack(uint unused, Protocol.ErrorCode result, int stoneType)
    {
        if (!TellFailure(result))
        {
            EquipSoulStone(stoneType, false, 0);
        }
    }

    [Answer(Protocol.SC_STONE_UPGRADE_ACK)]
    private void sc_stone_upgrade_ack(Protocol.ErrorCode result, ulong unused,
        ulong scroll, int failed, int stone, long gold, int unused2, int unused3)
    {
        TellFailure(result);
        // Raised after an error too. A result of 0 with failed at 1 means that the request was
        // accepted but the upgrade didn't succeed, so listeners need both values.
        StoneEvolved.Raise((result, failed == 0, stone));
    }

    [Answer(Protocol.SC_STONE_REGRANT_ACK)]
    private void sc_stone_regrant_ack(Protocol.ErrorCode result, ulong stone,
        ulong scroll, List<uint> effects, ulong unused, int unused2, int unused3)
    {
        TellFailure(result);
        // The stone is the one asked about if this answers a request, otherwise the one named in
        // the message. An error clears an earlier offer.
        NetData.StoneOffered = result == 0 ? (WasAsked ? Asked<ulong>() : stone, effects) : null;
        StoneRegranted.Raise();
    }

    [Answer(Protocol.SC_STONE_REGRANT_CONFIRM_ACK)]
    private void sc_stone_regrant_confirm_ack(Protocol.ErrorCode result,
        ulong stone, int changed, [Sent(StoneEffects)] int[]? effects = null)
    {
        TellFailure(result);
        // The offer ends with every answer, even an error, so new effects need a new regrant.
        NetData.StoneOffered = null;
        // Effects are passed on only if the result is 0 and changed is 1; otherwise, or if none
        // were sent, the array is empty.
        StoneRegrantConfirmed.Raise((result, stone, result == 0 && changed == 1 ? effects ?? [] : []));
    }
}
