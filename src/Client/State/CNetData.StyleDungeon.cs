namespace Tiv;

internal sealed partial class CNetData
{
    public CStyleDungeonData StyleDungeonData { get; } = new();

    /// <summary>When those in this map are sent elsewhere.</summary>
    public DateTime nextRandomTeleportTime { get; set; }

    /// <summary>The room in which a party gathers for a boss, and what is known of others.</summary>
    public sealed class CStyleDungeonData
    {
        /// <summary>All zero in none.</summary>
        public STWaitRoomData MyRoomInfo { get; private set; }
        public List<STWaitRoomMemberData> ListMyRoomMember { get; } = [];
        public STWaitInviteData InviteMeData { get; private set; }
        public Dictionary<uint, STWaitRoomCountData> RoomCountData { get; } = [];

        /// <summary>Those that wait before one dungeon.</summary>
        public (uint Map, List<STWaitRoomData> Rooms) ListedRooms { get; set; } = (0, []);

        /// <summary>On the server's clock.</summary>
        public long m_lMyStyleDungeonStopTime { get; set; }

        /// <summary>Heard after each announcement, whether or not it brings something new.</summary>
        public Signal RoomChanged { get; } = new();
        public Signal Invited { get; } = new();

        public void SetRoom(STWaitRoomData room)
        {
            MyRoomInfo = room;
            RoomChanged.Raise();
        }

        public void SetRoom(STWaitRoomData room, IEnumerable<STWaitRoomMemberData> members)
        {
            ListMyRoomMember.Clear();
            ListMyRoomMember.AddRange(members);
            SetRoom(room);
        }

        public void Invite(STWaitInviteData invitation)
        {
            InviteMeData = invitation;
            Invited.Raise();
        }

        public void ClearRoomInfo() => SetRoom(default, []);
    }

    public readonly record struct STWaitInviteData(uint m_nMapIndex, int m_nRoomID, double m_fInvitedTime, string m_strRequestorName);
    public readonly record struct STWaitRoomCountData(uint m_nMapIndex, int m_nRoomCount, double m_fUpdatedTime);

    public record struct STWaitRoomData : IWireRecord
    {
        public uint m_nMapIndex;
        public int m_nRoomID;

        /// <summary>Anybody may come in.</summary>
        public bool m_bOpen;
        public int m_nCurPlayerCount;

        /// <summary>With so many it starts by itself.</summary>
        public int m_nAutoPlayerCount;
        public uint m_nMasterOID;
        public string m_chMasterName;

        public void Fields(Wire wire)
        {
            m_chMasterName ??= "";
            wire.Field(ref m_nMapIndex);
            wire.Field(ref m_nRoomID);
            wire.Field(ref m_bOpen);
            wire.Field(ref m_nCurPlayerCount);
            wire.Field(ref m_nAutoPlayerCount);
            wire.Field(ref m_nMasterOID);
            wire.Text(ref m_chMasterName, MAX_PLAYER_NAME_SIZE);
        }
    }

    public record struct STWaitRoomMemberData : IWireRecord
    {
        public uint m_nCharUID;
        public byte m_byClass;
        public string m_chCharName;
        public int m_nGuildUID;
        public string m_chGuildName;
        public short m_shGuildMark;

        public void Fields(Wire wire)
        {
            m_chCharName ??= "";
            m_chGuildName ??= "";
            wire.Field(ref m_nCharUID);
            wire.Field(ref m_byClass);
            wire.Text(ref m_chCharName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_chGuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_shGuildMark);
        }
    }
}
