/*
 * Renders window templates to PNG files on a headless screen. The constructor sets static state
 * first (sample texts, scene assets, tables and localization), so a Pictures has to exist before a
 * window is opened. DrawAll calls Draw twice for each name and gathers the pictures in an HTML
 * index; Draw opens a template, steps the loop and saves what the screen shows. All drawings share
 * one screen and loop.
 */
using System.IO.Enumeration;
using System.Net;
using System.Text;
using Tiv.Content;

namespace Tiv.Gallery;

/// <summary>Draws templates with their sample texts, without a server or a login.</summary>
internal sealed class Pictures : IDisposable
{
    private readonly string _content;
    private readonly Screen _screen;
    private readonly Loop _loop;
    private readonly AssetStore _assets;

    public Pictures(string content, Vector2 size)
    {
        _content = content;
        _screen = new Screen("Gallery", (int)size.X, (int)size.Y, headless: true);
        _loop = new Loop(_screen);
        UILook.ShowSamples = true;
        Dictionary<string, byte[]> tables = TableBuilder.Build(content);
        Scenes.Assets = new BuiltAssets(tables);
        TableCheck.ReadAll(); // otherwise windows show the keys of their texts
        CLocalization.Load(Encoding.UTF8.GetString(tables["SystemLocalization"]));
        _assets = GameAssets.Open(content);
    }

    public void Dispose() => _screen.Dispose();

    /// <summary>Paths of all windows that match a pattern. Templates that are only parts of others are left out.</summary>
    public List<string> Names(string pattern) =>
        [.. WindowSamples.Whole(WindowSamples.Templates(_content)).Where(path => FileSystemName.MatchesSimpleExpression(pattern, path))];

    public int DrawAll(string folder, List<string> names)
    {
        Directory.CreateDirectory(folder);
        var index = new StringBuilder("<!doctype html><meta charset=utf-8><title>Gallery</title>"
            + "<style>body{background:#151014;color:#F6F1E8;font-family:sans-serif}img{width:48%;margin:4px}</style>\n");
        int failed = 0;
        foreach (string name in names)
        {
            // The slash would otherwise ask for a subfolder: UI/BankWindow becomes
            // UI-BankWindow.png and UI-BankWindow-all.png, next to the index.
            string file = name.Replace('/', '-');
            // If the first picture fails, the second isn't tried, so a name counts as one failure
            // at most.
            bool drawn = Draw(name, Path.Combine(folder, $"{file}.png"), all: false)
                && Draw(name, Path.Combine(folder, $"{file}-all.png"), all: true);
            failed += drawn ? 0 : 1;
            index.Append($"<h2>{WebUtility.HtmlEncode(name)}</h2>")
                .Append(drawn
                    ? $"<img src=\"{file}.png\"><img src=\"{file}-all.png\">\n"
                    : "<p>It can't be drawn; the console says why.\n");
        }
        File.WriteAllText(Path.Combine(folder, "index.html"), index.ToString());
        return failed;
    }

    /// <summary>Draws a window as it opens, or with all its hidden parts.</summary>
    public bool Draw(string name, string file, bool all)
    {
        if (_assets.Get<Template>(name) is not { } template)
        {
            Console.Error.WriteLine($"There is no usable template {name}.");
            return false;
        }
        Node root;
        // An error while opening becomes a message and false, so that DrawAll goes on with the
        // next name and can mark this one in the index.
        try
        {
            root = WindowSamples.Open(template);
        }
        catch (Exception error)
        {
            Console.Error.WriteLine(error.Message);
            return false;
        }
        if (all)
        {
            WindowSamples.ShowAll(root);
        }
        root.ActiveSelf = true;
        // Three steps of 0.1 let 0.3 seconds of game time pass before the picture is taken.
        for (int frame = 0; frame < 3; frame++)
        {
            _loop.Step(0.1f);
        }
        File.WriteAllBytes(file, _screen.Picture());
        // Faults are only printed; the picture is kept and the result is still true.
        foreach (string fault in TextFit.Faults(root)) // problems with texts, such as missing room
        {
            Console.WriteLine($"{name}: {fault}.");
        }
        // The screen is shared, so a window left alive would still be there for the next picture.
        EngineObject.DestroyNow(root);
        return true;
    }
}
