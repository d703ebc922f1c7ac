using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv.LocalWorld;

/// <summary>The local world: sign-in, list of worlds and a game server, all on this computer.</summary>
internal sealed class LocalServices : IDisposable
{
    private const int PortsBetween = 3000; // the game listens this far above the web services, so that clients find it again

    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(5);

    private readonly WebServer _web;
    private readonly World _world;
    private readonly GameServer _game;
    private readonly Steps? _steps;

    private LocalServices(WebServer web, World world, GameServer game)
    {
        (_web, _world, _game, Answers) = (web, world, game, new RareAnswers(world, web.Faults));
        _steps = world.Options.Pace == 0 ? new Steps(world) : null;
    }

    public RareAnswers Answers { get; }

    /// <summary>Lets time pass in a world that has no pace, and returns when it has.</summary>
    public void Pass(double seconds) => _steps?.Pass(seconds);

    /// <summary>Null when another game already runs this world; both play in it then.</summary>
    /// <param name="content">Sources of the maps. The tables must already be found among the assets.</param>
    /// <param name="character">A ready-made character that everybody plays; nothing is saved then.</param>
    /// <param name="crowd">Far more players and creatures than usual.</param>
    /// <param name="packages">Offered to clients that download their assets.</param>
    /// <param name="pace">How much faster than real time the world runs; at 0 it waits for <see cref="Pass"/>.</param>
    public static LocalServices? Start(string content, string? character = null, bool crowd = false, string? packages = null, int pace = 1, Action<string>? log = null)
    {
        ProjectSettingData settings = ProjectSetting.SettingData;
        int port = new Uri(settings.DownloadUrl).Port;
        var signIns = new SignIns();
        var world = new World(new WorldOptions
        {
            UnwrapKey = settings.UnwrapKey,
            SaveFile = PathHelper.CachPath("local-world.json"),
            Data = () => new GameData(content),
            Character = character,
            Crowd = crowd,
            Pace = pace,
        }, signIns, log ?? (static text => Logger.Warning(text)));
        GameServer? game = null;
        try
        {
            game = new GameServer(world, port + PortsBetween);
            var web = new WebServer(new WebOptions { SignInPrefix = settings.SignInPrefix, WorldListPrefix = settings.WorldListPrefix, GamePort = game.Port, Port = port, PackageFolder = packages, Characters = (user, number) => CharactersOf(world, user, number) }, signIns);
            return new LocalServices(web, world, game);
        }
        catch (Exception fault) when (fault is SocketException or HttpListenerException)
        {
            game?.Dispose();
            world.Dispose();
            if (fault is not SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse })
            {
                throw new PlatformException(PlatformFault.Port, $"The local world can't open port {(game == null ? port + PortsBetween : port)}: {fault.Message}");
            }
            EngineLog.Info("The local world is open already.");
            return null;
        }
    }

    /// <summary>The list is asked for outside the world's own thread.</summary>
    private static IReadOnlyList<WebCharacter> CharactersOf(World world, string user, string number)
    {
        var found = new TaskCompletionSource<IReadOnlyList<WebCharacter>>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Post(() => found.SetResult([.. (int.TryParse(number, CultureInfo.InvariantCulture, out int session) && world.SignIns.Fits(user, session) ? world.Accounts.Accounts.Find(known => known.User == user) : null)
            ?.Characters.Select(static character => new WebCharacter(character.Uid, character.Name, character.Level, character.Class)) ?? []]));
        return found.Task.Wait(LongestWait) ? found.Task.Result : [];
    }

    public void Dispose()
    {
        _web.DisposeAsync().AsTask().Wait();
        _game.Dispose();
        _steps?.Dispose();
        _world.Dispose();
    }

    /// <summary>The thread of a world that goes step by step with its player.</summary>
    private sealed class Steps : IDisposable
    {
        private readonly BlockingCollection<double> _asked = [];
        private readonly SemaphoreSlim _done = new(0);

        public Steps(World world) => new Thread(() =>
        {
            foreach (double seconds in _asked.GetConsumingEnumerable())
            {
                world.Pass(seconds);
                _done.Release();
            }
        }) { IsBackground = true, Name = "Local world" }.Start();

        public void Pass(double seconds)
        {
            _asked.Add(seconds);
            _done.Wait();
        }

        public void Dispose() => _asked.CompleteAdding();
    }
}
