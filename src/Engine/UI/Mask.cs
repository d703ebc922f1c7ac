namespace Tiv.Engine;

/// <summary>Hides everything below its node that lies outside its box.</summary>
public sealed class Mask : Component
{
    /// <summary>How far outside the box things are still shown, such as the frame around a selected entry.</summary>
    public float Rim { get; set; }

    /// <summary>Whether lines of text at the lower and upper edge are hidden unless they are completely visible.</summary>
    public bool WholeLines { get; set; }

    /// <summary>The lower and the upper edge of what is shown, measured from the pivot of the box.</summary>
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
