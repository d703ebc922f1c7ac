namespace Tiv.Engine;

/// <summary>Fills the window and lets nothing through. What stands behind it isn't drawn, so that a page opens as quickly as the machine can draw a page.</summary>
public sealed class Curtain : Component
{
    private const float Edge = 1;

    private static readonly List<Curtain> Shown = [];

    internal static bool HidesWorld
    {
        get
        {
            foreach (Curtain curtain in Shown)
            {
                if (curtain.IsClosed)
                {
                    return true;
                }
            }
            return false;
        }
    }

    /// <summary>It may still fade or slide.</summary>
    private bool IsClosed
    {
        get
        {
            for (Node? node = Node; node != null; node = node.Parent)
            {
                if (node.Get<UIGroup>() is { Alpha: < 1 } || node.Get<Canvas>() is { Enabled: false })
                {
                    return false;
                }
            }
            return Node.Get<UIBox>() is { } box && box.Covers(new Vector2(Edge)) && box.Covers(App.Resolution - new Vector2(Edge));
        }
    }

    protected override void OnShown() => Shown.Add(this);
    protected override void OnHidden() => Shown.Remove(this);
}
