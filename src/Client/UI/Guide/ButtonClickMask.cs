/*
 * Covers its box with a dark colour except for up to two holes, a rectangle and a circle, and
 * stops touches wherever it is dark. The setters measure a target once, store the hole in this
 * box's local units and call Reshape. Hits and Draw both work from the stored holes, so a target
 * that moves must be set again. Setting a rectangle removes the circle, but setting a circle keeps
 * the rectangle.
 */
namespace Tiv;

/// <summary>Darkens everything except for the control that the player shall press, and lets touches only through there.</summary>
internal sealed class ButtonClickMask : Graphic
{
    private const float Inset = 2;
    private const float Strip = 1;

    private readonly List<float> _cuts = [];

    [Widget(Optional = true)] private UIBox? m_circle = null;
    [Widget(Optional = true)] private UIBox? m_rectangle = null;
    private (Vector2 Middle, float Radius) _round;
    private (Vector2 Middle, Vector2 Size) _square;

    public void SetCircleObject(UIBox? target)
    {
        if (target != null)
        {
            m_circle = target;
            _round = (PlaceOf(target), target.Size.X / 2);
            Reshape();
        }
    }

    /// <summary>Leaves a rectangle open instead of a circle.</summary>
    public void SetRectObject(UIBox? target)
    {
        if (target != null)
        {
            (m_rectangle, m_circle) = (target, null);
            _round = default;
            // Takes 1 unit off each side, so 50 x 30 leaves a hole of 48 x 28. The lower limit
            // keeps a tiny target from giving a negative size.
            _square = (PlaceOf(target), Vector2.Max(Vector2.Zero, target.Size - new Vector2(Inset)));
            Reshape();
        }
    }

    /// <summary>True where the mask stops touches.</summary>
    public bool IsRaycastLocationValid(Vector2 screen) => !Box.ToLocal(screen, out Vector2 local) || Hits(local);

    protected override bool Hits(Vector2 local)
    {
        // Measured from the hole's lower corner, so inside means from 0 up to, but not including,
        // the size. A size or radius of 0 opens nothing.
        Vector2 inSquare = local - _square.Middle + _square.Size / 2;
        return Vector2.Distance(local, _round.Middle) >= _round.Radius
            && !(inSquare.X >= 0 && inSquare.Y >= 0 && inSquare.X < _square.Size.X && inSquare.Y < _square.Size.Y);
    }

    protected override void OnStart()
    {
        // Both are read first, because SetRectObject sets m_circle to null.
        UIBox? square = m_rectangle;
        UIBox? round = m_circle;
        SetRectObject(square);
        SetCircleObject(round);
    }

    /// <summary>Draws the dark area in horizontal bands, from bottom to top, and leaves out the open part of each band.</summary>
    protected override void Draw(DrawList list)
    {
        (Vector2 min, Vector2 max) = (Box.Min, Box.Max);
        _cuts.Clear();
        _cuts.AddRange([min.Y, max.Y, _square.Middle.Y - _square.Size.Y / 2, _square.Middle.Y + _square.Size.Y / 2]);
        for (float up = -_round.Radius; up <= _round.Radius && _round.Radius > 0; up += Strip)
        {
            _cuts.Add(_round.Middle.Y + up);
        }
        _cuts.Sort();
        for (int i = 1; i < _cuts.Count; i++)
        {
            // Cuts beyond the box collapse onto its edge, which leaves empty bands to skip.
            float bottom = Math.Clamp(_cuts[i - 1], min.Y, max.Y);
            float top = Math.Clamp(_cuts[i], min.Y, max.Y);
            if (top > bottom)
            {
                Band(list, bottom, top);
            }
        }
    }

    private void Band(DrawList list, float bottom, float top)
    {
        float height = (bottom + top) / 2;
        float inSquare = Math.Abs(height - _square.Middle.Y) < _square.Size.Y / 2 ? _square.Size.X / 2 : 0;
        float away = height - _round.Middle.Y;
        // Half the circle's width at this height: radius 5, 3 away from the middle, gives 4.
        float inRound = Math.Abs(away) < _round.Radius ? MathF.Sqrt(_round.Radius * _round.Radius - away * away) : 0;
        (float Middle, float Half) first = (_square.Middle.X, inSquare);
        (float Middle, float Half) second = (_round.Middle.X, inRound);
        if (first.Middle - first.Half > second.Middle - second.Half)
        {
            (first, second) = (second, first);
        }
        float left = Box.Min.X;
        foreach ((float middle, float half) in (ReadOnlySpan<(float, float)>)[first, second])
        {
            if (half > 0)
            {
                Fill(middle - half);
                // With holes from 10 to 30 and 20 to 40, left is 30 after the first, so Fill(20)
                // draws nothing and the last fill starts at 40. The maximum stops left from moving
                // back when one hole lies inside the other.
                left = Math.Max(left, middle + half);
            }
        }
        Fill(Box.Max.X);

        void Fill(float right)
        {
            if (right > left)
            {
                list.Fill(new Vector2(left, bottom), new Vector2(right, top), Color * Tint);
            }
        }
    }

    private Vector2 PlaceOf(UIBox target)
    {
        Box.ToLocal(target.ScreenMiddle, out Vector2 middle);
        return middle;
    }
}
