/*
 * Reads the texts in the maps folder and builds a MapFile for each map number in them; it also
 * gives out zone names and the views for pictures. BuildAll, ZoneNames and Views all go through
 * Sources, which pairs a text with each of its numbers. For each pair, a Builder takes the grid
 * from MapGround and then fills the map section by section. Cells are numbered width * z + x, and
 * a Vector2 holds x and z, so its Y is the depth on the map.
 */
using Tiv.Content.Maps.Pictures;
using Tiv.Content.Models;

namespace Tiv.Content.Maps;

/// <summary>Turns the text of a map into the file that the game loads.</summary>
internal static class MapBuilder
{
    /// <summary>All maps by their numbers.</summary>
    public static Dictionary<uint, MapFile> BuildAll(string content, Labels labels)
    {
        Dictionary<uint, MapFile> maps = [];
        foreach ((MapText text, uint map) in Sources(content, labels))
        {
            // Add throws if two texts claim the same number. Maps of one text are built separately
            // because values are looked up with the number of the map.
            maps.Add(map, new Builder(text, map, content).Build());
        }
        return maps;
    }

    /// <summary>The names of the areas on the maps, by the keys under which the game finds them.</summary>
    public static IEnumerable<(string Key, string[] Name)> ZoneNames(string content, Labels labels) =>
        from source in Sources(content, labels)
        from row in source.Text.Rows("zones")
        select (ZoneKey(source.Map, (uint)source.Text.Number(row, "m_nIndex", source.Map)),
            PlayerTexts.Pair(source.Text.Words(row, "m_strZoneName", source.Map)));

    /// <summary>The pictures of maps that films and other screens show.</summary>
    public static ILookup<uint, MapView> Views(string content, Labels labels) =>
        Sources(content, labels).GroupBy(static source => source.Text)
            .SelectMany(static maps => maps.Key.Rows("views"), static (maps, row) => (maps.First().Map, View: MapView.Read(row)))
            .ToLookup(static view => view.Map, static view => view.View);

    /// <summary>
    /// A text comes back once for each of its numbers, as the same object; Views groups by it to
    /// take its rows only once. The files are read anew whenever the result is enumerated. Without
    /// the folder there are no maps.
    /// </summary>
    private static IEnumerable<(MapText Text, uint Map)> Sources(string content, Labels labels)
    {
        string folder = Path.Combine(content, "maps");
        return from path in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.txt") : []
               let text = MapText.Read(folder, Path.GetFileNameWithoutExtension(path), labels)
               from map in text.Maps
               select (text, map);
    }

    /// <summary>
    /// AddZones stores this key in the map and ZoneNames lists the name under it, so both must
    /// build it here. Zone 3 of map 12 gets Zone_12_3.
    /// </summary>
    private static string ZoneKey(uint map, uint zone) => $"Zone_{map}_{zone}";

    private sealed class Builder
    {
        private readonly MapText _text;
        private readonly string _content;
        private readonly uint _number;
        private readonly MapFile _map;
        private readonly MapGround _ground;

        public Builder(MapText text, uint number, string content)
        {
            _text = text;
            _number = number;
            _content = content;
            _ground = new MapGround(text, number);
            // Zones and Portals get one entry for each cell, like Paint; 0 stays wherever no zone
            // or portal is entered.
            _map = new MapFile
            {
                Map = number,
                Width = _ground.Width,
                Depth = _ground.Depth,
                Heights = _ground.Heights,
                Movable = _ground.Movable,
                Zones = new uint[_ground.Paint.Length],
                Portals = new uint[_ground.Paint.Length],
                Steps = _ground.Steps,
                Paint = _ground.Paint,
                Paints = _ground.Paints,
                Light = text.Settings.GetValueOrDefault("light", MapLight.Usual),
                Air = text.Settings.GetValueOrDefault("air", ""),
                Music = text.Settings.GetValueOrDefault("music", ""),
                FightMusic = text.Settings.GetValueOrDefault("fight music", ""),
                IsQuiet = text.Settings.ContainsKey("quiet"),
            };
        }

        public MapFile Build()
        {
            Check(MapLight.All.ContainsKey(_map.Light), $"{_map.Light} is no light");
            Check(_map.Air.Length == 0 || IsEffect(_map.Air), $"{_map.Air} is no effect of a place");
            // Unlike the other settings, spawn has no default: a text without it fails here.
            _map.Spawn = OnGround(MapShape.Point(_text.Settings["spawn"]));
            AddZones();
            AddWays();
            AddPlacements();
            AddMonsters();
            AddScenery();
            AddSounds();
            return _map;
        }

        private bool IsEffect(string name) => File.Exists(Path.Combine(_content, "effects", "Place", name + ".effect"));

        private void Check(bool known, string fault)
        {
            if (!known)
            {
                throw new SourceFault(_text.Name, 0, fault);
            }
        }

        private IEnumerable<Row> Rows(string section) => _text.Rows(section).Select(cells => new Row(this, cells));

        /// <summary>
        /// Only the look-up of the height is limited to the map; the position itself is kept. On a
        /// map 64 cells wide, x = 70.5 takes the height of column 63 and stays 70.5.
        /// </summary>
        private Vector3 OnGround(Vector2 cell)
        {
            int x = Math.Clamp((int)cell.X, 0, _map.Width - 1);
            int z = Math.Clamp((int)cell.Y, 0, _map.Depth - 1);
            return new Vector3(cell.X, _map.Heights[z * _map.Width + x], cell.Y);
        }

        /// <summary>
        /// The average needn't lie in the shape if that is bent. With a width of 64, cells 130 and
        /// 131 are (2, 2) and (3, 2), so the middle is (2.5, 2). Without cells, the divisor 1 gives
        /// (0, 0) instead of NaN.
        /// </summary>
        private Vector2 Middle(Row row, string column)
        {
            List<Vector2> cells = [];
            row.Shape(column, cell => cells.Add(new Vector2(cell % _map.Width, cell / _map.Width)));
            return cells.Aggregate(Vector2.Zero, static (sum, cell) => sum + cell) / Math.Max(1, cells.Count);
        }

        private CObjectBaseProperties At(Row row, EObjectBaseType type, Vector2 cell) => new()
        {
            m_nIndex = (uint)row.Number("m_nIndex"),
            m_eObjectType = type,
            m_vPosition = OnGround(cell),
            m_vRotation = new Vector3(0, row.Float("Facing"), 0),
        };

        private void AddZones()
        {
            foreach (Row row in Rows("zones"))
            {
                uint index = (uint)row.Number("m_nIndex");
                row.Shape("Shape", cell => _map.Zones[cell] = index);
                _map.Areas.Add(new MapFile.Zone(At(row, EObjectBaseType.OT_ZONE, Middle(row, "Shape")), new CZoneProperties
                {
                    m_nMapID = _number, m_nBatchIndex = index,
                    m_eZoneType = (EZoneType)row.Number("m_eZoneType"), m_strZoneName = ZoneKey(_number, index),
                    m_fPitch = row.Float("Pitch"),
                }));
            }
        }

        private void AddWays()
        {
            foreach (Row row in Rows("portals"))
            {
                CObjectBaseProperties place = At(row, EObjectBaseType.OT_PORTAL, row.Read("Arrival", MapShape.Point));
                // At has put the arrival into m_vPosition, so it must be saved before the middle
                // of the cells replaces it.
                place.m_listSubPositions.Add(place.m_vPosition);
                place.m_vPosition = OnGround(Middle(row, "Cells")); // a character who walks there leaves the map
                var way = new CPortalProperties
                {
                    m_nBatchIndex = place.m_nIndex,
                    m_ePortalType = (CEditorDefine.PortalType)row.Number("m_ePortalType"),
                    m_blAvailable = row.Number("Closed") == 0,
                    m_nExitMapID = (uint)row.Number("m_nExitMapID"),
                    m_nExitPortalID = (uint)row.Number("m_nExitPortalID"),
                    m_nWarpIndex = (uint)row.Number("m_nWarpIndex"),
                };
                _map.Ways.Add(new MapFile.Portal(place, way));
                // A portal that leads nowhere is listed in Ways, but its cells keep 0, so it
                // serves only as a place to arrive. A closed one with a target still marks its
                // cells.
                if (way.m_nExitMapID != 0 || way.m_nWarpIndex != 0)
                {
                    row.Shape("Cells", cell => _map.Portals[cell] = place.m_nIndex);
                }
            }
        }

        private void AddPlacements()
        {
            AddPeople("people", EObjectBaseType.OT_ACTOR_NPC_NORMAL);
            AddPeople("actions", EObjectBaseType.OT_ACTOR_NPC_ACTION);
            AddThings("objects", EObjectBaseType.OT_OBJECT_INTERACTION);
            AddThings("targets", EObjectBaseType.OT_OBJECT_DESTROY);
        }

        private void AddPeople(string section, EObjectBaseType type)
        {
            foreach (Row row in Rows(section))
            {
                CObjectBaseProperties place = At(row, type, row.Read("Cell", MapShape.Point));
                _map.People.Add(new MapFile.Person(place, new CNpcProperties
                {
                    m_nBatchIndex = place.m_nIndex,
                    m_nDBIndex = (uint)row.Number("m_nDBIndex"),
                    m_nStoreID = (uint)row.Number("m_nStoreID"),
                    m_nIconType = (UI_MINIMAP_ICON)row.Number("m_nIconType"),
                    m_listTeleport_ID = [.. row.Numbers("m_listTeleport_ID").Select(static way => (uint)way)],
                }));
            }
        }

        private void AddThings(string section, EObjectBaseType type)
        {
            foreach (Row row in Rows(section))
            {
                CObjectBaseProperties place = At(row, type, row.Read("Cell", MapShape.Point));
                _map.Objects.Add(new MapFile.Thing(place, new CObjectProperties
                {
                    m_nBatchIndex = place.m_nIndex, m_objectType = type, m_nDBIndex = (uint)row.Number("m_nDBIndex"),
                }));
            }
        }

        private void AddMonsters()
        {
            foreach (Row row in Rows("monster zones"))
            {
                List<Vector2> points = row.Read("Points", MapShape.Points);
                CObjectBaseProperties place = At(row, EObjectBaseType.OT_MONSTER_ZONE, points[0]);
                place.m_listSubPositions.AddRange(points.Select(OnGround));
                // The distance reaches 4 beyond the point farthest from the first: for (10, 10)
                // and (13, 14) it is 5 + 4 = 9, for a single point 4.
                _map.MonsterZones.Add(new MapFile.Hunt(place, points.Max(point => Vector2.Distance(point, points[0])) + 4));
            }
            foreach (Row row in Rows("monsters"))
            {
                List<Vector2> cells = row.Read("Cells", MapShape.Points);
                var kind = new CMonsterProperties { m_nDBIndex = (uint)row.Number("m_nDBIndex"), m_nLevel = (int)row.Number("Level") };
                kind.m_listMonsterZone.Add(new CMonsterZoneListInfo { m_nMonsterZoneIndex = (uint)row.Number("Zone") });
                // Only the first cell counts for the place; without cells, FirstOrDefault gives
                // (0, 0).
                _map.Monsters.Add(new MapFile.Monster(At(row, EObjectBaseType.OT_ACTOR_MONSTER, cells.FirstOrDefault()), kind));
            }
        }

        /// <summary>
        /// The woods come last because Beyond and CloseGaps need the full list of trees: those from
        /// the rows and those that MapGround has scattered.
        /// </summary>
        private void AddScenery()
        {
            foreach (Row row in Rows("scenery"))
            {
                Vector2 at = row.Read("Cell", MapShape.Point);
                row.Read("Thing", Copies).Add(new MapFile.Standing(at.X, at.Y, row.Float("Turn"), row.Float("Size")));
            }
            foreach ((SourceRow row, MapFile.Standing place) in _ground.Scattered)
            {
                row.Read("Thing", Copies).Add(place);
            }
            foreach (MapFile.Scenery trees in _map.Things.Where(static things => SceneryModels.OfMap(things.Model)?.IsWood == true))
            {
                // The brackets complete the new trees before they are added; adding while
                // SelectMany still reads the same list would throw. The index of a tree becomes
                // the seed in Beyond, so the order of the trees matters.
                trees.Copies.AddRange([.. trees.Copies.SelectMany(Beyond)]);
                CloseGaps(trees.Copies);
            }
        }

        /// <summary>Repeats trees near the border outside the map, so that a wood seems to go on.</summary>
        private IEnumerable<MapFile.Standing> Beyond(MapFile.Standing tree, int seed)
        {
            const float Border = 2;
            const float Apart = 3.2f;
            // A tree near a corner is repeated at two sides. On a map 64 wide, a tree at x = 62.5
            // is 1.5 from the far border and thus within Border.
            foreach ((float away, Vector2 outwards) in ((float, Vector2)[])[(tree.X, -Vector2.UnitX), (_map.Width - tree.X, Vector2.UnitX),
                (tree.Z, -Vector2.UnitY), (_map.Depth - tree.Z, Vector2.UnitY)])
            {
                for (int row = 1; away < Border && row <= 3; row++)
                {
                    Vector2 aside = (new Vector2(Noise.Hash(seed, row, 1), Noise.Hash(seed, row, 2)) - new Vector2(0.5f)) * 2;
                    // For a tree at x = 1, the three rows stand at -2.2, -5.4 and -8.6 before
                    // aside shifts them.
                    Vector2 place = new Vector2(tree.X, tree.Z) + outwards * row * Apart + aside;
                    yield return new MapFile.Standing(place.X, place.Y, tree.Turn + row * 100, tree.Size * 1.2f);
                }
            }
        }

        /// <summary>Adds trees behind the border of a wood where scattering has left gaps, through which bare hills would be seen.</summary>
        private void CloseGaps(List<MapFile.Standing> trees)
        {
            const float Apart = 3, Rows = 3;
            for (int row = 0; row < Rows; row++)
            {
                // Gives -1.5, -4.5 and -7.5. The far side mirrors this from its last cell: with a
                // depth of 64, the rows are at 64.5, 67.5 and 70.5.
                float away = -1.5f - row * Apart; // nearer trees would hide characters who walk along the border
                for (float along = 0; along < Math.Max(_map.Width, _map.Depth); along += Apart)
                {
                    foreach (Vector2 place in (ReadOnlySpan<Vector2>)
                    [
                        new(along, away), new(along, _map.Depth - 1 - away), new(away, along), new(_map.Width - 1 - away, along),
                    ])
                    {
                        // The place lies outside the map, so the ground of the nearest border cell
                        // decides whether the wood goes on there.
                        int x = Math.Clamp(NavGrid.Cell(place.X), 0, _map.Width - 1);
                        int z = Math.Clamp(NavGrid.Cell(place.Y), 0, _map.Depth - 1);
                        // The list holds the trees of one model only; those repeated by Beyond and
                        // those added in earlier steps count as well.
                        if (_map.Paints[_map.Paint[_map.Width * z + x]] is "wood" or "snowdrift"
                            && !trees.Exists(tree => Vector2.Distance(new Vector2(tree.X, tree.Z), place) < Apart))
                        {
                            // Derived from the place instead of drawn at random, so the same text
                            // gives the same trees. With 0.75, the tree moves by 0.25 and -0.25,
                            // its turn is 270 and its size 1.2.
                            float luck = Noise.Hash((int)place.X, (int)place.Y, row);
                            trees.Add(new MapFile.Standing(place.X + luck - 0.5f, place.Y + 0.5f - luck, luck * 360, 0.9f + 0.4f * luck));
                        }
                    }
                }
            }
        }

        /// <summary>
        /// Finds the list of a model or starts it, so _map.Things has one entry for each model, in
        /// the order of first use. A name that is no scenery is tried as an effect before it fails.
        /// </summary>
        private List<MapFile.Standing> Copies(string model)
        {
            if (_map.Things.Find(things => things.Model == model) is not { } things)
            {
                SceneryTraits traits = SceneryModels.OfMap(model)
                    ?? (IsEffect(model) ? SceneryModels.Effect : throw new FormatException($"{model} is no scenery"));
                things = new MapFile.Scenery(model, traits, []);
                _map.Things.Add(things);
            }
            return things.Copies;
        }

        private void AddSounds()
        {
            foreach (Row row in Rows("sounds"))
            {
                // The text 5..9 gives 5 and 9; a single 5 serves as both, because every[0] and
                // every[^1] are then the same element.
                float[] every = row.Read("Every", static text => Array.ConvertAll(text.Split(".."), MapShape.Number));
                _map.Sounds.Add(new MapFile.SoundPlace(row["Path"],
                    OnGround(row.Read("Cell", MapShape.Point)), row.Float("Radius"), every[0], every[^1]));
            }
        }

        /// <summary>A row of a section with its values by column.</summary>
        private sealed class Row(Builder builder, SourceRow source)
        {
            public string this[string column] => source[column];
            public T Read<T>(string column, Func<string, T> read) => source.Read(column, read);
            /// <summary>
            /// Passes the number of the map along, as ZoneNames does. Float has none, so its values
            /// are the same for all maps of a text.
            /// </summary>
            public long Number(string column) => builder._text.Number(source, column, builder._number);
            public long[] Numbers(string column) => builder._text.Numbers(source, column, builder._number);
            public float Float(string column) => MapText.Float(source, column);

            /// <summary>
            /// Hands over cell numbers that fit as indexes into Zones and Portals. It takes the
            /// size from _map, which the constructor must have set.
            /// </summary>
            public void Shape(string column, Action<int> each) =>
                Read(column, text => new MapShape(text, builder._map.Width, builder._map.Depth))
                    .Cells(builder._map.Width, builder._map.Depth).ForEach(each);
        }
    }
}
