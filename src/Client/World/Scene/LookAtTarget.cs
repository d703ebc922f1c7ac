namespace Tiv;

/// <summary>Turns towards something.</summary>
internal sealed class LookAtTarget : Component
{
    public Node? target;

    protected override void OnFrame()
    {
        if (target != null && target.Position != Node.Position)
        {
            Node.Rotation = CameraAngles.Look(target.Position - Node.Position);
        }
    }
}
