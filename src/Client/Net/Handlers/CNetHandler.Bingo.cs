/*
 * Sends the requests of the bingo game and turns the answers into signals. Besides the board
 * itself, NetData.Washing holds the board's number and how many fields are uncovered: the full
 * board sets it, each draw adds to it, and a change of board sets the count back to 0. It stays
 * null until a board has been received. Rewards for a line, a full board and accrued draws have
 * separate requests and answers.
 */
namespace Tiv;

/// <summary>Bingo: draws uncover fields, and full lines and boards give rewards.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// Stands for the slot when the answer finds no slot remembered from a request.
    /// </summary>
    private const int NoSlot = -1;

    public Signal<CNetData.StBingoBoardData> BingoBoardTold { get; } = new();

    /// <summary>Raised when the board has changed.</summary>
    public Signal BingoBoardChanged { get; } = new();

    /// <summary>Raised with the results of a draw; null if it was refused.</summary>
    public Signal<List<CNetData.StBingoSlotResult>?> BingoDrawn { get; } = new();
    public Signal<BingoReward> BingoRewarded { get; } = new();
    public Signal BingoCompleted { get; } = new();
    public Signal BingoAccrued { get; } = new();

    /// <param name="Lines">The completed lines.</param>
    /// <param name="Finished">True if the board has no rewards left.</param>
    public sealed record BingoReward(bool Failed, int Slot, int[] Lines, bool Finished);

    public void cs_bingo_data_req() => Ask(CS_BINGO_DATA_REQ());
    public void cs_bingo_board_change_req() => Send(CS_BINGO_BOARD_CHANGE_REQ());
    public void cs_bingo_gacha_req(EBingoCostType costType, bool isUseAll) => Send(CS_BINGO_GACHA_REQ((int)costType, isUseAll));
    public void cs_get_bingo_complete_reward_req() => Send(CS_GET_BINGO_COMPLETE_REWARD_REQ());
    public void cs_get_bingo_accrue_reward_req(int index) => Send(CS_GET_BINGO_ACCRUE_REWARD_REQ(index));

    public void cs_get_bingo_reward_req(int slotNumber) => Send(CS_GET_BINGO_REWARD_REQ(slotNumber), about: slotNumber);

    [Answer(Protocol.SC_BINGO_DATA_ACK)]
    private void sc_bingo_data_ack(CNetData.StBingoBoardData board)
    {
        NetData.BingoBoard = board;
        // Counts anew from the whole board, which replaces the sum kept by the draws: 4 slots in a
        // state other than BSS_NONE give a count of 4.
        NetData.Washing =
            ((uint)board.m_nBingoIndex, board.m_listNormalSlot.Count(static shirt => shirt != CNetData.BingoSlotState.BSS_NONE));
        BingoBoardTold.Raise(board);
    }

    [Answer(Protocol.SC_BINGO_BOARD_CHANGE_ACK)]
    private void sc_bingo_board_change_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            // Keeps the board number and starts the count at 0. If no board is known, there is
            // nothing to reset and null remains.
            NetData.Washing = NetData.Washing?.Board is { } board ? (board, 0) : null;
            BingoBoardChanged.Raise();
        }
    }

    [Answer(Protocol.SC_BINGO_GACHA_ACK)]
    private void sc_bingo_gacha_ack(Protocol.ErrorCode result, List<CNetData.StBingoSlotResult> bingoSlots)
    {
        List<CNetData.StBingoSlotResult>? drawn = TellFailure(result) ? null : bingoSlots;
        // A draw of 3 fields turns a count of 4 into 7, and a refused draw adds 0. The count is
        // updated before the signal, so listeners already read the new one.
        NetData.Washing = NetData.Washing is { } line ? line with { Turned = line.Turned + (drawn?.Count ?? 0) } : null;
        BingoDrawn.Raise(drawn);
    }

    [Answer(Protocol.SC_GET_BINGO_REWARD_ACK)]
    private void sc_get_bingo_reward_req(Protocol.ErrorCode result, List<int> lines, bool finished)
    {
        bool failed = TellFailure(result);
        // The answer doesn't name the slot; it comes from the value that cs_get_bingo_reward_req
        // passed as "about". The signal is raised on failure as well, with Failed set, so
        // listeners must look at that first.
        BingoRewarded.Raise(new BingoReward(failed, Asked<int?>() ?? NoSlot, [.. lines], finished));
    }

    [Answer(Protocol.SC_GET_BINGO_COMPLETE_REWARD_ACK)]
    private void sc_get_bingo_complete_reward_ack(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            BingoCompleted.Raise();
            BingoBoardChanged.Raise();
        }
    }

    [Answer(Protocol.SC_GET_BINGO_ACCRUE_REWARD_ACK)]
    private void sc_get_bingo_accrue_reward_req(Protocol.ErrorCode result)
    {
        if (!TellFailure(result))
        {
            // The answer holds nothing but a result, so the board is requested again to bring the
            // stored data up to date.
            cs_bingo_data_req();
            BingoAccrued.Raise();
        }
    }
}
