/*
 * Checks the maps of the content folder and lists the places that break a rule. Most tests gather
 * readable lines in a query or a list and assert at the end that there are none, so that one run
 * names many faults at once. The maps come from three sources: the text that MapText and FieldMap
 * read, the files that MapBuilder.BuildAll makes of it, and the zones of the running world from
 * the base class. Tests about water, slopes and piers go through Grounds, which also paints the
 * land. CGameTable has to be filled by TestWorld.LoadTables before a test reads it.
 */
using SkiaSharp;
using Tiv.Content;
using Tiv.Content.Maps;
using Tiv.Content.Maps.Pictures;
using Tiv.Content.Models;
using Tiv.LocalWorld.Game;

namespace Tiv;

public sealed class MapTests : WorldTests
{
    /// <summary>
    /// Parts of model names, found anywhere in a name with regard to case. So "tree" also matches
    /// "blossom_tree", and "willow" matches "old_willow". A new plant or building whose name holds
    /// none of these words isn't checked for drowning.
    /// </summary>
    private static readonly string[] s_rooted = ["tree", "willow", "bush", "house", "lamp_", "banner", "tent"];

    /// <summary>Distance behind a tall object within which characters are hidden.</summary>
    private static readonly Dictionary<string, float> s_tall = new()
    {
        ["house"] = 6, ["windpump"] = 6, ["old_willow"] = 6, ["blossom_tree"] = 3.5f, ["autumn_tree"] = 3.5f,
    };

    /// <summary>A map without a row in MapData_New.txt can't be entered, and the game doesn't say why.</summary>
    [Fact]
    public void EveryMapHasItsRow()
    {
        TestWorld.LoadTables();
        // These numbers are excused from having a row. Except also removes duplicates, so a number
        // that one text names twice is reported once for that text.
        uint[] onlySeen = [0, 8, 9];
        string folder = Path.Combine(ContentFolder.Find(), "maps");
        Labels labels = TableBuilder.ReadLabels(ContentFolder.Find());
        Assert.Empty(from path in Directory.GetFiles(folder, "*.txt")
                     from map in MapText.Read(folder, Path.GetFileNameWithoutExtension(path), labels).Maps.Except(onlySeen)
                     where !CGameTable.MapData.IsKey(map)
                     select $"{Path.GetFileName(path)}: {map}");
    }

    /// <summary>All characters on a map have to be reachable.</summary>
    [Fact]
    public void EverybodyOnAMapCanBeReached()
    {
        TestWorld.LoadTables();
        string content = ContentFolder.Find();
        Labels labels = TableBuilder.ReadLabels(content);
        // The built maps are needed beside the texts: patrols, ways and the portal grid are taken
        // from them, while places and people come from FieldMap. Comparing both also shows whether
        // the builder and FieldMap still agree.
        Dictionary<uint, MapFile> maps = MapBuilder.BuildAll(content, labels);
        List<string> lost = [];
        foreach (string file in Directory.GetFiles(Path.Combine(content, "maps"), "*.txt").Select(Path.GetFileNameWithoutExtension)!)
        {
            MapText text = MapText.Read(Path.Combine(content, "maps"), file, labels);
            // One text can describe several maps, and FieldMap is made for each number, so the
            // search for reachable cells is repeated as well.
            foreach (uint number in text.Maps)
            {
                var field = new FieldMap(text, number);
                // The cells that a player can walk to from the start. Their coordinates are whole
                // numbers, and Contains compares exactly, so a place between two cells would count
                // as lost.
                HashSet<Vector2> reached = Reached(field.Ground, field.Spawn);
                IEnumerable<Vector3> patrolled = maps[number].MonsterZones.SelectMany(static zone => zone.Base.m_listSubPositions);
                // Places where somebody has to be able to stand: arrivals, herds and patrol
                // points. They have to be reached cells themselves, while being near one isn't
                // enough.
                var walkedTo = field.Portals.Select(static portal => portal.Arrival)
                    .Concat(field.Herds.SelectMany(static herd => herd.Cells))
                    .Concat(patrolled.Select(static point => new Vector2(point.X, point.Z)));
                // Whatever is spoken to, used or fought from beside it may block its own cell.
                // Here a reached cell closer than 2 is enough: a diagonal neighbour at about 1.41
                // counts, a cell two steps straight away doesn't. People who are no targets are
                // left out, because nobody has to get to them.
                var spokenTo = field.People.Where(static person => CGameTable.NpcData.GetValue(person.Row).Is_Target)
                    .Concat(field.Objects).Concat(field.Targets).Concat(field.Guards)
                    .Select(static placed => placed.Cell);
                lost.AddRange(walkedTo.Where(cell => !reached.Contains(cell))
                    .Concat(spokenTo.Where(cell => !reached.Any(free => Vector2.Distance(free, cell) < 2)))
                    .Select(cell => $"{file} ({number}): {cell.X},{cell.Y}"));
                // Each open step beside a way out has to carry a portal number, or a player
                // standing there wouldn't leave the map. Ways with exit map 0 are skipped. The
                // grid is stored row by row: on a map 100 cells wide, X 5 and Z 3 are found at 3 *
                // 100 + 5 = 305.
                lost.AddRange(maps[number].Ways.Where(static way => way.Way.m_nExitMapID != 0)
                    .SelectMany(static way => StepsBefore(way.Base.m_vPosition))
                    .Where(step => field.Ground.IsOpen(step)
                        && maps[number].Portals[NavGrid.Cell(step.Z) * field.Ground.Width + NavGrid.Cell(step.X)] == 0)
                    .Select(step => $"{file} ({number}): the way out from {step}"));
                // the window of the map shows the same levels
                Assert.Equal(field.Herds.Select(static herd => herd.Level),
                    maps[number].Monsters.Select(static creature => creature.Kind.m_nLevel));
                // The walkable cells of the built file have to equal the ground of the text, cell
                // by cell. The index is split the other way round here: with a width of 100, 305
                // gives X 305 % 100 = 5 and Z 305 / 100 = 3.
                Assert.Equal(maps[number].Movable,
                    Enumerable.Range(0, maps[number].Movable.Length)
                        .Select(cell => field.Ground.IsOpen(cell % field.Ground.Width, cell / field.Ground.Width)));
            }
        }
        Assert.Empty(lost);
    }

    /// <summary>Everything on the maps has to be placed on free ground, and each door has to lead somewhere.</summary>
    [Fact]
    public void EveryMapIsSound()
    {
        TestWorld.LoadTables();
        List<string> faults = [];
        foreach (uint map in World.World.Data!.Maps.Keys.Where(map => World.World.Data.Field(map) != null)) // some maps only exist in lists
        {
            Check(map, faults);
        }
        // The faults are joined into the message, one to a line, so that the whole list can be
        // read from a failed run.
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>
    /// Examines one map as the running world has filled it, with its creatures and people already
    /// placed. Nothing is asserted here: Demand adds to the caller's list, so that later maps are
    /// still checked after a fault.
    /// </summary>
    private void Check(uint map, List<string> faults)
    {
        const float SeenFrom = 11; // creatures may stroll three steps
        GameData data = World.World.Data!;
        Zone zone = World.World.Get<Field>().Zone(map)!;
        Demand(zone.Map.Ground.IsOpen(zone.Map.Spawn), "its start");
        NavGrid ground = data.Field(map)!.Ground; // without closed doors
        // Fighters and people are tested against the ground without closed doors, so that somebody
        // waiting behind a door isn't reported.
        foreach (Entity entity in zone.Entities.Where(static entity => entity is Fighter or Person))
        {
            // objects such as a pot or a tree, which block the way
            bool stands = entity is Person person && !CGameTable.NpcData.GetValue(person.Placement.Row).Is_Rotation;
            // Both values have to differ: whoever blocks the way must be on a closed cell, and
            // everybody else on an open one. A pot on an open cell gives true != true and is a
            // fault, as is a creature on a closed cell with false != false.
            Demand(ground.IsOpen(entity.Position) != stands || entity is Person { Placement.Visits: not 0 }, // visitors may sit in a boat
                $"the {entity.GetType().Name} at {entity.Position}");
        }
        foreach (Entity entity in zone.Entities.Where(static entity => entity is Person or Operable))
        {
            // Only creatures whose row has Tendency set count here. They have to keep a distance
            // of at least 11 from people and operable things, so that these can be used in peace.
            Demand(
                !zone.Entities.OfType<Monster>()
                    .Any(monster => zone.Data.Monsters[monster.Row].Tendency && monster.DistanceTo(entity) < SeenFrom),
                $"the {entity.GetType().Name} at {entity.Position} without a fight");
        }
        (Entity Who, float Body)[] standing = [.. zone.Entities.Where(static entity => entity is Fighter
                || (entity is Person { Placement.Row: var row } && CGameTable.NpcData.GetValue(row).Is_Target)) // lights are no bodies
            .Select(static entity => (entity, (entity as Fighter)?.Radius ?? Elbows.Inside / 2))];
        // The body is the radius of a fighter, or half of Elbows.Inside for a person. People who
        // are no targets were filtered out above and may overlap others.
        foreach ((Entity who, float body) in standing)
        {
            // Shunned ground is open but unsuitable to stand on. People and the bellows frog are
            // excepted, so a new creature that belongs on such ground needs its own exception
            // here.
            Demand(who is Person or Monster { Row: Known.BellowsFrog } || !ground.IsShunned(who.Position),
                $"the {Name(who)} at {who.Position}, free of crowns and stones,");
            // Comparing only with lower ids tests each pair once and keeps anybody from being
            // compared with themselves. Two bodies of 0.5 and 0.4 have to be at least 0.9 apart,
            // and the fault is reported for the one with the higher id.
            Demand(!Array.Exists(standing, other => other.Who.Id < who.Id && other.Who.DistanceTo(who) < other.Body + body),
                $"the {Name(who)} at {who.Position}, beside others,");
        }
        foreach (Portal portal in zone.Map.Portals)
        {
            Demand(zone.Map.Ground.IsOpen(zone.Map.OnGround(portal.Arrival)), $"the arrival of {portal.Index}");
            // Whoever arrives would otherwise appear inside or right beside a person. The distance
            // is measured from the arrival after it was put on the ground.
            Demand(!zone.Entities.OfType<Person>().Any(person => person.DistanceTo(zone.Map.OnGround(portal.Arrival)) < 1.5f),
                $"a free arrival of {portal.Index}");
            // Exit map 0 means that the portal leads nowhere, which is allowed. Otherwise the
            // target map has to hold a portal with the named index. If that map has no field, the
            // result is null, and the comparison with true makes it a fault.
            Demand(portal.ExitMap == 0 || data.Field(portal.ExitMap)?.Portals.Exists(exit => exit.Index == portal.ExitPortal) == true,
                $"the way out of {portal.Index}");
        }

        // Creatures and people are named by their row, because that is the number to look for in
        // the tables. The type name alone would be the same for many of them.
        string Name(Entity who) =>
            who is Monster creature ? $"creature {creature.Row}"
            : who is Person person ? $"person {person.Placement.Row}"
            : who.GetType().Name;

        // The text is put before "can't be reached" for faults of all kinds, so callers word it to
        // fit, as in "a free arrival of 2 can't be reached".
        void Demand(bool sound, string what)
        {
            if (!sound)
            {
                faults.Add($"map {map}: {what} can't be reached");
            }
        }
    }

    /// <summary>Every object needs a footprint, so that nobody walks through it. This test finds new objects without one.</summary>
    [Fact]
    public void NobodyWalksThroughWhatStandsThere()
    {
        string content = ContentFolder.Find();
        // Models that OfMap doesn't know give null, which doesn't match the pattern, so they are
        // skipped like passable ones. The casts to uint reject negative cells with the same
        // comparison as too large ones, as -1 becomes 4294967295. This has to come before Movable
        // is read, because copies may stand outside the map.
        Assert.Empty(from map in MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content)).Values
                     from things in map.Things
                     where SceneryModels.OfMap(things.Model) is { Passable: false }
                     from copy in things.Copies
                     let cell = (X: NavGrid.Cell(copy.X), Z: NavGrid.Cell(copy.Z))
                     where (uint)cell.X < (uint)map.Width && (uint)cell.Z < (uint)map.Depth && map.Movable[map.Width * cell.Z + cell.X]
                     select $"{map.Map}: {things.Model} {copy.X},{copy.Z}");
    }

    /// <summary>The camera looks from low cells to high ones. Characters and plants were hidden behind roofs, windpumps and trees.</summary>
    [Fact]
    public void NobodyIsSoughtBehindATallThing()
    {
        // Half the width of the strip behind a tall thing in which somebody counts as hidden.
        const float Wide = 1.8f;
        string content = ContentFolder.Find();
        // The view runs along the diagonal, where X + Y grows by about 1.4 for each unit of
        // distance, hence the factor. Three cells behind a house in X and Z, the sum 6 lies
        // between 0.7 and 8.4 and is reported; five cells behind, 10 is far enough. X - Y measures
        // the distance to the side in the same way. For a model that isn't tall, FirstOrDefault
        // gives the value 0, and no sum lies between 0.7 and 0.
        Assert.Empty(from map in MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content)).Values
                     from place in map.People.Select(static person => person.Base.m_vPosition)
                         .Concat(map.Objects.Select(static thing => thing.Base.m_vPosition))
                     from things in map.Things
                     let high = s_tall.FirstOrDefault(tall => things.Model.Contains(tall.Key, StringComparison.Ordinal)).Value
                     from copy in things.Copies
                     let way = new Vector2(place.X - copy.X, place.Z - copy.Z)
                     where way.X + way.Y > 0.5f * 1.4f && way.X + way.Y < high * 1.4f && MathF.Abs(way.X - way.Y) < Wide * 1.4f
                     select $"{map.Map}: {place.X},{place.Z} behind {things.Model} {copy.X},{copy.Z}");
    }

    /// <summary>
    /// Arrival places and characters have to be above the water. The drawn ground differs from the cells, and boards may lie on
    /// it, so both have to be checked.
    /// </summary>
    [Fact]
    public void NobodyArrivesOrWaitsInTheWaterNorStandsOnAPoolAndNoTreeDrowns()
    {
        // Rooted things may stand up to 0.9 below the water level, and the water under a pool's
        // plants or other level things has to be at least 0.2 deep.
        const float Wading = 0.9f, Ankles = 0.2f;
        List<string> wet = [];
        foreach ((uint number, MapFile map, GroundData ground) in Grounds())
        {
            // The start of the map is checked like the people. Places on a ferry are excused,
            // since the floor below a boat is under water.
            wet.AddRange(map.People.Select(static person => person.Base.m_vPosition).Append(map.Spawn)
                .Where(place => ground.FloorAt(place.X, place.Z) < ground.Water && !IsAboard(map, place))
                .Select(place => $"{number}: {place.X},{place.Z}"));
            wet.AddRange(from things in map.Things
                         where s_rooted.Any(word => things.Model.Contains(word, StringComparison.Ordinal))
                         from copy in things.Copies
                         where MapScene.HeightOf(ground, things.Traits.On, copy) < ground.Water - Wading
                         select $"{number}: {things.Model} {copy.X},{copy.Z}");
            // Things that rest level belong on the water. With water at 1.0 and a floor at 0.9 the
            // depth is only 0.1, so the copy is reported.
            wet.AddRange(from things in map.Things
                         where things.Traits.On == Support.Level
                         from pool in things.Copies
                         where ground.WaterAt(pool.X, pool.Z) - ground.FloorAt(pool.X, pool.Z) < Ankles
                         select $"{number}: on the pool {pool.X},{pool.Z}");
        }
        Assert.Empty(wet);

        // The distance is taken in X and Z to the middle of the boat, so the height of the place
        // doesn't matter. The model name has to match exactly: another kind of boat wouldn't
        // excuse anybody.
        static bool IsAboard(MapFile map, Vector3 place) =>
            map.Things.Exists(things => things.Model == "ferry"
                && things.Copies.Exists(boat => Vector2.Distance(new Vector2(boat.X, boat.Z), new Vector2(place.X, place.Z)) < 1.8f));
    }

    /// <summary>Films place their figures and their camera by numbers. A willow stood before the lens, and somebody in the river.</summary>
    [Fact]
    public void EachSceneOfAFilmSeesThePlayerAndEverybodyStandsOnLand()
    {
        const float BeforeLens = 1.2f, Head = 1.5f;
        List<string> faults = [];
        List<Hit> hits = [];
        string films = Path.Combine(ContentFolder.Find(), "films");
        // Films without a map have no scenery to check. The lookup keeps several films for the
        // same map together, so its scenery is only set up once for them.
        ILookup<uint, Film> scenes = Directory.GetFiles(films).Select(static path => Film.Read(path, File.ReadAllBytes(path)))
            .Where(static film => film.Map != 0).ToLookup(static film => film.Map);
        foreach ((uint number, MapFile map, GroundData ground) in Grounds().Where(one => scenes.Contains(one.Number)))
        {
            // Parent of all scenery of this map, so that everything can be removed in one call
            // after its films were checked.
            var all = new Node("Scenery");
            foreach (MapFile.Scenery things in map.Things.Where(static things => SceneryModels.OfMap(things.Model)?.Shape != null))
            {
                // The shape is made once for each entry and shared by the colliders of its copies.
                // Position, turn and size have to be set as below, because the rays are tested
                // against these placed shapes.
                MeshData shape = SceneryModels.OfMap(things.Model)!.Shape!(things.Model);
                foreach (MapFile.Standing copy in things.Copies)
                {
                    var node = new Node(things.Model, all)
                    {
                        Position = new Vector3(copy.X, MapScene.HeightOf(ground, things.Traits.On, copy), copy.Z),
                        Rotation = CObjectBase.Yaw(copy.Turn),
                        LocalScale = new Vector3(copy.Size),
                    };
                    node.Add<MeshCollider>().Mesh = shape;
                }
            }
            // Films are flattened to shots and then to scenes. OfType drops shots that have no
            // scene of this kind.
            foreach (FilmScene scene in scenes[number].SelectMany(static film => film.Shots).Select(static shot => shot.Scene).OfType<FilmScene>())
            {
                // Only figures without a height of their own stand on the floor. One with a given
                // height may be above water on purpose.
                faults.AddRange(scene.Figures.Where(figure => figure.Height == null && ground.FloorAt(figure.Cell.X, figure.Cell.Y) < ground.Water)
                    .Select(figure => $"{number}: {figure.Model} {figure.Cell} stands in the water"));
                // The camera is tested where its movement starts and where it ends, not in
                // between. Only the first 1.2 units before the lens have to be free, as things
                // farther away may belong to the picture.
                foreach ((Vector3 eye, Vector3 middle) in new[] { (scene.Eye.From, scene.Middle.From), (scene.Eye.To, scene.Middle.To) })
                {
                    Look(eye, middle, BeforeLens);
                }
                if (scene.Figures.FirstOrDefault(static figure => figure.Model == FilmFigure.Player) is { } player)
                {
                    float feet = player.Height ?? ground.FloorAt(player.Cell.X, player.Cell.Y);
                    // The whole way to the player's head has to be free, so no limit is given: the
                    // smaller of infinity and the distance is the distance. This is tested for the
                    // start of the camera's movement only.
                    Look(scene.Eye.From, new Vector3(player.Cell.X, feet + Head, player.Cell.Y), float.PositiveInfinity);
                }
            }
            // The colliders have to be gone before the next map is set up, or its rays would hit
            // the scenery of this one.
            EngineObject.DestroyNow(all);

            // Casts a ray from the eye towards a point and reports the first entry of the hits.
            // The length is limited by the distance to the point, so things behind it don't count.
            // The mask ~0 has all bits set and leaves out no layer.
            void Look(Vector3 eye, Vector3 at, float far)
            {
                if (Collision.Cast(new Ray(eye, Vector3.Normalize(at - eye)), MathF.Min(far, Vector3.Distance(eye, at)), ~0, hits) > 0)
                {
                    faults.Add($"{number}: from {eye} {hits[0].Collider.Node.Name} hides {at}");
                }
            }
        }
        Assert.Empty(faults);
    }

    /// <summary>The boards of a pier are cut along its outline. There may be no holes where characters can walk.</summary>
    [Fact]
    public void WhoeverWalksOnAPierHasBoardsUnderThem()
    {
        List<string> holes = [];
        foreach ((uint number, MapFile map, GroundData ground) in Grounds())
        {
            // Three indices in a row make a triangle. Only those whose corners all point straight
            // up are kept, which are the tops of the boards; sides and undersides would cover
            // nothing that can be walked on. Corners are moved by the pier's place to get map
            // coordinates.
            Vector2[][] boards = [.. from pier in ground.Piers
                                     from corners in pier.Shape.Indices.Chunk(3)
                                     where corners.All(corner => pier.Shape.Vertices[corner].Normal == Vector3.UnitY)
                                     select corners.Select(corner => pier.Shape.Vertices[corner].Position + pier.Place)
                                         .Select(static at => new Vector2(at.X, at.Z)).ToArray()];
            // Only the middle of each cell painted with planks is tested, and one triangle that
            // covers it is enough.
            holes.AddRange(from cell in Enumerable.Range(0, map.Paint.Length)
                           where map.Paints[map.Paint[cell]] == "planks"
                           let middle = new Vector2(cell % map.Width, cell / map.Width)
                           where !Array.Exists(boards, board => Covers(board, middle))
                           select $"{number}: {middle}");
        }
        Assert.Empty(holes);

        // A place is inside a triangle if it is on the same side of all three edges. Both signs
        // are accepted, because the corners may run either way round. A place right on an edge
        // gives 0 and counts as covered, so no hole is seen where two triangles meet.
        static bool Covers(Vector2[] corners, Vector2 place)
        {
            float[] sides = [.. corners.Select((corner, i) => Side(corner, corners[(i + 1) % 3], place))];
            return sides.All(static side => side >= 0) || sides.All(static side => side <= 0);
        }

        // Positive on one side of the line, negative on the other and 0 on it. For a line from
        // (0,0) to (1,0), the place (0,1) gives 1 and (0,-1) gives -1.
        static float Side(Vector2 from, Vector2 to, Vector2 place) =>
            (to.X - from.X) * (place.Y - from.Y) - (to.Y - from.Y) * (place.X - from.X);
    }

    /// <summary>On steep ground, the ring around a selected character stood up at one side.</summary>
    [Fact]
    public void WhereOneWalksTheLandIsGentle()
    {
        // The land may rise or fall by 0.6 over a distance of 0.7, which is a slope of about 40
        // degrees.
        const float Around = 0.7f, Gentle = 0.6f;
        List<string> steep = [];
        foreach ((uint number, MapFile map, GroundData ground) in Grounds())
        {
            // Places with boards are left out, because characters walk on the boards there and not
            // on the land that is measured here.
            steep.AddRange(from cell in Enumerable.Range(0, map.Movable.Length)
                           where map.Movable[cell]
                           let x = cell % map.Width + 0.5f
                           let z = cell / map.Width + 0.5f
                           where ground.BoardsAt(x, z) == 0
                           where new[] { (Around, 0f), (-Around, 0f), (0f, Around), (0f, -Around) }
                               .Any(way => MathF.Abs(ground.HeightAt(x + way.Item1, z + way.Item2) - ground.HeightAt(x, z)) > Gentle)
                           select $"{number}: {x},{z}");
        }
        Assert.Empty(steep);
    }

    /// <summary>The shores of a pond had sharp corners, because they followed the cells.</summary>
    [Fact]
    public void ShoresAreSoft()
    {
        // The window around a shore point reaches 3 points to each side, so it has 7 * 7 = 49
        // points.
        const int Around = 3;
        const float Pointed = 0.37f, Tolerable = 0.01f;
        List<string> sharp = [];
        foreach ((uint number, MapFile map, GroundData ground) in Grounds())
        {
            // The depths are finer than the cells: each cell has Fine points along a side, stored
            // row by row.
            int side = ground.Size * GroundData.Fine;
            bool IsWet(int x, int z) => ground.Depths[z * side + x] > 0;
            // A shore point is wet and has a dry neighbour. The share of wet points around it
            // tells how pointed the water is there: on a straight shore 28 of 49 are wet, about
            // 0.57, but in the tip of a right angle only 16, about 0.33, which is below Pointed.
            // The ranges stay 3 points away from the edges, so that the window never leaves the
            // array.
            float[] shares = [.. from z in Enumerable.Range(Around, side - 2 * Around)
                                 from x in Enumerable.Range(Around, side - 2 * Around)
                                 where IsWet(x, z) && !(IsWet(x - 1, z) && IsWet(x + 1, z) && IsWet(x, z - 1) && IsWet(x, z + 1))
                                 select (from down in Enumerable.Range(-Around, 2 * Around + 1)
                                         from right in Enumerable.Range(-Around, 2 * Around + 1)
                                         select IsWet(x + right, z + down) ? 1f : 0).Average()];
            // Up to one percent of the shore points may be pointed. A map without a shore has no
            // shares, and 0 > 0 lets it pass.
            if (shares.Count(static share => share < Pointed) > Tolerable * shares.Length)
            {
                sharp.Add($"{number}: {shares.Count(static share => share < Pointed)} of {shares.Length}");
            }
        }
        Assert.Empty(sharp);
    }

    /// <summary>The map names loot that a class can't get, because creatures only drop usable weapons.</summary>
    [Fact]
    public void LootThatIsNamedIsForEveryClass()
    {
        TestWorld.LoadTables();
        IEnumerable<uint> named = CGameTable.WorldMapData.GetKeyList()
            .SelectMany(static region => CGameTable.WorldMapData.GetValue(region).DropItemList)
            .Concat(CGameTable.MapDataDungeonUI.DicContainer.Values.SelectMany(static row => row.Drop_Item_List ?? []));
        // The pattern only matches an item that exists and belongs to a single class or group. A
        // number without an item gives null and passes this test.
        Assert.All(named,
            static thing => Assert.True(CGameTable.ItemData.GetValue(thing) is not { UseClass: not EUseClass.UC_COMMON }, $"{thing}"));
    }

    /// <summary>Places beside an exit. Players who were stopped there on the way of a quest have to be able to continue from them.</summary>
    private static Vector3[] StepsBefore(Vector3 middle) =>
        [middle + 0.9f * Vector3.UnitX, middle - 0.9f * Vector3.UnitX, middle + 0.9f * Vector3.UnitZ, middle - 0.9f * Vector3.UnitZ];

    /// <summary>
    /// Walks from the start over open cells in four directions. Diagonal steps aren't taken, so an
    /// area that only touches at a corner counts as cut off. A start on a closed cell gives an
    /// empty set, and then everything on the map is reported as lost.
    /// </summary>
    private static HashSet<Vector2> Reached(NavGrid ground, Vector3 spawn)
    {
        HashSet<Vector2> reached = [];
        var open = new Stack<(int X, int Z)>([(NavGrid.Cell(spawn.X), NavGrid.Cell(spawn.Z))]);
        while (open.TryPop(out (int X, int Z) cell))
        {
            // The order matters: closed cells must not get into the set. Add is false for a cell
            // that was already reached, so each is extended once and the loop ends. Neighbours are
            // pushed without a look at the edges, which relies on IsOpen being false outside the
            // map.
            if (ground.IsOpen(cell.X, cell.Z) && reached.Add(new Vector2(cell.X, cell.Z)))
            {
                Array.ForEach([(1, 0), (-1, 0), (0, 1), (0, -1)], ((int X, int Z) way) => open.Push((cell.X + way.X, cell.Z + way.Z)));
            }
        }
        return reached;
    }

    /// <summary>The pictures of maps are created without a graphics card. A black one would only be noticed by players.</summary>
    [Fact]
    public void PicturesShowTheGround()
    {
        string content = ContentFolder.Find();
        // Map 1 stands for all others here. The function passed along always returns null, so the
        // pictures have to show land without anything from it.
        var pictures = new MapPictures(MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content))[1], static _ => null);
        foreach (byte[] file in (byte[][])[pictures.SmallMap().Map, pictures.LoadingPicture()])
        {
            using var picture = SKBitmap.Decode(file);
            int green = 0;
            for (int i = 0; i < 100; i++)
            {
                // Looks at the middles of a grid of 10 by 10 fields. For i = 37, column 7 gives
                // 15/20 of the width and row 3 gives 7/20 of the height. The edges are never
                // touched, and the size of the picture doesn't matter.
                SKColor seen = picture.GetPixel((i % 10 * 2 + 1) * picture.Width / 20, (i / 10 * 2 + 1) * picture.Height / 20);
                // Land is green enough not to be black, and clearly greener than blue, so that
                // water doesn't count.
                green += seen.Green > 60 && seen.Green > seen.Blue + 20 ? 1 : 0;
            }
            Assert.True(green > 50, $"Only {green} of 100 places look like land");
        }
    }

    /// <summary>The ground of all maps, with only one of those that look the same.</summary>
    private static IEnumerable<(uint Number, MapFile Map, GroundData Ground)> Grounds()
    {
        string content = ContentFolder.Find();
        // Of maps with equal Looks the first is kept, so a fault is only reported under its
        // number. All maps are built at once, but each ground is painted when the loop of the
        // caller gets to it.
        return MapBuilder.BuildAll(content, TableBuilder.ReadLabels(content)).DistinctBy(static map => map.Value.Looks())
            .Select(static map => (map.Key, map.Value, GroundPainter.Paint(map.Value)));
    }
}
