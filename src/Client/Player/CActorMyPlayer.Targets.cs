using static Tiv.CObjectBase.ESelect;

namespace Tiv;

/// <summary>Whom the player has selected and whom it fights.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float c_fAttackerMonsterTime = 2;

    /// <summary>Of a herd, not every single one is warned of.</summary>
    private const float KnowsStrengthFor = 60;

    private CObjectBase? m_AttackerMonster;
    private float m_fAttackerMonstertime;
    private (uint Kind, double Until) _knownStrength;

    /// <summary>Another selection, another target to fight, or none.</summary>
    public Signal TargetChanged { get; } = new();

    /// <summary>A player who is selected already was touched once more.</summary>
    public Signal SelectedAgain { get; } = new();

    /// <summary>The target was chosen by hand.</summary>
    public bool ForcedAttack => Wish.Against is { IsThere: true, ByHand: true };

    public void HearOfStrength(uint kind, string name, int level)
    {
        if (_knownStrength.Kind != kind || Clock.RealNow >= _knownStrength.Until)
        {
            CNotice.Log(CLocalization.Format("Msg_MuchStronger", name, level));
            _knownStrength = (kind, Clock.RealNow + KnowsStrengthFor);
        }
    }

    public CObjectBase? GetSelectedObject() => Wish.Selected.Alive();
    public CObjectBase? GetAttackTarget() => Wish.Against?.Whom.Alive();
    public bool IsSelectedObject(CObjectBase? target) => GetSelectedObject() is { } selected && selected == target;
    public bool HaveAttackTarget() => Wish.Against is { IsThere: true };
    public bool IsAttackTarget(CObjectBase? target) => Wish.Against is { IsThere: true } fight && fight.Whom == target;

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
                Wish = Wish with { Against = null };
            }
            if (target.m_eObjectKind is EObjectKind.OK_ACTOR or EObjectKind.OK_DESTROY && IsEnemy(target, playerTeam: false) && MayBeStruck(target) && SetAttackTarget(target, forced: true))
            {
                Wish = new Wish { Against = Wish.Against, MoveTower = Wish.MoveTower };
            }
            return true;
        }
        Wish = Wish with { Selected = CanSelect(target) ? target : null, Use = Wish.Use is { On: null } use ? use : null };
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
        if (!IsSelectedObject(target))
        {
            return false;
        }
        Wish = Wish with { Selected = null };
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
        MoveAttackPos.Reset();
        Wish = (forced ? Wish with { Place = null, Work = null } : Wish) with { Against = new Wish.Fight(target, forced) };
        ProcessNextTime = 0;
        return true;
    }

    public void ResetAttackTarget() => Wish = Wish with { Against = null, Selected = null, Use = null };

    /// <summary>Somebody needs the player's attention, or something else does: all that was wanted is over.</summary>
    public void AttendTo(CObjectBase? target)
    {
        Wish = new Wish { Selected = CanSelect(target) ? target : null };
        StopMoving();
    }

    /// <summary>It has left the world.</summary>
    public void DeleteTarget(uint id)
    {
        if (Wish.Selected?.m_nID == id)
        {
            Wish = Wish with { Selected = null };
        }
        if (Wish.Against?.Whom.m_nID == id)
        {
            bool follows = IsTargetMoving && Wish.First != EIntent.Walk;
            ResetAttackTarget();
            if (follows)
            {
                SearchAttackTarget(keepPresent: true);
            }
        }
        if (m_AttackerMonster?.m_nID == id)
        {
            m_AttackerMonster = null;
        }
        if (Wish.Work?.On.m_nID == id)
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

    private static bool CanSelect(CObjectBase? target) => target switch
    {
        null or { IsAlive: false } or CDropitemBase or CObjectArea => false,
        CObjectDestroy gate => gate.ObjectDataDestroy.DestroyType != EDestroyObjectType.E_MONARCHWAR_GATE,
        CActorPlayer player => !player.IsHide && !WorldBossManager.IsPeace,
        _ => true,
    };

    private void ShowTargets(Wish before)
    {
        ShowRing(before.Selected);
        ShowRing(before.Against?.Whom);
        ShowRing(Wish.Selected);
        ShowRing(Wish.Against?.Whom);
        if (!ReferenceEquals(before.Against?.Whom, Wish.Against?.Whom))
        {
            m_nBasicSkillIndex = 0;
            Broker.Publish(new UniRxMessage.ChangedTargetBuff(isLostTarget: true, isAdded: false, buffConditionGroup: 0));
            (GetAttackTarget() as CActorBase)?.TellBuffs();
        }
        TargetChanged.Raise();

        void ShowRing(CObjectBase? thing) =>
            thing.Alive()?.SelectObject = ReferenceEquals(thing, Wish.Against?.Whom) ? ST_ATTACK_TARGET : ReferenceEquals(thing, Wish.Selected) ? ST_SELECT : ST_NONE;
    }

    /// <summary>Nobody fights the dead, those who are safe, those who belong to the party or guild by now, or those who are left behind.</summary>
    private void GiveUpFight(float seconds)
    {
        if (Wish.Against is { Whom: var target } fight)
        {
            bool leftBehind = IsMoving && Vector3.Distance(Node.Position, target.Node.Position) > ResetRange;
            if (target == null || !target.IsAlive || leftBehind || !CanBeStruck(target) || (target is CActorPlayer && target.InSafeZone))
            {
                bool goesOn = fight.ByHand && IsEachAlone && target is { IsAlive: false }; // whoever is chosen there may fall by another's hand at once
                _gathers |= target is CActorMonster { IsAlive: false }; // what falls in a fight is picked up, whoever led it
                Wish = Wish with { Against = null };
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
