/*
 * Takes the program from its options to a running loop, and returns the exit code. Settings and
 * the data folder are settled first, then the folder is claimed, and only then are the window, the
 * assets and the local world opened. Wrong options or an unknown character return 2, a closed
 * window 0, and other faults whatever StartFault.Tell gives. A settings file switches off what
 * belongs to the local world: its port shift, packages, services and ready-made characters.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Tiv;
using Tiv.Content;
using Tiv.Desktop;
using Tiv.Engine;
using Tiv.LocalWorld;
using Tiv.LocalWorld.Game;

IcuLibrary.DoWithout();
StartOptions options;
try
{
    options = StartOptions.Read(args);
}
catch (ArgumentException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 2;
}
if (options.Help is { } help)
{
    Console.WriteLine(help);
    return 0;
}
// True if a person is at the window: it lets faults be shown there, and the program be started
// again at the end.
bool watched = options is { Headless: false, Script: null };
try
{
    string content = ContentFolder.Find();
    if (options is { Settings: null, Character: { } asked } && CharacterMaker.Names(content) is var names && !names.Contains(asked))
    {
        Console.Error.WriteLine($"No ready-made character is called {asked}. There are: {string.Join(", ", names)}.");
        return 2;
    }
    ProjectSettingData settings = ProjectSettingData.Read(options.Settings ?? Path.Combine(content, "settings.json"));
    // Can only switch DEBUG off: it stays on if the settings have it on and either Develop is set
    // or the content isn't published.
    settings.DEBUG &= options.Develop || !ContentBuild.IsPublished(content);
    if (options is { Settings: null, DataFolder: { } own })
    {
        // each data folder gets a local world of its own
        settings.MovePorts((int)(KeyGenerateHelper.GenerateKeyCrc32(System.Text.Encoding.UTF8.GetBytes(own)) % 2000));
    }
    ProjectSetting.ServerSetting(settings);
    PathHelper.DataFolder = options.DataFolder ?? PathHelper.DataFolder;
    if (!Path.IsPathRooted(PathHelper.DataFolder))
    {
        return StartFault.Tell(CLocalization.SYS_KEY_TYPE.MsgStartNoFolder, "", watched);
    }
    try
    {
        Directory.CreateDirectory(PathHelper.DataFolder);
    }
    catch (DirectoryNotFoundException missing) // the drive doesn't exist; the files of the game are fine
    {
        return StartFault.Tell(CLocalization.SYS_KEY_TYPE.MsgStartFolder, missing.Message, watched);
    }
    if (options.Settings != null)
    {
        // CachPath runs before the assignment, so it still sees the previous data folder. This has
        // to come before OnlyGame, which holds the folder that is finally used.
        Directory.CreateDirectory(PathHelper.DataFolder = PathHelper.CachPath(settings.ServerFolder));
    }
    using var only = new OnlyGame(PathHelper.DataFolder);
    if (!only.Begin())
    {
        return StartFault.Tell(CLocalization.SYS_KEY_TYPE.MsgStartTwice, "", box: false);
    }
    var making = new ContentMaking(content);
    Preferences.Current = new Preferences(PathHelper.CachPath("preferences.json"));
    using var screen = new Screen(ProjectSetting._PRODUCTNAME_ENG_, 1280, 720, options.Headless);
    // The call arrives on another thread, so the window is only touched from the loop.
    only.Called = () => Loop.Post(screen.ComeForward);
    if (options.Headless)
    {
        App.LinkOpener = static _ => true; // nobody would read the page
    }
    if (options.Step)
    {
        GameTimer.Device = new SteppedTime(options.Since);
        Luck.Repeat(0);
    }
    else // stepped games have no sound device, because sound takes real time
    {
        SoundDevice.Start();
    }
    var loop = new Loop(screen);
    // Once listening has ended, a second start no longer reaches this game. It waits 1000 ms per
    // try, for up to 10 tries, until the folder is released.
    App.Quitting.Add(only.End);
    AssetStore assets = GameAssets.Open(content);
    if (!Fonts.CanWrite)
    {
        // Without a watcher the run goes on after the report, as scripts can do without letters.
        int told = StartFault.Tell(CLocalization.SYS_KEY_TYPE.MsgStartFonts, "", watched);
        if (watched)
        {
            return told;
        }
    }
    screen.Icon = Sprites.Get("program");
    StartFault.ReadTexts();
    COption.Load();
    screen.Title = CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.GameTitle);
    if (making.Show(loop, screen, assets, quiet: options.Step) is not { } built)
    {
        return 0; // the player has closed the window
    }
    // Needs the finished folders from making.Show, so it can't move further up.
    string? packages = options.Settings == null && ProjectSetting.IsDownLoadBundleType()
        ? PackageBuilder.Write(PathHelper.CachPath("patch-server"), built)
        : null;
    using LocalServices? services = options.Settings == null ? OpenWorld() : null;
    GameState.StraightIn = options is { Settings: null, Character: not null };
    Scenes.Load("Logo", add: false);
    return options.Script == null ? Play(loop) : new Script(options.Script, screen, loop, options.Step, services).Run();

    LocalServices? OpenWorld()
    {
        LocalServices? world;
        // Tries again with other ports until a world starts. If IsOwnOpen is true, it stops with
        // null, and the game goes on without services of its own.
        while ((world = LocalServices.Start(content, options.Character, options.Crowd, packages, options.Step)) == null
            && !LocalServices.IsOwnOpen)
        {
            settings.MovePorts(1); // another user of this computer is playing; joining their world would lose the character when they stop
            ProjectSetting.ServerSetting(settings);
        }
        return world;
    }
}
catch (Exception fault)
{
    // Also catches what fails while the services, the screen or the folder are being disposed.
    return StartFault.Tell(fault, watched);
}
finally
{
    if (App.StartsAgain && watched) // the folder and the local world are free again
    {
        Process.Start(Environment.ProcessPath!, args).Dispose();
    }
}

// The registrations last as long as the loop; disposing them gives the signals their usual effect
// back.
static int Play(Loop loop)
{
    using PosixSignalRegistration ended = Heed(PosixSignal.SIGTERM);
    using PosixSignalRegistration interrupted = Heed(PosixSignal.SIGINT);
    using PosixSignalRegistration hungUp = Heed(PosixSignal.SIGHUP);
    loop.Run();
    return 0;
}

static PosixSignalRegistration Heed(PosixSignal signal) => PosixSignalRegistration.Create(signal, static asked =>
{
    asked.Cancel = true; // ends the loop properly instead
    App.Quit();
});
