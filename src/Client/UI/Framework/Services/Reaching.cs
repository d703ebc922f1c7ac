namespace Tiv;

/// <summary>What goes by itself stays under the hand that rests on it or reaches for it.</summary>
internal static class Reaching
{
    /// <summary>Seconds that are left once the hand has gone.</summary>
    private const float Again = 3;

    /// <summary>Whoever hasn't touched anything for so long doesn't reach for it, wherever the mouse lies.</summary>
    private const float HandsOff = 30;

    /// <summary>The seconds that are left a frame later.</summary>
    /// <param name="left">Until it goes.</param>
    /// <param name="node">What can be pressed.</param>
    /// <param name="reach">In units of the screen: so near the mouse is on its way there.</param>
    public static float CountDown(float left, Node node, float reach = 0)
    {
        UIBox box = node.Get<UIBox>()!;
        bool reached = Clock.RealNow - Input.LastUsed < HandsOff && box.ToLocal(Input.Pointer, out Vector2 at)
            && at.X > box.Min.X - reach && at.X < box.Max.X + reach && at.Y > box.Min.Y - reach && at.Y < box.Max.Y + reach;
        return reached ? Math.Max(left, Again) : left - Clock.Delta;
    }
}
