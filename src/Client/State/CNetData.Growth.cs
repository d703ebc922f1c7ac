namespace Tiv;

/// <summary>Soul imprints and the transfer of experience between characters of one account.</summary>
internal sealed partial class CNetData
{
    public const int MAX_EXP_TRANSFER_CONDITION_CHECK_COUNT = 7;

    public sealed class CSoulImprintPointInfo : IWireRecord
    {
        public int m_nImprintType;
        public int m_nTotalPoint;
        public int m_nAvailablePoint;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nImprintType);
            wire.Field(ref m_nTotalPoint);
            wire.Field(ref m_nAvailablePoint);
        }
    }

    public sealed class CSoulImprintInfo : IWireRecord
    {
        public int m_nIndex;
        public int m_nImprintCount;
        public int m_nUsedPoint;
        public int m_nImprintValue;
        public bool isLock;

        /// <summary>The imprint keeps its place.</summary>
        public void Reset() => (m_nImprintCount, m_nUsedPoint, m_nImprintValue, isLock) = (0, 0, 0, false);

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nIndex);
            wire.Field(ref m_nImprintCount);
            wire.Field(ref m_nUsedPoint);
            wire.Field(ref m_nImprintValue);
            wire.Field(ref isLock);
        }
    }

    public sealed class CExperienceMoveResult : IWireRecord
    {
        public int nPrevLevel;
        public long lPrevExp;
        public int nCurrentLevel;
        public long lCurrentExp;

        public void Reset() => (nPrevLevel, lPrevExp, nCurrentLevel, lCurrentExp) = (0, 0, 0, 0);

        public void Fields(Wire wire)
        {
            wire.Field(ref nPrevLevel);
            wire.Field(ref lPrevExp);
            wire.Field(ref nCurrentLevel);
            wire.Field(ref lCurrentExp);
        }
    }

    /// <summary>Which conditions of a transfer are met.</summary>
    public struct StConditionData : IWireRecord
    {
        public bool[] m_bEnableFlag;

        public void Fields(Wire wire) => wire.Fields(m_bEnableFlag ??= new bool[MAX_EXP_TRANSFER_CONDITION_CHECK_COUNT]);
    }

    /// <summary>A character that could take the experience.</summary>
    public struct StProcurerPlayerData : IWireRecord
    {
        public byte m_nSlotIndex;
        public byte m_nClassType;
        public int m_nCurrentLevel;
        public long m_lCurrentExp;
        public bool m_bEnableTransfer;
        public int m_nToLevel;
        public long m_lToExp;
        public string m_strChName;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nSlotIndex);
            wire.Field(ref m_nClassType);
            wire.Field(ref m_nCurrentLevel);
            wire.Field(ref m_lCurrentExp);
            wire.Field(ref m_bEnableTransfer);
            wire.Field(ref m_nToLevel);
            wire.Field(ref m_lToExp);
            wire.Text(ref m_strChName, MAX_PLAYER_NAME_SIZE);
        }
    }
}
