namespace Tiv;

/// <summary>Fighters whom a guild hires for the war for a castle.</summary>
internal sealed partial class CNetData
{
    /// <summary>Who hires, for the castle looked at last and for each castle.</summary>
    public CSiegeWarMercenaryRecruitmentInfo SiegeWarMercenaryRecruitmentInfo { get; set; } = new();
    public Dictionary<int, CSiegeWarMercenaryRecruitmentInfo> DicSiegeWarMercenaryRecruitmentInfo { get; } = [];

    public CSiegeWarMercenarySoldierManager SiegeWarMercenarySoldierManager { get; } = new();

    // My guild as the one that hires.
    public CSiegeWarMercenaryList SiegeWarMercenaryList { get; } = new();
    public CSiegeWarMercenaryRecruitmentSetting SiegeWarMercenaryRecruitmentSetting { get; set; } = new();
    public List<CSiegeWarMercenaryContributionReward> ListSiegeWarMercenaryContributonReward { get; } = [];

    /// <summary>The player as a hired fighter.</summary>
    public sealed class CSiegeWarMercenarySoldierManager
    {
        public bool IsMercenary { get; set; }

        /// <summary>The map that the player is wanted on and hasn't been asked about; 0 for none.</summary>
        public uint MercenaryMoveSiegeWarMap { get; set; }

        /// <summary>The player has agreed to go, for the first time.</summary>
        public bool IsFirstSiegeMapJoin { get; set; }

        // Dismissed or banished in the middle of the war: it is said when the player is sent home.
        public bool IsSiegeMapExecuteUnRegsiter { get; set; }
        public bool IsSiegeMapExecuteKickOut { get; set; }
        public int NotiMessageTeam { get; set; }
    }

    /// <summary>The guilds that hire for a castle.</summary>
    public sealed class CSiegeWarMercenaryRecruitmentInfo : IWireRecord
    {
        public int nRet;
        public int m_nSiegeWarMapIdx;
        public byte m_byState;
        public E_SiegeWarBidState m_eSiegeWarState;
        public int m_nBidStartDay;
        public int m_nBidStartTime;
        public int m_nBidEndDay;
        public int m_nBidEndTime;
        public int m_nStartDay;
        public int m_nStartTime;
        public long m_lBidEndDelayTime;
        public long m_lBidEndStartTime;
        public long m_lBidEndTime;
        public long m_lSiegeWarStartTime;
        public readonly List<CSiegeWarRecruitment> m_listSiegeWarRecruitment = [];

        public enum E_SiegeWarBidState
        {
            e_None,
            e_Going_Bid,
            e_End_Bid,
            e_Start,
        }

        public void Fields(Wire wire)
        {
            wire.Skip<int>();
            wire.Field(ref nRet);
            wire.Field(ref m_nSiegeWarMapIdx);
            wire.Field(ref m_byState);
            wire.Byte(ref m_eSiegeWarState);
            wire.Field(ref m_nBidStartDay);
            wire.Field(ref m_nBidStartTime);
            wire.Field(ref m_nBidEndDay);
            wire.Field(ref m_nBidEndTime);
            wire.Field(ref m_nStartDay);
            wire.Field(ref m_nStartTime);
            wire.Field(ref m_lBidEndDelayTime);
            wire.Field(ref m_lBidEndStartTime);
            wire.Field(ref m_lBidEndTime);
            wire.Field(ref m_lSiegeWarStartTime);
            wire.ShortList<byte, CSiegeWarRecruitment>(m_listSiegeWarRecruitment);
        }
    }

    /// <summary>Somebody who wants to fight for my guild, or does.</summary>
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
            wire.Byte(ref m_ePlayerClass);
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
            wire.Byte(ref m_eCurState);
            wire.Field(ref m_nBattlePower);
            wire.Field(ref m_nContribution);
        }
    }

    /// <summary>Who applied to my guild for a castle, and who was taken.</summary>
    public sealed class CSiegeWarMercenaryList : IWireRecord
    {
        public int m_nSiegeWarMapIdx;
        public int m_nGuildUID;
        public bool m_blRecruit;
        public byte m_byMaxMercenaryCnt;

        public readonly List<CSiegeWarMercenaryApplicant> ListSiegeWarMercenaryApplicantData = [];
        public readonly List<CSiegeWarMercenaryEmployment> ListSiegeWarEmployementData = [];

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nSiegeWarMapIdx);
            wire.Field(ref m_nGuildUID);
            wire.Field(ref m_blRecruit);
            wire.ShortList<ushort, CSiegeWarMercenaryApplicant>(ListSiegeWarMercenaryApplicantData);
            wire.Field(ref m_byMaxMercenaryCnt);
            wire.ShortList<byte, CSiegeWarMercenaryEmployment>(ListSiegeWarEmployementData);
        }

        public void RemoveApplicant(int player) => ListSiegeWarMercenaryApplicantData.RemoveAll(entry => entry.m_nPlayerUID == player);
        public void RemoveEmployement(int player) => ListSiegeWarEmployementData.RemoveAll(entry => entry.m_nPlayerUID == player);

        /// <summary>Takes somebody who applied.</summary>
        public void AddEmployement(int player)
        {
            if (ListSiegeWarMercenaryApplicantData.Find(entry => entry.m_nPlayerUID == player) is { } applicant)
            {
                ListSiegeWarEmployementData.Add(new CSiegeWarMercenaryEmployment
                {
                    Number = applicant.Number, m_nPlayerUID = player, m_ePlayerClass = applicant.m_ePlayerClass, m_blLogOn = applicant.m_blLogOn, m_nBattlePower = applicant.m_nBattlePower,
                });
                RemoveApplicant(player);
            }
        }
    }

    /// <summary>What a hired fighter did and gets.</summary>
    public sealed class CSiegeWarMercenaryContributionReward : CBaseScrollItem, IWireRecord
    {
        public ushort m_nMercenaryId;
        public byte m_byClass;
        public byte m_byState;
        public int m_nContribution;
        public int m_nReward;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMercenaryId);
            wire.Field(ref m_byClass);
            wire.Field(ref m_byState);
            wire.Field(ref m_nContribution);
            wire.Field(ref m_nReward);
        }
    }

    /// <summary>On which terms my guild hires.</summary>
    public sealed class CSiegeWarMercenaryRecruitmentSetting : IWireRecord
    {
        public int m_nMap;
        public int m_nGuildUID;
        public bool m_blRecruitment;
        public byte m_byRecruitmentCnt;
        public E_RecruitmentType m_eRecruitmentType;
        public int m_nJoinReward;
        public int m_nVictoryReward;
        public int m_nMercTotalReward;

        public enum E_RecruitmentType
        {
            e_OnlyAllianceGuild,
            e_AlianceGuildWithNoGuildUser,
            e_ExeceptionEnemyGuild,
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMap);
            wire.Field(ref m_nGuildUID);
            wire.Field(ref m_blRecruitment);
            wire.Field(ref m_byRecruitmentCnt);
            wire.Byte(ref m_eRecruitmentType);
            wire.Field(ref m_nJoinReward);
            wire.Field(ref m_nVictoryReward);
            wire.Field(ref m_nMercTotalReward);
        }
    }
}
