namespace Tiv;

/// <summary>Death, what it took, and what can be had back.</summary>
internal sealed partial class CNetData
{
    /// <summary>Whether a fighter may be named.</summary>
    public enum E_ShowPlayerInfo
    {
        e_Show,
        e_Hide,
    }

    /// <summary>My own death.</summary>
    public sealed class CDeathInfo : IWireRecord
    {
        public uint nPlayerUID;
        public uint nMapIndex;
        public long lDeadTime;
        public uint nWaitSec;
        public uint nLevel;
        public long lDecExp;
        public long lNowExp;
        public uint nKillerMonsterIndex;
        public uint nKillerPlayerUID;
        public string strKillerPlayerName = "";
        public readonly List<CItemData> listItems = [];
        public uint nPkType;
        public uint nPkPoint;
        public uint nPkClass;
        public uint nKilledPlayerClass;
        public uint nKilledPlayerGuildUID;
        public uint nGuildMark;
        public string strKilledGuildName = "";
        public uint nKillerPlayerClass;
        public uint nKillerPlayerGuildUID;
        public uint nKillerPlayerGuildMark;
        public string strKillerGuildName = "";
        public int nWantedGrade;
        public int nKillerPlayerRealPower;
        public int nRealPower;
        public E_ShowPlayerInfo eShowPlayerInfo;
        public byte byTeamIndex;
        public int nNonameNumber;

        public void Fields(Wire wire)
        {
            wire.Field(ref nPlayerUID);
            wire.Field(ref nMapIndex);
            wire.Field(ref lDeadTime);
            wire.Field(ref nWaitSec);
            wire.Field(ref nLevel);
            wire.Field(ref lDecExp);
            wire.Field(ref lNowExp);
            wire.Field(ref nKillerMonsterIndex);
            wire.Field(ref nKillerPlayerUID);
            wire.Text(ref strKillerPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.List(listItems);
            wire.Field(ref nPkType);
            wire.Field(ref nPkPoint);
            wire.Field(ref nPkClass);
            wire.Field(ref nKilledPlayerClass);
            wire.Field(ref nKilledPlayerGuildUID);
            wire.Field(ref nGuildMark);
            wire.Text(ref strKilledGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref nKillerPlayerClass);
            wire.Field(ref nKillerPlayerGuildUID);
            wire.Field(ref nKillerPlayerGuildMark);
            wire.Text(ref strKillerGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref nWantedGrade);
            wire.Field(ref nKillerPlayerRealPower);
            wire.Field(ref nRealPower);
            wire.Byte(ref eShowPlayerInfo);
            wire.Skip<byte>();
            wire.Skip<int>();
            wire.Field(ref byTeamIndex);
            wire.Field(ref nNonameNumber);
        }
    }

    /// <summary>One loss that can be had back.</summary>
    public sealed class CRecoverElement : IWireRecord
    {
        public long lRestoreUID;
        public uint nType;
        public uint nRemainSec;
        public long lRestoreGold;
        public uint nRestoreCash;
        public long lDecExp;
        public long lRestoreGoldExp;
        public uint nRestoreGoldPercent;
        public readonly CItemData pData = new();
        public long lPKUID;

        public void Fields(Wire wire)
        {
            wire.Field(ref lRestoreUID);
            wire.Field(ref nType);
            wire.Field(ref nRemainSec);
            wire.Field(ref lRestoreGold);
            wire.Field(ref nRestoreCash);
            wire.Field(ref lDecExp);
            wire.Field(ref lRestoreGoldExp);
            wire.Field(ref nRestoreGoldPercent);
            wire.Record(pData);
            wire.Field(ref lPKUID);
        }
    }

    /// <summary>The offer to have losses back.</summary>
    public sealed class CRecoverInfo : IWireRecord
    {
        public uint nFreeRestoreCnt;
        public uint nFreeRestoreCntMax;
        public uint nCommission;
        public uint nWorldTax;
        public uint nFiefTax;
        public uint nRemoteRestoreCommission;
        public readonly List<CRecoverElement> listRecover = [];

        /// <summary>Asked for from afar; only then the message names the commission for it.</summary>
        public bool blRemote;

        public void Fields(Wire wire)
        {
            wire.Field(ref nFreeRestoreCnt);
            wire.Field(ref nFreeRestoreCntMax);
            wire.Field(ref nCommission);
            wire.Field(ref nWorldTax);
            wire.Field(ref nFiefTax);
            if (blRemote)
            {
                wire.Field(ref nRemoteRestoreCommission);
            }
            wire.List(listRecover);
        }
    }
}
