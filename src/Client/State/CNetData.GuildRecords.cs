/*
 * Describes guilds, their members, applicants, missions, raids and revenge requests as they are
 * exchanged with the server. Fields marked Sent make up a record's message, and derived records
 * add their own fields to those of their base class. CGuildJoinWaitData is the exception: it
 * writes out its field list by hand, because its message is shorter than that of CGuildData. Apart
 * from that method there is only data here; the guild's state is kept and changed by the other
 * methods of CNetData.
 */
namespace Tiv;

/// <summary>Guilds as shown in lists, with their members and applicants.</summary>
internal sealed partial class CNetData
{
    /// <summary>
    /// The text sizes here are limits within the messages, and the counts below set the lengths of
    /// arrays that are sent. Client and server must agree on them, so none can be changed on one
    /// side alone.
    /// </summary>
    public const uint MAX_GUILD_GREETING_SIZE = 21;
    public const uint MAX_GUILD_NOTICE_SIZE = 258;
    public const int MAX_GUILD_ALLIANCE_CNT = 3;
    public const int MAX_GUILD_ENEMY_CNT = 30;
    public const int MAX_GUILD_PREMIUMBUFF_CNT = 3;
    /// <summary>
    /// Sizes arrays in both CGuildMyInfo and CGuildMember, so a change alters both messages.
    /// </summary>
    public const int MAX_GUILD_SHARE_MISSION_CNT = 6;

    /// <summary>A guild in a list.</summary>
    public partial class CGuildData
    {
        [Sent] public uint m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_GuildName = "";
        [Sent] public short m_nGuildMark;
        [Sent] public int m_nGuildLevel;
        [Sent] public long m_lGuildExp;
        [Sent] public uint m_nGuildRanking;
        [Sent] public uint m_nGuildMasterUIID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_GuildMasterName = "";
        [Sent] public int m_nCurMemberCount;
        [Sent(MAX_GUILD_GREETING_SIZE)] public string m_GuildGreeting = "";
        [Sent] public byte m_byJoinType;

        /// <summary>
        /// Not marked as Sent: receiving a guild doesn't set it, so the client has to.
        /// </summary>
        public bool m_bRecommend;
    }

    /// <summary>A guild that the player has applied to. It has fewer values than a guild in a list.</summary>
    public sealed class CGuildJoinWaitData : CGuildData
    {
        public long m_CtrateTime;

        /// <summary>
        /// Replaces the inherited field list and doesn't call it. The order of the calls is the
        /// order of the values in the message, so it must not be rearranged. A field newly marked
        /// as Sent in CGuildData won't reach this record unless it is added here too.
        /// </summary>
        public override void Fields(Wire wire)
        {
            // These three values are missing from this message. Setting them on each pass keeps an
            // object that is read again from showing values left over from before.
            m_lGuildExp = 0;
            m_nGuildRanking = 0;
            m_byJoinType = 1;
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_GuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_nGuildMark);
            wire.Field(ref m_nGuildLevel);
            // Follows the level directly, whereas CGuildData has the experience and the ranking in
            // between. Reading either of them here would shift all the values after it.
            wire.Field(ref m_nGuildMasterUIID);
            wire.Text(ref m_GuildMasterName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nCurMemberCount);
            wire.Text(ref m_GuildGreeting, MAX_GUILD_GREETING_SIZE);
            // Takes the last place, where CGuildData has m_byJoinType.
            wire.Field(ref m_CtrateTime);
        }
    }

    public sealed partial class CGuildRankData : CGuildData
    {
        /// <summary>
        /// Comes in addition to the inherited m_nGuildRanking, which holds the present rank.
        /// </summary>
        [Sent] public uint m_nGuildLastRanking;
    }

    /// <summary>A player who has applied to the guild.</summary>
    public sealed partial class CGuildWaitPlayer
    {
        [Sent] public uint m_nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_PlayerName = "";
        [Sent] public byte m_JobClass;
        [Sent(MAX_GUILD_GREETING_SIZE)] public string m_Greeting = "";
        [Sent] public long m_JoinTime;
    }

    public partial class CGuildPlayerInfo
    {
        /// <summary>
        /// SetGuildMyData copies the five values of this class into the player's guild record.
        /// </summary>
        [Sent] public uint m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strGuildName = "";
        [Sent] public short m_sGuildMark;
        [Sent] public int m_nGuildLevel;
        /// <summary>
        /// Holds an EGuildUserPosition as a byte. Lower numbers are higher ranks, so comparisons
        /// for "at least this rank" use &lt;=.
        /// </summary>
        [Sent] public byte m_byGuildUserPosition;
    }

    /// <summary>The player's membership in a guild.</summary>
    public sealed partial class CGuildMyInfo : CGuildPlayerInfo
    {
        [Sent] public uint m_nAgitMapID;
        /// <summary>
        /// Unsigned here, but SetGuildMyData takes the domain as an int, so it has to be converted
        /// on the way.
        /// </summary>
        [Sent] public uint m_nDomainID;
        [Sent] public byte m_byHaveCastle;
        /// <summary>
        /// The array is created once and then filled in place. Its length is fixed at 3, so it
        /// can't follow a longer list.
        /// </summary>
        [Sent] public readonly uint[] m_nAllianceGuild = new uint[MAX_GUILD_ALLIANCE_CNT];
        [Sent] public readonly uint[] m_nEnemyGuild = new uint[MAX_GUILD_ENEMY_CNT];
        /// <summary>
        /// Has the same length as m_lPremiumBuffEndTime through a shared constant; keep the two
        /// sized together.
        /// </summary>
        [Sent] public readonly uint[] m_nPremiumBuffID = new uint[MAX_GUILD_PREMIUMBUFF_CNT];
        [Sent] public readonly long[] m_lPremiumBuffEndTime = new long[MAX_GUILD_PREMIUMBUFF_CNT];
        /// <summary>
        /// Shares its length of 6 with m_nGuildShareMissionState and with the reward array of
        /// CGuildMember.
        /// </summary>
        [Sent] public readonly uint[] m_nGuildShareMissionIndex = new uint[MAX_GUILD_SHARE_MISSION_CNT];
        [Sent] public readonly uint[] m_nGuildShareMissionState = new uint[MAX_GUILD_SHARE_MISSION_CNT];
        [Sent] public int m_nHostGuildUID;
        [Sent] public bool m_bIsPaidUpkeepGold;
    }

    public sealed partial class CGuildMember : CBaseScrollItem
    {
        [Sent] public uint m_nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strPlayerName = "";
        [Sent] public byte m_byJobClass;
        [Sent] public byte m_byGuildUserPosition;
        [Sent(MAX_GUILD_GREETING_SIZE)] public string m_Greeting = "";
        [Sent] public long m_JoinDateTime;
        [Sent] public long m_LastOnTime;
        [Sent] public long m_LastOffTime;
        [Sent] public uint m_nAttendRecieveDay;
        [Sent] public uint m_nGroupAttendRecieveDay;
        [Sent] public uint m_nDonationLastDay;
        [Sent] public uint m_nDonationCnt;
        [Sent] public long m_nContributePoint;
        [Sent] public long m_nContributePointThisweek;
        [Sent] public readonly uint[] m_nShareMissionRewardRecieved = new uint[MAX_GUILD_SHARE_MISSION_CNT];
        [Sent] public long m_lAccDomainTaDisCash;
        [Sent] public long m_lAccDomainTaxDisGold;
        [Sent] public long m_lContributePointDonationThisweek;
        [Sent] public long m_lContributePointEnemyGuildPKThisweek;
        [Sent] public long m_lAccCastleTaxDisCash;
        [Sent] public long m_lAccCastleTaxDisGold;
        [Sent] public uint m_nRecvPresentCnt;
        [Sent] public long m_lContentPointTotal;
        [Sent] public long m_lContentPointThisWeek;
        [Sent] public long m_lWarPoint;
    }

    public sealed partial class CGuildShareMission
    {
        [Sent] public int m_nSlot;
        [Sent] public int m_nShareMissionIdx;
        [Sent] public int m_nIngCnt;
        [Sent] public int m_nState;
        [Sent] public int m_nSlotOpen;
    }

    /// <summary>
    /// Sent as part of SGuildRaidStateInfo, so the values must keep their numbers: 0, 1 and 2 in
    /// this order.
    /// </summary>
    public enum EGuildRaidStateType
    {
        RST_None,
        RST_Proceeding,
        RST_Clear,
    }

    public partial struct SGuildRaidStateInfo
    {
        [Sent] public int m_nMapIndex;
        [Sent] public EGuildRaidStateType m_eGuildRaidStateType;
        [Sent] public long m_lStartTime;
        [Sent] public long m_lEndTime;
    }

    /// <summary>A member's request for revenge.</summary>
    public sealed partial class CGuildRevengeNow
    {
        [Sent] public long lLogKey;
        [Sent] public byte byKillerJobClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string chKillerName = "";
        /// <summary>
        /// Unsigned, while CGuildData has the mark as a signed short. A mark of 65535 here has the
        /// same bits as -1 there, so convert one of them before comparing.
        /// </summary>
        [Sent] public ushort nKillerGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string chKillerGuildName = "";
        [Sent] public byte byRequestorJobClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string chRequestorName = "";
        [Sent] public long tExpiredTime;
    }

    /// <summary>An entry of the history: revenge has been taken.</summary>
    public sealed partial class CGuildRevengeHistory
    {
        [Sent] public byte byKillerJobClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string chKillerName = "";
        [Sent] public ushort nKillerGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string chKillerGuildName = "";
        [Sent] public byte byRequestorJobClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string chRequestorName = "";
        /// <summary>
        /// Names the class of the player who took revenge. An open request has no such player, but
        /// has a key and an expiry time instead, so one record can't stand in for the other.
        /// </summary>
        [Sent] public byte byRevengerJobClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string chRevengerName = "";
    }

    public sealed class CGuildRevenge
    {
        /// <summary>
        /// The lists can't be replaced, only refilled, so clear them before loading a complete new
        /// set. Nothing in this class moves an entry from the requests to the history.
        /// </summary>
        public readonly List<CGuildRevengeNow> listRevenge = [];
        public readonly List<CGuildRevengeHistory> listRevengeHistory = [];
    }
}
