namespace Tiv;

/// <summary>Mercenaries: players whom a guild hires for the war for a castle.</summary>
internal sealed partial class CNetData
{
    /// <summary>The guilds that hire: for the castle shown last, and for each castle.</summary>
    public CSiegeWarMercenaryRecruitmentInfo SiegeWarMercenaryRecruitmentInfo { get; set; } = new();
    public Dictionary<int, CSiegeWarMercenaryRecruitmentInfo> DicSiegeWarMercenaryRecruitmentInfo { get; } = [];

    public CSiegeWarMercenarySoldierManager SiegeWarMercenarySoldierManager { get; } = new();

    // The player's guild as an employer.
    public CSiegeWarMercenaryList SiegeWarMercenaryList { get; set; } = new();
    public CSiegeWarMercenaryRecruitmentSetting SiegeWarMercenaryRecruitmentSetting { get; set; } = new();
    public List<CSiegeWarMercenaryContributionReward> ListSiegeWarMercenaryContributonReward { get; } = [];

    /// <summary>The player as a mercenary.</summary>
    public sealed class CSiegeWarMercenarySoldierManager
    {
        public bool IsMercenary { get; set; }

        /// <summary>The map of a war that the player is to be asked about; 0 if none.</summary>
        public uint MercenaryMoveSiegeWarMap { get; set; }

        /// <summary>True when the player has agreed to go there for the first time.</summary>
        public bool IsFirstSiegeMapJoin { get; set; }

        // True if the player has left or was dismissed during the war; they are told when they are sent home.
        public bool IsSiegeMapExecuteUnRegsiter { get; set; }
        public bool IsSiegeMapExecuteKickOut { get; set; }
        public int NotiMessageTeam { get; set; }
    }

    /// <summary>The guilds that hire for a castle.</summary>
    public sealed partial class CSiegeWarMercenaryRecruitmentInfo
    {
        [Sent] public int Unused;
        [Sent] public Protocol.ErrorCode nRet;
        [Sent] public int m_nSiegeWarMapIdx;
        [Sent] public byte m_byState;
        [Sent(1)] public E_SiegeWarBidState m_eSiegeWarState;
        [Sent] public int m_nBidStartDay;
        [Sent] public int m_nBidStartTime;
        [Sent] public int m_nBidEndDay;
        [Sent] public int m_nBidEndTime;
        [Sent] public int m_nStartDay;
        [Sent] public int m_nStartTime;
        [Sent] public long m_lBidEndDelayTime;
        [Sent] public long m_lBidEndStartTime;
        [Sent] public long m_lBidEndTime;
        [Sent] public long m_lSiegeWarStartTime;
        [Sent(1)] public readonly List<CSiegeWarRecruitment> m_listSiegeWarRecruitment = [];

        public enum E_SiegeWarBidState
        {
            e_None,
            e_Going_Bid,
            e_End_Bid,
            e_Start,
        }
    }

    /// <summary>A player who has applied to the guild as a mercenary, or was hired.</summary>
    public abstract class SiegeWarMercenary : CBaseScrollItem
    {
        public ushort Number;
        public int m_nPlayerUID;
        public EPlayerClass m_ePlayerClass;
        public bool m_blLogOn;
        public int m_nBattlePower;

        protected void Person(Wire wire)
        {
            wire.Field(ref Number);
            wire.Field(ref m_nPlayerUID);
            wire.Narrow(ref m_ePlayerClass, 1);
            wire.Field(ref m_blLogOn);
        }
    }

    public sealed class CSiegeWarMercenaryApplicant : SiegeWarMercenary, IWireRecord
    {
        public bool m_blReject;

        public void Fields(Wire wire)
        {
            Person(wire);
            wire.Field(ref m_blReject);
            wire.Field(ref m_nBattlePower);
        }
    }

    public sealed class CSiegeWarMercenaryEmployment : SiegeWarMercenary, IWireRecord
    {
        public E_CurState m_eCurState;
        public int m_nContribution;

        public enum E_CurState
        {
            e_Log_Out,
            e_JoinUs,
            e_KickOut,
            e_WithDrawal,
            e_Unregister,
        }

        public void Fields(Wire wire)
        {
            Person(wire);
            wire.Narrow(ref m_eCurState, 1);
            wire.Field(ref m_nBattlePower);
            wire.Field(ref m_nContribution);
        }
    }

    /// <summary>The guild's applicants and hired mercenaries for a castle.</summary>
    public sealed partial class CSiegeWarMercenaryList
    {
        [Sent] public int m_nSiegeWarMapIdx;
        [Sent] public int m_nGuildUID;
        [Sent] public bool m_blRecruit;
        [Sent(2)] public readonly List<CSiegeWarMercenaryApplicant> ListSiegeWarMercenaryApplicantData = [];
        [Sent] public byte m_byMaxMercenaryCnt;
        [Sent(1)] public readonly List<CSiegeWarMercenaryEmployment> ListSiegeWarEmployementData = [];

        public void RemoveApplicant(int player) => ListSiegeWarMercenaryApplicantData.RemoveAll(entry => entry.m_nPlayerUID == player);
        public void RemoveEmployement(int player) => ListSiegeWarEmployementData.RemoveAll(entry => entry.m_nPlayerUID == player);

        /// <summary>Hires an applicant.</summary>
        public void AddEmployement(int player)
        {
            if (ListSiegeWarMercenaryApplicantData.Find(entry => entry.m_nPlayerUID == player) is { } applicant)
            {
                ListSiegeWarEmployementData.Add(new CSiegeWarMercenaryEmployment
                {
                    Number = applicant.Number, m_nPlayerUID = player, m_ePlayerClass = applicant.m_ePlayerClass,
                    m_blLogOn = applicant.m_blLogOn, m_nBattlePower = applicant.m_nBattlePower,
                });
                RemoveApplicant(player);
            }
        }
    }

    /// <summary>What a mercenary has achieved, and the reward for it.</summary>
    public sealed partial class CSiegeWarMercenaryContributionReward : CBaseScrollItem
    {
        [Sent] public ushort m_nMercenaryId;
        [Sent] public byte m_byClass;
        [Sent] public byte m_byState;
        [Sent] public int m_nContribution;
        [Sent] public int m_nReward;
    }

    /// <summary>The guild's conditions for hiring.</summary>
    public sealed partial class CSiegeWarMercenaryRecruitmentSetting
    {
        [Sent] public int m_nMap;
        [Sent] public int m_nGuildUID;
        [Sent] public bool m_blRecruitment;
        [Sent] public byte m_byRecruitmentCnt;
        [Sent(1)] public E_RecruitmentType m_eRecruitmentType;
        [Sent] public int m_nJoinReward;
        [Sent] public int m_nVictoryReward;
        [Sent] public int m_nMercTotalReward;

        public enum E_RecruitmentType
        {
            e_OnlyAllianceGuild,
            e_AlianceGuildWithNoGuildUser,
            e_ExeceptionEnemyGuild,
        }
    }
}
