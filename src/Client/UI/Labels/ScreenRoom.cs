using System.Runtime.InteropServices;

namespace Tiv;

/// <summary>
/// Knows where the screen has room for texts. The canvas is divided into cells, and nothing may cover a cell that is more
/// important: the display and windows come first, then fighters and places of coming blows, then faces, then texts that already
/// have a place. Places are units of the canvas from the middle of its lower edge.
/// </summary>
[Lasts(Life.Program)]
internal static partial class ScreenRoom
{
    /// <summary>
    /// Importance of words and buttons, which are never covered; of the background of windows, which only answers to the player may
    /// cover; and of places where a blow is about to fall.
    /// </summary>
    public const float Words = 1, Ground = 0.95f, Blow = 0.9f;

    /// <summary>Importance of words that have to be read at once. They may cover the target, but neither the player's character nor the place of a coming blow.</summary>
    public const float Said = 0.82f;

    /// <summary>Result of <see cref="Hidden"/> for places without room.</summary>
    public const float None = 1000;

    /// <summary>Width and height of a cell, in units of the canvas.</summary>
    private const int Cell = 4;

    /// <summary>Seconds until the display and windows are read again, because panels slide and texts change their length.</summary>
    private const double Freshness = 0.4;

    /// <summary>Pictures larger than this are read by their outline.</summary>
    private const float LargestSign = 80;

    /// <summary>A picture that covers this share of the screen is ignored, because it only tints the world, unless it is opaque.</summary>
    private const float Everything = 0.99f, Opaque = 0.9f;

    /// <summary>Size of the squares in which the outline of larger pictures is read.</summary>
    private const float Part = 16;
    private const float Faint = 0.3f;

    private const float Farthest = 10000;

    /// <summary>Height of the row of buttons at the top. Names of the world would look like more buttons there.</summary>
    private const float TopRow = 60;

    /// <summary>
    /// A place still counts as free if this share of it is taken (one in fifty), but at most this many cells. That allows for round
    /// corners, but not for a covered number or short word.
    /// </summary>
    private const int MostCovered = 50, Corners = 6;

    /// <summary>Number of cells that count as one hidden face.</summary>
    private const float Face = 60;

    /// <summary>Cost of a cell on the background of a window, so that texts prefer a place beside it.</summary>
    private const byte OnGround = 60;

    /// <summary>Additional cost of a place without room, in faces, if all of it is taken.</summary>
    private const float Hopeless = 10;

    private static readonly List<Drawn> s_drawn = [];

    /// <summary>Texts that find their own places, and so aren't read as part of the display.</summary>
    private static readonly List<Node?> s_free = [];
    private static byte[] s_fixed = [], s_taken = [];
    private static int s_columns, s_rows, s_lookAt;
    private static double s_freshUntil;

    /// <summary>How often the display was read since a window was opened or closed. Only the second time shows the new window completely.</summary>
    private static int s_looks;
    private const int Whole = 2;

    public static float Height => s_rows * Cell;

    /// <summary>No window is opening or closing, so texts that are being read may move.</summary>
    public static bool IsSettled => s_looks >= Whole;

    /// <summary>Reads the display again in the next frame, because something new has appeared. Its place is known by then.</summary>
    public static void Renew() => s_lookAt = Clock.Frame + 1;

    /// <summary>Called when a window is opened or closed.</summary>
    public static void Change()
    {
        Renew();
        s_looks = 0;
    }

    /// <summary>Begins a new frame: only the display and windows take room. They are read again now and then.</summary>
    public static void Clear()
    {
        if (Clock.RealNow >= s_freshUntil || s_freshUntil - Clock.RealNow > Freshness || Clock.Frame == s_lookAt)
        {
            s_freshUntil = Clock.RealNow + Freshness;
            s_looks++;
            ReadFixed();
        }
        s_fixed.CopyTo(s_taken, 0);
    }

    /// <summary>Marks a place as taken by something of this importance, from 0 to 1.</summary>
    public static void Take((Vector2 From, Vector2 To) box, float matters) => Mark(s_taken, box.From, box.To, matters);

    /// <summary>Does the same for a part of any canvas, if it is shown.</summary>
    public static void Take(UIBox part, float matters)
    {
        if (part.Node.Active)
        {
            Take(PlaceOf(part), matters);
        }
    }

    public static (Vector2 From, Vector2 To) PlaceOf(UIBox part)
    {
        Vector3 place = part.Node.Position;
        Vector2 at = new(place.X, place.Y + Height / 2);
        return (at + part.Min, at + part.Max);
    }

    /// <summary>Does the same for a round place.</summary>
    public static void Take(Vector2 middle, Vector2 half, float matters)
    {
        half = Vector2.Min(half, new Vector2(Farthest)); // places behind the camera can be endlessly large
        var row = new Vector2(0, Cell / 2f);
        for (float up = row.Y - half.Y; up < half.Y; up += Cell)
        {
            var at = new Vector2(half.X * MathF.Sqrt(1 - up * up / (half.Y * half.Y)), 0);
            Mark(s_taken, middle + new Vector2(0, up) - at - row, middle + new Vector2(0, up) + at + row, matters);
        }
    }

    /// <summary>
    /// How much a text would hide at a place, measured in faces. The result is at least <see cref="None"/> if it would cover
    /// something as important as itself or leave the screen, and grows with the covered part.
    /// </summary>
    /// <param name="box">The place of the text.</param>
    /// <param name="matters">Importance of the text.</param>
    /// <param name="onWindows">Whether the text may lie on the background of windows, between their words and buttons.</param>
    public static float Hidden((Vector2 From, Vector2 To) box, float matters, bool onWindows = false)
    {
        (int left, int right, int low, int high) = Cells(box.From, box.To);
        int all = Math.Max(1, (right - left) * (high - low));
        int from = Math.Clamp(left, 0, s_columns);
        int to = Math.Clamp(right, 0, s_columns);
        int bottom = Math.Clamp(low, 0, s_rows);
        int top = Math.Clamp(high, 0, s_rows);
        int blocked = all - Math.Max(0, to - from) * Math.Max(0, top - bottom), covered = 0, most = Math.Min(all / MostCovered, Corners);
        byte limit = (byte)(matters * byte.MaxValue), ground = (byte)(Ground * byte.MaxValue);
        for (int row = bottom; row < top && (blocked <= most || onWindows); row++)
        {
            ReadOnlySpan<byte> cells = s_taken.AsSpan(row * s_columns + from, to - from);
            for (int next = cells.IndexOfAnyExcept((byte)0); next >= 0 && next < cells.Length; next++)
            {
                bool isGround = onWindows && cells[next] == ground;
                blocked += cells[next] >= limit && !isGround ? 1 : 0;
                covered += isGround ? OnGround : cells[next];
            }
        }
        return blocked > most ? None + (float)blocked / all * Hopeless : covered / (byte.MaxValue * Face);
    }

    /// <summary>
    /// Reads which cells the display and windows take, from back to front, so that a part in front replaces what it covers. News,
    /// answers and hints are left out, because they find their own places.
    /// </summary>
    private static void ReadFixed()
    {
        CUIManager? windows = CUIManager.HasInstance ? CUIManager.s_Instance : null;
        Vector2 size = windows?.GetCanvasSize ?? CUIResources.s_Instance.Notice.Node.GetAbove<Canvas>()?.Size ?? default;
        Vector2 middle = new(size.X / 2, 0);
        s_columns = (int)MathF.Ceiling(size.X / Cell);
        s_rows = (int)MathF.Ceiling(size.Y / Cell);
        if (s_fixed.Length != s_columns * s_rows)
        {
            (s_fixed, s_taken) = (new byte[s_columns * s_rows], new byte[s_columns * s_rows]);
        }
        Array.Clear(s_fixed);
        s_drawn.Clear();
        CUIResources? always = CUIResources.HasInstance ? CUIResources.s_Instance : null;
        s_free.Clear();
        s_free.AddRange(windows?.LabelRoot, windows?.Lesson.Node, windows?.BuffHint, always?.Notice.Node, always?.Hints.Node);
        FreeWords.AddTo(s_free);
        Drawn.ReadAll(s_drawn, CollectionsMarshal.AsSpan(s_free));
        foreach (Drawn drawn in s_drawn)
        {
            (Vector2 from, Vector2 to) = drawn.Seen;
            Vector2 wide = to - from;
            if (wide is not { X: > 0, Y: > 0 } || (drawn.Alpha < Faint && drawn.Graphic is not Label) || drawn.Graphic is EffectPicture
                || (wide.X > size.X * Everything && wide.Y > size.Y * Everything && !HidesWorld(drawn)))
            {
                continue;
            }
            if (drawn.Graphic is Picture { KeepShape: false } ground)
            {
                Cover(ground.Sprite, from - middle, wide, ground.Node.GetAbove<Control>() == null ? Ground : Words);
            }
            else if (drawn.Graphic is Picture shown && Math.Max(wide.X, wide.Y) > LargestSign)
            {
                Cover(shown.Sprite, from - middle, wide, Words);
            }
            else
            {
                float ahead = drawn.Graphic is Label ? drawn.Graphic.Node.GetAbove<CUIRewardFXObject>()?.Ahead ?? 0 : 0;
                Mark(s_fixed, from - middle, to - middle + new Vector2(0, ahead), Words);
            }
        }
        if (windows?.m_UIMainHUD is { Node.Active: true })
        {
            Mark(s_fixed, new Vector2(-middle.X, size.Y - TopRow), new Vector2(middle.X, size.Y), Ground);
        }
        s_drawn.Clear();
    }

    private static bool HidesWorld(in Drawn drawn) =>
        drawn is { Alpha: > Opaque, Graphic: Picture { Sprite: { } ground } }
        && ground.Opacity(new Vector2(0.5f)) > Opaque;

    /// <summary>
    /// Marks the cells that a picture covers. Pictures with a fixed shape, such as the portrait of a speaker, are read by their
    /// outline; a frame without a filling covers nothing.
    /// </summary>
    private static void Cover(Sprite? shape, Vector2 from, Vector2 size, float matters)
    {
        if (shape == Sprites.Get("soft"))
        {
            return; // what lies under this soft shadow can still be read
        }
        if (shape is not { Border.IsEmpty: true })
        {
            if (shape == null || shape.Opacity(new Vector2(0.5f)) > Faint)
            {
                Mark(s_fixed, from, from + size, matters, covers: true);
            }
            return;
        }
        for (float up = 0; up < size.Y; up += Part)
        {
            for (float across = 0; across < size.X; across += Part)
            {
                var at = new Vector2(across, up);
                if (shape.Opacity((at + new Vector2(Part / 2)) / size) > Faint)
                {
                    Mark(s_fixed, from + at, from + Vector2.Min(at + new Vector2(Part), size), matters, covers: true);
                }
            }
        }
    }

    private static void Mark(byte[] cells, Vector2 from, Vector2 to, float matters, bool covers = false)
    {
        (int left, int right, int low, int high) = Cells(from, to);
        (left, right) = (Math.Clamp(left, 0, s_columns), Math.Clamp(right, 0, s_columns));
        (low, high) = (Math.Clamp(low, 0, s_rows), Math.Clamp(high, 0, s_rows));
        var value = (byte)(matters * byte.MaxValue);
        for (int row = low; row < high && right > left; row++)
        {
            Span<byte> line = cells.AsSpan(row * s_columns + left, right - left);
            foreach (ref byte cell in line)
            {
                cell = covers ? value : Math.Max(cell, value);
            }
        }
    }

    /// <summary>The cells of a place. Places behind the camera may be endlessly far away, so they are limited.</summary>
    private static (int Left, int Right, int Low, int High) Cells(Vector2 from, Vector2 to)
    {
        var far = new Vector2(Farthest);
        Vector2 low = Vector2.Clamp(from, -far, far) / Cell;
        Vector2 high = Vector2.Clamp(to, -far, far) / Cell;
        float middle = s_columns / 2f;
        return ((int)MathF.Round(low.X + middle), (int)MathF.Round(high.X + middle), (int)MathF.Round(low.Y), (int)MathF.Round(high.Y));
    }
}
