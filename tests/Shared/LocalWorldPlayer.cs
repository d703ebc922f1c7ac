/*
 * Plays the client's side of a session on the test's own thread, without a socket. Send encrypts a
 * packet and hands it to the session, Expect steps the world until the wanted answer comes, and
 * Listen cuts the bytes that the session wrote into messages. The constructor completes the
 * handshake, after which Enter logs in, selects a character and goes to its map through GoTo and
 * Arrive. Both ciphers run on from packet to packet, so each packet must pass through them once
 * and in order.
 */
using Tiv.LocalWorld.Game;

namespace Tiv;

/// <summary>A player for tests who sends single messages to the local world and reads its answers.</summary>
internal sealed class LocalWorldPlayer : IDisposable
{
    /// <summary>In seconds of the world's time.</summary>
    private const double Patience = 1800;

    private readonly World _world;
    private readonly Session _session;

    /// <summary>Messages that haven't been read yet.</summary>
    private readonly MemoryStream _line = new();
    /// <summary>
    /// Messages that Listen has cut out and decrypted, but Expect hasn't looked at yet. They
    /// outlast a call of Expect.
    /// </summary>
    private readonly Queue<CNetMsg> _told = [];
    private readonly Rabbit _reader;
    private readonly Rabbit _writer;

    public LocalWorldPlayer(TestWorld world, string user = "player")
    {
        _world = world.World;
        _session = new Session(_line, _world);
        _world.Post(() => _world.Enter(_session));
        // There is no _reader yet, so this first message has to arrive with its encrypt byte at 0.
        CNetMsg keys = Expect(Protocol.SC_CONNECTION_CHECK_REQ);
        uint first = keys.GetUint();
        ulong second = keys.GetUlong();
        long mine = keys.GetLong();
        long theirs = keys.GetLong();
        // The fields must be read in the order of the message, and C# evaluates the two arguments
        // from left to right. Each direction has a cipher of its own with the same key but another
        // start value. Both must exist before the next line, because Send encrypts everything.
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
    public bool IsCutOff => _session.Closed;
    /// <summary>
    /// 0 until Enter has found or created a character, so Hero can't find one before that.
    /// </summary>
    public uint Uid { get; private set; }

    /// <summary>The character on the server, after all requests were carried out.</summary>
    public Hero Hero
    {
        get
        {
            _world.Pass(0);
            return _world.Get<Field>().Heroes.Single(hero => hero.Id == Uid);
        }
    }

    /// <summary>
    /// One object for the whole session, which Arrive fills again on each map.
    /// </summary>
    public CNetData.CPlayerGameData Me { get; } = new();

    /// <summary>Messages that were skipped while another one was expected.</summary>
    public List<CNetMsg> Seen { get; } = [];

    public void Dispose()
    {
        // The session only ends here; passing no time afterwards lets the world deal with it
        // before the test goes on.
        _session.End();
        _world.Pass(0);
    }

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

    /// <summary>Logs in with the first character, or creates one, and enters its map.</summary>
    public LocalWorldPlayer Enter(byte playerClass = 2)
    {
        Login();
        Send(Protocol.CS_USER_PLAYER_LIST_REQ, static msg => msg.Add(82));
        CNetMsg list = Expect(Protocol.SC_USER_PLAYER_LIST_ACK);
        list.GetInt();
        // Null for an account without characters. One is then created under the user's name, and
        // its record comes with the answer, so the list needn't be asked for again.
        CNetData.CPlayerLoginData? known = list.GetList<CNetData.CPlayerLoginData>().FirstOrDefault();
        if (known == null)
        {
            Send(Protocol.CS_USER_PLAYER_CREATE_REQ, msg =>
            {
                msg.Add(User, CNetData.MAX_PLAYER_NAME_SIZE);
                msg.Add((int)playerClass);
                // With the default class 2 this sends 21.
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

    /// <summary>Items in the bag when the character entered the world.</summary>
    public List<CNetData.CItemData> Bag() =>
        [.. Seen.Where(static msg => msg.MsgID == Protocol.SC_ITEM_INVEN_LIST_ACK).SelectMany(static msg =>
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
        CNetMsg way = Expect(Protocol.SC_ZONE_SELECT_ACK);
        Assert.Equal(0, way.GetInt());
        // The answer names the map to enter, which replaces the one asked for in all later steps.
        map = way.GetUint();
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
        // The record must use up the message exactly. A field too many or too few on either side
        // shows here, not as odd values later.
        Assert.Equal((false, 0), (info.IsShort, info.Left));
        Send(Protocol.CS_ZONE_ENTER_COMPLETE_REQ, msg =>
        {
            msg.Add(map);
            msg.Add(1L);
        });
        Assert.Equal(0, Expect(Protocol.SC_ZONE_ENTER_COMPLETE_ACK).GetInt());
        // Nothing waits for an answer here. If one comes, a later Expect finds it or puts it into
        // Seen.
        Send(Protocol.CS_ZONE_PLAYER_WANTED_GRADE_CHANGE_REQ);
    }

    /// <summary>
    /// Writes the body of a request to enter a map; both positions are left at zero.
    /// </summary>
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
        // The flag and the length stay readable, since encryption starts at the message id. Listen
        // relies on the same layout when it reads both before decrypting.
        packet[PGNG.POSITION_MSG_ENCRYPT] = 1;
        _writer.ProcessBytes(packet.AsSpan(PGNG.POSITION_MSG_ID, size - PGNG.POSITION_MSG_ID));
        _session.Take(packet, size);
        // Lets the world take the request without moving its clock. Answers stay in _line until
        // Expect listens.
        _world.Pass(0);
    }

    /// <summary>Waits for a message of this kind that fits. The world's time passes meanwhile, and other messages are kept in <see cref="Seen"/>.</summary>
    public CNetMsg Expect(int id, Func<CNetMsg, bool>? fits = null)
    {
        // Every call passes at least one step, even if the message is already waiting in _told.
        // Messages behind the match stay queued: if A, B and C arrive and B is expected, A goes to
        // Seen and C is left for the next call. Seen isn't searched again, so messages must be
        // expected in the order in which they come.
        for (double left = Patience; left > 0; left -= World.Step)
        {
            _world.Pass(World.Step);
            Listen();
            while (_told.TryDequeue(out CNetMsg? msg))
            {
                // The condition gets a message object of its own to read, so that the caller can
                // read the returned one from its start.
                if (msg.MsgID == id && (fits == null || fits(new CNetMsg(msg))))
                {
                    return msg;
                }
                Seen.Add(msg);
            }
        }
        throw new TimeoutException($"No {Protocol.Name(id)} that fits.");
    }

    private void Listen()
    {
        Assert.False(_session.Closed, "The world hung up.");
        byte[] said = _line.ToArray();
        for (int at = 0, length; at < said.Length; at += length)
        {
            // The length has its low byte first and counts the whole packet with these two bytes:
            // 44 and 1 give 44 + 256 = 300.
            length = said[at] | said[at + 1] << 8;
            byte[] packet = said[at..(at + length)];
            if (packet[PGNG.POSITION_MSG_ENCRYPT] != 0)
            {
                _reader.ProcessBytes(packet.AsSpan(PGNG.POSITION_MSG_ID));
            }
            _told.Enqueue(new CNetMsg(packet, length));
        }
        // Also sets the write position back to the start. Nothing is lost, because the world only
        // writes while it is stepped, and the loop has used up all bytes.
        _line.SetLength(0);
    }

    /// <summary>Reads a message with characters, creatures and objects, each as its own type.</summary>
    public static List<CNetData.CWorldObjData> Objects(CNetMsg msg)
    {
        List<CNetData.CWorldObjData> objects = [];
        for (int left = msg.GetInt(); left > 0; left--)
        {
            msg.GetUint();
            var type = (EObjectBaseType)msg.GetByte();
            // Goes back over the uint and the byte (4 + 1) that were read to learn the type,
            // because the record reads them again itself.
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
