namespace Tiv;

/// <summary>Picking up items and using objects: the character walks there, bends down or works for a while.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float Reach = 1;

    /// <summary>In metres. The character doesn't take a step aside for less.</summary>
    private const float BesideEnough = 0.2f;

    /// <summary>In seconds. The item is requested this long after the character begins to bend down.</summary>
    private const float PickTime = 0.4f;

    /// <summary>The object that the character worked at when the connection was lost, and its last announced state.</summary>
    private (uint Map, uint Thing, CEnterInteraction? Told) _leftWork;

    /// <summary>The object that the character works at, and the share that is done, from 0 to 1. For the progress bar.</summary>
    public (CObjectInteraction Target, float Done)? Operation =>
        Wish.Work is { Begun: true, Time: > 0, On: CObjectInteraction thing } work
            ? (thing, Math.Clamp(work.Passed / work.Time, 0, 1)) : null;

    public void OnPickUpBegin(CDropitemBase target) => BeginWork(target, 0);

    public void OnPickUpEnd(CDropitemBase target)
    {
        if (Wish.Work?.On == target)
        {
            FinishWork();
        }
    }

    /// <summary>After the first item, also picks up the others of its kind around it, nearest first.</summary>
    public void PickUpHeap(CDropitemBase first)
    {
        List<CDropitemBase> things = [];
        CResManager.s_Instance.GetDropitemList(things, isInViewport: false, first);
        Wish.Work?.Heap = new Queue<uint>(things.Where(thing => thing.IsInHeapOf(first))
            .OrderBy(thing => Vector3.Distance(thing.Node.Position, first.Node.Position))
            .Select(static thing => thing.m_nID));
    }

    /// <param name="target">The object to use.</param>
    /// <param name="id">The object's number.</param>
    /// <param name="time">How long it takes, in seconds; 0 means at once.</param>
    public void OnOperateBegin(CObjectInteraction target, uint id, float time) => BeginWork(target, time);

    /// <summary>Also tells the server, so that others see the character bend down or work.</summary>
    public override void OnActionBegin(EActionType type, uint index)
    {
        base.OnActionBegin(type, index);
        if (ActionType != EActionType.AT_NONE)
        {
            CNetHandler.s_Instance.cs_zone_player_action_req((int)type, index);
        }
    }

    /// <summary>Shows an emote to everybody around.</summary>
    public void Emote(int emoticon)
    {
        OnActionBegin(EActionType.AT_SOCIAL, (uint)emoticon);
        if (!CMapManager.s_Instance.IsNotPlayerInfo)
        {
            CNetHandler.s_Instance.cs_zone_player_action_req((int)EActionType.AT_SOCIAL, (uint)emoticon);
        }
    }

    /// <summary>
    /// The connection is lost: the character stops, as the server would undo every step. Work at an object begins again when the
    /// server next announces that object.
    /// </summary>
    public void OnLineLost()
    {
        if (Wish.Work is { On: CObjectInteraction { EnterInteraction: { } told } thing, Asked: false })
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
        if (Wish.First != EIntent.Stand || IsMoving || IsTargetMoving || _leftWork.Map != CMapManager.s_Instance.MapID)
        {
            _leftWork = default; // the player has begun something else meanwhile
        }
        else if (CResManager.s_Instance.FindInteractionObject(_leftWork.Thing) is { CanInteraction: true } thing
            && thing.EnterInteraction != _leftWork.Told)
        {
            _leftWork = default;
            thing.OnPicking();
        }
    }

    /// <summary>Ends the work without a result, also if the server refuses it.</summary>
    public void EndWork()
    {
        if (Wish.Work != null)
        {
            Wish = Wish with { Work = null };
        }
    }

    private void ShowWorkEnded()
    {
        if (ActionType == EActionType.AT_OPERATION)
        {
            CNetHandler.s_Instance.cs_zone_player_action_req((int)ActionType, 0); // else others would see the character work on
        }
        if (ActionType is EActionType.AT_PICKUP or EActionType.AT_OPERATION)
        {
            OnActionEnd();
        }
    }

    /// <summary>The work is done. If it was the first item of a heap, the next one is picked up.</summary>
    private void FinishWork()
    {
        Queue<uint>? heap = Wish is { Work: { Asked: true } work, Use: null, Against: null } ? work.Heap : null;
        EndWork();
        while (heap?.TryDequeue(out uint id) == true)
        {
            if (CResManager.s_Instance.FindDropitem(id) is { IsAlive: true } next)
            {
                if (next.PickUp())
                {
                    Wish.Work?.Heap = heap;
                }
                return;
            }
        }
    }

    private void BeginWork(CObjectBase target, float time)
    {
        if (Wish.Work?.On != target)
        {
            Wish = new Wish
            {
                Work = new Wish.Errand(target, time),
                Selected = CanSelect(target) ? target : null,
                MoveTower = Wish.MoveTower,
            };
        }
    }

    /// <summary>Ends the work if its object has gone or the character has moved away.</summary>
    private void GiveUpWork()
    {
        if (Wish.Work is not { } work)
        {
            return;
        }
        bool isGone = work.On == null || (!work.On.IsAlive && !work.Asked);
        if (isGone || !IsAlive || (work.Begun && (IsMoving || IsTargetMoving)))
        {
            EndWork();
        }
        if (isGone && IsAlive && work.On.Alive() is CObjectInteraction)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_object_taken"));
        }
    }

    private void WorkOn(Wish.Errand work, float seconds)
    {
        if (!work.Begun)
        {
            if (!IsMoving && !IsTargetMoving && (CanMove || (IsFixPosition && CanNoStateMove)))
            {
                Approach(work);
            }
            return;
        }
        work.Passed += seconds;
        float ask = work.On is CDropitemBase ? Math.Min(PickTime, work.Time) : work.Time;
        if (!work.Asked && work.Passed >= ask)
        {
            work.Asked = true;
            (work.On as CDropitemBase)?.OnInteraction();
            (work.On as CObjectInteraction)?.OnInteraction();
        }
        if (work.Passed >= work.Time)
        {
            FinishWork();
        }
    }

    /// <summary>
    /// Walks to the left or right of a plant to gather, as seen by the camera. In front of it the character would hide the plant
    /// and seem to stand in it.
    /// </summary>
    private bool GoBeside(Wish.Errand work)
    {
        CObjectBase target = work.On;
        if (work.WentBeside || IsFixPosition || target is not CObjectInteraction { IsObstacle: false } || !CMainCamera.HasInstance)
        {
            return false;
        }
        work.WentBeside = true;
        Vector3 across = Vector3.Cross(Vector3.UnitY,
            CGameUtility.FlatDirection(CMainCamera.s_Instance.GetCameraPos(), CMainCamera.s_Instance.GetCameraTargetPos()));
        float side = Vector3.Dot(Node.Position - target.Node.Position, across) < 0 ? -1 : 1;
        Vector3 place = target.Node.Position + side * (Reach / 2 + m_fBBoxRadius + target.m_fBBoxRadius) * across;
        return Navigation.Ground?.IsOpen(place) == true
            && MoveTargetPosition(place, BesideEnough, findPath: false) != ETargetMoving.TM_NONE;
    }

    /// <summary>Walks right to the seat, and then looks where it does.</summary>
    private void SitDown(Wish.Errand work)
    {
        if (CGameUtility.Flat(work.On.Node.Position - Node.Position).Length() > BesideEnough)
        {
            if (MoveTargetPosition(work.On.Node.Position, 0, findPath: false) == ETargetMoving.TM_NONE)
            {
                EndWork(); // there is no way
            }
            return;
        }
        SetRotation(YawOf(work.On.Node));
        (work.Begun, Sits) = (true, true);
    }

    private void Approach(Wish.Errand work)
    {
        if (GoBeside(work))
        {
            return;
        }
        CObjectBase target = work.On;
        if (target is CObjectInteraction { IsSeat: true })
        {
            SitDown(work);
            return;
        }
        float distance = CGameUtility.Flat(target.Node.Position - Node.Position).Length() - m_fBBoxRadius - target.m_fBBoxRadius;
        if (distance > Reach)
        {
            if (IsFixPosition)
            {
                EndWork();
            }
            else if (MoveTargetPosition(target.Node.Position, Reach / 2 + m_fBBoxRadius + target.m_fBBoxRadius, findPath: false)
                == ETargetMoving.TM_NONE)
            {
                EndWork(); // there is no way
                (target as CDropitemBase)?.IsOutOfReach = true;
            }
            return;
        }
        LookAtTarget(target.Node.Position);
        bool picks = target is CDropitemBase;
        if (picks || work.Time > 0)
        {
            OnActionBegin(picks ? EActionType.AT_PICKUP : EActionType.AT_OPERATION, picks ? 0u : 1u);
        }
        (work.Begun, work.Time) = (true, picks ? Math.Max(0, AniLength(PickUp)) : work.Time);
    }
}
