namespace Tiv;

/// <summary>The number of cells along x and z.</summary>
internal readonly record struct MapSize(int X, int Z);
