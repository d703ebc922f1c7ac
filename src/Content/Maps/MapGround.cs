using Tiv.Content.Models;

namespace Tiv.Content.Maps;

/// <summary>
/// Works out the ground of a map: what it is painted with, what is scattered over it, and where characters can walk.
/// The game and the local world use the same result.
/// </summary>
internal sealed class MapGround
{
    /// <summary>Keeps random places just inside the last cell.</summary>
    private const float Last = 0.001f;

    /// <summary>The distance around people within which nothing is scattered that could hide them.</summary>
    private const float Clearing = 3;

    private readonly MapText _text;
    private readonly uint _map;

    public MapGround(MapText text, uint map)
    {
        (_text, _map) = (text, map);
        Vector2 size = MapShape.Point(text.Settings["size"]);
        (Width, Depth) = ((int)size.X, (int)size.Y);
        int cells = Width * Depth;
        Movable = new bool[cells];
        Heights = new float[cells];
        Steps = new int[cells];
        Paint = new byte[cells];
        foreach (SourceRow row in text.Rows("ground"))
        {
            (byte paint, bool walk, float height, int step) = (row.Read("Paint", Painted),
                row["Walk"] == "1", MapText.Float(row, "Height"), (int)text.Number(row, "Step", map));
            Shape(row).ForEach(cell => (Paint[cell], Movable[cell], Heights[cell], Steps[cell]) = (paint, walk, height, step));
        }
        int seed = 0;
        // scattered before other things are placed; otherwise one more lamp would move every bush
        Scattered = [.. text.Rows("scatter").SelectMany(row => Scatter(row, ++seed))];
        HashSet<int> things = [];
        foreach (SourceRow row in text.Rows("scenery"))
        {
            MapFile.Standing place = Standing(row, "Turn", MapText.Float(row, "Size"));
            SceneryModel? thing = SceneryModels.OfMap(row["Thing"]);
            Block(thing, place);
            Scenery.Add((row["Thing"], place));
            things.UnionWith([Under(place), .. Cells(thing, place)]);
        }
        // removes scattered things that would stand inside others, such as a signpost in a bush or reeds in a well
        Scattered.RemoveAll(one =>
            Cells(SceneryModels.OfMap(one.Row["Thing"]), one.Place).Prepend(Under(one.Place)).Any(things.Contains));
        foreach (SourceRow row in text.Rows("people")) // some of them are things that players can talk to
        {
            Block(SceneryModels.OfPeople(row["m_nDBIndex"].TrimStart('@')), Standing(row, "Facing", 1));
        }
        Scattered.ForEach(one => Block(SceneryModels.OfMap(one.Row["Thing"]), one.Place));
        CloseWhatNothingLeadsTo(MapShape.Point(text.Settings["spawn"]));
    }

    public int Width { get; }
    public int Depth { get; }

    // For each cell, row by row along x.
    public bool[] Movable { get; }
    public float[] Heights { get; }
    public int[] Steps { get; }

    /// <summary>The paint of each cell, as a number in <see cref="Paints"/>.</summary>
    public byte[] Paint { get; }
    public List<string> Paints { get; } = [];
    public List<(SourceRow Row, MapFile.Standing Place)> Scattered { get; }

    /// <summary>Things that were placed one by one, not scattered.</summary>
    public List<(string Thing, MapFile.Standing Place)> Scenery { get; } = [];

    private List<int> Shape(SourceRow row) => row.Read("Shape", text => new MapShape(text, Width, Depth)).Cells(Width, Depth);

    private byte Painted(string name)
    {
        if (!Paints.Contains(name))
        {
            Paints.Add(GroundPainter.Knows(name) ? name : throw new FormatException($"{name} is no paint"));
        }
        return (byte)Paints.IndexOf(name);
    }

    private static MapFile.Standing Standing(SourceRow row, string turn, float size)
    {
        Vector2 at = row.Read("Cell", MapShape.Point);
        return new MapFile.Standing(at.X, at.Y, MapText.Float(row, turn), size);
    }

    private int Under(MapFile.Standing place) => Width * NavGrid.Cell(place.Z) + NavGrid.Cell(place.X);

    private IEnumerable<int> Cells(SceneryModel? thing, MapFile.Standing place) => thing?.Blocks?.Cells(place, Width, Depth) ?? [];

    private void Block(SceneryModel? thing, MapFile.Standing place)
    {
        foreach (int cell in Cells(thing, place))
        {
            Movable[cell] = false;
        }
    }

    /// <summary>
    /// Closes all cells that can't be reached from the place of arrival, such as corners behind things; a character put
    /// there could not get out.
    /// </summary>
    private void CloseWhatNothingLeadsTo(Vector2 spawn)
    {
        bool[] open = [.. Movable];
        Array.Clear(Movable);
        var steps = new Stack<(int X, int Z)>([(NavGrid.Cell(spawn.X), NavGrid.Cell(spawn.Y))]);
        while (steps.TryPop(out (int X, int Z) at))
        {
            int cell = Width * at.Z + at.X;
            if ((uint)at.X < (uint)Width && (uint)at.Z < (uint)Depth && open[cell] && !Movable[cell])
            {
                Movable[cell] = true;
                steps.Push((at.X + 1, at.Z));
                steps.Push((at.X - 1, at.Z));
                steps.Push((at.X, at.Z + 1));
                steps.Push((at.X, at.Z - 1));
            }
        }
    }

    /// <summary>
    /// Scatters things at random over the cells of a shape, but identically in every build. Nothing is put on piers,
    /// trees stay on dry land and away from paths, and places for fighting are left free.
    /// </summary>
    private List<(SourceRow Row, MapFile.Standing Place)> Scatter(SourceRow row, int seed)
    {
        List<int> cells = Shape(row);
        SceneryModel? thing = SceneryModels.OfMap(row["Thing"]);
        bool Bears(string paint) => paint is "grass" or "marsh" or "shallows" || (paint == "clay" && thing?.GrowsOnClay == true);
        cells.RemoveAll(cell => thing?.Shape != null && Movable[cell] && !Bears(Paints[Paint[cell]]));
        cells.RemoveAll(cell => Paints[Paint[cell]] == "planks");
        if (thing?.KeepsOffPaths == true)
        {
            cells.RemoveAll(IsTooNear);
        }
        if (thing?.Blocks != null)
        {
            HashSet<int> fights = [.. _text.Rows("monster zones").SelectMany(Shape)];
            cells.RemoveAll(fights.Contains);
            List<Vector2> people = [.. new[] { "people", "objects" }
                .SelectMany(_text.Rows)
                .Select(static row => row.Read("Cell", MapShape.Point))];
            cells.RemoveAll(cell => people.Exists(person => Vector2.Distance(person, new Vector2(cell % Width, cell / Width)) < Clearing));
        }
        return [.. Enumerable.Range(0, cells.Count > 0 ? (int)_text.Number(row, "Count", _map) : 0).Select(i =>
        {
            int cell = cells[(int)(Noise.Hash(i, seed, 1) * (cells.Count - Last))];
            float x = cell % Width + Noise.Hash(i, seed, 2) - 0.5f;
            float z = cell / Width + Noise.Hash(i, seed, 3) - 0.5f;
            return (row, new MapFile.Standing(x, z, Noise.Hash(i, seed, 4) * 360, 0.75f + 0.5f * Noise.Hash(i, seed, 5)));
        })];
    }

    /// <summary>Whether water, a wall or a path is next to the cell. Shores aren't straight, and trees are wider than a cell.</summary>
    private bool IsTooNear(int cell)
    {
        for (int z = Math.Max(cell / Width - 1, 0); z <= Math.Min(cell / Width + 1, Depth - 1); z++)
        {
            for (int x = Math.Max(cell % Width - 1, 0); x <= Math.Min(cell % Width + 1, Width - 1); x++)
            {
                if (Paints[Paint[z * Width + x]] is "river" or "shallows" or "pillar" or "house" or "path" or "stones" or "paving")
                {
                    return true;
                }
            }
        }
        return false;
    }
}
