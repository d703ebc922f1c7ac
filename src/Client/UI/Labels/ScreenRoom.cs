using System.Runtime.InteropServices;

namespace Tiv;

/// <summary>
/// Where there is room in the picture. Whoever matters more chooses first, and nothing lies over what matters more: the display
/// and windows, then who fights and where a blow is about to fall, then everybody's face, as much as they matter, and then
/// whatever has found its place already. Places are units of the canvas from the middle of its lower edge.
/// </summary>
[Lasts(Life.Program)]
internal static partial class ScreenRoom
{
    /// <summary>What can be read or pressed is never covered. A window's ground may bear an answer, but no name of the world.</summary>
    public const float Words = 1, Ground = 0.95f, Blow = 0.9f;

    /// <summary>Words that are read at once may hide whoever is fought, but not the hero, nor where a blow falls.</summary>
    public const float Said = 0.82f;

    /// <summary>There is none.</summary>
    public const float None = 1000;

    /// <summary>In units; what is tested are the cells, however many things there are.</summary>
    private const int Cell = 4;

    /// <summary>Sides slide in and out and texts differ in length, so it is looked at anew now and then.</summary>
    private const double Freshness = 0.4;

    /// <summary>Larger signs are looked at in their outline.</summary>
    private const float LargestSign = 80;

    /// <summary>What fills the picture only tints it, unless nothing of the world is seen through it.</summary>
    private const float Everything = 0.99f, Opaque = 0.9f;

    /// <summary>Of larger ones so much is looked at once.</summary>
    private const float Part = 16;
    private const float Faint = 0.3f;

    private const float Farthest = 10000;

    /// <summary>Between the buttons at the top people's signs would look like more of them.</summary>
    private const float TopRow = 60;

    /// <summary>So much of the place may be covered, and no more cells than that: corners are round, but a number or a short word is read.</summary>
    private const int MostCovered = 50, Corners = 6;

    /// <summary>In cells.</summary>
    private const float Face = 60;

    /// <summary>What may lie on the ground of a window stands better beside it.</summary>
    private const byte OnGround = 60;

    /// <summary>In faces, where all of the place is taken.</summary>
    private const float Hopeless = 10;

    private static readonly List<Drawn> s_drawn = [];

    /// <summary>Whoever finds their places themselves.</summary>
    private static readonly List<Node?> s_free = [];
    private static byte[] s_fixed = [], s_taken = [];
    private static int s_columns, s_rows, s_lookAt;
    private static double s_freshUntil;

    /// <summary>Since a window was opened or closed: only the second look shows it whole, and what has come after it.</summary>
    private static int s_looks;
    private const int Whole = 2;

    public static float Height => s_rows * Cell;

    /// <summary>No window comes or goes: whoever is read may look for another place.</summary>
    public static bool IsSettled => s_looks >= Whole;

    /// <summary>Something has appeared that nobody may wait for. Where it stands is known in the next frame.</summary>
    public static void Renew() => s_lookAt = Clock.Frame + 1;

    /// <summary>A window has been opened or closed.</summary>
    public static void Change()
    {
        Renew();
        s_looks = 0;
    }

    /// <summary>A new picture: only what stands fixed is taken.</summary>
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

    /// <summary>What lies there matters so much, 0 to 1.</summary>
    public static void Take((Vector2 From, Vector2 To) box, float matters) => Mark(s_taken, box.From, box.To, matters);

    /// <summary>The same for a part of any canvas, as long as it is shown.</summary>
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

    /// <summary>The same for something round.</summary>
    public static void Take(Vector2 middle, Vector2 half, float matters)
    {
        half = Vector2.Min(half, new Vector2(Farthest)); // behind the camera they are endless
        var row = new Vector2(0, Cell / 2f);
        for (float up = row.Y - half.Y; up < half.Y; up += Cell)
        {
            var at = new Vector2(half.X * MathF.Sqrt(1 - up * up / (half.Y * half.Y)), 0);
            Mark(s_taken, middle + new Vector2(0, up) - at - row, middle + new Vector2(0, up) + at + row, matters);
        }
    }

    /// <summary>What would be hidden there, in faces; <see cref="None"/> where something matters as much, or beyond the picture, and on windows more, the more of that there is.</summary>
    /// <param name="box">The place.</param>
    /// <param name="matters">How much whatever would stand there does.</param>
    /// <param name="onWindows">It may lie on their ground, between the words and buttons.</param>
    public static float Hidden((Vector2 From, Vector2 To) box, float matters, bool onWindows = false)
    {
        (int left, int right, int low, int high) = Cells(box.From, box.To);
        int all = Math.Max(1, (right - left) * (high - low));
        (int from, int to, int bottom, int top) = (Math.Clamp(left, 0, s_columns), Math.Clamp(right, 0, s_columns), Math.Clamp(low, 0, s_rows), Math.Clamp(high, 0, s_rows));
        int blocked = all - Math.Max(0, to - from) * Math.Max(0, top - bottom), covered = 0, most = Math.Min(all / MostCovered, Corners);
        byte limit = (byte)(matters * byte.MaxValue), ground = onWindows ? (byte)(Ground * byte.MaxValue) : default;
        for (int row = bottom; row < top && (blocked <= most || onWindows); row++)
        {
            ReadOnlySpan<byte> cells = s_taken.AsSpan(row * s_columns + from, to - from);
            for (int next = cells.IndexOfAnyExcept((byte)0); next >= 0 && next < cells.Length; next++)
            {
                bool isGround = cells[next] == ground;
                blocked += cells[next] >= limit && !isGround ? 1 : 0;
                covered += isGround ? OnGround : cells[next];
            }
        }
        return blocked > most ? None + (float)blocked / all * Hopeless : covered / (byte.MaxValue * Face);
    }

    /// <summary>All canvases but that of the names, back to front: what is nearer hides what was there. News, answers and hints find their own places.</summary>
    private static void ReadFixed()
    {
        CUIManager? windows = CUIManager.HasInstance ? CUIManager.s_Instance : null;
        Vector2 size = windows?.GetCanvasSize ?? CUIResources.s_Instance.Notice.Node.GetAbove<Canvas>()?.Size ?? default, middle = new(size.X / 2, 0);
        (s_columns, s_rows) = ((int)MathF.Ceiling(size.X / Cell), (int)MathF.Ceiling(size.Y / Cell));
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

    private static bool HidesWorld(in Drawn drawn) => drawn is { Alpha: > Opaque, Graphic: Picture { Sprite: { } ground } } && ground.Opacity(new Vector2(0.5f)) > Opaque;

    /// <summary>In its own outline: whoever speaks stands in the middle of a wide picture, and a frame has nothing in it. What keeps its shape shows something, everything else is a ground.</summary>
    private static void Cover(Sprite? shape, Vector2 from, Vector2 size, float matters)
    {
        if (shape == Sprites.Get("soft"))
        {
            return; // whatever runs under it can still be read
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

    /// <summary>Places behind the camera are endlessly far away.</summary>
    private static (int Left, int Right, int Low, int High) Cells(Vector2 from, Vector2 to)
    {
        var far = new Vector2(Farthest);
        (Vector2 low, Vector2 high) = (Vector2.Clamp(from, -far, far) / Cell, Vector2.Clamp(to, -far, far) / Cell);
        float middle = s_columns / 2f;
        return ((int)MathF.Round(low.X + middle), (int)MathF.Round(high.X + middle), (int)MathF.Round(low.Y), (int)MathF.Round(high.Y));
    }
}
