using static Tiv.CObjectBase.ESelect;

namespace Tiv;

/// <summary>Whom the player has selected and whom it fights.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float c_fAttackerMonsterTime = 2;

    /// <summary>Of a herd, not every single one is warned of.</summary>
    private const float KnowsStrengthFor = 60;

    private CObjectBase? m_SelectedObject;
    private CObjectBase? m_AttackTarget;
    private CObjectBase? m_AttackerMonster;
    private float m_fAttackerMonstertime;
    private bool m_blForcedAttack;
    private bool m_blAttacked;
    private double m_fNextTraceTime;
    private (uint Kind, double Until) _knownStrength;

    /// <summary>Another selection, another target to fight, or none.</summary>
    public Signal TargetChanged { get; } = new();

    /// <summary>A player who is selected already was touched once more.</summary>
    public Signal SelectedAgain { get; } = new();

    /// <summary>The target was chosen by hand.</summary>
    public bool ForcedAttack => m_blForcedAttack && HaveAttackTarget();

    public void HearOfStrength(uint kind, string name, int level)
    {
        if (_knownStrength.Kind != kind || Clock.RealNow >= _knownStrength.Until)
        {
            CNotice.Log(CLocalization.Format("Msg_MuchStronger", name, level));
            _knownStrength = (kind, Clock.RealNow + KnowsStrengthFor);
        }
    }

    public CObjectBase? GetSelectedObject() => m_SelectedObject.Alive();
    public CObjectBase? GetAttackTarget() => m_AttackTarget.Alive();
    public bool IsSelectedObject(CObjectBase? target) => m_SelectedObject != null && m_SelectedObject == target;
    public bool HaveAttackTarget() => m_AttackTarget != null && m_AttackTarget.Node.Active;
    public bool IsAttackTarget(CObjectBase? target) => HaveAttackTarget() && m_AttackTarget == target;

    /// <summary>It hit the player a moment ago.</summary>
    public CObjectBase? Attacker => m_AttackerMonster.Alive();
    public bool IsAttackerMonster(CObjectBase? target) => m_AttackerMonster != null && m_AttackerMonster == target;

    /// <summary>The first time selects it; true the second time, which means to act on it. Enemies are attacked then, and whoever belongs to the player is let go.</summary>
    public bool SelectedObject(CObjectBase? target)
    {
        if (target is { IsAlive: true } && IsSelectedObject(target))
        {
            if (IsAttackTarget(target) && !MayBeStruck(target))
            {
                TakeTarget(null, forced: false);
            }
            if (target.m_eObjectKind is EObjectKind.OK_ACTOR or EObjectKind.OK_DESTROY && IsEnemy(target, playerTeam: false) && MayBeStruck(target) && SetAttackTarget(target, forced: true))
            {
                EndWork();
                m_sNextSkill.Reset();
                DeselectedObject(m_SelectedObject);
            }
            return true;
        }
        DeselectedObject(m_SelectedObject);
        EndWork();
        if (m_sNextSkill.Target != null)
        {
            m_sNextSkill.Reset();
        }
        if (target is { IsAlive: true } && CanSelect(target))
        {
            m_SelectedObject = target;
            target.SelectObject = IsAttackTarget(target) ? ST_ATTACK_TARGET : ST_SELECT;
            TargetChanged.Raise();
        }
        return false;
    }

    /// <summary>No blow goes to those of one's own party or guild, and none is meant for friends: the attack button looks for somebody else.</summary>
    private bool MayBeStruck(CObjectBase target) => !IsBefriended(target) && CanBeStruck(target);

    private static bool CanBeStruck(CObjectBase target) => !IsWarAhead
        && (target is not CActorPlayer || (!WorldBossManager.IsPeace && SkillApplayTarget(target, (uint)ESkillApplayTargetType.SATT_PC)));

    /// <summary>Where everybody fights everybody, and on the other side of a war, friends are opponents like others; on the own side nobody is one.</summary>
    private bool IsBefriended(CObjectBase target) => target is CActorPlayer && !IsFreeForAll
        && ((m_nTeam != 0 && m_nTeam == target.m_nTeam) || (!(InWar && IsEnemy(target, playerTeam: true)) && CNetData.s_Instance.m_FriendData.FriendName((int)target.m_nID).Length > 0));

    public bool DeselectedObject(CObjectBase? target)
    {
        if (target == null || m_SelectedObject != target)
        {
            return false;
        }
        m_SelectedObject = null;
        target.SelectObject = IsAttackTarget(target) ? ST_ATTACK_TARGET : ST_NONE;
        TargetChanged.Raise();
        return true;
    }

    /// <summary>Without a target, one is looked for.</summary>
    public bool SetAttackTarget(CObjectBase? target, bool forced)
    {
        if (target == null)
        {
            SearchAttackTarget(keepPresent: true);
            return HaveAttackTarget();
        }
        if (target == this)
        {
            return false;
        }
        bool automatic = ProcessAuto != EAutoType.AT_NONE;
        if (automatic && IsTargetMoving && target != m_AttackTarget && !IsGrab)
        {
            PauseTargetMoving();
        }
        MoveAttackPos.Reset();
        if (forced)
        {
            DeleteMoveMark(); // the later wish counts
        }
        TakeTarget(target, forced);
        ProcessNextTime = 0;
        return true;
    }

    public void ResetAttackTarget()
    {
        TakeTarget(null, forced: false);
        DeselectedObject(m_SelectedObject);
        m_nBasicSkillIndex = 0;
        m_sNextSkill.Reset();
    }

    /// <summary>Somebody or something else needs the player's attention.</summary>
    public void ResetTarget(bool attackTargetToo)
    {
        DeleteMoveMark();
        if (attackTargetToo)
        {
            ResetAttackTarget();
        }
        DeselectedObject(m_SelectedObject);
        m_nBasicSkillIndex = 0;
        m_sNextSkill.Reset();
        EndWork();
        StopMoving();
    }

    /// <summary>It has left the world.</summary>
    public void DeleteTarget(uint id)
    {
        if (m_SelectedObject?.m_nID == id)
        {
            DeselectedObject(m_SelectedObject);
        }
        if (m_AttackTarget?.m_nID == id)
        {
            ResetAttackTarget();
            if (IsTargetMoving && Intent != EIntent.Walk)
            {
                SearchAttackTarget(keepPresent: true);
            }
        }
        if (m_AttackerMonster?.m_nID == id)
        {
            m_AttackerMonster = null;
        }
        if (_work.Target?.m_nID == id)
        {
            FinishWork();
        }
    }

    /// <summary>Who keeps good manners leaves monsters to those who attacked them first; this tells that I did.</summary>
    public void SetMonsterImmediatelyAttack(CObjectBase? target) => (target as CActorMonster)?.SetAttackPublicTarget(this);

    /// <summary>In team battles the guild's leader chooses whom all should fight.</summary>
    public void TeamBattleGuildTarget(EObjectBaseType type, int id)
    {
        CNetData data = CNetData.s_Instance;
        if (data.GuildTargetUID != 0 && data.GuildTargetUID != id && CResManager.s_Instance.FindPlayer(data.GuildTargetUID) is { } before)
        {
            before.TeamBattleGuildTargetMark = -1;
        }
        data.GuildTargetUID = (uint)Math.Max(0, id);
        if (id > 0 && CResManager.s_Instance.FindActor(type, (uint)id) is { } target)
        {
            target.TeamBattleGuildTargetMark = 0;
        }
    }

    private static bool CanSelect(CObjectBase target) => target switch
    {
        CDropitemBase or CObjectArea => false,
        CObjectDestroy gate => gate.ObjectDataDestroy.DestroyType != EDestroyObjectType.E_MONARCHWAR_GATE,
        CActorPlayer player => !player.IsHide && !WorldBossManager.IsPeace,
        _ => true,
    };

    private void TakeTarget(CObjectBase? target, bool forced)
    {
        CObjectBase? before = m_AttackTarget;
        (m_AttackTarget, m_blForcedAttack, m_blAttacked, m_fNextTraceTime, _goesBackUntil) = (target, forced && target != null, false, Clock.RealNow, 0);
        if (before != null && before != target)
        {
            before.SelectObject = IsSelectedObject(before) ? ST_SELECT : ST_NONE;
        }
        if (target != null)
        {
            target.SelectObject = ST_ATTACK_TARGET;
        }
        if (before != target)
        {
            m_nBasicSkillIndex = 0;
            Broker.Publish(new UniRxMessage.ChangedTargetBuff(isLostTarget: true, isAdded: false, buffConditionGroup: 0));
            (target as CActorBase)?.TellBuffs();
            TargetChanged.Raise();
        }
    }

    /// <summary>Nobody fights the dead, those who are safe, those who belong to the party or guild by now, or those who are left behind.</summary>
    private void UpdateTarget(float seconds)
    {
        if (m_AttackTarget is { } target)
        {
            bool leftBehind = IsMoving && Vector3.Distance(Node.Position, target.Node.Position) > ResetRange;
            if (target == null || !target.IsAlive || leftBehind || !CanBeStruck(target) || (target is CActorPlayer && target.InSafeZone))
            {
                bool goesOn = m_blForcedAttack && IsEachAlone && target is { IsAlive: false }; // whoever is chosen there may fall by another's hand at once
                _gathers |= target is CActorMonster { IsAlive: false }; // what falls in a fight is picked up, whoever led it
                TakeTarget(null, forced: false);
                _ = goesOn && SearchAttackButton();
            }
        }
        if (m_AttackerMonster is not null && ((m_fAttackerMonstertime -= seconds) <= 0 || m_AttackerMonster == null || !m_AttackerMonster.IsAlive))
        {
            m_AttackerMonster = null;
        }
    }

    private float ResetRange => GetPlayerData.PlayerStat.Target_Reset_Range;
}
