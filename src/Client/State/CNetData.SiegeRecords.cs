/*
 * Defines the records for castles: their state on the map, the bids and the war, the income from
 * taxes and its division, and the hiring of mercenaries. Most are flat records whose fields are
 * marked as sent. SiegeWarfareInfo and SiegeWarfareTaxDistributionInfo contain lists and pass
 * their fields through a Wire by hand, where the order of the calls is the layout of the message.
 * The second also filters and sorts its list after reading.
 */
namespace Tiv;

/// <summary>Castles: bids, wars and taxes.</summary>
internal sealed partial class CNetData
{
    public enum ESiegeWarfareProcessState
    {
        /// <summary>
        /// SiegeWarfareInfo passes this enum through the Wire, so the numbers 0 to 3 matter. A
        /// member put in the middle would change the meaning of those after it.
        /// </summary>
        e_None,
        e_Bid_Going,
        e_Bid_End,
        e_WarStart,
    }

    public enum EMyGuildBidState
    {
        /// <summary>
        /// This is 0, so a SiegeWarfareInfo that hasn't been read yet already shows this state.
        /// </summary>
        e_State_Process,
        e_State_Fail,
        e_State_No_Bid,
        e_State_Owner,
        e_State_In3rd,
    }

    /// <summary>A castle on the world map.</summary>
    public sealed partial class CSiegeMapInfo
    {
        [Sent] public int m_nMapIndex;
        [Sent] public int m_nStatus;
        [Sent] public int nProcess;
        [Sent] public int m_nOwnerGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strOwnerGuildName = "";
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strOwnerGuildMasterName = "";
        [Sent] public int m_nOwnerGuildMark;
        /// <summary>
        /// Gold comes before cash here, while SiegeWarfareDomainPrizeMoneyInfo has cash first. All
        /// four are of type long, so a mix-up would give wrong amounts without an error.
        /// </summary>
        [Sent] public long m_lLastWeekTaxGold;
        [Sent] public long m_lLastWeekTaxCash;
        [Sent] public long m_lThisWeekTaxGold;
        [Sent] public long m_lThisWeekTaxCash;
        [Sent] public long m_lBidGold;
        [Sent] public int nWarProcess;
        [Sent] public int nWinGuildTake;
        [Sent] public int nCurrentGuildBidCnt;
    }

    public class DomainInfoBase
    {
        /// <summary>
        /// These fields have no marks of their own. A derived class that is sent has to pass them
        /// itself, as SiegeWarfareInfo does at the start of its Fields.
        /// </summary>
        public int m_nMapID;
        public int m_nState;
        public ESiegeWarfareProcessState m_eSiegeWarfareProcessState;
        public int m_nTaxRate;
    }

    public sealed partial class SBidCountInfo
    {
        [Sent] public int m_nBidGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strGuildName = "";
        [Sent] public long m_lBidGold;
    }

    /// <summary>A castle with its bids and its war.</summary>
    public sealed class SiegeWarfareInfo : DomainInfoBase, IWireRecord
    {
        public int m_nGuildUID;
        public int m_nGuildLevel;
        /// <summary>
        /// A short here, but an int in CSiegeMapInfo and SiegeWarfareDomainPrizeMoneyInfo.
        /// </summary>
        public short m_shGuildMark;
        public string m_strGuildName = "";
        public string m_strGuildOwnerName = "";
        public int m_nThisWeekWinContinue;
        public int m_nBidStartDay;
        public int m_nBidStartTime;
        public int m_nBidEndDay;
        public int m_nBidEndTime;
        public int m_nStartDay;
        public int m_nStartTime;
        public long m_lBidEndDelayTime;
        public long m_lBidStartTime;
        public long m_lBidEndTime;
        public int m_nMyGuildBidGrade;
        public long m_lMyGuildGold;
        public long m_lMyGuildBidGold;
        public EMyGuildBidState m_eMyGuildBidState;
        public int m_nRemainBidCountForExtendTime;
        public int m_nWarProcess;
        public int m_nWinGuildTake;
        public long m_lLastWeekDomainTaxCashInCome;
        public long m_lLastWeekDomainTaxGoldInCome;
        public long m_lLastWeekCashInCome;
        public long m_lLastWeekGoldInCome;
        public long m_lLastWeekWinContinueGuildGoldBonus;
        public long m_lThisWeekWinContinueGuildGoldBonus;
        /// <summary>
        /// Comes as a number of its own and isn't counted from m_listBidCountInfo.
        /// </summary>
        public int m_nCurrentBidGuildCnt;
        public long m_lNeedGuildContributePointThisWeek;
        public long m_lMyGuildContributePointThisWeek;

        /// <summary>
        /// Declared last, but passed in the middle of the message, so the order of the declarations
        /// can't be used as a guide to the layout.
        /// </summary>
        public readonly List<SBidCountInfo> m_listBidCountInfo = [];

        /// <summary>
        /// The same calls read and write, so one change to the order covers both directions, but it
        /// must match what the server uses.
        /// </summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nMapID);
            wire.Field(ref m_nState);
            wire.Field(ref m_eSiegeWarfareProcessState);
            wire.Field(ref m_nTaxRate);
            wire.Field(ref m_nGuildUID);
            wire.Field(ref m_nGuildLevel);
            wire.Field(ref m_shGuildMark);
            wire.Text(ref m_strGuildName, MAX_GUILD_NAME_SIZE);
            wire.Text(ref m_strGuildOwnerName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_nThisWeekWinContinue);
            wire.Field(ref m_nBidStartDay);
            wire.Field(ref m_nBidStartTime);
            wire.Field(ref m_nBidEndDay);
            wire.Field(ref m_nBidEndTime);
            wire.Field(ref m_nStartDay);
            wire.Field(ref m_nStartTime);
            wire.Field(ref m_lBidEndDelayTime);
            wire.Field(ref m_lBidStartTime);
            wire.Field(ref m_lBidEndTime);
            // The list has to stay between the bid times and the player's own bid. Its length
            // varies, so the values after it have no fixed position.
            wire.List(m_listBidCountInfo);
            wire.Field(ref m_nMyGuildBidGrade);
            wire.Field(ref m_lMyGuildGold);
            wire.Field(ref m_lMyGuildBidGold);
            wire.Field(ref m_eMyGuildBidState);
            wire.Field(ref m_nRemainBidCountForExtendTime);
            wire.Field(ref m_nWarProcess);
            wire.Field(ref m_nWinGuildTake);
            wire.Field(ref m_lLastWeekDomainTaxCashInCome);
            wire.Field(ref m_lLastWeekDomainTaxGoldInCome);
            wire.Field(ref m_lLastWeekCashInCome);
            wire.Field(ref m_lLastWeekGoldInCome);
            wire.Field(ref m_lLastWeekWinContinueGuildGoldBonus);
            wire.Field(ref m_lThisWeekWinContinueGuildGoldBonus);
            wire.Field(ref m_nCurrentBidGuildCnt);
            wire.Field(ref m_lNeedGuildContributePointThisWeek);
            wire.Field(ref m_lMyGuildContributePointThisWeek);
        }
    }

    public sealed partial class SiegeWarfareDomainPrizeMoneyInfo : CBaseScrollItem
    {
        [Sent] public int m_nDomainMapId;
        [Sent] public int m_nOnwerGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strOwnerGuildName = "";
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strGuildMasterName = "";
        [Sent] public int m_nGuildMark;
        [Sent] public int m_nTaxRate;
        [Sent] public long m_lCashInComeToday;
        [Sent] public long m_lGoldComeToday;
        [Sent] public long m_lThisWeekTaxCash;
        [Sent] public long m_lThisWeekTaxGold;

        /// <summary>
        /// Not marked as sent, so the client has to fill it in after the record arrives.
        /// </summary>
        public int m_nCastleId;
    }

    /// <summary>A member's share of the taxes.</summary>
    public sealed partial class SiegeWarfareTaxDistributionSlot : CBaseScrollItem
    {
        [Sent] public byte m_byGuildGrade;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strName = "";
        [Sent] public long m_lContributePointThisweek;
        [Sent] public long m_lCashByShareType;
        [Sent] public long m_lGoldByShareType;
        [Sent] public long m_lAccTaxCashWeek;
        [Sent] public long m_lAccTaxGoldWeek;
    }

    /// <summary>How the taxes of a castle are divided.</summary>
    public sealed class SiegeWarfareTaxDistributionInfo : IWireRecord
    {
        public int m_nPlayerUID;
        public int m_nMapIndex;
        /// <summary>
        /// Decides which slots survive reading: with 0 only the master's, with any other value all
        /// of them.
        /// </summary>
        public int m_nShareType;
        public int m_nTaxRate;
        public long m_lCashIncomeShare;
        public long m_lGoldIncomeShare;
        public long m_lThisweekCashincome;
        public long m_lThisweekGoldincome;
        public readonly List<SiegeWarfareTaxDistributionSlot> m_listSiegeWarfareTaxDistributionSlot = [];

        /// <summary>
        /// Passes the totals first and the members last. When reading, the list is then prepared
        /// for display, so it can be shorter than the one that was sent.
        /// </summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Field(ref m_nMapIndex);
            // Has to be read before the list is filtered, as the filter below depends on it.
            wire.Field(ref m_nShareType);
            wire.Field(ref m_nTaxRate);
            wire.Field(ref m_lCashIncomeShare);
            wire.Field(ref m_lGoldIncomeShare);
            wire.Field(ref m_lThisweekCashincome);
            wire.Field(ref m_lThisweekGoldincome);
            wire.List(m_listSiegeWarfareTaxDistributionSlot);
            // Only a list that was just read is changed. Writing sends the slots as they are, in
            // their present order.
            if (wire.Reads)
            {
                // With share type 0, only the master gets a share.
                m_listSiegeWarfareTaxDistributionSlot.RemoveAll(slot =>
                    m_nShareType == 0 && slot.m_byGuildGrade != (byte)EGuildUserPosition.GUP_MASTER);
                // Puts the lowest grade number first, so grades 3, 1, 2 become 1, 2, 3. List.Sort
                // isn't stable, so members of the same grade can come out in any order.
                m_listSiegeWarfareTaxDistributionSlot.Sort((a, b) => a.m_byGuildGrade.CompareTo(b.m_byGuildGrade));
            }
        }
    }

    /// <summary>A guild that hires mercenaries for a castle.</summary>
    public sealed partial class CSiegeWarRecruitment
    {
        [Sent] public uint m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strGuildName = "";
        [Sent] public byte m_byTeamIdx;
        [Sent] public bool m_blRecruit;
        [Sent(1)] public E_ApplyState m_byApplyState;
        [Sent] public int m_nJoinreward;
        [Sent] public int m_nWinReward;

        /// <summary>The state of the player's application.</summary>
        public enum E_ApplyState
        {
            /// <summary>
            /// The default of 0, so a new record starts without an application. The state is sent,
            /// so a new member belongs at the end, after e_Request_Ban_Cancel with 8, to keep the
            /// other numbers.
            /// </summary>
            e_Request_None,
            e_Request_Execute,
            e_Request_Complete,
            e_Request_Ban,
            e_Request_Mercenary_Leave,
            e_Request_Mercenary_Reject,
            e_Request_Mercenary_Already,
            e_Request_Mercneary_Apply_Cancel,
            e_Request_Ban_Cancel,
        }
    }

    /// <summary>A domain that belongs to a castle, as listed in its window.</summary>
    public sealed class CSiegeBattleDomainInfo : CBaseScrollItem
    {
        /// <summary>
        /// Neither field is marked as sent and the class has no Fields method, so the client builds
        /// these entries itself.
        /// </summary>
        public uint m_nMapID;
        public long m_lGold;
    }
}
