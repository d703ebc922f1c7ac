using System.Collections.Concurrent;

namespace Tiv.Engine;

/// <summary>Why the disk takes nothing.</summary>
public enum DiskTrouble
{
    None,
    Full,

    /// <summary>Read-only, somebody else's, or gone.</summary>
    Refused,
}

/// <summary>Replaces files whole: a crash or a full disk leaves the old content. What the disk refuses is written as soon as it can be.</summary>
public static class SafeFile
{
    private const int Patience = 3000;

    /// <summary>How Linux and macOS, and Windows, say that a disk is full.</summary>
    private static readonly int[] FullDisk = [28, unchecked((int)0x80070070), unchecked((int)0x80070027)];

    private static readonly Lock Turn = new();
    private static readonly Dictionary<string, byte[]> Waiting = [];
    private static readonly HashSet<string> Unread = [];

    /// <summary>Why something still waits to be saved.</summary>
    public static DiskTrouble Trouble { get; private set; }

    /// <summary>Files that could not be read and were kept under these names, until somebody has told the player.</summary>
    public static ConcurrentQueue<string> Kept { get; } = new();

    public static DiskTrouble Why(Exception error) =>
        error is IOException && FullDisk.Contains(error.HResult) ? DiskTrouble.Full : error is IOException or UnauthorizedAccessException ? DiskTrouble.Refused : DiskTrouble.None;

    /// <summary>False when the disk refuses; it is tried again by itself.</summary>
    public static bool Write(string path, ReadOnlySpan<byte> content)
    {
        lock (Turn)
        {
            if (Replace(path, content))
            {
                Waiting.Remove(path);
                WriteWaiting();
                return true;
            }
            if (Waiting.Count == 0)
            {
                _ = TryAgain();
            }
            Waiting[path] = content.ToArray();
            return false;
        }
    }

    /// <summary>A file that can't be read is never written over: it stays beside the new one, under a name of its own.</summary>
    public static void SetAside(string path, Exception why)
    {
        EngineLog.Warn($"{Path.GetFileName(path)} can't be read and begins anew: {why.Message}");
        lock (Turn)
        {
            Unread.Add(path);
            MoveUnread(path);
        }
    }

    private static async Task TryAgain()
    {
        while (true)
        {
            await Task.Delay(Patience).ConfigureAwait(false);
            lock (Turn)
            {
                WriteWaiting();
                if (Waiting.Count == 0)
                {
                    return;
                }
            }
        }
    }

    private static void WriteWaiting()
    {
        foreach (string path in Waiting.Keys.ToArray())
        {
            if (Replace(path, Waiting[path]))
            {
                Waiting.Remove(path);
            }
        }
        Trouble = Waiting.Count == 0 ? DiskTrouble.None : Trouble;
    }

    private static bool Replace(string path, ReadOnlySpan<byte> content)
    {
        string beside = path + ".new";
        try
        {
            if (Unread.Contains(path) && !MoveUnread(path))
            {
                return false;
            }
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
            if (!Waiting.ContainsKey(path))
            {
                EngineLog.Error($"{Path.GetFileName(path)} could not be saved, the old one stays: {error.Message}");
            }
            Trouble = Why(error);
            RemoveRest(beside);
            return false;
        }
    }

    /// <summary>A full disk needs its room.</summary>
    private static void RemoveRest(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Info(error.Message);
        }
    }

    private static bool MoveUnread(string path)
    {
        string kept = path + ".damaged";
        for (int number = 2; File.Exists(kept); number++)
        {
            kept = $"{path}.damaged{number}";
        }
        try
        {
            File.Move(path, kept);
            Kept.Enqueue(kept);
        }
        catch (FileNotFoundException)
        {
            // somebody took it away
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warn($"{Path.GetFileName(path)} can't be set aside: {error.Message}");
            Trouble = Why(error);
            return false;
        }
        return Unread.Remove(path);
    }
}
