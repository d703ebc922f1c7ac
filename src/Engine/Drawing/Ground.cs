using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>One plant: its place, its turn, its size, and whether it keeps its own colour (flowers do).</summary>
public readonly record struct Growth(Vector3 Position, float Turn, float Scale, bool Flower);

/// <summary>A lamp, a fire or a lit window.</summary>
/// <param name="Reach">How far the lamp lights the ground.</param>
/// <param name="Halo">How far the air around the lamp glows.</param>
public readonly record struct Lamp(Vector3 Place, Vector3 Color, float Reach, float Halo = 1.1f);

/// <summary>
/// Water in a round basin with a surface of its own, independent of the map's water. Given by the middle of the surface
/// and its radius.
/// </summary>
public readonly record struct Basin(Vector3 Middle, float Radius)
{
    /// <summary>The distance to the border of the basin; negative outside.</summary>
    public float RoomAt(float x, float z) => Radius - Vector2.Distance(new Vector2(x, z), new Vector2(Middle.X, Middle.Z));
}

/// <summary>
/// The ground of a map as the content builder makes it: heights at the corners of its cells, the painted surface, how
/// much open sky each place sees, and the plants.
/// </summary>
public sealed record GroundData(int Size, float[] Heights, int PaintSize, Func<byte[]> Painter, int OpenSize, byte[] Open, float Water)
{
    private byte[]? _paint;

    /// <summary>The painted surface, four bytes for each place. It is made when first read, because that takes a moment.</summary>
    public byte[] Paint => _paint ??= Painter();

    /// <summary>How many values <see cref="Depths"/> has along each side of a cell.</summary>
    public const int Fine = 4;

    /// <summary>How far the land lies below the water; negative above it. Finer than the heights, which would give the shore corners.</summary>
    public float[] Depths { get; } = new float[Size * Fine * Size * Fine];

    /// <summary>The shapes of grass and flowers, each with the places where it grows.</summary>
    public List<(MeshData Shape, Growth[] Places)> Plants { get; init; } = [];

    /// <summary>The distant land beyond the map.</summary>
    public MeshData? Hills { get; init; }

    /// <summary>Piers, bridges and rafts, each with the place of its middle.</summary>
    public List<(MeshData Shape, Vector3 Place)> Piers { get; init; } = [];

    /// <summary>For each cell the height of the boards on it, 0 without any. Characters walk on the boards, not on the ground below.</summary>
    public float[] Boards { get; init; } = [];

    /// <summary>Basins that characters can wade through.</summary>
    public Basin[] Basins { get; init; } = [];

    /// <summary>Hands the painted surface to the graphics device and forgets it here, because it is large.</summary>
    public byte[] TakePaint()
    {
        byte[] taken = Paint;
        _paint = null;
        return taken;
    }

    /// <summary>The place on the map whose ground is repeated at a place beyond the border. The repeated strips wind a little.</summary>
    public (float X, float Z) OnMap(float x, float z)
    {
        const float Inside = 1e-3f;
        float borderX = Math.Clamp(x, 0, Size - Inside);
        float borderZ = Math.Clamp(z, 0, Size - Inside);
        if (x == borderX && z == borderZ)
        {
            return (x, z);
        }
        float repeatedX = borderX + Wound(z - borderZ);
        float repeatedZ = borderZ + Wound(x - borderX);
        return (Math.Clamp(repeatedX, 0, Size - Inside), Math.Clamp(repeatedZ, 0, Size - Inside));

        static float Wound(float away) => MathF.Sin(away * 0.7f) * 1.2f;
    }

    /// <summary>
    /// The height of the land between the corners of a cell. Each cell is split into the same two triangles as when it
    /// is drawn: from (1,0) to (0,1).
    /// </summary>
    public float HeightAt(float x, float z)
    {
        (x, z) = OnMap(x, z);
        int column = (int)x;
        int row = (int)z;
        float u = x - column;
        float v = z - row;
        float a = Heights[row * (Size + 1) + column];
        float b = Heights[row * (Size + 1) + column + 1];
        float c = Heights[(row + 1) * (Size + 1) + column];
        float d = Heights[(row + 1) * (Size + 1) + column + 1];
        return u + v <= 1 ? a + (b - a) * u + (c - a) * v : d + (c - d) * (1 - u) + (b - d) * (1 - v);
    }

    /// <summary>The depth at a place, blended from the nearest values of <see cref="Depths"/>.</summary>
    public float DepthAt(float x, float z)
    {
        int side = Size * Fine;
        (x, z) = (Math.Clamp(x * Fine - 0.5f, 0, side - 1.001f), Math.Clamp(z * Fine - 0.5f, 0, side - 1.001f));
        int at = (int)z * side + (int)x;
        (float u, float v) = (x - (int)x, z - (int)z);
        return (Depths[at] * (1 - u) + Depths[at + 1] * u) * (1 - v) + (Depths[at + side] * (1 - u) + Depths[at + side + 1] * u) * v;
    }

    /// <summary>The height of the boards at a place or within a foot's width beside it; 0 if there are none.</summary>
    public float BoardsAt(float x, float z)
    {
        const float Foot = 0.2f;
        int Cell(float at) => Math.Clamp((int)(at + 0.5f), 0, Size - 1);
        float highest = 0;
        for (int row = Cell(z - Foot); Boards.Length > 0 && row <= Cell(z + Foot); row++)
        {
            for (int column = Cell(x - Foot); column <= Cell(x + Foot); column++)
            {
                highest = MathF.Max(highest, Boards[row * Size + column]);
            }
        }
        return highest;
    }

    /// <summary>The height of the surface on which characters walk.</summary>
    public float FloorAt(float x, float z)
    {
        const float Depth = 0.32f, Slope = 0.35f;
        float land = HeightAt(x, z) - (BasinAt(x, z) is { } basin ? Depth * MathF.Min(1, basin.RoomAt(x, z) / Slope) : 0);
        return MathF.Max(BoardsAt(x, z), land);
    }

    /// <summary>The height of the water's surface, which may lie below the land.</summary>
    public float WaterAt(float x, float z) => BasinAt(x, z)?.Middle.Y ?? Water;

    public Basin? BasinAt(float x, float z)
    {
        foreach (Basin basin in Basins)
        {
            if (basin.RoomAt(x, z) > 0)
            {
                return basin;
            }
        }
        return null;
    }
}

/// <summary>Draws the ground of the present map with its water and plants. Only one exists at a time.</summary>
public sealed unsafe class Ground : Component
{
    private GroundTextures? _textures;
    private int _generation = -1;

    static Ground() => Loop.Restarted += static () => Present = null;

    public GroundData? Data { get; set; }

    public List<Lamp> Lamps { get; } = [];

    /// <summary>The mirror image of the world that the water shows.</summary>
    public Texture? Reflection { get; set; }
    public static Ground? Present { get; private set; }

    /// <summary>Whether the camera sees any water.</summary>
    public bool ShowsWater(Camera camera)
    {
        var seen = new Frustum(camera.ViewProjection);
        foreach (Vector3 pool in Textures?.Pools ?? [])
        {
            if (seen.Sees(pool, GroundTextures.PoolSize))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>The height of the surface on which characters walk; null without a map.</summary>
    public static float? FloorAt(Vector3 place) => Present?.Data?.FloorAt(place.X, place.Z);

    /// <summary>How far a place lies below the surface of the water.</summary>
    public static float DepthOf(Vector3 place) => Present?.Data is { } ground ? ground.WaterAt(place.X, place.Z) - place.Y : 0;

    /// <summary>The ground's textures and meshes on the graphics device; made when first drawn.</summary>
    internal GroundTextures? Textures
    {
        get
        {
            if (_generation != Gpu.Generation && Data != null)
            {
                _generation = Gpu.Generation;
                _textures = new GroundTextures(Data, Lamps);
            }
            return _textures;
        }
    }

    protected override void OnShown() => Present = this;

    protected override void OnHidden()
    {
        if (ReferenceEquals(Present, this))
        {
            Present = null;
        }
    }

    protected override void OnReleased() => _textures?.Dispose();
}

internal sealed unsafe class GroundTextures : IDisposable
{
    public const int PoolSize = 8;
    private static readonly int[] s_beyond = [2, 4, 6, 8, 10, 12, 15, 19, 23, 28];

    public GroundTextures(GroundData data, List<Lamp> lamps)
    {
        Lamps = MakeLampLight(data.Size, lamps.Where(static lamp => lamp.Reach > 0));
        Paint = GpuTexture.Colour(data.PaintSize, data.PaintSize, data.TakePaint(), steps: true);
        Gpu.GL.TexParameter(TextureTarget.Texture2D, (TextureParameterName)0x84FE, 4f); // keeps the texture sharp when seen at a flat angle
        fixed (float* depths = data.Depths)
        {
            Depths = new GpuTexture(data.Size * GroundData.Fine, data.Size * GroundData.Fine,
                InternalFormat.R32f, PixelFormat.Red, PixelType.Float, depths);
        }
        fixed (float* floors = Floors(data))
        {
            Floor = new GpuTexture(data.Size + 1, data.Size + 1, InternalFormat.R32f, PixelFormat.Red, PixelType.Float, floors);
        }
        fixed (byte* open = data.Open)
        {
            Open = new GpuTexture(data.OpenSize, data.OpenSize, InternalFormat.R8,
                PixelFormat.Red, PixelType.UnsignedByte, open, steps: true);
        }
        Land = new Mesh(MakeLand(data));
        Water = new Mesh(MakeWater(data));
        Pools = [.. FindPools(data)];
        Hills = data.Hills == null ? null : new Mesh(data.Hills);
        foreach ((MeshData shape, Growth[] places) in data.Plants)
        {
            Plants.Add((new Mesh(shape), [.. places.Select(Place)]));
        }
    }

    /// <summary>The light of all lamps on the map, seen from above.</summary>
    public GpuTexture Lamps { get; }
    public GpuTexture Paint { get; }
    public GpuTexture Depths { get; }

    /// <summary>
    /// The height at which shadows fall: that of the boards, the water or the land, whichever is highest. So a
    /// character on a pier doesn't stand in its shadow.
    /// </summary>
    public GpuTexture Floor { get; }
    public GpuTexture Open { get; }
    public Mesh Land { get; }
    public Mesh Water { get; }

    /// <summary>The middles of those squares of the map in which land lies below the water.</summary>
    public Vector3[] Pools { get; }
    public Mesh? Hills { get; }
    public List<(Mesh Mesh, Placement[] Places)> Plants { get; } = [];

    public void Dispose()
    {
        Lamps.Dispose();
        Paint.Dispose();
        Depths.Dispose();
        Floor.Dispose();
        Open.Dispose();
        EngineObject.DestroyNow(Land);
        EngineObject.DestroyNow(Water);
        EngineObject.DestroyNow(Hills);
        foreach ((Mesh mesh, _) in Plants)
        {
            EngineObject.DestroyNow(mesh);
        }
    }

    private static float[] Floors(GroundData data)
    {
        int side = data.Size + 1;
        float[] floors = new float[side * side];
        for (int i = 0; i < floors.Length; i++)
        {
            floors[i] = MathF.Max(MathF.Max(data.Heights[i], data.Water), data.BoardsAt(i % side, i / side));
        }
        return floors;
    }

    private static GpuTexture MakeLampLight(int size, IEnumerable<Lamp> lamps)
    {
        fixed (float* data = LampLight.OnGround(size, lamps))
        {
            return new GpuTexture(size * LampLight.Fine, size * LampLight.Fine,
                InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.Float, data);
        }
    }

    private static Placement Place(Growth growth)
    {
        Matrix4x4 placed = Matrix4x4.CreateScale(growth.Scale) * Matrix4x4.CreateRotationY(growth.Turn);
        placed.Translation = growth.Position;
        return Placement.At(placed) with { Look = new Vector4(growth.Flower ? 1 : 0, 0, 0, 0) };
    }

    /// <summary>The mesh of the land: cell by cell on the map, then in wider and wider steps, so that the land never seems to end.</summary>
    private static MeshData MakeLand(GroundData data)
    {
        int[] lines =
        [
            .. s_beyond.Reverse().Select(static away => -away),
            .. Enumerable.Range(0, data.Size + 1),
            .. s_beyond.Select(away => data.Size + away),
        ];
        int side = lines.Length;
        var vertices = new MeshVertex[side * side];
        for (int row = 0; row < side; row++)
        {
            for (int column = 0; column < side; column++)
            {
                (int x, int z) = (lines[column], lines[row]);
                vertices[row * side + column] = new MeshVertex
                {
                    Position = new Vector3(x, data.HeightAt(x, z), z), Normal = Slope(data, x, z), Color = 0xFFFFFFFF,
                };
            }
        }
        var indices = new uint[(side - 1) * (side - 1) * 6];
        int at = 0;
        for (int row = 0; row + 1 < side; row++)
        {
            for (int column = 0; column + 1 < side; column++)
            {
                uint a = (uint)(row * side + column);
                foreach (uint corner in (ReadOnlySpan<uint>)[a, a + (uint)side, a + 1, a + 1, a + (uint)side, a + (uint)side + 1])
                {
                    indices[at++] = corner;
                }
            }
        }
        return new MeshData("Ground", vertices, indices);
    }

    private static IEnumerable<Vector3> FindPools(GroundData data)
    {
        for (int z = -s_beyond[^1]; z < data.Size + s_beyond[^1]; z += PoolSize)
        {
            for (int x = -s_beyond[^1]; x < data.Size + s_beyond[^1]; x += PoolSize)
            {
                IEnumerable<float> heights = from row in Enumerable.Range(z, PoolSize + 1)
                                             from column in Enumerable.Range(x, PoolSize + 1)
                                             select data.HeightAt(column, row);
                if (heights.Any(height => height < data.Water))
                {
                    yield return new Vector3(x + PoolSize / 2f, data.Water, z + PoolSize / 2f);
                }
            }
        }
    }

    private static Vector3 Slope(GroundData data, int x, int z) =>
        Vector3.Normalize(new Vector3(data.HeightAt(x - 1, z) - data.HeightAt(x + 1, z), 2,
            data.HeightAt(x, z - 1) - data.HeightAt(x, z + 1)));

    private static MeshData MakeWater(GroundData data)
    {
        const float Over = 0.08f; // raises the water a little: the land's triangles are coarser than the shore and would show through it
        MeshVertex Corner(float x, float z) =>
            new() { Position = new Vector3(x, data.Water + Over, z), Normal = Vector3.UnitY, Color = 0xFFFFFFFF };
        (float from, float to) = (-s_beyond[^1], data.Size + s_beyond[^1]);
        return new MeshData("Water", [Corner(from, from), Corner(from, to), Corner(to, to), Corner(to, from)], [0, 1, 2, 0, 2, 3]);
    }
}
