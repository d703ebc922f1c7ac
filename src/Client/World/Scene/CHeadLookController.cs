namespace Tiv;

/// <summary>Lets a figure in a window look at the player while it is only standing.</summary>
internal sealed class CHeadLookController : Component
{
    private const float ReturnSpeed = 200;

    private readonly List<string> m_listApplyAnimation = [];
    private Node? m_Target;
    private string _head = "";
    private float m_fLookStartDelay;
    private float m_fLookStartTick;

    /// <summary>How far the head is turned to the side and up, in degrees.</summary>
    private Vector2 _look;

    public float m_fLookSpeed { get; set; } = 5;
    public float m_fDotDegree { get; set; } = 65;

    /// <summary>In degrees. The figure doesn't look at points farther to the side.</summary>
    public float m_fLimitDegree { get; set; } = 150;
    public float HeadHeight { get; set; } = 1.7f;
    public bool Enable { get; set; } = true;
    public Camera? m_Camera { get; set; }

    /// <summary>Prepares the figure. False if the model has no such bone.</summary>
    public bool SetHeadLookController(Node? target, Camera? camera, string headBone, float startDelay)
    {
        if (target == null || string.IsNullOrEmpty(headBone))
        {
            return false;
        }
        m_Camera = camera;
        m_Target = target;
        _head = headBone;
        m_fLookStartDelay = startDelay;
        m_fLookStartTick = 0;
        return target.GetBelow<Animator>()?.Skeleton?.IndexOf(headBone) >= 0;
    }

    /// <summary>The figure only looks around during these animations.</summary>
    public void AddApplyAnimation(string name) => m_listApplyAnimation.AddNotOverlap(name);

    protected override void OnLateFrame()
    {
        if (m_Camera == null || m_Target == null || m_Target.Parent?.Get<CActorAnimation>() is not { } animation
            || m_Target.GetBelow<Animator>() is not { } animator)
        {
            return;
        }
        bool rests = m_listApplyAnimation.Exists(animation.IsAnimationPlaying);
        if (rests && Enable && m_fLookStartTick < m_fLookStartDelay)
        {
            m_fLookStartTick += Clock.Delta;
            return;
        }
        Vector3 way = m_Camera.Node.Position - m_Target.Position - new Vector3(0, HeadHeight * m_Target.LocalScale.Y, 0);
        if (rests && Enable && Aim(Vector3.Transform(way, Quaternion.Inverse(m_Target.Rotation)), m_fDotDegree, m_fLimitDegree) is { } goal)
        {
            _look += (goal - _look) * Math.Min(1, Clock.Delta * m_fLookSpeed);
        }
        else
        {
            float step = ReturnSpeed * Clock.Delta;
            _look = _look.Length() > step ? _look - Vector2.Normalize(_look) * step : Vector2.Zero;
            m_fLookStartTick = rests || _look != Vector2.Zero ? m_fLookStartTick : 0;
        }
        const float Radians = MathF.PI / 180;
        Quaternion turn = _look == Vector2.Zero
            ? Quaternion.Identity
            : Quaternion.CreateFromYawPitchRoll(_look.X * Radians, -_look.Y * Radians, 0);
        animator.Turn(_head, turn);
    }

    protected override void OnHidden()
    {
        _look = Vector2.Zero;
        m_Target.Alive()?.GetBelow<Animator>()?.Turn(_head, Quaternion.Identity);
    }

    /// <summary>The angles to a point, to the side and up, limited to what a neck allows. Null if the point is behind the head.</summary>
    public static Vector2? Aim(Vector3 point, float most, float limit)
    {
        const float Degrees = 180 / MathF.PI;
        float flat = CGameUtility.Flat(point).Length();
        var look = new Vector2(MathF.Atan2(point.X, point.Z), MathF.Atan2(point.Y, flat)) * Degrees;
        float angle = MathF.Acos(Math.Clamp(CGameUtility.Direction(point).Z, -1, 1)) * Degrees;
        return angle >= limit ? null : look.Length() > most ? Vector2.Normalize(look) * most : look;
    }
}
