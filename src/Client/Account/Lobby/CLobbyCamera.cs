namespace Tiv;

/// <summary>Frames the character that stands on the landing. A drag turns the character, a pinch or the wheel comes closer.</summary>
internal sealed class CLobbyCamera : Component
{
    private const float FarDistance = 6.2f;
    private const float FarHeight = 1.35f;
    private const float NearDistance = 2.4f;
    private const float NearHeight = 1.3f;
    private const float TargetHeightOffset = -0.3f;
    private const float DegreesPerUnit = -0.6f;
    private const float LookDelay = 1;

    private readonly PanGesture m_SwipeGesture = new();
    private readonly PinchGesture m_ScaleGesture = new() { Threshold = 0.01f };
    private Camera _camera = null!;
    private CHeadLookController? m_cHeadLookController;
    private float _near;

    /// <summary>Whoever stands here is shown.</summary>
    public Node? Target { get; set; }

    /// <summary>From afar, face to face.</summary>
    public void ResetCameraNCharacter()
    {
        _near = 0;
        if (Target != null)
        {
            Target.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        }
    }

    /// <summary>A new figure looks into the camera, too.</summary>
    public void LookBack()
    {
        if (Target == null || Target.Get<CActorPlayer>()?.m_Resource is not { } figure)
        {
            return;
        }
        m_cHeadLookController ??= Target.Add<CHeadLookController>();
        m_cHeadLookController.SetHeadLookController(figure, _camera, "Bip01 Head", LookDelay);
        m_cHeadLookController.AddApplyAnimation("Stand");
    }

    public void RotateTarget(float delta)
    {
        if (Target != null)
        {
            Target.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, delta * DegreesPerUnit * MathF.PI / 180);
        }
    }

    /// <summary>1 is the whole way from near to far.</summary>
    public void CameraZoom(float delta) => _near = Math.Clamp(_near - delta, 0, 1);

    protected override void OnCreate()
    {
        _camera = Node.Add<Camera>();
        (_camera.Sky, _camera.Order) = (true, -1);
        m_SwipeGesture.Updated.Add(OnSwipe);
        m_ScaleGesture.Updated.Add(OnPinch);
    }

    protected override void OnShown()
    {
        Gesture.Add(m_SwipeGesture);
        Gesture.Add(m_ScaleGesture);
    }

    protected override void OnHidden()
    {
        Gesture.Remove(m_SwipeGesture);
        Gesture.Remove(m_ScaleGesture);
    }

    protected override void OnLateFrame()
    {
        if (Target == null)
        {
            return;
        }
        float distance = float.Lerp(FarDistance, NearDistance, _near);
        float height = float.Lerp(FarHeight, NearHeight, _near);
        Node.Position = Target.Position + new Vector3(0, height, -distance);
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan2(-TargetHeightOffset * (1 - _near), distance));
    }

    private void OnSwipe(Gesture swipe)
    {
        if (swipe.State == GestureState.Executing)
        {
            RotateTarget(swipe.Moved.X);
        }
    }

    private void OnPinch(Gesture pinch)
    {
        if (pinch.State == GestureState.Executing)
        {
            CameraZoom(1 - pinch.Spread);
        }
    }
}
