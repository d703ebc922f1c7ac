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
    private readonly FileStream _alone;

    private LocalServices(WebServer web, World world, GameServer game, FileStream alone) =>
        (_web, _world, _game, _alone, Answers) = (web, world, game, alone, new RareAnswers(world, web.Faults));

    public RareAnswers Answers { get; }

    /// <summary>Only for a stepped world.</summary>
    public void Pass(double seconds) => _world.Pass(seconds);

    /// <summary>The player of this program, as the world knows them. Only for a stepped world.</summary>
    public Hero? Find(uint player) => _world.Get<Field>().Heroes.FirstOrDefault(hero => hero.Id == player);

    /// <summary>A world that runs by itself, and saves where this one would.</summary>
    public static bool IsOwnOpen
    {
        get
        {
            try
            {
                SafeFile.Hold(LockFile).Dispose();
                return false;
            }
            catch (IOException held) when (SafeFile.IsHeld(held))
            {
                return true;
            }
        }
    }

    private static string SaveFile => PathHelper.CachPath("local-world.json");
    private static string LockFile => Path.ChangeExtension(SaveFile, "lock");

    /// <summary>Null when another one has the ports already.</summary>
    /// <param name="content">Sources of the maps. The tables must already be found among the assets.</param>
    /// <param name="character">A ready-made character that everybody plays; nothing is saved then.</param>
    /// <param name="crowd">Far more players and creatures than usual.</param>
    /// <param name="packages">Offered to clients that download their assets.</param>
    /// <param name="stepped">Its time only passes with <see cref="Pass"/>.</param>
    public static LocalServices? Start(string content, string? character = null, bool crowd = false, string? packages = null, bool stepped = false, Action<string>? log = null)
    {
        ProjectSettingData settings = ProjectSetting.SettingData;
        int port = new Uri(settings.DownloadUrl).Port;
        TcpListener? door = null;
        FileStream? alone = null;
        World? world = null;
        try
        {
            door = GameServer.Open(port + PortsBetween);
            alone = SafeFile.Hold(LockFile); // a world on another port would write over what this one saves
            var signIns = new SignIns();
            CLocalization.ELanguage language = CLocalization.LanguageIndex; // another one begins a new game
            world = new World(new WorldOptions
            {
                UnwrapKey = settings.UnwrapKey,
                SaveFile = SaveFile,
                Data = () => Task.Factory.StartNew(() => new GameData(content, language), TaskCreationOptions.LongRunning).GetAwaiter().GetResult(), // names stay keys there
                Character = character,
                Crowd = crowd,
                Stepped = stepped,
                Begins = GameTimer.Device.GetUtcNow(),
            }, signIns, log ?? (static text => Logger.Warning(text)));
            var web = new WebServer(new WebOptions
            {
                SignInPrefix = settings.SignInPrefix,
                WorldListPrefix = settings.WorldListPrefix,
                GamePort = port + PortsBetween,
                Port = port,
                PackageFolder = packages,
                Characters = (user, number) => CharactersOf(world, user, number),
            }, signIns);
            return new LocalServices(web, world, new GameServer(world, door), alone);
        }
        catch (Exception fault)
        {
            door?.Stop();
            world?.Dispose();
            alone?.Dispose();
            if (fault is SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse })
            {
                EngineLog.Info("The local world is open already.");
                return null;
            }
            if (fault is SocketException or HttpListenerException)
            {
                throw new PlatformException(PlatformFault.Port, $"The local world can't open port {(door == null ? port + PortsBetween : port)}: {fault.Message}");
            }
            throw;
        }
    }

    /// <summary>The list is asked for outside the world's own thread.</summary>
    private static IReadOnlyList<WebCharacter> CharactersOf(World world, string user, string number)
    {
        var found = new TaskCompletionSource<IReadOnlyList<WebCharacter>>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Post(() =>
        {
            bool isSignedIn = int.TryParse(number, CultureInfo.InvariantCulture, out int session) && world.SignIns.Fits(user, session);
            List<Character> own = isSignedIn ? world.Accounts.Accounts.Find(known => known.User == user)?.Characters ?? [] : [];
            found.SetResult([.. own.Select(static character => new WebCharacter(character.Uid, character.Name, character.Level, character.Class))]);
        });
        return found.Task.Wait(LongestWait) ? found.Task.Result : [];
    }

    public void Dispose()
    {
        _web.DisposeAsync().AsTask().Wait();
        _game.Dispose();
        _world.Dispose();
        _alone.Dispose();
    }
}
