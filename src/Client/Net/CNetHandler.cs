using R3;

namespace Tiv;

/// <summary>The connection to the game servers. It has a method for each request (<c>cs_…_req</c>) and each answer (<c>sc_…</c>), in one file for each subject.</summary>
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

        /// <summary>Connecting, until the server's first message.</summary>
        Connecting,

        /// <summary>The encryption keys have been exchanged.</summary>
        Connected,

        /// <summary>The server has accepted the connection, and the login is under way.</summary>
        Loging,
        Login,
        Fail,
    }

    public CNetData NetData { get; private set; } = null!;
    public CConnector? CurrConnector { get; private set; }
    public CConnector? m_NextConnector { get; private set; }
    [Lasts(Life.Program)] public CServerAddress.ServerAddr m_ServerAddress { get; private set; } = new();

    /// <summary>The world that was chosen at the login.</summary>
    [Lasts(Life.Program)] public uint m_nWorldIndex { get; set; }
    [Lasts(Life.Program)] public string m_strWorldName { get; set; } = "";

    /// <summary>The account and its number, as given by the server at the login. Used to log in again after a lost connection.</summary>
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

    /// <summary>True if the player is logged in, even if the connection is lost at the moment.</summary>
    public bool IsLogined => IsLoginedCheck && m_SessionAccount.Length > 0 && m_SessionPW != 0;
    public bool IsLogin => IsConnected && IsLogined;

    protected override void Init()
    {
        base.Init();
        NetData = Node.Add<CNetData>();
        Initialize_member();
        WatchStates(); // before the first frame, as a connection may fail earlier
    }

    protected override void OnStart() => WatchWork();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Close();
    }

    /// <summary>Forgets the session, but keeps the chosen world and its address.</summary>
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

    /// <summary>Connects to an address of the chosen world and remembers it.</summary>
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

    /// <summary>Closes the connection and ends the session.</summary>
    public void Clear()
    {
        m_NextConnector?.Close();
        m_NextConnector = null;
        Close();
        LoseRequests(comesBack: false); // a new login asks for everything again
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

    /// <summary>Sets a time limit for this attempt to connect. Later attempts have their own.</summary>
    internal void ConnectWait(CConnector connector, int attempt) =>
        Task.Delay(TimeSpan.FromSeconds(connector.IsNextConnector ? CONNECT__NEXT_WAIT_TIME_OUT : CONNECT_WAIT_TIME_OUT), GameTimer.Device)
            .ContinueWith(_ => Loop.Post(() =>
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

    /// <summary>Applies a change of state on the main thread, as it may concern windows. Sockets report it from other threads.</summary>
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
