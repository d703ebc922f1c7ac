/*
 * Reads file sizes and free disk space, and writes sizes for players.
 */
using System.Globalization;

namespace Tiv;

internal static class StreamHelper
{
    /// <summary>
    /// A missing file gives -1, which tells it from an empty one with 0.
    /// </summary>
    public static long GetFileSizeByte(string path) => File.Exists(path) ? new FileInfo(path).Length : -1;

    /// <summary>"1.00 KB": whole numbers of the largest unit that is passed.</summary>
    public static string SizeToString(long size)
    {
        (long number, string unit) = size switch
        {
            > 1 << 30 => (size >> 30, "GB"),
            > 1 << 20 => (size >> 20, "MB"),
            > 1 << 10 => (size >> 10, "KB"),
            _ => (size, "Byte"),
        };
        // The shift has already dropped the fraction, so the decimals are zeros: 1536 gives 1.00
        // KB. Exactly 1024 doesn't pass the limit and stays in bytes.
        return string.Create(CultureInfo.CurrentCulture, $"{number:N2} {unit}");
    }
}

internal static class DriveSpaceHelper
{
    /// <summary>Free bytes where downloads go.</summary>
    public static long AvailableSpaceInBytes()
    {
        try
        {
            // The full path is needed because a relative one doesn't name its drive.
            return new DriveInfo(Path.GetFullPath(PathHelper.DataFolder)).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Logger.Warning($"The free space is unknown: {error.Message}");
            return long.MaxValue; // the download itself will tell
        }
    }
}
