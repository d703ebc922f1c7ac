using System.Diagnostics.CodeAnalysis;

namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>The index of a table: the places of its rows. It doesn't depend on the rows' type, so that it is compiled only once instead of for each table.</summary>
    internal abstract class TableIndex<TKey> : Table where TKey : notnull
    {
        protected readonly Dictionary<TKey, RowPlace> m_dicSrcPosition = [];
        protected bool _keepRows = true;

        public virtual bool IsKey(TKey key) => m_dicSrcPosition.ContainsKey(key);

        public override void Load(string fileName, bool keepRows = true)
        {
            _keepRows = keepRows;
            Walk(fileName, (in IndexReader index) => Add(KeyOf(in index), new RowPlace(index.Row, index.SecondText)));
        }

        public override void Clear(bool blAll)
        {
            if (blAll)
            {
                m_dicSrcPosition.Clear();
            }
        }

        protected virtual TKey KeyOf(in IndexReader index) => index.Key<TKey>();

        protected virtual void Add(TKey key, RowPlace place) => m_dicSrcPosition.TryAdd(key, place);

        /// <summary>A reader for the row; null if there is none.</summary>
        protected CTableReader? SetPosition(TKey key) => m_dicSrcPosition.TryGetValue(key, out RowPlace place) ? place.Reader : null;
    }

    /// <summary>A table that only reads its index first. Each row is read when it is needed, and usually kept.</summary>
    internal abstract class TableNode<TKey, TValue> : TableIndex<TKey> where TKey : notnull
    {
        protected readonly Dictionary<TKey, TValue> m_dicValue = [];

        public TValue this[TKey key] => GetValue(key);

        public virtual TValue GetValue(TKey key)
        {
            if (m_dicValue.TryGetValue(key, out TValue? known))
            {
                return known;
            }
            TValue value;
            try
            {
                value = ReadData(key);
            }
            catch (Exception error) when (error is FormatException or OverflowException)
            {
                Broken(key.ToString()!, error);
                value = Blank;
            }
            if (_keepRows && IsKey(key))
            {
                m_dicValue[key] = value;
            }
            return value;
        }

        public bool TryGet(TKey key, [MaybeNullWhen(false)] out TValue row)
        {
            bool known = IsKey(key);
            row = known ? GetValue(key) : default;
            return known;
        }

        public override void Clear(bool blAll)
        {
            base.Clear(blAll);
            m_dicValue.Clear();
        }

        protected virtual TValue ReadData(TKey key) => SetPosition(key) is { } reader ? reader.Read<TValue>() : Blank;

        /// <summary>Returned for missing rows: null if rows are classes, otherwise a row of empty cells.</summary>
        protected static TValue Blank => typeof(TValue).IsValueType ? CTableReader.Empty<TValue>() : default!;
    }

    internal abstract class TableNodeDictionary<TKey, TValue> : TableNode<TKey, TValue> where TKey : notnull
    {
        public int Count => m_dicSrcPosition.Count;

        /// <summary>In the order of the file.</summary>
        public List<TKey> GetKeyList() => [.. m_dicSrcPosition.Keys];
    }

    /// <summary>A table where several rows share a key.</summary>
    internal abstract class TableNodeGroups<TKey, TRow> : TableNodeDictionary<TKey, List<TRow>?> where TKey : notnull
    {
        private readonly Dictionary<TKey, List<RowPlace>> _groups = [];

        protected override void Add(TKey key, RowPlace place)
        {
            base.Add(key, place);
            _groups.GetOrCreateValue(key).Add(place);
        }

        public override void Clear(bool blAll)
        {
            base.Clear(blAll);
            if (blAll)
            {
                _groups.Clear();
            }
        }

        protected override List<TRow>? ReadData(TKey key) =>
            _groups.TryGetValue(key, out List<RowPlace>? rows) ? [.. rows.Select(static row => row.Reader.Read<TRow>())] : null;
    }

    /// <summary>A table whose rows have two keys.</summary>
    internal abstract class TableNodeDualDictionary<TKey, TSubKey, TValue> : TableNode<(TKey, TSubKey), TValue>
        where TKey : notnull where TSubKey : notnull
    {
        public bool IsKey(TKey key, TSubKey subKey) => IsKey((key, subKey));
        public TValue GetValue(TKey key, TSubKey subKey) => GetValue((key, subKey));
        public bool TryGet(TKey key, TSubKey subKey, [MaybeNullWhen(false)] out TValue row) => TryGet((key, subKey), out row);

        protected override (TKey, TSubKey) KeyOf(in IndexReader index) => (index.Key<TKey>(), index.SecondKey<TSubKey>());
    }

    /// <summary>A table without keys; rows are found by their position in the file.</summary>
    internal abstract class TableNodeList<TValue> : TableNode<int, TValue>
    {
        public int Count => m_dicSrcPosition.Count;

        protected override int KeyOf(in IndexReader index) => Count;
    }

    /// <summary>A table in several files: one has the columns that all rows share, and each kind of row has a file with its own columns.</summary>
    internal abstract class TableMultiNodeDictionary<TKey, TValue> : TableNode<TKey, TValue> where TKey : notnull
    {
        private readonly Dictionary<TKey, RowPlace> _ownPlaces = [];

        public int Count => _ownPlaces.Count;

        /// <summary>Sorted by kind. Rows that aren't in the file of their kind are left out.</summary>
        public List<TKey> GetKeyList() => [.. _ownPlaces.Keys];

        public void BaseLoad(string fileName, bool keepRows = true) => base.Load(fileName, keepRows);

        /// <summary>Loads the file of one kind.</summary>
        public override void Load(string fileName, bool keepRows = true)
        {
            Walk(fileName, (in IndexReader index) =>
            {
                TKey key = index.Key<TKey>();
                if (IsKey(key))
                {
                    _ownPlaces.TryAdd(key, new RowPlace(index.Row));
                }
            });
        }

        public override void Clear(bool blAll)
        {
            base.Clear(blAll);
            if (blAll)
            {
                _ownPlaces.Clear();
            }
        }

        protected CTableReader? SetOwnPosition(TKey key) => _ownPlaces.TryGetValue(key, out RowPlace place) ? place.Reader : null;

        /// <summary>Reads the columns of <typeparamref name="TRow"/> from the shared row, and those of the derived type from the row of its kind.</summary>
        protected static TRow ReadBoth<TRow>(TRow row, CTableReader common, CTableReader? own) where TRow : class
        {
            common.Fill(row, RowLayout.Of(typeof(TRow)));
            own?.Fill(row, RowLayout.Below(row.GetType(), typeof(TRow)));
            return row;
        }
    }
}
