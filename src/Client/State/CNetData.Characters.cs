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
    public sealed partial class CPlayerLoginData
    {
        [Sent] public uint m_nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strPlayerName = "";
        [Sent] public byte m_bClass;
        [Sent] public byte m_bHair;
        [Sent] public long m_lGold;
        [Sent] public byte m_bLevel;
        [Sent] public long m_lExp;
        [Sent] public byte m_bSlot;
        [Sent] public uint m_nMapID;
        [Sent] public readonly EquipItem[] m_EquipItemA = [new(), new(), new()];
        [Sent] public uint m_nToTalPower;
        [Sent] public readonly EquipItem[] m_EquipItemB = [new(), new(), new()];

        /// <summary>0 wears set A.</summary>
        [Sent] public int m_nSelectPartSet;
        [Sent] public int m_nRealPower;
        [Sent] public long m_tCreate;

        /// <summary>-1 when it has never been played.</summary>
        [Sent] public long m_tLogOff = -1;
        [Sent] public uint m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_chGuildName = "";

        /// <summary>0 alive, 1 deleted, else waiting for its deletion at <see cref="m_lDel"/>.</summary>
        [Sent] public byte m_bDel;
        [Sent] public long m_lDel;
        [Sent] public byte m_byNickNameAlterFlag;

        /// <summary>What it wears: upper, lower, weapon.</summary>
        public EquipItem[] EquipItem => m_nSelectPartSet == 0 ? m_EquipItemA : m_EquipItemB;
    }

    /// <summary>Where a game server listens.</summary>
    public sealed partial class SvrInfoData
    {
        [Sent] public uint m_nSvrUID;
        [Sent(MAX_SERVER_IP_SIZE)] public string m_strAddr = "";
        [Sent] public int m_nPort;
        [Sent] public byte m_bType;
    }
}
