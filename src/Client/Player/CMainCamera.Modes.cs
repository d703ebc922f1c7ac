namespace Tiv;

/// <summary>What takes the camera from the player for a while: talks, moments in which only actors are seen, and cut-scenes.</summary>
internal sealed partial class CMainCamera
{
    private const float HoldRate = 10;

    private bool m_blCameraHold;
    private float m_fCullingMaskTime;
    private (int Layers, Color? Clear, bool Sky) _usual;
    private Node? m_CurrDirectCut;
    private Camera? m_CurrDirectCamera;
    private Animator? m_CurrDirectAnim;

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

    /// <summary>Each holds a camera and its movement.</summary>
    public Node[] m_DirectCuts { get; set; } = [];

    public bool IsPlayingDirectCut => m_CurrDirectCut != null;

    public void StartDirectCut(int index)
    {
        StopDirectCut();
        if (index < 0 || index >= m_DirectCuts.Length || m_DirectCuts[index] == null)
        {
            return;
        }
        m_CurrDirectCut = m_DirectCuts[index];
        m_CurrDirectCut.ActiveSelf = true;
        m_CurrDirectCamera = m_CurrDirectCut.GetBelow<Camera>(inactiveToo: true);
        m_CurrDirectAnim = m_CurrDirectCut.GetBelow<Animator>(inactiveToo: true);
    }

    public void StopDirectCut()
    {
        if (m_CurrDirectCut != null)
        {
            m_CurrDirectCut.ActiveSelf = false;
        }
        (m_CurrDirectCut, m_CurrDirectCamera, m_CurrDirectAnim) = (null, null, null);
    }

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

    private bool UpdateDirectCut()
    {
        if (m_CurrDirectAnim is { States.Count: > 0 } animation && !animation.IsPlaying())
        {
            StopDirectCut();
        }
        return IsPlayingDirectCut;
    }
}
