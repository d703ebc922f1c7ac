namespace Tiv;

/// <summary>Rotates its element as long as it is shown.</summary>
internal sealed class UITurn : CUIBase
{
    private const float TurnsPerSecond = 0.8f;

    protected override void OnFrame() =>
        Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -Clock.Now * TurnsPerSecond * MathF.Tau);
}
