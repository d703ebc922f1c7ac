namespace Tiv;

/// <summary>Achievements, titles, the tower and the notice board.</summary>
internal sealed partial class CNetData
{
    private const uint RewardTaken = 4;

    /// <summary>Store offers unlocked by achievements. Some may have been bought or expired.</summary>
    public List<CAchieveCompleteData> StoreOffers { get; } = [];

    /// <summary>The progress of an achievement.</summary>
    public sealed partial class CAcheiveData
    {
        [Sent] public long Unused;
        [Sent] public uint m_nIdx;
        [Sent] public long m_nCnt;
        [Sent] public uint m_nState;
        [Sent] public uint m_nGroup;
        [Sent] public uint m_nSeasonOpenClose;

        public long m_lUID;

        /// <summary>Marks an achievement as rewarded. The list of these contains only their numbers.</summary>
        public void SetReward(uint index) => Copy(index, 0, RewardTaken, 0, 0, 0);

        public void Copy(uint _nIdx, long _nCnt, uint _nState, long _lUID, uint _nGroup, uint _nSeasonOpenClose) =>
            (m_nIdx, m_nCnt, m_nState, m_lUID, m_nGroup, m_nSeasonOpenClose) = (_nIdx, _nCnt, _nState, _lUID, _nGroup, _nSeasonOpenClose);
    }

    public sealed partial class CAchieveCompleteData
    {
        [Sent] public uint index;
        [Sent] public long tCompleteTime;
    }

    public partial struct StTitle
    {
        [Sent] public uint m_nTitleIndex;
    }

    public sealed partial class CTowerOfChallengeClearInfo : CBaseScrollItem
    {
        [Sent] public int nChallengeTowerLastFloorClear;
        [Sent] public int nChallengeTowerResetCntToday;

        /// <summary>The last floor that was entered, chosen or cleared. Only the client knows this.</summary>
        public int LastEnterFloor { get; set; }
    }

    public sealed class CEmoticonInfo : CBaseScrollItem
    {
        public int m_nEmoticonId;
    }

    /// <summary>A player's comment on an item.</summary>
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
            wire.Narrow(ref m_byVote, 1);
            wire.Field(ref m_byCommentSize);
            wire.Field(ref m_byBest);
            wire.Text(ref m_chComment, m_byCommentSize);
        }
    }

    public enum EVoteType { VOTE_NONE, VOTE_LIKE, VOTE_DISLIKE }

    public enum ECommentSortType { CST_LIKE, CST_RECENT }
}
