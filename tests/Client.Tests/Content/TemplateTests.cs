using System.Xml.Linq;
using Tiv.Content;

namespace Tiv;

public class TemplateTests
{
    /// <summary>Every template finds its classes, fields, blocks, styles, drawings and texts; the failure lists all that don't.</summary>
    [Fact]
    public void EveryTemplateBinds()
    {
        string content = ContentFolder.Find();
        IAssets? before = Scenes.Assets;
        AssetStore assets = GameAssets.Open(content);
        Dictionary<string, XElement> templates = new(StringComparer.OrdinalIgnoreCase);
        foreach (string file in Directory.EnumerateFiles(content, "*.xml", SearchOption.AllDirectories))
        {
            if (XDocument.Load(file).Root is { Name.LocalName: "Template" } root)
            {
                templates[Path.ChangeExtension(Path.GetRelativePath(content, file), null).Replace('\\', '/')] = root;
            }
        }
        Assert.NotEmpty(templates);
        HashSet<string> parts = new(templates.Values.SelectMany(static root => root.Descendants().Attributes("file")).Select(static file => file.Value), StringComparer.OrdinalIgnoreCase);
        Scenes.Assets = before; // other tests bring their own
        var texts = new PlayerTexts();
        texts.Read(Path.Combine(content, "texts"));
        bool IsPlainEnglish(string text) => text.Length > 0 && char.IsAsciiLetter(text[0]) && text.Any(char.IsAsciiLetterLower) && !texts.Windows.ContainsKey(text) && !Enum.TryParse<CLocalization.SYS_KEY_TYPE>(text, out _);
        List<string> faults = [];
        var asleep = new Node("Templates", null, active: false); // the windows' own code needs a game around it
        foreach ((string path, XElement root) in templates)
        {
            if ((string?)root.Attribute("path") is { } told && !told.Equals(path, StringComparison.OrdinalIgnoreCase))
            {
                faults.Add($"{path} calls itself {told}.");
            }
            if (parts.Contains(path))
            {
                continue; // bound with the windows that take it in
            }
            try
            {
                Node made = (assets.Get<Template>(path) ?? throw new FileNotFoundException($"{path} can't be read.")).Create(asleep);
                if (path.StartsWith("ui/", StringComparison.Ordinal) && !path.StartsWith("ui/Gallery/", StringComparison.Ordinal))
                {
                    faults.AddRange(made.AllBelow<LocalText>(inactiveToo: true).Where(text => IsPlainEnglish(text.LocalKey)).Select(text => $"{path} says \"{text.LocalKey}\" in every language."));
                }
                EngineObject.DestroyNow(made);
            }
            catch (Exception error)
            {
                faults.Add(error.Message);
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void EveryNameHasItsDrawing()
    {
        string content = ContentFolder.Find();
        IAssets? before = Scenes.Assets;
        GameAssets.Open(content);
        Scenes.Assets = before;
        string[] names = [.. File.ReadLines(Path.Combine(content, "art/names.txt")).Where(static line => line.Contains(" = ", StringComparison.Ordinal)).Select(static line => line.Split(" = ")[0])];
        Assert.NotEmpty(names);
        Assert.DoesNotContain(names, static name => !Sprites.Has(name));

        TestWorld.LoadTables();
        IEnumerable<string> icons = CGameTable.ItemData.GetKeyList().Select(static item => CGameTable.ItemData.GetValue(item)!.m_Icon_Img).Distinct();
        Assert.DoesNotContain(icons, static icon => !icon.StartsWith("card-", StringComparison.Ordinal) && Sprites.Get(icon) == null); // cards are drawn from the creatures themselves
    }
}
