using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>
/// Asks Linux's usual sound server whether it can be without any device. If so, the window library's own driver for it
/// would end the program when it asks for the default device, and another driver has to be used.
/// </summary>
internal static unsafe partial class SoundServer
{
    private const string Library = "libpulse.so.0";

    /// <summary>The module of the server that provides a silent device when the last real one is gone.</summary>
    private const string Substitute = "module-always-sink";

    private const int Ready = 4;
    private const int Running = 0;

    /// <summary>False if there is no such server, or if it always has a device.</summary>
    public static bool MayHaveNoDevice()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _))
        {
            return false;
        }
        nint loop = pa_mainloop_new();
        nint context = pa_context_new(pa_mainloop_get_api(loop), "tiv");
        bool substitute = false;
        bool answered = pa_context_connect(context, 0, 0, 0) >= 0
            && Wait(loop, () => pa_context_get_state(context) < Ready)
            && pa_context_get_state(context) == Ready;
        if (answered)
        {
            nint asked = pa_context_get_module_info_list(context, &Hear, &substitute);
            answered = Wait(loop, () => pa_operation_get_state(asked) == Running);
            pa_operation_unref(asked);
        }
        pa_context_disconnect(context);
        pa_context_unref(context);
        pa_mainloop_free(loop);
        return answered && !substitute;
    }

    private static bool Wait(nint loop, Func<bool> goesOn)
    {
        while (goesOn())
        {
            if (pa_mainloop_iterate(loop, 1, 0) < 0)
            {
                return false;
            }
        }
        return true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(nint context, Module* module, int end, bool* substitute) =>
        *substitute |= end == 0 && Marshal.PtrToStringUTF8(module->Name) == Substitute;

    /// <summary>The first fields of the server's description of a module.</summary>
    private readonly record struct Module(uint Index, nint Name);

    [LibraryImport(Library)] private static partial nint pa_mainloop_new();
    [LibraryImport(Library)] private static partial nint pa_mainloop_get_api(nint loop);
    [LibraryImport(Library)] private static partial int pa_mainloop_iterate(nint loop, int block, nint result);
    [LibraryImport(Library)] private static partial void pa_mainloop_free(nint loop);
    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] private static partial nint pa_context_new(nint api, string name);
    [LibraryImport(Library)] private static partial int pa_context_connect(nint context, nint server, int flags, nint api);
    [LibraryImport(Library)] private static partial int pa_context_get_state(nint context);
    [LibraryImport(Library)] private static partial void pa_context_disconnect(nint context);
    [LibraryImport(Library)] private static partial void pa_context_unref(nint context);
    [LibraryImport(Library)]
    private static partial nint pa_context_get_module_info_list(nint context,
        delegate* unmanaged[Cdecl]<nint, Module*, int, bool*, void> hear, bool* substitute);
    [LibraryImport(Library)] private static partial int pa_operation_get_state(nint operation);
    [LibraryImport(Library)] private static partial void pa_operation_unref(nint operation);
}
