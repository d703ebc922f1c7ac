namespace Tiv;

/// <summary>What takes the camera from the player for a while: talks and moments in which only actors are seen.</summary>
internal sealed partial class CMainCamera
{
    private const float HoldRate = 10;

    private bool m_blCameraHold;
    private float m_fCullingMaskTime;
    private (int Layers, Color? Clear, bool Sky) _usual;

    /// <summary>Close to the target, or to the point if there is one.</summary>
    public bool CameraHold
    {
        get => m_blCameraHold;
        set
        {
            m_blCameraHold = value;
            CameraHoldPos = value ? CameraHoldPos : Vector3.Zero;
        }
    }

    public Vector3 CameraHoldPos { get; set; }

    /// <summary>Before a black ground, only the chosen kinds.</summary>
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
        CameraHold = true;
    }

    /// <summary>Nothing of the world is drawn.</summary>
    public void SetSleepMode(bool on) => _camera.Enabled = !on;

    private void RememberPicture() => _usual = (_camera.Layers, _camera.ClearColor, _camera.Sky);

    private void UpdateCulling()
    {
        if (m_fCullingMaskTime > 0 && (m_fCullingMaskTime -= Clock.Delta) <= 0)
        {
            (_camera.Layers, _camera.ClearColor, _camera.Sky) = _usual;
            CameraHold = false;
        }
    }
}
