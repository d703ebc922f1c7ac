namespace Tiv;

/// <summary>As large as another element, or as the largest of several that are shown.</summary>
internal sealed class UISizeFitter : CUIBase
{
    [Widget(Optional = true)] private UIBox? m_target = null;
    [Widget(Optional = true)] private List<UIBox>? m_targets = null;
    [Authored] private bool m_blVertical = false;
    [Authored] private bool m_blHorizontal = false;

    protected override void OnLateFrame()
    {
        Vector2 size = m_target != null ? m_target.Size : Largest();
        UIBox box = Node.Get<UIBox>()!;
        if (m_blVertical && size.Y > 0 && box.High != Length.Of(size.Y))
        {
            box.High = Length.Of(size.Y);
        }
        if (m_blHorizontal && size.X > 0 && box.Wide != Length.Of(size.X))
        {
            box.Wide = Length.Of(size.X);
        }
    }

    private Vector2 Largest()
    {
        Vector2 largest = default;
        for (int i = 0; i < (m_targets?.Count ?? 0); i++)
        {
            largest = m_targets![i].Node.Active ? Vector2.Max(largest, m_targets[i].Size) : largest;
        }
        return largest;
    }
}

/// <summary>Pictures that a window switches by their numbers.</summary>
internal sealed class CUIGraphicList : CUIBase
{
    [Widget] public List<Graphic> m_listGraphic { get; private set; } = [];
}

/// <summary>Only feels touches where its picture is drawn.</summary>
internal sealed class UIAlphaRaycaster : CUIBase
{
    [Authored] private float m_fAlphaThreshold = 0.1f;

    protected override void OnCreate()
    {
        if (Node.Get<Picture>() is { } picture)
        {
            picture.HitAlpha = m_fAlphaThreshold;
        }
    }
}
