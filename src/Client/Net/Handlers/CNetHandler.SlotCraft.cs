/*
 * Requests crafted effects for equipment slots and the state of the store's gauge, and passes the
 * answers on as signals. Effects are also kept in NetData.SlotEffects, which the info answer
 * builds and each successful craft updates. Locks and gauge values aren't stored here, so
 * listeners get them from the signals alone.
 */
namespace Tiv;

/// <summary>Crafting effects onto equipment slots, and the store's draw with a gauge.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Has to equal the number of effects in an answer, because it sets the length of Locks for a
    /// newly crafted slot.
    /// </summary>
    private const int CraftEffects = 3;

    public Signal<List<SlotEffects>> SlotCraftsListed { get; } = new();
    public Signal<SlotEffects> SlotCrafted { get; } = new();

    /// <summary>Raised with whether an effect was locked or unlocked; false if it was refused.</summary>
    public Signal<bool> SlotCraftLocked { get; } = new();
    public Signal<StLimitGachaData> LimitGachaChanged { get; } = new();
    public Signal LimitGachaRewarded { get; } = new();

    /// <summary>
    /// Effects and Locks run in parallel: Locks[1] tells whether Effects[1] is locked.
    /// </summary>
    public sealed record SlotEffects(int Slot, int[] Effects, bool[] Locks);
    public readonly record struct StLimitGachaData(int LimitGachaPoint, int LimitGacha_GetRewardStep);

    public void cs_limitgacha_data_req() => Ask(CS_LIMITGACHA_DATA_REQ());
    public void cs_limitgacha_reward_req(uint marketIndex) => Send(CS_LIMITGACHA_REWARD_REQ(marketIndex));

    public void cs_slot_enchant_info_req() => AskAndWait(CS_SLOT_ENCHANT_INFO_REQ());

    public void cs_slot_enchant_req(int slotNumber, int craftStoneIndex) => Send(CS_SLOT_ENCHANT_REQ(slotNumber, (uint)craftStoneIndex));

    public void cs_slot_enchant_lock_req(int slotNumber, int lockIndex, bool isLock) =>
        Send(CS_SLOT_ENCHANT_LOCK_REQ(slotNumber, lockIndex, isLock));

    [Answer(Protocol.SC_LIMITGACHA_DATA_ACK)]
    private void sc_limitgacha_data_ack(int limitGachaPoint, int limitGacha_GetRewardStep) =>
        LimitGachaChanged.Raise(new StLimitGachaData(limitGachaPoint, limitGacha_GetRewardStep));

    [Answer(Protocol.SC_LIMITGACHA_REWARD_ACK)]
    private void sc_limitgacha_reward_ack(Protocol.ErrorCode result, int limitGachaPoint, int limitGacha_GetRewardStep)
    {
        // A refusal raises neither signal. On success the new gauge values go out before the
        // reward, so listeners to the reward can already rely on them.
        if (!TellFailure(result))
        {
            LimitGachaChanged.Raise(new StLimitGachaData(limitGachaPoint, limitGacha_GetRewardStep));
            LimitGachaRewarded.Raise();
        }
    }

    [Answer(Protocol.SC_SLOT_ENCHANT_INFO_ACK)]
    private void sc_slot_enchant_info_ack(
        List<(int Slot, int First, int Second, int Third, bool FirstLocked, bool SecondLocked, bool ThirdLocked)> crafted)
    {
        List<SlotEffects> slots = crafted.ConvertAll(static entry =>
            new SlotEffects(entry.Slot, [entry.First, entry.Second, entry.Third],
                [entry.FirstLocked, entry.SecondLocked, entry.ThirdLocked]));
        // ToDictionary throws on a repeated key, so DistinctBy keeps the first entry of each slot.
        // The signal below still carries the complete list.
        NetData.SlotEffects = slots.DistinctBy(static slot => slot.Slot)
            .ToDictionary(static slot => slot.Slot, static slot => slot.Effects);
        SlotCraftsListed.Raise(slots);
    }

    [Answer(Protocol.SC_SLOT_ENCHANT_ACK)]
    private void sc_slot_enchant_ack(Protocol.ErrorCode result, int slot, int first, int second, int third)
    {
        if (!TellFailure(result))
        {
            // The answer carries no locks, so Locks is filled with three false values.
            SlotEffects drawn = new(slot, [first, second, third], new bool[CraftEffects]);
            // Before the first info answer the dictionary can be null; the assignment is then
            // skipped, but the signal is still raised.
            NetData.SlotEffects?[drawn.Slot] = drawn.Effects;
            SlotCrafted.Raise(drawn);
        }
    }

    /// <summary>
    /// The answer names neither slot nor effect, so a listener has to remember which lock it asked
    /// for.
    /// </summary>
    [Answer(Protocol.SC_SLOT_ENCHANT_LOCK_ACK)]
    private void sc_slot_enchant_lock_ack(Protocol.ErrorCode result) => SlotCraftLocked.Raise(!TellFailure(result));
}
