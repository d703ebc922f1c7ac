namespace Tiv;

/// <summary>Says beside a sign without words what it does, once the mouse rests on it (<see cref="IHinted"/>).</summary>
internal sealed class SignHints : CUIBase
{
    private const float Rest = 0.4f;

    [Widget] private CUIItemNameTooltip m_Words = null!;
    private Node? _over;
    private double _asksAt;

    public CUIItemNameTooltip Words => m_Words;

    /// <summary>Some have a part of their own that is pressed.</summary>
    private IHinted? Sign => _over.Alive()?.GetAbove<IHinted>();

    protected override void OnFrame()
    {
        if (!ReferenceEquals(UIPointers.Hovered, _over))
        {
            if (Sign?.Node.Get<UIBox>() is { } left)
            {
                m_Words.Leave(left);
            }
            (_over, _asksAt) = (UIPointers.Hovered, Clock.RealNow + Rest);
        }
        if (Input.Events.Any(static happened => happened.Kind == InputKind.TouchDown))
        {
            _asksAt = double.MaxValue; // whoever presses it knows
        }
        if (Clock.RealNow >= _asksAt)
        {
            _asksAt = double.MaxValue;
            if (Sign is { Hint: { Length: > 0 } hint } sign)
            {
                m_Words.SetTarget(CLocalization.GetValue(hint), sign.Node.Get<UIBox>()!, above: true);
            }
        }
    }
}
