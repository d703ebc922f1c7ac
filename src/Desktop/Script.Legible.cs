using System.Globalization;
using System.Numerics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Checks whether texts can be read, without knowing any rules of the game. Once a second it counts what overlaps, and
/// in each frame what jumps or blinks.
/// </summary>
internal sealed partial class Script
{
    private const float LeapSpeed = 180, BlinkTime = 1;

    /// <summary>
    /// Limits, as shares. Something counts as visible if more than half of it is, and a name can still be read if a
    /// tenth is cut off.
    /// </summary>
    private const float There = 0.5f, MostCut = 0.1f, Gone = 0.85f, MostOfFace = 0.25f;
    private const int Examples = 4;

    /// <summary>Difference between two distances, in units, that nobody sees.</summary>
    private const float Unclear = 8;

    private readonly List<Drawn> _drawn = [];

    /// <summary>
    /// Texts without a fixed place, each with the creature it belongs to. For each it is noted since when it is visible
    /// or hidden, and where it was relative to the creature.
    /// </summary>
    private readonly Dictionary<(Label Text, CObjectBase? Whose), Word> _words = [];
    private readonly SortedDictionary<string, float> _counts = [];
    private readonly Dictionary<(string Kind, string Text), int> _examples = [];
    private double _nextLook;
    private bool _reads;

    private sealed class Word
    {
        public string Text = "";
        public Vector2 Place;
        public bool Seen, Leaps;
        public double Since = double.NegativeInfinity;
        public int Frame;
    }

    /// <param name="limits">
    /// Pairs of a kind of problem and its greatest allowed number. For names, it is the smallest number that has to be
    /// visible.
    /// </param>
    private bool Legible(string limits)
    {
        if (!_reads)
        {
            _reads = true;
            _watch += ReadPicture;
            return true;
        }
        float looks = Math.Max(1, _counts.GetValueOrDefault("looks"));
        string[] parts = limits.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        foreach (string kind in (ReadOnlySpan<string>)["names", "astray", "overlaid", "cut", "faces", "leaps", "blinks"])
        {
            float count = _counts.GetValueOrDefault(kind) / (kind is "leaps" or "blinks" ? 1 : looks);
            IEnumerable<string> worst = _examples
                .Where(example => example.Key.Kind == kind)
                .OrderByDescending(static example => example.Value)
                .Take(Examples)
                .Select(static example => $"{example.Value} {example.Key.Text}");
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{kind,-9}{count,7:0.00}  {string.Join(" | ", worst)}"));
            int limit = Array.IndexOf(parts, kind);
            if (limit >= 0 && Number(parts[limit + 1]) is var bound && (kind == "names" ? count < bound : count > bound))
            {
                _reason += string.Create(CultureInfo.InvariantCulture, $" There were {count:0.00} {kind}: {string.Join(" | ", worst)}.");
            }
        }
        Console.WriteLine($"looks    {looks,7}");
        _counts.Clear();
        _examples.Clear();
        return _reason.Length == 0;
    }

    private void Count(string kind, string example)
    {
        _counts[kind] = _counts.GetValueOrDefault(kind) + 1;
        (string, string) key = (kind, example.Replace('\n', '/'));
        _examples[key] = _examples.GetValueOrDefault(key) + 1;
    }

    private void ReadPicture()
    {
        if (!IsInWorld || CSceneLoadManager.s_blLoading || !CMainCamera.HasInstance || !CActorMyPlayer.HasInstance)
        {
            _words.Clear();
            return;
        }
        _drawn.Clear();
        Drawn.ReadAll(_drawn);
        for (int i = 0; i < _drawn.Count; i++)
        {
            if (_drawn[i].Graphic is Label text && IsFree(text.Node))
            {
                Follow(text, _drawn[i], IsBehindWindow(i));
            }
        }
        foreach (((Label text, CObjectBase? whose), Word word) in _words)
        {
            if (word.Frame != Clock.Frame && word.Seen)
            {
                Turn(word, seen: false);
            }
            if (word.Frame != Clock.Frame && Clock.Now - word.Since > BlinkTime)
            {
                _words.Remove((text, whose));
            }
        }
        if (Clock.Now >= _nextLook)
        {
            _nextLook = Clock.Now + 1;
            Look();
        }
    }

    /// <summary>
    /// Whether a text has no fixed place: names, speech, news, answers and hints. Numbers that rise from blows don't
    /// count, because they pass by themselves.
    /// </summary>
    private static bool IsFree(Node part) => part.GetAbove<CHudDamage>() == null && part.GetAbove<CUIRewardFXObject>() == null
        && (part.GetAbove<CUILabel>() != null
            || part.GetAbove<CNotice>() != null
            || part.GetAbove<CUILesson>() != null
            || part.GetAbove<CUIPassingNotice>() != null);

    /// <summary>The thing to which a part belongs. Parts of the same thing may overlap.</summary>
    private static Node WhoseIs(Node part) =>
        (part.GetAbove<CUILabel>()
            ?? part.GetAbove<LogLine>()
            ?? part.GetAbove<CUIPassingNotice>()
            ?? part.GetAbove<CUILesson>()
            ?? part.GetAbove<CNotice>()
            ?? (Component?)part.GetAbove<CUIWindow>())?.Node
            ?? part;

    /// <summary>Whether a window covers the text, so that nobody sees it appear or disappear.</summary>
    private bool IsBehindWindow(int at)
    {
        Vector2 middle = (_drawn[at].From + _drawn[at].To) / 2;
        return _drawn.FindIndex(at + 1, front => Covers(front, middle) && !IsFree(front.Graphic.Node)) >= 0;
    }

    private void Follow(Label text, Drawn drawn, bool isBehind)
    {
        CUILabel? label = text.Node.GetAbove<CUILabel>();
        CObjectBase? owner = label?.Target.Alive();
        Vector2 from = owner == null ? default : CUILabel.OnCanvas(owner.Node.Position + new Vector3(0, owner.m_fBBoxHeight, 0));
        Vector2 place = new Vector2((drawn.From.X + drawn.To.X) / 2, drawn.From.Y) - from;
        // another line of news
        if (!_words.TryGetValue((text, owner), out Word? word) || (owner == null && !word.Seen && word.Text != text.Text))
        {
            _words[(text, owner)] = word = new Word();
        }
        bool seen = !isBehind
            && drawn.Alpha > (word.Seen ? 1 - There : There)
            && drawn.Seen is var (low, high)
            && high.X > low.X
            && high.Y > low.Y;
        bool leaps = seen
            && word.Seen
            && word.Frame == Clock.Frame - 1
            && word.Text == text.Text
            && Vector2.Distance(place, word.Place) > LeapSpeed * Clock.Delta;
        if (leaps && !word.Leaps)
        {
            Count("leaps", text.Shown.Plain);
        }
        word.Leaps = leaps;
        word.Place = place;
        word.Text = text.Text;
        word.Frame = Clock.Frame;
        if (seen != word.Seen)
        {
            Turn(word, seen);
        }
    }

    private void Turn(Word word, bool seen)
    {
        if (Clock.Now - word.Since < BlinkTime)
        {
            Count("blinks", word.Text);
        }
        (word.Seen, word.Since) = (seen, Clock.Now);
    }

    private void Look()
    {
        Count("looks", "");
        for (int i = 0; i < _drawn.Count; i++)
        {
            if (_drawn[i] is { Alpha: > There, Graphic: Label text } drawn && text.Node.GetAbove<CHudDamage>() == null)
            {
                Judge(text, drawn, i);
            }
        }
        if (CResManager.HasInstance)
        {
            foreach (CActorBase actor in CResManager.s_Instance.ActorsInView)
            {
                if (actor is { IsAlive: true } && IsFaceHidden(actor))
                {
                    Count("faces", actor.GetName());
                }
            }
        }
    }

    private void Judge(Label text, Drawn drawn, int at)
    {
        Node whose = WhoseIs(text.Node);
        bool isFree = IsFree(text.Node);
        int points = 0, hidden = 0;
        string? over = null;
        foreach ((Vector2 from, Vector2 to) in drawn.Lines())
        {
            for (float across = 0.05f; across < 1; across += 0.1f)
            {
                for (float up = 0.25f; up < 1; up += 0.5f)
                {
                    Vector2 point = from + (to - from) * new Vector2(across, up);
                    points++;
                    bool isHidden = point.X < drawn.ClipFrom.X
                        || point.Y < drawn.ClipFrom.Y
                        || point.X > drawn.ClipTo.X
                        || point.Y > drawn.ClipTo.Y;
                    for (int i = at + 1; i < _drawn.Count && !isHidden; i++)
                    {
                        Drawn front = _drawn[i];
                        if (Covers(front, point) && (isFree || IsFree(front.Graphic.Node)) && WhoseIs(front.Graphic.Node) != whose)
                        {
                            over ??= (front.Graphic as Label)?.Shown.Plain;
                            isHidden = front.Graphic is not Label;
                        }
                    }
                    hidden += isHidden ? 1 : 0;
                }
            }
        }
        float share = (float)hidden / Math.Max(1, points);
        if (share > Gone)
        {
            return;
        }
        if (share > MostCut)
        {
            Count("cut", text.Shown.Plain);
        }
        else if (over != null)
        {
            Count("overlaid", $"{text.Shown.Plain} under {over}");
        }
        else if (text.Node.Name == "m_Text" && text.Node.GetAbove<CUILabel>() != null && text.Node.GetAbove<CHudUnit>() == null)
        {
            Count("names", text.Shown.Plain);
            if (HeadBelow(text, drawn) is { } other)
            {
                Count("astray", $"{text.Shown.Plain} on {other.GetName()}");
            }
        }
    }

    /// <summary>Whoever a name seems to belong to, because their head is nearer to its middle than its owner; null if it hangs right.</summary>
    private static CActorBase? HeadBelow(Label text, Drawn drawn)
    {
        CUILabel label = text.Node.GetAbove<CUILabel>()!;
        CObjectBase? owner = label.Target.Alive();
        if (owner == null || owner == CActorMyPlayer.s_Instance)
        {
            return null; // players know themselves
        }
        var middle = new Vector2((drawn.From.X + drawn.To.X) / 2 - CUIManager.s_Instance.GetCanvasSize.X / 2, drawn.From.Y);
        (Vector2 from, Vector2 to) = label.FindHead();
        var top = new Vector2((from.X + to.X) / 2, to.Y);
        Vector2 foot = owner is CActorBase ? top : CUILabel.OnCanvas(owner.Node.Position); // a thing's name may lie on the thing itself
        float own = Vector2.Distance(middle, Vector2.Clamp(middle, Vector2.Min(foot, top), Vector2.Max(foot, top)));
        return CResManager.s_Instance.ActorsInView
            .Where(actor => actor != owner && actor is { IsAlive: true } && Away(actor) + Unclear < own)
            .MinBy(Away);

        float Away(CActorBase whose) =>
            Vector2.Distance(middle, CUILabel.OnCanvas(whose.Node.Position + new Vector3(0, whose.m_fBBoxHeight, 0)));
    }

    /// <summary>Whether something hides a point. Soft bands and glowing effects don't, because texts below them can still be read.</summary>
    private static bool Covers(Drawn front, Vector2 point)
    {
        if (front.Alpha <= There
            || front.Graphic is EffectPicture
            || point.X < front.From.X
            || point.Y < front.From.Y
            || point.X > front.To.X
            || point.Y > front.To.Y
            || point.X < front.ClipFrom.X
            || point.Y < front.ClipFrom.Y
            || point.X > front.ClipTo.X
            || point.Y > front.ClipTo.Y)
        {
            return false;
        }
        return front.Graphic switch
        {
            Label =>
                front.Lines().Any(line => point.X >= line.From.X && point.Y >= line.From.Y && point.X <= line.To.X && point.Y <= line.To.Y),
            Picture { Sprite: { } sprite } => sprite.Opacity((point - front.From) / (front.To - front.From)) * front.Alpha > There,
            _ => true,
        };
    }

    private bool IsFaceHidden(CActorBase actor)
    {
        Vector2 feet = CUILabel.OnCanvas(actor.Node.Position);
        Vector2 head = CUILabel.OnCanvas(actor.Node.Position + new Vector3(0, actor.m_fBBoxHeight, 0));
        float high = (head.Y - feet.Y) / 4;
        Vector2 canvas = CUIManager.s_Instance.GetCanvasSize, middle = head + new Vector2(canvas.X / 2, -high / 2);
        int covered = 0;
        for (int point = 0; point < 9; point++)
        {
            Vector2 at = middle + high * 0.8f * new Vector2(point % 3 - 1, point / 3 - 1) / 2;
            covered += _drawn.Exists(front => IsFree(front.Graphic.Node) && Covers(front, at)) ? 1 : 0;
        }
        return middle.X > 0 && middle.X < canvas.X && middle.Y > 0 && middle.Y < canvas.Y && covered > 9 * MostOfFace;
    }
}
