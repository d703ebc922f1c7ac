/*
 * Stores the guild race: the guild's own state, the current and previous rankings of guilds, and
 * the ranking of its members. The own state is replaced as a whole by SetGuildRaceInfo, while the
 * two rankings are fixed objects whose contents Set exchanges. The members' list is filled from
 * outside and keeps its order; sorting is done on a copy.
 */
namespace Tiv;

/// <summary>The guild race: guilds collect points from Monday to Friday.</summary>
internal sealed partial class CNetData
{
    public CGuildRaceInfo m_GuildRaceInfo { get; private set; } = new();
    public CGuildRaceRankListInfo m_GuildRaceRankList { get; } = new();
    public CGuildRaceRankListInfo m_GuildRacePrevRankList { get; } = new();
    public List<CGuildRaceMemberRank> CurGuildRaceMemberRankList { get; } = [];

    public bool IsGuildRaceApply() => m_GuildRaceInfo.bMyGuildRaceApply;
    /// <summary>
    /// Gives null if the player isn't in the list, and the last match if there are several.
    /// </summary>
    public CGuildRaceMemberRank? GetMyGuildRaceMemberRankingInfo() =>
        CurGuildRaceMemberRankList.FindLast(static member => member.m_UID == s_Instance.MyPlayerID);

    /// <summary>The members of the player's guild, the best first.</summary>
    public List<CGuildRaceMemberRank> SortedList() =>
    [
        .. CurGuildRaceMemberRankList.OrderByDescending(static member => member.m_lPoint)
            .ThenByDescending(static member => member.m_lContributePoint),
    ];

    /// <summary>
    /// Null becomes an empty state, so m_GuildRaceInfo can be read without a null check and
    /// IsGuildRaceApply then gives false.
    /// </summary>
    public void SetGuildRaceInfo(CGuildRaceInfo? info) => m_GuildRaceInfo = info ?? new CGuildRaceInfo();

    /// <summary>The guild's present state in the race.</summary>
    public sealed partial class CGuildRaceInfo
    {
        private const int Days = 5;

        [Sent] public bool bMyGuildRaceApply;
        [Sent] public bool bCanTakeReward;
        [Sent] public int nCurRanking;
        [Sent] public int nLastRanking;
        /// <summary>
        /// One value for each day: place 0 is Monday and place 4 is Friday, the same count that
        /// nTodayContent uses.
        /// </summary>
        [Sent] public readonly long[] lMyGuildRaceDaily = new long[Days];

        /// <summary>0 means Monday.</summary>
        [Sent] public int nTodayContent;
        [Sent] public EGuildRaceStatusType nState;
    }

    public sealed partial class CGuildRaceRankInfo : CBaseScrollItem
    {
        [Sent] public uint m_nGuildUID;
        [Sent] public int m_nRanking;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_Name = "";
        [Sent] public long m_lPoint;
        [Sent] public short m_shMark;
    }

    public sealed class CGuildRaceRankListInfo
    {
        /// <summary>When the server updates the ranking; 0 if it doesn't change any more.</summary>
        public long lNextRankingTime { get; private set; }
        public List<CGuildRaceRankInfo> m_listGuildRaceRank { get; } = [];

        /// <summary>
        /// Replaces the whole ranking. Without a second argument the next update time becomes 0,
        /// which marks a final ranking. The list passed in must not be m_listGuildRaceRank itself,
        /// as Clear would empty it before it is copied.
        /// </summary>
        public void Set(List<CGuildRaceRankInfo> guilds, long next = 0)
        {
            lNextRankingTime = next;
            m_listGuildRaceRank.Clear();
            m_listGuildRaceRank.AddRange(guilds);
        }

        /// <summary>
        /// Gives null for a guild that isn't in the ranking last set.
        /// </summary>
        public CGuildRaceRankInfo? GetGuildRaceRankInfo(uint guildID) => m_listGuildRaceRank.Find(guild => guild.m_nGuildUID == guildID);
    }

    public sealed partial class CGuildRaceMemberRank : CBaseScrollItem
    {
        [Sent] public uint m_UID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_Name = "";
        [Sent] public long m_lPoint;
        [Sent] public long m_lContributePoint;
        [Sent] public int m_nClass;
        [Sent] public byte m_nKind;
    }
}
