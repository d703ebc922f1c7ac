namespace Tiv;

/// <summary>Guilds collect points from Monday to Friday.</summary>
internal sealed partial class CNetData
{
    public CGuildRaceInfo m_GuildRaceInfo { get; private set; } = new();
    public CGuildRaceRankListInfo m_GuildRaceRankList { get; } = new();
    public CGuildRaceRankListInfo m_GuildRacePrevRankList { get; } = new();
    public List<CGuildRaceMemberRank> CurGuildRaceMemberRankList { get; } = [];

    public bool IsGuildRaceApply() => m_GuildRaceInfo.bMyGuildRaceApply;
    public CGuildRaceMemberRank? GetMyGuildRaceMemberRankingInfo() => CurGuildRaceMemberRankList.FindLast(member => member.m_UID == MyPlayerID);

    /// <summary>The members of my guild, the best first.</summary>
    public List<CGuildRaceMemberRank> SortedList() =>
        [.. CurGuildRaceMemberRankList.OrderByDescending(static member => member.m_lPoint).ThenByDescending(static member => member.m_lContributePoint)];

    public void SetGuildRaceInfo(CGuildRaceInfo? info) => m_GuildRaceInfo = info ?? new CGuildRaceInfo();

    /// <summary>How my guild stands.</summary>
    public sealed class CGuildRaceInfo : IWireRecord
    {
        private const int Days = 5;

        public bool bMyGuildRaceApply;
        public bool bCanTakeReward;
        public int nCurRanking;
        public int nLastRanking;
        public readonly long[] lMyGuildRaceDaily = new long[Days];

        /// <summary>0 on Monday.</summary>
        public int nTodayContent;
        public EGuildRaceStatusType nState;

        public void Fields(Wire wire)
        {
            wire.Field(ref bMyGuildRaceApply);
            wire.Field(ref bCanTakeReward);
            wire.Field(ref nCurRanking);
            wire.Field(ref nLastRanking);
            wire.Fields(lMyGuildRaceDaily);
            wire.Field(ref nTodayContent);
            wire.Field(ref nState);
        }
    }

    public sealed class CGuildRaceRankInfo : CBaseScrollItem, IWireRecord
    {
        public uint m_nGuildUID;
        public int m_nRanking;
        public string m_Name = "";
        public long m_lPoint;
        public short m_shMark;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nGuildUID);
            wire.Field(ref m_nRanking);
            wire.Text(ref m_Name, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_lPoint);
            wire.Field(ref m_shMark);
        }
    }

    public sealed class CGuildRaceRankListInfo
    {
        /// <summary>When the server makes it anew; 0 for a ranking that stays.</summary>
        public long lNextRankingTime { get; private set; }
        public List<CGuildRaceRankInfo> m_listGuildRaceRank { get; } = [];

        public void Set(List<CGuildRaceRankInfo> guilds, long next = 0)
        {
            lNextRankingTime = next;
            m_listGuildRaceRank.Clear();
            m_listGuildRaceRank.AddRange(guilds);
        }

        public CGuildRaceRankInfo? GetGuildRaceRankInfo(uint guildID) => m_listGuildRaceRank.Find(guild => guild.m_nGuildUID == guildID);
    }

    public sealed class CGuildRaceMemberRank : CBaseScrollItem, IWireRecord
    {
        public uint m_UID;
        public string m_Name = "";
        public long m_lPoint;
        public long m_lContributePoint;
        public int m_nClass;
        public byte m_nKind;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_UID);
            wire.Text(ref m_Name, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_lPoint);
            wire.Field(ref m_lContributePoint);
            wire.Field(ref m_nClass);
            wire.Field(ref m_nKind);
        }
    }
}
