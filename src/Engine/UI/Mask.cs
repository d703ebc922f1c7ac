namespace Tiv.Engine;

/// <summary>Shows only what lies inside its box.</summary>
public sealed class Mask : Component
{
    /// <summary>How far the frames of what is chosen may reach beyond the box.</summary>
    public float Rim { get; set; }

    /// <summary>Its edges cut no line of a text in two: what isn't there as a whole waits to be scrolled to.</summary>
    public bool WholeLines { get; set; }

    /// <summary>The lower and the upper edge, from the pivot of the box.</summary>
    internal (float Low, float High) Edges(UIBox box)
    {
        (float low, float high) = (box.Min.Y - Rim, box.Max.Y + Rim);
        if (WholeLines)
        {
            float pivot = Node.ToWorld.M42;
            foreach (Label text in Node.ActiveBelow<Label>())
            {
                float up = text.Node.ToWorld.M42 - pivot;
                low = text.LineAt(low - up) is { } last ? up + last.High : low;
                high = text.LineAt(high - up) is { } first ? up + first.Low : high;
            }
        }
        return (low, high);
    }
}
