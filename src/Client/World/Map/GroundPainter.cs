using System.Runtime.CompilerServices;

namespace Tiv;

/// <summary>
/// Paints the ground of a map from its cells: patches of grass, paths with uneven edges, paved squares and sandy shores. It is
/// painted anew on each visit and always looks the same.
/// </summary>
internal sealed partial class GroundPainter
{
    private const int PaintSize = 2048;
    private const int OpenSize = 512;
    public const float WaterLevel = 0.74f;

    /// <summary>The height of a pier's upper side.</summary>
    public const float BoardHeight = 1.01f;

    /// <summary>How much lower the ground lies below piers.</summary>
    private const float UnderFoot = 0.15f;
    private const float RiverBed = -0.35f;

    /// <summary>Knee-deep. In shallower water there would be foam everywhere.</summary>
    private const float ShallowBed = 0.42f;

    /// <summary>How far, in cells, a bank may deviate from the cells' edges, so that rivers aren't straight.</summary>
    private const float Banks = 3.3f;

    private const string Boards = "planks";

    private static readonly string[] s_water = ["river", "shallows"];
    private static readonly string[] s_trodden = ["path", "house", "pillar"];
    private static readonly string[] s_stones = ["paving", "stones", GroundMosaic.Paint];

    private readonly MapFile _map;
    private readonly float[] _boards;

    /// <summary>The paint of each cell, with piers replaced by what lies below them.</summary>
    private readonly byte[] _paint;
    private readonly float[] _grass;
    private readonly float[] _path;
    private readonly float[] _paving;
    private readonly GroundMosaic? _mosaic;

    /// <summary>1 at the water, and less the farther away it is, up to <see cref="Shore"/> cells.</summary>
    private readonly float[] _shore;
    private const int Shore = 7;
    private readonly float[] _wood;

    /// <summary>Woods that are at least one cell away from walkable ground. Only there the ground rises, as rings and shadows around characters need it flat.</summary>
    private readonly float[] _banks;
    private readonly float[] _water;
    private readonly float[] _river;

    /// <summary>Walkable cells without piers, and their neighbours. They stay shallow even if a river's bank has moved there.</summary>
    private readonly float[] _fords;

    /// <summary>The fords and the water around them, up to <see cref="Shelf"/> cells away.</summary>
    private readonly float[] _shelf;
    private const int Shelf = 4;

    /// <summary>In cells. Also reaches the diagonal neighbours.</summary>
    private const float Beside = 1.5f;
    private readonly List<MapFile.Standing> _pools;
    private readonly List<(GroundCover Cover, float[] Cells)> _covers;

    /// <summary>The ground of most of the map; null for grass.</summary>
    private readonly GroundCover? _land;
    private readonly GroundData _ground;

    private GroundPainter(MapFile map)
    {
        _map = map;
        _boards = [.. map.Paint.Select(paint => map.Paints[paint] == Boards ? 1f : 0f)];
        _paint = UnderBoards(map);
        _path = Cells(s_trodden);
        _paving = Cells(s_stones);
        _mosaic = GroundMosaic.Find(Cells([GroundMosaic.Paint]), map.Width);
        _wood = Cells(["wood", .. GroundCover.All.Where(static cover => cover.Value.Rises).Select(static cover => cover.Key)]);
        _covers = [.. map.Paints.Where(GroundCover.All.ContainsKey).Select(name => (GroundCover.All[name], Cells([name])))];
        _grass = Cells(["grass"]);
        _land = _covers.Where(cover => cover.Cells.Sum() > _grass.Sum())
            .OrderByDescending(static cover => cover.Cells.Sum())
            .Select(static cover => cover.Cover).FirstOrDefault();
        _water = Cells(s_water);
        _river = Cells(["river"]);
        _shore = [.. _water];
        for (int reach = 1; reach < Shore; reach++)
        {
            float[] near = Widened(_water, reach);
            for (int cell = 0; cell < near.Length; cell++)
            {
                _shore[cell] += near[cell];
            }
        }
        _shore = [.. _shore.Select(static near => near / Shore)];
        _fords = Widened([.. map.Movable.Select((walkable, cell) => walkable && _boards[cell] == 0 ? 1f : 0f)], Beside);
        _shelf = Widened(_fords, Shelf);
        _banks = [.. _wood.Select((wood, cell) => wood * (1 - _fords[cell]))];
        _pools = [.. map.Things.Where(static things => things.Traits.On == Support.Level).SelectMany(static things => things.Copies)];
        int size = Math.Max(map.Width, map.Depth);
        _ground = new GroundData(size, MakeHeights(size), PaintSize, PaintAll, OpenSize, new byte[OpenSize * OpenSize], WaterLevel);
        Flood();
    }

    public static GroundData Paint(MapFile map)
    {
        var painter = new GroundPainter(map);
        painter.ShadeUnderThings();
        return painter._ground with
        {
            Boards = painter.BoardHeights(),
            Basins = [.. painter._pools.Select(painter.BasinOf)],
            Plants = GroundPlants.Grow(map, painter._ground, painter.IsGrass, painter.IsUnderTrees),
            Hills = GroundPlants.Hills(painter._ground.Size),
            Piers = GroundPiers.Build(
                [
                    .. from cell in Enumerable.Range(0, painter._boards.Length)
                       where painter._boards[cell] > 0
                       select (cell % map.Width, cell / map.Width),
                ],
                place => painter._ground.DepthAt(place.X, place.Y) > 0.05f),
        };
    }

    public static bool Knows(string paint) =>
        paint is "grass" or "wood" or Boards || s_water.Contains(paint) || s_trodden.Contains(paint)
        || s_stones.Contains(paint) || GroundCover.All.ContainsKey(paint);

    /// <summary>Replaces piers by the ground that lies beside them, whether land or water.</summary>
    private static byte[] UnderBoards(MapFile map)
    {
        byte[] paint = [.. map.Paint];
        int boards = map.Paints.IndexOf(Boards);
        Queue<int> known = new(Enumerable.Range(0, paint.Length).Where(cell => paint[cell] != boards));
        while (boards >= 0 && known.TryDequeue(out int cell))
        {
            foreach ((int x, int z) in (ReadOnlySpan<(int, int)>)[(1, 0), (-1, 0), (0, 1), (0, -1)])
            {
                (int column, int row) = (cell % map.Width + x, cell / map.Width + z);
                if ((uint)column < (uint)map.Width && (uint)row < (uint)map.Depth && paint[row * map.Width + column] == boards)
                {
                    paint[row * map.Width + column] = paint[cell];
                    known.Enqueue(row * map.Width + column);
                }
            }
        }
        return paint;
    }

    private float[] BoardHeights()
    {
        float[] heights = new float[_ground.Size * _ground.Size];
        for (int cell = 0; cell < _boards.Length; cell++)
        {
            heights[cell / _map.Width * _ground.Size + cell % _map.Width] = _boards[cell] * BoardHeight;
        }
        return heights;
    }

    private float[] Cells(string[] names)
    {
        bool[] wanted = [.. _map.Paints.Select(names.Contains)];
        return [.. _paint.Select(paint => wanted[paint] ? 1f : 0f)];
    }

    /// <summary>Extends the marked cells by this many cells in all directions.</summary>
    private float[] Widened(float[] cells, float reach)
    {
        float[] wide = [.. cells];
        for (int cell = 0; cell < cells.Length; cell++)
        {
            (int column, int row) = (cell % _map.Width, cell / _map.Width);
            for (int z = Math.Max(0, row - (int)reach); cells[cell] > 0 && z <= Math.Min(_map.Depth - 1, row + (int)reach); z++)
            {
                int half = (int)MathF.Sqrt(reach * reach - (z - row) * (z - row)), left = Math.Max(0, column - half);
                wide.AsSpan(z * _map.Width + left, Math.Min(_map.Width - 1, column + half) - left + 1).Fill(1);
            }
        }
        return wide;
    }

    /// <summary>The value at a place, blended between the middles of the cells.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Lanes Share(float[] cells, Lanes x, Lanes z)
    {
        x = x.Clamp(0, _map.Width - 1.001f);
        z = z.Clamp(0, _map.Depth - 1.001f);
        Vector<int> column = x.Floor();
        Vector<int> row = z.Floor();
        Vector<int> at = row * _map.Width + column;
        Vector<int> above = at + new Vector<int>(_map.Width);
        Lanes low = Noise.Mix(Lanes.Pick(cells, at), Lanes.Pick(cells, at + Vector<int>.One), x - (Lanes)column);
        Lanes high = Noise.Mix(Lanes.Pick(cells, above), Lanes.Pick(cells, above + Vector<int>.One), x - (Lanes)column);
        return Noise.Mix(low, high, z - (Lanes)row);
    }

    /// <summary>Gives a kind of ground natural edges instead of the cells' straight ones.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Lanes Frayed(float[] cells, Lanes x, Lanes z)
    {
        const float Soft = 0.12f;
        if (Alike(cells, x, z) is { } all)
        {
            return all;
        }
        Lanes wanderX = x + (Noise.Layers(x * 0.35f, z * 0.35f, 2, 5) - 0.5f) * 1.5f;
        Lanes wanderZ = z + (Noise.Layers(x * 0.35f + 9, z * 0.35f, 2, 8) - 0.5f) * 1.5f;
        // wide bends, and small tufts
        Lanes edge = (Noise.Layers(x * 1.7f, z * 1.7f, 2, 11) - 0.5f) * 0.35f + (Noise.Value(x * 6.2f, z * 6.2f, 12) - 0.5f) * 0.26f;
        return Noise.Step(0.5f - Soft, 0.5f + Soft, Share(cells, wanderX, wanderZ) + edge);
    }

    /// <summary>The common value of all cells that could matter here; null if they differ, near an edge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private float? Alike(float[] cells, Lanes x, Lanes z)
    {
        int left = Math.Clamp((int)x.First - 1, 0, _map.Width - 1);
        int right = Math.Min(_map.Width - 1, (int)x.Last + 2);
        int above = Math.Min(_map.Depth - 1, (int)z.First + 2);
        float first = cells[above * _map.Width + left];
        for (int row = Math.Max(0, (int)z.First - 1); row <= above; row++)
        {
            if (cells.AsSpan(row * _map.Width + left, right - left + 1).ContainsAnyExcept(first))
            {
                return null;
            }
        }
        return first;
    }

    /// <summary>The water of a pool, slightly smaller than its stones so that they cover its edge.</summary>
    private Basin BasinOf(MapFile.Standing pool) => new(new Vector3(pool.X, _ground.HeightAt(pool.X, pool.Z), pool.Z), 0.9f * pool.Size);

    private bool IsGrass(float x, float z) =>
        Frayed(_path, x, z).First < 0.1f && Frayed(_paving, x, z).First < 0.1f
        && _ground.DepthAt(x, z) < -0.18f && Share(_wood, x, z).First < 0.7f
        && !_pools.Exists(pool => BasinOf(pool).RoomAt(x, z) > 0)
        && !_covers.Exists(cover => !cover.Cover.Grows && Share(cover.Cells, x, z).First > 0.3f);

    private bool IsUnderTrees(float x, float z) =>
        Share(_banks, x, z).First > 0.1f && _ground.HeightAt(x, z) > WaterLevel + 0.3f
        && !_covers.Exists(static cover => cover.Cover.Rises);

    /// <summary>The heights of the ground: almost flat where characters walk, so that it agrees with the cells, and rising under woods.</summary>
    private float[] MakeHeights(int size)
    {
        float[] heights = new float[(size + 1) * (size + 1)];
        for (int z = 0; z <= size; z++)
        {
            for (int x = 0; x <= size; x++)
            {
                float even = 1 + 0.16f * (1 - NearPools(x, z)) * (Noise.Layers(x * 0.16f, z * 0.16f, 3, 1) - 0.5f)
                    - UnderFoot * Share(_boards, x, z).First;
                float bank = Share(_banks, x, z).First;
                heights[z * (size + 1) + x] = even + bank * bank * 2.6f * Noise.Layers(x * 0.12f, z * 0.12f, 2, 4);
            }
        }
        return heights;
    }

    /// <summary>Lowers the ground where there is water, and notes its depth.</summary>
    private void Flood()
    {
        int side = _ground.Size * GroundData.Fine;
        float[] wet = new float[side * side], river = new float[side * side];
        for (int row = 0; row < side; row++)
        {
            for (int column = 0; column < side; column += Lanes.Count)
            {
                Lanes x = ((Lanes)Vector.CreateSequence((float)column, 1) + 0.5f) / GroundData.Fine, z = (row + 0.5f) / GroundData.Fine;
                // water at the map's edge continues outside
                Lanes edge = Vector.Min(Vector.Min<float>(x, _ground.Size - x), Vector.Min<float>(z, _ground.Size - z));
                Lanes banks = Banks * (1 - NearBoards(x, z)) * ((edge - 1) * 0.25f).Clamp(0, 1);
                Lanes bankX = x + (Noise.Value(x * 0.22f, z * 0.22f, 61) - 0.5f) * banks;
                Lanes bankZ = z + (Noise.Value(x * 0.22f + 7, z * 0.22f, 62) - 0.5f) * banks;
                ((Vector<float>)Share(_water, bankX, bankZ)).CopyTo(wet, row * side + column);
                ((Vector<float>)(Share(_river, bankX, bankZ) * (1 - NearFords(x, z)))).CopyTo(river, row * side + column);
            }
        }
        // shores are narrow, but the depth increases slowly
        wet = Softened(wet, side, 2);
        river = Softened(river, side, 16);
        for (int i = 0; i < wet.Length; i++)
        {
            float bed = Noise.Mix(ShallowBed, RiverBed, Noise.Step(0.1f, 0.9f, river[i]));
            float dry = _ground.HeightAt((i % side + 0.5f) / GroundData.Fine, (i / side + 0.5f) / GroundData.Fine);
            _ground.Depths[i] = WaterLevel - Noise.Mix(dry, bed, Noise.Step(0.15f, 0.95f, wet[i]));
        }
        for (int i = 0; i < _ground.Heights.Length; i++)
        {
            _ground.Heights[i] = WaterLevel - _ground.DepthAt(i % (_ground.Size + 1), i / (_ground.Size + 1));
        }
    }

    /// <summary>Blurs the values. Each pass averages along the rows and swaps rows and columns; two passes per direction give nearer values more weight.</summary>
    private static float[] Softened(float[] values, int side, int reach)
    {
        for (int pass = 0; pass < 4; pass++)
        {
            float[] soft = new float[values.Length];
            for (int row = 0; row < side; row++)
            {
                ReadOnlySpan<float> line = values.AsSpan(row * side, side);
                float sum = line[0] * reach;
                for (int column = 0; column < reach; column++)
                {
                    sum += line[column];
                }
                for (int column = 0; column < side; column++)
                {
                    sum += line[Math.Min(column + reach, side - 1)];
                    soft[column * side + row] = sum / (2 * reach + 1);
                    sum -= line[Math.Max(column - reach, 0)];
                }
            }
            values = soft;
        }
        return values;
    }

    /// <summary>1 near a pool, 0 elsewhere. The ground there is flat, or it would stick out of the water.</summary>
    private float NearPools(float x, float z)
    {
        const float Around = 2.4f;
        var place = new Vector2(x, z);
        float near = _pools.Max(pool => (float?)(pool.Size + Around - Vector2.Distance(new Vector2(pool.X, pool.Z), place))) ?? 0;
        return Math.Clamp(near, 0, 1);
    }

    /// <summary>How close a place is to a ford. The water stays shallow there and gets deeper at varying distances.</summary>
    private Lanes NearFords(Lanes x, Lanes z)
    {
        const float Wander = 1.4f * Shelf, Bend = 0.11f; // keeps both directions together within the shelf's width
        return Share(_shelf, x + (Noise.Value(x * Bend, z * Bend, 63) - 0.5f) * Wander,
            z + (Noise.Value(x * Bend + 7, z * Bend, 64) - 0.5f) * Wander);
    }

    /// <summary>How close a place is to a pier. The bank stays straight there, as nobody wades there.</summary>
    private Lanes NearBoards(Lanes x, Lanes z)
    {
        const int Near = 2;
        Vector<float> share = Share(_boards, x, z);
        foreach (int side in (ReadOnlySpan<int>)[-Near, Near])
        {
            share = Vector.Max(share, Vector.Max<float>(Share(_boards, x + side, z + side), Share(_boards, x + side, z - side)));
        }
        return share;
    }

    /// <summary>Darkens the ground around scenery.</summary>
    private void ShadeUnderThings()
    {
        Array.Fill(_ground.Open, (byte)255);
        float cells = (float)_ground.Size / OpenSize;
        foreach (MapFile.Scenery things in _map.Things.Where(static things => things.Traits is { Shade: > 0, On: not Support.Water }))
        {
            foreach (MapFile.Standing copy in things.Copies)
            {
                Shade(copy.X, copy.Z, things.Traits.Shade * copy.Size, cells);
            }
        }
        for (int cell = 0; cell < _boards.Length; cell++)
        {
            if (_boards[cell] > 0)
            {
                Shade(cell % _map.Width, cell / _map.Width, 0.8f, cells);
            }
        }
    }

    private void Shade(float x, float z, float reach, float cells)
    {
        int from = Math.Max(0, (int)((z - reach) / cells));
        int to = Math.Min(OpenSize - 1, (int)((z + reach) / cells));
        for (int row = from; row <= to; row++)
        {
            int left = Math.Max(0, (int)((x - reach) / cells));
            int right = Math.Min(OpenSize - 1, (int)((x + reach) / cells));
            for (int column = left; column <= right; column++)
            {
                float distance = Vector2.Distance(new Vector2(column * cells, row * cells), new Vector2(x, z)) / reach;
                int at = row * OpenSize + column;
                _ground.Open[at] = (byte)Math.Max(90, _ground.Open[at] * Noise.Mix(0.6f, 1, Noise.Step(0.2f, 1, distance)));
            }
        }
    }
}
