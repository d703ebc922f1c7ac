/*
 * Defines the records that describe the player's fall and what can be won back after it; they hold
 * data and no logic. CDeathInfo covers one fall, with the killer, the loss of experience and the
 * items. CRecoverInfo gathers the recoverable losses as CRecoverElement entries beside the figures
 * that apply to the whole list.
 */
namespace Tiv;

/// <summary>Falling, the losses it causes, and their recovery.</summary>
internal sealed partial class CNetData
{
    /// <summary>Whether a player's name may be shown.</summary>
    public enum E_ShowPlayerInfo
    {
        /// <summary>
        /// This is 0, the default of the enum, so a new CDeathInfo shows the name until a record
        /// says otherwise.
        /// </summary>
        e_Show,
        e_Hide,
    }

    /// <summary>The record of the player's own fall.</summary>
    public sealed partial class CDeathInfo
    {
        [Sent] public uint nPlayerUID;
        [Sent] public uint nMapIndex;
        [Sent] public long lDeadTime;
        [Sent] public uint nWaitSec;
        [Sent] public uint nLevel;
        [Sent] public long lDecExp;
        [Sent] public long lNowExp;
        [Sent] public uint nKillerMonsterIndex;
        [Sent] public uint nKillerPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strKillerPlayerName = "";
        /// <summary>
        /// The list object is fixed and never null; only its contents change.
        /// </summary>
        [Sent] public readonly List<CItemData> listItems = [];
        [Sent] public uint nPkType;
        [Sent] public uint nPkPoint;
        [Sent] public uint nPkClass;
        [Sent] public uint nKilledPlayerClass;
        [Sent] public uint nKilledPlayerGuildUID;
        [Sent] public uint nGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string strKilledGuildName = "";
        [Sent] public uint nKillerPlayerClass;
        [Sent] public uint nKillerPlayerGuildUID;
        [Sent] public uint nKillerPlayerGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string strKillerGuildName = "";
        [Sent] public int nWantedGrade;
        [Sent] public int nKillerPlayerRealPower;
        [Sent] public int nRealPower;
        [Sent(1)] public E_ShowPlayerInfo eShowPlayerInfo;
        /// <summary>
        /// Marked Sent like its neighbours, as is Unused2, so removing either would change the set
        /// of sent fields.
        /// </summary>
        [Sent] public byte Unused;
        [Sent] public int Unused2;
        [Sent] public byte byTeamIndex;
        [Sent] public int nNonameNumber;
    }

    /// <summary>A loss that can be recovered.</summary>
    public sealed partial class CRecoverElement
    {
        [Sent] public long lRestoreUID;
        [Sent] public uint nType;
        [Sent] public uint nRemainSec;
        [Sent] public long lRestoreGold;
        [Sent] public uint nRestoreCash;
        [Sent] public long lDecExp;
        [Sent] public long lRestoreGoldExp;
        [Sent] public uint nRestoreGoldPercent;
        /// <summary>
        /// Created with each element, so a null test can't tell whether an item was lost.
        /// </summary>
        [Sent] public readonly CItemData pData = new();
        [Sent] public long lPKUID;
    }

    /// <summary>The losses that can be recovered, with their prices.</summary>
    public sealed partial class CRecoverInfo
    {
        [Sent] public uint nFreeRestoreCnt;
        [Sent] public uint nFreeRestoreCntMax;
        [Sent] public uint nCommission;
        [Sent] public uint nWorldTax;
        [Sent] public uint nFiefTax;
        /// <summary>
        /// This field and the two after it aren't marked Sent, so the code that handles the list
        /// has to fill them itself.
        /// </summary>
        public uint nRemoteRestoreCommission;
        public readonly List<CRecoverElement> listRecover = [];

        /// <summary>True if the list was requested from afar.</summary>
        public bool blRemote;
    }
}
