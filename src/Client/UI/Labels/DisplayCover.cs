namespace Tiv;

/// <summary>
/// Where the display and notices lie on the screen, as a coarse picture: names of the world fade there instead of running
/// under them. Sides slide in and out and texts differ in length, so it is looked at anew now and then.
/// </summary>
[Lasts(Life.Program)]
internal static class DisplayCover
{
    private const int Columns = 64;
    private const int Rows = 36;

    /// <summary>Between the buttons at the top people's signs would look like more of them.</summary>
    private const int ButtonRows = 3;
    private const double Freshness = 0.4;

    /// <summary>What is larger only tints the screen, but for the panel of a box.</summary>
    private const float Largest = 0.12f;
    private const float Whole = 0.99f;

    /// <summary>Of a name's width: so much may lie under the display at either end, and it is still read.</summary>
    public const float Rim = 0.2f;

    private static readonly bool[] s_covered = new bool[Columns * Rows];
    private static readonly List<Graphic> s_graphics = [];
    private static double s_freshUntil;

    /// <summary>How much of a name is seen, 0 to 1.</summary>
    /// <param name="from">The lower left of its text, in shares of the screen.</param>
    /// <param name="to">The upper right.</param>
    public static float Seen(Vector2 from, Vector2 to)
    {
        float covered = 0;
        foreach (float height in (ReadOnlySpan<float>)[0.25f, 0.75f]) // signs stand above the name
        {
            foreach (float width in (ReadOnlySpan<float>)[Rim, 0.5f, 1 - Rim])
            {
                covered = Math.Max(covered, At(float.Lerp(from.X, to.X, width), float.Lerp(from.Y, to.Y, height)));
            }
        }
        return 1 - Math.Min(1, 1.6f * covered);
    }

    /// <summary>Something has appeared that names may not wait for.</summary>
    public static void Renew() => s_freshUntil = 0;

    /// <param name="shown">What lies over the names; what is hidden covers nothing.</param>
    public static void Refresh(params ReadOnlySpan<Node?> shown)
    {
        if (Clock.RealNow < s_freshUntil && s_freshUntil - Clock.RealNow <= Freshness)
        {
            return;
        }
        s_freshUntil = Clock.RealNow + Freshness;
        Array.Clear(s_covered);
        foreach (Node? node in shown)
        {
            node.Alive()?.ActiveBelow(s_graphics);
        }
        foreach (Graphic graphic in s_graphics)
        {
            if (graphic.Running && graphic.Color.A > 0 && graphic is not Label { Text.Length: 0 } && !IsSoft(graphic))
            {
                Mark(graphic);
            }
        }
        Array.Fill(s_covered, s_graphics.Count > 0, (Rows - ButtonRows) * Columns, ButtonRows * Columns);
        s_graphics.Clear();
    }

    /// <summary>A soft band behind news, or a burst of light: whatever runs under it can still be read.</summary>
    private static bool IsSoft(Graphic graphic) => graphic is EffectPicture || (graphic is Picture { Sprite: { } sprite } && sprite == Sprites.Get("soft"));

    private static void Mark(Graphic graphic)
    {
        (Vector2 from, Vector2 to) = Place(graphic.Box);
        for (Mask? mask = graphic.Node.GetAbove<Mask>(); mask != null; mask = mask.Node.Parent?.GetAbove<Mask>())
        {
            (Vector2 low, Vector2 high) = Place(mask.Node.Get<UIBox>()!);
            (from, to) = (Vector2.Max(from, low), Vector2.Min(to, high)); // no more of it is seen
        }
        Vector2 size = to - from;
        if (size.X <= 0 || size.Y <= 0)
        {
            return;
        }
        if (size.X * size.Y > Largest)
        {
            bool speaks = graphic.Node.GetAbove<CUIQuestDialogue>() != null;
            if (!speaks && (size is { X: > Whole, Y: > Whole } || graphic.Node.GetAbove<CUIPopup>() is null or CUIPassingNotice))
            {
                return;
            }
            float rim = speaks ? size.X / 4 : 0; // whoever speaks stands in the middle of a wide picture
            (from.X, to.X) = (from.X + rim, to.X - rim);
        }
        if (graphic.Node.GetAbove<CUIRewardFXObject>() is { } number)
        {
            to.Y += number.Ahead / CUIManager.s_Instance.GetCanvasSize.Y;
        }
        (int left, int right) = (Cell(from.X, Columns), Cell(to.X, Columns));
        for (int row = Cell(from.Y, Rows); row <= Cell(to.Y, Rows); row++)
        {
            Array.Fill(s_covered, true, row * Columns + left, right - left + 1);
        }
    }

    /// <summary>In shares of the screen.</summary>
    private static (Vector2 From, Vector2 To) Place(UIBox box)
    {
        Vector2 middle = box.ScreenMiddle / App.Resolution;
        Vector2 half = box.Size / CUIManager.s_Instance.GetCanvasSize / 2;
        return (middle - half, middle + half);
    }

    private static int Cell(float share, int count) => Math.Clamp((int)(share * count), 0, count - 1);

    /// <summary>In shares between the cells: what moves is covered little by little.</summary>
    private static float At(float x, float y)
    {
        (float column, float row) = (x * Columns - 0.5f, y * Rows - 0.5f);
        (float left, float below) = (MathF.Floor(column), MathF.Floor(row));
        return float.Lerp(
            float.Lerp(Of(left, below), Of(left + 1, below), column - left),
            float.Lerp(Of(left, below + 1), Of(left + 1, below + 1), column - left),
            row - below);
    }

    /// <summary>Half a name at the edge of the screen is read no better than one under the display.</summary>
    private static float Of(float column, float row) =>
        column is < 0 or >= Columns || row is < 0 or >= Rows || s_covered[(int)row * Columns + (int)column] ? 1 : 0;
}
