namespace Tiv;

/// <summary>Moves the names steadily upwards, from below the screen until the last has left it.</summary>
internal sealed class ScrollStaff : CUIBase
{
    private const float m_fSpeed = 60;
    private const float Away = 10000;

    /// <summary>How far the names have moved above the upper edge of the screen; null until their layout is known.</summary>
    private float? _height;

    public Signal Ended { get; } = new();

    protected override void OnShown()
    {
        _height = null;
        Node.Get<UIBox>()!.Offset = new Vector2(0, -Away);
    }

    protected override void OnFrame()
    {
        UIBox names = Node.Get<UIBox>()!;
        float screen = Node.Parent!.Get<UIBox>()!.Size.Y;
        if (screen <= 0 || _height > names.Size.Y)
        {
            return;
        }
        _height = (_height ?? -screen) + m_fSpeed * Clock.Delta;
        names.Offset = new Vector2(0, _height.Value);
        if (_height > names.Size.Y)
        {
            Ended.Raise();
        }
    }
}
