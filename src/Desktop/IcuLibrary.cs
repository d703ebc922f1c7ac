using System.Globalization;
using System.Runtime.InteropServices;

namespace Tiv.Desktop;

/// <summary>
/// Lets the game run on Linux systems without the ICU library, with which the runtime sorts text. Without it the
/// runtime would end the program, although the game doesn't need it.
/// </summary>
internal static class IcuLibrary
{
    private const int Oldest = 50;
    private const int Newest = 100;

    private static readonly string[] s_locales = ["LC_ALL", "LC_MESSAGES", "LANG"];

    /// <summary>Has to be called first, because the runtime decides when it first compares or formats a text.</summary>
    public static void DoWithout()
    {
        if (OperatingSystem.IsLinux() && !IsInstalled())
        {
            AppContext.SetSwitch("System.Globalization.Invariant", true);
            AppContext.SetSwitch("System.Globalization.PredefinedCulturesOnly", false);
            // without ICU the runtime doesn't ask for the system's language, but the first start needs it
            CultureInfo.CurrentUICulture = new CultureInfo(Language());
        }
    }

    /// <summary>The language of the system, for example "ko" from "ko_KR.UTF-8".</summary>
    private static string Language()
    {
        string locale = s_locales.Select(Environment.GetEnvironmentVariable).FirstOrDefault(static found => !string.IsNullOrEmpty(found))
            ?? "";
        string language = locale.Split('_', '.', '@')[0];
        return language.Length is 2 or 3 && language.All(char.IsAsciiLetterLower) ? language : "";
    }

    private static bool IsInstalled()
    {
        for (int version = Newest; version >= Oldest; version--)
        {
            if (NativeLibrary.TryLoad($"libicuuc.so.{version}", out _))
            {
                return true;
            }
        }
        return false;
    }
}
