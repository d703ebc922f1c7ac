/*
 * Checks the templates of windows against the code, texts and drawings that they refer to.
 * EveryTemplateBinds creates them inactive and looks for broken references, missing hints and red
 * dots that lead nowhere, while EveryTextFits opens them with samples and measures the texts.
 * EveryNameHasItsDrawing compares the list of names and the tables with the sprites. The tests set
 * static state, such as the language, the samples and the told dots, so the order of setting and
 * resetting matters.
 */
using System.Xml.Linq;
using Tiv.Content;

namespace Tiv;

public class TemplateTests
{
    /// <summary>Icons that need no hint, because their meaning is clear. Crossed-out icons get their hints from the code.</summary>
    private static readonly string[] s_clear =
    [
        "glyph.close", "glyph.back", "glyph.left", "glyph.right", "glyph.up", "glyph.down",
        "glyph.plus", "glyph.minus", "glyph.check", "glyph.info", "glyph.slash",
    ];

    /// <summary>Signals without a red dot: a button that is only visible while something waits, and a page without news.</summary>
    private static readonly UISignal.ESignalType[] s_withoutDot =
        [UISignal.ESignalType.Sub_GuildNameChange, UISignal.ESignalType.Tab_SeasonRanking];

    /// <summary>
    /// All classes, fields, blocks, styles, drawings and texts of the templates have to exist, and each red dot has to lead
    /// somewhere. The failure lists all errors.
    /// </summary>
    [Fact]
    public void EveryTemplateBinds()
    {
        string content = ContentFolder.Find();
        AssetStore assets = GameAssets.Open(content);
        SortedDictionary<string, XElement> templates = WindowSamples.Templates(content);
        Assert.NotEmpty(templates);
        HashSet<string> whole = [.. WindowSamples.Whole(templates)];
        var texts = new PlayerTexts();
        texts.Read(Path.Combine(content, "texts"));
        // Finds texts that would stay the same in each language, because they are no key. "Close
        // all" is one unless it is a key; "OK" has no small letter and "12/30" begins with no
        // letter, so both pass, as does an empty text.
        bool IsPlainEnglish(string text) =>
            text.Length > 0
                && char.IsAsciiLetter(text[0])
                && text.Any(char.IsAsciiLetterLower)
                && !texts.Windows.ContainsKey(text)
                && !Enum.TryParse<CLocalization.SYS_KEY_TYPE>(text, out _);
        List<string> faults = [];
        HashSet<UISignal.ESignalType> dots = [];
        var asleep = new Node("Templates", null, active: false); // inactive, because the windows' own code needs a running game
        foreach ((string path, XElement root) in templates)
        {
            if ((string?)root.Attribute("path") is { } told && !told.Equals(path, StringComparison.OrdinalIgnoreCase))
            {
                faults.Add($"{path} calls itself {told}.");
            }
            if (!whole.Contains(path))
            {
                continue; // tested with the windows that contain it
            }
            // An error in one template becomes a line in the list, so that the others are still
            // tested.
            try
            {
                Node made = (assets.Get<Template>(path) ?? throw new FileNotFoundException($"{path} can't be read.")).Create(asleep);
                // Dots are collected from all templates before they are judged below, because a
                // dot on one window may lead to another window.
                dots.UnionWith(made.AllBelow<UISignal>().Select(static dot => dot.SignalType));
                if (path.StartsWith("ui/", StringComparison.Ordinal) && !path.StartsWith("ui/Gallery/", StringComparison.Ordinal))
                {
                    faults.AddRange(made.AllBelow<Control>()
                        .Where(IsRiddle)
                        .Select(control => $"{path}: nobody says what {control.Node.Name} does; it needs a hint."));
                    faults.AddRange(made.AllBelow<LocalText>()
                        .Select(static text => text.LocalKey)
                        .Concat(made.AllBelow<Control>().Select(static control => control.Hint ?? ""))
                        .Where(IsPlainEnglish).Select(text => $"{path} says \"{text}\" in every language."));
                }
                EngineObject.DestroyNow(made);
            }
            catch (Exception error)
            {
                faults.Add(error.Message);
            }
        }
        // A signal is at fault if no template shows it, but a dot that appears on the way to it is
        // shown. Players would then follow a red dot and find nothing. A signal whose way isn't
        // shown either does no harm and is left out.
        faults.AddRange(Enum.GetValues<UISignal.ESignalType>()
            .Except([.. dots, .. s_withoutDot])
            .Where(dot => Lights(dot).Overlaps(dots))
            .Select(static dot => $"{dot} lights a button, and nothing behind it."));
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The red dots that appear on the way to this one.</summary>
    private static HashSet<UISignal.ESignalType> Lights(UISignal.ESignalType dot)
    {
        // ToldDots is shared, so it has to be emptied afterwards, or the next signal would seem to
        // light the dots of this one too. The result can contain the signal itself, which doesn't
        // matter to the caller, as it only asks about signals that no template shows.
        CNetData.s_Instance.ToldDots.Add(dot);
        HashSet<UISignal.ESignalType> lit = [.. Enum.GetValues<UISignal.ESignalType>().Where(UISignal.IsSignal)];
        CNetData.s_Instance.ToldDots.Clear();
        return lit;
    }

    /// <summary>In every window, texts and samples have to fit into their places and be readable when it opens.</summary>
    [Theory]
    [InlineData("English")]
    [InlineData("Korean")]
    public void EveryTextFits(string language)
    {
        // Language and resolution apply to the whole program, and are set before texts are loaded
        // and windows are opened.
        CLocalization.LanguageIndex = Enum.Parse<CLocalization.ELanguage>(language);
        App.Resolution = new Vector2(1280, 720);
        TestWorld.LoadSystemTexts();
        TestWorld.LoadTables();
        string content = ContentFolder.Find();
        List<string> faults = [];
        UILook.ShowSamples = true;
        try
        {
            AssetStore assets = GameAssets.Open(content);
            foreach (string path in WindowSamples.Whole(WindowSamples.Templates(content)))
            {
                Node root = WindowSamples.Open(assets.Get<Template>(path)!);
                // The window has to be active and run for a moment before it is measured, since it
                // was not yet shown in its opened state.
                root.ActiveSelf = true;
                WorldFixture.Run(0.05f);
                IEnumerable<string> faint = path.StartsWith("ui/Gallery/", StringComparison.Ordinal) ? [] : TextFit.Faint(root);
                faults.AddRange(TextFit.Faults(root).Concat(faint).Select(fault => $"{path}: {fault}."));
                EngineObject.DestroyNow(root);
            }
        }
        finally
        {
            // Samples are switched off even after an error, or later tests would see them in their
            // windows.
            UILook.ShowSamples = false;
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// A control is a riddle if it shows icons but has neither a hint nor a label, and none of its
    /// icons is in s_clear. One clear icon is enough: with "glyph.slash" on top, any other icon
    /// passes. Only null counts as a missing hint, so an empty one set on purpose passes too.
    /// </summary>
    private static bool IsRiddle(Control control)
    {
        string[] signs = [.. control.Node.AllBelow<Picture>()
            .Select(static picture => picture.Sprite?.Name ?? "")
            .Where(static name => name.StartsWith("glyph.", StringComparison.Ordinal))];
        return control.Hint == null && signs.Length > 0 && !signs.Any(s_clear.Contains) && !control.Node.AllBelow<Label>().Any();
    }

    [Fact]
    public void EveryNameHasItsDrawing()
    {
        string content = ContentFolder.Find();
        GameAssets.Open(content);
        // Lines that don't split into exactly two parts, such as headings, are skipped. A name
        // that is listed twice makes ToDictionary throw.
        Dictionary<string, string> names = File.ReadLines(Path.Combine(content, "art/names.txt"))
            .Select(static line => line.Split(" = "))
            .Where(static parts => parts.Length == 2)
            .ToDictionary(static parts => parts[0], static parts => parts[1]);
        Assert.NotEmpty(names);
        Assert.DoesNotContain(names.Keys, static name => !Sprites.Has(name));

        TestWorld.LoadTables();
        string[] icons = [.. CGameTable.ItemData.GetKeyList().Select(static item => CGameTable.ItemData.GetValue(item)!.m_Icon_Img)];
        // the icons of cards are drawn from the creatures themselves
        string[] undrawn = [.. icons.Where(static icon =>
            !icon.StartsWith("card-", StringComparison.Ordinal) && Sprites.Get(icon) == null)];
        Assert.Empty(undrawn);

        // Gives the drawings, not the names, of all entries that begin with one of the starts, so
        // two names for one drawing appear as a repetition.
        IEnumerable<string> Named(params string[] starts) =>
            names.Where(name => starts.Any(start => name.Key.StartsWith(start, StringComparison.Ordinal)))
                .Select(static name => name.Value);
        // Within each of these lists, a drawing may occur only once, but two lists may share one.
        // Two talents of the same class and category need different icons, while talents of
        // different categories may look alike.
        IEnumerable<string>[] seenTogether = [icons, Named("ICON_ITEM_", "UI_Icon_Ranking_"), Named("ICON_GuildMark_"),
            .. CGameTable.TalentTreeSlot.GetKeyList()
                .Select(CGameTable.TalentTreeSlot.GetValue)
                .GroupBy(static talent => (talent.Class, talent.Category), static talent => talent.IconPath)];
        // otherwise two different things would look the same
        Assert.DoesNotContain(seenTogether.SelectMany(static list => list.CountBy(static icon => icon)), static icon => icon.Value > 1);
    }
}
