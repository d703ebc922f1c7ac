using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;

namespace Tiv.Engine;

/// <summary>Why the disk takes nothing.</summary>
public enum DiskTrouble
{
    None,
    Full,

    /// <summary>Read-only, somebody else's, or gone.</summary>
    Refused,
}

/// <summary>
/// What lasts longer than the program is read and written here. Files are replaced whole: a crash or a full disk leaves the old
/// content, and what the disk refuses is written as soon as it can be. Only a file whose content is broken begins anew.
/// </summary>
public static class SafeFile
{
    private const int Patience = 3000;
    private const int Pause = 100;

    /// <summary>How Linux and macOS, and Windows, say that a disk is full.</summary>
    private static readonly int[] FullDisk = [28, unchecked((int)0x80070070), unchecked((int)0x80070027)];

    /// <summary>How Windows, Linux and macOS say that somebody else holds a file.</summary>
    private static readonly int[] HeldFile = [unchecked((int)0x80070020), unchecked((int)0x80070021), 11, 35];

    private static readonly Lock Turn = new();
    private static readonly Dictionary<string, byte[]> Waiting = [];
    private static readonly HashSet<string> Unread = [];

    /// <summary>Why something still waits to be saved.</summary>
    public static DiskTrouble Trouble { get; private set; }

    /// <summary>Files that could not be read and were kept under these names, until somebody has told the player.</summary>
    public static ConcurrentQueue<string> Kept { get; } = new();

    public static DiskTrouble Why(Exception error) =>
        error is IOException && FullDisk.Contains(error.HResult) ? DiskTrouble.Full : error is IOException or UnauthorizedAccessException ? DiskTrouble.Refused : DiskTrouble.None;

    /// <summary>Another program has the file, which is no fault of the disk.</summary>
    public static bool IsHeld(Exception error) => error is IOException && HeldFile.Contains(error.HResult);

    /// <summary>Until it is disposed nobody else can hold the same; raises an error that <see cref="IsHeld"/> when somebody does.</summary>
    public static FileStream Hold(string path) => new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <summary>
    /// False when there is none, or its content is broken: then it is kept under another name. One that can't be opened, such as
    /// by a backup that runs, is waited for. Who still can't open it gets the disk's error, and must not write a new one.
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

    /// <summary>Whole and on the disk, also if the power fails right afterwards.</summary>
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
                // somebody else may be about to let go of it
            }
        }
    }

    /// <summary>Broken content is never written over: it stays beside the new one, under a name of its own.</summary>
    private static void SetAside(string path, Exception why)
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
            WriteThrough(beside, content);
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
