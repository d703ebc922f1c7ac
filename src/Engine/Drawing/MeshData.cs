using System.Runtime.InteropServices;

namespace Tiv.Engine;

/// <summary>One corner of a mesh as the graphics device reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct MeshVertex
{
    public Vector3 Position;
    public Vector3 Normal;

    /// <summary>Red, green and blue of the surface, then how much open sky it sees.</summary>
    public uint Color;

    /// <summary>Sway in the wind, glow, gloss, one spare byte.</summary>
    public uint Surface;

    /// <summary>Two bones and their weights.</summary>
    public uint Bones;
}

/// <summary>The shape of a mesh before it reaches the graphics device. Clockwise on the screen is the front.</summary>
public sealed record MeshData(string Name, MeshVertex[] Vertices, uint[] Indices)
{
    /// <summary>The same with fewer triangles, for what is small in the picture. Null: there is nothing to spare.</summary>
    public MeshData? Far { get; init; }

    public MeshData Change(Func<MeshVertex, MeshVertex> corner) => this with { Vertices = [.. Vertices.Select(corner)], Far = Far?.Change(corner) };

    /// <summary>Several as one.</summary>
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
