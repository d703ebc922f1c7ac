using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>One corner of a mesh as the graphics device reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct MeshVertex
{
    public Vector3 Position;
    public Vector3 Normal;

    /// <summary>Red, green and blue of the surface, and as the fourth byte how much open sky it sees.</summary>
    public uint Color;

    /// <summary>One byte each: how far it sways in the wind, how much it glows, how much it shines. The fourth is unused.</summary>
    public uint Surface;

    /// <summary>The numbers of two bones and their weights.</summary>
    public uint Bones;
}

/// <summary>
/// The shape of a mesh before it is sent to the graphics device. A triangle is seen from the side on which its corners
/// run clockwise.
/// </summary>
public sealed record MeshData(string Name, MeshVertex[] Vertices, uint[] Indices)
{
    /// <summary>A version with fewer triangles, for meshes that look small in the picture; null if none is needed.</summary>
    public MeshData? Far { get; init; }

    public MeshData Change(Func<MeshVertex, MeshVertex> corner) =>
        this with { Vertices = [.. Vertices.Select(corner)], Far = Far?.Change(corner) };

    /// <summary>Joins several meshes into one.</summary>
    public static MeshData Join(string name, IEnumerable<MeshData> parts)
    {
        List<MeshVertex> vertices = [];
        List<uint> indices = [];
        foreach (MeshData part in parts)
        {
            uint first = (uint)vertices.Count;
            vertices.AddRange(part.Vertices);
            indices.AddRange(part.Indices.Select(index => index + first));
        }
        return new MeshData(name, [.. vertices], [.. indices]);
    }
}
