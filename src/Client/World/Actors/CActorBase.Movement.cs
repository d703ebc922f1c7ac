namespace Tiv;

/// <summary>
/// Walks: in a direction until it is stopped, or along the corners of a path. Servers correct the place softly; those who
/// stand close are pushed apart.
/// </summary>
internal abstract partial class CActorBase
{
    /// <summary>Slow frames count no longer than this.</summary>
    private const float LongestStep = 1 / 13f;
    private const float c_fRotDamping = 4 * MathF.PI;
    private const float CorrectionSpeed = 10;
    private const float SnapDistance = 8;

    /// <summary>Of the way that was asked for: whoever gets less runs into something, whoever gets more slides along it.</summary>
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

    /// <summary>Units a second.</summary>
    public virtual float MoveSpeed { get; set; }
    public EMoveMode MoveMode { get; set; }
    public Vector3 m_vMoveDir { get; private set; }
    public Vector3 IsMovedDir { get; private set; }
    public bool IsMoving => m_vMoveDir != Vector3.Zero;
    public Dash? Dash { get; set; }
    public bool IsDash => Dash is { IsUnderWay: true };

    /// <summary>Pulled or pulling by a skill; 0 for nobody.</summary>
    public uint LINKED_TARGETOID { get; set; }
    public bool IsGrab => IsDash && LINKED_TARGETOID != 0;

    /// <summary>In the last frame.</summary>
    public bool IsMoved
    {
        get => m_blIsMoved;
        protected set
        {
            m_blIsMoved = value;
            IsMovedDir = value ? IsMovedDir : Vector3.Zero;
        }
    }

    /// <summary>On its way. Who stands is an obstacle for the others, except for the player who goes for them.</summary>
    public bool NavAgent
    {
        get => _walks;
        protected set
        {
            _walks = value;
            NavObstacle = !value && IsAlive && CActorMyPlayer.HasInstance && !CActorMyPlayer.s_Instance.IsAttackTarget(this)
                && !CActorMyPlayer.s_Instance.IsAttackerMonster(this) && !CActorMyPlayer.s_Instance.IsSelectedObject(this) && !CActorMyPlayer.IsQuestTarget(this);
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

    /// <summary>Turns at once; its body is seen to follow.</summary>
    public void LookAtTarget(Vector3 point)
    {
        float before = YawOf(Node);
        LookAtTargetDir(point);
        Node.Rotation = Turning.Towards(m_vKeepDir, Node.Rotation);
        LagBehind(before - YawOf(Node));
    }

    /// <summary>Turns in the next frames.</summary>
    public void LookAtTargetDir(Vector3 point) => m_vKeepDir = CGameUtility.FlatDirection(Node.Position, point);

    public override void SetRotation(float degrees)
    {
        base.SetRotation(degrees);
        m_vKeepDir = Vector3.Transform(Vector3.UnitZ, Node.Rotation);
    }

    /// <summary>Whoever is set somewhere has nothing left to make up for.</summary>
    public override void SetPosition(Vector3 position)
    {
        base.SetPosition(position);
        m_vCorrectPos = Vector3.Zero;
        StandOnFloor();
    }

    /// <summary>The server's heights are those of whole cells. Who flies or falls is left alone.</summary>
    private void StandOnFloor()
    {
        Vector3 at = Node.Position;
        if (Ground.FloorAt(at) is { } height && MathF.Abs(height - at.Y) < 1)
        {
            Node.Position = at with { Y = MathF.Max(height, LeastHeight) };
        }
    }

    /// <summary>Swimmers sink no deeper.</summary>
    protected virtual float LeastHeight => float.MinValue;

    /// <summary>The server's place. Small differences don't matter, large ones are jumped, others are made up for while standing.</summary>
    public void CorrectSvrPos(Vector3 position, bool findHeight, float tolerance)
    {
        if (position == Node.Position || ((findHeight || position.Y <= CGameUtility.s_fEpsilon) && !CGameUtility.SamplePosition(position, out position, sampleAllowed: true)))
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

    /// <summary>After a dash small differences are jumped.</summary>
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

    /// <summary>Answers how far it really got. Leaps that no walker could make are left out.</summary>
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
            _agent!.Move(way); // also while a window covers the world
        }
        else if (!InViewport || _agent!.Move(way) == Vector3.Zero)
        {
            Node.Position = before + way; // unseen, or shut in where the server wants to have it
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

    /// <summary>Only who moves gives way.</summary>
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
