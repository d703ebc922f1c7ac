using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>A shape on the graphics device, shared by all renderers that draw it.</summary>
public sealed unsafe class Mesh(MeshData data, Skeleton? skeleton = null) : EngineObject
{
    private GpuHold? _hold;
    private Mesh? _far;
    private uint _vertices;
    private uint _indices;
    private uint _placements;
    private Placement[] _placed = [];
    private int _placedCount;

    public string Name => data.Name;
    public MeshData Data => data;

    /// <summary>The skeleton to whose bones the corners are attached; null for things without bones.</summary>
    public Skeleton? Skeleton { get; } = skeleton;

    /// <summary>A mesh with fewer triangles, drawn where this one would look small; the mesh itself if there is none.</summary>
    internal Mesh Far => _far ??= data.Far == null ? this : new Mesh(data.Far, Skeleton);

    /// <summary>The distance from the origin to the farthest corner.</summary>
    public float Radius { get; } = data.Vertices.Length == 0
        ? 0
        : MathF.Sqrt(data.Vertices.Max(static vertex => vertex.Position.LengthSquared()));

    internal uint Layout { get; private set; }
    internal uint Count => (uint)data.Indices.Length;

    /// <summary>Prepares the graphics device to draw this mesh.</summary>
    internal void Use()
    {
        GL gl = Gpu.GL;
        if (_hold is not { IsCurrent: true })
        {
            Upload(gl);
        }
        gl.BindVertexArray(Layout);
    }

    /// <summary>
    /// Sets where the next copies are drawn. Most copies haven't moved since the last frame, so unchanged places aren't
    /// sent again.
    /// </summary>
    internal void Place(ReadOnlySpan<Placement> placements)
    {
        if (MemoryMarshal.AsBytes(placements).SequenceEqual(MemoryMarshal.AsBytes(_placed.AsSpan(0, _placedCount))))
        {
            return;
        }
        _placedCount = placements.Length;
        if (_placed.Length < _placedCount)
        {
            _placed = new Placement[Math.Max(_placedCount, _placed.Length * 2)];
        }
        placements.CopyTo(_placed);
        Gpu.GL.BindBuffer(BufferTargetARB.ArrayBuffer, _placements);
        Gpu.GL.BufferData(BufferTargetARB.ArrayBuffer, placements, BufferUsageARB.StreamDraw);
    }

    protected override void OnReleased()
    {
        _hold?.Dispose();
        _hold = null;
        DestroyNow(_far);
    }

    private void Upload(GL gl)
    {
        Layout = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        _placements = gl.GenBuffer();
        _placedCount = 0;
        uint layout = Layout;
        uint[] buffers = [_vertices, _indices, _placements];
        _hold = new GpuHold(device =>
        {
            device.DeleteVertexArray(layout);
            device.DeleteBuffers(buffers);
        });
        gl.BindVertexArray(Layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BufferData<MeshVertex>(BufferTargetARB.ArrayBuffer, data.Vertices, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, data.Indices, BufferUsageARB.StaticDraw);
        uint size = (uint)sizeof(MeshVertex);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 3, VertexAttribPointerType.Float, false, size, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)24);
        gl.VertexAttribPointer(3, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)28);
        gl.VertexAttribIPointer(4, 4, VertexAttribIType.UnsignedByte, size, (void*)32);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _placements);
        uint each = (uint)sizeof(Placement);
        for (uint i = 0; i < 10; i++)
        {
            gl.EnableVertexAttribArray(i);
            if (i >= 5)
            {
                gl.VertexAttribPointer(i, 4, VertexAttribPointerType.Float, false, each, (void*)((i - 5) * 16));
                gl.VertexAttribDivisor(i, 1);
            }
        }
    }
}

/// <summary>One drawn copy of a mesh: where it stands and how it looks at the moment.</summary>
internal struct Placement
{
    public Vector4 Row0;
    public Vector4 Row1;
    public Vector4 Row2;

    /// <summary>Flash, glow, how far it has faded, and how far it opens to show a character behind it.</summary>
    public Vector4 Look;
    public Vector4 Color;

    public static Placement At(in Matrix4x4 m) => new()
    {
        Row0 = new Vector4(m.M11, m.M21, m.M31, m.M41),
        Row1 = new Vector4(m.M12, m.M22, m.M32, m.M42),
        Row2 = new Vector4(m.M13, m.M23, m.M33, m.M43),
        Color = Vector4.One,
    };
}
