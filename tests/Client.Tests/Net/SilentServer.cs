/*
 * Gives a test a real connection over loopback, though its answers bypass the socket: they are
 * placed on the current connector and parsed at once. Construct it before sending requests, and
 * dispose of it so that the shared CNetHandler is cleared.
 */
using System.Net;
using System.Net.Sockets;

namespace Tiv;

/// <summary>A server that accepts all requests, and only sends the answers given by a test.</summary>
internal sealed class SilentServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    public SilentServer()
    {
        // The listener must run first, since port 0 lets the system choose and the real port is
        // known only afterwards.
        _listener.Start();
        Assert.True(Net.Connect(new CServerAddress.ServerAddr("127.0.0.1", ((IPEndPoint)_listener.LocalEndpoint).Port)));
        SpinWait.SpinUntil(static () => Net.CurrConnector!.IsConnected);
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
    }
}
