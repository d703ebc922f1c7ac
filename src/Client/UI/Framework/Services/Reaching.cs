namespace Tiv;

/// <summary>Keeps a part that disappears by itself visible while the player points at it or moves the mouse towards it.</summary>
internal static class Reaching
{
    /// <summary>The part stays at least this many seconds after the pointer has left it.</summary>
    private const float Again = 3;

    /// <summary>After so many seconds without input the player isn't reaching for anything, wherever the mouse lies.</summary>
    private const float HandsOff = 30;

    /// <summary>Counts down the seconds until a part disappears. Called in each frame; returns the new value.</summary>
    /// <param name="left">Seconds until it disappears.</param>
    /// <param name="node">The part.</param>
    /// <param name="reach">If the pointer is this near, in units of the screen, it counts as moving towards the part.</param>
    public static float CountDown(float left, Node node, float reach = 0)
    {
        UIBox box = node.Get<UIBox>()!;
        bool reached = Clock.RealNow - Input.LastUsed < HandsOff && box.ToLocal(Input.Pointer, out Vector2 at)
            && at.X > box.Min.X - reach && at.X < box.Max.X + reach && at.Y > box.Min.Y - reach && at.Y < box.Max.Y + reach;
        return reached ? Math.Max(left, Again) : left - Clock.Delta;
    }
}
