namespace Tiv.Engine;

/// <summary>
/// What lies under the pointer, and since when. A tap acts on what was seen: what appears, wakes, slides in or changes its
/// meaning under a resting pointer takes no tap before it can have been read. Who moves the pointer there has aimed.
/// </summary>
internal static class Sight
{
    /// <summary>Seconds. Nobody reads faster, and the second click of a double one falls well within.</summary>
    public const double Glance = 0.4;

    private static Vector2 _at;
    private static Seen _seen;
    private static double _changed;
    private static Vector2 _tappedAt;
    private static double _tapped;
    private static int _wheeled;
    private static readonly List<(Vector2 From, Vector2 To, double Until)> _gone = [];

    /// <summary>The same words on another button are another button, except in a list, which may show them on another of its rows.</summary>
    private readonly record struct Seen(Node? Button, Node? List, int Meaning, bool Awake)
    {
        public bool Is(in Seen other) => Meaning == other.Meaning
            && (ReferenceEquals(Button, other.Button) || (List is not null && ReferenceEquals(List, other.List) && Button!.Name == other.Button!.Name));
    }

    /// <summary>Whether what lies there now is too new for a tap.</summary>
    public static bool IsUnread => Clock.RealNow - _changed < Glance;

    public static void Reset()
    {
        (_at, _seen, _tappedAt) = (-Vector2.One, default, default);
        _gone.Clear();
        _changed = _tapped = double.NegativeInfinity;
        _wheeled = -2;
    }

    /// <summary>Called in each frame for the place where the pointer rests, and for every touch.</summary>
    public static void Look(Vector2 at)
    {
        Vector2 before = _at;
        _at = at;
        if (ButtonAt(at) is not { } button)
        {
            return; // what a cover hides for a moment has been read
        }
        Seen now = Read(button);
        bool same = now.Is(_seen);
        if (same && (_seen.Awake || !now.Awake))
        {
            return; // also what rested while an answer was awaited
        }
        bool aimed = !same && (Clock.Frame <= _wheeled + 1 || (at != before && !ReferenceEquals(ButtonAt(before), button) && !TappedNear(at)));
        _changed = aimed ? double.NegativeInfinity : Clock.RealNow;
        _seen = now;
    }

    /// <summary>The same place as far as a hand can tell.</summary>
    public static void NoteTap(Vector2 at)
    {
        (_tappedAt, _tapped) = (at, Clock.RealNow);
        _gone.Clear(); // by the next one they have looked
    }

    /// <summary>A part of the screen was tapped here a moment ago.</summary>
    public static bool TappedNear(Vector2 at) => Clock.RealNow - _tapped < Glance && Vector2.Distance(at, _tappedAt) <= TapGesture.Jitter;

    /// <summary>A button lay here a moment ago, and has closed by itself: the hand was already on its way.</summary>
    public static bool HasGone(Vector2 at) => _gone.Exists(gone => Clock.RealNow < gone.Until && Vector2.Clamp(at, gone.From, gone.To) == at);

    public static void NoteGone(Control button)
    {
        _gone.RemoveAll(static gone => Clock.RealNow >= gone.Until);
        if (button.Node.Get<UIBox>() is { } box && Clock.RealNow - _tapped >= Glance) // whoever has closed it goes on elsewhere
        {
            _gone.Add((box.ToScreen(box.Min), box.ToScreen(box.Max), Clock.RealNow + button.Missed)); // without it the rest may move up
        }
    }

    /// <summary>Somebody who goes on tapping hasn't looked yet.</summary>
    public static void Wait() => _changed = Clock.RealNow;

    /// <summary>Who turns the wheel moves the pointer over the list.</summary>
    public static void NoteWheel() => _wheeled = Clock.Frame;

    /// <summary>Called for the place of the last tap as long as the mouse stays where it is.</summary>
    public static void LookAgain() => Look(_at);

    /// <summary>A button whose words have yet to appear tells nothing.</summary>
    public static bool IsWritten(Node button) => (RowOf(button) ?? button).ActiveBelow<Label>().All(static label => label.IsWritten);

    /// <summary>What it tells by words, pictures and <see cref="IPointer.StandsFor"/>; in a list the words of its row count, too.</summary>
    public static int Meaning(Node button, bool pictures)
    {
        var hash = new HashCode();
        Add(ref hash, button, button, pictures, numbers: true);
        if (button.Get<UIBox>() is { } box && button.Parent?.Get<UIBox>() is { } around && Vector2.DistanceSquared(box.Size, around.Size) < 1)
        {
            for (int i = 0; i < around.Node.ChildCount; i++) // many buttons are clear and lie on what they are about
            {
                Node beside = around.Node.Child(i);
                if (beside.ActiveSelf && !ReferenceEquals(beside, button) && beside.Get<UIBox>() is { } other && box.Covers(other.ScreenMiddle))
                {
                    Add(ref hash, beside, button, pictures, numbers: true);
                }
            }
        }
        if (RowOf(button) is { } row && !ReferenceEquals(row, button))
        {
            Add(ref hash, row, button, pictures: false, numbers: false);
        }
        return hash.ToHashCode();
    }

    private static Seen Read(Node button) => new(button, RowOf(button)?.Parent, Meaning(button, pictures: true), button.Get<Control>() is not { Usable: false });

    private static Node? ButtonAt(Vector2 at) => UIPointers.TakerOf(UIPointers.TopAt(at));

    /// <summary>The whole row of a list that it belongs to.</summary>
    public static Node? RowOf(Node node)
    {
        for (; node.Parent is { } list; node = list)
        {
            if (list.Get<IRowSource>() != null || (list.Parent?.Get<IRowSource>() != null && list.Parent.Get<ScrollArea>() is { } scroll && ReferenceEquals(scroll.Content.Node, list)))
            {
                return node;
            }
        }
        return null;
    }

    /// <summary>Numbers beside a button in its row are clocks and stocks, on it they are prices.</summary>
    private static void Add(ref HashCode hash, Node node, Node button, bool pictures, bool numbers)
    {
        IPointer? taker = UIPointers.Taker(node);
        if (taker != null)
        {
            hash.Add(taker.StandsFor);
            if (!ReferenceEquals(node, button))
            {
                return; // a button of its own
            }
        }
        foreach (Component component in node.ComponentList)
        {
            switch (component)
            {
                case Graphic { Aside: true }: break;
                case Label label: AddText(ref hash, label.IsWritten ? label.Text : "", numbers); break;
                case Picture { Sprite: { } sprite } picture when pictures && taker == null && !IsState(picture, button): hash.Add(sprite); break;
            }
        }
        for (int i = 0; i < node.ChildCount; i++)
        {
            if (node.Child(i).ActiveSelf)
            {
                Add(ref hash, node.Child(i), button, pictures, numbers);
            }
        }
    }

    private static void AddText(ref HashCode hash, string text, bool numbers)
    {
        foreach (char letter in text)
        {
            if (numbers || char.IsLetter(letter))
            {
                hash.Add(letter);
            }
        }
    }

    /// <summary>A control's own look says only what the finger does.</summary>
    private static bool IsState(Picture picture, Node button) =>
        button.Get<Control>() is { } control && (ReferenceEquals(control.Target, picture) || (control is Toggle toggle && ReferenceEquals(toggle.Mark, picture)));
}
