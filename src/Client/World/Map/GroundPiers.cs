/*
 * Turns a set of map cells into meshes, one for each connected part, with vertices relative to
 * that part's middle. The static Build makes one instance for each part, and the constructor
 * traces its outlines. AddBoards then chooses the direction of the boards, and Lay cuts rows of
 * them to the outline. AddFrame and AddPiles follow each outline, including those around holes.
 * All of them end in Face, which appends quads to the shared vertex and index lists that Build
 * finally copies into the mesh.
 */
namespace Tiv;

/// <summary>
/// Builds piers, bridges and rafts: boards, a frame of beams, and piles where they stand in water. Boards lie across the shorter
/// direction, on rafts up the screen.
/// </summary>
internal sealed partial class GroundPiers
{
    private const float Top = GroundPainter.BoardHeight, Width = 1 / 3f;

    /// <summary>Half the gap between two boards. Simple graphics have none, as they would draw it only here and there.</summary>
    private static float Joint => Quality.Cheap ? 0 : 0.014f;

    /// <summary>The frame's height above the boards, its depth below them, and half its width.</summary>
    private const float Rim = 0.065f, Skirt = 0.3f, Beam = 0.095f;

    /// <summary>Piers with a greater average width are rafts.</summary>
    private const float Raft = 6;

    /// <summary>
    /// Colours are written as 0xRRGGBB; Face takes them apart.
    /// </summary>
    private const uint Wood = 0xA28B74, Worn = 0x8E7A6A, Dark = 0x3B2A22, Frame = 0x84603F;
    private const uint Below = 0x5A4030, Pile = 0x6A4A36, Rope = 0xD6C6A2;

    private readonly HashSet<(int X, int Z)> _cells;
    private readonly Vector2[][] _outlines;
    private readonly Vector3 _middle;
    /// <summary>
    /// Shared by all outlines of the part, so piles on different outlines also keep their distance
    /// from each other.
    /// </summary>
    private readonly List<Vector2> _piles = [];
    private readonly List<MeshVertex> _vertices = [];
    private readonly List<uint> _indices = [];

    /// <summary>
    /// The set must not be empty, as the averages and the later Min and Max calls throw without
    /// cells.
    /// </summary>
    private GroundPiers(HashSet<(int X, int Z)> cells)
    {
        (_cells, _outlines) = (cells, [.. Outlines(cells)]);
        // The mean of the cells, not the middle of their extent: cells at X 0, 1 and 5 give 2.
        // Face subtracts it from each vertex, so the mesh must be placed exactly here.
        _middle = new Vector3((float)cells.Average(static cell => cell.X), Top, (float)cells.Average(static cell => cell.Z));
    }

    /// <summary>Builds one shape for each connected part, with its position.</summary>
    public static List<(MeshData Shape, Vector3 Place)> Build(HashSet<(int X, int Z)> cells, Func<Vector2, bool> isWater) =>
        [.. Parts(cells).Select(part => new GroundPiers(part).Build(isWater))];

    /// <summary>
    /// Call it once for each instance: the lists are never cleared, so a second call would add the
    /// boards and beams again.
    /// </summary>
    private (MeshData Shape, Vector3 Place) Build(Func<Vector2, bool> isWater)
    {
        AddBoards();
        foreach (Vector2[] outline in _outlines)
        {
            AddFrame(outline);
            AddPiles(outline, isWater);
        }
        return (new MeshData("Pier", [.. _vertices], [.. _indices]), _middle);
    }

    private void AddBoards()
    {
        float slanted = 0, all = 0;
        foreach ((Vector2 from, Vector2 to) in _outlines.SelectMany(Sides))
        {
            Vector2 way = Vector2.Abs(to - from);
            all += way.Length();
            // A side counts as slanted if its shorter extent is more than half the longer one: (1,
            // 1) does, (2, 1) doesn't.
            slanted += MathF.Min(way.X, way.Y) > 0.5f * MathF.Max(way.X, way.Y) ? way.Length() : 0;
        }
        // A pier that spreads more in X + Z than in X - Z runs along (1, 1), so its boards must
        // lie along (1, -1). Cells (0, 0), (1, 1), (2, 2) spread 4 against 0.
        bool rises = Spread(static cell => cell.X + cell.Z) > Spread(static cell => cell.X - cell.Z);
        // A long strip of width w and length l has about w * l cells and an outline of 2 * l, so
        // twice the cells divided by the outline is the average width. With 169 cells and an
        // outline of 52 it is 6.5, which makes a raft.
        if (2 * _cells.Count > Raft * all)
        {
            Lay(Vector2.Normalize(Vector2.One), null);
        }
        else if (slanted > all / 2)
        {
            Lay(Vector2.Normalize(new Vector2(1, rises ? -1 : 1)), null);
        }
        else
        {
            // The two calls use opposite conditions, so each cell gets boards in exactly one
            // direction. Where the pier runs along X they lie along Z, which is Y in these flat
            // vectors.
            Lay(Vector2.UnitX, cell => !RunsAlong(cell));
            Lay(Vector2.UnitY, RunsAlong);
        }

        int Spread(Func<(int X, int Z), int> place) => _cells.Max(place) - _cells.Min(place);
        // clearly longer this way, or diagonal piers would change direction often
        bool RunsAlong((int X, int Z) cell) => Reach(cell, 1, 0) > 1.6f * Reach(cell, 0, 1);
    }

    /// <summary>The number of connected cells in one line with this one.</summary>
    private int Reach((int X, int Z) cell, int x, int z)
    {
        // Starts at 1 for the cell itself, then walks both ways until a cell is missing. The step
        // x, z must not be 0, 0, or the walk would stay on the same cell and not end.
        int count = 1;
        for (int way = -1; way <= 1; way += 2)
        {
            for (int i = way; _cells.Contains((cell.X + i * x, cell.Z + i * z)); i += way)
            {
                count++;
            }
        }
        return count;
    }

    /// <summary>Lays boards in one direction, three to each cell.</summary>
    /// <param name="bears">Chooses the cells that get these boards; null for all.</param>
    private void Lay(Vector2 way, Func<(int X, int Z), bool>? bears)
    {
        // A quarter turn from the boards' direction. For UnitY it points to negative X, so row
        // positions there are negated X values.
        Vector2 across = new(-way.Y, way.X);
        (float first, float last) = (_cells.Min(Row) - 1, _cells.Max(Row) + 1);
        // Cells are centred on whole numbers, so starting at a half puts every third joint on a
        // border between cells. The range reaches beyond the cells on purpose: rows outside the
        // outline find no crossings and add nothing.
        for (float from = MathF.Floor(first) - 0.5f; from < last; from += Width)
        {
            (float Near, float Far)[] one = Inside(from + Joint), two = Inside(from + Width - Joint);
            // The two long edges of a board can cross a different number of pieces, for example
            // beside a corner or the end of a hole, and then can't be paired. Both edges take the
            // middle line instead, which gives the board straight ends.
            if (one.Length != two.Length)
            {
                one = two = Inside(from + Width / 2);
            }
            // Without a condition, one endless run leaves the pieces as the outline cuts them.
            // Otherwise each piece is clamped to each run; where they don't overlap, both ends
            // land on the same value and AddBoard drops the empty board.
            foreach ((float begins, float ends) in bears == null ? [(float.MinValue, float.MaxValue)] : Runs(from + Width / 2))
            {
                for (int i = 0; i < one.Length; i++)
                {
                    AddBoard(way, across, from,
                        (Math.Clamp(one[i].Near, begins, ends), Math.Clamp(one[i].Far, begins, ends)),
                        (Math.Clamp(two[i].Near, begins, ends), Math.Clamp(two[i].Far, begins, ends)));
                }
            }
        }

        float Row((int X, int Z) cell) => Vector2.Dot(new Vector2(cell.X, cell.Z), across);

        // the parts of this line that lie inside the outline
        (float, float)[] Inside(float row)
        {
            // Finds where the outlines cross the row. Counting an end only as at or below the row
            // makes a shared corner count properly, and drops sides parallel to the row, which
            // would divide by 0. A side from -0.5 to 1.5 crosses row 0 at a quarter of its length.
            float[] ends = [.. from side in _outlines.SelectMany(Sides)
                               let a = Vector2.Dot(side.From, across)
                               let b = Vector2.Dot(side.To, across)
                               where a <= row != b <= row
                               let end = Vector2.Dot(Vector2.Lerp(side.From, side.To, (row - a) / (b - a)), way)
                               orderby end
                               select end];
            // Closed outlines cross a line an even number of times, so sorted crossings pair up as
            // entering and leaving. Holes split a row this way without special care.
            return [.. ends.Chunk(2).Select(static pair => (pair[0], pair[1]))];
        }

        // the parts of this line on the chosen cells; at the pier's edge the outline limits them
        IEnumerable<(float, float)> Runs(float row)
        {
            (int X, int Z) Cell(int at) => (NavGrid.Cell((way * at + across * row).X), NavGrid.Cell((way * at + across * row).Y));
            // Only the calls with UnitX or UnitY pass a condition, so the products are whole cell
            // numbers and the casts lose nothing.
            int least = _cells.Min(cell => (int)Vector2.Dot(new Vector2(cell.X, cell.Z), way));
            int most = _cells.Max(cell => (int)Vector2.Dot(new Vector2(cell.X, cell.Z), way));
            bool Bears(int at) => _cells.Contains(Cell(at)) && bears(Cell(at));
            for (int at = least; at <= most; at++)
            {
                int begin = at;
                while (Bears(at))
                {
                    at++;
                }
                if (at > begin)
                {
                    // Here "at" is the first cell after the run. Towards another cell of the pier
                    // the run stops at the shared border; towards open space it goes further, so
                    // that the outline makes the cut. Cells 3 to 5 give 2.5 to 5.5 inside the
                    // pier, and 2 to 6 where it ends on both sides.
                    yield return (begin - (_cells.Contains(Cell(begin - 1)) ? 0.5f : 1), at - (_cells.Contains(Cell(at)) ? 0.5f : 0));
                }
            }
        }
    }

    /// <summary>Builds a row of boards from pieces of a natural length, each with its own colour, above a dark ground that shows in the joints.</summary>
    private void AddBoard(Vector2 way, Vector2 across, float row, (float Near, float Far) one, (float Near, float Far) two)
    {
        const float Longest = 5.2f, Least = 0.05f;
        const float Lit = 1.25f; // simple graphics only light the corners, so lamp light would be lost on longer pieces
        if (MathF.Max(one.Far - one.Near, two.Far - two.Near) < Least)
        {
            return;
        }
        Vector3 At(float along, float aside, float height = 0)
        {
            Vector2 place = way * along + across * (row + aside);
            return new(place.X, Top + height, place.Y);
        }
        Face(Vector3.UnitY, Dark, 1, At(one.Near, 0, -0.02f), At(two.Near, Width, -0.02f),
            At(two.Far, Width, -0.02f), At(one.Far, 0, -0.02f));
        // The row's number feeds the noise, so the same row gets the same joints and colours at
        // each build.
        int number = (int)MathF.Round(row / Width);
        int pieces = (int)MathF.Ceiling((one.Far - one.Near) / Longest);
        float end = 0;
        for (int i = 1; i <= pieces; i++)
        {
            float begin = end;
            // Ends are shares of the row's length, moved from an even division by the noise. A row
            // of 12 has 3 pieces; a hash of 0.5 ends the first at 1/3, a hash of 0 at about 0.22.
            // The last must end at exactly 1 to reach the frame.
            end = i == pieces ? 1 : (i + 0.7f * (Noise.Hash(i, number, 91) - 0.5f)) / pieces;
            uint color = Noise.Hash(i, number, 93) < 0.35f ? Worn : Wood;
            float light = 0.9f + 0.2f * Noise.Hash(i, number, 92);
            // The gap is a length, so it is divided by the row's length to become a share. The
            // last piece needs none.
            float joint = i == pieces ? 0 : Joint / (one.Far - one.Near);
            // A piece 4 long becomes 4 quads, none longer than Lit.
            int steps = (int)MathF.Ceiling((end - begin) * (one.Far - one.Near) / Lit);
            for (int step = 0; step < steps; step++)
            {
                float from = Noise.Mix(begin, end - joint, (float)step / steps), to = Noise.Mix(begin, end - joint, (step + 1f) / steps);
                Face(Vector3.UnitY, color, light, At(Noise.Mix(one.Near, one.Far, from), Joint),
                    At(Noise.Mix(two.Near, two.Far, from), Width - Joint),
                    At(Noise.Mix(two.Near, two.Far, to), Width - Joint), At(Noise.Mix(one.Near, one.Far, to), Joint));
            }
        }
    }

    /// <summary>Builds a beam along the outline, with a darker one below it.</summary>
    private void AddFrame(Vector2[] outline)
    {
        // Neighbouring sides share these corner vectors, so their beams meet without a gap or an
        // overlap.
        Vector2[] corners = [.. outline.Select((_, i) => Corner(outline, i))];
        for (int i = 0; i < outline.Length; i++)
        {
            int next = (i + 1) % outline.Length;
            float light = 0.94f + 0.12f * Noise.Hash(i, outline.Length, 94);
            Vector3 At(int corner, float away, float height)
            {
                Vector2 place = outline[corner] + corners[corner] * away;
                return new Vector3(place.X, Top + height, place.Y);
            }
            Vector2 side = Outwards(outline, i);
            var outwards = new Vector3(side.X, 0, side.Y);
            Face(Vector3.UnitY, Frame, light * 1.08f, At(i, -Beam, Rim), At(next, -Beam, Rim), At(next, Beam, Rim), At(i, Beam, Rim));
            // The inner face stops at the boards, while the outer one goes on below them. The
            // lower beam is set back by half a beam's width.
            Face(-outwards, Frame, light, At(i, -Beam, Rim), At(next, -Beam, Rim), At(next, -Beam, 0), At(i, -Beam, 0));
            Face(outwards, Frame, light, At(i, Beam, Rim), At(next, Beam, Rim), At(next, Beam, -Beam), At(i, Beam, -Beam));
            Face(outwards, Below, light, At(i, Beam / 2, -Beam), At(next, Beam / 2, -Beam),
                At(next, Beam / 2, -Skirt), At(i, Beam / 2, -Skirt));
        }
    }

    /// <summary>Adds piles at the corners and at regular distances, with a rope around each top.</summary>
    private void AddPiles(Vector2[] outline, Func<Vector2, bool> isWater)
    {
        const float Apart = 3.4f, Away = 0.13f, Sharp = 0.8f;
        for (int i = 0; i < outline.Length; i++)
        {
            // The product of the two directions is the cosine of the turn, so only turns of more
            // than about 37 degrees get a pile. These come first, as AddPile refuses later ones
            // too near to them.
            if (Vector2.Dot(Outwards(outline, i - 1), Outwards(outline, i)) < Sharp)
            {
                AddPile(outline[i] + Corner(outline, i) * Away, isWater);
            }
        }
        // Carries the distance walked since the last regular position around the corners. After a
        // side of 5 with a position at 3.4, 1.6 is left over, and the next one comes 1.8 along the
        // following side.
        float since = 0;
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 way = outline[(i + 1) % outline.Length] - outline[i];
            float length = way.Length();
            for (float at = Apart - since; at < length; at += Apart)
            {
                AddPile(outline[i] + way * (at / length) + Outwards(outline, i) * Away, isWater);
            }
            since = (since + length) % Apart;
        }
    }

    private void AddPile(Vector2 place, Func<Vector2, bool> isWater)
    {
        const float Height = 0.42f, Foot = -1.1f, Thick = 0.125f, Least = 1.6f;
        // A pile is left out on land, or within 1.6 of an earlier one, so the order of calls
        // decides which one stays.
        if (isWater(place) && !_piles.Exists(other => Vector2.Distance(other, place) < Least))
        {
            _piles.Add(place);
            Ring(Foot, Height, Thick, Pile);
            Ring(Height - 0.24f, Height - 0.1f, Thick + 0.025f, Rope);
        }

        void Ring(float low, float high, float radius, uint color)
        {
            const int Sides = 6;
            Vector3 At(int corner, float height, float share = 1) =>
                new(place.X + MathF.Cos(corner * MathF.Tau / Sides) * radius * share, Top + height,
                    place.Y + MathF.Sin(corner * MathF.Tau / Sides) * radius * share);
            for (int i = 0; i < Sides; i++)
            {
                // The corner offsets from the axis add up to a horizontal direction through the
                // middle of this side.
                Vector3 outwards = Vector3.Normalize(At(i, 0) + At(i + 1, 0) - 2 * new Vector3(place.X, Top, place.Y));
                Face(outwards, color, 1, At(i, low), At(i + 1, low), At(i + 1, high), At(i, high));
                // A share of 0 moves the upper two points onto the axis, so this quad is really a
                // triangle of a low, pointed cap.
                Face(Vector3.UnitY, color, 1.25f, At(i, high), At(i + 1, high), At(i + 1, high + 0.02f, 0), At(i, high + 0.02f, 0));
            }
        }
    }

    private static IEnumerable<(Vector2 From, Vector2 To)> Sides(Vector2[] outline) =>
        outline.Select((point, i) => (point, outline[(i + 1) % outline.Length]));

    /// <summary>
    /// Accepts -1 for the last side, which Corner and AddPiles rely on. The result points outwards
    /// only if the outline turns from X towards Z around the pier, and the opposite way around a
    /// hole: a side along +X has its outside at -Z. Neighbouring points must differ, or there is no
    /// direction.
    /// </summary>
    private static Vector2 Outwards(Vector2[] outline, int side)
    {
        Vector2 way = Vector2.Normalize(outline[(side + 1) % outline.Length] - outline[(side + outline.Length) % outline.Length]);
        return new Vector2(way.Y, -way.X);
    }

    /// <summary>The direction outwards from a corner, with the length at which beams of half width 1 meet.</summary>
    private static Vector2 Corner(Vector2[] outline, int corner)
    {
        Vector2 before = Outwards(outline, corner - 1);
        Vector2 after = Outwards(outline, corner);
        // The result reaches exactly 1 beyond both sides. At a right angle, (0, -1) and (1, 0)
        // give (1, -1), about 1.41 long; on a straight line it is the plain normal. An outline
        // must not turn straight back, as the divisor would be 0.
        return (before + after) / (1 + Vector2.Dot(before, after));
    }

    /// <summary>
    /// Adds one flat quad. The corners must go around it, but either way round will do.
    /// </summary>
    private void Face(Vector3 normal, uint color, float light, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        uint first = (uint)_vertices.Count;
        var packed = new Color((color >> 16 & 255) / 255f * light, (color >> 8 & 255) / 255f * light, (color & 255) / 255f * light);
        foreach (Vector3 place in (ReadOnlySpan<Vector3>)[a, b, c, d])
        {
            _vertices.Add(new MeshVertex { Position = place - _middle, Normal = normal, Color = packed.Packed });
        }
        // The diagonals' cross product shows which way the corners run. If it points against the
        // normal, the triangles are reversed, so that all quads face along their normals.
        bool seen = Vector3.Dot(Vector3.Cross(c - a, d - b), normal) > 0;
        _indices.AddRange(seen
            ? [first, first + 1, first + 2, first, first + 2, first + 3]
            : [first, first + 2, first + 1, first, first + 3, first + 2]);
    }
}
