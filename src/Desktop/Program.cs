using System.Runtime.InteropServices;
using Tiv;
using Tiv.Content;
using Tiv.Desktop;
using Tiv.Engine;
using Tiv.LocalWorld;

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
try
{
    string content = ContentFolder.Find();
    ProjectSettingData settings = ProjectSettingData.Read(options.Settings ?? Path.Combine(content, "settings.json"));
    if (options is { Settings: null, DataFolder: { } own })
    {
        settings.MovePorts((int)(KeyGenerateHelper.GenerateKeyCrc32(System.Text.Encoding.UTF8.GetBytes(own)) % 2000)); // another folder, another world
    }
    ProjectSetting.ServerSetting(settings);
    PathHelper.DataFolder = options.DataFolder ?? PathHelper.DataFolder;
    Directory.CreateDirectory(PathHelper.DataFolder);
    using var only = new OnlyGame(PathHelper.DataFolder);
    if (options.Settings == null && !only.Begin())
    {
        Console.Error.WriteLine("The game runs already. Its window comes to the front; --data FOLDER starts another world.");
        return 1;
    }
    string[] built = ContentBuild.Ensure(content, Path.Combine(Path.GetDirectoryName(content)!, "artifacts", "player", "content")); // the same for all data folders
    Preferences.Current = new Preferences(PathHelper.CachPath("preferences.json"));
    using var screen = new Screen("Tiv", 1280, 720, options.Headless);
    only.Called = () => Loop.Post(screen.ComeForward);
    if (!options.Step) // sound takes its time
    {
        SoundDevice.Start();
    }
    var loop = new Loop(screen);
    GameAssets.Open([content, .. built]);
    screen.Icon = Sprites.Get("program");
    string? packages = options.Settings == null && ProjectSetting.IsDownLoadBundleType() ? PackageBuilder.Write(PathHelper.CachPath("patch-server"), built) : null;
    using LocalServices? services = options.Settings == null ? LocalServices.Start(content, options.Character, options.Crowd, packages, pace: options.Step ? Script.Haste : 1) : null;
    Scenes.Load("Logo", add: false);
    return options.Script == null ? Play(loop) : new Script(options.Script, screen, loop, options.Step, services?.Answers).Run();
}
catch (Exception fault) when (fault is InvalidDataException or PlatformException or SourceFault or DirectoryNotFoundException or FileNotFoundException)
{
    return GiveUp(fault.Message);
}
catch (Exception fault) when (fault.GetBaseException() is DllNotFoundException)
{
    return GiveUp("A library of the system is missing. On Debian and Ubuntu this brings it: sudo apt install libfontconfig1 libegl1 libgl1");
}

int GiveUp(string reason)
{
    Console.Error.WriteLine(reason);
    if (Console.IsErrorRedirected && options is { Headless: false, Script: null })
    {
        SystemBox.Show("Tiv", reason); // it was not started from a terminal
    }
    return 1;
}

static int Play(Loop loop)
{
    using PosixSignalRegistration ended = Heed(PosixSignal.SIGTERM), interrupted = Heed(PosixSignal.SIGINT), hungUp = Heed(PosixSignal.SIGHUP);
    loop.Run();
    return 0;
}

static PosixSignalRegistration Heed(PosixSignal signal) => PosixSignalRegistration.Create(signal, static asked =>
{
    asked.Cancel = true; // the loop ends in good order instead
    App.Quit();
});
