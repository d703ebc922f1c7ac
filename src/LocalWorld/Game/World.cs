using System.Collections.Concurrent;
using System.Diagnostics;
using Tiv.Content;
using Tiv.LocalWorld.Web;

namespace Tiv.LocalWorld.Game;

internal sealed record WorldOptions
{
    public required string UnwrapKey { get; init; }

    /// <summary>The file with all accounts and characters; null if they are only kept in memory.</summary>
    public string? SaveFile { get; init; }

    /// <summary>Accepts logins without a sign-in at the web service, for tests.</summary>
    public bool AnySession { get; init; }

    /// <summary>Maps, creatures and rules. Without them, players only reach the choice of characters.</summary>
    public Func<GameData>? Data { get; init; }

    /// <summary>Name of a ready-made character that everybody plays. Nothing is saved then.</summary>
    public string? Character { get; init; }

    /// <summary>Fills the maps with far more players and creatures than usual.</summary>
    public bool Crowd { get; init; }

    /// <summary>The world has no thread and no clock. Its time only passes with <see cref="World.Pass"/>.</summary>
    public bool Stepped { get; init; }

    public DateTimeOffset Begins { get; init; } = DateTimeOffset.UtcNow;

    /// <summary>Seed of all random numbers.</summary>
    public int Seed { get; init; } = Luck.Any.Next();
}

/// <summary>The game server of the local world: one thread, with a step every 100 ms, and the rules of all subjects.</summary>
internal sealed class World : IDisposable
{
    /// <summary>Number that the server sends in the connection check.</summary>
    public const uint ServerUID = 7;
    public const double Step = 0.1;
    private const int MostSteps = 20;
    private const int LongestRefusal = 256;
    private const int Pause = 20;

    private readonly BlockingCollection<Action> _work = [];
    private readonly RequestTable _requests;
    private readonly HashSet<int> _unknown = [];
    private readonly Lazy<GameData?> _data;
    private readonly Thread? _thread;
    private double _time;
    private double _owed;

    public World(WorldOptions options, SignIns signIns, Action<string>? log = null)
    {
        Options = options;
        SignIns = signIns;
        Log = log ?? (static _ => { });
        Luck = new Random(options.Seed);
        _time = options.Begins.ToUnixTimeSeconds();
        Accounts = AccountFile.Read(options.Character == null ? options.SaveFile : null);
        Character[] saved = [.. Accounts.Accounts.SelectMany(static account => account.Characters)];
        _data = new Lazy<GameData?>(() => ReadData(saved));
        _requests = new RequestTable(this);
        if (!options.Stepped)
        {
            _thread = new Thread(Run) { IsBackground = true, Name = "Local world" };
            _thread.Start();
        }
    }

    public WorldOptions Options { get; }
    public SignIns SignIns { get; }

    /// <summary>Null if the world has no maps, and players only reach the choice of characters.</summary>
    public GameData? Data => _data.Value;
    public GameFaults Faults { get; } = new();
    public Random Luck { get; }
    public AccountFile Accounts { get; }
    public GuildBook Guilds => field ??= new GuildBook(this);
    public List<Session> Sessions { get; } = [];

    /// <summary>Number of steps since the world began.</summary>
    public long Age { get; private set; }
    public Action<string> Log { get; }
    public List<Requests> Subjects => _requests.Subjects;

    /// <summary>Raised with the number of each request that arrives.</summary>
    public event Action<int>? Asked;

    /// <summary>Port of the game server.</summary>
    public int Port { get; set; }

    /// <summary>Gives a new account the ready-made character that was asked for at the start, and a second one.</summary>
    public void Begin(Account account)
    {
        if (Data == null || Options.Character == null)
        {
            return;
        }
        var maker = new CharacterMaker(Data, Accounts);
        account.Characters.AddRange([maker.Make(Options.Character, 0), maker.Make("second", 1)]);
        Dictionary<string, string> written = Data.Characters[Options.Character];
        account.Diamonds = (int)WorldText.Number(written.GetValueOrDefault("Diamonds", "1000"));
        account.Deposit = WorldText.Number(written.GetValueOrDefault("Bank", ""));
        if (Accounts.Accounts.Count > 0 || account.Characters[0].Uid == account.Characters[1].Uid)
        {
            // another account already uses the numbers from the descriptions, or both characters have the same description
            account.Characters.ForEach(character => character.Uid = Accounts.NextUid());
        }
    }

    /// <summary>Asks all subjects whether a character may enter a map. The first refusal counts.</summary>
    public Protocol.ErrorCode MayEnter(Character character, Hero? hero, CGameTable.SMapData map) =>
        Subjects.Select(subject => subject.MayEnter(character, hero, map))
            .FirstOrDefault(static result => result != Protocol.ErrorCode.ERR_SUCCESS);

    /// <summary>The rules of one subject, for others that need them.</summary>
    public T Get<T>() where T : Requests => _requests.Subjects.OfType<T>().First();

    /// <summary>Runs work on the world's thread, in the order of the calls.</summary>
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
                // the world was stopped at this moment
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
        Subjects.ForEach(subject => subject.Leave(session));
    }

    /// <summary>Refuses any request. The message is filled with the reason, because in some answers other fields come first.</summary>
    public static void Refuse(Session session, int request, Protocol.ErrorCode reason)
    {
        if (OpenRequests.AnswerTo(request) is not 0 and var answer)
        {
            var refusal = new CNetMsg(answer);
            for (int at = 0; at < LongestRefusal; at += sizeof(int))
            {
                refusal.Add((int)reason);
            }
            session.Send(refusal);
        }
    }

    public void Answer(Session session, CNetMsg msg)
    {
        if (session.Lost)
        {
            return; // the request was still on its way when the connection broke
        }
        Asked?.Invoke(msg.MsgID);
        if (msg.MsgID == Faults.LoseAt)
        {
            Faults.LoseAt = 0;
            session.Lose();
            return;
        }
        if (msg.MsgID == Faults.LoseAfter)
        {
            Faults.LoseAfter = 0;
            session.Lose();
        }
        if (msg.MsgID == Faults.Refuse)
        {
            Faults.Refuse = 0;
            Refuse(session, msg.MsgID, Protocol.ErrorCode.ERR_UNKNOWN);
            return;
        }
        if (!_requests.Run(session, msg) && _unknown.Add(msg.MsgID))
        {
            Log($"Nobody answers {Protocol.Name(msg.MsgID)}.");
        }
        TellAmounts();
    }

    public void Dispose()
    {
        _work.CompleteAdding();
        if (_thread != Thread.CurrentThread)
        {
            _thread?.Join(TimeSpan.FromSeconds(5));
        }
        Subjects.ForEach(static subject => subject.Stop());
        Sessions.ForEach(static session => session.Close());
    }

    /// <summary>Carries out all waiting requests, and then lets time pass. Only for worlds that run step by step.</summary>
    public void Pass(double seconds)
    {
        ServerClock.Set((long)_time);
        Work();
        for (_owed += seconds; _owed > Step / 2; _owed -= Step)
        {
            ServerClock.Set((long)(_time += Step));
            Tick();
            Work();
        }
    }

    private void Work()
    {
        while (_work.TryTake(out Action? work))
        {
            Guard(work);
        }
    }

    private GameData? ReadData(Character[] saved)
    {
        try
        {
            GameData? data = Options.Data?.Invoke();
            if (data != null)
            {
                foreach (Character character in saved)
                {
                    ChangedTables.LetGo(character, data);
                    long[]? before = Accounts.LevelSums.GetValueOrDefault(character.Class);
                    ChangedLevels.Recount(character, before, data.LevelSums[character.Class]);
                }
                Accounts.LevelSums = data.LevelSums;
            }
            return data;
        }
        catch (Exception error)
        {
            Log($"The local world has no maps to go to: {(error is SourceFault ? error.Message : error)}");
            return null;
        }
    }

    private void Run()
    {
        // loads the data before the first player needs it
        Task reading = Task.Factory.StartNew(() => Data, TaskCreationOptions.LongRunning);
        while (!reading.IsCompleted && !_work.IsCompleted)
        {
            if (_work.TryTake(out Action? early, Pause)) // early clients are served while the data is loading
            {
                Guard(early);
            }
        }
        TimeSpan stepTime = TimeSpan.FromSeconds(Step);
        long last = Stopwatch.GetTimestamp();
        while (!_work.IsCompleted)
        {
            TimeSpan left = stepTime - Stopwatch.GetElapsedTime(last);
            if (left > TimeSpan.Zero)
            {
                if (_work.TryTake(out Action? work, left))
                {
                    Guard(work);
                }
                continue;
            }
            // after a long pause, the missing steps aren't made up for
            int steps = (int)Math.Min(Stopwatch.GetElapsedTime(last) / stepTime, MostSteps);
            // the begun step isn't lost, because the world's time would then fall behind the players' clocks
            last = steps < MostSteps ? last + (long)(steps * Step * Stopwatch.Frequency) : Stopwatch.GetTimestamp();
            for (; steps > 0; steps--)
            {
                Tick();
            }
        }
    }

    private void Tick()
    {
        Age++;
        Sessions.ForEach(static session => session.SendLate());
        foreach (Requests subject in Subjects)
        {
            Guard(static subject => subject.Tick(Step), subject);
        }
        TellAmounts();
    }

    private void TellAmounts() => Sessions.ForEach(static session => session.Hero?.Purse.TellChanges());

    private void Guard(Action work) => Guard(static work => work(), work);

    private void Guard<T>(Action<T> work, T on)
    {
        try
        {
            work(on);
        }
        catch (Exception error)
        {
            Log($"Local world: {error}");
        }
    }
}
