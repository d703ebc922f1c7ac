using System.Text.Json;

namespace Tiv.LocalWorld.Game;

/// <summary>All accounts in one file that is replaced whole.</summary>
internal sealed class AccountFile
{
    private static readonly JsonSerializerOptions Format = new()
    {
        WriteIndented = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        RespectNullableAnnotations = true,
    };
    private string? _path;

    public uint LastUid { get; set; } = 2000;
    public ulong LastThing { get; set; }
    public List<Account> Accounts { get; set; } = [];

    /// <summary>Between all players, and what was traded lately.</summary>
    public List<Parcel> Parcels { get; set; } = [];

    /// <summary>Empty until the first player comes into the world.</summary>
    public List<Guild> Guilds { get; set; } = [];
    public List<Castle> Castles { get; set; } = [];

    /// <summary>Domains held by guilds that only come for wars, with the number of the guild.</summary>
    public Dictionary<uint, uint> DomainsOfStrangers { get; set; } = [];

    /// <summary>On things: what players wrote, and what they voted for.</summary>
    public List<Comment> Comments { get; set; } = [];

    /// <summary>At both markets, of players and neighbours.</summary>
    public List<Offer> Offers { get; set; } = [];

    /// <summary>In each pot since it was emptied last.</summary>
    public Dictionary<uint, int> Gifts { get; set; } = [];

    public static AccountFile Read(string? path)
    {
        AccountFile file = new();
        if (path != null)
        {
            SafeFile.Read(path, content => file = JsonSerializer.Deserialize<AccountFile>(content, Format) ?? file);
        }
        file._path = path;
        file.Accounts.ForEach(static account => account.JoinShelves());
        return file;
    }

    public uint NextUid() => ++LastUid;
    public ulong NextThing() => ++LastThing;

    /// <param name="begin">Gives a new account what it begins with.</param>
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

    public bool HasName(string name) => Accounts.Exists(account => account.Characters.Exists(character => character.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));

    public void Save()
    {
        if (_path != null)
        {
            SafeFile.Write(_path, JsonSerializer.SerializeToUtf8Bytes(this, Format));
        }
    }
}
