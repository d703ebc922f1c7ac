namespace Tiv;

internal static partial class CGameTable
{
    public static CLocalName LocalName { get; } = new();
    public static CLocal Localization { get; } = new();
    public static CLocalWorldName LocalWorldName { get; } = new();

    private const string UnknownWorld = "NoName";

    /// <summary>Texts in the player's language. A row has the key and the text.</summary>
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

    /// <summary>The texts of windows.</summary>
    internal sealed class CLocal : CTextTable<string>;

    /// <summary>The names of things. An unknown key is returned unchanged.</summary>
    internal sealed class CLocalName : CTextTable<string>
    {
        public override string GetValue(string key) => IsKey(key) ? base.GetValue(key) : key;
    }

    /// <summary>The names of worlds. The file is the same for all languages and refers to the table of names.</summary>
    internal sealed class CLocalWorldName : TableNodeDictionary<int, SLocalWorldName>
    {
        public new string GetValue(int key) => IsKey(key) ? base.GetValue(key).text : UnknownWorld;

        /// <summary>The world's name in the player's language, or the given one if the table doesn't have it.</summary>
        public string NameOf(int world, string told) => IsKey(world) ? base.GetValue(world).text : told;
    }

    internal struct SLocalWorldName
    {
        [Cell] public int number;
        [Cell(LocalName = true)] public string text;
    }
}
