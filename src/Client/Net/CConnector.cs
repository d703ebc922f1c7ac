using System.Net;
using System.Net.Sockets;

namespace Tiv;

/// <summary>One TCP connection to a game server. Connecting and receiving happen on other threads, sending on the main thread.</summary>
[Lasts(Life.Program)]
internal sealed class CConnector(CNetHandler handler, bool isNext)
{
    /// <summary>Code for a refused connection. The operating systems use different numbers; callers get this one.</summary>
    public const int FAIL_REFUSED = 10061;

    /// <summary>If more packets than this wait to be read, the connection is closed.</summary>
    private const int MostWaiting = 20_000;

    private readonly Queue<CNetMsg> m_queMessages = new();
    private readonly Lock m_msg_lock = new();
    private readonly Lock m_socket_lock = new();
    private readonly PacketHeader m_phSend = new();
    private Rabbit? m_encryptor;
    private Rabbit? m_decryptor;
    private Socket? m_Socket;
    private Outside.LineEnd? _end;
    private CNetHandler.ENetState m_eNetState;
    private volatile uint m_nServerUID;
    private int _failedAttempt;
    private long _heard;

    /// <summary>True for the second connection during a change of servers, until it becomes the current one.</summary>
    public bool IsNextConnector { get; set; } = isNext;

    /// <summary>The number of the present attempt to connect, so that an old time limit can't end a newer one.</summary>
    public int Attempt { get; private set; }

    /// <summary>Raised with the number of each sent message.</summary>
    public static Signal<int> Sent { get; } = new();
    public CServerAddress.ServerAddr? IPInfo { get; private set; }

    /// <summary>0 until the server has accepted the connection.</summary>
    public uint ServerUID
    {
        get => m_nServerUID;
        set => m_nServerUID = value;
    }

    /// <summary>The state of the connection. Packets received before it broke are still read, but can't set a closed connection to connected again.</summary>
    public CNetHandler.ENetState NetState
    {
        get => m_eNetState;
        set
        {
            if (!TryOn && value is CNetHandler.ENetState.Connected or CNetHandler.ENetState.Loging or CNetHandler.ENetState.Login)
            {
                return;
            }
            m_eNetState = value;
            handler.TakeState(this, value);
        }
    }

    public bool IsConnected => m_Socket is { Connected: true };
    public bool IsConnectedServer => IsConnected && m_nServerUID != 0;

    /// <summary>True if connected or connecting.</summary>
    public bool TryOn => m_Socket != null;

    public int GetMessageCount => m_queMessages.Count;

    /// <summary>Time since something was last received.</summary>
    public TimeSpan Quiet => GameTimer.Device.GetElapsedTime(Interlocked.Read(ref _heard));

    public bool BeginConnect(string host, int port)
    {
        lock (m_socket_lock)
        {
            if (m_Socket != null || host.Length == 0 || port is <= 0 or > ushort.MaxValue)
            {
                return false;
            }
            IPInfo = new CServerAddress.ServerAddr(host, port);
            m_Socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true, Blocking = false };
            m_nServerUID = 0;
            Hear();
            Attempt++;
        }
        NetState = CNetHandler.ENetState.Connecting;
        Socket socket = m_Socket;
        Outside.BeginWork();
        _ = Task.Run(() => RunAsync(socket, host, port));
        handler.ConnectWait(this, Attempt);
        return true;
    }

    /// <summary>Connects to the same server again.</summary>
    public bool ReconnectDirect()
    {
        Close();
        return IPInfo is { } address && BeginConnect(address.m_host, address.m_port);
    }

    public void Close()
    {
        ShutDown();
        lock (m_msg_lock)
        {
            while (m_queMessages.TryDequeue(out CNetMsg? dropped))
            {
                handler.RestoreRecvMsg(dropped);
            }
        }
    }

    public void SetStreamCipherInfo(long clientSendIV, long serverSendIV, long keyLow, long keyHigh)
    {
        byte[] key = SessionKey.Unwrap(keyLow, keyHigh, ProjectSetting.SettingData.UnwrapKey);
        lock (m_socket_lock)
        {
            m_encryptor = SessionKey.Cipher(key, clientSendIV);
            m_decryptor = SessionKey.Cipher(key, serverSendIV);
        }
    }

    /// <summary>Encrypts and sends a message. If that would make the game wait, the connection counts as broken. Too long messages aren't sent.</summary>
    public void Send(CNetMsg msg)
    {
        if (msg.IsOverfull)
        {
            Logger.Error($"{Protocol.Name(msg.MsgID)} doesn't fit its packet and was not sent.");
            return;
        }
        Sent.Raise(msg.MsgID); // before the message is encrypted
        byte[] packet = msg.GetBuffer(out ushort size);
        Send(packet.AsSpan(0, size));
    }

    /// <summary>Sends a request without fields.</summary>
    public void Send(int id)
    {
        Sent.Raise(id);
        m_phSend.SetHeader(id, PGNG.PACKET_HEADER_LENGTH, encrypt: true);
        Send(m_phSend.GetPacket.AsSpan());
    }

    public CNetMsg? GetMessage()
    {
        lock (m_msg_lock)
        {
            return m_queMessages.TryDequeue(out CNetMsg? msg) ? msg : null;
        }
    }

    public void SetMessage(CNetMsg msg)
    {
        lock (m_msg_lock)
        {
            m_queMessages.Enqueue(msg);
        }
    }

    /// <summary>Ends the connection and queues a message with the reason for the player.</summary>
    public void NoticeFail(string text, int failId)
    {
        Fail();
        handler.QueueNotice(text, failId);
    }

    private void Send(Span<byte> packet)
    {
        string? error = null;
        lock (m_socket_lock)
        {
            if (!IsConnected)
            {
                error = "The connection is closed.";
            }
            else
            {
                packet[PGNG.POSITION_MSG_ENCRYPT] = 1; // always set, even before there are keys
                m_encryptor?.ProcessBytes(packet[PGNG.POSITION_MSG_ID..]);
                _end?.Post();
                try
                {
                    if (m_Socket!.Send(packet) < packet.Length)
                    {
                        error = "Nobody takes what is sent.";
                    }
                }
                catch (Exception failure) when (failure is SocketException or ObjectDisposedException)
                {
                    error = failure.Message;
                }
            }
        }
        if (error != null)
        {
            NoticeFail(error, 0);
            ShutDown();
        }
    }

    private async Task RunAsync(Socket socket, string host, int port)
    {
        try
        {
            try
            {
                await ConnectAsync(socket, host, port);
            }
            finally
            {
                Outside.EndWork();
            }
            await ReceiveAsync(socket);
            End(socket, null, 0);
        }
        catch (SocketException error)
        {
            End(socket, error.Message, error.SocketErrorCode == SocketError.ConnectionRefused ? FAIL_REFUSED : (int)error.SocketErrorCode);
        }
        catch (ObjectDisposedException)
        {
            // closed by the main thread
        }
    }

    private async Task ConnectAsync(Socket socket, string host, int port)
    {
        if (IPAddress.TryParse(host, out IPAddress? address))
        {
            await socket.ConnectAsync(address, port);
        }
        else
        {
            await socket.ConnectAsync(host, port);
        }
        lock (m_socket_lock)
        {
            if (ReferenceEquals(socket, m_Socket))
            {
                _end = Outside.Open(((IPEndPoint)socket.LocalEndPoint!).Port, port, isClient: true);
            }
        }
    }

    /// <summary>Receives packets until the server closes the connection or sends an invalid length.</summary>
    private async Task ReceiveAsync(Socket socket)
    {
        byte[] buffer = new byte[PGNG.MAX_PACKET_LENGTH];
        while (await FillAsync(socket, buffer.AsMemory(0, PGNG.PACKET_READ_HEADER_LENGTH)))
        {
            int length = buffer[0] | buffer[1] << 8;
            if (length is < PGNG.PACKET_HEADER_LENGTH or > PGNG.MAX_PACKET_LENGTH)
            {
                Logger.Warning($"The server announced a packet of {length} bytes; the connection was closed.");
                return;
            }
            if (!await FillAsync(socket, buffer.AsMemory(PGNG.PACKET_READ_HEADER_LENGTH, length - PGNG.PACKET_READ_HEADER_LENGTH)))
            {
                return;
            }
            if (!Take(buffer.AsSpan(0, length)))
            {
                return;
            }
        }
    }

    /// <summary>Fills the buffer. False if the connection was closed before.</summary>
    public static async ValueTask<bool> FillAsync(Socket socket, Memory<byte> wanted)
    {
        while (wanted.Length > 0)
        {
            int read = await socket.ReceiveAsync(wanted);
            if (read == 0)
            {
                return false;
            }
            wanted = wanted[read..];
        }
        return true;
    }

    private void Hear() => Interlocked.Exchange(ref _heard, GameTimer.Device.GetTimestamp());

    private bool Take(Span<byte> packet)
    {
        Hear();
        if (packet[PGNG.POSITION_MSG_ENCRYPT] != 0)
        {
            lock (m_socket_lock)
            {
                m_decryptor?.ProcessBytes(packet[PGNG.POSITION_MSG_ID..]);
            }
        }
        CNetMsg msg = handler.FreeRecvMsg(packet);
        if (msg.MsgID == Protocol.SC_SVR_ALIVE_ACK)
        {
            handler.RestoreRecvMsg(msg);
        }
        else
        {
            SetMessage(msg);
        }
        _end?.Receive();
        if (GetMessageCount <= MostWaiting)
        {
            return true;
        }
        Logger.Warning("The server sends faster than the game can read; the connection was closed.");
        return false;
    }

    /// <summary>Ends the receiving. Reports nothing if the main thread has closed the connection itself.</summary>
    private void End(Socket socket, string? error, int failId)
    {
        lock (m_socket_lock)
        {
            if (!ReferenceEquals(socket, m_Socket))
            {
                return;
            }
        }
        if (error != null)
        {
            NoticeFail(error, failId);
        }
        else
        {
            Fail();
        }
        ShutDown(heard: true);
    }

    /// <summary>Reports a failure once, even if sending and receiving both notice it.</summary>
    private void Fail()
    {
        if (m_eNetState != CNetHandler.ENetState.NotConnected && Interlocked.Exchange(ref _failedAttempt, Attempt) != Attempt)
        {
            NetState = CNetHandler.ENetState.Fail;
        }
    }

    /// <param name="heard">True if the other side has closed the connection.</param>
    private void ShutDown(bool heard = false)
    {
        Socket? socket;
        Outside.LineEnd? end;
        lock (m_socket_lock)
        {
            (socket, end) = (m_Socket, _end);
            m_Socket = null;
            _end = null;
            m_encryptor = null;
            m_decryptor = null;
            m_nServerUID = 0;
        }
        if (socket is { Connected: true })
        {
            try
            {
                socket.Shutdown(SocketShutdown.Both);
            }
            catch (SocketException)
            {
                // the other side was faster
            }
        }
        socket?.Dispose();
        NetState = CNetHandler.ENetState.NotConnected;
        end?.Close(heard);
    }
}
