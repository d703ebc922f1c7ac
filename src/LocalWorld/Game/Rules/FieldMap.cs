using Tiv.Content;
using Tiv.Content.Maps;
using Tiv.Content.Models;

namespace Tiv.LocalWorld.Game;

internal sealed record Portal(uint Index, bool IsDoor, MapShape Cells, Vector2 Arrival, uint ExitMap, int ExitPortal, uint Warp);

/// <summary>A character or object at its place on a map, with the journeys they offer.</summary>
/// <param name="Visits">Number of the group of visitors that they belong to; 0 for those who are always here.</param>
/// <param name="Since">Number of the quest that brings them here for good; 0 for none.</param>
/// <param name="Until">Number of the quest with whose beginning they are gone; 0 for none.</param>
internal sealed record Placement(
    uint Index, uint Row, Vector2 Cell, float Facing, uint Store, uint[] Ways, int Visits, uint Since, uint Until);

/// <summary>Creatures of one kind. Without a time for their return, they only come when they are called.</summary>
/// <param name="Lives">Factor for their health; 0 means 1.</param>
internal sealed record Herd(uint Index, uint Row, double Respawn, List<Vector2> Cells, int Level, int Lives = 0);

/// <summary>The server's view of a map: its ground, and everything on it.</summary>
internal sealed class FieldMap
{
    private readonly uint[] _zones;
    private readonly Dictionary<uint, EZoneType> _zoneTypes = [];

    public FieldMap(MapText text, uint map)
    {
        Id = map;
        var ground = new MapGround(text, map);
        (int width, int depth) = (ground.Width, ground.Depth);
        Ground = new NavGrid(width, depth, ground.Movable, ground.Heights);
        IEnumerable<(string, MapFile.Standing)> scattered = ground.Scattered.Select(static one => (one.Row["Thing"], one.Place));
        foreach ((string thing, MapFile.Standing place) in ground.Scenery.Concat(scattered))
        {
            SceneryModels.OfMap(thing)?.Shun(Ground, place);
        }
        _zones = new uint[width * depth];
        foreach (SourceRow row in text.Rows("zones"))
        {
            uint zone = (uint)Number(row, "m_nIndex");
            _zoneTypes[zone] = (EZoneType)Number(row, "m_eZoneType");
            new MapShape(row["Shape"], width, depth).Cells(width, depth).ForEach(cell => _zones[cell] = zone);
        }
        Spawn = OnGround(MapShape.Point(text.Settings["spawn"]));
        Portals = [.. text.Rows("portals").Select(row =>
            new Portal((uint)Number(row, "m_nIndex"), Number(row, "m_ePortalType") != 99,
                new MapShape(row["Cells"], width, depth), MapShape.Point(row["Arrival"]), (uint)Number(row, "m_nExitMapID"),
                (int)Number(row, "m_nExitPortalID"), (uint)Number(row, "m_nWarpIndex")))];
        People = Placements("people");
        Objects = Placements("objects");
        Targets = Placements("targets");
        Guards = Placements("actions");
        Herds = [.. text.Rows("monsters").Select(row =>
            new Herd((uint)Number(row, "m_nIndex"), (uint)Number(row, "m_nDBIndex"), Number(row, "Respawn"),
                MapShape.Points(row["Cells"]), (int)Number(row, "Level"), (int)Number(row, "Lives")))];

        long Number(SourceRow row, string column) => text.Number(row, column, map);
        List<Placement> Placements(string section) =>
            [.. text.Rows(section).Select(row =>
                new Placement((uint)Number(row, "m_nIndex"), (uint)Number(row, "m_nDBIndex"),
                    MapShape.Point(row["Cell"]), Number(row, "Facing"), (uint)Number(row, "m_nStoreID"),
                    [.. text.Numbers(row, "m_listTeleport_ID", map).Select(static way => (uint)way)],
                    (int)Number(row, "Visits"), (uint)Number(row, "Since"), (uint)Number(row, "Until")))];
    }

    public uint Id { get; }
    public NavGrid Ground { get; private init; }
    public Vector3 Spawn { get; }
    public List<Portal> Portals { get; }
    public List<Placement> People { get; }
    public List<Placement> Objects { get; }

    /// <summary>What sides fight for in wars, and the guards of a castle.</summary>
    public List<Placement> Targets { get; }
    public List<Placement> Guards { get; }
    public List<Herd> Herds { get; }

    /// <summary>Copies a map for one world, so that ground that is closed there stays open in others.</summary>
    public FieldMap(FieldMap other)
    {
        Id = other.Id;
        Ground = new NavGrid(other.Ground);
        _zones = other._zones;
        _zoneTypes = other._zoneTypes;
        Spawn = other.Spawn;
        Portals = other.Portals;
        People = other.People;
        Objects = other.Objects;
        Targets = other.Targets;
        Guards = other.Guards;
        Herds = other.Herds;
    }

    /// <summary>All visitors of the same group; empty for characters who live here.</summary>
    public IEnumerable<Placement> CompanyOf(Placement one) => People.Where(other => one.Visits != 0 && other.Visits == one.Visits);

    public Vector3 OnGround(Vector2 cell) => Ground.OnGround(new Vector3(cell.X, 0, cell.Y));

    /// <summary>Returns the arrival place that is closest to a point.</summary>
    /// <param name="suits">Decides which places are suitable. If none is, the map's usual arrival place is returned.</param>
    public Vector3 ArrivalNear(Vector3 point, Func<Vector3, bool>? suits = null) =>
        Portals.Where(static portal => !portal.IsDoor)
            .Select(portal => OnGround(portal.Arrival))
            .Prepend(Spawn)
            .Where(suits ?? (static _ => true))
            .DefaultIfEmpty(Spawn)
            .MinBy(place => Vector3.DistanceSquared(place, point));

    /// <summary>Number of the named area at a point.</summary>
    public uint ZoneAt(Vector3 point) => Ground.IsOpen(point) ? _zones[Ground.Width * NavGrid.Cell(point.Z) + NavGrid.Cell(point.X)] : 0;

    /// <summary>Whether a point belongs to an exit. The client asks there whether to leave the map.</summary>
    public bool IsWayOut(Vector3 point) =>
        Portals.Exists(portal => portal.ExitMap != 0 && portal.Cells.Holds(NavGrid.Cell(point.X), NavGrid.Cell(point.Z)));

    public bool IsSafe(Vector3 point) => _zoneTypes.GetValueOrDefault(ZoneAt(point)) == EZoneType.ZT_SAFTY;

    /// <summary>All maps by number, except for the one behind the choice of characters, which nobody walks on.</summary>
    public static Dictionary<uint, Lazy<FieldMap>> ReadAll(string folder, Labels labels)
    {
        Dictionary<uint, Lazy<FieldMap>> maps = [];
        foreach (string path in Directory.EnumerateFiles(folder, "*.txt"))
        {
            MapText text = MapText.Read(folder, Path.GetFileNameWithoutExtension(path), labels);
            foreach (uint map in text.Maps.Where(static map => map != MapScene.Landing))
            {
                maps.Add(map, new Lazy<FieldMap>(() => new FieldMap(text, map)));
            }
        }
        return maps;
    }
}
