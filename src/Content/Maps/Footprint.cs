namespace Tiv.Content.Maps;

/// <summary>The ground that a thing takes up: half its length and half its depth; for round things, the radius.</summary>
internal sealed record Footprint(float Length, float Depth, float Round = 0)
{
    /// <summary>The space that a passing character needs: a cell is blocked if its middle is nearer than this to the thing.</summary>
    private const float Room = 0.4f;

    /// <summary>A character at the edge of a cell reaches this far beyond it, so a post that near to the edge blocks that cell, too.</summary>
    private const float Shoulder = 0.25f;

    public Footprint(float round) : this(0, 0, round) { }

    /// <summary>The cells that a thing blocks; at least the one in which it stands, however thin it is.</summary>
    public IEnumerable<int> Cells(MapFile.Standing place, int width, int depth)
    {
        (float sin, float cos) = MathF.SinCos(place.Turn * MathF.PI / 180);
        float reach = Round * place.Size + Room;
        float edge = 0.5f + (Length > 0 ? 0 : Shoulder);
        float farthest = new Vector2(Length, Depth).Length() * place.Size + reach;
        for (int z = Math.Max(NavGrid.Cell(place.Z - farthest), 0); z <= Math.Min(NavGrid.Cell(place.Z + farthest), depth - 1); z++)
        {
            for (int x = Math.Max(NavGrid.Cell(place.X - farthest), 0); x <= Math.Min(NavGrid.Cell(place.X + farthest), width - 1); x++)
            {
                (float toX, float toZ) = (x - place.X, z - place.Z);
                float along = MathF.Max(0, MathF.Abs(toX * cos - toZ * sin) - Length * place.Size);
                float across = MathF.Max(0, MathF.Abs(toX * sin + toZ * cos) - Depth * place.Size);
                if (along * along + across * across <= reach * reach || MathF.Max(MathF.Abs(toX), MathF.Abs(toZ)) <= edge)
                {
                    yield return width * z + x;
                }
            }
        }
    }
}
