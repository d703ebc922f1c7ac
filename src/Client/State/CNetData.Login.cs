namespace Tiv;

internal sealed partial class CNetData
{
    public const uint MAX_ACCOUNT_SIZE = 50;
    public const uint MAX_TEL_LENGTH = 15;
    public const uint MAX_PREE_CODE_LENGTH = 7;
    public const uint MAX_AUTHKEY_LENTH = 7;
    public const uint MAX_FANDOMBOX_CODE_SIZE = 64;

    /// <summary>The character chosen in the lobby; after the login the one played last.</summary>
    [Lasts(Life.Session)] public uint m_nSelectPlayerID { get; set; }

    [Lasts(Life.Session)] public CStandByServerConnectData m_standByServerConnectData { get; set; } = new();

    /// <summary>The addresses of the chosen world.</summary>
    [Lasts(Life.Session)] public CServerAddress m_ServerList { get; } = new();

    public CBankData m_BankData
    {
        get;
        set => (field, IsBankKnown) = (value, true);
    } = new();

    public bool IsBankKnown { get; private set; }

    /// <summary>True if the reward for the first solved captcha has been given.</summary>
    public bool m_blCaptchaFirstReward { get; set; }

    /// <summary>When the last captcha was solved.</summary>
    public DateTime m_DTCaptchaSuccessTime { get; set; }

    /// <summary>The data of a reserved character. Players who have one send it with the login.</summary>
    [Lasts(Life.Program)] public CPreeCharData? PreeCharData { get; set; }

    public sealed record CPreeCharData(string strPhoneNum, string strAuthCode)
    {
        /// <summary>Null until the player has agreed to go to the character's world.</summary>
        public PreemptCharHelper.CPreeCharInfo? preeCharInfo { get; set; }
    }

    /// <summary>The player's place in the queue for a full server, and the presents for waiting.</summary>
    public sealed partial class CStandByServerConnectData
    {
        [Sent] public int nUserUID;
        [Sent] public int nWaitUserCnt;

        /// <summary>0 means that the player may enter.</summary>
        [Sent] public int nMyWatingSeq;
        [Sent] public long lNowTime;
        [Sent] public long lNextRewardTime;
        [Sent] public int nRewardType;
        [Sent] public int nRewardValuePerOneTime;
        [Sent] public int nRewardItemIndex;
        [Sent] public int nNowRewardCnt;
        [Sent] public int nMaxRewardCnt;
        [Sent] public int nRewardIntervalSec;
    }

    /// <summary>The account's bank.</summary>
    public sealed partial class CBankData
    {
        [Sent] public long m_lCurrentDeposit;
        [Sent] public int m_nDepositCnt;
        [Sent] public int m_nWithdrawCnt;
        [Sent] public long Unused;
    }
}
