namespace Tiv.Content.Models;

/// <summary>Returns the colour of a corner from its place, its normal and the colour it had.</summary>
internal delegate Vector3 Paint(Vector3 place, Vector3 normal, Vector3 color);

/// <summary>
/// One ring of a tube. Its power sets the shape: 2 is a circle, more is squarer, less more pointed; with pleats, every
/// other corner stands out by that share.
/// </summary>
internal readonly record struct Ring(Vector3 Center, Vector3 SideX, Vector3 SideZ,
    float RadiusX, float RadiusZ, Vector3 Color, float Power = 2, float Pleats = 0);

/// <summary>
/// Makes a mesh of closed solids that are stuck into each other: tubes, balls, boxes. Edges sharper than the crease
/// angle stay sharp; all others are smoothed.
/// </summary>
internal sealed partial class ShapeBuilder(float detail = 1)
{
    private readonly List<MeshVertex> _vertices = [];
    private readonly List<uint> _indices = [];
    private readonly List<Vector3> _points = [];
    private readonly List<Vector3> _colors = [];
    private readonly List<int> _corners = [];
    private int _seed = 1;

    /// <summary>The detail of meshes for figures that are only a few dozen pixels high.</summary>
    public const float FarDetail = 0.6f;

    /// <summary>Below 1, the same calls give a coarser mesh with fewer sides and no bevels.</summary>
    public float Detail { get; } = detail;

    /// <summary>If set, it gets the same solids, for a simpler mesh that is drawn where this one looks small.</summary>
    public ShapeBuilder? Far { get; init; }

    /// <summary>The place and rotation of the next solids.</summary>
    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    /// <summary>The two bones that carry a point, and the share of the first one.</summary>
    public Func<Vector3, BoneWeight> Bones { get; set; } = static _ => new BoneWeight(0, 0, 1);

    /// <summary>How far the wind moves the next solids. Below 0, the movement grows with the height.</summary>
    public float Sway { get; set; }

    public float Glow { get; set; }
    public float Gloss { get; set; }

    /// <summary>How much the faces of a solid differ in brightness.</summary>
    public float Jitter { get; set; } = 0.04f;

    /// <summary>How flat the faces look: 0 is smooth, 1 is completely flat.</summary>
    public float Facet { get; set; }

    public static Vector3 Rgb(string hex)
    {
        Color color = Color.Parse(hex);
        return new Vector3(color.R, color.G, color.B);
    }

    public static Matrix4x4 Turn(float x, float y, float z) =>
        Matrix4x4.CreateFromQuaternion(Quaternion.CreateFromYawPitchRoll(Radians(y), Radians(x), Radians(z)));

    public static Matrix4x4 At(Vector3 place, float yaw = 0, float scale = 1) =>
        Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(Radians(yaw)) * Matrix4x4.CreateTranslation(place);

    public static float Radians(float degrees) => degrees * MathF.PI / 180;

    /// <summary>Everything made by the action stands at the given place, relative to the present one.</summary>
    public void In(Matrix4x4 place, Action make)
    {
        Matrix4x4 before = Place;
        Place = place * before;
        make();
        Place = before;
    }

    public int Point(Vector3 place, Vector3 color)
    {
        _points.Add(place);
        _colors.Add(color);
        return _points.Count - 1;
    }

    public void Face(int a, int b, int c)
    {
        _corners.Add(a);
        _corners.Add(b);
        _corners.Add(c);
    }

    public void Face(int a, int b, int c, int d)
    {
        Face(a, b, c);
        Face(a, c, d);
    }

    /// <summary>Completes a solid from the points and faces that were added since the last one.</summary>
    /// <param name="lit">If set, all of the solid is lit as if it faced in this direction.</param>
    public void Finish(float crease = 50, bool closed = true, Paint? paint = null, Vector3? lit = null)
    {
        Vector3[] places = [.. _points.Select(point => Vector3.Transform(point, Place))];
        if (closed ? Volume(places) < 0 : Place.GetDeterminant() < 0)
        {
            TurnFaces();
        }
        (Vector3[] normals, float[] areas, List<int>[] around) = Measure(places);
        float sharp = MathF.Cos(Radians(crease));
        float ofWhole = Brightness(0);
        var known = new Dictionary<(int, Vector3, uint), uint>();
        for (int face = 0; face < normals.Length; face++)
        {
            if (areas[face] < 1e-12f)
            {
                continue;
            }
            _seed++;
            float bright = lit == null ? Brightness(face) : ofWhole; // the faces of a leaf are equally bright, so they share their corners
            for (int corner = 0; corner < 3; corner++)
            {
                int point = _corners[face * 3 + corner];
                Vector3 normal = Vector3.Zero;
                foreach (int other in around[point])
                {
                    if (Vector3.Dot(normals[other], normals[face]) > sharp)
                    {
                        normal += normals[other] * areas[other];
                    }
                }
                normal = Unit(normal);
                if (Facet > 0)
                {
                    normal = Unit(Vector3.Lerp(normal, normals[face], Facet));
                }
                normal = lit ?? normal;
                Vector3 color = (paint?.Invoke(places[point], normal, _colors[point]) ?? _colors[point]) * bright;
                uint packed = Pack(color, 1);
                var rounded = new Vector3(MathF.Round(normal.X * 500), MathF.Round(normal.Y * 500), MathF.Round(normal.Z * 500)) / 500;
                if (!known.TryGetValue((point, rounded, packed), out uint index))
                {
                    index = (uint)_vertices.Count;
                    known.Add((point, rounded, packed), index);
                    _vertices.Add(Vertex(places[point], Unit(rounded), packed));
                }
                _indices.Add(index);
            }
        }
        _points.Clear();
        _colors.Clear();
        _corners.Clear();
    }

    public void Add(MeshData other, Matrix4x4 place)
    {
        uint first = (uint)_vertices.Count;
        foreach (MeshVertex vertex in other.Vertices)
        {
            _vertices.Add(vertex with
            {
                Position = Vector3.Transform(vertex.Position, place), Normal = Unit(Vector3.TransformNormal(vertex.Normal, place)),
            });
        }
        _indices.AddRange(other.Indices.Select(index => index + first));
    }

    public MeshData Build(string name) => new(name, [.. _vertices], [.. _indices]) { Far = Far?.Build(name) };

    public static Vector3 Unit(Vector3 v) => v.LengthSquared() < 1e-18f ? Vector3.UnitY : Vector3.Normalize(v);

    internal static uint Pack(Vector3 color, float fourth) => new Color(color.X, color.Y, color.Z, fourth).Packed;

    private void AlsoFar(Action<ShapeBuilder> make)
    {
        if (Far != null)
        {
            Far.Place = Place;
            Far.Bones = Bones;
            Far.Sway = Sway;
            Far.Glow = Glow;
            Far.Gloss = Gloss;
            Far.Jitter = Jitter;
            Far.Facet = Facet;
            make(Far);
        }
    }

    private float Brightness(int face) => 1 + (Noise.Hash(_seed, face, 7) - 0.5f) * 2 * Jitter;

    private MeshVertex Vertex(Vector3 place, Vector3 normal, uint color)
    {
        BoneWeight bones = Bones(place);
        uint share = (uint)(Math.Clamp(bones.Share, 0, 1) * 255 + 0.5f);
        return new MeshVertex
        {
            Position = place,
            Normal = normal,
            Color = color,
            Surface = Pack(new Vector3(Sway < 0 ? Math.Clamp(place.Y * -Sway, 0, 1) : Sway, Glow, Gloss), 0),
            Bones = (uint)bones.One | (uint)bones.Two << 8 | share << 16 | (255 - share) << 24,
        };
    }

    private double Volume(Vector3[] places)
    {
        double volume = 0;
        Vector3 origin = places[0];
        for (int i = 0; i < _corners.Count; i += 3)
        {
            volume += Vector3.Dot(places[_corners[i]] - origin,
                Vector3.Cross(places[_corners[i + 1]] - origin, places[_corners[i + 2]] - origin));
        }
        return volume;
    }

    private void TurnFaces()
    {
        for (int i = 0; i < _corners.Count; i += 3)
        {
            (_corners[i + 1], _corners[i + 2]) = (_corners[i + 2], _corners[i + 1]);
        }
    }

    private (Vector3[] Normals, float[] Areas, List<int>[] Around) Measure(Vector3[] places)
    {
        int faces = _corners.Count / 3;
        var normals = new Vector3[faces];
        float[] areas = new float[faces];
        List<int>[] around = [.. places.Select(static _ => new List<int>())];
        for (int i = 0; i < faces; i++)
        {
            Vector3 a = places[_corners[i * 3]];
            Vector3 across = Vector3.Cross(places[_corners[i * 3 + 1]] - a, places[_corners[i * 3 + 2]] - a);
            areas[i] = across.Length();
            normals[i] = areas[i] > 1e-12f ? across / areas[i] : Vector3.Zero;
            for (int corner = 0; corner < 3; corner++)
            {
                around[_corners[i * 3 + corner]].Add(i);
            }
        }
        return (normals, areas, around);
    }
}

internal readonly record struct BoneWeight(int One, int Two, float Share);
