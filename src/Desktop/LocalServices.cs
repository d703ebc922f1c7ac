using System.Net;
using System.Net.Sockets;
using Tiv.Engine;
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv.Desktop;

/// <summary>The local world: sign-in, list of worlds and a game server, all on this computer.</summary>
internal sealed class LocalServices : IDisposable
{
    private const int GamePort = 21000; // clients remember it

    private readonly WebServer _web;
    private readonly World _world;
    private readonly GameServer _game;

    private LocalServices(WebServer web, World world, GameServer game) => (_web, _world, _game) = (web, world, game);

    /// <summary>Null when another game on this computer already runs one; both play in it then.</summary>
    public static LocalServices? Start()
    {
        try
        {
            return Open();
        }
        catch (Exception taken) when (taken is SocketException or HttpListenerException)
        {
            EngineLog.Info("The local world is open already.");
            return null;
        }
    }

    private static LocalServices Open()
    {
        ProjectSettingData settings = ProjectSetting.SettingData;
        var signIns = new SignIns();
        var world = new World(new WorldOptions { UnwrapKey = settings.UnwrapKey, SaveFile = PathHelper.CachPath("local-world.json") }, signIns);
        var game = new GameServer(world, GamePort);
        var web = new WebServer(new WebOptions { SignInPrefix = settings.SignInPrefix, WorldListPrefix = settings.WorldListPrefix, GamePort = game.Port, Port = new Uri(settings.DownloadUrl).Port }, signIns);
        return new LocalServices(web, world, game);
    }

    public void Dispose()
    {
        _web.DisposeAsync().AsTask().Wait();
        _game.Dispose();
        _world.Dispose();
    }
}
