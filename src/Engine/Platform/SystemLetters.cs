using System.Globalization;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tiv.Engine;

/// <summary>
/// Linux's input methods write in the letters of the system's locale. Without one, or with one that isn't installed, those are
/// only English ones, and the window library ends the program at the first Korean syllable.
/// </summary>
internal static partial class SystemLetters
{
    private const int Everything = 0x1fbf;
    private const int LetterSet = 14;

    public static void Complete()
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }
        nint locale = newlocale(Everything, "", 0);
        if (locale == 0 || Marshal.PtrToStringUTF8(nl_langinfo_l(LetterSet, locale)) != "UTF-8")
        {
            _ = CultureInfo.CurrentUICulture; // the player's language stands in the same place, and is read only once
            SDL_setenv_unsafe("LC_ALL", "C.UTF-8", 1);
        }
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)] private static partial nint newlocale(int categories, string name, nint from);
    [LibraryImport("libc")] private static partial nint nl_langinfo_l(int item, nint locale);
}
