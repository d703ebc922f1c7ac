using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Tiv.Content;

namespace Tiv;

/// <summary>Names that are written in one file and have to exist in another.</summary>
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
            else if (Frame(templates[window.Template]) is { } fills && fills != window.FillsScreen)
            {
                faults.Add($"{type.Name} has the frame of a {(fills ? "page" : "box")}, and its layer says otherwise.");
            }
            if (window.ByNumberOnly == (window.Button.Length > 0 || Regex.IsMatch(code, $@"<{type.Name}>\(|\bUI_UID\.{window.Uid}\b")))
            {
                faults.Add(window.ByNumberOnly ? $"{type.Name} is opened, and says that it isn't." : $"Nothing opens {type.Name}.");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Whether a template has the frame of a page. Null for windows without a frame, or with one of their own.</summary>
    private static bool? Frame(XElement template)
    {
        string? frame = template.Elements()
            .Where(static part => part.Attribute("class") == null)
            .Select(static part => part.Name.LocalName)
            .FirstOrDefault(static name => name is "WindowFrame" or "PopupFrame");
        return frame == null ? null : frame == "WindowFrame";
    }

    /// <summary>Buttons that the code tells apart by their names.</summary>
    [Fact]
    public void EveryNamedButtonIsKnownToCodeAndTemplates()
    {
        string content = ContentFolder.Find();
        string code = string.Join('\n', Code(Client).Values);
        string templates = string.Join('\n',
            Directory.EnumerateFiles(Path.Combine(content, "ui"), "*.xml", SearchOption.AllDirectories).Select(File.ReadAllText));
        PlayerTexts texts = Texts();
        IEnumerable<string> inCode = ButtonName().Matches(code).Select(static name => name.Value).Distinct();
        Assert.DoesNotContain(inCode,
            name => !templates.Contains(name, StringComparison.Ordinal) && !texts.Windows.ContainsKey(name[1..^1]));
        IEnumerable<string> inTemplates = ButtonKey().Matches(templates).Select(static name => name.Groups[1].Value).Distinct();
        Assert.DoesNotContain(inTemplates, name => !code.Contains($"\"{name}\"", StringComparison.Ordinal));
    }

    [Fact]
    public void TheListOfNamesIsTrue()
    {
        string content = ContentFolder.Find();
        string[] names = [.. ListedName()
            .Matches(File.ReadAllText(Path.Combine(content, "../docs/names.md")))
            .Select(static name => name.Groups[1].Value)];
        string code = string.Join('\n', Code(Path.Combine(Client, "..")).Values);
        Assert.NotEmpty(names);
        Assert.DoesNotContain(names,
            name => !code.Contains($"class {name}", StringComparison.Ordinal) && !File.Exists(Path.Combine(content, "ui", $"{name}.xml")));
    }

    /// <summary>The guides named lists that had long been called otherwise, so nobody could find them.</summary>
    [Fact]
    public void TheGuidesNameWhatExists()
    {
        string root = Path.Combine(Client, "../..");
        KeyValuePair<string, string>[] code = [.. Code(Path.Combine(root, "src")), .. Code(Path.Combine(root, "tests"))];
        IEnumerable<string> content = Directory.EnumerateFiles(ContentFolder.Find(), "*", SearchOption.AllDirectories);
        HashSet<string> words = [.. code.Select(static file => file.Value).Concat(content.Select(File.ReadAllText))
            .SelectMany(static text => Word().Matches(text))
            .Select(static word => word.Value)];
        string[] names = [.. ((string[])["CONTRIBUTING.md", "docs/how-it-works.md", "docs/behind-the-scenes.md"])
            .SelectMany(guide => CodeName().Matches(File.ReadAllText(Path.Combine(root, guide))))
            .Select(static name => name.Groups[1].Value)
            .Where(static name => name.Any(char.IsUpper) && !name.EndsWith("NAME", StringComparison.Ordinal)) // NAME stands for any name
            .Distinct()];
        Assert.NotEmpty(names);
        string[] gone = [.. names.Where(name => name.Split('.') is [var type, var member]
            ? !code.Any(file => Path.GetFileName(file.Key) == $"{name}.cs"
                || (Regex.IsMatch(file.Value, $@"\b(class|struct|record|enum) {type}\b") && Regex.IsMatch(file.Value, $@"\b{member}\b")))
            : !words.Contains(name))];
        Assert.Empty(gone);
    }

    /// <summary>If a key has no text, players see the key itself.</summary>
    [Fact]
    public void EveryKeyInCodeHasItsText()
    {
        PlayerTexts texts = Texts();
        HashSet<string> known = [.. texts.Windows.Keys, .. Enum.GetNames<CLocalization.SYS_KEY_TYPE>()];
        IEnumerable<string> written = Code(Client).Values
            .SelectMany(static code => TextCall().Matches(code))
            .Where(static call => !call.Value.Contains('$'))
            .SelectMany(static call => TextKey().Matches(call.Groups["key"].Value))
            .Select(static key => key.Groups[1].Value);
        IEnumerable<string> needed = Code(Client).Values
            .SelectMany(static code => NeedKey().Matches(code))
            .Select(static key => key.Groups[1].Value);
        IEnumerable<string> members = Worded().SelectMany(Enum.GetNames).Where(static member => !Unseen().IsMatch(member));
        string[] missing = [.. written.Concat(needed).Concat(members).Distinct().Where(key => !known.Contains(key))];
        Assert.True(missing.Length == 0, string.Join('\n', missing));
    }

    /// <summary>The mark over a guild's target had a name without a drawing, so nobody saw it.</summary>
    [Fact]
    public void NamesOfDrawingsThatCodePutsTogetherLeadSomewhere()
    {
        string drawings = File.ReadAllText(Path.Combine(ContentFolder.Find(), "art/names.txt"));
        string[] built = [.. Code(Client).Values
            .SelectMany(static code => DrawingName().Matches(code))
            .Select(static name => name.Groups[1].Value)];
        Assert.NotEmpty(built);
        Assert.DoesNotContain(built, name => !Regex.IsMatch(drawings, $"^{Hole().Replace(name, @"\w+")} =", RegexOptions.Multiline));
    }

    /// <summary>Words on one line have to come from one text with placeholders, because languages have different word orders.</summary>
    [Fact]
    public void NoWordsStandBesideATextInCode()
    {
        IEnumerable<string> glued = Code(Client)
            .Where(static file => !file.Key.Contains("Developer") && !file.Key.Contains("Boot"))
            .SelectMany(static file => Interpolated().Matches(file.Value))
            .Select(static text => text.Value)
            .Where(static text => TextCall().IsMatch(text) && Wording().IsMatch(Mark().Replace(Hole().Replace(text, ""), "")));
        Assert.Empty(glued);
    }

    /// <summary>Enumerations whose members are used as keys. They are found in the calls of the compiled program.</summary>
    private static IEnumerable<Type> Worded()
    {
        const BindingFlags All = BindingFlags.DeclaredOnly
            | BindingFlags.Instance
            | BindingFlags.Static
            | BindingFlags.Public
            | BindingFlags.NonPublic;
        const byte Call = 0x28;
        const int Generic = 0x2B;
        HashSet<Type> found = [];
        foreach (MethodBase method in typeof(CLocalization).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(All).Concat<MethodBase>(type.GetConstructors(All))))
        {
            byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
            for (int at = 0; at < code.Length - 4; at++)
            {
                int token = BitConverter.ToInt32(code, at + 1);
                if (code[at] == Call
                    && token >> 24 == Generic
                    && Resolve(method, token) is { Name: nameof(CLocalization.GetValue) } called
                    && called.DeclaringType == typeof(CLocalization))
                {
                    found.Add(called.GetGenericArguments()[0]);
                }
            }
        }
        return found;
    }

    private static MethodBase? Resolve(MethodBase method, int token)
    {
        try
        {
            return method.Module.ResolveMethod(token, method.DeclaringType!.GetGenericArguments(),
                method.IsGenericMethod ? method.GetGenericArguments() : null);
        }
        catch (ArgumentException)
        {
            return null; // these bytes only look like a token
        }
    }

    private static PlayerTexts Texts()
    {
        var texts = new PlayerTexts();
        texts.Read(Path.Combine(ContentFolder.Find(), "texts"));
        return texts;
    }

    /// <summary>"This item is locked" was also said of a stone that was worn: a sentence for two reasons is wrong for one of them.</summary>
    [Fact]
    public void EachReasonOfAGreyedButtonHasItsOwnSentence() =>
        Assert.Empty(Code(Client).SelectMany(static file => ReasonForTwo().Matches(file.Value).Select(reason => $"{file.Key}: {reason}")));

    /// <summary>Refusals that were shown like news came too late, and seemed to belong to the next attempt.</summary>
    [Fact]
    public void EveryRefusalIsSaidAsOne()
    {
        PlayerTexts texts = Texts();
        IEnumerable<string> told = Code(Client)
            .SelectMany(static file => ToldOtherwise().Matches(file.Value))
            .Select(static call => call.Value);
        Assert.DoesNotContain(told, call => CalledRefusal().IsMatch(call)
            || Key().Matches(call)
                .Any(key => texts.Windows.TryGetValue(key.Groups[1].Value, out string[]? text) && WordsOfARefusal().IsMatch(text[0])));
    }

    /// <summary>The layers below the windows may not use them, except for a few of their enumerations. The same applies to the local world.</summary>
    [Theory]
    [InlineData("../LocalWorld")]
    [InlineData("Rules")]
    [InlineData("Core")]
    [InlineData("Tables")]
    [InlineData("State")]
    [InlineData("Net")]
    public void LowerLayersNameNoWindow(string folder) =>
        Assert.DoesNotContain(Code(Path.Combine(Client, folder)), static file => WindowName().IsMatch(file.Value));

    private static Dictionary<string, string> Code(string folder) =>
        Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllText);

    /// <summary>A call of Needs whose condition is "A &amp;&amp; B", outside of brackets. It should be a call for A, "??", and one for B.</summary>
    [GeneratedRegex(@"\bNeeds\.(?!Choice)\w+\((?:[^()&,]|\((?>[^()]+|\((?<inner>)|\)(?<-inner>))*(?(inner)(?!))\))*&&")]
    private static partial Regex ReasonForTwo();

    [GeneratedRegex(@"\[Window\(UI_UID\.\w+|GetWindow<\w+>\("
        + @"|\b(IsVisible|IsWindow|GetWindow|CloseWindow|DestroyWindow)\(UI_UID\.\w+|UI_UID\.\w+ =>")]
    private static partial Regex ThatOnlyAsks();

    /// <summary>Finds the first argument of a call, up to a comma or bracket outside of quotes.</summary>
    [GeneratedRegex(@"(?<![\w.])(CLocalization\.)?(GetValue|Format|Pair)\((?<key>([^"",()]|""[^""]*"")*)")]
    private static partial Regex TextCall();

    /// <summary>Finds keys in code. Beginnings of keys and compared values are left out.</summary>
    [GeneratedRegex(@"(?<![$=] ?)""([A-Za-z]\w*)""(?! *\+)")]
    private static partial Regex TextKey();

    /// <summary>Finds the reasons that are shown if a requirement isn't met.</summary>
    [GeneratedRegex(@"Needs\.That\([^;]*?(?:, |\? |: )""(\w+)""")]
    private static partial Regex NeedKey();

    /// <summary>Members of enumerations that players never see.</summary>
    [GeneratedRegex(@"NONE$|MAX$|not_?use|^ITES_|^TC_SEASON_|^EOT_ACTIVITY_START$", RegexOptions.IgnoreCase)]
    private static partial Regex Unseen();

    [GeneratedRegex(@"\$""([^""\\{]|\\.|\{\{|\{([^{}""]|""([^""\\]|\\.)*"")*\})*""")]
    private static partial Regex Interpolated();

    [GeneratedRegex(@"\{([^{}""]|""([^""\\]|\\.)*"")*\}")]
    private static partial Regex Hole();

    [GeneratedRegex(@"\$""(UI_(\w|\{[^{}]*\})*\{[^{}]*\}\w*)""")]
    private static partial Regex DrawingName();

    [GeneratedRegex(@"<[^<>]*>|\\.|^\$")]
    private static partial Regex Mark();

    [GeneratedRegex(@"\p{L}|:")]
    private static partial Regex Wording();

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

    /// <summary>A name in a guide, such as `CMapManager.Rules`. Names of files and projects are left out.</summary>
    [GeneratedRegex(@"`([A-Za-z_]\w*(?:\.(?!(?:cs|txt|xml|md|Tests)`)\w+)?)`")]
    private static partial Regex CodeName();

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();

    [GeneratedRegex(@"\bkey=""(Btn_\w+)""")]
    private static partial Regex ButtonKey();

    [GeneratedRegex(@"\bCUI(?!TextHelper\b)[A-Z]\w+\b(?!\.E[A-Z])")]
    private static partial Regex WindowName();
}
