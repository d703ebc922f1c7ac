using System.Runtime.InteropServices;

namespace Tiv.Desktop;

/// <summary>The runtime sorts by the rules of languages with ICU, and ends the program where a Linux system hasn't got it. The game can do without.</summary>
internal static class IcuLibrary
{
    private const int Oldest = 50;
    private const int Newest = 100;

    /// <summary>Comes before everything else: the runtime decides when a text is first compared or written.</summary>
    public static void DoWithout()
    {
        if (OperatingSystem.IsLinux() && !IsInstalled())
        {
            AppContext.SetSwitch("System.Globalization.Invariant", true);
            AppContext.SetSwitch("System.Globalization.PredefinedCulturesOnly", false);
        }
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
