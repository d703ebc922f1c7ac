namespace Tiv;

internal static partial class CGameTable
{
    public static CLocalName LocalName { get; } = new();
    public static CLocal Localization { get; } = new();
    public static CLocalWorldName LocalWorldName { get; } = new();

    private const string UnknownWorld = "NoName";

    /// <summary>Texts in the player's language: the key, then the text.</summary>
    internal abstract class CTextTable<TKey> : TableNodeDictionary<TKey, string> where TKey : notnull
    {
        protected override string ReadData(TKey key)
        {
            if (SetPosition(key) is not { } reader)
            {
                return "";
            }
            reader.ReadBytes();
            return reader.ReadString();
        }
    }

    /// <summary>Texts of the windows.</summary>
    internal sealed class CLocal : CTextTable<string>;

    /// <summary>Names of things; an unknown key is its own name.</summary>
    internal sealed class CLocalName : CTextTable<string>
    {
        public override string GetValue(string key) => IsKey(key) ? base.GetValue(key) : key;
    }

    /// <summary>The file is the same for all languages; the names are looked up.</summary>
    internal sealed class CLocalWorldName : TableNodeDictionary<int, SLocalWorldName>
    {
        public new string GetValue(int key) => IsKey(key) ? base.GetValue(key).text : UnknownWorld;

        /// <summary>In the player's language, if the table has it.</summary>
        public string NameOf(int world, string told) => IsKey(world) ? base.GetValue(world).text : told;
    }

    internal struct SLocalWorldName
    {
        [Cell] public int number;
        [Cell(LocalName = true)] public string text;
    }
}
