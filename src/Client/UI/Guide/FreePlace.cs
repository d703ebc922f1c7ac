namespace Tiv;

/// <summary>Finds where a hint can stand beside the thing it means without lying over words, signs, buttons or figures.</summary>
internal static class FreePlace
{
    private const float Gap = 8;
    private const int Steps = 12;

    /// <summary>Words that touch the hint read as a part of it.</summary>
    private static readonly Vector2 s_air = new(4);

    /// <summary>"Click what glows." right beside another button would mean that one.</summary>
    private static readonly Vector2 s_apart = new(16, 0);

    /// <summary>So many steps beside the thing are tried, and above and below it, where a step is shorter.</summary>
    private const int Farthest = 15, Highest = 30;

    /// <summary>Larger pictures are grounds.</summary>
    private const float LargestSign = 80;

    /// <summary>Stretched ones that are so low frame a number, like the purse; higher ones frame a whole panel.</summary>
    private const float LowFrame = 40;

    /// <summary>Of what is seen as through a small window, like the map beside the menu.</summary>
    private const float LargestView = 180;

    /// <summary>Half on a panel, a hint would seem to belong to whatever stands at its edge. What is narrower than the hint, like an empty slot, is none.</summary>
    private const float OverEdge = 12;

    private static readonly List<Graphic> s_graphics = [];
    private static readonly List<Control> s_buttons = [];
    private static readonly List<Mask> s_views = [];
    [Lasts(Life.Program)] private static readonly List<(Vector2 Min, Vector2 Max)> s_taken = [];
    [Lasts(Life.Program)] private static readonly List<(Vector2 Min, Vector2 Max)> s_grounds = [];

    /// <summary>The middle of the place, as above and below the thing as possible. Where all is full, the least is covered.</summary>
    /// <param name="room">Where the hint stands; it doesn't leave it.</param>
    /// <param name="size">Of the hint.</param>
    /// <param name="thing">What it means.</param>
    /// <param name="around">They hold the words, signs and buttons that shall stay free.</param>
    public static Vector2 Beside(UIBox room, Vector2 size, UIBox thing, params ReadOnlySpan<Node> around)
    {
        s_taken.Clear();
        s_grounds.Clear();
        foreach (Node window in around)
        {
            Gather(room, window, thing);
        }
        room.ToLocal(thing.ScreenMiddle, out Vector2 middle);
        Vector2 apart = (thing.Size + size) / 2 + new Vector2(Gap);
        Vector2 furthest = (room.Size - size) / 2;
        (Vector2 best, float least) = (Vector2.Clamp(middle - new Vector2(0, MathF.CopySign(apart.Y, middle.Y)), -furthest, furthest), float.MaxValue);
        for (int across = -Farthest; across <= Farthest; across++)
        {
            for (int up = -Highest; up <= Highest; up++)
            {
                Vector2 place = middle + apart * new Vector2(across, up) / Steps;
                if ((Math.Abs(across) < Steps && Math.Abs(up) < Steps) || Vector2.Clamp(place, -furthest, furthest) != place)
                {
                    continue;
                }
                float away = 1.5f * Math.Abs(across) + Math.Abs(up) + (place.Y * middle.Y > middle.Y * middle.Y ? 0.5f : 0); // rather towards the middle
                float cost = away + Covered(place - size / 2 - s_air, place + size / 2 + s_air);
                if (cost < least)
                {
                    (best, least) = (place, cost);
                }
            }
        }
        return best;
    }

    private static bool IsSmall(Vector2 size, bool keepsShape) => keepsShape ? Math.Max(size.X, size.Y) <= LargestSign : size.X <= LargestView && size.Y <= LowFrame;

    private static void Gather(UIBox room, Node around, UIBox thing)
    {
        around.ActiveBelow(s_graphics);
        foreach (Graphic graphic in s_graphics)
        {
            UIBox box = graphic.Box;
            (Vector2 min, Vector2 max) = graphic is Label { Text.Length: > 0 } text ? text.Letters
                : graphic is Picture { Sprite: not null } picture && IsSmall(box.Size, picture.KeepShape) ? (box.Min, box.Max)
                : graphic is TexturePicture { Texture: RenderTexture } ? (box.Min, box.Max) : default; // somebody's face
            if (graphic.Running)
            {
                Take(s_taken, room, box, min, max);
            }
            if (graphic is Picture { Sprite: not null, Running: true } ground && !IsSmall(box.Size, ground.KeepShape))
            {
                Take(s_grounds, room, box, box.Min, box.Max);
            }
        }
        s_graphics.Clear();
        around.ActiveBelow(s_buttons);
        foreach (Control button in s_buttons)
        {
            if (button.Node.Get<UIBox>() is { } box && Math.Min(box.Size.X, box.Size.Y) <= LargestSign)
            {
                Vector2 apart = box.Covers(thing.ScreenMiddle) ? default : s_apart;
                Take(s_taken, room, box, box.Min - apart, box.Max + apart);
            }
        }
        s_buttons.Clear();
        around.ActiveBelow(s_views);
        foreach (Mask view in s_views)
        {
            if (view.Node.Get<UIBox>() is { } box && Math.Max(box.Size.X, box.Size.Y) <= LargestView)
            {
                Take(s_taken, room, box, box.Min, box.Max);
            }
        }
        s_views.Clear();
    }

    private static void Take(List<(Vector2 Min, Vector2 Max)> places, UIBox room, UIBox box, Vector2 min, Vector2 max)
    {
        if (min != max)
        {
            room.ToLocal(box.ScreenMiddle, out Vector2 at);
            at -= (box.Min + box.Max) / 2;
            places.Add((at + min, at + max));
        }
    }

    private static float Covered(Vector2 from, Vector2 to)
    {
        float covered = 0;
        foreach ((Vector2 min, Vector2 max) in s_taken)
        {
            Vector2 shared = Vector2.Min(to, max) - Vector2.Max(from, min);
            covered += shared is { X: > 0, Y: > 0 } ? 2 * Farthest + shared.X * shared.Y : 0;
        }
        foreach ((Vector2 min, Vector2 max) in s_grounds)
        {
            bool meets = max.X - min.X > to.X - from.X && from.X < max.X && to.X > min.X && from.Y < max.Y && to.Y > min.Y;
            covered += meets && (Vector2.Max(from, min) != from || Vector2.Min(to, max) != to) ? OverEdge : 0;
        }
        return covered;
    }
}
