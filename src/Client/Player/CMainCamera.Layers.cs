namespace Tiv;

/// <summary>Moments that show only certain objects.</summary>
internal sealed partial class CMainCamera
{
    private float m_fCullingMaskTime;
    private (int Layers, Color? Clear, bool Sky) _usual;

    /// <summary>Shows only the chosen kinds of objects for a while, in front of a black background.</summary>
    public void SetCullingMask(float duration, bool actor, bool @object, bool fx)
    {
        if (duration <= 0)
        {
            return;
        }
        _camera.Layers = (actor ? WorldLayer.Mask(WorldLayer.InGameActor) : 0) | (@object ? WorldLayer.Mask(WorldLayer.InGameObject) : 0)
            | (fx ? WorldLayer.Mask(WorldLayer.InGameFx) : 0);
        (_camera.ClearColor, _camera.Sky) = (Color.Black, false);
        m_fCullingMaskTime = duration;
        View = new View.Close();
    }

    /// <summary>Stops drawing the world.</summary>
    public void SetSleepMode(bool on) => _camera.Enabled = !on;

    private void RememberPicture() => _usual = (_camera.Layers, _camera.ClearColor, _camera.Sky);

    private void UpdateCulling()
    {
        if (m_fCullingMaskTime > 0 && (m_fCullingMaskTime -= Clock.Delta) <= 0)
        {
            (_camera.Layers, _camera.ClearColor, _camera.Sky) = _usual;
            ShowUsual();
        }
    }
}
