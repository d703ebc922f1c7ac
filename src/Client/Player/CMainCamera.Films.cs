namespace Tiv;

/// <summary>The view of a film's scene. The film leads the camera, and only scenery and the film's own figures are seen.</summary>
internal sealed partial class CMainCamera
{
    private static readonly int s_real = WorldLayer.Mask(WorldLayer.InGameActor, WorldLayer.InGameObject, WorldLayer.InGameFx);

    /// <summary>Shows a scene until <see cref="ShowUsual"/>.</summary>
    public void ShowFilm(View.Film scene)
    {
        View = scene;
        _camera.Layers = _usual.Layers & ~s_real;
    }

    private void FollowFilm(View.Film scene)
    {
        ForcedUpdateObjectAlpha |= Vector3.Distance(scene.Middle, m_vCurrTarget) > Jump;
        (m_vCurrPos, m_vCurrTarget) = (scene.Eye, scene.Middle);
        _camera.Focus = 0;
        _camera.Uncovered = (scene.Eye, scene.Eye); // nothing becomes transparent
        Node.Position = scene.Eye;
        Node.Rotation = CameraAngles.Look(scene.Middle - scene.Eye);
    }
}
