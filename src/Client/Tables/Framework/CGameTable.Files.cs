/*
 * Reads table files and walks through their rows. A table has two files: one with the rows, and
 * one ending in "_head" that starts with the number of rows and then gives the position, size, key
 * and second key of each. Walk moves an IndexReader over the index and hands it to the table's
 * callback for each row. A row with unreadable content is logged and left out, but a missing file
 * or a damaged index throws InvalidDataException, which Walk lets through.
 */
using System.Buffers.Text;
using System.Runtime.CompilerServices;
using System.Text;

namespace Tiv;

internal static partial class CGameTable
{
    public static string GetTablePath(string fileName) => $"{ProjectSetting.TablePath}/{fileName}";

    /// <summary>Reads a whole file. A missing table ends the game's loading, as nothing works without it.</summary>
    private static ReadOnlyMemory<byte> Contents(string fileName) =>
        Scenes.Assets?.Get<BytesAsset>(GetTablePath(fileName))?.Bytes
        ?? throw new InvalidDataException($"The table {fileName} is missing.");

    /// <summary>Base of all tables.</summary>
    internal abstract class Table
    {
        protected string Name { get; private set; } = "";

        public abstract void Load(string fileName, bool keepRows = true);

        /// <summary>Frees rows that can be read again; with <paramref name="blAll"/> all rows.</summary>
        public abstract void Clear(bool blAll);

        /// <summary>Passes all rows to the method, in the order of the index.</summary>
        private protected void Walk(string fileName, TakeRow take)
        {
            // Set before reading, as Broken uses it in its message. A table loaded from several
            // files keeps the name of the last one.
            Name = fileName;
            for (var index = new IndexReader(fileName, Contents(fileName), Contents(fileName + "_head")); index.Next();)
            {
                try
                {
                    // Only the callback is guarded. Errors from Next aren't caught here, as the
                    // places of further rows can't be relied on then.
                    take(in index);
                }
                catch (Exception error) when (error is FormatException or OverflowException)
                {
                    Broken(index.Text, error);
                }
            }
        }

        /// <summary>Logs a broken row and leaves it out.</summary>
        protected void Broken(string key, Exception error) =>
            Logger.Error($"The table {Name} has a broken row {key}, which is left out: {error.Message}");
    }

    /// <summary>
    /// The reader moves on after the call, so the callback has to take the key and Row out of it
    /// before returning.
    /// </summary>
    internal delegate void TakeRow(in IndexReader index);

    /// <summary>The place of a row in its file.</summary>
    internal readonly record struct RowPlace(ReadOnlyMemory<byte> Data, string SecondKey = "")
    {
        /// <summary>
        /// Creates a new reader on each access, so that reading starts at the row's first cell
        /// every time.
        /// </summary>
        public CTableReader Reader => new(Data);
    }

    internal ref struct IndexReader(string name, ReadOnlyMemory<byte> rows, ReadOnlyMemory<byte> index)
    {
        private readonly CTableReader _index = new(index);
        /// <summary>
        /// -1 until the first call of Next has read the number of rows, then the rows still to
        /// come.
        /// </summary>
        private int _left = -1;
        private ReadOnlySpan<byte> _key;
        private ReadOnlySpan<byte> _second;

        public ReadOnlyMemory<byte> Row { get; private set; }
        public readonly string Text => Encoding.UTF8.GetString(_key);
        public readonly string SecondText => _second.IsEmpty ? "" : Encoding.UTF8.GetString(_second);

        public bool Next()
        {
            if (_left < 0)
            {
                _left = Math.Max(_index.ReadInt32(), 0);
                // No rows at all is a valid empty table, but content without index entries means
                // that the two files don't match.
                if (_left == 0 && !rows.IsEmpty)
                {
                    throw new InvalidDataException($"The index of the table {name} knows none of its rows.");
                }
            }
            if (_left-- == 0)
            {
                // Undoes the step to -1, which would make another call read a row count again.
                _left = 0;
                return false;
            }
            int position, size;
            try
            {
                (position, size) = (_index.ReadInt32(), _index.ReadInt32());
                _key = _index.ReadBytes();
                _second = _index.ReadBytes();
            }
            catch (FormatException)
            {
                throw new InvalidDataException($"The index of the table {name} ends early.");
            }
            // The sizes are compared by subtraction, as position + size could overflow. With 100
            // bytes of rows and a size of 40, position 60 is the last one allowed.
            if (position < 0 || size < 0 || position > rows.Length - size)
            {
                throw new InvalidDataException($"The index of the table {name} points outside its rows.");
            }
            // A view into the file's memory, not a copy, so a kept row keeps the whole file in
            // memory.
            Row = rows.Slice(position, size);
            return true;
        }

        /// <summary>The row's key. Throws if it is invalid, so that the row is left out.</summary>
        public readonly TKey Key<TKey>() => Parse<TKey>(_key);
        public readonly TKey SecondKey<TKey>() => Parse<TKey>(_second);

        /// <summary>Reads whole numbers without creating texts, as large tables have hundreds of thousands of keys.</summary>
        private static TKey Parse<TKey>(ReadOnlySpan<byte> text)
        {
            if (typeof(TKey) == typeof(string))
            {
                return (TKey)(object)Encoding.UTF8.GetString(text);
            }
            long number = 0;
            // An empty key counts as 0. The parser stops at the first unsuitable character, so the
            // used length is compared too; otherwise "12a" would pass as 12.
            if (!text.IsEmpty && (!Utf8Parser.TryParse(text, out number, out int used) || used != text.Length))
            {
                throw new FormatException($"\"{Encoding.UTF8.GetString(text)}\" is no key");
            }
            // Enums are handled as their underlying number. The checked casts throw an
            // OverflowException for a key outside the type, such as -1 for uint, so that Walk
            // leaves the row out.
            Type type = typeof(TKey).IsEnum ? typeof(TKey).GetEnumUnderlyingType() : typeof(TKey);
            return Type.GetTypeCode(type) switch
            {
                TypeCode.UInt32 => As<uint, TKey>(checked((uint)number)),
                TypeCode.Int32 => As<int, TKey>(checked((int)number)),
                TypeCode.Byte => As<byte, TKey>(checked((byte)number)),
                _ => throw new NotSupportedException($"Keys of the type {type.Name} are not read."),
            };
        }

        /// <summary>
        /// Reinterprets the bits without boxing. Both types need the same size, which the switch on
        /// the type code ensures.
        /// </summary>
        private static TTo As<TFrom, TTo>(TFrom value) where TFrom : unmanaged => Unsafe.As<TFrom, TTo>(ref value);
    }
}
