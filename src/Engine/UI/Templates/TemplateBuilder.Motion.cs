/*
 * Turns a movement element of a template into a Tween on the surrounding node. Movement reads the
 * attributes through Word, Ends and Numbers, which supply defaults or convert the text, and
 * reports unreadable values as a fault of the element. Names of the theme are tried before plain
 * numbers, for times as well as for end values.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Tiv.Engine;

internal sealed partial class TemplateBuilder
{
    /// <summary>
    /// Adds a movement to the element around it: <c>&lt;Tween kind="fade" from="0" to="1" time="open"
    /// start="shown"/&gt;</c>. The time is given in seconds or by a name of the theme, which also sets the curve.
    /// </summary>
    private void Movement(XElement element, Node node, TemplateScope? scope)
    {
        Tween tween = node.Add<Tween>();
        tween.Id = Text(element, "id") ?? "";
        tween.Kind = Word(element, "kind", TweenKind.None);
        tween.Ease = Word(element, "ease", Ease.Out);
        string time = Text(element, "time") ?? "open";
        if (Theme.Current.Motion(time) is { } motion)
        {
            tween.Duration = motion.Seconds;
            // An ease written on the element wins: the theme then gives only the duration.
            tween.Curve = Text(element, "ease") == null ? motion.Curve : null;
        }
        else
        {
            tween.Duration = Numbers(element, time)[0];
        }
        tween.Delay = Numbers(element, Text(element, "delay") ?? "0")[0];
        tween.OnShow = Text(element, "start") == "shown";
        tween.Swings = Text(element, "swing") == "true";
        (tween.From, tween.To) = (Ends(element, "from"), Ends(element, "to"));
        if (Text(element, "way") is { } way)
        {
            float[] numbers = Numbers(element, way);
            // Takes the numbers in pairs: "0 0 10 5" gives the points (0, 0) and (10, 5). A single
            // number left at the end is dropped.
            tween.Way = [.. Enumerable.Range(0, numbers.Length / 2).Select(i => new Vector2(numbers[2 * i], numbers[2 * i + 1]))];
        }
        // Adds the group only if there is none, so several fades on a node share one.
        if (tween.Kind == TweenKind.Fade && node.Get<UIGroup>() == null)
        {
            node.Add<UIGroup>();
        }
        if (Text(element, "name") is { } name)
        {
            (scope ?? throw Fault(element, $"Nothing here takes \"{name}\".")).Fill(name, node, element, tween);
        }
    }

    private T Word<T>(XElement element, string name, T otherwise) where T : struct, Enum =>
        Text(element, name) is not { } text ? otherwise
        : Enum.TryParse(text, ignoreCase: true, out T value) ? value
        : throw Fault(element, $"\"{text}\" is no {name} of a Tween.");

    /// <summary>
    /// A colour fills all four parts. Otherwise one number counts for both axes: "2" gives (2, 2,
    /// 0, 0) and "10 5" gives (10, 5, 0, 0).
    /// </summary>
    private Vector4 Ends(XElement element, string name)
    {
        string text = Text(element, name) ?? "0";
        if (Theme.Current.TryColor(text) is { } color)
        {
            return new Vector4(color.R, color.G, color.B, color.A);
        }
        float[] numbers = Numbers(element, text);
        return new Vector4(numbers[0], numbers.Length > 1 ? numbers[1] : numbers[0], 0, 0);
    }

    /// <summary>
    /// Parses with the invariant culture, so "0.5" means the same under any system language.
    /// </summary>
    private float[] Numbers(XElement element, string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(word => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
                ? number
                : throw Fault(element, $"\"{word}\" is no number."))];
}
