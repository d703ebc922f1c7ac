namespace Tiv;

/// <summary>Turns as slowly as the water beside it runs. What it throws shade on is measured once: it is round.</summary>
internal sealed class MillWheel : Component
{
    /// <summary>So high above its foot is the axle.</summary>
    public const float Hub = 2.1f;

    private const float RoundTime = 24;

    protected override void OnFrame()
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Clock.Now % RoundTime / RoundTime * MathF.Tau);
        (Node.LocalRotation, Node.LocalPosition) = (turn, Vector3.UnitY * Hub - Vector3.Transform(Vector3.UnitY * Hub, turn));
    }
}
