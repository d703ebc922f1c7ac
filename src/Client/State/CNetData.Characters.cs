namespace Tiv;

/// <summary>The account's characters in the lobby.</summary>
internal sealed partial class CNetData
{
    public const uint MAX_PLAYER_NAME_SIZE = 12;
    public const uint MAX_GUILD_NAME_SIZE = 12;
    public const uint MAX_SERVER_IP_SIZE = 33;
    public const int MAX_PLAYER_PART = 3;

    [Lasts(Life.Session)] public List<CPlayerLoginData> m_MyPlayerList { get; } = new(10);
    [Lasts(Life.Session)] public int m_nOpenSlotCount { get; set; }

    /// <summary>True if the list has arrived since the last request.</summary>
    [Lasts(Life.Session)] public bool PlayerListReceived { get; set; }

    public void ClearMyPlayerList() => m_MyPlayerList.Clear();
    public int GetMyPlayerCount() => m_MyPlayerList.Count;
    public CPlayerLoginData? FIndMyPlayerByUID(uint uid) => m_MyPlayerList.Find(player => player.m_nPlayerUID == uid);
    public CPlayerLoginData? FindMyPlayerByIndex(int index) => m_MyPlayerList.ElementAtOrDefault(index);
    public void RemoveMyPlayer(uint uid) => m_MyPlayerList.RemoveAll(player => player.m_nPlayerUID == uid);

    /// <summary>Adds a character, or replaces it if it is there already.</summary>
    public void AddMyPlayer(CPlayerLoginData entry)
    {
        RemoveMyPlayer(entry.m_nPlayerUID);
        m_MyPlayerList.Add(entry);
    }

    /// <summary>Sorts by level, the highest first; among equals the oldest comes first.</summary>
    public void SortMyPlayerDataBySlot() =>
        m_MyPlayerList.Sort((a, b) => a.m_bLevel != b.m_bLevel ? b.m_bLevel.CompareTo(a.m_bLevel) : a.m_tCreate.CompareTo(b.m_tCreate));

    /// <summary>A character in the lobby's list: 190 bytes in messages.</summary>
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

        /// <summary>0 means that set A is equipped.</summary>
        [Sent] public int m_nSelectPartSet;
        [Sent] public int m_nRealPower;
        [Sent] public long m_tCreate;

        /// <summary>-1 if the character has never been played.</summary>
        [Sent] public long m_tLogOff = -1;
        [Sent] public uint m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_chGuildName = "";

        /// <summary>0 is alive, 1 deleted; otherwise the character will be deleted at <see cref="m_lDel"/>.</summary>
        [Sent] public byte m_bDel;
        [Sent] public long m_lDel;
        [Sent] public byte m_byNickNameAlterFlag;

        /// <summary>The visible gear: top, bottoms, weapon.</summary>
        public EquipItem[] EquipItem => m_nSelectPartSet == 0 ? m_EquipItemA : m_EquipItemB;
    }

    /// <summary>The address of a game server.</summary>
    public sealed partial class SvrInfoData
    {
        [Sent] public uint m_nSvrUID;
        [Sent(MAX_SERVER_IP_SIZE)] public string m_strAddr = "";
        [Sent] public int m_nPort;
        [Sent] public byte m_bType;
    }
}
