namespace Tiv;

/// <summary>Fights between players: log, ranking, wanted lists.</summary>
internal sealed partial class CNetData
{
    public sealed class CBattleRecordDetailInfo : IWireRecord
    {
        public int nPlayerUID;
        public long lPKLogKey;
        public byte byType;
        public long lTime;
        public int nZoneIndex;
        public int nOtherPlayerUID;
        public string strName = "";
        public int nClass;
        public int nGuildUID;
        public int nGuildMark;
        public string strGuildName = "";
        public int nProvoke;
        public int nMovePKMap;
        public int nWanted;
        public int nDeadWantedGrade;
        public long tExpireTime;
        public long lDecExp;
        public float fDecPercent;
        public readonly List<CItemData> listItemData = [];
        public E_ShowPlayerInfo eShowPlayerInfo;
        public byte nTodayRegisteredRequestCnt;
        public byte nTodayRegisteredRequestMaxCnt;
        public byte byWantdReqTodayCount;
        public byte byWantedReqMaxCnt;

        public void Fields(Wire wire)
        {
            wire.Field(ref nPlayerUID);
            wire.Field(ref lPKLogKey);
            wire.Field(ref byType);
            wire.Field(ref lTime);
            wire.Field(ref nZoneIndex);
            wire.Field(ref nOtherPlayerUID);
            wire.Text(ref strName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nClass);
            wire.Field(ref nGuildUID);
            wire.Field(ref nGuildMark);
            wire.Text(ref strGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref nProvoke);
            wire.Field(ref nMovePKMap);
            wire.Field(ref nWanted);
            wire.Field(ref nDeadWantedGrade);
            wire.Field(ref tExpireTime);
            wire.Field(ref lDecExp);
            wire.Field(ref fDecPercent);
            wire.List(listItemData);
            wire.Byte(ref eShowPlayerInfo);
            wire.Field(ref nTodayRegisteredRequestCnt);
            wire.Field(ref nTodayRegisteredRequestMaxCnt);
            wire.Field(ref byWantdReqTodayCount);
            wire.Field(ref byWantedReqMaxCnt);
        }
    }

    public sealed class CPKLogInfo : CBaseScrollItem, IWireRecord
    {
        public long lPkLogKey;
        public byte nType;
        public long lTime;
        public int nZoneIndex;
        public int nWhenKilledWantedGrade;
        public E_ShowPlayerInfo eShowPlayerInfo;
        public int nPlayerUID;
        public string PlayerName = "";
        public int nKilledPlayerClass;
        public int nKilledPlayerGuildUID;
        public int nKilledPlayerGuildMark;
        public string strGuildName = "";

        public void Fields(Wire wire)
        {
            wire.Field(ref lPkLogKey);
            wire.Field(ref nType);
            wire.Field(ref lTime);
            wire.Field(ref nZoneIndex);
            wire.Field(ref nWhenKilledWantedGrade);
            wire.Byte(ref eShowPlayerInfo);
            wire.Field(ref nPlayerUID);
            wire.Text(ref PlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nKilledPlayerClass);
            wire.Field(ref nKilledPlayerGuildUID);
            wire.Field(ref nKilledPlayerGuildMark);
            wire.Text(ref strGuildName, MAX_GUILD_NAME_SIZE);
        }
    }

    public sealed class CPkRankInfo : CBaseScrollItem, IWireRecord
    {
        public int nRank;
        public int nClass;
        public int nPlayerUID;
        public string PlayerName = "";
        public int nPKPoint;
        public int nGuildMark;
        public string GuildName = "";
        public int nWin;
        public int nLoss;

        public uint m_nIndex;

        public void Fields(Wire wire)
        {
            wire.Field(ref nRank);
            wire.Field(ref nClass);
            wire.Field(ref nPlayerUID);
            wire.Text(ref PlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nPKPoint);
            wire.Field(ref nGuildMark);
            wire.Text(ref GuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref nWin);
            wire.Field(ref nLoss);
        }
    }

    public sealed class CPkMyRankInfo : CBaseScrollItem, IWireRecord
    {
        public long lResetTime;
        public long lRefreshTime;
        public int nPlayerUID;
        public int nRank;
        public int nPKPoint;
        public int nWin;
        public int nLoss;

        public void InitData()
        {
            lResetTime = lRefreshTime = 0;
            nPlayerUID = nRank = nPKPoint = nWin = nLoss = 0;
        }

        public void Fields(Wire wire)
        {
            wire.Field(ref lResetTime);
            wire.Field(ref lRefreshTime);
            wire.Field(ref nPlayerUID);
            wire.Field(ref nRank);
            wire.Field(ref nPKPoint);
            wire.Field(ref nWin);
            wire.Field(ref nLoss);
        }
    }

    public sealed class CPhenomenonMyCommissionData : IWireRecord
    {
        public int nPlayerUID;
        public string strName = "";
        public int nWantedCash;
        public long lWantedStartTime;
        public int nState;

        public void Fields(Wire wire)
        {
            wire.Field(ref nPlayerUID);
            wire.Text(ref strName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nWantedCash);
            wire.Field(ref lWantedStartTime);
            wire.Field(ref nState);
        }
    }

    public sealed class CProvokeLogData : IWireRecord
    {
        public int nPlayerUID;
        public long lPKLogKey;
        public int nMsgType;
        public int nRet;
        public string strName = "";
        public int nTargetPlayerUID;

        public void Fields(Wire wire)
        {
            wire.Field(ref nPlayerUID);
            wire.Field(ref lPKLogKey);
            wire.Field(ref nMsgType);
            wire.Field(ref nRet);
            wire.Text(ref strName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nTargetPlayerUID);
        }
    }

    public sealed class CMyPkWantedData : IWireRecord
    {
        public int nPlayerUID;
        public int nMyMaxCnt;
        public int nMyInCnt;
        public int nMyTodayMaxCnt;
        public int nMyTodayCnt;
        public int nMyCancelCnt;
        public int nMyCancelWantedCash;
        public int nTotalWantedCnt;
        public int nMyComplCnt;
        public int nMyComplWantedCash;

        public void Fields(Wire wire)
        {
            wire.Field(ref nPlayerUID);
            wire.Field(ref nMyMaxCnt);
            wire.Field(ref nMyInCnt);
            wire.Field(ref nMyTodayMaxCnt);
            wire.Field(ref nMyTodayCnt);
            wire.Field(ref nMyCancelCnt);
            wire.Field(ref nMyCancelWantedCash);
            wire.Field(ref nTotalWantedCnt);
            wire.Field(ref nMyComplCnt);
            wire.Field(ref nMyComplWantedCash);
        }
    }

    public sealed class CPkWantedRegisterInfo : IWireRecord
    {
        public int nPlayerUID;
        public long lPKLogKey;
        public int nWantedCash;
        public int nRet;

        public void Fields(Wire wire)
        {
            wire.Field(ref nPlayerUID);
            wire.Field(ref lPKLogKey);
            wire.Field(ref nWantedCash);
            wire.Field(ref nRet);
        }
    }

    public sealed class CPkWantedInfo : IWireRecord
    {
        public int nWantedPlayerUID;
        public int nWantedPlayerClass;
        public string strName = "";
        public int nWantedCash;
        public long lWantedEndTime;
        public int nIsMyWnated;

        public void Fields(Wire wire)
        {
            wire.Field(ref nWantedPlayerUID);
            wire.Field(ref nWantedPlayerClass);
            wire.Text(ref strName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nWantedCash);
            wire.Field(ref lWantedEndTime);
            wire.Field(ref nIsMyWnated);
        }
    }

    /// <summary>How many things wait behind a menu button.</summary>
    public sealed class CRedBullet : IWireRecord
    {
        public int nMenuType;
        public int nCount;

        public void Fields(Wire wire)
        {
            wire.Field(ref nMenuType);
            wire.Field(ref nCount);
        }
    }
}
