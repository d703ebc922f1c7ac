using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv.LocalWorld;

/// <summary>The local world with all its services on this computer: sign-in, list of worlds and game server.</summary>
internal sealed class LocalServices : IDisposable
{
    private const int PortsBetween = 3000; // Distance between the ports of the web services and of the game, so that clients find it again.

    private static readonly TimeSpan s_longestWait = TimeSpan.FromSeconds(5);

    private readonly WebServer _web;
    private readonly World _world;
    private readonly GameServer _game;
    private readonly FileStream _alone;

    private LocalServices(WebServer web, World world, GameServer game, FileStream alone) =>
        (_web, _world, _game, _alone, Answers) = (web, world, game, alone, new RareAnswers(world, web.Faults));

    public RareAnswers Answers { get; }

    /// <summary>Lets time pass. Only for worlds that run step by step.</summary>
    public void Pass(double seconds) => _world.Pass(seconds);

    /// <summary>A player's character in the world. Only for worlds that run step by step.</summary>
    public Hero? Find(uint player) => _world.Get<Field>().Heroes.FirstOrDefault(hero => hero.Id == player);

    /// <summary>Whether a separately started local world is using the same save file.</summary>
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

    /// <summary>Starts the local world. Null if another one uses its ports or its save file.</summary>
    /// <param name="content">Folder with the maps' sources. The tables have to be among the assets already.</param>
    /// <param name="character">Name of a ready-made character that everybody plays. Nothing is saved then.</param>
    /// <param name="crowd">Whether the maps are filled with far more players and creatures than usual.</param>
    /// <param name="packages">Folder with packages for clients that download their assets.</param>
    /// <param name="stepped">Whether time only passes with <see cref="Pass"/>.</param>
    public static LocalServices? Start(string content, string? character = null, bool crowd = false, string? packages = null,
        bool stepped = false, Action<string>? log = null)
    {
        ProjectSettingData settings = ProjectSetting.SettingData;
        int port = new Uri(settings.DownloadUrl).Port;
        TcpListener? door = null;
        FileStream? alone = null;
        World? world = null;
        try
        {
            door = GameServer.Open(port + PortsBetween);
            alone = SafeFile.Hold(LockFile); // worlds with other ports use the same save file, so only one may run
            var signIns = new SignIns();
            // read here, because the game's language only changes with a new start of the world
            CLocalization.ELanguage language = CLocalization.LanguageIndex;
            world = new World(new WorldOptions
            {
                UnwrapKey = settings.UnwrapKey,
                SaveFile = SaveFile,
                // loaded on a thread of its own, so that its tables keep untranslated names
                Data = () =>
                    Task.Factory.StartNew(() => GameData.Read(content, language), TaskCreationOptions.LongRunning).GetAwaiter().GetResult(),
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
                throw new PlatformException(PlatformFault.Port,
                    $"The local world can't open port {(door == null ? port + PortsBetween : port)}: {fault.Message}");
            }
            throw;
        }
    }

    /// <summary>The characters of an account. The world's thread is asked, because this runs on another one.</summary>
    private static IReadOnlyList<WebCharacter> CharactersOf(World world, string user, string number)
    {
        var found = new TaskCompletionSource<IReadOnlyList<WebCharacter>>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Post(() =>
        {
            bool isSignedIn = int.TryParse(number, CultureInfo.InvariantCulture, out int session) && world.SignIns.Fits(user, session);
            List<Character> own = isSignedIn ? world.Accounts.Accounts.Find(known => known.User == user)?.Characters ?? [] : [];
            found.SetResult([.. own.Select(static character =>
                new WebCharacter(character.Uid, character.Name, character.Level, character.Class))]);
        });
        return found.Task.Wait(s_longestWait) ? found.Task.Result : [];
    }

    public void Dispose()
    {
        _web.DisposeAsync().AsTask().Wait();
        _game.Dispose();
        _world.Dispose();
        _alone.Dispose();
    }
}
