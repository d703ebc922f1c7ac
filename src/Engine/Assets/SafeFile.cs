namespace Tiv.Engine;

/// <summary>Replaces files whole: a crash or a full disk leaves the old content.</summary>
public static class SafeFile
{
    /// <summary>False, with a line in the log, when the disk refuses.</summary>
    public static bool Write(string path, ReadOnlySpan<byte> content)
    {
        string beside = path + ".new";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            using (FileStream stream = File.Create(beside))
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }
            File.Move(beside, path, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"{Path.GetFileName(path)} could not be saved, the old one stays: {error.Message}");
            return false;
        }
    }
}
