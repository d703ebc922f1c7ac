using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;

namespace Tiv.Engine;

/// <summary>Why the disk doesn't accept a file.</summary>
public enum DiskTrouble
{
    None,
    Full,

    /// <summary>The folder is read-only, belongs to another user or is gone.</summary>
    Refused,
}

/// <summary>
/// Reads and writes all files that are kept when the program ends. A file is always replaced as a whole, so that a
/// crash or a full disk leaves the old content.
/// </summary>
public static class SafeFile
{
    private const int Patience = 3000;
    private const int Pause = 100;

    /// <summary>The error codes for a full disk on Linux and macOS, and on Windows.</summary>
    private static readonly int[] s_fullDisk = [28, unchecked((int)0x80070070), unchecked((int)0x80070027)];

    /// <summary>The error codes for a file that another program holds, on Windows, Linux and macOS.</summary>
    private static readonly int[] s_heldFile = [unchecked((int)0x80070020), unchecked((int)0x80070021), 11, 35];

    private static readonly Lock s_turn = new();
    private static readonly Dictionary<string, byte[]> s_waiting = [];
    private static readonly HashSet<string> s_unread = [];

    /// <summary>Why files are still waiting to be written.</summary>
    public static DiskTrouble Trouble { get; private set; }

    /// <summary>Names under which unreadable files were kept. They stay in this list until the player has been told.</summary>
    public static ConcurrentQueue<string> Kept { get; } = new();

    public static DiskTrouble Why(Exception error) =>
        error is IOException && s_fullDisk.Contains(error.HResult) ? DiskTrouble.Full
        : error is IOException or UnauthorizedAccessException ? DiskTrouble.Refused
        : DiskTrouble.None;

    /// <summary>Whether the error means that another program is using the file. The disk is fine then.</summary>
    public static bool IsHeld(Exception error) => error is IOException && s_heldFile.Contains(error.HResult);

    /// <summary>
    /// Locks a file until the result is disposed of. If another program has locked it, this throws an error for which
    /// <see cref="IsHeld"/> is true.
    /// </summary>
    public static FileStream Hold(string path) => new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <summary>
    /// Reads a file. False if it doesn't exist, or if its content is broken, in which case it is kept under another
    /// name. Throws if the file can't be opened for a while; the caller must not write a new one then.
    /// </summary>
    public static bool Read(string path, Action<byte[]> take)
    {
        if (Content(path) is not { } content)
        {
            return false;
        }
        try
        {
            take(content);
            return true;
        }
        catch (Exception broken) when (broken is JsonException or FormatException or CryptographicException or InvalidOperationException)
        {
            SetAside(path, broken);
            return false;
        }
    }

    /// <summary>False if the disk refuses the file; writing it is then tried again automatically.</summary>
    public static bool Write(string path, ReadOnlySpan<byte> content)
    {
        lock (s_turn)
        {
            if (Replace(path, content))
            {
                s_waiting.Remove(path);
                WriteWaiting();
                return true;
            }
            if (s_waiting.Count == 0)
            {
                _ = TryAgain();
            }
            s_waiting[path] = content.ToArray();
            return false;
        }
    }

    /// <summary>Returns only when all of the content is on the disk, so that it survives a power failure.</summary>
    public static void WriteThrough(string path, ReadOnlySpan<byte> content)
    {
        using FileStream stream = File.Create(path);
        stream.Write(content);
        stream.Flush(flushToDisk: true);
    }

    private static byte[]? Content(string path)
    {
        for (long end = Environment.TickCount64 + Patience; ; Thread.Sleep(Pause))
        {
            try
            {
                return File.ReadAllBytes(path);
            }
            catch (Exception none) when (none is FileNotFoundException or DirectoryNotFoundException)
            {
                return null;
            }
            catch (Exception closed) when (closed is IOException or UnauthorizedAccessException && Environment.TickCount64 < end)
            {
                // the other program may release the file in a moment
            }
        }
    }

    /// <summary>Keeps a file with broken content under another name, so that it is never overwritten.</summary>
    private static void SetAside(string path, Exception why)
    {
        EngineLog.Warn($"{Path.GetFileName(path)} can't be read and begins anew: {why.Message}");
        lock (s_turn)
        {
            s_unread.Add(path);
            MoveUnread(path);
        }
    }

    private static async Task TryAgain()
    {
        while (true)
        {
            await Task.Delay(Patience).ConfigureAwait(false);
            lock (s_turn)
            {
                WriteWaiting();
                if (s_waiting.Count == 0)
                {
                    return;
                }
            }
        }
    }

    private static void WriteWaiting()
    {
        foreach (string path in s_waiting.Keys.ToArray())
        {
            if (Replace(path, s_waiting[path]))
            {
                s_waiting.Remove(path);
            }
        }
        Trouble = s_waiting.Count == 0 ? DiskTrouble.None : Trouble;
    }

    private static bool Replace(string path, ReadOnlySpan<byte> content)
    {
        string beside = path + ".new";
        try
        {
            if (s_unread.Contains(path) && !MoveUnread(path))
            {
                return false;
            }
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            WriteThrough(beside, content);
            File.Move(beside, path, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!s_waiting.ContainsKey(path))
            {
                EngineLog.Error($"{Path.GetFileName(path)} could not be saved, the old one stays: {error.Message}");
            }
            Trouble = Why(error);
            RemoveRest(beside);
            return false;
        }
    }

    /// <summary>Removes a half-written file, which would take up space on a full disk.</summary>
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
            // the file has been removed meanwhile
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warn($"{Path.GetFileName(path)} can't be set aside: {error.Message}");
            Trouble = Why(error);
            return false;
        }
        return s_unread.Remove(path);
    }
}
