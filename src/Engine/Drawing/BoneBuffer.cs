/*
 * Collects bone matrices in an array and sends them to a buffer that shaders can read as a
 * texture. In each frame, Clear comes first, then Place for what is drawn, then Upload before the
 * drawing that needs the rows.
 */
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>Holds the bones of all figures of a frame in one buffer, in world coordinates.</summary>
internal sealed unsafe class BoneBuffer
{
    private readonly uint _buffer;
    /// <summary>
    /// Start positions count rows, not bones: after a first figure with 20 bones, the next begins
    /// at 60.
    /// </summary>
    private const int RowsEach = 3;

    /// <summary>
    /// The map is compared by reference, so an equal copy of the array would be placed again.
    /// </summary>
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
        // The texture refers to the buffer itself, so later uploads show through it without
        // attaching it again.
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _buffer);
    }

    public uint Texture { get; }

    /// <summary>
    /// Without this call, Place would go on returning the rows of an earlier pose.
    /// </summary>
    public void Clear()
    {
        _placed.Clear();
        (_count, _uploaded) = (0, 0);
    }

    /// <summary>Where the figure's bones begin in the buffer. All parts of a figure and all cameras share them.</summary>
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
            // Resizing keeps the rows already placed, and at least doubling makes it rare.
            Array.Resize(ref _rows, Math.Max(_count, _rows.Length * 2));
        }
        Matrix4x4 world = figure.Node.ToWorld;
        (Vector4 x, Vector4 y, Vector4 z, Vector4 w) = (world.X, world.Y, world.Z, world.W);
        fixed (Matrix4x4* standing = figure.BonesToModel)
        fixed (Vector3* modelled = figure.Skeleton!.Standing)
        {
            for (int i = 0, row = start; i < bones; i++)
            {
                // With a map, the rows follow the map's order, so its position i stands for bone
                // map[i].
                int bone = map?[i] ?? i;
                float* at = (float*)(standing + bone);
                Matrix4x4 m = default;
                (m.X, m.Y, m.Z) = (BoneRows.Mix(at, 1, x, y, z), BoneRows.Mix(at + 4, 1, x, y, z), BoneRows.Mix(at + 8, 1, x, y, z));
                // Takes off the bone's standing position, so that vertices can stay in the model's
                // coordinates.
                m.W = BoneRows.Mix(at + 12, 1, x, y, z) + w - BoneRows.Mix((float*)(modelled + bone), 1, m.X, m.Y, m.Z);
                // Puts the translation into the fourth component of the three rows that are kept.
                m = Matrix4x4.Transpose(m);
                _rows[row] = m.X;
                _rows[row + 1] = m.Y;
                _rows[row + 2] = m.Z;
                row += RowsEach;
            }
        }
        return start;
    }

    public void Upload()
    {
        // Sends all rows again if any were added since the last upload, otherwise nothing.
        if (_uploaded < _count)
        {
            _uploaded = _count;
            Gpu.GL.BindBuffer(BufferTargetARB.TextureBuffer, _buffer);
            Gpu.GL.BufferData<Vector4>(BufferTargetARB.TextureBuffer, _rows.AsSpan(0, _count), BufferUsageARB.StreamDraw);
        }
    }
}
