namespace Tiv;

/// <summary>The characters of the account, as the lobby shows them.</summary>
internal sealed partial class CNetData
{
    public const uint MAX_PLAYER_NAME_SIZE = 12;
    public const uint MAX_GUILD_NAME_SIZE = 12;
    public const uint MAX_SERVER_IP_SIZE = 33;
    public const int MAX_PLAYER_PART = 3;

    [Lasts(Life.Session)] public List<CPlayerLoginData> m_MyPlayerList { get; } = new(10);
    [Lasts(Life.Session)] public int m_nOpenSlotCount { get; set; }

    /// <summary>The list has arrived since it was last asked for.</summary>
    [Lasts(Life.Session)] public bool PlayerListReceived { get; set; }

    public void ClearMyPlayerList() => m_MyPlayerList.Clear();
    public int GetMyPlayerCount() => m_MyPlayerList.Count;
    public CPlayerLoginData? FIndMyPlayerByUID(uint uid) => m_MyPlayerList.Find(player => player.m_nPlayerUID == uid);
    public CPlayerLoginData? FindMyPlayerByIndex(int index) => m_MyPlayerList.ElementAtOrDefault(index);
    public void RemoveMyPlayer(uint uid) => m_MyPlayerList.RemoveAll(player => player.m_nPlayerUID == uid);

    /// <summary>Replaces an entry of the same character.</summary>
    public void AddMyPlayer(CPlayerLoginData entry)
    {
        RemoveMyPlayer(entry.m_nPlayerUID);
        m_MyPlayerList.Add(entry);
    }

    /// <summary>Highest level first, the oldest first among equals.</summary>
    public void SortMyPlayerDataBySlot() =>
        m_MyPlayerList.Sort((a, b) => a.m_bLevel != b.m_bLevel ? b.m_bLevel.CompareTo(a.m_bLevel) : a.m_tCreate.CompareTo(b.m_tCreate));

    /// <summary>One character of the list: 190 bytes on the wire.</summary>
    public sealed class CPlayerLoginData : IWireRecord
    {
        public uint m_nPlayerUID;
        public string m_strPlayerName = "";
        public byte m_bClass;
        public byte m_bHair;
        public long m_lGold;
        public byte m_bLevel;
        public long m_lExp;
        public byte m_bSlot;
        public uint m_nMapID;
        public readonly EquipItem[] m_EquipItemA = [new(), new(), new()];
        public uint m_nToTalPower;
        public readonly EquipItem[] m_EquipItemB = [new(), new(), new()];

        /// <summary>0 wears set A.</summary>
        public int m_nSelectPartSet;
        public int m_nRealPower;
        public long m_tCreate;

        /// <summary>-1 when it has never been played.</summary>
        public long m_tLogOff = -1;
        public uint m_nGuildUID;
        public string m_chGuildName = "";

        /// <summary>0 alive, 1 deleted, else waiting for its deletion at <see cref="m_lDel"/>.</summary>
        public byte m_bDel;
        public long m_lDel;
        public byte m_byNickNameAlterFlag;

        /// <summary>What it wears: upper, lower, weapon.</summary>
        public EquipItem[] EquipItem => m_nSelectPartSet == 0 ? m_EquipItemA : m_EquipItemB;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Text(ref m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_bClass);
            wire.Field(ref m_bHair);
            wire.Field(ref m_lGold);
            wire.Field(ref m_bLevel);
            wire.Field(ref m_lExp);
            wire.Field(ref m_bSlot);
            wire.Field(ref m_nMapID);
            wire.Records(m_EquipItemA);
            wire.Field(ref m_nToTalPower);
            wire.Records(m_EquipItemB);
            wire.Field(ref m_nSelectPartSet);
            wire.Field(ref m_nRealPower);
            wire.Field(ref m_tCreate);
            wire.Field(ref m_tLogOff);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_chGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_bDel);
            wire.Field(ref m_lDel);
            wire.Field(ref m_byNickNameAlterFlag);
        }
    }

    /// <summary>Where a game server listens.</summary>
    public sealed class SvrInfoData : IWireRecord
    {
        public uint m_nSvrUID;
        public string m_strAddr = "";
        public int m_nPort;
        public byte m_bType;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nSvrUID);
            wire.Text(ref m_strAddr, MAX_SERVER_IP_SIZE);
            wire.Field(ref m_nPort);
            wire.Field(ref m_bType);
        }
    }
}
