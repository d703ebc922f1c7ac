namespace Tiv;

/// <summary>Soul imprints, and the transfer of experience between characters of an account.</summary>
internal sealed partial class CNetData
{
    public const int MAX_EXP_TRANSFER_CONDITION_CHECK_COUNT = 7;

    public sealed partial class CSoulImprintPointInfo
    {
        [Sent] public int m_nImprintType;
        [Sent] public int m_nTotalPoint;
        [Sent] public int m_nAvailablePoint;
    }

    public sealed partial class CSoulImprintInfo
    {
        [Sent] public int m_nIndex;
        [Sent] public int m_nImprintCount;
        [Sent] public int m_nUsedPoint;
        [Sent] public int m_nImprintValue;
        [Sent] public bool isLock;

        /// <summary>Empties the imprint but keeps its position.</summary>
        public void Reset() => (m_nImprintCount, m_nUsedPoint, m_nImprintValue, isLock) = (0, 0, 0, false);
    }

    public sealed partial class CExperienceMoveResult
    {
        [Sent] public int nPrevLevel;
        [Sent] public long lPrevExp;
        [Sent] public int nCurrentLevel;
        [Sent] public long lCurrentExp;

        public void Reset() => (nPrevLevel, lPrevExp, nCurrentLevel, lCurrentExp) = (0, 0, 0, 0);
    }

    /// <summary>The conditions for a transfer, and whether each is met.</summary>
    public struct StConditionData : IWireRecord
    {
        public bool[] m_bEnableFlag;

        public void Fields(Wire wire) => wire.Fields(m_bEnableFlag ??= new bool[MAX_EXP_TRANSFER_CONDITION_CHECK_COUNT]);
    }

    /// <summary>A character that can receive the experience.</summary>
    public partial struct StProcurerPlayerData
    {
        [Sent] public byte m_nSlotIndex;
        [Sent] public byte m_nClassType;
        [Sent] public int m_nCurrentLevel;
        [Sent] public long m_lCurrentExp;
        [Sent] public bool m_bEnableTransfer;
        [Sent] public int m_nToLevel;
        [Sent] public long m_lToExp;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strChName;
    }
}
