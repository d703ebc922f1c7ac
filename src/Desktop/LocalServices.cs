/*
 * Starts the three parts of the local world in order of dependence and stops them in reverse. The
 * world and the web server share one SignIns, so both work with the same sign-ins.
 */
using Tiv.LocalWorld.Game;
using Tiv.LocalWorld.Web;

namespace Tiv.Desktop;

/// <summary>The local world: sign-in, list of worlds and a game server, all on this computer.</summary>
internal sealed class LocalServices : IDisposable
{
    private readonly WebServer _web;
    private readonly World _world;
    private readonly GameServer _game;

    private LocalServices(WebServer web, World world, GameServer game) => (_web, _world, _game) = (web, world, game);

    public static LocalServices Start()
    {
        ProjectSettingData settings = ProjectSetting.SettingData;
        var signIns = new SignIns();
        var world = new World(new WorldOptions { UnwrapKey = settings.UnwrapKey, SaveFile = PathHelper.CachPath("local-world.json") }, signIns);
        // Has to exist before the web server, whose options take the port from it.
        var game = new GameServer(world, 0);
        var web = new WebServer(new WebOptions { SignInPrefix = settings.SignInPrefix, WorldListPrefix = settings.WorldListPrefix, GamePort = game.Port, Port = new Uri(settings.DownloadUrl).Port }, signIns);
        return new LocalServices(web, world, game);
    }

    public void Dispose()
    {
        // Waits for the asynchronous end, so that the web server is done before the game server
        // and the world go.
        _web.DisposeAsync().AsTask().Wait();
        _game.Dispose();
        _world.Dispose();
    }
}
