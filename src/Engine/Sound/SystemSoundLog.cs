using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>Silences Linux's sound library: without a sound card it writes a dozen lines to the terminal, where one of ours is enough.</summary>
internal static unsafe partial class SystemSoundLog
{
    public static void Quiet()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out _))
        {
            SetHandler(&Ignore);
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int code, byte* format) { }
}
