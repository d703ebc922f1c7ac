namespace Tiv;

/// <summary>The characters of the account, as the lobby shows them.</summary>
internal sealed partial class CNetData
{
    public const uint MAX_PLAYER_NAME_SIZE = 12;
    public const uint MAX_GUILD_NAME_SIZE = 12;
    public const uint MAX_SERVER_IP_SIZE = 33;
    public const int MAX_PLAYER_PART = 3;

    public List<CPlayerLoginData> m_MyPlayerList { get; } = [];
    public int m_nOpenSlotCount { get; set; }

    /// <summary>The list has arrived since it was last asked for.</summary>
    public bool PlayerListReceived { get; set; }

    public void ClearMyPlayerList() => m_MyPlayerList.Clear();
    public CPlayerLoginData? FIndMyPlayerByUID(uint uid) => m_MyPlayerList.Find(player => player.m_nPlayerUID == uid);
    public void RemoveMyPlayer(uint uid) => m_MyPlayerList.RemoveAll(player => player.m_nPlayerUID == uid);

    /// <summary>Replaces an entry of the same character.</summary>
    public void AddMyPlayer(CPlayerLoginData entry)
    {
        RemoveMyPlayer(entry.m_nPlayerUID);
        m_MyPlayerList.Add(entry);
    }

    /// <summary>A worn item: its row and which one of them it is; uid 0 is an empty place.</summary>
    public record struct LoginPart(uint m_item_index, ulong m_item_uid);

    /// <summary>One character of the list: 190 bytes on the wire.</summary>
    public sealed class CPlayerLoginData
    {
        public const int Size = 190;

        public uint m_nPlayerUID;
        public string m_strPlayerName = "";
        public byte m_bClass;
        public byte m_bHair;
        public long m_lGold;
        public byte m_bLevel;
        public long m_lExp;
        public byte m_bSlot;
        public uint m_nMapID;
        public LoginPart[] m_EquipItemA = new LoginPart[MAX_PLAYER_PART];
        public uint m_nToTalPower;
        public LoginPart[] m_EquipItemB = new LoginPart[MAX_PLAYER_PART];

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
        public LoginPart[] EquipItem => m_nSelectPartSet == 0 ? m_EquipItemA : m_EquipItemB;

        public void Get(CNetMsg msg)
        {
            m_nPlayerUID = msg.GetUint();
            m_strPlayerName = msg.GetText(MAX_PLAYER_NAME_SIZE);
            m_bClass = msg.GetByte();
            m_bHair = msg.GetByte();
            m_lGold = msg.GetLong();
            m_bLevel = msg.GetByte();
            m_lExp = msg.GetLong();
            m_bSlot = msg.GetByte();
            m_nMapID = msg.GetUint();
            GetParts(msg, m_EquipItemA);
            m_nToTalPower = msg.GetUint();
            GetParts(msg, m_EquipItemB);
            m_nSelectPartSet = msg.GetInt();
            m_nRealPower = msg.GetInt();
            m_tCreate = msg.GetLong();
            m_tLogOff = msg.GetLong();
            m_nGuildUID = msg.GetUint();
            m_chGuildName = msg.GetText(MAX_GUILD_NAME_SIZE);
            m_bDel = msg.GetByte();
            m_lDel = msg.GetLong();
            m_byNickNameAlterFlag = msg.GetByte();
        }

        public void Add(CNetMsg msg)
        {
            msg.Add(m_nPlayerUID);
            msg.Add(m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            msg.Add(m_bClass);
            msg.Add(m_bHair);
            msg.Add(m_lGold);
            msg.Add(m_bLevel);
            msg.Add(m_lExp);
            msg.Add(m_bSlot);
            msg.Add(m_nMapID);
            AddParts(msg, m_EquipItemA);
            msg.Add(m_nToTalPower);
            AddParts(msg, m_EquipItemB);
            msg.Add(m_nSelectPartSet);
            msg.Add(m_nRealPower);
            msg.Add(m_tCreate);
            msg.Add(m_tLogOff);
            msg.Add(m_nGuildUID);
            msg.Add(m_chGuildName, MAX_GUILD_NAME_SIZE);
            msg.Add(m_bDel);
            msg.Add(m_lDel);
            msg.Add(m_byNickNameAlterFlag);
        }

        private static void GetParts(CNetMsg msg, LoginPart[] parts)
        {
            for (int i = 0; i < parts.Length; i++)
            {
                parts[i] = new LoginPart(msg.GetUint(), msg.GetUlong());
            }
        }

        private static void AddParts(CNetMsg msg, LoginPart[] parts)
        {
            foreach (LoginPart part in parts)
            {
                msg.Add(part.m_item_index);
                msg.Add(part.m_item_uid);
            }
        }
    }

    /// <summary>Where a game server listens.</summary>
    public sealed class SvrInfoData
    {
        public uint m_nSvrUID;
        public string m_strAddr = "";
        public int m_nPort;
        public byte m_bType;

        public void Get(CNetMsg msg)
        {
            m_nSvrUID = msg.GetUint();
            m_strAddr = msg.GetText(MAX_SERVER_IP_SIZE);
            m_nPort = msg.GetInt();
            m_bType = msg.GetByte();
        }

        public void Add(CNetMsg msg)
        {
            msg.Add(m_nSvrUID);
            msg.Add(m_strAddr, MAX_SERVER_IP_SIZE);
            msg.Add(m_nPort);
            msg.Add(m_bType);
        }
    }
}
