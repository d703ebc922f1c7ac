namespace Tiv;

/// <summary>What a guild won in a raid and sells to its members.</summary>
internal sealed partial class CNetData
{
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

    public sealed class GuildAuctionInfo : CBaseScrollItem, IWireRecord
    {
        public long m_lAuctionUID;
        public long m_tRegistTime;
        public int m_nPlayerID;
        public int m_nBidMAX_PlayerClass;
        public int m_nBidMAX_Cash;
        public int m_nMyBidCash;
        public int m_nStartBidCash;
        public int m_nItemIdx;
        public int m_nItemCnt;
        public int m_nRaidMemberCnt;
        public byte m_byState;
        public string m_strBidMAX_PlayerName = "";

        public int m_nOnlyClientDataSort;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_lAuctionUID);
            wire.Field(ref m_tRegistTime);
            wire.Field(ref m_nPlayerID);
            wire.Field(ref m_nBidMAX_PlayerClass);
            wire.Field(ref m_nBidMAX_Cash);
            wire.Field(ref m_nMyBidCash);
            wire.Field(ref m_nStartBidCash);
            wire.Field(ref m_nItemIdx);
            wire.Field(ref m_nItemCnt);
            wire.Field(ref m_nRaidMemberCnt);
            wire.Field(ref m_byState);
            wire.Text(ref m_strBidMAX_PlayerName, MAX_PLAYER_NAME_SIZE);
        }
    }

    public sealed class GuildAuctionLog : CBaseScrollItem, IWireRecord
    {
        public int m_nPlayerID;
        public int m_nItemIdx;
        public int m_nClass;
        public int m_nCash;
        public string m_strPlayerName = "";
        public long m_eventTime;
        public byte m_byState;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerID);
            wire.Field(ref m_nItemIdx);
            wire.Field(ref m_nClass);
            wire.Field(ref m_nCash);
            wire.Text(ref m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_eventTime);
            wire.Field(ref m_byState);
        }
    }

    public sealed class CGuildAuctionChat : CBaseScrollItem
    {
        public string Name { get; private set; } = "";
    }
}
