/*
 * Looks up texts by key from two sources: system texts, which Load reads from XML into a
 * dictionary, and the game's localisation table. GetValue asks the table first, then the system
 * texts, and finally returns the key itself, so a missing text shows up as its name. GetSysValue
 * reads the system texts alone and falls back to English. Format and Pair build on GetValue and
 * fill in parameters. LanguageIndex selects the column of the system texts and the culture used
 * for numbers.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Tiv;

/// <summary>The texts of all screens, in the chosen language. A few system texts are built in, all others come from the localisation table.</summary>
[Lasts(Life.Program)]
internal static class CLocalization
{
    /// <summary>
    /// One array per key, indexed by ELanguage and always ELanguage.MAX long. Until Load has run it
    /// is empty, and GetSysValue(key) answers with key names.
    /// </summary>
    private static readonly Dictionary<SYS_KEY_TYPE, string[]> s_dicSysLocalization = [];

    /// <summary>In the order of <see cref="ELanguage"/>.</summary>
    private static readonly string[] s_cultures =
        ["ko-KR", "en-US", "zh-CN", "zh-TW", "ja-JP", "id-ID", "th-TH", "ru-RU", "es-ES", "pt-BR"];

    /// <summary>
    /// The numbers index s_cultures and the text arrays, and the names are the XML elements that
    /// Load reads. A new language therefore goes before MAX, with its culture at the same position.
    /// </summary>
    public enum ELanguage
    {
        Korean, English, ChineseS, ChineseT, Japanese, Indonesian, Thai, Russian, Spanish, Portuguesa, MAX,
    }

    /// <summary>
    /// Load matches these names against LocalKey, and GetValue against the keys it is given, so
    /// renaming a member cuts it off from its text.
    /// </summary>
    public enum SYS_KEY_TYPE
    {
        GameTitle,
        Language,
        OkButton,
        CancelButton,
        CloseButton,
        YesButton,
        NoButton,
        UpdateButton,
        SkipButton,
        QuitButton,
        MsgGameQuit,
        MsgCantConnectServer,
        MsgNewUpdate,
        MsgEndUpdate,
        MsgNotConnectServer,
        MsgConnectServerNotice,
        MsgServerReconnect,
        MsgDownload,
        MsgDownloadFail,
        MsgNetDisconnected,
        MsgOutofStorage,
        MsgServerDisconnected,
        MsgNoAnswer,
        MsgWebDisconnected,
        MsgWebConnectedError,
        MsgWebCharDisconnected,
        MsgWebCharConnectedError,
        MsgLanguageSelect,
        MessageBoxTitle,
        MessageBoxDownloadAsk,
        MessageBoxDownloadWarning,
        MessageBoxDownload,
        MsgComingSoon,
        MsgComingSoonServerIntegration,
        MsgProjectClose,
        MsgResourceVersion,
        LoadingStart,
        VersionCheck,
        BundleDownloadCheck,
        Loading,
        LoadScene,
        BtnSkipEnglish,
        ReadExternalStorage,
        AgreeButton,
        DeclineButton,
        Text_MiniGame_Btn,
        Text_Minigame_Download_Guide,
        Text_MiniGame_Start,
        Text_MiniGame_Easy,
        Text_MiniGame_Normal,
        Text_MiniGame_Hard,
        Text_MiniGame_Desc_01,
        Text_MiniGame_Desc_02,
        Text_MiniGame_Time,
        Text_MiniGame_Clear,
        Text_MiniGame_Close,
        Text_MiniGame_Restart,
        MsgBrokenFiles,
        MsgStartFailed,
        MsgStartFull,
        MsgStartFolder,
        MsgStartNoFolder,
        MsgStartSettings,
        MsgStartDisplay,
        MsgStartDriver,
        MsgStartLibrary,
        MsgStartFonts,
        MsgStartPort,
        MsgStartTwice,
        MsgStartHeld,
        MakingWorld,
        MakingPeople,
        MakingPictures,
        MakingSounds,
        MakingTale,
        MakingOnce,
        GuideWalk,
        GuideFight,
        GuideTalk,
        RetryButton,
        MAX,
    }

    /// <summary>Also sets the format of numbers and dates, whatever the computer's own setting is.</summary>
    public static ELanguage LanguageIndex
    {
        get;
        // MAX has no culture and would throw here. The culture set is the one Format later uses
        // through CurrentCulture.
        set
        {
            field = value;
            CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo(s_cultures[(int)value]);
        }
    }

    /// <summary>True for languages that put no spaces between words.</summary>
    public static bool IsChinese => LanguageIndex is ELanguage.ChineseS or ELanguage.ChineseT;

    public static string GetLanguage() => LanguageIndex.ToString();
    /// <summary>
    /// Korean wins if both server checks are true.
    /// </summary>
    public static string GetTableLanguage() => ProjectSetting.IsTaiwanServer() && !ProjectSetting.IsKoreaServer() ? "ChineseT" : "Korean";
    public static string GetLanguageText(ELanguage language) => GetSysValue(SYS_KEY_TYPE.Language, language);
    public static string GetMsgLanguageSelect(ELanguage language) => GetSysValue(SYS_KEY_TYPE.MsgLanguageSelect, language);

    /// <summary>
    /// Replaces all system texts. If a key occurs twice, the later entry wins.
    /// </summary>
    public static void Load(string xml)
    {
        s_dicSysLocalization.Clear();
        foreach (XElement entry in XDocument.Parse(xml).Descendants("TableNode"))
        {
            if (!Enum.TryParse(entry.Element("LocalKey")?.Value, out SYS_KEY_TYPE key))
            {
                Logger.Warning($"The system texts name \"{entry.Element("LocalKey")?.Value}\", which nothing shows.");
                continue;
            }
            // A language without an element gets an empty string, which keeps every array at full
            // length and lets GetSysValue recognise a missing translation.
            s_dicSysLocalization[key] =
            [
                .. Enumerable.Range(0, (int)ELanguage.MAX).Select(language => entry.Element(((ELanguage)language).ToString())?.Value ?? ""),
            ];
        }
    }

    /// <summary>
    /// A key without an entry gives its own name. With Thai chosen and no Thai text, the English
    /// one is returned, which may itself be empty.
    /// </summary>
    public static string GetSysValue(SYS_KEY_TYPE key) =>
        !s_dicSysLocalization.ContainsKey(key) ? key.ToString()
        : GetSysValue(key, LanguageIndex) is { Length: > 0 } text ? text
        : GetSysValue(key, ELanguage.English);

    /// <summary>A system text in any language; empty if it isn't translated.</summary>
    public static string GetSysValue(SYS_KEY_TYPE key, ELanguage language) =>
        s_dicSysLocalization.GetValueOrDefault(key)?[(int)language] ?? "";

    /// <summary>
    /// A table text takes precedence over a system text with the same key.
    /// </summary>
    public static string GetValue(string key)
    {
        if (IsExist(key))
        {
            return CGameTable.Localization.GetValue(key);
        }
        // TryParse also accepts numbers: "3" would become CancelButton. Comparing the name with
        // the key rejects that, so "3" comes back as "3".
        bool isOfSystem = Enum.TryParse(key, out SYS_KEY_TYPE known) && known.ToString() == key;
        return isOfSystem ? GetSysValue(known) : key;
    }

    /// <summary>The text of an enumeration's member; the member's name is its key.</summary>
    public static string GetValue<T>(T member) where T : struct, Enum => GetValue(member.ToString());
    /// <summary>
    /// Asks the table alone, so it is false for a key found just among the system texts.
    /// </summary>
    public static bool IsExist(string key) => CGameTable.Localization.IsKey(key);

    /// <summary>Writes a title and its value, such as "Time left: 3h". The title is the key of a text.</summary>
    public static string Pair(string title, object value) => Format("Text_Pair", GetValue(title), value);

    /// <summary>Fills the numbered places of a text. A text with faulty places is returned unchanged.</summary>
    public static string Format(string key, params object?[] parameters)
    {
        string text = GetValue(key);
        try
        {
            // Plurals and articles are fitted while the numbered places still stand, because
            // string.Format replaces them. CheckJongsung comes last, on the filled text: a Korean
            // particle depends on the final sound of the word before it, which may be a parameter.
            string fitted = StringHelper.FitArticles(StringHelper.FitPlurals(text, parameters), parameters);
            return StringHelper.CheckJongsung(string.Format(CultureInfo.CurrentCulture, fitted, parameters));
        }
        catch (FormatException)
        {
            // A text with {1} but a single parameter makes string.Format throw; the player then
            // sees the raw text.
            return text;
        }
    }
}
