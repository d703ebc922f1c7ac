namespace Tiv;

/// <summary>Walks to a thing and bends down for it, or works at it for its time.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float Reach = 1;

    /// <summary>Nobody takes a step for less.</summary>
    private const float BesideEnough = 0.2f;

    /// <summary>An item is asked for that long after the player has begun to bend down.</summary>
    private const float PickTime = 0.4f;

    private Work _work;

    /// <summary>What lies with the thing that was touched, and is picked up after it.</summary>
    private Queue<uint>? _heap;

    /// <summary>What the player worked at as the line broke, and as what it was told by then.</summary>
    private (uint Map, uint Thing, CEnterInteraction? Told) _leftWork;

    private record struct Work(CObjectBase? Target, float Time, float Passed, bool WentBeside, bool Begun, bool Asked);

    /// <summary>What the player works at, and how far it has come, 0 to 1. For the bar.</summary>
    public (CObjectInteraction Target, float Done)? Operation =>
        _work is { Begun: true, Time: > 0, Target: CObjectInteraction thing } ? (thing, Math.Clamp(_work.Passed / _work.Time, 0, 1)) : null;

    public void OnPickUpBegin(CDropitemBase target) => BeginWork(target, 0);

    public void OnPickUpEnd(CDropitemBase target)
    {
        if (_work.Target == target)
        {
            FinishWork();
        }
    }

    /// <summary>After the first, the others of its kind around it, the nearest first.</summary>
    public void PickUpHeap(CDropitemBase first)
    {
        List<CDropitemBase> things = [];
        CResManager.s_Instance.GetDropitemList(things, isInViewport: false, first);
        _heap = new Queue<uint>(things.Where(thing => thing.IsInHeapOf(first)).OrderBy(thing => Vector3.Distance(thing.Node.Position, first.Node.Position)).Select(static thing => thing.m_nID));
    }

    /// <param name="target">What is worked at.</param>
    /// <param name="id">Its number.</param>
    /// <param name="time">Seconds; 0 is done at once.</param>
    public void OnOperateBegin(CObjectInteraction target, uint id, float time) => BeginWork(target, time);

    /// <summary>Others see how it bends down and works.</summary>
    public override void OnActionBegin(EActionType type, uint index)
    {
        base.OnActionBegin(type, index);
        if (ActionType != EActionType.AT_NONE)
        {
            CNetHandler.s_Instance.cs_zone_player_action_req((int)type, index);
        }
    }

    /// <summary>Shows a feeling to everybody around.</summary>
    public void Emote(int emoticon)
    {
        OnActionBegin(EActionType.AT_SOCIAL, (uint)emoticon);
        if (!CMapManager.s_Instance.IsNotPlayerInfo)
        {
            CNetHandler.s_Instance.cs_zone_player_action_req((int)EActionType.AT_SOCIAL, (uint)emoticon);
        }
    }

    /// <summary>The server would take back every step. What the player worked at is begun anew as soon as the world tells of it again.</summary>
    public void OnLineLost()
    {
        if (_work is { Target: CObjectInteraction { EnterInteraction: { } told } thing, Asked: false })
        {
            _leftWork = (CMapManager.s_Instance.MapID, thing.m_nID, told);
        }
        ResetControl(resetAttackTarget: false);
    }

    private void ResumeWork()
    {
        if (_leftWork.Told == null)
        {
            return;
        }
        if (Intent != EIntent.Stand || IsMoving || IsTargetMoving || _leftWork.Map != CMapManager.s_Instance.MapID)
        {
            _leftWork = default; // the later wish counts
        }
        else if (CResManager.s_Instance.FindInteractionObject(_leftWork.Thing) is { CanInteraction: true } thing && thing.EnterInteraction != _leftWork.Told)
        {
            _leftWork = default;
            thing.OnPicking();
        }
    }

    /// <summary>Without a result; also when the server refuses.</summary>
    public void EndWork()
    {
        _heap = null;
        if (_work.Target is not null)
        {
            bool shown = _work.Begun;
            _work = default;
            if (shown && ActionType is EActionType.AT_PICKUP or EActionType.AT_OPERATION)
            {
                if (ActionType == EActionType.AT_OPERATION)
                {
                    CNetHandler.s_Instance.cs_zone_player_action_req((int)ActionType, 0); // others would see it go on
                }
                OnActionEnd();
            }
        }
    }

    /// <summary>What was asked for is done: the heap goes on, each thing once.</summary>
    private void FinishWork()
    {
        Queue<uint>? heap = _work.Asked && !HaveAttackTarget() && !IsNextSkill() ? _heap : null; // the later wish counts
        EndWork();
        while (heap?.TryDequeue(out uint id) == true)
        {
            if (CResManager.s_Instance.FindDropitem(id) is { IsAlive: true } next)
            {
                _heap = next.PickUp() ? heap : null;
                return;
            }
        }
    }

    private void BeginWork(CObjectBase target, float time)
    {
        if (_work.Target != target || target == null)
        {
            ResetTarget(true);
            SelectedObject(target);
            _work = new Work(target, time, 0, WentBeside: false, Begun: false, Asked: false);
        }
    }

    private void UpdateWork(float seconds)
    {
        ResumeWork();
        if (_work.Target is not { } target)
        {
            return;
        }
        if (target == null || !IsAlive || !target.IsAlive && !_work.Asked)
        {
            EndWork();
            if (IsAlive && target is CObjectInteraction && target != null)
            {
                CNotice.Refuse(CLocalization.GetValue("msg_object_taken"));
            }
        }
        else if (_work.Begun)
        {
            GoOn(target, seconds);
        }
        else if (!IsMoving && !IsTargetMoving && (CanMove || (IsFixPosition && CanNoStateMove)))
        {
            Approach(target);
        }
    }

    /// <summary>Left or right of what grows there, as the camera sees it: from before it one would hide it, and seem to stand in it.</summary>
    private bool GoBeside(CObjectBase target)
    {
        if (_work.WentBeside || IsFixPosition || target is not CObjectInteraction { IsObstacle: false } || !CMainCamera.HasInstance)
        {
            return false;
        }
        _work.WentBeside = true;
        Vector3 across = Vector3.Cross(Vector3.UnitY, CGameUtility.FlatDirection(CMainCamera.s_Instance.GetCameraPos(), CMainCamera.s_Instance.GetCameraTargetPos()));
        float side = Vector3.Dot(Node.Position - target.Node.Position, across) < 0 ? -1 : 1;
        Vector3 place = target.Node.Position + side * (Reach / 2 + m_fBBoxRadius + target.m_fBBoxRadius) * across;
        return Navigation.Ground?.IsOpen(place) == true && MoveTargetPosition(place, BesideEnough, findPath: false) != ETargetMoving.TM_NONE;
    }

    private void Approach(CObjectBase target)
    {
        if (GoBeside(target))
        {
            return;
        }
        float distance = CGameUtility.Flat(target.Node.Position - Node.Position).Length() - m_fBBoxRadius - target.m_fBBoxRadius;
        if (distance > Reach)
        {
            if (IsFixPosition)
            {
                EndWork();
            }
            else if (MoveTargetPosition(target.Node.Position, Reach / 2 + m_fBBoxRadius + target.m_fBBoxRadius, findPath: false) == ETargetMoving.TM_NONE)
            {
                EndWork(); // there is no way
                (target as CDropitemBase)?.IsOutOfReach = true;
            }
            return;
        }
        LookAtTarget(target.Node.Position);
        bool picks = target is CDropitemBase;
        if (picks || _work.Time > 0)
        {
            OnActionBegin(picks ? EActionType.AT_PICKUP : EActionType.AT_OPERATION, picks ? 0u : 1u);
        }
        float movement = picks ? Math.Max(0, AniLength(PickUp)) : _work.Time;
        _work = _work with { Begun = true, Time = movement };
    }

    private void GoOn(CObjectBase target, float seconds)
    {
        _work.Passed += seconds;
        if (IsMoving || IsTargetMoving)
        {
            EndWork();
            return;
        }
        float ask = target is CDropitemBase ? Math.Min(PickTime, _work.Time) : _work.Time;
        if (!_work.Asked && _work.Passed >= ask)
        {
            _work.Asked = true;
            (target as CDropitemBase)?.OnInteraction();
            (target as CObjectInteraction)?.OnInteraction();
        }
        if (_work.Passed >= _work.Time)
        {
            FinishWork();
        }
    }
}
