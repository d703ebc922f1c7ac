/*
 * Holds the data records for fights between players: the log and its details, the ranking, and the
 * bounties with their limits and results. The fields marked [Sent] make up what is exchanged with
 * the server, and the texts name their size limit there. The records hold almost no logic and
 * don't check their values; only CPkMyRankInfo can reset itself. Texts and the item list start out
 * empty rather than null, so a record can be read before it is filled.
 */
namespace Tiv;

/// <summary>Fights between players: history, ranking and bounties.</summary>
internal sealed partial class CNetData
{
    public sealed partial class CBattleRecordDetailInfo
    {
        [Sent] public int nPlayerUID;
        /// <summary>
        /// The log key also appears in CPKLogInfo, CProvokeLogData and CPkWantedRegisterInfo, as a
        /// long in each. Keep the type the same in all four, or keys can't be passed between them
        /// without a cast.
        /// </summary>
        [Sent] public long lPKLogKey;
        [Sent] public byte byType;
        [Sent] public long lTime;
        [Sent] public int nZoneIndex;
        [Sent] public int nOtherPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strName = "";
        [Sent] public int nClass;
        [Sent] public int nGuildUID;
        [Sent] public int nGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string strGuildName = "";
        [Sent] public int nProvoke;
        [Sent] public int nMovePKMap;
        [Sent] public int nWanted;
        [Sent] public int nDeadWantedGrade;
        [Sent] public long tExpireTime;
        [Sent] public long lDecExp;
        [Sent] public float fDecPercent;
        /// <summary>
        /// The list can be filled and emptied but not replaced, so whoever holds a reference to it
        /// sees later changes.
        /// </summary>
        [Sent] public readonly List<CItemData> listItemData = [];
        [Sent(1)] public E_ShowPlayerInfo eShowPlayerInfo;
        /// <summary>
        /// This count and its maximum are bytes, as is the pair below, so each holds 0 to 255.
        /// Nothing here keeps a count below its maximum.
        /// </summary>
        [Sent] public byte nTodayRegisteredRequestCnt;
        [Sent] public byte nTodayRegisteredRequestMaxCnt;
        [Sent] public byte byWantdReqTodayCount;
        [Sent] public byte byWantedReqMaxCnt;
    }

    public sealed partial class CPKLogInfo : CBaseScrollItem
    {
        /// <summary>
        /// A log entry has less than CBattleRecordDetailInfo: the other player's name, class and
        /// guild are here, but not the lost experience or the items.
        /// </summary>
        [Sent] public long lPkLogKey;
        [Sent] public byte nType;
        [Sent] public long lTime;
        [Sent] public int nZoneIndex;
        [Sent] public int nWhenKilledWantedGrade;
        [Sent(1)] public E_ShowPlayerInfo eShowPlayerInfo;
        [Sent] public int nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string PlayerName = "";
        [Sent] public int nKilledPlayerClass;
        [Sent] public int nKilledPlayerGuildUID;
        [Sent] public int nKilledPlayerGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string strGuildName = "";
    }

    public sealed partial class CPkRankInfo : CBaseScrollItem
    {
        [Sent] public int nRank;
        [Sent] public int nClass;
        [Sent] public int nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string PlayerName = "";
        [Sent] public int nPKPoint;
        [Sent] public int nGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string GuildName = "";
        [Sent] public int nWin;
        [Sent] public int nLoss;

        /// <summary>
        /// Not marked [Sent], so it stays 0 until the client sets it; don't take it for nRank,
        /// which comes with the record.
        /// </summary>
        public uint m_nIndex;
    }

    public sealed partial class CPkMyRankInfo : CBaseScrollItem
    {
        [Sent] public long lResetTime;
        [Sent] public long lRefreshTime;
        [Sent] public int nPlayerUID;
        [Sent] public int nRank;
        [Sent] public int nPKPoint;
        [Sent] public int nWin;
        [Sent] public int nLoss;

        /// <summary>
        /// Resets the object in place, so references to it stay valid. It covers all seven fields
        /// of the class; a field added later has to be added here too, or its old value survives a
        /// reset.
        /// </summary>
        public void InitData()
        {
            lResetTime = lRefreshTime = 0;
            nPlayerUID = nRank = nPKPoint = nWin = nLoss = 0;
        }
    }

    public sealed partial class CPhenomenonMyCommissionData
    {
        [Sent] public int nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strName = "";
        [Sent] public int nWantedCash;
        [Sent] public long lWantedStartTime;
        /// <summary>
        /// A plain number without named values here, so code that compares it has to know the
        /// server's numbers.
        /// </summary>
        [Sent] public int nState;
    }

    public sealed partial class CProvokeLogData
    {
        [Sent] public int nPlayerUID;
        [Sent] public long lPKLogKey;
        [Sent] public int nMsgType;
        /// <summary>
        /// The outcome travels with the data. In a new record it has the enum's value 0 until it is
        /// filled.
        /// </summary>
        [Sent] public Protocol.ErrorCode nRet;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strName = "";
        [Sent] public int nTargetPlayerUID;
    }

    public sealed partial class CMyPkWantedData
    {
        /// <summary>
        /// Limits and counts stand side by side as separate numbers, such as nMyTodayMaxCnt and
        /// nMyTodayCnt. What remains has to be worked out by the reader: a maximum of 5 with a
        /// count of 2 leaves 3.
        /// </summary>
        [Sent] public int nPlayerUID;
        [Sent] public int nMyMaxCnt;
        [Sent] public int nMyInCnt;
        [Sent] public int nMyTodayMaxCnt;
        [Sent] public int nMyTodayCnt;
        [Sent] public int nMyCancelCnt;
        [Sent] public int nMyCancelWantedCash;
        [Sent] public int nTotalWantedCnt;
        [Sent] public int nMyComplCnt;
        [Sent] public int nMyComplWantedCash;
    }

    public sealed partial class CPkWantedRegisterInfo
    {
        [Sent] public int nPlayerUID;
        [Sent] public long lPKLogKey;
        [Sent] public int nWantedCash;
        [Sent] public Protocol.ErrorCode nRet;
    }

    public sealed partial class CPkWantedInfo
    {
        [Sent] public int nWantedPlayerUID;
        [Sent] public int nWantedPlayerClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strName = "";
        [Sent] public int nWantedCash;
        [Sent] public long lWantedEndTime;
        /// <summary>
        /// An int rather than a bool, so it has to be compared with a number; C# doesn't accept it
        /// as a condition.
        /// </summary>
        [Sent] public int nIsMyWnated;
    }

    /// <summary>The number for the red dot of a menu button.</summary>
    public sealed partial class CRedBullet
    {
        /// <summary>
        /// The type tells which menu the count belongs to, so each record updates just one button.
        /// </summary>
        [Sent] public int nMenuType;
        [Sent] public int nCount;
    }
}
