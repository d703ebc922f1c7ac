namespace Tiv;

internal sealed partial class CNetData
{
    public CStyleDungeonData StyleDungeonData { get; } = new();

    /// <summary>When the players on this map are sent to a random place.</summary>
    public DateTime nextRandomTeleportTime { get; set; }

    /// <summary>The player's room, where a party gathers for a boss, and what is known about other rooms.</summary>
    public sealed class CStyleDungeonData
    {
        /// <summary>The player's room; all values are 0 if there is none.</summary>
        public STWaitRoomData MyRoomInfo { get; private set; }
        public List<STWaitRoomMemberData> ListMyRoomMember { get; } = [];
        public STWaitInviteData InviteMeData { get; private set; }
        public Dictionary<uint, STWaitRoomCountData> RoomCountData { get; } = [];

        /// <summary>The rooms for one dungeon, as last listed.</summary>
        public (uint Map, List<STWaitRoomData> Rooms) ListedRooms { get; set; } = (0, []);

        /// <summary>In server time.</summary>
        public long m_lMyStyleDungeonStopTime { get; set; }

        /// <summary>Raised after every message about the room, even if nothing has changed.</summary>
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

    public partial record struct STWaitRoomData
    {
        [Sent] public uint m_nMapIndex;
        [Sent] public int m_nRoomID;

        /// <summary>True if everybody may enter.</summary>
        [Sent] public bool m_bOpen;
        [Sent] public int m_nCurPlayerCount;

        /// <summary>The dungeon starts by itself with this many players.</summary>
        [Sent] public int m_nAutoPlayerCount;
        [Sent] public uint m_nMasterOID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_chMasterName;
    }

    public partial record struct STWaitRoomMemberData
    {
        [Sent] public uint m_nCharUID;
        [Sent] public byte m_byClass;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_chCharName;
        [Sent] public int m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_chGuildName;
        [Sent] public short m_shGuildMark;
    }
}
