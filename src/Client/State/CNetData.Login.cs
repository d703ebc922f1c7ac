namespace Tiv;

internal sealed partial class CNetData
{
    public const uint MAX_ACCOUNT_SIZE = 50;
    public const uint MAX_TEL_LENGTH = 15;
    public const uint MAX_PREE_CODE_LENGTH = 7;
    public const uint MAX_AUTHKEY_LENTH = 7;
    public const uint MAX_FANDOMBOX_CODE_SIZE = 64;

    /// <summary>The character chosen in the lobby; right after login the one played last.</summary>
    [Lasts(Life.Session)] public uint m_nSelectPlayerID { get; set; }

    [Lasts(Life.Session)] public CStandByServerConnectData m_standByServerConnectData { get; } = new();

    /// <summary>Addresses of the chosen world.</summary>
    [Lasts(Life.Session)] public CServerAddress m_ServerList { get; } = new();

    public CBankData m_BankData { get; set; } = new();

    /// <summary>The reward for the first proof of being no program has been given.</summary>
    public bool m_blCaptchaFirstReward { get; set; }

    /// <summary>The last such proof.</summary>
    public DateTime m_DTCaptchaSuccessTime { get; set; }

    /// <summary>Somebody who made a character before the world opened shows these with the login.</summary>
    [Lasts(Life.Program)] public CPreeCharData? PreeCharData { get; set; }

    public sealed record CPreeCharData(string strPhoneNum, string strAuthCode)
    {
        /// <summary>Empty until the player has agreed to go there.</summary>
        public PreemptCharHelper.CPreeCharInfo? preeCharInfo { get; set; }
    }

    /// <summary>The queue before a full server, and what waiting in it earns.</summary>
    public sealed class CStandByServerConnectData : IWireRecord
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

        public void Fields(Wire wire)
        {
            wire.Field(ref nUserUID);
            wire.Field(ref nWaitUserCnt);
            wire.Field(ref nMyWatingSeq);
            wire.Field(ref lNowTime);
            wire.Field(ref lNextRewardTime);
            wire.Field(ref nRewardType);
            wire.Field(ref nRewardValuePerOneTime);
            wire.Field(ref nRewardItemIndex);
            wire.Field(ref nNowRewardCnt);
            wire.Field(ref nMaxRewardCnt);
            wire.Field(ref nRewardIntervalSec);
        }
    }

    /// <summary>The account's bank.</summary>
    public sealed class CBankData : IWireRecord
    {
        public long m_lCurrentDeposit;
        public int m_nDepositCnt;
        public int m_nWithdrawCnt;

        /// <summary>It was asked for once.</summary>
        public bool IsKnown;

        public void Fields(Wire wire)
        {
            IsKnown = true;
            wire.Field(ref m_lCurrentDeposit);
            wire.Field(ref m_nDepositCnt);
            wire.Field(ref m_nWithdrawCnt);
            wire.Skip<long>();
        }
    }
}
