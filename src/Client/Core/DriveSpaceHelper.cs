namespace Tiv;

internal static class DriveSpaceHelper
{
    /// <summary>Free bytes on the drive for downloads.</summary>
    public static long AvailableSpaceInBytes()
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(PathHelper.DataFolder)).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Logger.Warning($"The free space is unknown: {error.Message}");
            return long.MaxValue; // the download itself will fail if it is full
        }
    }
}
