using System.Text.Json;
using Tiv.Engine;

namespace Tiv.LocalWorld.Game;

/// <summary>A character as the world keeps it.</summary>
internal sealed class Character
{
    public uint Uid { get; set; }
    public string Name { get; set; } = "";
    public byte Class { get; set; } = 2;
    public byte Hair { get; set; }
    public byte Slot { get; set; }
    public byte Level { get; set; } = 1;
    public long Exp { get; set; }
    public long Gold { get; set; }
    public uint Map { get; set; } = 4;
    public long Created { get; set; }
    public long LoggedOff { get; set; } = -1;

    /// <summary>Unix seconds at which it goes for good; 0 when it stays.</summary>
    public long Deletion { get; set; }
}

internal sealed class Account
{
    public uint Uid { get; set; }
    public string User { get; set; } = "";
    public int Session { get; set; }
    public uint LastPlayer { get; set; }
    public int Diamonds { get; set; } = 1000;
    public List<Character> Characters { get; set; } = [];
}

/// <summary>All accounts in one file that is replaced whole.</summary>
internal sealed class AccountFile
{
    private static readonly JsonSerializerOptions Format = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private string? _path;

    public uint LastUid { get; set; } = 1000;
    public List<Account> Accounts { get; set; } = [];

    public static AccountFile Read(string? path, Action<string> log)
    {
        AccountFile file = new();
        if (path != null && File.Exists(path))
        {
            try
            {
                file = JsonSerializer.Deserialize<AccountFile>(File.ReadAllBytes(path)) ?? file;
            }
            catch (Exception error) when (error is JsonException or IOException)
            {
                log($"The saved characters can't be read; the file stays as {Path.GetFileName(path)}.damaged: {error.Message}");
                File.Move(path, path + ".damaged", overwrite: true);
            }
        }
        file._path = path;
        return file;
    }

    public uint NextUid() => ++LastUid;

    public Account Find(string user)
    {
        Account? account = Accounts.Find(known => known.User == user);
        if (account == null)
        {
            account = new Account { Uid = NextUid(), User = user };
            Accounts.Add(account);
        }
        return account;
    }

    public bool HasName(string name) => Accounts.Exists(account => account.Characters.Exists(character => character.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    public void Save()
    {
        if (_path != null)
        {
            SafeFile.Write(_path, JsonSerializer.SerializeToUtf8Bytes(this, Format));
        }
    }
}
