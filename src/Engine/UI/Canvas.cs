namespace Tiv.Engine;

/// <summary>
/// A layer of windows over the world. It is laid out for 1280 × 720 units and scales with the window; its boxes and
/// pictures are worked out anew only when something changed.
/// </summary>
public sealed class Canvas : Component
{
    private static readonly Vector2 Reference = new(1280, 720);
    private bool _layout = true;

    internal static readonly List<Canvas> All = [];

    static Canvas()
    {
        Loop.Restarted += All.Clear;
        Loop.Join(FramePhase.Layout, LayoutAll);
        Screen.Drawing.Add(UIDrawer.DrawAll);
        UIPointers.Start();
    }

    /// <summary>Higher ones lie on top.</summary>
    public int Order { get; set; }

    /// <summary>On wide windows the height tells the scale, on others the width, so that nothing is ever cut off.</summary>
    public bool MatchHeight { get; set; } = true;

    /// <summary>Pixels for each unit.</summary>
    public float Scale => MatchHeight ? App.Resolution.Y / Reference.Y : App.Resolution.X / Reference.X;
    public Vector2 Size => App.Resolution / Scale;

    internal UIDrawer Drawer { get; } = new();
    internal bool Stale { get; set; } = true;

    /// <summary>Open lists, drawn and touched before everything else.</summary>
    internal List<Unrolled> Unrolled { get; } = [];

    /// <summary>The graphics under a point of the window, the topmost first.</summary>
    public int HitAll(Vector2 screen, List<Node> hits)
    {
        hits.Clear();
        Collect(Node, screen, hits, catches: true);
        foreach (Unrolled list in Unrolled)
        {
            Collect(list.Node, screen, hits, catches: true, hanging: true);
        }
        hits.Reverse();
        return hits.Count;
    }

    public void LayoutNow()
    {
        if (!_layout || !Running || Node.Get<UIBox>() is not { } root)
        {
            return;
        }
        MatchHeight = App.Resolution.X * Reference.Y >= App.Resolution.Y * Reference.X;
        LayoutPass.Run(root, Size);
        foreach (Unrolled list in Unrolled)
        {
            list.Place(Size);
        }
        (_layout, Stale) = (false, true);
    }

    internal Vector2 FromScreen(Vector2 screen) => screen / Scale - Size / 2;
    internal Vector2 ToScreen(Vector2 point) => (point + Size / 2) * Scale;

    internal void Relayout() => _layout = Stale = true;
    internal void Redraw() => Stale = true;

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
                All[i]._layout = false; // once is enough, and the others go on
                EngineLog.Error($"Layout of {All[i].Node.Name}", error);
            }
        }
    }

    private static void Collect(Node node, Vector2 screen, List<Node> hits, bool catches, bool hanging = false)
    {
        UIBox? box = node.Get<UIBox>();
        if (box is { Hangs: true } && !hanging)
        {
            return;
        }
        if (node.Get<UIGroup>() is { } group)
        {
            catches &= group.CatchesTouches && group.Alpha > 0;
        }
        if (box != null && node.Get<Mask>() != null && !box.Covers(screen))
        {
            return;
        }
        if (catches && box != null && node.Get<Graphic>() is { Running: true, CatchesTouches: true } graphic && box.Covers(screen) && box.ToLocal(screen, out Vector2 local) && graphic.Hits(local))
        {
            hits.Add(node);
        }
        for (int i = 0; i < node.ChildCount; i++)
        {
            if (node.Child(i).ActiveSelf)
            {
                Collect(node.Child(i), screen, hits, catches);
            }
        }
    }

    private void Resized(Vector2 _) => Relayout();
}
