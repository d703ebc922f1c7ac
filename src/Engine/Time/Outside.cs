using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>
/// What other threads do for the loop: files, services, packets. A stepped game waits for them between two frames, so that
/// they take the same number of frames on every machine.
/// </summary>
public static class Outside
{
    /// <summary>Only a fault takes so long: it is told, and the game goes on.</summary>
    private static readonly TimeSpan Hung = TimeSpan.FromMinutes(3);

    private static readonly Lock s_lock = new();
    private static readonly Dictionary<(int Client, int Server), Line> s_lines = [];
    private static readonly HashSet<int> s_served = [];
    private static int s_work;

    public static void BeginWork() => Interlocked.Increment(ref s_work);
    public static void EndWork() => Interlocked.Decrement(ref s_work);

    /// <summary>A server of this program listens there.</summary>
    public static void Serve(int port)
    {
        lock (s_lock)
        {
            s_served.Add(port);
        }
    }

    /// <summary>Each end of a line tells what it sends, hears and closes. Null where the server isn't in this program.</summary>
    public static LineEnd? Open(int clientPort, int serverPort, bool isClient)
    {
        lock (s_lock)
        {
            if (!s_served.Contains(serverPort))
            {
                return null;
            }
            if (!s_lines.TryGetValue((clientPort, serverPort), out Line? line) || (isClient ? line.Client : line.Server) != null) // of an earlier line
            {
                s_lines[(clientPort, serverPort)] = line = new Line((clientPort, serverPort));
            }
            var end = new LineEnd(line);
            if (isClient)
            {
                line.Client = end;
                line.Packets++; // the wish to be let in, which the server receives like a packet
            }
            else
            {
                line.Server = end;
            }
            return end;
        }
    }

    /// <summary>Nobody waits any more for what is on its way now.</summary>
    public static void Forget()
    {
        lock (s_lock)
        {
            s_lines.Clear();
        }
    }

    /// <summary>Returns when nothing is on its way any more.</summary>
    /// <param name="meanwhile">What others may be waiting for.</param>
    public static void Await(Action meanwhile)
    {
        long start = Stopwatch.GetTimestamp();
        var pause = new SpinWait();
        while (Volatile.Read(ref s_work) > 0 || IsAnythingOnALine())
        {
            meanwhile();
            TimeSpan waited = Stopwatch.GetElapsedTime(start);
            if (waited > Hung)
            {
                EngineLog.Error($"Waited in vain for {s_work} pieces of work and the lines {string.Join(", ", s_lines.Values)}.");
                Forget();
                return;
            }
            pause.SpinOnce(sleep1Threshold: waited.TotalMilliseconds > 1 ? 0 : -1);
        }
    }

    private static bool IsAnythingOnALine()
    {
        lock (s_lock)
        {
            foreach (Line line in s_lines.Values)
            {
                if (line.HasNews)
                {
                    return true;
                }
            }
            return false;
        }
    }

    public sealed class LineEnd
    {
        private readonly Line _line;

        internal LineEnd(Line line) => _line = line;

        internal bool IsClosed { get; private set; }

        public void Post() => Count(1);
        public void Receive() => Count(-1);

        /// <summary>From now on nothing arrives here.</summary>
        /// <param name="heard">The other end was closed first; else it has yet to hear of this.</param>
        public void Close(bool heard)
        {
            lock (s_lock)
            {
                IsClosed = true;
                if (heard || _line is { Client.IsClosed: true, Server.IsClosed: true })
                {
                    s_lines.Remove(_line.Ports);
                }
            }
        }

        private void Count(int packets)
        {
            lock (s_lock)
            {
                _line.Packets += packets;
            }
        }
    }

    internal sealed class Line((int Client, int Server) ports)
    {
        public (int Client, int Server) Ports => ports;
        public LineEnd? Client { get; set; }
        public LineEnd? Server { get; set; }
        public int Packets { get; set; }

        /// <summary>Packets are on their way, or one end doesn't know yet that the other is closed. A client that never came expects nothing.</summary>
        public bool HasNews => Client != null && (Client.IsClosed || Server is { IsClosed: true } || Packets > 0);

        public override string ToString() => $"{ports.Client} to {ports.Server} with {Packets} packets";
    }
}
