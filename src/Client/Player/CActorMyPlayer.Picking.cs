namespace Tiv;

/// <summary>Clicks in the world: the first selects something, the second acts on it. A click on the ground lets the character walk there.</summary>
internal sealed partial class CActorMyPlayer
{
    private const string MovePoint = "Effects/Etc/MovePoint";
    private const float RayLength = 100;
    private const float ArmsLength = 2;

    /// <summary>The width of a finger, as a share of the picture's height. Around a click, rings of this width are searched.</summary>
    private const float Finger = 1 / 60f;

    /// <summary>In seconds. A second click on the same place within this time means the object that the first one selected.</summary>
    private const double Twice = 1.5;

    private (CObjectBase? Whom, Vector2 At, double Until) _chosen;

    /// <summary>
    /// How many rings around a click are searched: for any creature, for quest creatures outside a fight, and for the selected
    /// target, which may move between two clicks.
    /// </summary>
    private const int NearAny = 1, NearWanted = 3, NearChosen = 4;

    private readonly List<Hit> _hits = [];

    public void OnPicking(Vector2 touch)
    {
        if (IsDash || !CMainCamera.HasInstance || CNetHandler.s_Instance.IsOnStartMap)
        {
            return;
        }
        Camera camera = CMainCamera.s_Instance.GetCamera();
        if (_chosen.Whom is { IsAlive: true } meant && IsSelectedObject(meant)
            && Clock.RealNow < _chosen.Until && Vector2.Distance(touch, _chosen.At) < Finger * camera.Size.Y)
        {
            Touch(meant); // the first click may have moved the picture
            return;
        }
        CObjectBase? before = GetSelectedObject();
        Pick(touch, camera.ScreenRay(touch));
        _chosen = GetSelectedObject() is { } now && now != before ? (now, touch, Clock.RealNow + Twice) : default;
    }

    private void Pick(Vector2 touch, Ray ray)
    {
        foreach (CObjectBase thing in Touched(ray, WorldLayer.InGameActor, WorldLayer.InGameObject))
        {
            if (thing == this || thing is CActorMonster { IsAlive: false })
            {
                if (Touched(ray, WorldLayer.InGameObject).OfType<CDropitemBase>().FirstOrDefault(static item => item.IsAlive) is { } hidden)
                {
                    Touch(hidden); // dropped items lie next to a fallen creature or at the character's feet
                }
                return;
            }
            if (!thing.IsTargeting || !thing.IsAlive)
            {
                return;
            }
            if (Touch(thing))
            {
                return;
            }
        }
        if ((CUILabel.OwnerOfNameAt(touch) ?? Missed(touch)) is { } missed)
        {
            Touch(missed);
        }
        else if (SellerAt(ray) is { } seller)
        {
            seller.OnOpenNpcShop();
        }
        else if (Inited && IsAlive && !IsReacting && m_fSendAttackReqDelay == 0
            && CGameUtility.NavMeshRaycast(ray, RayLength, 1, out Vector3 point)
            && CMapManager.HasInstance && CMapManager.s_Instance.GetCellMovable(point, onlyMap: true, portal: true))
        {
            Visit(BeforePeople(point));
        }
    }

    /// <summary>The person who sells at the clicked stall. A click on a stall opens the shop instead of walking into it.</summary>
    private CActorNpcNormal? SellerAt(Ray ray)
    {
        const float Behind = 2.5f;
        if (Collision.Cast(ray, RayLength, WorldLayer.Mask(WorldLayer.Counter), _hits) == 0)
        {
            return null;
        }
        Vector3 counter = _hits[0].Collider.Node.Position;
        return CResManager.s_Instance.ActorsInView.OfType<CActorNpcNormal>()
            .Where(person => person.Sells && Vector3.Distance(person.Node.Position, counter) < Behind)
            .MinBy(person => Vector3.Distance(person.Node.Position, counter));
    }

    /// <summary>If the clicked point is right next to a person, returns a point in front of them, so that the character doesn't walk into them.</summary>
    private Vector3 BeforePeople(Vector3 point)
    {
        CActorBase? person = CResManager.s_Instance.ActorsInView.Find(other =>
            other is CActorNpcNormal && CGameUtility.Flat(point - other.Node.Position).Length() < Elbows.Before);
        if (person == null)
        {
            return point;
        }
        float tooClose = Elbows.Before - CGameUtility.Flat(point - person.Node.Position).Length();
        return point + tooClose * CGameUtility.FlatDirection(person.Node.Position, Node.Position);
    }

    /// <summary>The creature that a click on the ground just missed. Great creatures are left out: players click beside them to avoid their blows.</summary>
    private CObjectBase? Missed(Vector2 touch)
    {
        Camera camera = CMainCamera.s_Instance.GetCamera();
        for (int ring = 1; ring <= NearChosen; ring++)
        {
            for (int way = 0; way < Ways; way++)
            {
                (float sin, float cos) = MathF.SinCos(way * MathF.Tau / Ways);
                Ray ray = camera.ScreenRay(touch + ring * Finger * camera.Size.Y * new Vector2(sin, cos));
                foreach (CObjectBase thing in Touched(ray, WorldLayer.InGameActor))
                {
                    if (IsMeant(thing, ring))
                    {
                        return thing;
                    }
                }
            }
        }
        return null;
    }

    /// <summary>Whether a click that missed an object was meant for it. Players only count if they are opponents.</summary>
    private bool IsMeant(CObjectBase thing, int ring) =>
        (ring <= (thing.IsQustObject && !HaveAttackTarget() ? NearWanted : NearAny) || IsSelectedObject(thing) || IsAttackTarget(thing))
        && thing switch
        {
            // players click between others to avoid a great creature's blows
            CActorMonster { IsTargeting: true, IsAlive: true, IsGreat: false } => GetAttackTarget() is not CActorMonster { IsGreat: true },
            CActorPlayer { IsMyPlayer: false, IsAlive: true } => CanSelect(thing) && (IsAttackTarget(thing) || IsOpponent(thing)),
            _ => false,
        };

    /// <summary>Dragging a finger across characters selects them.</summary>
    public void OnSwiping(Vector2 touch, bool began)
    {
        if (began)
        {
            Wish = Wish with { Selected = null };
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

    /// <summary>Selects an object or acts on it. False if the click goes on to what lies behind it.</summary>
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
        if (IsWarAhead && IsEnemy(thing, playerTeam: true))
        {
            RefuseNobody();
        }
        if (thing is CActorPlayer)
        {
            SelectedAgain.Raise();
            if (!IsAttackTarget(thing))
            {
                return; // only selected, not attacked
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

    /// <summary>Goes to a tower or a gate in a war. False if there is no way.</summary>
    public bool MarchTo(SMoveTower tower)
    {
        IsFixPosition = false; // ends holding the position
        bool leads = tower.Move(this);
        Wish = Wish with { Place = null, Work = null, MoveTower = leads ? tower : null };
        return leads;
    }

    public void EndMarch()
    {
        Wish = Wish with { MoveTower = null };
        StopTargetMoving();
    }

    /// <summary>Walks to a point that the player clicked in the world or on the map.</summary>
    public void Visit(Vector3 point)
    {
        bool stepsAside = IsBesideGreat(point);
        Wish kept = stepsAside || COption.SelectTargetKeep || ProcessAuto != EAutoType.AT_NONE ? Wish : new Wish();
        if (IsFixPosition)
        {
            Wish = kept;
            return;
        }
        NoteInput(walks: false);
        MoveAttackPos.Reset();
        Wish = kept with { Place = point, Use = null, MoveTower = null };
        if (CanMove)
        {
            m_vPrevMoveDir = OnGround(point);
            MoveTargetPosition(point, 0, findPath: true);
        }
        m_fUpdateMoveTick = 0;
        if (Pursuit is Pursuit.Quest && !stepsAside)
        {
            GoOwnWay();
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
