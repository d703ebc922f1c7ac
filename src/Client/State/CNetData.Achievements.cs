namespace Tiv;

/// <summary>Achievements, titles, the tower and the notice board.</summary>
internal sealed partial class CNetData
{
    private const uint RewardTaken = 4;

    /// <summary>Progress of an achievement.</summary>
    public sealed class CAcheiveData : IWireRecord
    {
        public uint m_nIdx;
        public long m_nCnt;
        public uint m_nState;
        public uint m_nGroup;
        public uint m_nSeasonOpenClose;

        public long m_lUID;

        /// <summary>An entry of the list of achievements whose reward has been taken: the index alone.</summary>
        public void SetReward(CNetMsg msg) => Copy(msg.GetUint(), 0, RewardTaken, 0, 0, 0);

        public void Copy(uint _nIdx, long _nCnt, uint _nState, long _lUID, uint _nGroup, uint _nSeasonOpenClose) =>
            (m_nIdx, m_nCnt, m_nState, m_lUID, m_nGroup, m_nSeasonOpenClose) = (_nIdx, _nCnt, _nState, _lUID, _nGroup, _nSeasonOpenClose);

        public void Fields(Wire wire)
        {
            wire.Skip<long>();
            wire.Field(ref m_nIdx);
            wire.Field(ref m_nCnt);
            wire.Field(ref m_nState);
            wire.Field(ref m_nGroup);
            wire.Field(ref m_nSeasonOpenClose);
        }
    }

    public sealed class CAchieveCompleteData : IWireRecord
    {
        public uint index;
        public long tCompleteTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref index);
            wire.Field(ref tCompleteTime);
        }
    }

    public struct StTitle : IWireRecord
    {
        public uint m_nTitleIndex;

        public void Fields(Wire wire) => wire.Field(ref m_nTitleIndex);
    }

    public sealed class CTowerOfChallengeClearInfo : CBaseScrollItem, IWireRecord
    {
        public int nChallengeTowerLastFloorClear;
        public int nChallengeTowerResetCntToday;

        public void Fields(Wire wire)
        {
            wire.Field(ref nChallengeTowerLastFloorClear);
            wire.Field(ref nChallengeTowerResetCntToday);
        }
    }

    public sealed class CEmoticonInfo : CBaseScrollItem, IWireRecord
    {
        public int m_nEmoticonId;

        public void Fields(Wire wire) => wire.Field(ref m_nEmoticonId);
    }

    public sealed class CBoardCommentCLI : CBaseScrollItem, IWireRecord
    {
        public uint m_nCommentID;

        public void Fields(Wire wire) => wire.Field(ref m_nCommentID);
    }
}
