using System.Globalization;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Tiv.Engine;

/// <summary>
/// Sets the character set for Linux's input methods. Without an installed locale it would be English only, and the
/// window library would end the program at the first Korean syllable.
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
            // reads the player's language now, because it comes from the same setting and is read only once
            _ = CultureInfo.CurrentUICulture;
            SDL_setenv_unsafe("LC_ALL", "C.UTF-8", 1);
        }
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint newlocale(int categories, string name, nint from);
    [LibraryImport("libc")] private static partial nint nl_langinfo_l(int item, nint locale);
}
