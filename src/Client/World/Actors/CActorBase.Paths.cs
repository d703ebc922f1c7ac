namespace Tiv;

/// <summary>The path to a goal, corner by corner.</summary>
internal abstract partial class CActorBase
{
    private const float StallTime = 0.2f;
    private const float StallDecay = 0.3f;
    private const float Slowest = 0.1f;

    private readonly List<Vector3> m_listPath = [];
    private readonly Queue<Vector3> m_queNextMoveTarget = [];
    private int m_nCurPath;
    private float m_fTargetMovingStuckTime;
    private float m_fNextStoppingDistance;

    public enum ETargetMoving
    {
        TM_NONE, TM_PATH,
    }

    /// <summary>The last goal, so that the player's control can search the way again.</summary>
    protected (Vector3 Target, float Stopping, bool FindPath) LastMove { get; private set; }

    public ETargetMoving TargetMoving { get; private set; }
    public bool IsTargetMoving => TargetMoving != ETargetMoving.TM_NONE;

    /// <param name="target">The goal.</param>
    /// <param name="stopping">How far in front of the goal to stop.</param>
    /// <param name="findPath">True to use the map's points for long ways, if it has any.</param>
    public virtual ETargetMoving MoveTargetPosition(Vector3 target, float stopping, bool findPath)
    {
        ResetPath();
        Vector3[]? route = findPath ? GetMapPath(target) : null;
        route = route is { Length: > 1 } ? route : CGameUtility.CalculatePath(Node.Position, target, strolls: !IsDash);
        if (route is not { Length: > 1 })
        {
            return TargetMoving;
        }
        m_listPath.AddRange(route[1..]);
        float rest = Vector3.Distance(m_listPath[^1], target);
        PathEnd.Shorten(m_listPath, Node.Position, rest <= stopping ? stopping - rest : 0);
        if (m_listPath.Count > 0)
        {
            LastMove = (target, stopping, findPath);
            BeginPath();
        }
        return TargetMoving;
    }

    /// <summary>Goes to several places, one after the other.</summary>
    public ETargetMoving MoveTargetPosition(Vector3[] targets, float stopping)
    {
        m_queNextMoveTarget.Clear();
        if (targets.Length > 0
            && MoveTargetPosition(targets[0], targets.Length == 1 ? stopping : 0, findPath: false) != ETargetMoving.TM_NONE)
        {
            targets[1..].Each(m_queNextMoveTarget.Enqueue);
            m_fNextStoppingDistance = stopping;
        }
        return TargetMoving;
    }

    /// <summary>Follows a path from the server without checking it. Hearing of the same path again changes nothing.</summary>
    public ETargetMoving MoveTargetTrustPath(Vector3[] corners)
    {
        if (m_sActionInfo.m_eOn != EActionType.AT_NONE)
        {
            OnActionEnd();
        }
        if (PathEnd.IsSame(m_listPath, corners))
        {
            return TargetMoving;
        }
        ResetPath();
        m_queNextMoveTarget.Clear();
        m_listPath.AddRange(corners);
        if (corners.Length > 0)
        {
            if (m_sAttackInfo.m_blOn && !IsDash)
            {
                OnAttackEnd(); // the weapon has struck already, and the last pose must not slide along
            }
            BeginPath();
        }
        return TargetMoving;
    }

    public virtual void StopTargetMoving()
    {
        ResetPath();
        NavAgent = false;
        m_queNextMoveTarget.Clear();
        SetRotation(YawOf(Node));
        ShowStanding();
    }

    public float GetTargetMovingRemainDist()
    {
        float length = 0;
        Vector3 from = Node.Position;
        for (int i = m_nCurPath; i < m_listPath.Count; i++)
        {
            length += Vector3.Distance(from, m_listPath[i]);
            from = m_listPath[i];
        }
        return length;
    }

    /// <summary>The remaining corners; null if the character isn't following a path.</summary>
    public Vector3[]? GetMoveTargetPath() => IsTargetMoving ? [.. m_listPath[m_nCurPath..]] : null;

    public Vector3 GetMoveTargetDestination() => IsTargetMoving ? m_listPath[^1] : Node.Position;

    private void BeginPath()
    {
        TargetMoving = ETargetMoving.TM_PATH;
        NavAgent = true;
    }

    private void ResetPath()
    {
        TargetMoving = ETargetMoving.TM_NONE;
        m_listPath.Clear();
        m_nCurPath = 0;
        m_fTargetMovingStuckTime = 0;
        m_vMoveDir = Vector3.Zero;
        LastMove = default;
    }

    private void WalkPath(float seconds)
    {
        Vector3 before = Node.Position;
        float left = seconds * MoveSpeed;
        Vector3 way = Vector3.Zero;
        if (left <= CGameUtility.s_fEpsilon || !PathEnd.Advance(m_listPath, ref m_nCurPath, before, left, out way))
        {
            Step(way); // the rest of the way; on a slow computer it may be longer than what counts as arrived
            IsMoved = false;
            WalkOn();
            return;
        }
        Turn(way, seconds);
        Step(way + Aside(CalcExtraMove(seconds), way));
        IsMoved = Vector3.Distance(before, Node.Position) > Slowest * way.Length();
        if (IsMoved)
        {
            m_fTargetMovingStuckTime = Math.Max(0, m_fTargetMovingStuckTime - StallDecay * seconds);
        }
        else if ((m_fTargetMovingStuckTime += seconds) >= StallTime)
        {
            m_fTargetMovingStuckTime = 0;
            OnStuck();
        }
    }

    /// <summary>
    /// The part of a push across the way. Pushed back, a walking character would hardly advance; pushed forward by a great
    /// creature, it would be faster than the server allows and be sent back.
    /// </summary>
    private static Vector3 Aside(Vector3 push, Vector3 way) => push - Vector3.Dot(push, way) / way.LengthSquared() * way;

    private void WalkOn()
    {
        if (m_queNextMoveTarget.TryDequeue(out Vector3 next))
        {
            MoveTargetPosition(next, m_queNextMoveTarget.Count == 0 ? m_fNextStoppingDistance : 0, findPath: false);
        }
        else
        {
            StopTargetMoving();
        }
    }

    private void OnStuck()
    {
        if (m_blIsLocalObject && m_nCurPath + 1 < m_listPath.Count)
        {
            m_nCurPath++;
        }
        else if (IsMyPlayer && GetTargetMovingRemainDist() > m_fBBoxHeight)
        {
            CActorMyPlayer.s_Instance.UpdateMoveTargetPosition = true;
        }
        else
        {
            StopTargetMoving();
        }
    }
}
