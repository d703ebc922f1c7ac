namespace Tiv;

internal static partial class CGameUtility
{
    /// <summary>The size of the whole display, not of the window.</summary>
    public static (short Width, short Height, short Dpi) GetDeviceOriginResolution() =>
        (Short(App.Display.X), Short(App.Display.Y), Short(App.DisplayDpi));

    private static short Short(float value) => (short)Math.Clamp(value, 0, short.MaxValue);
}
