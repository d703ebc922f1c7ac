using System.Collections.Concurrent;
using System.Diagnostics;
using Tiv.LocalWorld.Web;

namespace Tiv.LocalWorld.Game;

internal sealed record WorldOptions
{
    public required string UnwrapKey { get; init; }

    /// <summary>One file with all accounts and characters; null keeps them in memory.</summary>
    public string? SaveFile { get; init; }

    /// <summary>Taken as signed in without the web service, for tests.</summary>
    public bool AnySession { get; init; }
}

/// <summary>Rare answers that can be switched on, so that the client's ways out of them can be seen.</summary>
internal sealed class GameFaults
{
    /// <summary>Accepts connections and says nothing.</summary>
    public volatile bool Silent;

    /// <summary>Result of the connection check.</summary>
    public volatile int CheckResult;

    /// <summary>Hangs up right after the keys.</summary>
    public volatile bool HangUp;

    /// <summary>Result of the login.</summary>
    public volatile int LoginResult;

    /// <summary>Places before us in the queue, one less a second.</summary>
    public volatile int Queue;
}

/// <summary>The game's side of the local world: one thread, a tick of 100 ms, and the rules of its subjects.</summary>
internal sealed class World : IDisposable
{
    /// <summary>How the server names itself in the connection check.</summary>
    public const uint ServerUID = 7;
    private static readonly TimeSpan TickTime = TimeSpan.FromMilliseconds(100);

    private readonly BlockingCollection<Action> _work = [];
    private readonly RequestTable _requests;
    private readonly HashSet<int> _unknown = [];
    private readonly Thread _thread;

    public World(WorldOptions options, SignIns signIns, Action<string>? log = null)
    {
        (Options, SignIns, Log) = (options, signIns, log ?? (static _ => { }));
        Accounts = AccountFile.Read(options.SaveFile, Log);
        _requests = new RequestTable(this);
        _thread = new Thread(Run) { IsBackground = true, Name = "Local world" };
        _thread.Start();
    }

    public WorldOptions Options { get; }
    public SignIns SignIns { get; }
    public GameFaults Faults { get; } = new();
    public AccountFile Accounts { get; }
    public List<Session> Sessions { get; } = [];
    public Action<string> Log { get; }

    /// <summary>The rules of one subject, for others that build on them.</summary>
    public T Get<T>() where T : Requests => _requests.Subjects.OfType<T>().First();

    /// <summary>Runs on the world's thread, in order.</summary>
    public void Post(Action work)
    {
        if (!_work.IsAddingCompleted)
        {
            try
            {
                _work.Add(work);
            }
            catch (InvalidOperationException)
            {
                // it stopped in this moment
            }
        }
    }

    public void Enter(Session session)
    {
        Sessions.Add(session);
        session.Greet();
        if (Faults.HangUp)
        {
            session.Close();
        }
    }

    public void Leave(Session session)
    {
        Sessions.Remove(session);
        foreach (Requests subject in _requests.Subjects)
        {
            subject.Leave(session);
        }
    }

    public void Answer(Session session, CNetMsg msg)
    {
        if (!_requests.Run(session, msg) && _unknown.Add(msg.MsgID))
        {
            Log($"Nobody answers request {msg.MsgID}.");
        }
    }

    public void Dispose()
    {
        _work.CompleteAdding();
        if (_thread != Thread.CurrentThread)
        {
            _thread.Join(TimeSpan.FromSeconds(5));
        }
        foreach (Session session in Sessions)
        {
            session.Close();
        }
    }

    private void Run()
    {
        long last = Stopwatch.GetTimestamp();
        while (!_work.IsCompleted)
        {
            TimeSpan left = TickTime - Stopwatch.GetElapsedTime(last);
            if (left > TimeSpan.Zero)
            {
                if (_work.TryTake(out Action? work, left))
                {
                    Guard(work);
                }
                continue;
            }
            double passed = Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            foreach (Requests subject in _requests.Subjects)
            {
                Guard(() => subject.Tick(passed));
            }
        }
    }

    private void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            Log($"Local world: {error}");
        }
    }
}
