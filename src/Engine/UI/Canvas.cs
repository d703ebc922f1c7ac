namespace Tiv.Engine;

/// <summary>
/// A layer of windows over the world, laid out in 1280 × 720 units that scale with the program's window. Boxes and
/// pictures are worked out again only when something has changed.
/// </summary>
public sealed class Canvas : Component
{
    private const int MostRepainted = 200;
    private static readonly Vector2 s_reference = new(1280, 720);
    private bool _layout = true;
    private readonly List<(Vector2 At, Node? Top)> _tops = [];

    internal static readonly List<Canvas> All = [];

    static Canvas()
    {
        Loop.Restarted += All.Clear;
        Loop.Join(FramePhase.Layout, LayoutAll);
        Screen.Drawing.Add(UIDrawer.DrawAll);
        UIPointers.Start();
    }

    /// <summary>Canvases with a higher order lie on top.</summary>
    public int Order { get; set; }

    /// <summary>Whether the scale follows the height of the window, as on wide windows, or its width. This way nothing is ever cut off.</summary>
    public bool MatchHeight { get; set; } = true;

    /// <summary>How many pixels a unit has.</summary>
    public float Scale => MatchHeight ? App.Resolution.Y / s_reference.Y : App.Resolution.X / s_reference.X;
    public Vector2 Size => App.Resolution / Scale;

    internal UIDrawer Drawer { get; } = new();
    internal bool Stale { get; set; } = true;
    internal List<Graphic> Repainted { get; } = [];

    /// <summary>Open drop-down lists. They lie on top of everything else in this canvas and are touched first.</summary>
    internal List<Unrolled> Unrolled { get; } = [];

    /// <summary>
    /// The topmost graphic under a point of the window. The last few answers are kept until something changes, because
    /// the same points are asked for in each frame.
    /// </summary>
    internal Node? TopAt(Vector2 screen)
    {
        foreach ((Vector2 at, Node? known) in _tops)
        {
            if (at == screen)
            {
                return known;
            }
        }
        Vector2 point = FromScreen(screen);
        Node? top = null;
        for (int i = Unrolled.Count - 1; i >= 0 && top is null; i--)
        {
            top = Top(Unrolled[i].Node, point, hanging: true);
        }
        top ??= Top(Node, point);
        if (_tops.Count == 4)
        {
            _tops.Clear();
        }
        _tops.Add((screen, top));
        return top;
    }

    public void LayoutNow()
    {
        if (!_layout || !Running || Node.Get<UIBox>() is not { } root)
        {
            return;
        }
        MatchHeight = App.Resolution.X * s_reference.Y >= App.Resolution.Y * s_reference.X;
        LayoutPass.Run(root, Size);
        foreach (Unrolled list in Unrolled)
        {
            list.Place(Size);
        }
        _layout = false;
        Redraw();
    }

    internal Vector2 FromScreen(Vector2 screen) => screen / Scale - Size / 2;
    internal Vector2 ToScreen(Vector2 point) => (point + Size / 2) * Scale;

    /// <summary>Draws a graphic again whose place and size haven't changed, so that nothing around it has to be worked out.</summary>
    internal void Repaint(Graphic changed)
    {
        if (Repainted.Count == MostRepainted)
        {
            Redraw();
        }
        else if (!Stale)
        {
            Repainted.Add(changed);
        }
    }

    /// <summary>
    /// Sets a value that decides whether a component can be touched. If it changes, the kept answers of <see
    /// cref="TopAt"/> are dropped.
    /// </summary>
    internal static void SetReach<T>(Component part, ref T now, T value) where T : IEquatable<T>
    {
        if (!now.Equals(value))
        {
            now = value;
            part.Node?.Canvas?.Redraw();
        }
    }

    internal void Redraw()
    {
        Stale = true;
        Repainted.Clear();
        _tops.Clear();
    }

    internal void Relayout()
    {
        _layout = true;
        Redraw();
    }

    protected override void OnCreate() => Node.JoinCanvas(this);

    protected override void OnShown()
    {
        All.Add(this);
        All.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        App.ResolutionChanged.Add(Resized);
        Relayout();
    }

    protected override void OnHidden()
    {
        All.Remove(this);
        App.ResolutionChanged.Remove(Resized);
    }

    private static void LayoutAll()
    {
        for (int i = 0; i < All.Count; i++)
        {
            try
            {
                All[i].LayoutNow();
            }
            catch (Exception error)
            {
                All[i]._layout = false; // don't try again, so that the error is logged only once
                EngineLog.Error($"Layout of {All[i].Node.Name}", error);
            }
        }
    }

    private static Node? Top(Node node, Vector2 point, bool hanging = false)
    {
        Graphic? graphic = null;
        UIBox? box = null;
        Mask? mask = null;
        foreach (Component component in node.ComponentList)
        {
            switch (component)
            {
                case UIBox found: box = found; break;
                case UIGroup { CatchesTouches: false } or UIGroup { Alpha: <= 0 }: return null;
                case Mask found: mask = found; break;
                case Graphic found: graphic ??= found; break;
            }
        }
        if (box is { Hangs: true } && !hanging)
        {
            return null;
        }
        Vector2 local = default;
        bool covers = (mask != null || graphic is { Running: true, CatchesTouches: true }) && box != null && box.Covers(point, out local);
        if (mask != null && box != null && !covers)
        {
            return null;
        }
        for (int i = node.ChildCount - 1; i >= 0; i--)
        {
            if (node.Child(i) is { ActiveSelf: true } child && Top(child, point) is { } top)
            {
                return top;
            }
        }
        return covers && graphic is { Running: true, CatchesTouches: true } && graphic.Hits(local) ? node : null;
    }

    private void Resized(Vector2 _) => Relayout();
}
