/*
 * Runs three separate event games: NPCs that take gifts, the roulette and the dice board. Each
 * answer is checked and passed on by signal, and a refused one raises none, except for a roulette
 * turn. Only the reward states of the dice board are kept, in NetData.m_DiceFinishRewards: the
 * board information and each accepted roll replace them, and a collected reward changes a single
 * entry.
 */
namespace Tiv;

/// <summary>NPCs that reward gifts, the roulette, and the dice board.</summary>
internal sealed partial class CNetHandler
{
    public Signal<RewardNpcInfo> RewardNpcTold { get; } = new();
    public Signal<RewardNpcResult> RewardNpcActed { get; } = new();
    public Signal<int> RouletteOpened { get; } = new();

    /// <summary>Raised with the results; empty if the turn was refused.</summary>
    public Signal<(int Roulette, List<CNetData.StRouletteTurnResult> Results)> RouletteTurned { get; } = new();
    public Signal<CNetData.DicePlayerInfo> DiceBoardTold { get; } = new();
    public Signal<CNetData.DiceRollResult> DiceRolled { get; } = new();
    public Signal<(int Reward, int Item, int Value)> DiceRewarded { get; } = new();
    public Signal<(int Background, int Resets)> DiceBoardReset { get; } = new();

    public readonly record struct RewardNpcInfo(int BatchIndex, ERewardNpcSubType Kind, int Count);
    /// <summary>
    /// Place is the batch index from the player's request, as the answer doesn't contain it.
    /// </summary>
    public readonly record struct RewardNpcResult(ERewardNpcSubType Kind, int Reward, int Buff, long Gold, uint Place);

    public void cs_npc_event_info_req(uint _nNpcBatchIndex, ERewardNpcSubType _eRNSubType) =>
        Ask(CS_NPC_EVENT_INFO_REQ(_nNpcBatchIndex, (int)_eRNSubType));
    /// <summary>
    /// The index is kept with the request, and sc_npc_event_action_ack reads it back as a uint.
    /// </summary>
    public void cs_npc_event_action_req(uint _nNpcBatchIndex, ERewardNpcSubType _eRNSubType) =>
        Send(CS_NPC_EVENT_ACTION_REQ(_nNpcBatchIndex, (int)_eRNSubType), about: _nNpcBatchIndex);
    public void cs_roulette_item_use_req(ulong _itemUID) => Send(CS_ROULETTE_ITEM_USE_REQ(_itemUID));
    public void cs_player_dice_event_info_req() => Ask(CS_PLAYER_DICE_EVENT_INFO_REQ());
    public void cs_dice_roll_req(EDiceRollType _nType) => Send(CS_DICE_ROLL_REQ((int)_nType));
    public void cs_dice_event_finish_reward_req(int nIndex) => Send(CS_DICE_EVENT_FINISH_REWARD_REQ(nIndex));
    public void cs_dice_event_bg_reset_req() => Send(CS_DICE_EVENT_BG_RESET_REQ());

    public void cs_roulette_turn_req(uint _rouletteIndex, int _trunCount) =>
        Send(CS_ROULETTE_TURN_REQ(_rouletteIndex, _trunCount));

    [Answer(Protocol.SC_NPC_EVENT_INFO_ACK)]
    private void sc_npc_event_info_ack(int batchIndex, ERewardNpcSubType kind, int count)
    {
        var info = new RewardNpcInfo(batchIndex, kind, count);
        // Answers for other kinds of NPC are dropped without a signal.
        if (Rewards(info.Kind))
        {
            RewardNpcTold.Raise(info);
        }
    }

    [Answer(Protocol.SC_NPC_EVENT_ACTION_ACK)]
    private void sc_npc_event_action_ack(Protocol.ErrorCode error, ERewardNpcSubType kind, int reward, int buff, long gold)
    {
        // The order matters: the index of the request is read only after success. The pattern with
        // var always matches and just gives the result a name, so Rewards makes the decision.
        if (!TellFailure(error) && new RewardNpcResult(kind, reward, buff, gold, Asked<uint>()) is var result && Rewards(result.Kind))
        {
            RewardNpcActed.Raise(result);
        }
    }

    /// <summary>
    /// Both NPC answers pass through this test. A further kind has to be added here, or its answers
    /// have no effect.
    /// </summary>
    private static bool Rewards(ERewardNpcSubType kind) =>
        kind is ERewardNpcSubType.RNST_DONATION_POT or ERewardNpcSubType.RNST_GIVING_TREE
        or ERewardNpcSubType.RNST_LV100_ANNIVERSARY_STATUE;

    [Answer(Protocol.SC_ROULETTE_ITEM_USE_ACK)]
    private void sc_roulette_item_use_ack(Protocol.ErrorCode result, ulong thing, int unused, int roulette)
    {
        if (!TellFailure(result))
        {
            RouletteOpened.Raise(roulette);
        }
    }

    [Answer(Protocol.SC_ROULETTE_TURN_ACK)]
    private void sc_roulette_turn_ack(int roulette, Protocol.ErrorCode result, List<CNetData.StRouletteTurnResult> rouletteTurns)
    {
        // The refusal is told before the signal is raised, since the tuple is built first.
        // Listeners get the roulette's number either way and can end the turn.
        RouletteTurned.Raise((roulette, TellFailure(result) ? [] : rouletteTurns));
    }

    [Answer(Protocol.SC_PLAYER_DICE_EVENT_INFO_ACK)]
    private void sc_player_dice_event_info_ack(CNetData.DicePlayerInfo board)
    {
        // Stored before the signal, so that listeners find the same states in NetData.
        NetData.m_DiceFinishRewards = board.m_byRewardState;
        DiceBoardTold.Raise(board);
    }

    [Answer(Protocol.SC_DICE_ROLL_ACK)]
    private void sc_dice_roll_ack(Protocol.ErrorCode result, CNetData.DiceRollResult roll)
    {
        if (!TellFailure(result))
        {
            // A refused roll leaves the reward states as they are.
            NetData.m_DiceFinishRewards = roll.m_byRewardState;
            DiceRolled.Raise(roll);
        }
    }

    [Answer(Protocol.SC_DICE_EVENT_FINISH_REWARD_ACK)]
    private void sc_dice_event_finish_reward_ack(Protocol.ErrorCode result, int reward, int state, int rewardItem, int rewardValue)
    {
        if (TellFailure(result))
        {
            return;
        }
        // The cast turns a negative index into a very large number, so one comparison covers both
        // ends. With three states, 0 to 2 pass, while 3 and -1, which becomes 4294967295, are
        // skipped.
        if ((uint)reward < NetData.m_DiceFinishRewards.Length)
        {
            NetData.m_DiceFinishRewards[reward] = (byte)state;
        }
        // Raised even if the index had no entry, because the server has granted the reward in any
        // case.
        DiceRewarded.Raise((reward, rewardItem, rewardValue));
        // Asks for the whole board, whose answer replaces the states, including the entry changed
        // above, and raises DiceBoardTold.
        cs_player_dice_event_info_req();
    }

    [Answer(Protocol.SC_DICE_EVENT_BG_RESET_ACK)]
    private void sc_dice_event_bg_reset_ack(Protocol.ErrorCode result, int newBoard, int boardChangesUsed)
    {
        if (!TellFailure(result))
        {
            // The new background and the number of resets are only passed on; NetData doesn't keep
            // them.
            DiceBoardReset.Raise((newBoard, boardChangesUsed));
        }
    }
}
