using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>The bones of all figures of a frame in one buffer, placed in the world.</summary>
internal sealed unsafe class BoneBuffer
{
    private readonly uint _buffer;
    private const int RowsEach = 3;

    private readonly Dictionary<(Animator, int[]?), int> _placed = [];
    private Vector4[] _rows = new Vector4[4096];
    private int _count;
    private int _uploaded;

    public BoneBuffer()
    {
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
        (_count, _uploaded) = (0, 0);
    }

    /// <summary>Where the figure's bones begin; parts of one figure share them, and so do all cameras.</summary>
    public int Place(Animator figure, int[]? map)
    {
        if (_placed.TryGetValue((figure, map), out int start))
        {
            return start;
        }
        start = _count;
        _placed.Add((figure, map), start);
        int bones = map?.Length ?? figure.BonesToModel.Length;
        if ((_count += bones * RowsEach) > _rows.Length)
        {
            Array.Resize(ref _rows, Math.Max(_count, _rows.Length * 2));
        }
        Matrix4x4 world = figure.Node.ToWorld;
        for (int i = 0, row = start; i < bones; i++)
        {
            int bone = map?[i] ?? i;
            Matrix4x4 m = figure.BindToBone[bone] * figure.BonesToModel[bone] * world;
            _rows[row++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            _rows[row++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            _rows[row++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
        return start;
    }

    public void Upload()
    {
        if (_uploaded < _count)
        {
            _uploaded = _count;
            Gpu.GL.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
            Gpu.GL.BufferData<Vector4>(BufferTargetARB.TextureBuffer, _rows.AsSpan(0, _count), BufferUsageARB.StreamDraw);
        }
    }
}
