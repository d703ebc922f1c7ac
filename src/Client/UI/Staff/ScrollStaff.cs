namespace Tiv;

/// <summary>Moves the names steadily upwards, from below the screen until the last has left it.</summary>
internal sealed class ScrollStaff : CUIBase
{
    private const float m_fSpeed = 60;
    private const float Away = 10000;

    /// <summary>Seconds in which one sees where the names stand before they come.</summary>
    private const float Waits = 5;

    /// <summary>Seconds for which the last name, which is the player's, stays in the middle.</summary>
    private const float Stays = 3.5f;

    /// <summary>How far the names have moved above the upper edge of the screen; null until their layout is known.</summary>
    private float? _height;
    private float _stayed;

    public Signal Ended { get; } = new();

    /// <summary>True once the names have come into the picture.</summary>
    public bool HasCome => _height > -Node.Parent!.Get<UIBox>()!.Size.Y;

    protected override void OnShown()
    {
        (_height, _stayed) = (null, 0);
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
        float lastInMiddle = names.Size.Y - screen / 2;
        if (_height >= lastInMiddle && (_stayed += Clock.Delta) < Stays)
        {
            return;
        }
        _height = (_height ?? -screen - m_fSpeed * Waits) + m_fSpeed * Clock.Delta;
        names.Offset = new Vector2(0, _height.Value);
        if (_height > names.Size.Y)
        {
            Ended.Raise();
        }
    }
}
