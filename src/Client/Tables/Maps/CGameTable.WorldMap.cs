/*
 * Holds the tables of world map entries and of warp destinations, each looked up by a uint key.
 * The map rows are structs and so are copied when read, while the warp rows are objects that also
 * carry state for a scrolling list.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CWorldMapData WorldMapData { get; } = new();
    public static CWarpData WarpData { get; } = new();

    internal sealed class CWorldMapData : TableNodeDictionary<uint, SWorldMapData>;

    internal struct SWorldMapData
    {
        [Cell] public uint Index;
        [Cell(Names = true)] public EMapType WorldMapType;
        [Cell(LocalName = true)] public string Name;
        [Cell] public string PrefabName;
        [Cell] public uint MapID;
        [Cell] public uint TownMapList;
        [Cell] public int RecommendLevel;
        /// <summary>
        /// NonZero is set on both lists, so don't count on nine entries or on positions that match
        /// between them.
        /// </summary>
        [Cell(Count = 9, NonZero = true)] public List<uint> MonsterIndexList;
        [Cell(Count = 9, NonZero = true)] public List<uint> DropItemList;
    }

    /// <summary>
    /// The value type is nullable, so callers have to check a row for null before using it.
    /// </summary>
    internal sealed class CWarpData : TableNodeDictionary<uint, SWarpData?>;

    internal sealed class SWarpData : CBaseScrollItem
    {
        [Cell] public uint Index;
        [Cell(Names = true)] public EMapShowListType ShowList;
        [Cell(LocalName = true)] public string Name = "";
        [Cell(Names = true)] public EWorldMapType WorldMapType;
        [Cell] public uint MapID;
        [Cell] public uint WorldMapListIndex;
        [Cell] public uint PortalIndex;
        [Cell] public EPropertType CostType;
        [Cell] public int CostValue;
        [Cell] public int Event_Mark;
        [Cell] public int Event_Data;
        [Cell] public int ObjectIndex;
        [Cell] public int WarpGroup;
        [Cell(Names = true)] public EWorldMapKind WorldMapKind;
        [Cell] public int TeleportShowNumber;

        /// <summary>The journey is offered only to those who have done this quest; 0 for everybody.</summary>
        [Cell] public uint Quest;

        /// <summary>
        /// Not read from a cell. The row is a shared object, so a number or selection set here is
        /// seen by everyone who holds it.
        /// </summary>
        public int m_nNumber;
        public bool m_blSelect;
    }
}
