using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Tiv.Content;

namespace Tiv;

/// <summary>Names that are written in one place and have to be found in another.</summary>
public partial class NameTests
{
    private static string Client => Path.Combine(ContentFolder.Find(), "../src/Client");

    [Fact]
    public void EveryWindowHasItsTemplateAndAWayThere()
    {
        SortedDictionary<string, XElement> templates = WindowSamples.Templates(ContentFolder.Find());
        string code = ThatOnlyAsks().Replace(string.Join('\n', Code(Client).Values), "");
        List<string> faults = [];
        foreach (Type type in typeof(CUIWindow).Assembly.GetTypes())
        {
            if (type.GetCustomAttribute<WindowAttribute>() is not { Layer: not Layer.None } window)
            {
                continue;
            }
            if ((string?)templates.GetValueOrDefault(window.Template)?.Attribute("class") != type.Name)
            {
                faults.Add($"{window.Template} is no template of {type.Name}.");
            }
            if (window.ByNumberOnly == (window.Button.Length > 0 || Regex.IsMatch(code, $@"<{type.Name}>\(|\bUI_UID\.{window.Uid}\b")))
            {
                faults.Add(window.ByNumberOnly ? $"{type.Name} is opened, and says that it isn't." : $"Nothing opens {type.Name}.");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Buttons that code tells apart by their names.</summary>
    [Fact]
    public void EveryNamedButtonIsKnownToCodeAndTemplates()
    {
        string content = ContentFolder.Find();
        string code = string.Join('\n', Code(Client).Values);
        string templates = string.Join('\n', Directory.EnumerateFiles(Path.Combine(content, "ui"), "*.xml", SearchOption.AllDirectories).Select(File.ReadAllText));
        var texts = new PlayerTexts();
        texts.Read(Path.Combine(content, "texts"));
        IEnumerable<string> inCode = ButtonName().Matches(code).Select(static name => name.Value).Distinct();
        Assert.DoesNotContain(inCode, name => !templates.Contains(name, StringComparison.Ordinal) && !texts.Windows.ContainsKey(name[1..^1]));
        IEnumerable<string> inTemplates = ButtonKey().Matches(templates).Select(static name => name.Groups[1].Value).Distinct();
        Assert.DoesNotContain(inTemplates, name => !code.Contains($"\"{name}\"", StringComparison.Ordinal));
    }

    [Fact]
    public void TheListOfNamesIsTrue()
    {
        string content = ContentFolder.Find();
        string[] names = [.. ListedName().Matches(File.ReadAllText(Path.Combine(content, "../docs/names.md"))).Select(static name => name.Groups[1].Value)];
        string code = string.Join('\n', Code(Path.Combine(Client, "..")).Values);
        Assert.NotEmpty(names);
        Assert.DoesNotContain(names, name => !code.Contains($"class {name}", StringComparison.Ordinal) && !File.Exists(Path.Combine(content, "ui", $"{name}.xml")));
    }

    /// <summary>Told as news, a refusal comes too late, or seems to be about the next try.</summary>
    [Fact]
    public void EveryRefusalIsSaidAsOne()
    {
        var texts = new PlayerTexts();
        texts.Read(Path.Combine(ContentFolder.Find(), "texts"));
        IEnumerable<string> told = Code(Client).SelectMany(static file => ToldOtherwise().Matches(file.Value)).Select(static call => call.Value);
        Assert.DoesNotContain(told, call => CalledRefusal().IsMatch(call)
            || Key().Matches(call).Any(key => texts.Windows.TryGetValue(key.Groups[1].Value, out string[]? text) && WordsOfARefusal().IsMatch(text[0])));
    }

    /// <summary>What lies below the windows knows none of them, only a few of their enumerations.</summary>
    [Theory]
    [InlineData("Core")]
    [InlineData("Tables")]
    [InlineData("State")]
    [InlineData("Net")]
    public void LowerLayersNameNoWindow(string folder) =>
        Assert.DoesNotContain(Code(Path.Combine(Client, folder)), static file => WindowName().IsMatch(file.Value));

    private static Dictionary<string, string> Code(string folder) => Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllText);

    [GeneratedRegex(@"\[Window\(UI_UID\.\w+|GetWindow<\w+>\(|\b(IsVisible|IsWindow|CanTell|GetWindow|CloseWindow|DestroyWindow)\(UI_UID\.\w+|UI_UID\.\w+ =>")]
    private static partial Regex ThatOnlyAsks();

    [GeneratedRegex(@"(CNotice\.(Show|Log)|\bAnnounce|TellInBox)\([^;]*;")]
    private static partial Regex ToldOtherwise();

    [GeneratedRegex(@"""(ERR_|msg_err|server_error)|\b(refusal|reason|why)\b")]
    private static partial Regex CalledRefusal();

    [GeneratedRegex(@"\b(can't|couldn't|may not|not enough|already|too (low|far|many|little|soon))\b")]
    private static partial Regex WordsOfARefusal();

    [GeneratedRegex(@"""(\w+)""")]
    private static partial Regex Key();

    [GeneratedRegex(@"""Btn_\w+""")]
    private static partial Regex ButtonName();

    [GeneratedRegex(@"(?<=\|.*)`([\w/]+)`")]
    private static partial Regex ListedName();

    [GeneratedRegex(@"\bkey=""(Btn_\w+)""")]
    private static partial Regex ButtonKey();

    [GeneratedRegex(@"\bCUI[A-Z]\w+\b(?!\.E[A-Z])")]
    private static partial Regex WindowName();
}
