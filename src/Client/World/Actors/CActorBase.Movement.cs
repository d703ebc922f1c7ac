namespace Tiv;

/// <summary>
/// Movement: in one direction until stopped, or along a path. Small differences to the server's position are corrected gradually,
/// and characters that overlap are pushed apart.
/// </summary>
internal abstract partial class CActorBase
{
    /// <summary>In seconds. Longer frames count as this long.</summary>
    private const float LongestStep = 1 / 13f;
    private const float c_fRotDamping = 4 * MathF.PI;
    private const float CorrectionSpeed = 10;
    private const float SnapDistance = 8;

    /// <summary>The share of a step that has to succeed. With less the character has run into something; with more it slides along an obstacle.</summary>
    private const float LeastProgress = 0.4f;

    private NavAgent? _agent;
    private Vector3 m_vKeepDir = Vector3.UnitZ;
    private Vector3 m_vCorrectPos;
    private Vector3 m_vReposOffset;
    private bool m_blIsMoved;

    public enum EMoveMode
    {
        Walk, Run, Grab,
    }

    /// <summary>In metres per second.</summary>
    public virtual float MoveSpeed { get; set; }
    public EMoveMode MoveMode { get; set; }
    public Vector3 m_vMoveDir { get; private set; }
    public Vector3 IsMovedDir { get; private set; }
    public bool IsMoving => m_vMoveDir != Vector3.Zero;
    public Dash? Dash { get; set; }
    public bool IsDash => Dash is { IsUnderWay: true };

    /// <summary>The character that a skill links to this one by pulling; 0 if there is none.</summary>
    public uint LINKED_TARGETOID { get; set; }
    public bool IsGrab => IsDash && LINKED_TARGETOID != 0;

    /// <summary>True if the character moved in the last frame.</summary>
    public bool IsMoved
    {
        get => m_blIsMoved;
        protected set
        {
            m_blIsMoved = value;
            IsMovedDir = value ? IsMovedDir : Vector3.Zero;
        }
    }

    /// <summary>True while the character walks. Standing characters are obstacles for others, except the one that the player is going to.</summary>
    public bool NavAgent
    {
        get => _walks;
        protected set
        {
            _walks = value;
            NavObstacle = !value && IsAlive && CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.IsAttackTarget(this)
                && !CActorMyPlayer.s_Instance.IsAttackerMonster(this)
                && !CActorMyPlayer.s_Instance.IsSelectedObject(this) && !CActorMyPlayer.IsQuestTarget(this);
        }
    }

    private bool _walks;

    public virtual void OnActorMove(Vector3 direction)
    {
        if (m_sActionInfo.m_eOn != EActionType.AT_NONE)
        {
            OnActionEnd();
        }
        m_vMoveDir = direction;
        m_vKeepDir = direction == Vector3.Zero ? m_vKeepDir : direction;
    }

    public virtual void OnActorStop()
    {
        m_vMoveDir = Vector3.Zero;
        ShowStanding();
    }

    public virtual void StopDashMoving() => Dash = null;

    /// <summary>Turns towards a point at once; the visible body follows gradually.</summary>
    public void LookAtTarget(Vector3 point)
    {
        float before = YawOf(Node);
        LookAtTargetDir(point);
        Node.Rotation = Turning.Towards(m_vKeepDir, Node.Rotation);
        LagBehind(before - YawOf(Node));
    }

    /// <summary>Turns towards a point during the next frames.</summary>
    public void LookAtTargetDir(Vector3 point) => m_vKeepDir = CGameUtility.FlatDirection(Node.Position, point);

    public override void SetRotation(float degrees)
    {
        base.SetRotation(degrees);
        m_vKeepDir = Vector3.Transform(Vector3.UnitZ, Node.Rotation);
    }

    /// <summary>Sets the position and drops any correction that was under way.</summary>
    public override void SetPosition(Vector3 position)
    {
        base.SetPosition(position);
        m_vCorrectPos = Vector3.Zero;
        RestingPose = "";
        StandOnFloor();
    }

    /// <summary>
    /// Puts the character on the exact ground, as the server only knows the height of whole cells. Does nothing if it is far above
    /// or below, because it flies or falls.
    /// </summary>
    private void StandOnFloor()
    {
        Vector3 at = Node.Position;
        if (Ground.FloorAt(at) is { } height && MathF.Abs(height - at.Y) < 1)
        {
            Node.Position = at with { Y = MathF.Max(height, LeastHeight) };
        }
    }

    /// <summary>The lowest height of the character, for those that swim.</summary>
    protected virtual float LeastHeight => float.MinValue;

    /// <summary>
    /// Corrects the position to the server's. Small differences are ignored, and over large ones the character jumps; others are
    /// corrected while it stands.
    /// </summary>
    public void CorrectSvrPos(Vector3 position, bool findHeight, float tolerance)
    {
        if (position == Node.Position
            || ((findHeight || position.Y <= CGameUtility.s_fEpsilon)
                && !CGameUtility.SamplePosition(position, out position, sampleAllowed: true)))
        {
            return;
        }
        float distance = Vector3.Distance(Node.Position, position);
        if (distance < tolerance)
        {
            return;
        }
        if (distance > SnapDistance || CGameUtility.HaveBarrierInPos(Node.Position, position))
        {
            SetPosition(position);
        }
        else if (!IsMoving && !IsTargetMoving)
        {
            m_vCorrectPos = CGameUtility.Flat(position - Node.Position);
        }
    }

    /// <summary>Corrects the position after a dash. Here the character jumps over small differences, and large ones are corrected gradually.</summary>
    public void CorrectDashPos(Vector3 position, float tolerance)
    {
        if (Vector3.Distance(Node.Position, position) < tolerance)
        {
            SetPosition(position);
        }
        else
        {
            m_vCorrectPos = CGameUtility.Flat(position - Node.Position);
        }
    }

    protected virtual void UpdateMove(float seconds)
    {
        if (!CGameManager.s_blInGameStart || m_sActionInfo.m_eOn == EActionType.AT_OPERATION || !float.IsFinite(seconds))
        {
            return;
        }
        seconds = Math.Min(seconds, LongestStep);
        if (IsTargetMoving)
        {
            WalkPath(seconds);
        }
        else
        {
            WalkDirection(seconds);
        }
        m_vReposOffset = Vector3.Zero;
    }

    private void WalkDirection(float seconds)
    {
        if (InViewport && m_Resource != null)
        {
            Turn(m_vKeepDir, seconds);
        }
        Vector3 way = m_vMoveDir * seconds * MoveSpeed + CalcExtraMove(seconds);
        IsMoved = way != Vector3.Zero;
        if (NavAgent != IsMoved)
        {
            NavAgent = IsMoved;
        }
        if (IsMoved)
        {
            float moved = Step(way);
            if (IsMyPlayer && IsMoving)
            {
                CActorMyPlayer.s_Instance.OnActorMoveLock(moved < way.Length() * LeastProgress);
            }
        }
    }

    /// <summary>Moves by one step and returns how far the character really got. Steps longer than it could walk are ignored.</summary>
    private float Step(Vector3 way)
    {
        float length = way.Length();
        if (length <= CGameUtility.s_fEpsilon || length >= MoveSpeed)
        {
            return length;
        }
        IsMovedDir = way / length;
        Vector3 before = Node.Position;
        if (IsMyPlayer)
        {
            _agent!.Move(way); // the player's own character moves properly even while a window covers the world
        }
        else if (!InViewport || _agent!.Move(way) == Vector3.Zero)
        {
            Node.Position = before + way; // others are out of view, or locked in where the server wants them to go
        }
        StandOnFloor();
        return CGameUtility.Flat(Node.Position - before).Length();
    }

    private void Turn(Vector3 direction, float seconds) =>
        Node.Rotation = Quaternion.Slerp(Node.Rotation, Turning.Towards(direction, Node.Rotation), Math.Min(1, seconds * c_fRotDamping));

    private Vector3 CalcExtraMove(float seconds)
    {
        if (IsMoved)
        {
            PushApart();
        }
        return TakeFrom(ref m_vReposOffset, MoveSpeed * seconds) + TakeFrom(ref m_vCorrectPos, CorrectionSpeed * seconds);
    }

    private static Vector3 TakeFrom(ref Vector3 rest, float most)
    {
        Vector3 part = CGameUtility.Direction(rest) * Math.Min(most, rest.Length());
        rest = part == Vector3.Zero ? part : rest - part;
        return part;
    }

    /// <summary>Pushes this character away from others that it overlaps.</summary>
    private void PushApart()
    {
        if (this is CActorPet || !InViewport)
        {
            return;
        }
        foreach (CActorBase other in CResManager.s_Instance.ActorsInView)
        {
            float reach = m_fBBoxRadius + other.m_fBBoxRadius;
            Vector3 way = CGameUtility.Flat(Node.Position - other.Node.Position);
            if (way.LengthSquared() < reach * reach && !ReferenceEquals(other, this) && other is { IsAlive: true } and not CActorPet)
            {
                m_vReposOffset += CGameUtility.Direction(way) * (reach - way.Length());
            }
        }
    }
}
