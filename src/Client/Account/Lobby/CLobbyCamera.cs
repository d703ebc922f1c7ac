namespace Tiv;

/// <summary>The camera of the lobby. Selection shows the whole figure, creation begins with a flight towards it, and a skill is seen from the side.</summary>
internal sealed class CLobbyCamera : Component
{
    private const float DegreesPerUnit = -0.6f;
    private const float LookDelay = 1;
    private const float SkillSpeed = 15;

    /// <summary>Metres in front of the figure that a skill's camera looks at: half-way to where the skill strikes, so that both are in the picture.</summary>
    private const float StrikesAhead = 0.8f;

    /// <summary>In a narrower picture the camera steps back, so that the figure has room between the lists.</summary>
    private const float UsualAspect = 16 / 9f;

    private static readonly Framing s_select =
        new(NearDistance: 5.9f, NearHeight: 1.35f, FarDistance: 9.5f, FarHeight: 1.9f, TargetHeightOffset: -0.3f);
    private static readonly Framing s_create =
        new(NearDistance: 2.4f, NearHeight: 1.75f, FarDistance: 5.9f, FarHeight: 1.35f, TargetHeightOffset: -0.15f);

    private readonly PanGesture m_SwipeGesture = new();
    private readonly PinchGesture m_ScaleGesture = new() { Threshold = 0.01f };
    private Camera _camera = null!;
    private CHeadLookController? m_cHeadLookController;
    private bool m_blSelectCam;
    private float _near;
    private float? _zoomGoal;
    private float _eventTime;

    private readonly record struct Framing(float NearDistance, float NearHeight,
        float FarDistance, float FarHeight, float TargetHeightOffset);

    /// <summary>The figure that the camera shows.</summary>
    public Node? Target { get; set; }

    /// <summary>How the camera moves for the shown class.</summary>
    public CameraWay Way { get; set; } = CameraWay.Plain;

    /// <summary>True during the flight at the beginning of character creation.</summary>
    public bool m_blCreateCamEventDoing { get; private set; }

    /// <summary>True while a skill is shown.</summary>
    public bool SkillMode { get; private set; }

    private Framing Frame => m_blSelectCam ? s_select : s_create;

    public void ResetCreateCameraNCharacter()
    {
        m_blSelectCam = false;
        m_blCreateCamEventDoing = true;
        _eventTime = 0;
        SetFarZoom();
        RotateTargetActorBySettingValue();
        OnLateFrame(); // else the first picture would be drawn from the old place
    }

    public void ResetSelectCameraNCharacter()
    {
        m_blSelectCam = true;
        StopEventCamera();
        SetNearZoom();
        RotateTargetActorBySettingValue();
        OnLateFrame();
    }

    public void StopEventCamera() => m_blCreateCamEventDoing = false;

    /// <summary>Turns the figure towards the camera, slightly aside in the selection.</summary>
    public void RotateTargetActorBySettingValue()
    {
        if (Target != null)
        {
            Target.Rotation = Turned(180 + (m_blSelectCam ? Way.Stance : 0));
        }
    }

    public void RotateTarget(float _fDelta)
    {
        if (Target != null)
        {
            Target.Rotation *= Turned(_fDelta * DegreesPerUnit);
        }
    }

    /// <summary>Zooms. The whole range from near to far is 1.</summary>
    public void CameraZoom(float _fDelta) => _near = Math.Clamp(_near - _fDelta, 0, 1);

    public void SetNearZoom() => (_near, _zoomGoal) = (1, null);
    public void SetFarZoom() => (_near, _zoomGoal) = (0, null);
    public void ZoomToNear() => _zoomGoal = 1;
    public void ZoomToFar() => _zoomGoal = 0;

    public void SetSkillCamera()
    {
        StopEventCamera();
        SkillMode = true;
    }

    public void SetPrevCamera() => SkillMode = false;

    /// <summary>Makes the figure look into the camera. To be called again for each new figure.</summary>
    public void LookBack()
    {
        if (Target == null || Target.Get<CActorPlayer>()?.m_Resource is not { } figure)
        {
            return;
        }
        m_cHeadLookController = Target.Get<CHeadLookController>() ?? Target.Add<CHeadLookController>();
        m_cHeadLookController.SetHeadLookController(figure, _camera, "Bip01 Head", LookDelay);
        m_cHeadLookController.AddApplyAnimation("Select_Stand");
        m_cHeadLookController.AddApplyAnimation("Creat_Stand");
    }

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
        StopEventCamera();
        SkillMode = false;
        Gesture.Remove(m_SwipeGesture);
        Gesture.Remove(m_ScaleGesture);
    }

    protected override void OnLateFrame()
    {
        if (Target == null)
        {
            return;
        }
        if (SkillMode)
        {
            Stand(Way.Skill, Math.Min(SkillSpeed * Clock.Delta, 1), Vector3.Transform(Vector3.UnitZ * StrikesAhead, Target.Rotation));
            return;
        }
        Zoom();
        Framing frame = Frame;
        var pose = new CameraPose(0, float.Lerp(frame.FarDistance, frame.NearDistance, _near),
            float.Lerp(frame.FarHeight, frame.NearHeight, _near), frame.TargetHeightOffset);
        if (m_blCreateCamEventDoing)
        {
            _eventTime += Clock.Delta / Way.Seconds;
            m_blCreateCamEventDoing = _eventTime < 1;
            pose = CameraPose.Between(Way.Start, pose, 1 - MathF.Pow(1 - Math.Min(_eventTime, 1), 3));
        }
        Stand(pose with { Distance = pose.Distance * Math.Max(1, UsualAspect / _camera.Aspect) }, 1);
        m_cHeadLookController.Alive()?.Enable = _near == 1;
    }

    private static Quaternion Turned(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);

    private void Zoom()
    {
        if (_zoomGoal is not { } goal)
        {
            return;
        }
        CameraZoom(Math.Sign(_near - goal) * Clock.Delta);
        if (Math.Abs(_near - goal) <= Clock.Delta)
        {
            (_near, _zoomGoal) = (goal, null);
        }
    }

    /// <param name="share">How much of the way from its present place the camera moves; 1 is all of it.</param>
    /// <param name="ahead">The point to look at, relative to the figure's feet.</param>
    private void Stand(CameraPose pose, float share, Vector3 ahead = default)
    {
        Vector3 target = Target!.Position + ahead;
        Vector3 place = target + Vector3.Transform(new Vector3(0, pose.Height, -pose.Distance), Turned(pose.Side));
        Vector3 look = target + new Vector3(0, pose.Height + pose.LookUp, 0) - place;
        Quaternion turn = Turned(pose.Side) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan2(-look.Y, pose.Distance));
        Node.Position = Vector3.Lerp(Node.Position, place, share);
        Node.Rotation = Quaternion.Slerp(Node.Rotation, turn, share);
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
            _zoomGoal = null;
            CameraZoom(1 - pinch.Spread);
        }
    }
}
