using System.Net;
using System.Net.Sockets;

namespace Tiv;

/// <summary>Takes every request and answers only what a test says.</summary>
internal sealed class SilentServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    public SilentServer()
    {
        GameTimer.Device = new LoopClock();
        _listener.Start();
        Assert.True(Net.Connect(new CServerAddress.ServerAddr("127.0.0.1", ((IPEndPoint)_listener.LocalEndpoint).Port)));
        Assert.True(SpinWait.SpinUntil(() => Net.CurrConnector!.IsConnected, TimeSpan.FromSeconds(20)));
        Net.CurrConnector!.ServerUID = 1;
        Net.CurrConnector.NetState = CNetHandler.ENetState.Login;
    }

    private static CNetHandler Net => CNetHandler.s_Instance;

    public static void Answer(int id, params ReadOnlySpan<int> values)
    {
        var msg = new CNetMsg(id);
        foreach (int value in values)
        {
            msg.Add(value);
        }
        Answer(msg);
    }

    public static void Answer(CNetMsg msg)
    {
        Net.CurrConnector!.SetMessage(Net.FreeRecvMsg(msg.GetBuffer(out ushort size).AsSpan(0, size)));
        Assert.True(Net.Parsing());
    }

    public void Dispose()
    {
        Net.Clear();
        _listener.Dispose();
        GameTimer.Device = TimeProvider.System;
    }
}

/// <summary>Nobody has to wait in earnest.</summary>
internal sealed class LoopClock : TimeProvider
{
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => TimeSpan.FromSeconds(Clock.RealNow).Ticks;
}
