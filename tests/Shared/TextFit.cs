namespace Tiv;

/// <summary>Finds texts that don't fit into their place, or are hard to read.</summary>
internal static class TextFit
{
    private const float Slack = 1.5f;

    /// <summary>Lowest contrast between a text and its background.</summary>
    private const float LeastContrast = 4.5f;

    /// <summary>Checks all texts of a window. Hidden ones, such as those of rows, are shown one after the other.</summary>
    /// <param name="window">Node of the window's canvas.</param>
    public static List<string> Faults(Node window)
    {
        List<string> faults = [];
        foreach (Label label in window.AllBelow<Label>().Where(static label => label.Text.Length > 0))
        {
            List<Node> hidden = [];
            for (Node? node = label.Node; node is not null && node != window; node = node.Parent)
            {
                if (!node.ActiveSelf)
                {
                    hidden.Add(node);
                }
            }
            hidden.ForEach(static node => node.ActiveSelf = true);
            window.Get<Canvas>()!.LayoutNow();
            bool hasPlace = hidden.Count == 0 || label.Box.Size is { X: > 0, Y: > 0 }; // some texts get their place from the code
            if (hasPlace && Fault(label) is { } fault)
            {
                faults.Add(fault);
            }
            hidden.ForEach(static node => node.ActiveSelf = false);
        }
        return faults;
    }

    /// <summary>Texts without enough contrast. Buttons have a look of their own when they are off, and outlined texts can always be read.</summary>
    public static IEnumerable<string> Faint(Node window)
    {
        float plate = Light(Theme.Current.Color("lacquer.panel"));
        return window.AllBelow<Label>()
            .Where(label => label is { Text.Length: > 0, Outline: 0 }
                && label.Node.GetAbove<Control>() == null
                && (Light(label.Color) + 0.05f) / (plate + 0.05f) < LeastContrast)
            .Select(static label => $"\"{label.Text}\" is too faint to be read");
    }

    /// <summary>Brightness of a colour as the eye sees it, from 0 to 1.</summary>
    private static float Light(Color color)
    {
        return 0.2126f * Linear(color.R) + 0.7152f * Linear(color.G) + 0.0722f * Linear(color.B);

        static float Linear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    }

    private static string? Fault(Label label)
    {
        TextBlock block = label.Shown;
        Vector2 size = label.Box.Size;
        string place = $"\"{label.Text}\" ({block.Size.X:0} × {block.Size.Y:0}) ";
        if (block.Size.X > size.X + Slack || block.Size.Y > size.Y + Slack)
        {
            return $"{place}is larger than its place ({size.X:0} × {size.Y:0})";
        }
        if (block.Lines.SkipLast(1).Any(line => BreaksWord(block, line)))
        {
            return $"{place}breaks within a word";
        }
        bool choice = false;
        for (Node? above = label.Node.Parent; above?.Get<UIBox>() is { } box; above = above.Parent)
        {
            if (above.Get<Mask>() != null)
            {
                return null; // the rest can be scrolled into view
            }
            choice |= above.Get<Toggle>() != null;
            // some buttons of a row are hidden, but none of a choice
            bool holds = above.Get<Control>() != null || (choice && above.Get<Picture>() != null);
            if (holds && Beyond(label, block, box) is var beyond && Math.Max(beyond.X, beyond.Y) > Slack)
            {
                return $"{place}stands {beyond.X:0} × {beyond.Y:0} beyond {above.Name} ({box.Size.X:0} × {box.Size.Y:0})";
            }
        }
        return null;
    }

    private static bool BreaksWord(TextBlock block, TextBlock.Line line)
    {
        int next = block.Glyphs[line.End - 1].Index + 1;
        return next < block.Plain.Length && char.IsLetterOrDigit(block.Plain[next - 1]) && char.IsLetterOrDigit(block.Plain[next]);
    }

    /// <summary>How far a text reaches out of a box that contains it.</summary>
    private static Vector2 Beyond(Label label, TextBlock block, UIBox box)
    {
        Matrix4x4.Invert(box.Node.ToWorld, out Matrix4x4 back);
        Matrix4x4 way = label.Node.ToWorld * back;
        Vector2 from = label.Box.Min + (label.Box.Size - block.Size) * label.Align;
        return Vector2.Max(box.Min - Vector2.Transform(from, way), Vector2.Transform(from + block.Size, way) - box.Max);
    }
}
