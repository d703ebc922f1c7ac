using System.Text.Json;

namespace Tiv.LocalWorld.Game;

/// <summary>All accounts and the rest of the saved world. The file is always replaced as a whole.</summary>
internal sealed class AccountFile
{
    private static readonly JsonSerializerOptions s_format = new()
    {
        WriteIndented = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        RespectNullableAnnotations = true,
    };
    private string? _path;

    public uint LastUid { get; set; } = 2000;
    public ulong LastThing { get; set; }
    public List<Account> Accounts { get; set; } = [];

    /// <summary>The sums of each class with which the characters' experience was counted; empty in older saves.</summary>
    public Dictionary<int, long[]> LevelSums { get; set; } = [];

    /// <summary>Parcels between players, and recent trades.</summary>
    public List<Parcel> Parcels { get; set; } = [];

    /// <summary>Empty until the first player enters the world.</summary>
    public List<Guild> Guilds { get; set; } = [];
    public List<Castle> Castles { get; set; } = [];

    /// <summary>Domains held by guilds that only appear in wars, with the number of the guild.</summary>
    public Dictionary<uint, uint> DomainsOfStrangers { get; set; } = [];

    /// <summary>Players' comments on items, with their votes.</summary>
    public List<Comment> Comments { get; set; } = [];

    /// <summary>Offers of players and neighbours at both markets.</summary>
    public List<Offer> Offers { get; set; } = [];

    /// <summary>Number of gifts in each pot since it was last emptied.</summary>
    public Dictionary<uint, int> Gifts { get; set; } = [];

    public static AccountFile Read(string? path)
    {
        AccountFile file = new();
        if (path != null)
        {
            SafeFile.Read(path, content => file = JsonSerializer.Deserialize<AccountFile>(content, s_format) ?? file);
        }
        file._path = path;
        file.Accounts.ForEach(static account => account.JoinShelves());
        return file;
    }

    public uint NextUid() => ++LastUid;
    public ulong NextThing() => ++LastThing;

    /// <param name="begin">Gives a new account its first belongings.</param>
    public Account Find(string user, Action<Account>? begin = null)
    {
        Account? account = Accounts.Find(known => known.User == user);
        if (account == null)
        {
            account = new Account { Uid = NextUid(), User = user };
            begin?.Invoke(account);
            Accounts.Add(account);
        }
        return account;
    }

    public bool HasName(string name) =>
        Accounts.Exists(account => account.Characters.Exists(character => character.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    public void Save()
    {
        if (_path != null)
        {
            SafeFile.Write(_path, JsonSerializer.SerializeToUtf8Bytes(this, s_format));
        }
    }
}
