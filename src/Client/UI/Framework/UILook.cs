/*
 * Connects the asset store to the parts that draw the windows. Use is the entry point: it loads
 * theme, drawings and names at once, and registers readers that turn .png and .xml files into
 * sprites and templates. Text throws if a file is missing, so Use then stops halfway, with the
 * earlier steps already done.
 */
using System.Text;

namespace Tiv;

/// <summary>Loads the theme, drawings and templates of the windows from the assets.</summary>
[Lasts(Life.Program)]
internal static class UILook
{
    private const string Icons = "Art/";
    private const float IconSize = 64;
    private const float FigureSize = 640;

    /// <summary>If true, labels show the sample texts of their templates. Used for pictures of templates.</summary>
    public static bool ShowSamples { get; set; }

    public static void Use(AssetStore assets)
    {
        Fonts.Own = path => assets.Get<BytesAsset>(path)?.Bytes;
        Theme.Use(Text(assets, "UI/theme.json"));
        Drawings.Use(Text(assets, "Art/icons.txt"), Text(assets, "Art/skills.txt"), Text(assets, "Art/glyphs.txt"));
        GameSign.Use(Text(assets, "Art/title.txt"));
        Func<string, Sprite?>? drawn = Sprites.Finder;
        // Asks the assets first and then the finder that was set before, so a picture in the
        // assets replaces a drawing of the same name.
        Sprites.Finder = name => assets.Get<Sprite>(Icons + name) ?? drawn?.Invoke(name);
        // The folder decides the size: "Art/a.png" and "art/a.png" get 64, "UI/a.png" gets 640.
        assets.AddReader<Sprite>([".png"], static (path, file) =>
            Sprite.Read(path, file, path.StartsWith(Icons, StringComparison.OrdinalIgnoreCase) ? IconSize : FigureSize));
        UseNames(Text(assets, "Art/names.txt"));
        UITemplates templates =
            Templates(path => assets.Get<BytesAsset>(path + ".xml") is { } file ? Encoding.UTF8.GetString(file.Bytes.Span) : null);
        templates.AddBlocks(Text(assets, "UI/blocks.xml"));
        assets.AddReader<Template>([".xml"], templates.Read);
    }

    /// <summary>Gives drawings additional names. A drawing is named after what it shows, but the game asks for many by what they stand for.</summary>
    private static void UseNames(string names)
    {
        foreach (string line in names.Split('\n', StringSplitOptions.TrimEntries))
        {
            // Only lines with exactly one " = " count, so "a = b" gives the drawing b the name a,
            // while blank lines and "a=b" are skipped.
            if (!line.StartsWith('#') && line.Split(" = ") is [string name, string drawing])
            {
                Sprites.Add(name, drawing);
            }
        }
    }

    private static UITemplates Templates(Func<string, string?> read)
    {
        // Templates find classes by their simple name. Grouping keeps the first of several classes
        // with the same name, where ToDictionary alone would throw.
        Dictionary<string, Type> classes = typeof(UILook).Assembly.GetTypes()
            .Where(static type => type is { IsAbstract: false, IsNested: false } && type.IsSubclassOf(typeof(Component)))
            .GroupBy(static type => type.Name).ToDictionary(static same => same.Key, static same => same.First());
        // ShowSamples is copied here, so it has to be set before Use is called.
        var templates = new UITemplates(classes.GetValueOrDefault, read) { ShowSamples = ShowSamples };
        templates.UseWidget<LocalText>("Text");
        templates.UseWidget<UIButton>("Button");
        templates.UseWidget<UIToggle>("Toggle");
        templates.UseWidget<FilmPlayer>("Film");
        return templates;
    }

    private static string Text(AssetStore assets, string path)
    {
        BytesAsset file = assets.Get<BytesAsset>(path)
            ?? throw new FileNotFoundException($"The game's file {path} is missing. Please install it again.");
        return Encoding.UTF8.GetString(file.Bytes.Span);
    }
}
