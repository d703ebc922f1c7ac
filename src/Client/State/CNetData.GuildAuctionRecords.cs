/*
 * Defines the states of a guild auction and the records for its items and its log. An item carries
 * its state as a plain byte, which is cast to E_GuildAuctionState when the list is sorted or
 * searched for running auctions.
 */
namespace Tiv;

/// <summary>The guild auction, where a guild sells what it has won in a raid to its members.</summary>
internal sealed partial class CNetData
{
    /// <summary>
    /// The order fixes the numbers: Ready is 2, Start 3 and End 4. As received bytes are cast to
    /// these values, a new state inserted in between would change the meaning of those after it.
    /// </summary>
    public enum E_GuildAuctionState
    {
        e_None,
        e_GuildAuctionState_Wait,
        e_GuildAuctionState_Ready,
        e_GuildAuctionState_Start,
        e_GuildAuctionState_End,
        e_GuildAuctionState_Passin,
        e_GuildAuctionState_Delete,
    }

    public sealed partial class GuildAuctionInfo : CBaseScrollItem
    {
        [Sent] public long m_lAuctionUID;
        [Sent] public long m_tRegistTime;
        [Sent] public int m_nPlayerID;
        [Sent] public int m_nBidMAX_PlayerClass;
        [Sent] public int m_nBidMAX_Cash;
        [Sent] public int m_nMyBidCash;
        [Sent] public int m_nStartBidCash;
        [Sent] public int m_nItemIdx;
        [Sent] public int m_nItemCnt;
        [Sent] public int m_nRaidMemberCnt;
        [Sent] public byte m_byState;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strBidMAX_PlayerName = "";

        /// <summary>
        /// Not marked as Sent, so its value comes from the client alone.
        /// </summary>
        public int m_nOnlyClientDataSort;
    }

    public sealed partial class GuildAuctionLog : CBaseScrollItem
    {
        [Sent] public int m_nPlayerID;
        [Sent] public int m_nItemIdx;
        [Sent] public int m_nClass;
        [Sent] public int m_nCash;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strPlayerName = "";
        [Sent] public long m_eventTime;
        [Sent] public byte m_byState;
    }

    public sealed class CGuildAuctionChat : CBaseScrollItem
    {
        public string Name { get; private set; } = "";
    }
}
