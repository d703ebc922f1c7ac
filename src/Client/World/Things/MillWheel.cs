namespace Tiv;

/// <summary>Turns as slowly as the water flows. Its shadow is calculated only once, which doesn't show as it is round.</summary>
internal sealed class MillWheel : Component
{
    /// <summary>The height of the axle above the ground.</summary>
    public const float Hub = 2.1f;

    private const float RoundTime = 24;

    protected override void OnFrame()
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Clock.Now % RoundTime / RoundTime * MathF.Tau);
        Node.LocalRotation = turn;
        Node.LocalPosition = Vector3.UnitY * Hub - Vector3.Transform(Vector3.UnitY * Hub, turn);
    }
}
