/*
 * Provides the base classes for tables that keep all rows in memory, either by key or as a list.
 * Load walks the index, LoadData turns each row into a value, and the result goes into the
 * container. A derived table can override LoadData to read rows or choose keys differently. As the
 * rows' places aren't kept, cleared rows only come back with another Load, and keepRows has no
 * effect.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>A table that reads all its rows at once.</summary>
    internal abstract class TableLoadDictionary<TKey, TValue> : Table where TKey : notnull
    {
        protected readonly Dictionary<TKey, TValue> m_dicValue = [];

        /// <summary>In the order of the file.</summary>
        public Dictionary<TKey, TValue> DicContainer => m_dicValue;
        public int Count => m_dicValue.Count;
        public List<TKey> GetKeyList() => [.. m_dicValue.Keys];

        public TValue this[TKey key] => GetValue(key);

        public bool IsKey(TKey key) => m_dicValue.ContainsKey(key);
        /// <summary>
        /// A missing key gives a blank row for structs and null for classes, so use IsKey or TryGet
        /// to tell a missing row from an empty one.
        /// </summary>
        public virtual TValue GetValue(TKey key) =>
            m_dicValue.TryGetValue(key, out TValue? value) ? value
            : typeof(TValue).IsValueType ? CTableReader.Empty<TValue>()
            : default!;

        public bool TryGet(TKey key, [MaybeNullWhen(false)] out TValue row)
        {
            bool known = IsKey(key);
            // Goes through GetValue, so that a table that overrides it gives the same row here.
            row = known ? GetValue(key) : default;
            return known;
        }

        public override void Load(string fileName, bool keepRows = true)
        {
            Walk(fileName, (in IndexReader index) =>
            {
                TKey key = LoadData(new CTableReader(index.Row), out TValue row);
                // The first row with a key wins; later ones are dropped silently, also when
                // another file is loaded on top.
                m_dicValue.TryAdd(key, row);
            });
        }

        public override void Clear(bool blAll)
        {
            // Clear(false) only frees what can be read again on demand, which is nothing here.
            if (blAll)
            {
                m_dicValue.Clear();
            }
        }

        /// <summary>Reads a row. Its first cell is the key, unless the table overrides this.</summary>
        protected virtual TKey LoadData(CTableReader reader, out TValue row)
        {
            // Only looks at the cell, as the key is usually also the first column of the row.
            TKey key = reader.Peek<TKey>();
            row = reader.Read<TValue>();
            return key;
        }
    }

    /// <summary>A table without keys that reads all its rows at once.</summary>
    internal abstract class TableLoadList<TValue> : Table
    {
        protected readonly List<TValue> m_listValue = [];

        public List<TValue> ListContainer => m_listValue;
        public int Count => m_listValue.Count;
        public TValue this[int i] => GetValue(i);

        public bool IsKey(int i) => i >= 0 && i < Count;
        /// <summary>
        /// Unlike the tables with keys, this throws for an index out of range. Rows left out as
        /// broken move the following ones forward.
        /// </summary>
        public TValue GetValue(int i) => m_listValue[i];

        public override void Load(string fileName, bool keepRows = true)
        {
            Walk(fileName, (in IndexReader index) =>
            {
                LoadData(new CTableReader(index.Row), out TValue row);
                m_listValue.Add(row);
            });
        }

        public override void Clear(bool blAll)
        {
            if (blAll)
            {
                m_listValue.Clear();
            }
        }

        /// <summary>
        /// The returned number isn't used by Load; only the row counts.
        /// </summary>
        protected virtual int LoadData(CTableReader reader, out TValue row)
        {
            row = reader.Read<TValue>();
            return 0;
        }
    }
}
