namespace Tiv.Engine;

/// <summary>Covers the whole window. The world behind it isn't drawn, so that large windows open faster.</summary>
public sealed class Curtain : Component
{
    private const float Edge = 1;

    private static readonly List<Curtain> s_shown = [];

    internal static bool HidesWorld
    {
        get
        {
            foreach (Curtain curtain in s_shown)
            {
                if (curtain.IsClosed)
                {
                    return true;
                }
            }
            return false;
        }
    }

    /// <summary>Whether the curtain covers everything. It doesn't while it is fading or sliding.</summary>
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

    protected override void OnShown() => s_shown.Add(this);
    protected override void OnHidden() => s_shown.Remove(this);
}
