namespace Tiv.Engine;

/// <summary>
/// Makes sure that a tap acts on what the player has seen. A button that appears, wakes up, slides in or changes its
/// meaning under a resting pointer takes no tap until it can have been read.
/// </summary>
internal static class Sight
{
    /// <summary>
    /// In seconds: the time needed to read a button. Nobody reads faster, and the second click of a double click comes
    /// well within it.
    /// </summary>
    public const double Glance = 0.4;

    private static Vector2 s_at;
    private static Seen s_seen;
    private static double s_changed;
    private static Vector2 s_tappedAt;
    private static double s_tapped;
    private static int s_wheeled;
    private static readonly List<(Vector2 From, Vector2 To, double Until)> s_gone = [];

    /// <summary>
    /// What was seen under the pointer. The same text on another button counts as another button, except in a list,
    /// where it may just have moved to another row.
    /// </summary>
    private readonly record struct Seen(Node? Button, Node? List, int Meaning, bool Awake)
    {
        public bool Is(in Seen other) => Meaning == other.Meaning
            && (ReferenceEquals(Button, other.Button)
                || (List is not null && ReferenceEquals(List, other.List) && Button!.Name == other.Button!.Name));
    }

    /// <summary>Whether the button under the pointer is too new to take a tap.</summary>
    public static bool IsUnread => Clock.RealNow - s_changed < Glance;

    public static void Reset()
    {
        s_at = -Vector2.One;
        s_seen = default;
        s_tappedAt = default;
        s_gone.Clear();
        s_changed = s_tapped = double.NegativeInfinity;
        s_wheeled = -2;
    }

    /// <summary>Notes what lies under the pointer. Called in each frame for the resting mouse, and for every touch.</summary>
    public static void Look(Vector2 at)
    {
        Vector2 before = s_at;
        s_at = at;
        if (ButtonAt(at) is not { } button)
        {
            return; // something covers the button for a moment; the player has read it before
        }
        Seen now = Read(button);
        bool same = now.Is(s_seen);
        if (same && (s_seen.Awake || !now.Awake))
        {
            return; // nothing new; this also holds for buttons that were switched off while an answer was awaited
        }
        bool aimed = !same
            && (Clock.Frame <= s_wheeled + 1 || (at != before && !ReferenceEquals(ButtonAt(before), button) && !TappedNear(at)));
        s_changed = aimed ? double.NegativeInfinity : Clock.RealNow;
        s_seen = now;
    }

    /// <summary>Remembers where and when the player has tapped.</summary>
    public static void NoteTap(Vector2 at)
    {
        (s_tappedAt, s_tapped) = (at, Clock.RealNow);
        s_gone.Clear(); // by the next tap the player has seen that those buttons are gone
    }

    /// <summary>Whether the player has tapped this place a moment ago, give or take the width of a fingertip.</summary>
    public static bool TappedNear(Vector2 at) => Clock.RealNow - s_tapped < Glance && Vector2.Distance(at, s_tappedAt) <= TapGesture.Jitter;

    /// <summary>Whether a button at this place has just vanished by itself, so that the press was still meant for it.</summary>
    public static bool HasGone(Vector2 at) =>
        s_gone.Exists(gone => Clock.RealNow < gone.Until && Vector2.Clamp(at, gone.From, gone.To) == at);

    public static void NoteGone(Control button)
    {
        s_gone.RemoveAll(static gone => Clock.RealNow >= gone.Until);
        // a player who has just tapped has closed it and goes on elsewhere
        if (button.Node.Get<UIBox>() is { } box && Clock.RealNow - s_tapped >= Glance)
        {
            // the whole area counts, because the rest of the window may move up when the button is gone
            s_gone.Add((box.ToScreen(box.Min), box.ToScreen(box.Max), Clock.RealNow + button.Missed));
        }
    }

    /// <summary>Starts the time for reading again: players who keep tapping haven't looked yet.</summary>
    public static void Wait() => s_changed = Clock.RealNow;

    /// <summary>Turning the wheel counts as moving the pointer over the list.</summary>
    public static void NoteWheel() => s_wheeled = Clock.Frame;

    /// <summary>Looks at the last place again, while the mouse rests.</summary>
    public static void LookAgain() => Look(s_at);

    /// <summary>Whether all texts of the button, or of its row in a list, are shown. Before that it can't be read.</summary>
    public static bool IsWritten(Node button) => (RowOf(button) ?? button).ActiveBelow<Label>().All(static label => label.IsWritten);

    /// <summary>
    /// A hash of what the button tells by text, pictures and <see cref="IPointer.StandsFor"/>. In a list, the text of
    /// its row counts, too.
    /// </summary>
    public static int Meaning(Node button, bool pictures)
    {
        var hash = new HashCode();
        Add(ref hash, button, button, pictures, numbers: true);
        if (button.Get<UIBox>() is { } box
            && button.Parent?.Get<UIBox>() is { } around
            && Vector2.DistanceSquared(box.Size, around.Size) < 1)
        {
            for (int i = 0; i < around.Node.ChildCount; i++) // many buttons are transparent and lie on top of what they are about
            {
                Node beside = around.Node.Child(i);
                if (beside.ActiveSelf
                    && !ReferenceEquals(beside, button)
                    && beside.Get<UIBox>() is { } other
                    && box.Covers(other.ScreenMiddle))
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

    private static Seen Read(Node button) =>
        new(button, RowOf(button)?.Parent, Meaning(button, pictures: true), button.Get<Control>() is not { Usable: false });

    private static Node? ButtonAt(Vector2 at) => UIPointers.TakerOf(UIPointers.TopAt(at));

    /// <summary>The row of a list to which the node belongs; null if it isn't in a list.</summary>
    public static Node? RowOf(Node node)
    {
        for (; node.Parent is { } list; node = list)
        {
            if (list.Get<IRowSource>() != null
                || (list.Parent?.Get<IRowSource>() != null
                    && list.Parent.Get<ScrollArea>() is { } scroll
                    && ReferenceEquals(scroll.Content.Node, list)))
            {
                return node;
            }
        }
        return null;
    }

    /// <summary>
    /// Adds what a node shows to the hash. Numbers count only on the button itself, where they are prices; elsewhere in
    /// the row they are times and amounts.
    /// </summary>
    private static void Add(ref HashCode hash, Node node, Node button, bool pictures, bool numbers)
    {
        IPointer? taker = UIPointers.Taker(node);
        if (taker != null)
        {
            hash.Add(taker.StandsFor);
            if (!ReferenceEquals(node, button))
            {
                return; // another button, which has a meaning of its own
            }
        }
        foreach (Component component in node.ComponentList)
        {
            switch (component)
            {
                case Graphic { Aside: true }: break;
                case Label label: AddText(ref hash, label.IsWritten ? label.Text : "", numbers); break;
                case Picture { Sprite: { } sprite } picture when pictures && taker == null && !IsState(picture, button):
                    hash.Add(sprite);
                    break;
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

    /// <summary>
    /// Whether the picture only shows the state of the control, such as pressed or switched off. Such pictures have no
    /// meaning for a tap.
    /// </summary>
    private static bool IsState(Picture picture, Node button) =>
        button.Get<Control>() is { } control
            && (ReferenceEquals(control.Target, picture) || (control is Toggle toggle && ReferenceEquals(toggle.Mark, picture)));
}
