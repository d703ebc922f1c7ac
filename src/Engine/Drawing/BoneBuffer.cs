using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>The bones of all figures of a picture in one buffer, placed in the world.</summary>
internal sealed unsafe class BoneBuffer
{
    private readonly uint _buffer;
    private const int RowsEach = 3;

    private readonly Dictionary<(Animator, int[]?), int> _placed = [];
    private readonly List<(Animator Figure, int[]? Map, Matrix4x4 World, int Start)> _figures = [];
    private readonly Action<int> _fillOne;
    private Vector4[] _rows = new Vector4[4096];
    private int _count;

    public BoneBuffer()
    {
        _fillOne = Fill;
        GL gl = Gpu.GL;
        _buffer = gl.GenBuffer();
        Texture = gl.GenTexture();
        gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, 16, null, BufferUsageARB.StreamDraw);
        gl.BindTexture(TextureTarget.TextureBuffer, Texture);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _buffer);
    }

    public uint Texture { get; }

    public void Clear()
    {
        _placed.Clear();
        _figures.Clear();
        _count = 0;
    }

    /// <summary>Where the figure's bones begin; parts of one figure share them.</summary>
    public int Place(Animator figure, int[]? map)
    {
        if (_placed.TryGetValue((figure, map), out int start))
        {
            return start;
        }
        start = _count;
        _placed.Add((figure, map), start);
        _figures.Add((figure, map, figure.Node.ToWorld, start));
        _count += (map?.Length ?? figure.BonesToModel.Length) * RowsEach;
        return start;
    }

    /// <summary>Works out all bones, side by side, and hands them to the graphics device.</summary>
    public void Upload()
    {
        if (_count > _rows.Length)
        {
            _rows = new Vector4[Math.Max(_count, _rows.Length * 2)];
        }
        Shared.For(_figures.Count, _fillOne);
        GL gl = Gpu.GL;
        gl.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(Math.Max(1, _count) * sizeof(Vector4)), null, BufferUsageARB.StreamDraw);
        gl.BufferSubData<Vector4>(BufferTargetARB.TextureBuffer, 0, _rows.AsSpan(0, _count));
    }

    private void Fill(int at)
    {
        (Animator figure, int[]? map, Matrix4x4 world, int row) = _figures[at];
        int bones = map?.Length ?? figure.BonesToModel.Length;
        for (int i = 0; i < bones; i++)
        {
            int bone = map?[i] ?? i;
            Matrix4x4 m = figure.BindToBone[bone] * figure.BonesToModel[bone] * world;
            _rows[row++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            _rows[row++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            _rows[row++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
    }
}
