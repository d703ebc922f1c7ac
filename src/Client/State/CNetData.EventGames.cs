namespace Tiv;

/// <summary>Roulette, dice and bingo.</summary>
internal sealed partial class CNetData
{
    /// <summary>What has become of each reward for laps over the dice board.</summary>
    public byte[] m_DiceFinishRewards { get; set; } = [];

    /// <summary>The bingo board that hangs there, and how many of its shirts are turned.</summary>
    public (uint Board, int Turned)? Washing { get; set; }

    public struct StRouletteTurnResult : IWireRecord
    {
        public int m_Index;
        public int m_nItemIndex;
        public int m_nItemValue;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_Index);
            wire.Field(ref m_nItemIndex);
            wire.Field(ref m_nItemValue);
        }
    }

    public enum BingoSlotState { BSS_NONE, BSS_REWARD, BSS_COMPLETE }

    public sealed class StBingoBoardData : IWireRecord
    {
        public const int MAX_BINGO_NORMAL_SLOT = 25;
        public const int MAX_BINGO_ACCRUE_REWARD_SLOT = 10;

        public int m_nBingoIndex;
        public int m_nTicketGachaCount;
        public int m_nCashGachaCount;
        public int m_nTotalGachaCount;
        public int m_nTotalCompleteCount;
        public bool m_isBingoComplete;
        public long m_tLastReset;
        public readonly BingoSlotState[] m_listNormalSlot = new BingoSlotState[MAX_BINGO_NORMAL_SLOT];
        public readonly bool[] m_listAccrueReward = new bool[MAX_BINGO_ACCRUE_REWARD_SLOT];

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nBingoIndex);
            wire.Field(ref m_nTicketGachaCount);
            wire.Field(ref m_nCashGachaCount);
            wire.Field(ref m_nTotalGachaCount);
            wire.Field(ref m_nTotalCompleteCount);
            wire.Field(ref m_isBingoComplete);
            wire.Field(ref m_tLastReset);
            wire.Fields(m_listNormalSlot);
            wire.Fields(m_listAccrueReward);
        }
    }

    public struct StBingoSlotResult : IWireRecord
    {
        public int nSlot;
        public BingoSlotState eBingoSlotState;

        public void Fields(Wire wire)
        {
            wire.Field(ref nSlot);
            wire.Field(ref eBingoSlotState);
        }
    }
}
