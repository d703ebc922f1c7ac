using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Watches while a script plays, and reports texts that overlap with something else or stick out of their row, their
/// frame or the picture.
/// </summary>
internal sealed partial class Misfits(Action<string> tell)
{
    /// <summary>
    /// In seconds of the game: the time between two checks. A text is only reported if both find it, because things
    /// that slide or fade have moved on by then.
    /// </summary>
    private const double LookAfter = 0.35;

    /// <summary>The smallest window that is checked. In smaller ones letters stay readable, even if there is no space for them.</summary>
    private static readonly Vector2 s_smallest = new(1024, 700);

    /// <summary>Texts fainter than this are appearing or disappearing and don't count.</summary>
    private const float Faint = 0.3f;

    /// <summary>The name of the sprite that covers locked or waiting slots, with a clock on it.</summary>
    private const string Shade = "slot.shade";

    /// <summary>Pictures up to this size are read together with words, as a coin beside a price is.</summary>
    private const float LargestSign = 30;

    /// <summary>Overlaps up to this size can't be seen. More is allowed in height, because most letters don't reach below the line.</summary>
    private static readonly Vector2 s_air = new(1.5f, 3);

    /// <summary>Everything that covers a larger area than this is a box on top, and what lies behind it doesn't count.</summary>
    private const float Plate = 200 * 100;

    /// <summary>Boxes that count whatever their size: open lists, hints and large passing notices.</summary>
    private static readonly string[] s_boxes = ["list", "plate", "bubble", "notice"];

    private readonly List<Drawn> _drawn = [];
    private readonly List<Line> _lines = [];

    /// <summary>The frames and backgrounds in which texts stand.</summary>
    private readonly Dictionary<Node, Drawn> _frames = [];
    private readonly HashSet<string> _told = [];
    private (Node Text, string Fault)[] _suspected = [];
    private double _next;

    /// <param name="At">The number of its text in the list of everything that is drawn.</param>
    private readonly record struct Line(int At, Label Text, Vector2 From, Vector2 To)
    {
        public bool Meets(Vector2 from, Vector2 to) => Meet(From, To, from, to);

        /// <summary>Whether the line begins inside an area and sticks out of it. Lines that begin outside are there on purpose.</summary>
        public bool Leaves(Vector2 from, Vector2 to) =>
            From.X >= from.X - s_air.X
                && From.X < to.X
                && To.Y <= to.Y + s_air.Y
                && To.Y > from.Y
                && (To.X > to.X + s_air.X || From.Y < from.Y - s_air.Y);
    }

    public void Look()
    {
        if (Clock.RealNow < _next || App.Resolution.X < s_smallest.X || App.Resolution.Y < s_smallest.Y)
        {
            return;
        }
        _next = Clock.RealNow + LookAfter;
        (Node Text, string Fault)[] found = [.. Find()];
        foreach ((Node text, string fault) in found.Where(_suspected.Contains))
        {
            if (_told.Add(Digits().Replace(text.Path, ""))) // one report is enough for all rows of a list
            {
                tell(fault);
            }
        }
        _suspected = found;
    }

    /// <summary>Lists the texts that wouldn't fit if every number had two more digits, because players may reach such numbers.</summary>
    public string[] LookAhead()
    {
        (Label Text, string Says)[] numbers = [.. Scenes.Roots
            .SelectMany(static root => root.ActiveBelow<Label>())
            .Where(static label => Number().IsMatch(label.Text))
            .Select(static label => (label, label.Text))];
        Node[] now = [.. Find().Select(static misfit => misfit.Text)];
        Array.ForEach(numbers, static number =>
            number.Text.Text = number.Says.Contains(',', StringComparison.Ordinal) ? $"99,{number.Says}" : $"{number.Says}99");
        Canvas.All.ForEach(static canvas => canvas.LayoutNow());
        (Node Text, string Fault)[] then = [.. Find()];
        Array.ForEach(numbers, static number => number.Text.Text = number.Says);
        Canvas.All.ForEach(static canvas => canvas.LayoutNow());
        return [.. then.Where(misfit => !now.Contains(misfit.Text)).Select(static misfit => misfit.Fault)];
    }

    private IEnumerable<(Node Text, string Fault)> Find()
    {
        _drawn.Clear();
        _lines.Clear();
        _frames.Clear();
        Drawn.ReadAll(_drawn);
        for (int at = 0; at < _drawn.Count; at++)
        {
            Drawn drawn = _drawn[at];
            if (drawn is { Graphic: Label text, Alpha: > Faint })
            {
                _lines.AddRange(drawn.Lines()
                    .Where(line => Meet(line.From, line.To, drawn.ClipFrom, drawn.ClipTo))
                    .Select(line => new Line(at, text, Vector2.Max(line.From, drawn.ClipFrom), Vector2.Min(line.To, drawn.ClipTo)))
                    .Where(line => !IsBehind(line)));
            }
            else if (drawn is { Graphic: Picture { Sprite: not null, Node: { Parent: { } around } node }, Alpha: > Faint })
            {
                _frames[node] = drawn;
                if (node.Get<UIBox>()!.Size == around.Get<UIBox>()?.Size)
                {
                    _frames[around] = drawn; // the button that is a row's background lies beside the row's texts
                }
            }
        }
        for (int i = 0; i < _lines.Count; i++)
        {
            if (Fault(i) is { } fault)
            {
                yield return (_lines[i].Text.Node, $"\"{_lines[i].Text.Text}\" {fault}, at {_lines[i].From:F0} {_lines[i].Text.Node.Path}");
            }
        }
    }

    private bool IsBehind(Line line) =>
        _drawn.Skip(line.At + 1).Any(other =>
            other is { Graphic: not Label, Alpha: > 0.5f, Seen: var (from, to) }
                && line.Meets(from, to)
                && ((to.X - from.X) * (to.Y - from.Y) > Plate
                    || (other.Graphic is Picture { Sprite.Name: var name } && s_boxes.Contains(name))));

    private string? Fault(int at)
    {
        Line line = _lines[at];
        Node beside = line.Text.Node.Parent!;
        foreach (Line other in _lines.Skip(at + 1))
        {
            if (line.Meets(other.From, other.To) && !ReferenceEquals(other.Text, line.Text) && AreOfOneWindow(other.Text, line.Text))
            {
                return $"lies under \"{other.Text.Text}\"";
            }
        }
        bool IsSignBeside(Picture picture, Vector2 from, Vector2 to) =>
            IsSign(from, to)
                && line.From.X < from.X
                && line.To.X < to.X
                && ReferenceEquals(picture.Node.Parent, beside)
                && beside.GetAbove<CUISlotBase>() == null;
        // a piece on a board covers its whole square, and the number there with it
        bool LiesOnAll(Picture picture, Vector2 from, Vector2 to) =>
            FrameAround(beside) is { } square
                && FrameAround(picture.Node.Parent) != square
                && _frames[square].Seen is var (low, high)
                && Vector2.Min(from - s_air, low) == from - s_air
                && Vector2.Max(to + s_air, high) == to + s_air;
        for (int i = 0; i < _drawn.Count; i++)
        {
            if (_drawn[i] is { Graphic: Picture { Sprite: { } sprite } picture, Alpha: > Faint, Seen: var (from, to) }
                && line.Meets(from, to)
                && AreOfOneWindow(picture, line.Text)
                && (i > line.At ? Hides(sprite, from, to, line) && !LiesOnAll(picture, from, to) : IsSignBeside(picture, from, to)))
            {
                return $"meets {sprite.Name}";
            }
        }
        // outside a mask, the rest can be scrolled into view
        for (Node? around = beside; around != null && around.Get<Mask>() == null; around = around.Parent)
        {
            if (_frames.TryGetValue(around, out Drawn frame) && line.Leaves(frame.From, frame.To))
            {
                return $"hangs out of {around.Name}";
            }
        }
        return null;
    }

    private Node? FrameAround(Node? node)
    {
        while (node != null && !_frames.ContainsKey(node))
        {
            node = node.Parent;
        }
        return node;
    }

    /// <summary>Whether two things belong to the same window. Notices, hints and smaller windows may cover other windows for a while.</summary>
    private static bool AreOfOneWindow(Component one, Component other) =>
        ReferenceEquals(one.Node.Canvas, other.Node.Canvas)
            && ReferenceEquals(one.Node.GetAbove<CUIWindow>(), other.Node.GetAbove<CUIWindow>());

    private static bool Meet(Vector2 from, Vector2 to, Vector2 otherFrom, Vector2 otherTo) =>
        Math.Min(to.X, otherTo.X) - Math.Max(from.X, otherFrom.X) > s_air.X
            && Math.Min(to.Y, otherTo.Y) - Math.Max(from.Y, otherFrom.Y) > s_air.Y;

    private static bool IsSign(Vector2 from, Vector2 to) => to.X - from.X <= LargestSign && to.Y - from.Y <= LargestSign;

    /// <summary>Whether the sprite is opaque where it meets the text; frames are usually transparent there.</summary>
    private static bool Hides(Sprite sprite, Vector2 from, Vector2 to, Line line)
    {
        Vector2 middle = (Vector2.Max(from, line.From) + Vector2.Min(to, line.To)) / 2;
        return !sprite.Name.StartsWith(Shade, StringComparison.Ordinal) && sprite.Opacity((middle - from) / (to - from)) > 0.5f;
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();

    [GeneratedRegex(@"^\d[\d,]*$")]
    private static partial Regex Number();
}
