namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>A table whose rows can also be found by their position in the file.</summary>
    internal abstract class TableNodeSequence<TValue> : TableNodeDictionary<uint, TValue?> where TValue : class
    {
        private List<uint> _keys = [];

        public IEnumerable<TValue> Rows => GetKeyList().Select(GetValue).OfType<TValue>();

        /// <summary>Null if the position is outside the table.</summary>
        public TValue? GetData(int index)
        {
            if (_keys.Count != Count)
            {
                _keys = GetKeyList();
            }
            return index >= 0 && index < _keys.Count ? GetValue(_keys[index]) : null;
        }
    }
}
