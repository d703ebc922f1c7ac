namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CMapData s_MapData = new();

    public static CMapData MapData => s_MapData;

    internal sealed class CMapData : TableNodeDictionary<uint, SMapData>
    {
        /// <summary>The maps that belong to each domain.</summary>
        public readonly Dictionary<int, List<uint>> m_dicDomainMapIdIncludeMap = [];
        private readonly Dictionary<EMapType, List<uint>> m_dicMapDataByMapType = [];

        public Dictionary<int, List<uint>> DicDomainMapIdIncludeMap => m_dicDomainMapIdIncludeMap;

        public List<uint> GetMapIndexList(EMapType eMapType) => m_dicMapDataByMapType.GetValueOrDefault(eMapType) ?? [];

        public List<uint>? DomainBattleIncludeMapList(int nDomainBattleMapIndex) => m_dicDomainMapIdIncludeMap.GetValueOrDefault(nDomainBattleMapIndex);
    }
}
