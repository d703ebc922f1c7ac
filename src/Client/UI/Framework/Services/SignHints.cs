namespace Tiv;

/// <summary>Explains a button without words in a hint beside it, once the mouse rests on it (<see cref="IHinted"/>).</summary>
internal sealed class SignHints : CUIBase
{
    private const float Rest = 0.4f;

    /// <summary>Seconds until the hint appears after the player has pressed the button: they probably know what it does, but some press it and wonder.</summary>
    private const float Wonders = 1.5f;

    [Widget] private CUIItemNameTooltip m_Words = null!;
    private Node? _over;
    private Vector2 _at;
    private double _asksAt;

    private bool _isPressed;
    private bool _isTold;

    public CUIItemNameTooltip Words => m_Words;

    /// <summary>The button with the hint. The mouse may be over an inner part, or over a slot that has no hint of its own.</summary>
    private IHinted? Sign =>
        _over.Alive()?.GetAbove<IHinted>() is var sign && sign is CUISlotBase { Hint: null } slot
            ? slot.Node.Parent?.GetAbove<IHinted>()
            : sign;

    protected override void OnFrame()
    {
        if (!ReferenceEquals(UIPointers.Hovered, _over))
        {
            if (Sign?.Node.Get<UIBox>() is { } left)
            {
                m_Words.Leave(left);
            }
            _over = UIPointers.Hovered;
            _asksAt = double.MaxValue;
            _isPressed = false;
            _isTold = false;
        }
        if (Input.Pointer != _at && _asksAt == double.MaxValue)
        {
            // only counts once the mouse has moved: a window may open under a mouse that lies still
            _asksAt = Clock.RealNow + (_isPressed ? Wonders : Rest);
        }
        _at = Input.Pointer;
        if (Input.Events.Any(static happened => happened.Kind == InputKind.TouchDown))
        {
            (_isPressed, _asksAt) = (true, double.MaxValue);
        }
        if (Clock.RealNow >= _asksAt && !_isTold)
        {
            _isTold = true;
            if (Sign is { Hint: { Length: > 0 } hint } sign)
            {
                m_Words.SetTarget(CLocalization.GetValue(hint), sign.Node.Get<UIBox>()!);
            }
        }
    }
}
