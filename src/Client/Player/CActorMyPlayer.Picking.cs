namespace Tiv;

/// <summary>Touches of the world: the first selects, the second acts; on the ground, the player walks there.</summary>
internal sealed partial class CActorMyPlayer
{
    private const string MovePoint = "Effects/Etc/MovePoint";
    private const float MovePointTime = 10;
    private const float RayLength = 100;
    private const float ArmsLength = 2;

    private readonly List<Hit> _hits = [];

    public void OnPicking(Vector2 touch)
    {
        if (IsDash || !CMainCamera.HasInstance)
        {
            return;
        }
        Ray ray = CMainCamera.s_Instance.GetCamera().ScreenRay(touch);
        foreach (CObjectBase thing in Touched(ray, WorldLayer.InGameActor, WorldLayer.InGameObject))
        {
            if (!thing.IsTargeting || !thing.IsAlive)
            {
                return;
            }
            if (Touch(thing))
            {
                return;
            }
        }
        if (Inited && IsAlive && !IsReacting && m_fSendAttackReqDelay == 0
            && CGameUtility.NavMeshRaycast(ray, RayLength, 1, out Vector3 point)
            && CMapManager.HasInstance && CMapManager.s_Instance.GetCellMovable(point, onlyMap: true, portal: true))
        {
            WalkTo(point);
        }
    }

    /// <summary>A finger that passes over somebody selects them.</summary>
    public void OnSwiping(Vector2 touch, bool began)
    {
        if (began)
        {
            DeselectedObject(m_SelectedObject);
        }
        Ray ray = CMainCamera.s_Instance.GetCamera().ScreenRay(touch);
        foreach (CObjectBase thing in Touched(ray, WorldLayer.InGameActor))
        {
            if (thing.IsTargeting && thing.IsAlive && thing != this && !IsSelectedObject(thing) && !IsAttackTarget(thing))
            {
                SelectedObject(thing);
            }
        }
    }

    /// <summary>False for what the touch goes through.</summary>
    private bool Touch(CObjectBase thing)
    {
        switch (thing)
        {
            case CObjectDestroy when CMapManager.On(EMapType.MT_WORLDBOSS):
                return false;
            case CActorPlayer or CActorMonster or CActorNpcAction or CObjectDestroy:
                if (thing != this && SelectedObject(thing))
                {
                    GoForIt(thing);
                }
                return true;
            case CActorNpcNormal:
                SelectedObject(thing);
                thing.OnPicking();
                return true;
            case CObjectInteraction:
                if (SelectedObject(thing))
                {
                    thing.OnPicking();
                }
                return true;
            case CDropitemBase:
                thing.OnPicking();
                return true;
            default:
                return false;
        }
    }

    private void GoForIt(CObjectBase thing)
    {
        if (thing is CActorPlayer)
        {
            SelectedAgain.Raise();
            if (!IsAttackTarget(thing))
            {
                return; // it was about them, not about the fight
            }
        }
        if (thing is CActorMonster && HaveAttackTarget())
        {
            SetMonsterImmediatelyAttack(thing);
        }
        if (ProcessAuto == EAutoType.AT_NONE && CanMove && !CheckValidAttack(GetAttackTarget(), 0))
        {
            MoveToAttackTarget();
        }
        if (thing is CActorNpcAction && CMapManager.IsSiegeWarMap && m_nTeam == 1)
        {
            thing.OnPicking();
        }
    }

    /// <summary>Somebody whom the player has found on the map of this place.</summary>
    public void Visit(Vector3 person) => WalkTo(person, ArmsLength, findPath: true);

    private void WalkTo(Vector3 point, float stopping = 0, bool findPath = false)
    {
        if (!COption.SelectTargetKeep && ProcessAuto == EAutoType.AT_NONE)
        {
            ResetAttackTarget();
            EndWork();
        }
        if (IsFixPosition)
        {
            return;
        }
        NoteInput(walks: false);
        MoveAttackPos.Reset();
        m_sNextSkill.Reset(); // the later wish counts
        DeleteMoveMark();
        m_MoveTargetFx = CResManager.s_Instance.AddFX(MovePoint, MovePointTime, point, Quaternion.Identity);
        if (CanMove)
        {
            m_vPrevMoveDir = OnGround(point);
            MoveTargetPosition(point, stopping, findPath);
        }
        m_fUpdateMoveTick = 0;
        if (Pursuit is Pursuit.Quest)
        {
            Rest();
        }
    }

    private IEnumerable<CObjectBase> Touched(Ray ray, params int[] layers)
    {
        Collision.Cast(ray, RayLength, WorldLayer.Mask(layers), _hits);
        foreach (Hit hit in _hits.ToArray())
        {
            if (hit.Collider.Node.GetAbove<CObjectBase>() is { } thing)
            {
                yield return thing;
            }
        }
    }
}
