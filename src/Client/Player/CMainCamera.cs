namespace Tiv;

/// <summary>
/// Follows the player from behind and above. Runs after everybody has moved, and then tells what is in view, so that others
/// always work with this frame's picture.
/// </summary>
internal sealed partial class CMainCamera : Component
{
    private const float c_fBaseCamHeight = 1;
    private const float ActorDistance = 100;
    private const float Jump = 2;
    private const float ViewRate = 10;

    /// <summary>Of a figure, above its feet.</summary>
    private static Vector3 Middle => new(0, c_fBaseCamHeight, 0);

    private static CMainCamera? s_Inst;

    private readonly CameraShake _shake = new();
    private Camera _camera = null!;
    private Node? m_Target;
    private Vector3 m_vCurrPos;
    private Vector3 m_vCurrTarget;

    /// <summary>Distance, pitch, and how far it has turned aside for a talk.</summary>
    private Glide _view = new(new Vector3(Distance, Pitch, 0));

    /// <summary>From the player to what it looks at instead.</summary>
    private Glide _towards;

    /// <summary>Where the target was a moment ago.</summary>
    private Vector3 _stood;

    public static bool HasInstance => s_Inst != null;
    public static CMainCamera s_Instance => s_Inst!;

    /// <summary>Where players appear when the server names no place.</summary>
    public Node[] m_arySpawn { get; set; } = [];

    /// <summary>This frame's picture is settled.</summary>
    public Signal Placed { get; } = new() { IsQuiet = true };

    public Vector3 GetCameraPos() => m_vCurrPos;
    public Vector3 GetCameraTargetPos() => m_vCurrTarget;
    public Camera GetCamera() => _camera;

    public void SetTarget(Node? target) => m_Target = target;

    /// <summary>What it follows is suddenly elsewhere. Automatic play looks for somebody near before the next picture, and would run back.</summary>
    public void CatchUp()
    {
        UpdateCamera(0);
        CResManager.s_Instance.UpdateViewport(this);
    }

    public Node? GetSpawn() => m_arySpawn.Length > 0 ? m_arySpawn[0].Alive() : null;

    /// <summary>From the point it looks at, heights aside.</summary>
    public float GetCameraTargetDist(Vector3 point) => CGameUtility.Flat(m_vCurrTarget - point).Length();

    /// <summary>0 to 1 across the picture from its lower left, and the distance.</summary>
    public Vector3 ToViewport(Vector3 point)
    {
        Camera camera = GetCamera();
        Vector3 at = camera.ToScreen(point);
        return new Vector3(at.X / camera.Size.X, at.Y / camera.Size.Y, at.Z);
    }

    public void SetActionShakeOffset(float strength, float time)
    {
        if (COption.UseScrrenShakingEffect)
        {
            _shake.Begin(strength, time);
        }
    }

    protected override void OnCreate()
    {
        s_Inst = this;
        _camera = Node.Get<Camera>() ?? Node.Add<Camera>();
        _camera.Far = ActorDistance;
        RememberPicture();
        if (CActorMyPlayer.HasInstance)
        {
            m_Target ??= CActorMyPlayer.s_Instance.Node;
        }
        m_Target ??= GetSpawn();
    }

    protected override void OnShown() => AddAllGestures();
    protected override void OnHidden() => RemoveAllGestures();

    protected override void OnFrame()
    {
        UpdateCulling();
        ReturnYaw();
        StepObjectAlpha();
    }

    protected override void OnLateFrame()
    {
        UpdateCamera(Clock.Delta);
        UpdateObjectAlpha();
        UpdateCellView();
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.UpdateViewport(this);
        }
        Placed.Raise();
    }

    protected override void OnDestroyed()
    {
        Look(null); // whoever travels away from a great creature fights it no longer
        if (ReferenceEquals(s_Inst, this))
        {
            s_Inst = null;
        }
    }

    private void UpdateCamera(float seconds)
    {
        if (m_Target == null)
        {
            return;
        }
        FollowTalk();
        float distance = Distance;
        float pitch = Pitch;
        Vector3 towards = Vector3.Zero;
        if (CameraHold)
        {
            (distance, pitch) = (HoldDistance, c_fBaseCamMinRotX);
            towards = CameraHoldPos == Vector3.Zero ? towards : CameraHoldPos - m_Target.Position;
        }
        FollowFight(seconds);
        distance = m_Great is { } great && !CameraHold ? Math.Max(distance, Math.Min(c_fBaseCamMaxDist + 2 * great.m_fBBoxRadius, c_fCrossWorldBossCamDist)) : distance;
        _view.Towards(new Vector3(distance, pitch, CameraHold ? m_fTalkYaw : 0), ViewRate, seconds);
        if (Vector3.Distance(m_Target.Position, _stood) < Jump)
        {
            _towards.Shift((_stood.Y - m_Target.Position.Y) * Vector3.UnitY); // a step up to a pier takes no time, but the whole picture would jerk
        }
        _stood = m_Target.Position;
        _towards.Towards(towards, ViewRate, seconds);
        _towards = Vector3.Distance(_towards.At, towards) > TalkDistance ? new Glide(towards) : _towards; // nobody flies over half a map
        Vector3 around = m_Target.Position + _towards.At;
        Vector3 forward = CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset + _view.At.Z, _view.At.Y);
        Vector3 point = around + Middle;
        m_vCurrPos = point + _aside.At - _view.At.X * forward;
        ForcedUpdateObjectAlpha |= Vector3.Distance(point, m_vCurrTarget) > Jump;
        m_vCurrTarget = point + _shake.Advance(seconds, _view.At.X);
        _camera.Focus = _view.At.X;
        _camera.Uncovered = ((m_vSpeaker == null ? around : m_Target.Position) + Middle, (m_vSpeaker ?? (FightsGreat ? m_Great!.Node.Position : around)) + Middle);
        float near = Math.Clamp((c_fBaseCamMaxDist - _view.At.X) / (0.4f * c_fBaseCamMinDist), 0, 1); // a veil over half the picture would be fog
        _camera.OpensWhole = Ease(_camera.OpensWhole, m_vSpeaker == null ? 0.9f * near : 1, seconds * HoldRate);
        Node.Position = m_vCurrPos;
        Node.Rotation = CameraAngles.Look(m_vCurrTarget + _aside.At - m_vCurrPos);
    }

    private static float Ease(float from, float to, float share) => from + (to - from) * Math.Clamp(share, 0, 1);
}

/// <summary>Directions in degrees: 0 looks along z, a positive pitch down.</summary>
internal static class CameraAngles
{
    public static Vector3 Forward(float yaw, float pitch)
    {
        (float sinYaw, float cosYaw) = MathF.SinCos(yaw * MathF.PI / 180);
        (float sinPitch, float cosPitch) = MathF.SinCos(pitch * MathF.PI / 180);
        return new Vector3(sinYaw * cosPitch, -sinPitch, cosYaw * cosPitch);
    }

    public static Quaternion Look(Vector3 direction) =>
        Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), -MathF.Atan2(direction.Y, CGameUtility.Flat(direction).Length()), 0);
}
