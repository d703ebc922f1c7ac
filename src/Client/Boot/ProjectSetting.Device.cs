using System.Text;
using Microsoft.Win32;

namespace Tiv;

/// <summary>The device that the game runs on.</summary>
internal static partial class ProjectSetting
{
    private const string DeviceKey = "DeviceUniqueIdentifier";

    public static string PlatformName => OperatingSystem.IsMacOS() ? "OSX" : OperatingSystem.IsWindows() ? "Windows" : "none";

    /// <summary>Identifies this device to a service. Every service sees a different number, so that they can't recognise the same player.</summary>
    public static string DeviceUniqueIdentifier => SystemNumber() is { Length: > 0 } number
        ? KeyGenerateHelper.GenerateKeySHA256(Encoding.UTF8.GetBytes(ServerAuthUrl + number))[..32]
        : KeptNumber();

    private static string? SystemNumber()
    {
        try
        {
            return OperatingSystem.IsWindows()
                ? Registry.GetValue(@"HKEY_LOCAL_MACHINE\SOFTWARE\Microsoft\Cryptography", "MachineGuid", null) as string
                : OperatingSystem.IsLinux() ? File.ReadAllText("/etc/machine-id").Trim()
                : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return null;
        }
    }

    /// <summary>A random number, saved for good. Used where the system has no number of its own.</summary>
    private static string KeptNumber()
    {
        IPreferences kept = Preferences.Current;
        if (!kept.Has(DeviceKey))
        {
            kept.Set(DeviceKey, Guid.NewGuid().ToString("N"));
        }
        return kept.Get(DeviceKey, "");
    }
}
