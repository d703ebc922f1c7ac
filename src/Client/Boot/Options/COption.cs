/*
 * Keeps the player's options in static properties and moves them between memory, the options file
 * and the graphics settings. The static constructor lists the properties that have the Option
 * attribute, together with their first values, and Save, Read and Reset all walk that one list.
 * Load comes first: it picks the default language, reads the file if there is one and applies the
 * result. After a change, Save writes everything, applies it and raises Changed. The language and
 * the chat macros aren't in the list, so they are written and read by separate code.
 */
using System.Globalization;
using System.Reflection;

namespace Tiv;

/// <summary>The player's options, saved in one encrypted file. Each option's attribute names its key there.</summary>
[Lasts(Life.Program)]
internal static partial class COption
{
    /// <summary>
    /// Read ignores a file with another number, so changing this makes players start again with the
    /// first values.
    /// </summary>
    private const uint OPTION_VERSION = 19080200;
    private const string OPTION_FILENAME = "option.dat";
    private const string SECTION_NAME = "option";
    private const string Chatting = "chatting";
    private const string GuildContents = "guildcontents";
    private const string MacroKey = "ChatMacro";
    private const int Macros = 10;

    /// <summary>
    /// The first value also tells Parse which type to read, so it must not be null.
    /// </summary>
    private static readonly (PropertyInfo Option, OptionAttribute Place, object Default)[] s_options;

    private static bool s_blLoad;

    /// <summary>Remembers the first value of every option. Runs before any of them can change.</summary>
    static COption() => s_options =
        [.. typeof(COption).GetProperties(BindingFlags.Static | BindingFlags.Public)
            .Select(static option => (option, place: option.GetCustomAttribute<OptionAttribute>()!))
            .Where(static entry => entry.place != null)
            .Select(static entry => (entry.option, entry.place, entry.option.GetValue(null)!))];

    /// <summary>Raised after each saved change.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>True at the first start: there was no options file yet.</summary>
    public static bool FistStart { get; private set; }

    /// <summary>Loads the options; only the first call does anything.</summary>
    public static void Load()
    {
        if (s_blLoad)
        {
            return;
        }
        // Set before the file is read, because Read keeps this language if the file has none or
        // one out of range.
        CLocalization.LanguageIndex = ProjectSetting.DefultLanguage;
        string path = PathHelper.CachPath(OPTION_FILENAME);
        // Must be asked before Read, which may move a damaged file away; that case would then look
        // like a first start.
        FistStart = !File.Exists(path);
        if (FistStart)
        {
            Preferences.Current.Clear();
            if (Quality.HasCard)
            {
                BeginWithCard();
            }
        }
        else
        {
            Read(path);
        }
        s_blLoad = true;
        if (!FistStart && !File.Exists(path))
        {
            Save(); // the damaged file was set aside; without a new one, the next start would count as the first and forget all preferences
        }
        Apply();
    }

    /// <summary>
    /// Listeners of Changed run last, when the file is written and the graphics settings already
    /// follow the new values.
    /// </summary>
    public static void Save()
    {
        var file = new ConfigFile(bEncrypt: true);
        file.SetUInt("Version", OPTION_VERSION, SECTION_NAME);
        file.SetInt("Language", (int)CLocalization.LanguageIndex, SECTION_NAME);
        foreach ((PropertyInfo option, OptionAttribute place, _) in s_options)
        {
            // The invariant culture keeps the text the same on every computer. Enum members are
            // written by name, so renaming a member makes its saved value unreadable.
            file.SetValue(place.Name ?? option.Name, Convert.ToString(option.GetValue(null), CultureInfo.InvariantCulture)!, place.Section);
        }
        foreach ((int slot, string macro) in m_dicChatMacro)
        {
            file.SetValue(MacroKey + slot, macro, Chatting);
        }
        file.SaveFile(PathHelper.CachPath(OPTION_FILENAME));
        Apply();
        Changed.Raise();
    }

    /// <summary>Resets all options to their first values.</summary>
    public static void Reset()
    {
        // Changes memory only: the file stays as it is, and neither Apply nor Changed runs.
        foreach ((PropertyInfo option, _, object value) in s_options)
        {
            option.SetValue(null, value);
        }
        m_dicChatMacro.Clear();
        // Lets the next Load read the file again.
        s_blLoad = false;
    }

    private static void Read(string path)
    {
        ConfigFile file = ConfigFile.Own(path);
        // A file without a version counts as 0 and is refused as well. The options then keep their
        // present values, and the old file stays until the next Save.
        if (file.ToUInt("Version", 0, SECTION_NAME) != OPTION_VERSION)
        {
            return;
        }
        var language = (CLocalization.ELanguage)file.ToInt("Language", (int)CLocalization.LanguageIndex, SECTION_NAME);
        if (language is >= 0 and < CLocalization.ELanguage.MAX)
        {
            CLocalization.LanguageIndex = language;
        }
        foreach ((PropertyInfo option, OptionAttribute place, object value) in s_options)
        {
            if (Parse(file.GetValue(place.Name ?? option.Name, place.Section), value) is { } kept)
            {
                option.SetValue(null, kept);
            }
        }
        // Slots count from 1 to 10, with keys from "ChatMacro1" to "ChatMacro10". Empty texts are
        // skipped, so such a slot gets no entry.
        for (int slot = 1; slot <= Macros; slot++)
        {
            if (file.GetValue(MacroKey + slot, Chatting) is { Length: > 0 } macro)
            {
                m_dicChatMacro[slot] = macro;
            }
        }
        // Has to follow the loop, which may just have restored such a value. INPLACE and whatever
        // lies above it are never taken over from a file.
        if (AutoHuntingSearchScopeType >= EAutoHuntingSearchScopeType.INPLACE)
        {
            AutoHuntingSearchScopeType = EAutoHuntingSearchScopeType.NEARNESS;
        }
    }

    /// <summary>Null if the text can't be read; the option then keeps its value.</summary>
    private static object? Parse(string text, object standard) => standard switch
    {
        bool => bool.TryParse(text, out bool flag) ? flag : null,
        int => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : null,
        _ => Enum.TryParse(standard.GetType(), text, out object? member) && Enum.IsDefined(standard.GetType(), member) ? member : null,
    };

    /// <summary>
    /// Hands the options to the graphics code, which doesn't see a changed property until this
    /// runs. One option, PostProcess, drives both Glow and Graded.
    /// </summary>
    private static void Apply()
    {
        SetFrameRate();
        SetGraphicTexture();
        SetGraphicShadow();
        SetGraphicResolution();
        Quality.Glow = Quality.Graded = PostProcess;
        Quality.Grass = EtcEffect;
    }

    [AttributeUsage(AttributeTargets.Property)]
    public sealed class OptionAttribute(string? name = null) : Attribute
    {
        /// <summary>
        /// Null means that the property's own name is the key.
        /// </summary>
        public string? Name => name;
        public string Section { get; init; } = SECTION_NAME;
    }
}
