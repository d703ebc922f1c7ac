using System.Text;
using Microsoft.Win32;

namespace Tiv;

/// <summary>The device that the game runs on.</summary>
internal static partial class ProjectSetting
{
    private const string DeviceKey = "DeviceID";
    private static string? s_strDevice;

    public static string PlatformName => OperatingSystem.IsMacOS() ? "OSX" : OperatingSystem.IsWindows() ? "Windows" : "none";

    /// <summary>The same at every start. Nobody can tell the system's own number from it.</summary>
    public static string DeviceUniqueIdentifier => s_strDevice ??= SystemNumber() is { Length: > 0 } number
        ? KeyGenerateHelper.GenerateKeySHA256(Encoding.UTF8.GetBytes(_PRODUCTNAME_ENG_ + number))[..32]
        : KeptNumber();

    /// <summary>Desktop systems name no address; the identifier stands for it.</summary>
    public static string DeviceMacAddr => DeviceUniqueIdentifier;

    private static string? SystemNumber()
    {
        try
        {
            return OperatingSystem.IsWindows() ? Registry.GetValue(@"HKEY_LOCAL_MACHINE\SOFTWARE\Microsoft\Cryptography", "MachineGuid", null) as string
                : OperatingSystem.IsLinux() ? File.ReadAllText("/etc/machine-id").Trim() : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return null;
        }
    }

    /// <summary>Made once, where the system has none.</summary>
    private static string KeptNumber()
    {
        IPreferences kept = Preferences.Current;
        if (!kept.Has(DeviceKey))
        {
            kept.Set(DeviceKey, Guid.NewGuid().ToString("N"));
            kept.Save();
        }
        return kept.Get(DeviceKey, "");
    }
}
