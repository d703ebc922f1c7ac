using System.Net;
using System.Net.Sockets;

namespace Tiv.LocalWorld.Game;

/// <summary>Accepts connections from this computer only. All rules run on the world's own thread.</summary>
internal sealed class GameServer : IDisposable
{
    private const int Patience = 2000;
    private readonly TcpListener _listener;
    private readonly World _world;

    public GameServer(World world, int port) : this(world, Open(port))
    {
    }

    /// <param name="listener">Already open; early clients wait there.</param>
    public GameServer(World world, TcpListener listener)
    {
        (_world, _listener) = (world, listener);
        Port = world.Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        Outside.Serve(Port);
        _ = Task.Run(AcceptAsync);
    }

    public int Port { get; }

    public static TcpListener Open(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        return listener;
    }

    public void Dispose() => _listener.Stop();

    private async Task AcceptAsync()
    {
        while (true)
        {
            Socket socket;
            try
            {
                socket = await _listener.AcceptSocketAsync();
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException or InvalidOperationException)
            {
                return;
            }
            Outside.LineEnd? end = Outside.Open(((IPEndPoint)socket.RemoteEndPoint!).Port, Port, isClient: false);
            if (_world.Faults.Silent)
            {
                end?.Receive();
                _ = Task.Run(() => IgnoreAsync(socket, end));
                continue;
            }
            socket.SendTimeout = Patience; // otherwise a client that reads nothing would hold up the others
            socket.NoDelay = true; // otherwise a second small packet waits up to 40 ms until the first one is confirmed
            var session = new Session(new NetworkStream(socket, ownsSocket: true), _world, end);
            _world.Post(() =>
            {
                _world.Enter(session);
                _ = Task.Run(session.RunAsync); // started last, because the session needs its keys first
            });
            end?.Receive();
        }
    }

    /// <summary>Keeps a connection open without answering, until the client gives up.</summary>
    private static async Task IgnoreAsync(Socket socket, Outside.LineEnd? end)
    {
        using (socket)
        {
            try
            {
                await socket.ReceiveAsync(new byte[1]);
            }
            catch (SocketException)
            {
                // the client has closed the connection
            }
        }
        end?.Close(heard: true);
    }
}
