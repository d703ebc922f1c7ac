using System.Net;
using System.Net.Sockets;

namespace Tiv;

/// <summary>Speaks to the local world message by message, as the client does.</summary>
internal sealed class LocalWorldPlayer : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);
    private readonly Socket _socket = new(SocketType.Stream, ProtocolType.Tcp);
    private readonly byte[] _packet = new byte[PGNG.MAX_PACKET_LENGTH];
    private readonly Rabbit _reader;
    private readonly Rabbit _writer;

    public LocalWorldPlayer(TestWorld world, string user = "player")
    {
        _socket.ReceiveTimeout = (int)Patience.TotalMilliseconds;
        _socket.Connect(IPAddress.Loopback, world.Port);
        CNetMsg keys = Read();
        (uint first, ulong second, long mine, long theirs) = (keys.GetUint(), keys.GetUlong(), keys.GetLong(), keys.GetLong());
        byte[] key = SessionKey.Unwrap(keys.GetLong(), keys.GetLong(), TestWorld.Key);
        (_writer, _reader) = (SessionKey.Cipher(key, mine), SessionKey.Cipher(key, theirs));
        Send(Protocol.CS_CONNECTION_CHECK_ACK, msg =>
        {
            msg.Add(Protocol.PROTOCOL_VERSION);
            msg.Add(first);
            msg.Add(second);
        });
        Assert.Equal(0, Expect(Protocol.SC_CONNECTION_CHECK_OK_ACK).GetInt());
        User = user;
    }

    public string User { get; }
    public uint Uid { get; private set; }
    public CNetData.CPlayerGameData Me { get; } = new();

    /// <summary>Everything that was passed over while something else was expected.</summary>
    public List<CNetMsg> Seen { get; } = [];

    public void Dispose() => _socket.Dispose();

    public LocalWorldPlayer Login()
    {
        Send(Protocol.CS_USER_SESSION_LOGIN_FIRST_REQ, msg =>
        {
            msg.Add(User, CNetData.MAX_ACCOUNT_SIZE);
            msg.Add(5);
        });
        Assert.Equal(0, Expect(Protocol.SC_USER_SESSION_LOGIN_FIRST_ACK).GetInt());
        return this;
    }

    /// <summary>Logs in, takes the first character or makes one, and goes where it stands.</summary>
    public LocalWorldPlayer Enter(byte playerClass = 2)
    {
        Login();
        Send(Protocol.CS_USER_PLAYER_LIST_REQ, static msg => msg.Add(82));
        CNetMsg list = Expect(Protocol.SC_USER_PLAYER_LIST_ACK);
        list.GetInt();
        CNetData.CPlayerLoginData? known = list.GetList<CNetData.CPlayerLoginData>().FirstOrDefault();
        if (known == null)
        {
            Send(Protocol.CS_USER_PLAYER_CREATE_REQ, msg =>
            {
                msg.Add(User, CNetData.MAX_PLAYER_NAME_SIZE);
                msg.Add((int)playerClass);
                msg.Add(playerClass * 10 + 1);
                msg.Add(1);
            });
            CNetMsg made = Expect(Protocol.SC_USER_PLAYER_CREATE_ACK);
            Assert.Equal(0, made.GetInt());
            known = made.Get<CNetData.CPlayerLoginData>();
        }
        Uid = known.m_nPlayerUID;
        Send(Protocol.CS_USER_PLAYER_SELECT_REQ, msg => msg.Add(Uid));
        Assert.Equal(0, Expect(Protocol.SC_USER_PLAYER_SELECT_ACK).GetInt());
        GoTo(known.m_nMapID, 0);
        return this;
    }

    /// <summary>What the character carried when it came.</summary>
    public List<CNetData.CItemData> Bag() => [.. Seen.Where(static msg => msg.MsgID == Protocol.SC_ITEM_INVEN_LIST_ACK).SelectMany(static msg =>
    {
        var page = new CNetMsg(msg);
        page.GetInt();
        page.GetInt();
        return page.GetList<CNetData.CItemData>();
    })];

    public void GoTo(uint map, int portal)
    {
        Send(Protocol.CS_ZONE_SELECT_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(0L);
        });
        Assert.Equal(0, Expect(Protocol.SC_ZONE_SELECT_ACK).GetInt());
        Send(Protocol.CS_ZONE_ENTER_REQ, msg => Wish(msg, map, portal));
        Assert.Equal(0, Expect(Protocol.SC_ZONE_ENTER_ACK).GetInt());
        Arrive(map);
    }

    public void Arrive(uint map)
    {
        Send(Protocol.CS_MY_PLAYER_INFO_REQ, msg => msg.Add(Uid));
        CNetMsg info = Expect(Protocol.SC_MY_PLAYER_INFO_ACK);
        Assert.Equal(0, info.GetInt());
        Me.Get(info);
        Assert.Equal((false, 0), (info.IsShort, info.Left));
        Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(1L);
        });
        Assert.Equal(0, Expect(Protocol.SC_ZONE_ENTER_COMPLETE_ACK).GetInt());
    }

    public static void Wish(CNetMsg msg, uint map, int portal)
    {
        msg.Add(map);
        msg.Add(0L);
        msg.Add(portal);
        default(CNetData.STZonePos).Add(msg);
        default(CNetData.STZonePos).Add(msg);
    }

    public void Send(int id, Action<CNetMsg>? fill = null)
    {
        var msg = new CNetMsg(id);
        fill?.Invoke(msg);
        byte[] packet = msg.GetBuffer(out ushort size);
        packet[PGNG.POSITION_MSG_ENCRYPT] = 1;
        _writer.ProcessBytes(packet.AsSpan(PGNG.POSITION_MSG_ID, size - PGNG.POSITION_MSG_ID));
        _socket.Send(packet, size, SocketFlags.None);
    }

    /// <summary>The next message of this kind that fits; what comes before it is kept.</summary>
    public CNetMsg Expect(int id, Func<CNetMsg, bool>? fits = null)
    {
        for (long start = Environment.TickCount64; Environment.TickCount64 - start < Patience.TotalMilliseconds;)
        {
            CNetMsg msg = Read();
            if (msg.MsgID == id && (fits == null || fits(new CNetMsg(msg))))
            {
                return msg;
            }
            Seen.Add(msg);
        }
        throw new TimeoutException($"No message {id} that fits.");
    }

    private CNetMsg Read()
    {
        Fill(0, PGNG.PACKET_READ_HEADER_LENGTH);
        int length = _packet[0] | _packet[1] << 8;
        Fill(PGNG.PACKET_READ_HEADER_LENGTH, length);
        if (_packet[PGNG.POSITION_MSG_ENCRYPT] != 0)
        {
            _reader.ProcessBytes(_packet.AsSpan(PGNG.POSITION_MSG_ID, length - PGNG.POSITION_MSG_ID));
        }
        return new CNetMsg(_packet, length);
    }

    private void Fill(int from, int to)
    {
        while (from < to)
        {
            int read = _socket.Receive(_packet, from, to - from, SocketFlags.None);
            from += read > 0 ? read : throw new EndOfStreamException("The world hung up.");
        }
    }

    /// <summary>Everything that enters a zone, told apart by its own type.</summary>
    public static List<CNetData.CWorldObjData> Objects(CNetMsg msg)
    {
        List<CNetData.CWorldObjData> objects = [];
        for (int left = msg.GetInt(); left > 0; left--)
        {
            msg.GetUint();
            var type = (EObjectBaseType)msg.GetByte();
            msg.Rollback(5);
            CNetData.CWorldObjData record = type switch
            {
                EObjectBaseType.OT_ACTOR_PLAYER => new CNetData.CPlayerData(),
                EObjectBaseType.OT_ACTOR_MONSTER => new CNetData.CMonsterData(),
                EObjectBaseType.OT_ACTOR_NPC_NORMAL => new CNetData.CNpcNormalData(),
                EObjectBaseType.OT_DROP_ITEM => new CNetData.CMapItemData(),
                EObjectBaseType.OT_OBJECT_INTERACTION => new CNetData.CObjectInteractionData(),
                _ => throw new InvalidDataException($"{type} has no place here"),
            };
            record.Get(msg);
            objects.Add(record);
        }
        Assert.Equal((false, 0), (msg.IsShort, msg.Left));
        return objects;
    }
}
