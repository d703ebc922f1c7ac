/*
 * Draws a line anew in each late frame while there is a main camera.
 */
namespace Tiv;

/// <summary>A line from here to a target.</summary>
internal sealed class CTargetLine : Component
{
    private const float Width = 0.06f;

    public Node? _target;
    public Color Color = Color.White;

    protected override void OnLateFrame()
    {
        if (CMainCamera.HasInstance)
        {
            // Without a target, the line ends one unit along Y from the node.
            EffectShapes.Frame.Line(Node.Position, _target == null ? Node.Position + Vector3.UnitY : _target.Position, Width, Color, CMainCamera.s_Instance.GetCamera());
        }
    }
}
