using System.IO.Enumeration;
using System.Net;
using System.Numerics;
using System.Text;
using System.Xml.Linq;
using Tiv.Content;
using Tiv.Engine;

namespace Tiv.Gallery;

/// <summary>Draws templates with their samples, without a server or a login.</summary>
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
        TableCheck.ReadAll(); // else windows show the keys of their texts
        CLocalization.Load(Encoding.UTF8.GetString(tables["SystemLocalization"]));
        _assets = GameAssets.Open(content);
    }

    public void Dispose() => _screen.Dispose();

    /// <summary>All windows whose path fits a pattern; parts are seen in the windows that take them in.</summary>
    public List<string> Names(string pattern)
    {
        Dictionary<string, XElement> templates = [];
        foreach (string file in Directory.EnumerateFiles(_content, "*.xml", SearchOption.AllDirectories))
        {
            if (XDocument.Load(file).Root is { Name.LocalName: "Template" } root)
            {
                templates[Path.ChangeExtension(Path.GetRelativePath(_content, file), null).Replace('\\', '/')] = root;
            }
        }
        HashSet<string> parts = new(templates.Values.SelectMany(static root => root.Descendants().Attributes("file")).Select(static file => file.Value), StringComparer.OrdinalIgnoreCase);
        return [.. templates.Keys.Where(path => !parts.Contains(path) && FileSystemName.MatchesSimpleExpression(pattern, path)).Order()];
    }

    public int DrawAll(string folder, List<string> names)
    {
        Directory.CreateDirectory(folder);
        var index = new StringBuilder("<!doctype html><meta charset=utf-8><title>Gallery</title><style>body{background:#151014;color:#F6F1E8;font-family:sans-serif}img{width:48%;margin:4px}</style>\n");
        int failed = 0;
        foreach (string name in names)
        {
            string file = name.Replace('/', '-');
            bool drawn = Draw(name, Path.Combine(folder, $"{file}.png"), all: false) && Draw(name, Path.Combine(folder, $"{file}-all.png"), all: true);
            failed += drawn ? 0 : 1;
            index.Append($"<h2>{WebUtility.HtmlEncode(name)}</h2>").Append(drawn ? $"<img src=\"{file}.png\"><img src=\"{file}-all.png\">\n" : "<p>It can't be drawn; the console says why.\n");
        }
        File.WriteAllText(Path.Combine(folder, "index.html"), index.ToString());
        return failed;
    }

    /// <summary>As it opens, or with everything shown that is hidden at first.</summary>
    public bool Draw(string name, string file, bool all)
    {
        if (_assets.Get<Template>(name) is not { } template)
        {
            Console.Error.WriteLine($"There is no usable template {name}.");
            return false;
        }
        var root = new Node("Canvas", null, active: false);
        root.Add<UIBox>();
        root.Add<Canvas>();
        Node made;
        try
        {
            made = template.Create(root);
        }
        catch (Exception error)
        {
            Console.Error.WriteLine(error.Message);
            EngineObject.DestroyNow(root);
            return false;
        }
        StripCode(made);
        if (all)
        {
            Show(made);
        }
        root.ActiveSelf = true;
        for (int frame = 0; frame < 3; frame++)
        {
            _loop.Step(0.1f);
        }
        File.WriteAllBytes(file, _screen.Picture());
        Report(name, made);
        EngineObject.DestroyNow(root);
        return true;
    }

    /// <summary>Windows are drawn without their code, which would need a game around it.</summary>
    private static void StripCode(Node node)
    {
        foreach (Component component in node.Components.ToArray())
        {
            if (component is not (Graphic or Control) && component.GetType().Assembly != typeof(Node).Assembly)
            {
                EngineObject.DestroyNow(component);
            }
        }
        for (int i = 0; i < node.ChildCount; i++)
        {
            StripCode(node.Child(i));
        }
    }

    private static void Show(Node node)
    {
        node.ActiveSelf = true;
        for (int i = 0; i < node.ChildCount; i++)
        {
            Show(node.Child(i));
        }
    }

    /// <summary>What a picture shows poorly.</summary>
    private static void Report(string name, Node made)
    {
        foreach (Label label in made.AllBelow<Label>())
        {
            UIBox box = label.Box;
            if (label.Text.Length > 0 && (box.Size.X < 4 || (!label.Wrap && label.Preferred.X * label.Smallest > box.Size.X + 1)))
            {
                Console.WriteLine($"{name}: \"{label.Text}\" is wider than its place ({box.Size.X:0}).");
            }
        }
    }
}
