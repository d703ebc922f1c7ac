/*
 * Loads the map table and keeps two indexes over it, by map type and by domain. During the base
 * load, Add files each key under the type found in the table's index; Load then reads the rows to
 * group maps by domain. Both list methods answer from these indexes, so Load has to run before
 * them.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CMapData MapData { get; } = new();

    /// <summary>All maps. The index also has their types, so listing the maps of a type doesn't read any rows.</summary>
    internal sealed class CMapData : TableNodeDictionary<uint, SMapData>
    {
        /// <summary>The maps that belong to each domain.</summary>
        public readonly Dictionary<int, List<uint>> m_dicDomainMapIdIncludeMap = [];
        private readonly Dictionary<EMapType, List<uint>> m_dicMapDataByMapType = [];

        public override void Load(string fileName, bool keepRows = true)
        {
            base.Load(fileName, keepRows);
            // The domain is known only from the row itself, so this has to follow base.Load, which
            // fills m_dicSrcPosition. A DomainMapID of 0 means no domain.
            foreach (uint key in m_dicSrcPosition.Keys)
            {
                SMapData map = GetValue(key);
                if (map.DomainMapID != 0)
                {
                    m_dicDomainMapIdIncludeMap.GetOrCreateValue(map.DomainMapID).AddNotOverlap(map.Index);
                }
            }
        }

        /// <summary>
        /// Gives out the stored list and not a copy, so callers mustn't change it. A type without
        /// maps gives a new empty list.
        /// </summary>
        public List<uint> GetMapIndexList(EMapType eMapType) => m_dicMapDataByMapType.GetValueOrDefault(eMapType) ?? [];

        /// <summary>
        /// Unlike GetMapIndexList, this returns null if nothing is found.
        /// </summary>
        public List<uint>? DomainBattleIncludeMapList(int nDomainBattleMapIndex) =>
            m_dicDomainMapIdIncludeMap.GetValueOrDefault(nDomainBattleMapIndex);

        /// <summary>
        /// An empty second key files the map under MT_NONE, and an unknown name throws. A duplicate
        /// key throws before the type list is touched, so no map is listed twice.
        /// </summary>
        protected override void Add(uint key, RowPlace place)
        {
            EMapType type = EMapType.MT_NONE;
            if (place.SecondKey.Length > 0 && !Enum.TryParse(place.SecondKey, out type))
            {
                throw new InvalidDataException($"The map {key} is of the unknown type \"{place.SecondKey}\".");
            }
            if (!m_dicSrcPosition.TryAdd(key, place))
            {
                throw new InvalidDataException($"The map {key} stands twice in its table.");
            }
            m_dicMapDataByMapType.GetOrCreateValue(type).Add(key);
        }
    }
}
