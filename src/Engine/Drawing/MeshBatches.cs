using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tiv.Engine;

/// <summary>Draws all copies of a mesh together, with one call for each mesh.</summary>
internal sealed class MeshBatches
{
    private readonly Dictionary<Mesh, List<Placement>> _batches = new(ReferenceEqualityComparer.Instance);

    /// <summary>The number of triangles drawn since the program started.</summary>
    public static long Triangles { get; private set; }

    public bool Any
    {
        get
        {
            foreach (List<Placement> batch in _batches.Values)
            {
                if (batch.Count > 0)
                {
                    return true;
                }
            }
            return false;
        }
    }

    public void Clear()
    {
        foreach (List<Placement> batch in _batches.Values)
        {
            batch.Clear();
        }
    }

    /// <summary>Also drops the meshes themselves; otherwise those of earlier maps would stay in memory.</summary>
    public void Forget() => _batches.Clear();

    public void Add(Mesh mesh, in Placement placement)
    {
        if (!_batches.TryGetValue(mesh, out List<Placement>? batch))
        {
            _batches.Add(mesh, batch = []);
        }
        batch.Add(placement);
    }

    public void Draw()
    {
        foreach ((Mesh mesh, List<Placement> batch) in _batches)
        {
            Draw(mesh, CollectionsMarshal.AsSpan(batch));
        }
    }

    public static unsafe void Draw(Mesh mesh, ReadOnlySpan<Placement> placements)
    {
        if (placements.IsEmpty)
        {
            return;
        }
        mesh.Use();
        mesh.Place(placements);
        Triangles += mesh.Count / 3 * placements.Length;
        Gpu.GL.DrawElementsInstanced(PrimitiveType.Triangles, mesh.Count, DrawElementsType.UnsignedInt, null, (uint)placements.Length);
    }
}
