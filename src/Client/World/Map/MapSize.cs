namespace Tiv;

/// <summary>Cells along x and z.</summary>
internal readonly record struct MapSize(int X, int Z);
