using Tiv.Content;
using Tiv.Engine;
using static Tiv.CLocalization;

namespace Tiv.Desktop;

/// <summary>Tells the player why the game can't start and what to do: in the terminal, and in a message box for players without one.</summary>
internal static class StartFault
{
    /// <param name="box">Whether to show a message box, because a player sits at the screen.</param>
    public static int Tell(Exception fault, bool box)
    {
        SYS_KEY_TYPE key = Advice(fault);
        if (key == SYS_KEY_TYPE.MsgStartFailed)
        {
            Console.Error.WriteLine(fault); // an unexpected error, so its developers need the details
        }
        return Tell(key, key == SYS_KEY_TYPE.MsgStartLibrary ? "" : fault.Message, box);
    }

    public static int Tell(SYS_KEY_TYPE key, string details, bool box)
    {
        if (GetSysValue(key) == key.ToString())
        {
            ReadTexts();
        }
        string text = GetSysValue(key) is var known && known != key.ToString()
            ? known
            : "Some of the game's files are missing. Please install it again.";
        string english = GetSysValue(key, ELanguage.English);
        Console.Error.WriteLine(details.Length == 0 ? text : $"{text}\n{details}");
        if (box)
        {
            string[] parts = [text, english, details]; // also in English, because some systems can't show Korean letters in message boxes
            SystemBox.Show(ProjectSetting._PRODUCTNAME_ENG_, string.Join("\n\n", parts.Where(static part => part.Length > 0).Distinct()));
        }
        return 1;
    }

    /// <summary>
    /// Loads the texts that tell of errors at the start. They are in the system's language, because the player's choice
    /// isn't known yet.
    /// </summary>
    public static void ReadTexts()
    {
        try
        {
            LanguageIndex = ProjectSetting.DefultLanguage;
            Load(System.Text.Encoding.UTF8.GetString(SystemTexts.Write(Path.Combine(ContentFolder.Find(), "texts", "system.txt"))));
        }
        catch (Exception missing) when (missing is IOException or UnauthorizedAccessException or SourceFault)
        {
            EngineLog.Warn(missing.Message);
        }
    }

    private static SYS_KEY_TYPE Advice(Exception fault) => fault switch
    {
        _ when fault.GetBaseException() is DllNotFoundException => SYS_KEY_TYPE.MsgStartLibrary,
        PlatformException { Fault: PlatformFault.Display } => SYS_KEY_TYPE.MsgStartDisplay,
        PlatformException { Fault: PlatformFault.Drawing } => SYS_KEY_TYPE.MsgStartDriver,
        PlatformException { Fault: PlatformFault.Port } => SYS_KEY_TYPE.MsgStartPort,
        SettingsFault => SYS_KEY_TYPE.MsgStartSettings,
        _ when SafeFile.IsHeld(fault.GetBaseException()) => SYS_KEY_TYPE.MsgStartHeld,
        FileNotFoundException or DirectoryNotFoundException => SYS_KEY_TYPE.MsgBrokenFiles,
        _ => SafeFile.Why(fault.GetBaseException()) switch
        {
            DiskTrouble.Full => SYS_KEY_TYPE.MsgStartFull,
            DiskTrouble.Refused => SYS_KEY_TYPE.MsgStartFolder,
            _ => SYS_KEY_TYPE.MsgStartFailed,
        },
    };
}
