namespace Tiv.Engine;

/// <summary>While shown, makes ways lead round a place if there is another way. Walking through it stays possible.</summary>
public sealed class NavBerth : Component
{
    private NavGrid? _ground;
    private Vector3 _middle;
    private float _given;

    public float Radius { get; set; } = 1;

    /// <summary>The middle of the place, relative to the node.</summary>
    public Vector3 Offset { get; set; }

    protected override void OnShown() => Give();
    protected override void OnHidden() => Take();

    /// <summary>To be called when the node has moved or the size has changed.</summary>
    public void Refresh()
    {
        if (Running)
        {
            Take();
            Give();
        }
    }

    private void Give()
    {
        _ground = Navigation.Ground;
        _middle = Node.Position + Offset;
        _given = Radius;
        _ground?.Shun(_middle, _given, 1);
    }

    private void Take()
    {
        _ground?.Shun(_middle, _given, -1);
        _ground = null;
    }
}
