namespace Tiv.Engine;

/// <summary>Ways lead round it while it is shown, wherever there is another way. It closes nothing.</summary>
public sealed class NavBerth : Component
{
    private NavGrid? _ground;
    private Vector3 _middle;
    private float _given;

    public float Radius { get; set; } = 1;

    /// <summary>Of its middle, from the node.</summary>
    public Vector3 Offset { get; set; }

    protected override void OnShown() => Give();
    protected override void OnHidden() => Take();

    /// <summary>Follows its node or a new size.</summary>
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
        (_ground, _middle, _given) = (Navigation.Ground, Node.Position + Offset, Radius);
        _ground?.Shun(_middle, _given, 1);
    }

    private void Take()
    {
        _ground?.Shun(_middle, _given, -1);
        _ground = null;
    }
}
