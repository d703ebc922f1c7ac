namespace Tiv;

/// <summary>The roulette, the dice board and bingo.</summary>
internal sealed partial class CNetData
{
    /// <summary>The state of each reward for completed rounds on the dice board.</summary>
    public byte[] m_DiceFinishRewards { get; set; } = [];

    /// <summary>The bingo board as the server last told it.</summary>
    public StBingoBoardData? BingoBoard { get; set; }

    /// <summary>The present bingo board, and how many of its fields are uncovered.</summary>
    public (uint Board, int Turned)? Washing { get; set; }

    public partial struct StRouletteTurnResult
    {
        [Sent] public int m_Index;
        [Sent] public int m_nItemIndex;
        [Sent] public int m_nItemValue;
    }

    public enum BingoSlotState { BSS_NONE, BSS_REWARD, BSS_COMPLETE }

    public sealed partial class StBingoBoardData
    {
        public const int MAX_BINGO_NORMAL_SLOT = 25;
        public const int MAX_BINGO_ACCRUE_REWARD_SLOT = 10;

        [Sent] public int m_nBingoIndex;
        [Sent] public int m_nTicketGachaCount;
        [Sent] public int m_nCashGachaCount;
        [Sent] public int m_nTotalGachaCount;
        [Sent] public int m_nTotalCompleteCount;
        [Sent] public bool m_isBingoComplete;
        [Sent] public long m_tLastReset;
        [Sent] public readonly BingoSlotState[] m_listNormalSlot = new BingoSlotState[MAX_BINGO_NORMAL_SLOT];
        [Sent] public readonly bool[] m_listAccrueReward = new bool[MAX_BINGO_ACCRUE_REWARD_SLOT];
    }

    public partial struct StBingoSlotResult
    {
        [Sent] public int nSlot;
        [Sent] public BingoSlotState eBingoSlotState;
    }
}
