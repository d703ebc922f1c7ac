namespace Tiv;

/// <summary>The character that this client controls. There is one at most, and it stays from map to map.</summary>
internal sealed partial class CActorMyPlayer : CActorPlayer
{
    private const float BlockedTime = 2;
    private const int RouteFrames = 3;

    private static CActorMyPlayer? s_Inst;

    private int _routeWait;
    private double _blockedUntil;

    public static bool HasInstance => s_Inst != null;
    public static CActorMyPlayer s_Instance => s_Inst!;

    /// <summary>Known before the character has appeared.</summary>
    public static uint MyUID => HasInstance ? s_Instance.m_nID : CNetData.HasInstance ? CNetData.s_Instance.MyPlayerID : 0;

    public override EPlayerType GetPlayerType => EPlayerType.PT_MYPLAYER;

    /// <summary>Ran into something a moment ago; only another direction leads on.</summary>
    public bool IsMoveLocked => Clock.Now < _blockedUntil;

    /// <summary>Something in the way has changed: the present way is looked for again, once all is in its place.</summary>
    public bool UpdateMoveTargetPosition
    {
        get => _routeWait > 0;
        set => _routeWait = value ? RouteFrames : 0;
    }

    public void OnActorMoveLock(bool blocked)
    {
        if (blocked && !IsMoveLocked)
        {
            OnActorStop();
            _blockedUntil = Clock.Now + BlockedTime;
        }
    }

    public void UnlockMove() => _blockedUntil = 0;

    public override void SetPet(CActorPet? pet)
    {
        base.SetPet(pet);
        if (pet != null)
        {
            Scenes.Keep(pet.Node);
        }
    }

    public override void ClearObject()
    {
        DeselectedObject(m_SelectedObject);
        Array.ForEach([m_PkAttackPlayer, m_PkReactPlayer], static known => known.Clear());
        base.ClearObject();
        if (ReferenceEquals(s_Inst, this))
        {
            s_Inst = null;
        }
    }

    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        if (targetType == EObjectBaseType.OT_ACTOR_MONSTER && CResManager.s_Instance.FindMonster(target) is { } monster)
        {
            CPerformanceChecker.Present?.UpdateMyPlayerAttack(monster);
        }
    }

    /// <summary>Whoever hits is remembered for a moment.</summary>
    public override CObjectBase? OnReactBegin(SHit hit)
    {
        if (hit.ReactType != EReactType.RT_NONE || Operation != null)
        {
            EndWork();
        }
        CObjectBase? attacker = base.OnReactBegin(hit);
        if (attacker is CActorMonster monster)
        {
            AttackerMonster = monster;
            CPerformanceChecker.Present?.UpdateMyPlayerReact(monster, hit.Damage);
        }
        else if (attacker is CActorPlayer player && SetPkPlayer(EPK_STATE.PS_REACT, player.m_nID))
        {
            player.SetLabelColor();
        }
        return attacker;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_Inst = this;
        Scenes.Keep(Node);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_routeWait > 0 && --_routeWait == 0 && IsTargetMoving && !IsDash)
        {
            (Vector3 target, float stopping, bool findPath) = LastMove;
            MoveTargetPosition(target, stopping, findPath);
        }
        UpdateTarget();
        UpdateWork(Clock.Delta);
    }
}
