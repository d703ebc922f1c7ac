namespace Tiv;

/// <summary>
/// Movement by joystick, by routes and by dashes. The character moves at once, and requests tell the server its position: when a
/// movement begins, changes or ends, and regularly in between.
/// </summary>
internal sealed partial class CActorMyPlayer
{
    private const float c_fMovePadInterval = 0.2f;
    private const float c_fUpdateMoveTime = 3;
    private const float LockTime = 2;
    private const float LockAngle = 15;

    /// <summary>In metres. Longer ways are searched with the map's long routes.</summary>
    private const float LongWay = 50;
    private const float LongDash = 8;
    private const float UsualDash = 7;

    private Vector3 m_vMoveInput;
    private Vector3 m_vPrevMoveDir;
    private CInstFx? _mark;
    private float m_fUpdateMoveTick;
    private readonly Pause _tellsWay = new(c_fMovePadInterval);
    private readonly Pause _blocked = new(LockTime);
    private long m_lLastUpdateHeightTime;
    private uint m_nLastPortalIndex;
    private bool m_bPetSocialPlay;
    private bool m_bGestureMove;

    /// <summary>True if others have pushed the standing character aside.</summary>
    private bool _pushed;
    private int _routeWait;

    public Hand Hand { get; } = new();

    /// <summary>Set to true when obstacles have changed: three frames later, the present way is searched again.</summary>
    public bool UpdateMoveTargetPosition
    {
        get => _routeWait > 0;
        set => _routeWait = value ? 3 : 0;
    }

    /// <summary>True while the player steers, by joystick or to a clicked point.</summary>
    public bool IsSteered => Hand.Steers || Wish.First == EIntent.Walk;

    /// <summary>Restarts the idle time on a new map, as loading doesn't count.</summary>
    public void SceneChangeRefreshTime()
    {
        GameTimer.InitializedTime();
        NoteInput(walks: true);
    }

    /// <param name="state">The state of the gesture.</param>
    /// <param name="amount">How far the joystick is pushed: x to the right, y up.</param>
    public void UpdateJoystick(GestureState state, Vector2 amount)
    {
        Hand.Steer(state is GestureState.Began or GestureState.Executing && !CNetHandler.s_Instance.IsOnStartMap);
        if (Hand.Steers)
        {
            if (Hand.GoesOwnWay && Pursuit is Pursuit.Quest { IsBinding: false } && !HaveAttackTarget())
            {
                GoOwnWay();
            }
            NoteInput(walks: false);
            if (Dash == null)
            {
                m_bGestureMove = true;
                OnActorMove(new Vector3(amount.X, 0, amount.Y));
                MoveAttackPos.Reset();
            }
        }
        else if (state == GestureState.Ended || IsMoving)
        {
            m_bGestureMove = false;
            OnActorStop();
        }
    }

    /// <summary>Ends the quest's automatic play and tells the player how to start it again.</summary>
    private void GoOwnWay()
    {
        Rest();
        CNotice.Show(CLocalization.GetValue("Lesson_OwnWay"), kind: NewsKind.Hint,
            stillTrue: () => this != null && Pursuit is Pursuit.Nothing);
    }

    /// <summary>Moves in a direction on the screen, where up is away from the camera.</summary>
    public override void OnActorMove(Vector3 input)
    {
        m_vMoveInput = input;
        if (!CanMove)
        {
            m_vPrevMoveDir = Vector3.Zero;
            return;
        }
        NoteInput(walks: true);
        if (CDevBox.s_blDevMode)
        {
            AttendTo(null);
        }
        if (IsTargetMoving)
        {
            StopTargetMoving();
        }
        m_nBasicSkillIndex = 0;
        Vector3 direction = OnGround(input);
        if (_blocked.Runs && IsSameWay(direction, m_vPrevMoveDir))
        {
            return;
        }
        _blocked.End();
        if (CMainCamera.HasInstance)
        {
            base.OnActorMove(direction);
        }
        if (direction == Vector3.Zero && m_vPrevMoveDir == Vector3.Zero && m_fUpdateMoveTick < c_fUpdateMoveTime)
        {
            return;
        }
        if (!m_bGestureMove || !_tellsWay.Runs)
        {
            _tellsWay.Begin();
            CNetHandler.s_Instance.cs_zone_actor_dir_move_req(this, direction);
        }
        if (m_vPrevMoveDir == Vector3.Zero && direction != Vector3.Zero)
        {
            MoveSpeed = 0; // the server's answer brings the speed
        }
        m_vPrevMoveDir = direction;
        m_fUpdateMoveTick = 0;
    }

    public override void OnActorStop()
    {
        m_vMoveInput = Vector3.Zero;
        if (IsMoving || _pushed || m_fUpdateMoveTick >= c_fUpdateMoveTime)
        {
            StandOnGround();
            CNetHandler.s_Instance.cs_zone_actor_dir_move_req(this, Vector3.Zero);
            m_fUpdateMoveTick = 0;
            _pushed = false;
        }
        _blocked.End();
        base.OnActorStop();
        LookAnew();
    }

    /// <summary>The character has run into something: it stops, and can only go on in another direction or after a moment.</summary>
    public void OnActorMoveLock(bool blocked)
    {
        if (blocked && !_blocked.Runs)
        {
            OnActorStop();
            _blocked.Begin();
        }
    }

    public override ETargetMoving MoveTargetPosition(Vector3 target, float stopping, bool findPath)
    {
        if (!CanMove || target == CGameUtility.s_vInvalidPos || Vector3.Distance(Node.Position, target) <= stopping
            || !CGameUtility.SamplePosition(target, out Vector3 ground, sampleAllowed: true))
        {
            return ETargetMoving.TM_NONE;
        }
        NoteInput(walks: true);
        Vector3[]? before = GetMoveTargetPath();
        ETargetMoving answer = base.MoveTargetPosition(ground, stopping, findPath && Vector3.Distance(Node.Position, ground) > LongWay);
        if (m_fUpdateMoveTick >= c_fUpdateMoveTime || !GetMoveTargetPath().AsSpan().SequenceEqual(before))
        {
            SendPath(); // also if the way has closed, or the server would let it walk on
            m_fUpdateMoveTick = 0;
        }
        return answer;
    }

    public override void StopTargetMoving()
    {
        if (CanMove && Wish.Place != null)
        {
            Wish = Wish with { Place = null }; // else the walk would continue as soon as possible
        }
        PauseTargetMoving();
    }

    /// <summary>Interrupts the movement. A walk to a clicked point continues afterwards.</summary>
    private void PauseTargetMoving()
    {
        StopDashMoving();
        bool walked = IsTargetMoving;
        base.StopTargetMoving();
        if (walked)
        {
            CNetHandler.s_Instance.cs_zone_actor_target_move_req(this, []);
        }
        m_nBasicSkillIndex = 0;
        m_fUpdateMoveTick = 0;
        ProcessNextTime = 0.1f;
        LookAnew();
    }

    public override void DashTargetPosition(uint skill, float speed)
    {
        base.DashTargetPosition(skill, speed);
        if ((GetSelectedObject() ?? GetAttackTarget()) is not { } target)
        {
            MoveTargetPosition(Dash!.To, 0, findPath: false);
            return;
        }
        Vector3 from = Node.Position;
        Vector3 way = CGameUtility.Direction(target.Node.Position - from);
        float distance = Vector3.Distance(from, target.Node.Position);
        float bodies = m_fBBoxRadius + target.m_fBBoxRadius;
        Vector3 end = IsGrab ? from + (distance - GetGrabRange(skill)) * way : target.Node.Position;
        CheckPathingAngle(end, ref end); // only up to the first bend of the way
        if (distance >= LongDash && !IsGrab)
        {
            end = from + (CGameTable.PlayerSkill.GetValue(skill) is { } row ? row.m_Attack_Range - bodies : UsualDash) * way;
        }
        Dash = Dash! with { To = end };
        if (IsGrab)
        {
            MoveTargetPosition(end, bodies, findPath: false);
        }
        else if (target is CActorMonster { IsGreat: true })
        {
            // not closer, or lancers would end inside the creature's body
            MoveTargetPosition(target.Node.Position, bodies + Elbows.Before, findPath: false);
        }
        else
        {
            MoveToTargetRange(target, bodies);
        }
    }

    /// <summary>Also tells the server, which waits for the end of a dash.</summary>
    public override void StopDashMoving()
    {
        if (!IsDash)
        {
            return;
        }
        base.StopDashMoving();
        CNetHandler.s_Instance.cs_zone_actor_move_finish_req(this);
        if (LINKED_TARGETOID != 0)
        {
            LINKED_TARGETOID = 0;
            Wish = Wish with { Selected = null };
        }
    }

    /// <summary>Drops a dash that was asked for but hasn't begun.</summary>
    private void GiveUpDash() => Dash = IsDash ? Dash : null;

    /// <summary>Walks to the target until it is in range. False if there is no way or no target.</summary>
    public bool MoveToTargetRange(CObjectBase? target, float range)
    {
        if (Wish.First == EIntent.Walk || target == null)
        {
            return false;
        }
        float distance = CalcTargetDist(target);
        Vector3 point = target.Node.Position;
        if (target.m_eObjectKind != EObjectKind.OK_ACTOR && target.NavObstacle)
        {
            point = OpenCellBefore(target, range, ref distance);
        }
        bool goes =
            MoveTargetPosition(point, Math.Min(distance, StoppingDistance(target, range)), findPath: false) != ETargetMoving.TM_NONE;
        if (goes && target is CActorNpcNormal && FreePlaceAround(target, GetMoveTargetDestination()) is { } aside)
        {
            MoveTargetPosition(aside, 0, findPath: false);
        }
        return goes;
    }

    /// <summary>A free place around the person, if another player already stands where this one would stop. Null if the place is free or there is no room.</summary>
    private static Vector3? FreePlaceAround(CObjectBase person, Vector3 place)
    {
        return IsTaken(place)
            ? Standing.Places(Navigation.Ground, person.Node.Position, place, IsTaken, turns: 9)
                .Select(static beside => (Vector3?)beside).FirstOrDefault()
            : null;

        static bool IsTaken(Vector3 place) => CResManager.s_Instance.ActorsInView.Exists(other =>
            other is CActorPlayer { IsMyPlayer: false, IsMoved: false }
            && CGameUtility.Flat(other.Node.Position - place).Length() < other.m_fBBoxRadius + Elbows.Shoulder);
    }

    protected override void UpdateMove(float seconds)
    {
        if (CGameManager.s_blInGameStart)
        {
            base.UpdateMove(seconds);
            _pushed |= IsMoved && !IsMoving && !IsTargetMoving;
            TellDoings();
            if (CMapManager.HasInstance && CMapManager.s_Instance.HasPlayer)
            {
                EnterPortals();
                EnterZones();
            }
        }
    }

    /// <summary>Lets the camera look again for scenery that hides the character. While the character stands it doesn't do so by itself.</summary>
    private static void LookAnew()
    {
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.ForcedUpdateObjectAlpha = true;
        }
    }

    private void NoteInput(bool walks)
    {
        Hand.Note(walks);
        m_bPetSocialPlay = false;
        _gathers &= walks; // walking to an item doesn't end the picking up, other wishes do
    }

    private void SendPath() => CNetHandler.s_Instance.cs_zone_actor_target_move_req(this, GetMoveTargetPath());

    /// <summary>Marks the place that the player clicked; null removes the mark.</summary>
    private void ShowMark(Vector3? place)
    {
        _mark.Alive()?.DeleteFx();
        _mark = place is { } point ? CResManager.s_Instance.AddFX(MovePoint, duration: 0, point, Quaternion.Identity) : null;
    }

    /// <summary>Turns a direction on the screen into one on the ground.</summary>
    private static Vector3 OnGround(Vector3 input)
    {
        if (!CMainCamera.HasInstance)
        {
            return Vector3.Zero;
        }
        float yaw = YawOf(CMainCamera.s_Instance.Node);
        return CGameUtility.Direction(CGameUtility.Flat(Vector3.Transform(input, Yaw(yaw))));
    }

    private static bool IsSameWay(Vector3 a, Vector3 b) =>
        a == Vector3.Zero || b == Vector3.Zero || Vector3.Dot(a, b) > MathF.Cos(LockAngle * MathF.PI / 180);

    private void StandOnGround()
    {
        if (GameTimer.GetServerTime() - m_lLastUpdateHeightTime > 3 && (Ground.FloorAt(Node.Position) ?? 0) is > 0 and var height)
        {
            m_lLastUpdateHeightTime = GameTimer.GetServerTime();
            Node.Position = Node.Position with { Y = height };
        }
    }

    /// <summary>Objects such as buildings close the map cells they stand on. Finds the first open cell in front of the target.</summary>
    private Vector3 OpenCellBefore(CObjectBase target, float range, ref float distance)
    {
        Vector3 point = target.Node.Position;
        Vector3 way = CGameUtility.FlatDirection(Node.Position, point);
        while (way != Vector3.Zero && distance >= range && CMapManager.HasInstance
            && !CMapManager.s_Instance.GetCellMovable(point, onlyMap: false, portal: false))
        {
            point -= way;
            distance--;
        }
        return point;
    }

    private static float StoppingDistance(CObjectBase target, float range) =>
        target is CObjectInteraction && CGameTable.ObjectDataInteraction.IsKey(target.m_nTableIndex)
        && CGameTable.ObjectDataInteraction.GetValue(target.m_nTableIndex).ActionDistance is > 0 and var distance ? distance : range;

    /// <summary>How far in front of the character a grabbing skill holds its target.</summary>
    private static float GetGrabRange(uint skill)
    {
        foreach (uint effect in CGameTable.PlayerSkill.GetValue(skill)?.m_Effect_ID ?? [])
        {
            if (CGameTable.EffectData.TryGet(effect, out var row) && row is { Option_Type: EEffectOptionType.EOT_Dragged_Dash })
            {
                return row.Option_Param / 100f;
            }
        }
        return 0;
    }

    /// <summary>
    /// Uses the portal that the character has stepped on, once for each time. Automatic play walks across portals, unless a quest
    /// leads to another map.
    /// </summary>
    private void EnterPortals()
    {
        if (!(IsSteered || ProcessAuto == EAutoType.AT_NONE || IsQuestElsewhere))
        {
            return;
        }
        uint index = CMapManager.s_Instance.GetPortalIndex(Node.Position);
        if (index == m_nLastPortalIndex || CNetHandler.s_Instance.IsPayingForWay
            // changing the map would close the window that the player is using
            || (IsQuestElsewhere && CUIManager.s_Instance.IsWindowInUse))
        {
            return;
        }
        CEditorPortal? portal = CMapManager.s_Instance.FindPortal(index);
        if (portal is { On: false })
        {
            return; // it may open while the character stands on it
        }
        m_nLastPortalIndex = index;
        if (portal != null)
        {
            if (CMapManager.IsRaidOver(portal))
            {
                CNotice.Refuse(CLocalization.GetValue("Text_CantEnterRaidSucess"));
                return;
            }
            ResetControl(resetAttackTarget: true);
            CMapManager.s_Instance.MovePortal(portal);
        }
    }

    /// <summary>Announces the named area of the map that the character has entered.</summary>
    private void EnterZones()
    {
        if (CMapManager.s_Instance.IsZoneTypeChange(Node.Position, out EZoneType type, out string name))
        {
            Broker.Publish(new WorldMessages.ZoneEntered(type, name));
        }
    }
}
