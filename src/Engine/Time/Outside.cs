using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>
/// Keeps track of work that other threads do for the loop: files, services, packets. A game played step by step waits
/// for it between two frames, so that it takes the same number of frames on every machine.
/// </summary>
public static class Outside
{
    /// <summary>How long to wait at most. Longer waits mean a fault: it is logged, and the game goes on.</summary>
    private static readonly TimeSpan s_hung = TimeSpan.FromMinutes(3);

    private static readonly Lock s_lock = new();
    private static readonly Dictionary<(int Client, int Server), Line> s_lines = [];
    private static readonly HashSet<int> s_served = [];
    private static int s_work;

    public static void BeginWork() => Interlocked.Increment(ref s_work);
    public static void EndWork() => Interlocked.Decrement(ref s_work);

    /// <summary>Tells that a server of this program listens on a port.</summary>
    public static void Serve(int port)
    {
        lock (s_lock)
        {
            s_served.Add(port);
        }
    }

    /// <summary>
    /// Registers one end of a connection, which then has to report what it sends, receives and closes. Null if the
    /// server isn't part of this program.
    /// </summary>
    public static LineEnd? Open(int clientPort, int serverPort, bool isClient)
    {
        lock (s_lock)
        {
            if (!s_served.Contains(serverPort))
            {
                return null;
            }
            // the known ends belong to an earlier connection
            if (!s_lines.TryGetValue((clientPort, serverPort), out Line? line) || (isClient ? line.Client : line.Server) != null)
            {
                s_lines[(clientPort, serverPort)] = line = new Line((clientPort, serverPort));
            }
            var end = new LineEnd(line);
            if (isClient)
            {
                line.Client = end;
                line.Packets++; // the request to connect, which the server reports like a received packet
            }
            else
            {
                line.Server = end;
            }
            return end;
        }
    }

    /// <summary>Stops waiting for everything that is on its way now.</summary>
    public static void Forget()
    {
        lock (s_lock)
        {
            s_lines.Clear();
        }
    }

    /// <summary>Waits until no work and no packet is on its way any more.</summary>
    /// <param name="meanwhile">Called again and again while waiting, to do work that others may be waiting for.</param>
    public static void Await(Action meanwhile)
    {
        long start = Stopwatch.GetTimestamp();
        var pause = new SpinWait();
        while (Volatile.Read(ref s_work) > 0 || IsAnythingOnALine())
        {
            meanwhile();
            TimeSpan waited = Stopwatch.GetElapsedTime(start);
            if (waited > s_hung)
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

        /// <summary>Reports that this end is closed and receives nothing more.</summary>
        /// <param name="heard">Whether the other end was closed first. If not, it still has to notice that this one is closed.</param>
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

        /// <summary>
        /// Whether packets are on their way, or one end hasn't noticed yet that the other is closed. Without a client
        /// there is nothing to wait for.
        /// </summary>
        public bool HasNews => Client != null && (Client.IsClosed || Server is { IsClosed: true } || Packets > 0);

        public override string ToString() => $"{ports.Client} to {ports.Server} with {Packets} packets";
    }
}
