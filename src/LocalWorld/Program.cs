using Tiv;
using Tiv.Content;
using Tiv.LocalWorld;
using Tiv.LocalWorld.Game;

// Starts the local world alone: LocalWorld [--settings FILE] [--character NAME] [--crowd]. Each line that is typed then is a test command.
try
{
    string content = ContentFolder.Find();
    ProjectSettingData settings = ProjectSettingData.Read(After("--settings") ?? Path.Combine(content, "settings.json"));
    ProjectSetting.ServerSetting(settings);
    CLocalization.LanguageIndex = ProjectSetting.DefultLanguage;
    // a world with its own settings saves in a folder beside its clients' data
    PathHelper.DataFolder = After("--settings") == null ? PathHelper.DataFolder : PathHelper.CachPath(settings.ServerFolder);
    Directory.CreateDirectory(PathHelper.DataFolder);
    Scenes.Assets = new BuiltAssets(TableBuilder.Build(content));
    using LocalServices? services = LocalServices.Start(content, After("--character"), args.Contains("--crowd"), log: Console.WriteLine);
    if (services == null)
    {
        Console.WriteLine("The local world is open already.");
        return 1;
    }
    Console.WriteLine($"The local world runs. An empty line ends it; other lines bring rare answers: {RareAnswers.Help}");
    while (Console.ReadLine() is { Length: > 0 } line)
    {
        if (!services.Answers.Run(line))
        {
            Console.WriteLine($"Nobody knows \"{line}\".");
        }
    }
    return 0;
}
catch (Exception fault) when (fault is SettingsFault or PlatformException || SafeFile.IsHeld(fault)) // faults that the user can correct
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}

string? After(string option) => Array.IndexOf(args, option) is >= 0 and int at ? args.ElementAtOrDefault(at + 1) : null;
