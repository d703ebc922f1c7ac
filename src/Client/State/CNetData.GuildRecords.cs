namespace Tiv;

/// <summary>Guilds as lists show them, and who is or wants to be in one.</summary>
internal sealed partial class CNetData
{
    public const int MAX_GUILD_GREETING_SIZE = 21;
    public const int MAX_GUILD_NOTICE_SIZE = 258;
    public const int MAX_GUILD_ALLIANCE_CNT = 3;
    public const int MAX_GUILD_ENEMY_CNT = 30;
    public const int MAX_GUILD_PREMIUMBUFF_CNT = 3;
    public const int MAX_GUILD_SHARE_MISSION_CNT = 6;

    /// <summary>A guild in a list.</summary>
    public class CGuildData : IWireRecord
    {
        public uint m_nGuildUID;
        public string m_GuildName = "";
        public short m_nGuildMark;
        public int m_nGuildLevel;
        public long m_lGuildExp;
        public uint m_nGuildRanking;
        public uint m_nGuildMasterUIID;
        public string m_GuildMasterName = "";
        public int m_nCurMemberCount;
        public string m_GuildGreeting = "";
        public byte m_byJoinType;

        public bool m_bRecommend;

        public virtual void Fields(Wire wire)
        {
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_GuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_nGuildMark);
            wire.Field(ref m_nGuildLevel);
            wire.Field(ref m_lGuildExp);
            wire.Field(ref m_nGuildRanking);
            wire.Field(ref m_nGuildMasterUIID);
            wire.Text(ref m_GuildMasterName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nCurMemberCount);
            wire.Text(ref m_GuildGreeting, MAX_GUILD_GREETING_SIZE);
            wire.Field(ref m_byJoinType);
        }
    }

    /// <summary>A guild that I applied to. It tells less than a list does.</summary>
    public sealed class CGuildJoinWaitData : CGuildData
    {
        public long m_CtrateTime;

        public override void Fields(Wire wire)
        {
            (m_lGuildExp, m_nGuildRanking, m_byJoinType) = (0, 0, 1);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_GuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_nGuildMark);
            wire.Field(ref m_nGuildLevel);
            wire.Field(ref m_nGuildMasterUIID);
            wire.Text(ref m_GuildMasterName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nCurMemberCount);
            wire.Text(ref m_GuildGreeting, MAX_GUILD_GREETING_SIZE);
            wire.Field(ref m_CtrateTime);
        }
    }

    public sealed class CGuildRankData : CGuildData
    {
        public uint m_nGuildLastRanking;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nGuildLastRanking);
        }
    }

    /// <summary>Somebody who applied to my guild.</summary>
    public sealed class CGuildWaitPlayer : IWireRecord
    {
        public uint m_nPlayerUID;
        public string m_PlayerName = "";
        public byte m_JobClass;
        public string m_Greeting = "";
        public long m_JoinTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Text(ref m_PlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_JobClass);
            wire.Text(ref m_Greeting, MAX_GUILD_GREETING_SIZE);
            wire.Field(ref m_JoinTime);
        }
    }

    public class CGuildPlayerInfo : IWireRecord
    {
        public uint m_nGuildUID;
        public string m_strGuildName = "";
        public short m_sGuildMark;
        public int m_nGuildLevel;
        public byte m_byGuildUserPosition;

        public virtual void Fields(Wire wire)
        {
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_strGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_sGuildMark);
            wire.Field(ref m_nGuildLevel);
            wire.Field(ref m_byGuildUserPosition);
        }
    }

    /// <summary>My membership.</summary>
    public sealed class CGuildMyInfo : CGuildPlayerInfo
    {
        public uint m_nAgitMapID;
        public uint m_nDomainID;
        public byte m_byHaveCastle;
        public readonly uint[] m_nAllianceGuild = new uint[MAX_GUILD_ALLIANCE_CNT];
        public readonly uint[] m_nEnemyGuild = new uint[MAX_GUILD_ENEMY_CNT];
        public readonly uint[] m_nPremiumBuffID = new uint[MAX_GUILD_PREMIUMBUFF_CNT];
        public readonly long[] m_lPremiumBuffEndTime = new long[MAX_GUILD_PREMIUMBUFF_CNT];
        public readonly uint[] m_nGuildShareMissionIndex = new uint[MAX_GUILD_SHARE_MISSION_CNT];
        public readonly uint[] m_nGuildShareMissionState = new uint[MAX_GUILD_SHARE_MISSION_CNT];
        public int m_nHostGuildUID;
        public bool m_bIsPaidUpkeepGold;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nAgitMapID);
            wire.Field(ref m_nDomainID);
            wire.Field(ref m_byHaveCastle);
            wire.Fields(m_nAllianceGuild);
            wire.Fields(m_nEnemyGuild);
            wire.Fields(m_nPremiumBuffID);
            wire.Fields(m_lPremiumBuffEndTime);
            wire.Fields(m_nGuildShareMissionIndex);
            wire.Fields(m_nGuildShareMissionState);
            wire.Field(ref m_nHostGuildUID);
            wire.Field(ref m_bIsPaidUpkeepGold);
        }
    }

    public sealed class CGuildMember : CBaseScrollItem, IWireRecord
    {
        public uint m_nPlayerUID;
        public string m_strPlayerName = "";
        public byte m_byJobClass;
        public byte m_byGuildUserPosition;
        public string m_Greeting = "";
        public long m_JoinDateTime;
        public long m_LastOnTime;
        public long m_LastOffTime;
        public uint m_nAttendRecieveDay;
        public uint m_nGroupAttendRecieveDay;
        public uint m_nDonationLastDay;
        public uint m_nDonationCnt;
        public long m_nContributePoint;
        public long m_nContributePointThisweek;
        public readonly uint[] m_nShareMissionRewardRecieved = new uint[MAX_GUILD_SHARE_MISSION_CNT];
        public long m_lAccDomainTaDisCash;
        public long m_lAccDomainTaxDisGold;
        public long m_lContributePointDonationThisweek;
        public long m_lContributePointEnemyGuildPKThisweek;
        public long m_lAccCastleTaxDisCash;
        public long m_lAccCastleTaxDisGold;
        public uint m_nRecvPresentCnt;
        public long m_lContentPointTotal;
        public long m_lContentPointThisWeek;
        public long m_lWarPoint;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Text(ref m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_byJobClass);
            wire.Field(ref m_byGuildUserPosition);
            wire.Text(ref m_Greeting, MAX_GUILD_GREETING_SIZE);
            wire.Field(ref m_JoinDateTime);
            wire.Field(ref m_LastOnTime);
            wire.Field(ref m_LastOffTime);
            wire.Field(ref m_nAttendRecieveDay);
            wire.Field(ref m_nGroupAttendRecieveDay);
            wire.Field(ref m_nDonationLastDay);
            wire.Field(ref m_nDonationCnt);
            wire.Field(ref m_nContributePoint);
            wire.Field(ref m_nContributePointThisweek);
            wire.Fields(m_nShareMissionRewardRecieved);
            wire.Field(ref m_lAccDomainTaDisCash);
            wire.Field(ref m_lAccDomainTaxDisGold);
            wire.Field(ref m_lContributePointDonationThisweek);
            wire.Field(ref m_lContributePointEnemyGuildPKThisweek);
            wire.Field(ref m_lAccCastleTaxDisCash);
            wire.Field(ref m_lAccCastleTaxDisGold);
            wire.Field(ref m_nRecvPresentCnt);
            wire.Field(ref m_lContentPointTotal);
            wire.Field(ref m_lContentPointThisWeek);
            wire.Field(ref m_lWarPoint);
        }
    }

    public sealed class CGuildShareMission : IWireRecord
    {
        public int m_nSlot;
        public int m_nShareMissionIdx;
        public int m_nIngCnt;
        public int m_nState;
        public int m_nSlotOpen;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nSlot);
            wire.Field(ref m_nShareMissionIdx);
            wire.Field(ref m_nIngCnt);
            wire.Field(ref m_nState);
            wire.Field(ref m_nSlotOpen);
        }
    }

    public enum EGuildRaidStateType
    {
        RST_None,
        RST_Proceeding,
        RST_Clear,
    }

    public struct SGuildRaidStateInfo : IWireRecord
    {
        public int m_nMapIndex;
        public EGuildRaidStateType m_eGuildRaidStateType;
        public long m_lStartTime;
        public long m_lEndTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_eGuildRaidStateType);
            wire.Field(ref m_lStartTime);
            wire.Field(ref m_lEndTime);
        }
    }

    /// <summary>Revenge that somebody of the guild asks for.</summary>
    public sealed class CGuildRevengeNow : IWireRecord
    {
        public long lLogKey;
        public byte byKillerJobClass;
        public string chKillerName = "";
        public ushort nKillerGuildMark;
        public string chKillerGuildName = "";
        public byte byRequestorJobClass;
        public string chRequestorName = "";
        public long tExpiredTime;

        public void Fields(Wire wire)
        {
            wire.Field(ref lLogKey);
            wire.Field(ref byKillerJobClass);
            wire.Text(ref chKillerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nKillerGuildMark);
            wire.Text(ref chKillerGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref byRequestorJobClass);
            wire.Text(ref chRequestorName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref tExpiredTime);
        }
    }

    /// <summary>Revenge that was taken.</summary>
    public sealed class CGuildRevengeHistory : IWireRecord
    {
        public byte byKillerJobClass;
        public string chKillerName = "";
        public ushort nKillerGuildMark;
        public string chKillerGuildName = "";
        public byte byRequestorJobClass;
        public string chRequestorName = "";
        public byte byRevengerJobClass;
        public string chRevengerName = "";

        public void Fields(Wire wire)
        {
            wire.Field(ref byKillerJobClass);
            wire.Text(ref chKillerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nKillerGuildMark);
            wire.Text(ref chKillerGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref byRequestorJobClass);
            wire.Text(ref chRequestorName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref byRevengerJobClass);
            wire.Text(ref chRevengerName, MAX_PLAYER_NAME_SIZE);
        }
    }

    public sealed class CGuildRevenge
    {
        public readonly List<CGuildRevengeNow> listRevenge = [];
        public readonly List<CGuildRevengeHistory> listRevengeHistory = [];
    }
}
