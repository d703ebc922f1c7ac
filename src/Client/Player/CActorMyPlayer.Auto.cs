namespace Tiv;

/// <summary>Automatic play: picks up items, fights nearby monsters and walks to others. Decides on one step about every second.</summary>
internal sealed partial class CActorMyPlayer
{
    /// <summary>In seconds. Added to every wait, so that two steps never happen in the same frame.</summary>
    private const float Breath = 0.1f;

    /// <summary>From the edge of an object to the middle of the map cell in front of it.</summary>
    private const float CellBefore = 1.5f;

    private readonly List<CDropitemBase> _items = [];
    private double m_fNextTime, _watchesUntil;
    private bool _turnedAway, _gathers;
    [Lasts(Life.Program)] private static bool s_knowsHowToStay;

    public SMoveAttackPos MoveAttackPos;

    public enum EAutoType
    {
        AT_NONE,
        AT_QUEST,
        AT_BATTLE,
    }

    /// <summary>Raised when <see cref="Pursuit"/> has changed.</summary>
    public Signal AutoChanged { get; } = new();

    public Pursuit Pursuit { get; private set; } = new Pursuit.Nothing();

    /// <summary>The kind of automatic play at this moment. A hunting plan also travels and shops; that counts as none.</summary>
    public EAutoType ProcessAuto => Pursuit switch
    {
        Pursuit.Quest => EAutoType.AT_QUEST,
        Pursuit.Hunt or Pursuit.Plan { Does: EPlanned.Hunts } => EAutoType.AT_BATTLE,
        _ => EAutoType.AT_NONE,
    };

    /// <summary>Changes what the character does by itself.</summary>
    public void Pursue(Pursuit pursuit)
    {
        if (pursuit is not Pursuit.Quest && pursuit == Pursuit)
        {
            return;
        }
        if (Pursuit is Pursuit.Quest && Wish.Work is { On: CObjectInteraction, Begun: false })
        {
            EndWork(); // drops an object that only the quest needed; items on the ground are still picked up
        }
        Hand.HandOver();
        Pursuit = (pursuit, Pursuit) is (Pursuit.Quest quest, Pursuit.Hunt left) ? quest with { Left = left } : pursuit;
        Redraw.Ask();
        ProcessNextTime = 0;
        NoteInput(walks: false);
        MoveAttackPos.Reset();
        if (pursuit is Pursuit.Quest)
        {
            AttendTo(null);
        }
        else if (IsTargetMoving && Wish.First != EIntent.Walk)
        {
            StopTargetMoving(); // ends the walk that belonged to the former pursuit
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

    /// <summary>Begins automatic fighting. Does nothing during a hunting plan, which fights by itself.</summary>
    /// <param name="kind">The kind of creature to hunt even if others are closer; 0 means any.</param>
    public void Hunt(uint kind = 0)
    {
        if (Pursuit is not (Pursuit.Plan or Pursuit.Quest { IsBinding: true }))
        {
            Pursue(new Pursuit.Hunt(kind));
        }
    }

    /// <summary>Ends automatic play; the player steers the character again. Quests that can't be interrupted go on.</summary>
    public void Rest()
    {
        if (Pursuit is not Pursuit.Quest { IsBinding: true })
        {
            Pursue(new Pursuit.Nothing());
        }
    }

    /// <summary>Ends automatic play, but items dropped in the last fight are still picked up until the player does something else.</summary>
    public void RestBesideFinds()
    {
        Rest();
        _gathers = true;
    }

    /// <summary>Sets the next part of the way to the quest, or <see cref="QuestWay.Unknown"/> to look for the way again.</summary>
    public void GoOn(QuestWay way)
    {
        if (Pursuit is Pursuit.Quest quest)
        {
            if (way is QuestWay.Unknown && quest.Way is QuestWay.To && IsTargetMoving)
            {
                StopTargetMoving(); // else the character would walk the old way to its end first
                ProcessNextTime = 0;
            }
            Pursuit = quest with { Way = way, Step = way is QuestWay.Unknown ? quest.Data.Step : quest.Step };
        }
    }

    /// <summary>Seconds until automatic play decides again.</summary>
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
            CNotice.Show(CLocalization.GetValue("Lesson_StayHere"), kind: NewsKind.Hint,
                stillTrue: static () => HasInstance && s_Instance.Pursuit is Pursuit.Quest);
        }
    }

    /// <summary>
    /// Decides what the character does next: the first possible step in this order. Runs about every second, and right after an
    /// attack or picking up an item.
    /// </summary>
    private void OnProcessAuto()
    {
        bool isLed = Hand.Steers || (IsMoving && !IsTargetMoving);
        bool isOver = !CMapManager.HasInstance || CNetHandler.s_Instance.Journey is Journey.Here { Over: true };
        if (isLed || isOver || (IsWatching && !IsAtBlows))
        {
            return;
        }
        if (Pursuit is Pursuit.Quest && !HaveAttackTarget() && Hand.LooksRound)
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

    /// <summary>True while the fall of a great creature or the end of a fight is being shown. Automatic play waits meanwhile, unless the character is attacked.</summary>
    public bool IsWatching =>
        !_turnedAway && ProcessAuto != EAutoType.AT_NONE && (SeesFall || (CUIManager.HasInstance && CUIManager.s_Instance.IsTellingEnd));

    private bool IsAtBlows => GetAttackTarget() is { IsAlive: true } || m_AttackerMonster is { IsAlive: true };

    public bool SeesFall => Clock.RealNow < _watchesUntil;

    /// <summary>Lets automatic play wait while the attacked creature falls. Otherwise a quest that ends with it would lead away at once.</summary>
    public void Watch(CObjectBase falling, float seconds)
    {
        if (IsAttackTarget(falling))
        {
            _watchesUntil = Clock.RealNow + seconds;
            _turnedAway = false;
        }
    }

    /// <summary>Ends the waiting: the player wants to go on.</summary>
    public void TurnAway() => _turnedAway = true;

    /// <summary>Looks for a better target or items while the character is walking.</summary>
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
            else if (Pursuit is Pursuit.Quest { Step.Type: EQuestIssuerType.QIT_ACTOR_MONSTER, Data.IsToTry: false } quest
                && quest.Step.Map == CMapManager.s_Instance.MapID)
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

    /// <summary>
    /// True if the character should stay in this fight. Otherwise it also picks up items between attacks; with one attacker after
    /// another, they would never be picked up.
    /// </summary>
    private bool IsEngaged =>
        Wish.Against is { ByHand: true } or { Struck: true } or { Whom: CActorPlayer } || IsPartyTarget(GetAttackTarget());

    /// <summary>Goes to the target that the party's leader has set, if the player has switched this on. False if there is none on this map.</summary>
    private bool FollowParty()
    {
        if (!PartyAutoAttack || CNetData.s_Instance.Party.TargetOf(m_nID) is not { } target
            || target.m_ZoneUID != CNetHandler.s_Instance.ZoneUID)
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

    /// <summary>True if the character follows the party's targets automatically.</summary>
    public static bool PartyAutoAttack =>
        CNetData.s_Instance.Party.Members.TryGet(CNetData.s_Instance.MyPlayerID, out CNetData.CPartyMember? me) && me.m_byAutoHunt != 0;

    private static bool IsPartyTarget(CObjectBase? target) =>
        PartyAutoAttack && target != null && CNetData.s_Instance.Party.IsPartyTarget(target.m_nID);

    /// <summary>Attacks the target or walks closer. False if there was nothing to do.</summary>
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

    /// <summary>
    /// True for targets that the character can't get to, for example behind a closed door. A character that holds its position only
    /// fights those within reach.
    /// </summary>
    private bool IsBeyondReach(CObjectBase target) => (ProcessAuto != EAutoType.AT_NONE || HasSides)
        && (IsFixPosition || !Navigation.Leads(Node.Position, target.Node.Position, target.m_fBBoxRadius + CellBefore))
        && !CheckValidAttack(target, 0);

    public static bool IsListening =>
        CUIManager.HasInstance && (CUIManager.s_Instance.IsTalking || CUIManager.s_Instance.IsWatchingScenes || CUIManager.s_Instance.IsVisible(UI_UID.GuideWindow));

    /// <summary>Picks up the nearest item that may be picked up automatically. Not during a conversation.</summary>
    /// <param name="within">The greatest distance of the item.</param>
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

    /// <summary>With nobody to fight here: walks to the chosen tower, to monsters, or to a boss.</summary>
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

    /// <summary>Sets a goal where there are monsters, if the player hasn't done anything for a while.</summary>
    private void LookElsewhere()
    {
        if (IsFixPosition || ProcessAuto != EAutoType.AT_BATTLE || MoveAttackPos.On || COption.AutoHuntingSearchInViewport
            || !Hand.IsUnattended || !CMapManager.s_Instance.IsAutoMoveMonsterPosition())
        {
            return;
        }
        _monsters.Clear();
        CResManager.s_Instance.GetMonsterList(_monsters, isInViewport: false);
        MoveAttackPos.SetPos(_monsters.MinBy(CGameUtility.Rank)?.Node.Position ?? CMapManager.s_Instance.GetNearMonsterPosition());
    }
}
