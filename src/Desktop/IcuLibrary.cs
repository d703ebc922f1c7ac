using System.Globalization;
using System.Runtime.InteropServices;

namespace Tiv.Desktop;

/// <summary>The runtime sorts by the rules of languages with ICU, and ends the program where a Linux system hasn't got it. The game can do without.</summary>
internal static class IcuLibrary
{
    private const int Oldest = 50;
    private const int Newest = 100;

    private static readonly string[] s_locales = ["LC_ALL", "LC_MESSAGES", "LANG"];

    /// <summary>Comes before everything else: the runtime decides when a text is first compared or written.</summary>
    public static void DoWithout()
    {
        if (OperatingSystem.IsLinux() && !IsInstalled())
        {
            AppContext.SetSwitch("System.Globalization.Invariant", true);
            AppContext.SetSwitch("System.Globalization.PredefinedCulturesOnly", false);
            CultureInfo.CurrentUICulture = new CultureInfo(Language()); // the runtime no longer asks for it, and the first start speaks it
        }
    }

    /// <summary>Such as "ko" of "ko_KR.UTF-8".</summary>
    private static string Language()
    {
        string locale = s_locales.Select(Environment.GetEnvironmentVariable).FirstOrDefault(static found => !string.IsNullOrEmpty(found)) ?? "";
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
