namespace Tiv;

/// <summary>
/// Plays by itself: picks up what lies about, fights what is near, and goes where monsters are. One step at a time, about
/// every second.
/// </summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>Automatic fighting looks elsewhere when the player hasn't done anything for so long.</summary>
    private const float Unattended = 20;

    /// <summary>Added to every wait, so that steps never follow each other in one frame.</summary>
    private const float Breath = 0.1f;

    /// <summary>So long after the player's own steps the way to a quest waits: whoever looks round stops now and then.</summary>
    private const float LooksRoundFor = 4;

    /// <summary>Whoever steers for so long, and not out of a blow, goes somewhere else: being led back would undo it.</summary>
    private const float OwnWay = 1.5f;

    /// <summary>From the edge of a thing to the middle of the cell before it.</summary>
    private const float CellBefore = 1.5f;

    private readonly List<CDropitemBase> _items = [];
    private double m_fNextTime, _ledSince, _ledAt = double.MinValue;
    private double _watchesUntil;
    private bool _turnedAway, _gathers;
    [Lasts(Life.Program)] private static bool s_knowsHowToStay;

    public SMoveAttackPos MoveAttackPos;

    public enum EAutoType
    {
        AT_NONE,
        AT_QUEST,
        AT_BATTLE,
    }

    /// <summary>Another pursuit has begun.</summary>
    public Signal AutoChanged { get; } = new();

    public Pursuit Pursuit { get; private set; } = new Pursuit.Nothing();

    /// <summary>What that means for now: a plan also travels and shops.</summary>
    public EAutoType ProcessAuto => Pursuit switch
    {
        Pursuit.Quest => EAutoType.AT_QUEST,
        Pursuit.Hunt or Pursuit.Plan { Does: EPlanned.Hunts } => EAutoType.AT_BATTLE,
        _ => EAutoType.AT_NONE,
    };

    /// <summary>From now on, in place of what it did before.</summary>
    public void Pursue(Pursuit pursuit)
    {
        if (pursuit is not Pursuit.Quest && pursuit == Pursuit)
        {
            return;
        }
        if (Pursuit is Pursuit.Quest && Wish.Work is { On: CObjectInteraction, Begun: false })
        {
            EndWork(); // the quest wanted it; what lies about is taken all the same
        }
        _ledAt = double.MinValue;
        Pursuit = (pursuit, Pursuit) is (Pursuit.Quest quest, Pursuit.Hunt left) ? quest with { Left = left } : pursuit;
        News.Tell();
        ProcessNextTime = 0;
        NoteInput(walks: false);
        MoveAttackPos.Reset();
        if (pursuit is Pursuit.Quest)
        {
            AttendTo(null);
        }
        else if (IsTargetMoving && Wish.First != EIntent.Walk)
        {
            StopTargetMoving(); // it led to where it went before
        }
        if (ProcessAuto == EAutoType.AT_NONE)
        {
            if (IsMoving)
            {
                OnActorStop();
            }
            ResetAttackTarget();
        }
        AutoChanged.Raise();
    }

    /// <summary>Fights by itself. A plan does so anyway, in its time.</summary>
    /// <param name="kind">Creatures to go to, past all others; 0 for none.</param>
    public void Hunt(uint kind = 0)
    {
        if (Pursuit is not (Pursuit.Plan or Pursuit.Quest { IsBinding: true }))
        {
            Pursue(new Pursuit.Hunt(kind));
        }
    }

    /// <summary>The player leads on: neither a fight nor a quest goes on by itself.</summary>
    public void Rest()
    {
        if (Pursuit is not Pursuit.Quest { IsBinding: true })
        {
            Pursue(new Pursuit.Nothing());
        }
    }

    /// <summary>The fight is over, but what fell in it is still picked up, until the player walks on.</summary>
    public void RestBesideFinds()
    {
        Rest();
        _gathers = true;
    }

    /// <summary>The quest that is pursued has come farther, or has to find its way anew.</summary>
    public void GoOn(QuestWay way)
    {
        if (Pursuit is Pursuit.Quest quest)
        {
            if (way is QuestWay.Unknown && quest.Way is QuestWay.To && IsTargetMoving)
            {
                StopTargetMoving(); // else the old way is walked to its end first
                ProcessNextTime = 0;
            }
            Pursuit = quest with { Way = way, Step = way is QuestWay.Unknown ? quest.Data.Step : quest.Step };
        }
    }

    /// <summary>Seconds until the next step.</summary>
    private float ProcessNextTime
    {
        get => (float)(m_fNextTime - Clock.RealNow);
        set => m_fNextTime = Clock.RealNow + value + Breath;
    }

    private static void TellHowToStay()
    {
        if (!s_knowsHowToStay)
        {
            s_knowsHowToStay = true;
            CNotice.Show(CLocalization.GetValue("Lesson_StayHere"), kind: Kind.Hint, stillTrue: static () => HasInstance && s_Instance.Pursuit is Pursuit.Quest);
        }
    }

    /// <summary>
    /// The next step, the first that applies: after a blow, once something is picked up, each second. Nothing else decides what the
    /// character does next.
    /// </summary>
    private void OnProcessAuto()
    {
        bool isLed = JoystickExecuted || (IsMoving && !IsTargetMoving);
        bool isOver = !CMapManager.HasInstance || CNetHandler.s_Instance.Journey is Journey.Here { Over: true };
        if (isLed || isOver || (IsWatching && !IsAtBlows))
        {
            return;
        }
        if (Pursuit is Pursuit.Quest && !HaveAttackTarget() && Clock.RealNow < _ledAt + LooksRoundFor)
        {
            TellHowToStay();
            return;
        }
        ProcessNextTime = 1;
        bool automatic = ProcessAuto != EAutoType.AT_NONE;
        if (IsTargetMoving)
        {
            LookAround(automatic);
        }
        else if (HaveAttackTarget())
        {
            _ = (automatic && !IsEngaged && SearchDropitem(CDropitemBase.Beside)) || OnProcessBattle();
        }
        else if (Dash is { IsUnderWay: true } dash)
        {
            MoveTargetPosition(dash.To, 0, findPath: false);
        }
        else
        {
            _ = ((automatic || _gathers) && SearchDropitem())
                || FollowParty()
                || (!IsWatching && Pursuit is Pursuit.Quest quest && OnProcessQuest(quest))
                || (automatic && OnProcessBattle())
                || (!IsWatching && March(automatic));
        }
    }

    /// <summary>Nobody leaves a great creature while it still falls or its end is told. Whoever is attacked there fights.</summary>
    public bool IsWatching => !_turnedAway && ProcessAuto != EAutoType.AT_NONE && (SeesFall || (CUIManager.HasInstance && CUIManager.s_Instance.IsTellingEnd));

    private bool IsAtBlows => GetAttackTarget() is { IsAlive: true } || m_AttackerMonster is { IsAlive: true };

    public bool SeesFall => Clock.RealNow < _watchesUntil;

    /// <summary>What was fought is falling. A quest that this ends would lead away at once.</summary>
    public void Watch(CObjectBase falling, float seconds) => (_watchesUntil, _turnedAway) = IsAttackTarget(falling) ? (Clock.RealNow + seconds, false) : (_watchesUntil, _turnedAway);

    /// <summary>The player has seen enough of it, and wants to go on.</summary>
    public void TurnAway() => _turnedAway = true;

    /// <summary>On the way somebody better may come into view.</summary>
    private void LookAround(bool automatic)
    {
        bool hunts = ProcessAuto == EAutoType.AT_BATTLE;
        if (!HaveAttackTarget())
        {
            if (hunts && (Wish.MoveTower != null || MoveAttackPos.On || CMapManager.s_Instance.MoveTargetBatchIndex != 0))
            {
                ProcessNextTime = 0.5f;
                OnProcessBattle();
            }
            else if (Pursuit is Pursuit.Quest { Step.Type: EQuestIssuerType.QIT_ACTOR_MONSTER, Step.Map: var map, Data.IsToTry: false } quest && map == CMapManager.s_Instance.MapID)
            {
                OnProcessQuest(quest);
            }
        }
        else if (!automatic || IsEngaged || SearchDropitem(CDropitemBase.Beside))
        {
            return;
        }
        else if (COption.MannerMode && !CResManager.CheckMannerModeTargetState(GetAttackTarget()))
        {
            ResetAttackTarget();
        }
        else if (hunts)
        {
            SearchAttackTarget(keepPresent: false);
            ProcessNextTime = 0.1f;
        }
    }

    /// <summary>Nothing draws the player away from this fight. Where one creature after the other attacks, what they leave would lie there for ever otherwise.</summary>
    private bool IsEngaged => Wish.Against is { ByHand: true } or { Struck: true } or { Whom: CActorPlayer } || IsPartyTarget(GetAttackTarget());

    /// <summary>To the target that the party's master has named, when the player wished so; false without one here.</summary>
    private bool FollowParty()
    {
        if (!PartyAutoAttack || CNetData.s_Instance.Party.TargetOf(m_nID) is not { } target || target.m_ZoneUID != CNetHandler.s_Instance.ZoneUID)
        {
            return false;
        }
        if (CResManager.s_Instance.FindActor((EObjectBaseType)target.m_byTargetType, target.m_nTargetUID) is { } actor)
        {
            return actor.IsAlive && !IsBeyondReach(actor) && SetAttackTarget(actor, forced: false);
        }
        AttendTo(null);
        MoveTargetPosition(target.m_vPos, 0, findPath: true);
        ProcessNextTime = 1;
        return true;
    }

    /// <summary>The character goes to the party's targets by itself.</summary>
    public static bool PartyAutoAttack => CNetData.s_Instance.Party.Members.TryGet(CNetData.s_Instance.MyPlayerID, out CNetData.CPartyMember? me) && me.m_byAutoHunt != 0;

    private static bool IsPartyTarget(CObjectBase? target) => PartyAutoAttack && target != null && CNetData.s_Instance.Party.IsPartyTarget(target.m_nID);

    /// <summary>Attacks or comes nearer; false when there was nothing to do.</summary>
    private bool OnProcessBattle()
    {
        bool steered = m_vMoveInput != Vector3.Zero;
        if (HaveAttackTarget() && !ForcedAttack && IsBeyondReach(GetAttackTarget()!))
        {
            Wish = Wish with { Against = null };
        }
        if (!HaveAttackTarget() && !steered)
        {
            SearchAttackTarget(keepPresent: true);
        }
        if (!HaveAttackTarget() || IsDash)
        {
            return false;
        }
        if (!CheckValidAttack(GetAttackTarget(), 0))
        {
            if (CanMove)
            {
                MoveToAttackTarget();
            }
            return CanMove;
        }
        if (steered || !CanAttack)
        {
            return false;
        }
        OnAttackBegin();
        return true;
    }

    /// <summary>Nobody fights by themselves those to whom no way leads, behind a closed door for one; who holds the ground, only those who come near. In a war the buttons know it, too.</summary>
    private bool IsBeyondReach(CObjectBase target) => (ProcessAuto != EAutoType.AT_NONE || HasSides)
        && (IsFixPosition || !Navigation.Leads(Node.Position, target.Node.Position, target.m_fBBoxRadius + CellBefore)) && !CheckValidAttack(target, 0);

    public static bool IsListening => CUIManager.HasInstance && (CUIManager.s_Instance.IsTalking || CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow));

    /// <summary>The nearest thing that may be picked up automatically. Nobody turns away from whom they listen to.</summary>
    /// <param name="within">Not farther away.</param>
    public bool SearchDropitem(float within = float.MaxValue)
    {
        if (!COption.AcquisitionPriorityItem || IsListening)
        {
            return false;
        }
        _items.Clear();
        CResManager.s_Instance.GetDropitemList(_items, isInViewport: true);
        _items.Sort(CGameUtility.SortObjectByDistance);
        within = IsFixPosition ? Math.Min(within, Reach) : within;
        CDropitemBase? item = _items.Find(item => CalcTargetDist(item) <= within && item.CanAutoPicking());
        return item is not null && item.PickUp();
    }

    /// <summary>With nobody to fight it goes to where somebody is.</summary>
    private bool March(bool automatic)
    {
        if (Wish.MoveTower is { } tower)
        {
            Wish = tower.Move(this) ? Wish : Wish with { MoveTower = null };
            return true;
        }
        if (!automatic)
        {
            return false;
        }
        LookElsewhere();
        if (MoveAttackPos.On)
        {
            MoveAttackPos.Move(this);
            return true;
        }
        return CMapManager.s_Instance.MoveTargetBatchIndex is not 0 and var boss && CMapManager.s_Instance.FindMonster(boss) is { } placed
            && MoveTargetPosition(placed.GetPosition(), 0, findPath: true) != ETargetMoving.TM_NONE;
    }

    /// <summary>After a while without the player's hand, automatic fighting goes where monsters are.</summary>
    private void LookElsewhere()
    {
        if (IsFixPosition || ProcessAuto != EAutoType.AT_BATTLE || MoveAttackPos.On || COption.AutoHuntingSearchInViewport
            || Clock.RealNow - m_fLastMoveInputTime <= Unattended || !CMapManager.s_Instance.IsAutoMoveMonsterPosition())
        {
            return;
        }
        _monsters.Clear();
        CResManager.s_Instance.GetMonsterList(_monsters, isInViewport: false);
        MoveAttackPos.SetPos(_monsters.MinBy(CGameUtility.Rank)?.Node.Position ?? CMapManager.s_Instance.GetNearMonsterPosition());
    }
}
