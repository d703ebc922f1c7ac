namespace Tiv;

internal sealed partial class CNetData
{
    public const uint MAX_ACCOUNT_SIZE = 50;
    public const uint MAX_PW_SIZE = 33;
    public const uint MAX_TEL_LENGTH = 15;
    public const uint MAX_PREE_CODE_LENGTH = 7;
    public const uint MAX_AUTHKEY_LENTH = 7;

    /// <summary>The character chosen in the lobby; right after login the one played last.</summary>
    public uint m_nSelectPlayerID { get; set; }

    public CStandByServerConnectData m_standByServerConnectData { get; } = new();

    /// <summary>Addresses of the chosen world.</summary>
    public CServerAddress m_ServerList { get; } = new();

    /// <summary>The queue before a full server, and what waiting in it earns.</summary>
    public sealed class CStandByServerConnectData
    {
        public int nUserUID;
        public int nWaitUserCnt;

        /// <summary>0 ends the wait.</summary>
        public int nMyWatingSeq;
        public long lNowTime;
        public long lNextRewardTime;
        public int nRewardType;
        public int nRewardValuePerOneTime;
        public int nRewardItemIndex;
        public int nNowRewardCnt;
        public int nMaxRewardCnt;
        public int nRewardIntervalSec;

        public void Read(CNetMsg msg)
        {
            nUserUID = msg.GetInt();
            nWaitUserCnt = msg.GetInt();
            nMyWatingSeq = msg.GetInt();
            lNowTime = msg.GetLong();
            lNextRewardTime = msg.GetLong();
            nRewardType = msg.GetInt();
            nRewardValuePerOneTime = msg.GetInt();
            nRewardItemIndex = msg.GetInt();
            nNowRewardCnt = msg.GetInt();
            nMaxRewardCnt = msg.GetInt();
            nRewardIntervalSec = msg.GetInt();
        }
    }
}
