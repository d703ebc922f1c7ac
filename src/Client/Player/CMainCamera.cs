namespace Tiv;

/// <summary>
/// The camera follows the player from behind and above. It moves after all characters have, and then updates what is in view, so
/// that others work with this frame's picture.
/// </summary>
internal sealed partial class CMainCamera : Component
{
    private const float c_fBaseCamHeight = 1;
    private const float ActorDistance = 100;
    private const float Jump = 2;
    private const float ViewRate = 10;
    private const float HoldRate = 10;

    /// <summary>The middle of a figure, above its feet.</summary>
    private static Vector3 Middle => new(0, c_fBaseCamHeight, 0);

    private static CMainCamera? s_Inst;

    private readonly CameraShake _shake = new();
    private Camera _camera = null!;
    private Node? m_Target;
    private Vector3 m_vCurrPos;
    private Vector3 m_vCurrTarget;

    /// <summary>Distance, pitch, and how far the camera has turned for a conversation. They change smoothly.</summary>
    private Glide _lens = new(new Vector3(Distance, c_fBaseCamMaxRotX, 0));

    /// <summary>From the player to the point that the camera looks at instead.</summary>
    private Glide _towards;

    /// <summary>Where the player was in the last frame.</summary>
    private Vector3 _stood;

    public static bool HasInstance => s_Inst != null;
    public static CMainCamera s_Instance => s_Inst!;

    public View View { get; private set; } = new View.Usual();

    /// <summary>Where players appear if the server names no place.</summary>
    public Node[] m_arySpawn { get; set; } = [];

    /// <summary>Raised when the camera has its final place for this frame.</summary>
    public Signal Placed { get; } = new() { IsQuiet = true };

    public Vector3 GetCameraPos() => m_vCurrPos;
    public Vector3 GetCameraTargetPos() => m_vCurrTarget;
    public Camera GetCamera() => _camera;

    public void ShowUsual()
    {
        if (View is View.Film)
        {
            _camera.Layers = _usual.Layers;
            ForcedUpdateObjectAlpha = true;
        }
        View = new View.Usual();
    }

    public void SetTarget(Node? target) => m_Target = target;

    /// <summary>
    /// Moves the camera to the player at once after a jump to another place. Otherwise automatic play would still find targets
    /// around the old place and run back.
    /// </summary>
    public void CatchUp()
    {
        UpdateCamera(0);
        CResManager.s_Instance.UpdateViewport(this);
    }

    public Node? GetSpawn() => m_arySpawn.Length > 0 ? m_arySpawn[0].Alive() : null;

    /// <summary>Distance on the ground from the point that the camera looks at.</summary>
    public float GetCameraTargetDist(Vector3 point) => CGameUtility.Flat(m_vCurrTarget - point).Length();

    /// <summary>The point's place in the picture, from 0 to 1 starting at the lower left, and its distance.</summary>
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
        if (CResManager.HasInstance && View is not View.Film) // the others keep their models meanwhile
        {
            CResManager.s_Instance.UpdateViewport(this);
        }
        Placed.Raise();
    }

    protected override void OnDestroyed()
    {
        Look(null); // leaving the map ends the view of a great creature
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
        if (View is View.Film scene)
        {
            FollowFilm(scene);
            return;
        }
        FollowTalk();
        float distance = Distance;
        float pitch = Pitch;
        Vector3 towards = Vector3.Zero;
        if (View is not View.Usual)
        {
            (distance, pitch) = (HoldDistance, NearPitch);
            towards = View is View.Talk talk ? talk.Middle - m_Target.Position : towards;
        }
        FollowFight(seconds);
        if (_great is { } great && View is View.Usual)
        {
            distance = Math.Max(distance, Math.Min(c_fBaseCamMaxDist + 2 * great.Whom.m_fBBoxRadius, c_fCrossWorldBossCamDist));
        }
        _lens.Towards(new Vector3(distance, pitch, TalkYaw), ViewRate, seconds);
        if (Vector3.Distance(m_Target.Position, _stood) < Jump)
        {
            // the player steps up onto a pier at once; the picture follows smoothly
            _towards.Shift((_stood.Y - m_Target.Position.Y) * Vector3.UnitY);
        }
        _stood = m_Target.Position;
        _towards.Towards(towards, ViewRate, seconds);
        // jumps instead of flying across half the map
        _towards = Vector3.Distance(_towards.At, towards) > TalkDistance ? new Glide(towards) : _towards;
        Vector3 around = m_Target.Position + _towards.At;
        Vector3 forward = CameraAngles.Forward(c_fBaseCamRotY + m_fCamRotYOffset + _lens.At.Z, _lens.At.Y);
        Vector3 point = around + Middle;
        m_vCurrPos = point + _aside.At - _lens.At.X * forward;
        ForcedUpdateObjectAlpha |= Vector3.Distance(point, m_vCurrTarget) > Jump;
        m_vCurrTarget = point + _shake.Advance(seconds, _lens.At.X);
        _camera.Focus = _lens.At.X;
        _camera.Uncovered = ((Speaker == null ? around : m_Target.Position) + Middle,
            (Speaker ?? (FightsGreat ? _great!.Value.Whom.Node.Position : around)) + Middle);
        // from closer, a transparent roof would cover too much
        float near = Math.Clamp((c_fBaseCamMaxDist - _lens.At.X) / (0.4f * c_fBaseCamMinDist), 0, 1);
        _camera.OpensWhole = Ease(_camera.OpensWhole, Speaker == null ? 0.9f * near : 1, seconds * HoldRate);
        Node.Position = m_vCurrPos;
        Node.Rotation = CameraAngles.Look(m_vCurrTarget + _aside.At - m_vCurrPos);
    }

    private static float Ease(float from, float to, float share) => from + (to - from) * Math.Clamp(share, 0, 1);
}

/// <summary>Converts directions in degrees: yaw 0 looks along z, and a positive pitch looks down.</summary>
internal static class CameraAngles
{
    public static Vector3 Forward(float yaw, float pitch)
    {
        (float sinYaw, float cosYaw) = MathF.SinCos(yaw * MathF.PI / 180);
        (float sinPitch, float cosPitch) = MathF.SinCos(pitch * MathF.PI / 180);
        return new Vector3(sinYaw * cosPitch, -sinPitch, cosYaw * cosPitch);
    }

    public static Quaternion Look(Vector3 direction) =>
        Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z),
            -MathF.Atan2(direction.Y, CGameUtility.Flat(direction).Length()), 0);
}
