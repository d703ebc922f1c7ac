using System.Numerics;
using System.Text.RegularExpressions;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Looks on while a script plays, and tells each text whose lines lie on something else, or hang out of their row, their frame or the picture.</summary>
internal sealed partial class Misfits(Action<string> tell)
{
    /// <summary>In seconds of the game. What slides or fades has moved on by then.</summary>
    private const double LookAfter = 0.35;

    /// <summary>In smaller windows letters stay legible, even where they have no room.</summary>
    private static readonly Vector2 s_smallest = new(1024, 700);

    /// <summary>Fainter texts come or go.</summary>
    private const float Faint = 0.3f;

    /// <summary>Lies over what is locked or has to wait, with a clock on it.</summary>
    private const string Shade = "slot.shade";

    /// <summary>Larger pictures aren't read together with words, as a coin is.</summary>
    private const float LargestSign = 30;

    /// <summary>A touch that nobody sees; below most letters there is nothing.</summary>
    private static readonly Vector2 s_air = new(1.5f, 3);

    /// <summary>Whatever covers more is a box on top, and what it covers lies behind.</summary>
    private const float Plate = 200 * 100;

    /// <summary>However small: open lists, hints and great words that pass.</summary>
    private static readonly string[] s_boxes = ["list", "plate", "bubble", "notice"];

    private readonly List<Drawn> _drawn = [];
    private readonly List<Line> _lines = [];

    /// <summary>What words stand in.</summary>
    private readonly Dictionary<Node, Drawn> _frames = [];
    private readonly HashSet<string> _told = [];
    private (Node Text, string Fault)[] _suspected = [];
    private double _next;

    /// <param name="At">Its place among all that is drawn.</param>
    private readonly record struct Line(int At, Label Text, Vector2 From, Vector2 To)
    {
        public bool Meets(Vector2 from, Vector2 to) => Meet(From, To, from, to);

        /// <summary>What begins outside stands there on purpose.</summary>
        public bool Leaves(Vector2 from, Vector2 to) =>
            From.X >= from.X - s_air.X && From.X < to.X && To.Y <= to.Y + s_air.Y && To.Y > from.Y && (To.X > to.X + s_air.X || From.Y < from.Y - s_air.Y);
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
            if (_told.Add(Digits().Replace(text.Path, ""))) // of a list one is enough
            {
                tell(fault);
            }
        }
        _suspected = found;
    }

    /// <summary>What wouldn't fit if each number had two digits more: sooner or later somebody has as much.</summary>
    public string[] LookAhead()
    {
        (Label Text, string Says)[] numbers = [.. Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>()).Where(static label => Number().IsMatch(label.Text)).Select(static label => (label, label.Text))];
        Node[] now = [.. Find().Select(static misfit => misfit.Text)];
        Array.ForEach(numbers, static number => number.Text.Text = number.Says.Contains(',', StringComparison.Ordinal) ? $"99,{number.Says}" : $"{number.Says}99");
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
                _lines.AddRange(drawn.Lines().Where(line => Meet(line.From, line.To, drawn.ClipFrom, drawn.ClipTo))
                    .Select(line => new Line(at, text, Vector2.Max(line.From, drawn.ClipFrom), Vector2.Min(line.To, drawn.ClipTo))).Where(line => !IsBehind(line)));
            }
            else if (drawn is { Graphic: Picture { Sprite: not null, Node: { Parent: { } around } node }, Alpha: > Faint })
            {
                _frames[node] = drawn;
                if (node.Get<UIBox>()!.Size == around.Get<UIBox>()?.Size)
                {
                    _frames[around] = drawn; // a row's button lies beside its words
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

    private bool IsBehind(Line line) => _drawn.Skip(line.At + 1).Any(other => other is { Graphic: not Label, Alpha: > 0.5f, Seen: var (from, to) } && line.Meets(from, to)
        && ((to.X - from.X) * (to.Y - from.Y) > Plate || (other.Graphic is Picture { Sprite.Name: var name } && s_boxes.Contains(name))));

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
        for (int i = 0; i < _drawn.Count; i++)
        {
            if (_drawn[i] is { Graphic: Picture { Sprite: { } sprite } picture, Alpha: > Faint, Seen: var (from, to) } && line.Meets(from, to) && AreOfOneWindow(picture, line.Text)
                && (i > line.At ? Hides(sprite, from, to, line) : IsSign(from, to) && line.From.X < from.X && line.To.X < to.X && ReferenceEquals(picture.Node.Parent, beside) && beside.GetAbove<CUISlotBase>() == null))
            {
                return $"meets {sprite.Name}";
            }
        }
        for (Node? around = beside; around != null && around.Get<Mask>() == null; around = around.Parent) // the rest can be scrolled to
        {
            if (_frames.TryGetValue(around, out Drawn frame) && line.Leaves(frame.From, frame.To))
            {
                return $"hangs out of {around.Name}";
            }
        }
        return null;
    }

    /// <summary>Notices, hints and smaller windows lie on top for a while, and are left alone.</summary>
    private static bool AreOfOneWindow(Component one, Component other) =>
        ReferenceEquals(one.Node.Canvas, other.Node.Canvas) && ReferenceEquals(one.Node.GetAbove<CUIWindow>(), other.Node.GetAbove<CUIWindow>());

    private static bool Meet(Vector2 from, Vector2 to, Vector2 otherFrom, Vector2 otherTo) =>
        Math.Min(to.X, otherTo.X) - Math.Max(from.X, otherFrom.X) > s_air.X && Math.Min(to.Y, otherTo.Y) - Math.Max(from.Y, otherFrom.Y) > s_air.Y;

    private static bool IsSign(Vector2 from, Vector2 to) => to.X - from.X <= LargestSign && to.Y - from.Y <= LargestSign;

    /// <summary>Frames are clear where the words stand.</summary>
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
