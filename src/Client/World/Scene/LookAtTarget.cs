/*
 * Turns the node to face its target in each frame, and keeps the last rotation without a target.
 */
namespace Tiv;

/// <summary>Turns its node towards a target.</summary>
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
