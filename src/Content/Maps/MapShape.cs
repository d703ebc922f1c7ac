/*
 * Turns a text such as "rect 2,2 9,9 border 3" into tests on cell coordinates and keeps the cells
 * that pass all of them. The constructor parses once; Holds and Cells then only run the stored
 * tests. Cells numbers a cell as width * z + x, so its width must be the one that callers index
 * with.
 */
using System.Globalization;

namespace Tiv.Content.Maps;

/// <summary>Tells which cells belong to a shape written as text. A cell has to fulfil all words of the text.</summary>
internal sealed class MapShape
{
    private readonly List<Func<int, int, bool>> _words = [];

    /// <summary>
    /// The border test captures width and depth, so they have to match the sizes later given to
    /// Cells.
    /// </summary>
    public MapShape(string text, int width, int depth)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The loop has no step of its own: each word moves at past itself and its arguments, which
        // C# evaluates from left to right.
        for (int at = 0; at < words.Length;)
        {
            string word = words[at++];
            _words.Add(word switch
            {
                "all" => static (_, _) => true,
                "rect" => Rect(Point(words[at++]), Point(words[at++])),
                "circle" => Circle(Point(words[at++]), Number(words[at++])),
                "line" => Line(Number(words[at++]), Points(words, ref at)),
                "sum" => Range(words[at++], static (x, z) => x + z),
                "apart" => Range(words[at++], static (x, z) => Math.Abs(x - z)),
                "border" => Border((int)Number(words[at++]), width, depth),
                _ => throw new FormatException($"{word} is no shape"),
            });
        }
    }

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    public static Vector2 Point(string text)
    {
        string[] parts = text.Split(',');
        return new Vector2(Number(parts[0]), Number(parts[1]));
    }

    public static List<Vector2> Points(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Point)];

    /// <summary>
    /// A text without words leaves no tests, so every cell is held.
    /// </summary>
    public bool Holds(int x, int z) => _words.TrueForAll(word => word(x, z));

    /// <summary>The numbers of all cells of the shape, row by row along x.</summary>
    public List<int> Cells(int width, int depth) =>
        [.. Enumerable.Range(0, width * depth).Where(cell => Holds(cell % width, cell / width))];

    /// <summary>
    /// Stops at the first word without a comma and leaves at there, where the next test begins.
    /// </summary>
    private static List<Vector2> Points(string[] words, ref int at)
    {
        List<Vector2> points = [];
        while (at < words.Length && words[at].Contains(',', StringComparison.Ordinal))
        {
            points.Add(Point(words[at++]));
        }
        return points;
    }

    private static Func<int, int, bool> Rect(Vector2 from, Vector2 to) =>
        (x, z) => x >= from.X && x <= to.X && z >= from.Y && z <= to.Y;

    private static Func<int, int, bool> Circle(Vector2 middle, float radius) =>
        (x, z) => Vector2.Distance(new Vector2(x, z), middle) <= radius;

    /// <summary>
    /// Both ends are included. Without ".." the one number is both ends, so "sum 8" holds 3,5 but
    /// not 3,6.
    /// </summary>
    private static Func<int, int, bool> Range(string text, Func<int, int, int> value)
    {
        string[] ends = text.Split("..");
        (int from, int to) = ((int)Number(ends[0]), (int)Number(ends[^1]));
        return (x, z) => value(x, z) >= from && value(x, z) <= to;
    }

    /// <summary>
    /// Cells on the edge count as 0 away from it, so a width of 1 gives just the outermost ring.
    /// </summary>
    private static Func<int, int, bool> Border(int wide, int width, int depth) =>
        (x, z) => Math.Min(Math.Min(x, width - 1 - x), Math.Min(z, depth - 1 - z)) < wide;

    private static Func<int, int, bool> Line(float wide, List<Vector2> points) => (x, z) =>
    {
        var cell = new Vector2(x, z);
        for (int at = 1; at < points.Count; at++)
        {
            Vector2 way = points[at] - points[at - 1];
            float along = Math.Clamp(Vector2.Dot(cell - points[at - 1], way) / way.LengthSquared(), 0, 1);
            if (Vector2.Distance(cell, points[at - 1] + way * along) <= wide / 2)
            {
                return true;
            }
        }
        return false;
    };
}
