using static Tiv.GroundCover;

namespace Tiv;

/// <summary>
/// Paints a map's ground from what its cells are: soft patches of grass, frayed paths, stones with joints, sand where water
/// begins. Every map is painted when it is entered, always the same way.
/// </summary>
internal sealed class GroundPainter
{
    private const int OpenSize = 512;
    private const float WaterLevel = 0.74f;
    private const float RiverBed = -0.35f;

    /// <summary>How far a bank may wander from the cells: rivers have no straight edges.</summary>
    private const float Banks = 5f;

    private static readonly string[] s_water = ["river", "shallows", "planks"];
    private static readonly string[] s_trodden = ["path", "house", "pillar"];
    private static readonly string[] s_stones = ["paving", "stones"];

    private readonly MapFile _map;
    private readonly float[] _grass;
    private readonly float[] _path;
    private readonly float[] _paving;
    private readonly float[] _wood;
    private readonly float[] _water;
    private readonly float[] _river;
    private readonly List<(GroundCover Cover, float[] Cells)> _covers;

    /// <summary>What most of the land is; null for grass.</summary>
    private readonly GroundCover? _land;
    private readonly GroundData _ground;

    private GroundPainter(MapFile map, int paintSize)
    {
        _map = map;
        _path = Cells(s_trodden);
        _paving = Cells(s_stones);
        _wood = Cells(["wood", .. GroundCover.All.Where(static cover => cover.Value.Rises).Select(static cover => cover.Key)]);
        _covers = [.. map.Paints.Where(GroundCover.All.ContainsKey).Select(name => (GroundCover.All[name], Cells([name])))];
        _grass = Cells(["grass"]);
        _land = _covers.Where(cover => cover.Cells.Sum() > _grass.Sum()).OrderByDescending(static cover => cover.Cells.Sum()).Select(static cover => cover.Cover).FirstOrDefault();
        _water = Cells(s_water);
        _river = Cells(["river", "planks"]);
        int size = Math.Max(map.Width, map.Depth);
        _ground = new GroundData(size, MakeHeights(size), paintSize, new byte[paintSize * paintSize * 4], OpenSize, new byte[OpenSize * OpenSize], WaterLevel);
    }

    public static GroundData Paint(MapFile map, int paintSize = 2048)
    {
        var painter = new GroundPainter(map, paintSize);
        painter.PaintAll();
        painter.ShadeUnderThings();
        return painter._ground with { Plants = GroundPlants.Grow(map, painter._ground, painter.IsGrass), Hills = GroundPlants.Hills(painter._ground.Size) };
    }

    public static bool Knows(string paint) =>
        paint is "grass" or "wood" || s_water.Contains(paint) || s_trodden.Contains(paint) || s_stones.Contains(paint) || GroundCover.All.ContainsKey(paint);

    private float[] Cells(string[] names)
    {
        bool[] wanted = [.. _map.Paints.Select(names.Contains)];
        return [.. _map.Paint.Select(paint => wanted[paint] ? 1f : 0f)];
    }

    /// <summary>Between the middles of the cells.</summary>
    private float Share(float[] cells, float x, float z)
    {
        x = Math.Clamp(x, 0, _map.Width - 1.001f);
        z = Math.Clamp(z, 0, _map.Depth - 1.001f);
        int column = (int)x;
        int row = (int)z;
        int at = row * _map.Width + column;
        float low = Noise.Mix(cells[at], cells[at + 1], x - column);
        float high = Noise.Mix(cells[at + _map.Width], cells[at + _map.Width + 1], x - column);
        return Noise.Mix(low, high, z - row);
    }

    /// <summary>Straight borders of cells become natural ones.</summary>
    private float Frayed(float[] cells, float x, float z, float soft = 0.12f)
    {
        float wanderX = x + (Noise.Layers(x * 0.35f, z * 0.35f, 2, 5) - 0.5f) * 1.5f;
        float wanderZ = z + (Noise.Layers(x * 0.35f + 9, z * 0.35f, 2, 8) - 0.5f) * 1.5f;
        float edge = (Noise.Layers(x * 1.7f, z * 1.7f, 2, 11) - 0.5f) * 0.35f;
        return Noise.Step(0.5f - soft, 0.5f + soft, Share(cells, wanderX, wanderZ) + edge);
    }

    private bool IsGrass(float x, float z) =>
        Frayed(_path, x, z) < 0.1f && Frayed(_paving, x, z) < 0.1f && _ground.HeightAt(x, z) > WaterLevel + 0.18f && Share(_wood, x, z) < 0.7f
        && !_covers.Exists(cover => !cover.Cover.Grows && Share(cover.Cells, x, z) > 0.3f);

    /// <summary>Nearly even where people walk, so that what the cells say and what is seen agree; rising behind the trees.</summary>
    private float[] MakeHeights(int size)
    {
        float[] heights = new float[(size + 1) * (size + 1)];
        for (int z = 0; z <= size; z++)
        {
            for (int x = 0; x <= size; x++)
            {
                float even = 1 + 0.16f * (Noise.Layers(x * 0.16f, z * 0.16f, 3, 1) - 0.5f);
                float wood = Share(_wood, x - 0.5f, z - 0.5f);
                float rise = wood * wood * 2.6f * Noise.Layers(x * 0.12f, z * 0.12f, 2, 4);
                float bankX = x - 0.5f + (Noise.Layers(x * 0.22f, z * 0.22f, 2, 61) - 0.5f) * Banks;
                float bankZ = z - 0.5f + (Noise.Layers(x * 0.22f + 7, z * 0.22f, 2, 62) - 0.5f) * Banks;
                float wet = Share(_water, bankX, bankZ);
                float bed = Share(_river, x - 0.5f, z - 0.5f) > 0.3f ? RiverBed : 0.6f;
                heights[z * (size + 1) + x] = Noise.Mix(even + rise, bed, Noise.Step(0.15f, 0.95f, wet));
            }
        }
        return heights;
    }

    private void PaintAll()
    {
        int size = _ground.PaintSize;
        float cells = (float)_ground.Size / size;
        Parallel.For(0, size, row =>
        {
            for (int column = 0; column < size; column++)
            {
                Vector3 color = ColorAt((column + 0.5f) * cells, (row + 0.5f) * cells);
                int at = (row * size + column) * 4;
                _ground.Paint[at] = Byte(color.X);
                _ground.Paint[at + 1] = Byte(color.Y);
                _ground.Paint[at + 2] = Byte(color.Z);
                _ground.Paint[at + 3] = 255;
            }
        });

        static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
    }

    private Vector3 ColorAt(float x, float z)
    {
        float slow = Noise.Layers(x * 0.16f, z * 0.16f, 2, 21);
        float patch = Noise.Layers(x * 0.8f + slow * 2, z * 0.8f, 3, 22);
        float fine = Noise.Value(x * 9 + patch * 6, z * 9, 23);
        float green = _land == null ? 1 : Frayed(_grass, x - 0.5f, z - 0.5f);
        Vector3 color = green < 1 ? _land!.Color(x, z, patch, fine) : default;
        if (green > 0)
        {
            color = Vector3.Lerp(color, Grass(x, z, slow, patch) * (1 + 0.05f * (fine - 0.5f)), green);
        }
        if (_land == null || _land.Grows)
        {
            color = Vector3.Lerp(color, Rgb(0x4F6E42) * (0.9f + 0.2f * patch), 0.6f * Share(_wood, x - 0.5f, z - 0.5f));
        }
        foreach ((GroundCover cover, float[] where) in _covers)
        {
            float share = cover.Straight ? Noise.Step(0.4f, 0.6f, Share(where, x - 0.5f, z - 0.5f)) : Frayed(where, x - 0.5f, z - 0.5f);
            if (share > 0 && cover != _land)
            {
                color = Vector3.Lerp(color, cover.Color(x, z, patch, fine), share);
            }
        }
        float path = Frayed(_path, x - 0.5f, z - 0.5f);
        if (path > 0)
        {
            color = Vector3.Lerp(color, Path(x, z, patch, path), Noise.Step(0, 0.35f, path));
        }
        float paving = Frayed(_paving, x - 0.5f, z - 0.5f);
        if (paving > 0)
        {
            color = Vector3.Lerp(color, Paving(x, z, fine), Noise.Step(0, 0.3f, paving));
        }
        float height = _ground.HeightAt(x, z) + (patch - 0.5f) * 0.2f;
        color = Vector3.Lerp(color, Rgb(_land?.Bank ?? GroundCover.Sandy), Noise.Step(WaterLevel + 0.24f, WaterLevel + 0.06f, height));
        return Vector3.Lerp(color, Rgb(0x8FA07A), Noise.Step(WaterLevel - 0.05f, WaterLevel - 0.5f, height));
    }

    private static Vector3 Grass(float x, float z, float slow, float patch)
    {
        Vector3 color = Vector3.Lerp(Rgb(0x64934A), Rgb(0x82A856), Noise.Step(0.35f, 0.62f, slow));
        color = Vector3.Lerp(color, Rgb(0xA0BA66), 0.75f * Noise.Step(0.53f, 0.58f, patch) * Noise.Step(0.3f, 0.6f, slow + 0.1f));
        color = Vector3.Lerp(color, Rgb(0x4D7D4C), 0.6f * Noise.Step(0.42f, 0.36f, patch));
        return Vector3.Lerp(color, Rgb(0xB9B46C), 0.35f * Noise.Step(0.62f, 0.75f, Noise.Layers(x * 0.22f, z * 0.22f, 2, 31)));
    }

    private static Vector3 Path(float x, float z, float patch, float share)
    {
        Vector3 dark = Rgb(0xB58A5C);
        Vector3 color = Vector3.Lerp(Rgb(0xCFA877), dark, Noise.Step(0.45f, 0.7f, patch));
        color = Vector3.Lerp(color, Rgb(0xDDBF92), 0.7f * Noise.Step(0.55f, 0.6f, Noise.Layers(x * 1.3f, z * 1.3f, 2, 33)));
        color = Vector3.Lerp(color, dark * 0.86f, 0.55f * Noise.Step(0.80f, 0.86f, Noise.Value(x * 5.5f, z * 5.5f, 35)));
        return Vector3.Lerp(dark * 0.84f, color, Noise.Step(0, 0.9f, share));
    }

    /// <summary>Rounded stones: a joint runs where the two nearest middles are equally far.</summary>
    private static Vector3 Paving(float x, float z, float fine)
    {
        const float Stones = 1.45f;
        (float nearest, float second, int stoneX, int stoneZ) = (9, 9, 0, 0);
        int column = (int)(x * Stones);
        int row = (int)(z * Stones);
        for (int i = column - 1; i <= column + 1; i++)
        {
            for (int j = row - 1; j <= row + 1; j++)
            {
                float dx = i + 0.5f + (Noise.Hash(i, j, 41) - 0.5f) * 0.62f - x * Stones;
                float dz = j + 0.5f + (Noise.Hash(i, j, 42) - 0.5f) * 0.62f - z * Stones;
                float distance = MathF.Sqrt(dx * dx + dz * dz);
                if (distance < nearest)
                {
                    (second, nearest, stoneX, stoneZ) = (nearest, distance, i, j);
                }
                else if (distance < second)
                {
                    second = distance;
                }
            }
        }
        Vector3 stone = Rgb(0xC9BDA8) * (0.88f + 0.2f * Noise.Hash(stoneX, stoneZ, 43)) * (1 + 0.06f * (fine - 0.5f));
        stone = Vector3.Lerp(stone, Rgb(0xB9A9B0), 0.5f * Noise.Hash(stoneX, stoneZ, 44) * Noise.Hash(stoneX, stoneZ, 45));
        return Vector3.Lerp(Rgb(0x8F8271), stone, Noise.Step(0.05f, 0.16f, second - nearest));
    }

    /// <summary>The ground is darker where something stands on it.</summary>
    private void ShadeUnderThings()
    {
        Array.Fill(_ground.Open, (byte)255);
        float cells = (float)_ground.Size / OpenSize;
        foreach (MapFile.Scenery things in _map.Things)
        {
            float reach = SceneryShade.Reach(things.Model);
            foreach (MapFile.Standing copy in things.Copies)
            {
                Shade(copy.X, copy.Z, reach * copy.Size, cells);
            }
        }
    }

    private void Shade(float x, float z, float reach, float cells)
    {
        int from = Math.Max(0, (int)((z - reach) / cells));
        int to = Math.Min(OpenSize - 1, (int)((z + reach) / cells));
        for (int row = from; row <= to; row++)
        {
            for (int column = Math.Max(0, (int)((x - reach) / cells)); column <= Math.Min(OpenSize - 1, (int)((x + reach) / cells)); column++)
            {
                float distance = Vector2.Distance(new Vector2(column * cells, row * cells), new Vector2(x, z)) / reach;
                int at = row * OpenSize + column;
                _ground.Open[at] = (byte)Math.Max(90, _ground.Open[at] * Noise.Mix(0.6f, 1, Noise.Step(0.2f, 1, distance)));
            }
        }
    }
}
