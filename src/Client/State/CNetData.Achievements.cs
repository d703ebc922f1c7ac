namespace Tiv;

/// <summary>Achievements, titles, the tower and the notice board.</summary>
internal sealed partial class CNetData
{
    private const uint RewardTaken = 4;

    /// <summary>What achievements have opened in the store. Some may be bought by now, or their time over.</summary>
    public List<CAchieveCompleteData> StoreOffers { get; } = [];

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

        /// <summary>Entered, chosen or cleared; known to the client only.</summary>
        public int LastEnterFloor { get; set; }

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

    /// <summary>What a player wrote about an item.</summary>
    public sealed class CBoardCommentCLI : CBaseScrollItem, IWireRecord
    {
        public uint m_nCommentID;
        public string m_chOwnerName = "";
        public int m_nLike;
        public int m_nDislike;
        public EVoteType m_byVote;
        public byte m_byCommentSize;
        public byte m_byBest;
        public string m_chComment = "";

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nCommentID);
            wire.Text(ref m_chOwnerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nLike);
            wire.Field(ref m_nDislike);
            wire.Byte(ref m_byVote);
            wire.Field(ref m_byCommentSize);
            wire.Field(ref m_byBest);
            wire.Text(ref m_chComment, m_byCommentSize);
        }
    }

    public enum EVoteType { VOTE_NONE, VOTE_LIKE, VOTE_DISLIKE }

    public enum ECommentSortType { CST_LIKE, CST_RECENT }
}
