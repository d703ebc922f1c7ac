using R3;

namespace Tiv;

/// <summary>
/// The one way to and from the game servers. It owns the connection, the identity of the session and the place the
/// player is in; every request (<c>cs_…_req</c>) and every answer (<c>sc_…</c>) is an operation of it, one file a subject.
/// </summary>
internal sealed partial class CNetHandler : MonoSingleton<CNetHandler>
{
    public const float CONNECT_WAIT_TIME_OUT = 3;
    public const float CONNECT__NEXT_WAIT_TIME_OUT = 6;

    private readonly MessagePool m_queSendMsgPool = new();
    private readonly MessagePool m_queRecvMsgPool = new();
    [Lasts(Life.Program)] private readonly ReactiveProperty<ENetState> m_NetStateProperty = new();
    [Lasts(Life.Program)] private readonly ReactiveProperty<ENetState> m_NextNetStateProperty = new();

    public enum ENetState
    {
        NotConnected,

        /// <summary>On the way, until the server's first message.</summary>
        Connecting,

        /// <summary>The ciphers have their keys.</summary>
        Connected,

        /// <summary>The server accepted the connection; logging in.</summary>
        Loging,
        Login,
        Fail,
    }

    public CNetData NetData { get; private set; } = null!;
    public CConnector? CurrConnector { get; private set; }
    public CConnector? m_NextConnector { get; private set; }
    [Lasts(Life.Program)] public CServerAddress.ServerAddr m_ServerAddress { get; private set; } = new();

    /// <summary>The world chosen at login.</summary>
    [Lasts(Life.Program)] public uint m_nWorldIndex { get; set; }
    [Lasts(Life.Program)] public string m_strWorldName { get; set; } = "";

    /// <summary>Identity that the server gave at login; it logs in again after a lost connection.</summary>
    [Lasts(Life.Session)] public string m_SessionAccount { get; private set; } = "";
    [Lasts(Life.Session)] public int m_SessionPW { get; private set; }

    public ENetState NetState
    {
        get => m_NetStateProperty.Value;
        private set => m_NetStateProperty.Value = value;
    }

    public ENetState NextNetState
    {
        get => m_NextNetStateProperty.Value;
        private set => m_NextNetStateProperty.Value = value;
    }

    public bool IsConnected => CurrConnector is { IsConnectedServer: true };
    public bool IsLoginedCheck => !m_ServerAddress.IsNullOrEmpty;

    /// <summary>There is an identity, whether or not the connection stands.</summary>
    public bool IsLogined => IsLoginedCheck && m_SessionAccount.Length > 0 && m_SessionPW != 0;
    public bool IsLogin => IsConnected && IsLogined;

    protected override void Init()
    {
        base.Init();
        NetData = Node.Add<CNetData>();
        Initialize_member();
        WatchStates(); // a connection may fail before the first frame
    }

    protected override void OnStart() => WatchWork();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Close();
    }

    /// <summary>Forgets the session; the chosen world and its address stay.</summary>
    public void Initialize_member()
    {
        NetState = NextNetState = ENetState.NotConnected;
        ResetReconnection();
        _step = null;
        (m_SessionPW, m_SessionAccount) = (0, "");
        LeaveMaps();
        ProjectSetting.ClearContentDefine();
        NetData.Clear();
    }

    /// <summary>Connects to an address of the chosen world and keeps it.</summary>
    public bool Connect(CServerAddress.ServerAddr? address)
    {
        if (CurrConnector is { TryOn: true } || address is null or { IsNullOrEmpty: true })
        {
            return false;
        }
        CurrConnector = new CConnector(this, isNext: false);
        if (!CurrConnector.BeginConnect(address.m_host, address.m_port))
        {
            return false;
        }
        m_ServerAddress = address;
        return true;
    }

    public bool Connect() => Connect(m_ServerAddress);

    public void Close()
    {
        CurrConnector?.Close();
        CurrConnector = null;
        PrevMapIndex = m_CurEnterZoneInfo.m_nMapID;
        m_CurEnterZoneInfo.Reset();
    }

    /// <summary>Closes the connection and forgets the session.</summary>
    public void Clear()
    {
        m_NextConnector?.Close();
        m_NextConnector = null;
        Close();
        LoseRequests(comesBack: false); // whoever signs in again asks anew
        Initialize_member();
        m_ConnectionDisposables.Clear();
    }

    public void RestoreSendMsg(CNetMsg msg) => m_queSendMsgPool.Give(msg);

    public CNetMsg FreeRecvMsg(ReadOnlySpan<byte> packet)
    {
        CNetMsg msg = m_queRecvMsgPool.Take();
        msg.SetBody(packet);
        msg.MayEnd = false;
        return msg;
    }

    public void RestoreRecvMsg(CNetMsg msg) => m_queRecvMsgPool.Give(msg);

    /// <summary>Fails a connect that the server leaves without an answer. Later attempts have limits of their own.</summary>
    internal void ConnectWait(CConnector connector, int attempt) =>
        Task.Delay(TimeSpan.FromSeconds(connector.IsNextConnector ? CONNECT__NEXT_WAIT_TIME_OUT : CONNECT_WAIT_TIME_OUT), GameTimer.Device).ContinueWith(_ => Loop.Post(() =>
        {
            if (connector is { TryOn: true, NetState: ENetState.Connecting } && connector.Attempt == attempt)
            {
                Abandon(connector);
            }
        }), TaskScheduler.Default);

    private static void Abandon(CConnector connector)
    {
        connector.NetState = ENetState.Fail;
        connector.Close();
    }

    /// <summary>States change on socket threads too; whoever watches them touches windows.</summary>
    internal void TakeState(CConnector connector, ENetState state)
    {
        if (Loop.IsMainThread)
        {
            ApplyState(connector, state);
        }
        else
        {
            Loop.Post(() => ApplyState(connector, state));
        }
    }

    private void ApplyState(CConnector connector, ENetState state)
    {
        if (ReferenceEquals(connector, CurrConnector))
        {
            NetState = state;
        }
        else if (ReferenceEquals(connector, m_NextConnector))
        {
            NextNetState = state;
        }
    }
}
