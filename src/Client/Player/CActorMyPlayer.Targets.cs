using static Tiv.CObjectBase.ESelect;

namespace Tiv;

/// <summary>The character's selected object and its target in a fight.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float AttackerTime = 2;

    /// <summary>In seconds. The warning about a kind of strong monster isn't repeated for so long, as it would come for each one of a herd.</summary>
    private const float KnowsStrengthFor = 60;

    private CObjectBase? m_AttackerMonster;
    private float m_fAttackerMonstertime;
    private (uint Kind, double Until) _knownStrength;

    /// <summary>Raised when the selection or the target has changed.</summary>
    public Signal TargetChanged { get; } = new();

    /// <summary>Raised when the player clicks a player who is already selected.</summary>
    public Signal SelectedAgain { get; } = new();

    /// <summary>True if the player chose the target by hand.</summary>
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

    /// <summary>The monster that hit the character in the last two seconds.</summary>
    public CObjectBase? Attacker => m_AttackerMonster.Alive();
    public bool IsAttackerMonster(CObjectBase? target) => m_AttackerMonster != null && m_AttackerMonster == target;

    /// <summary>Selects the object. If it was selected already, returns true, which means to act on it: an enemy is then attacked.</summary>
    public bool SelectedObject(CObjectBase? target)
    {
        if (target is { IsAlive: true } && IsSelectedObject(target))
        {
            if (IsAttackTarget(target) && !MayBeStruck(target))
            {
                Wish = Wish with { Against = null };
            }
            if (target.m_eObjectKind is EObjectKind.OK_ACTOR or EObjectKind.OK_DESTROY
                && IsEnemy(target, playerTeam: false) && MayBeStruck(target) && SetAttackTarget(target, forced: true))
            {
                Wish = new Wish { Against = Wish.Against, MoveTower = Wish.MoveTower };
            }
            return true;
        }
        Wish = Wish with { Selected = CanSelect(target) ? target : null, Use = Wish.Use is { On: null } use ? use : null };
        return false;
    }

    /// <summary>True if the object may be attacked: no member of the own party or guild and no friend.</summary>
    private bool MayBeStruck(CObjectBase target) => !IsBefriended(target) && CanBeStruck(target);

    private static bool CanBeStruck(CObjectBase target) => !IsWarAhead
        && (target is not CActorPlayer || (!WorldBossManager.IsPeace && SkillApplayTarget(target, (uint)ESkillApplayTargetType.SATT_PC)));

    /// <summary>True for friends and for players of the same team. Friends count as opponents on the other side of a war and where all fight all.</summary>
    private bool IsBefriended(CObjectBase target) => target is CActorPlayer && !IsFreeForAll
        && ((m_nTeam != 0 && m_nTeam == target.m_nTeam)
            || (!(InWar && IsEnemy(target, playerTeam: true))
                && CNetData.s_Instance.m_FriendData.FriendName((int)target.m_nID).Length > 0));

    public bool DeselectedObject(CObjectBase? target)
    {
        if (!IsSelectedObject(target))
        {
            return false;
        }
        Wish = Wish with { Selected = null };
        return true;
    }

    /// <summary>Sets whom to attack; null looks for a target.</summary>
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

    /// <summary>Selects an object, or nothing, and ends everything the character was doing.</summary>
    public void AttendTo(CObjectBase? target)
    {
        Wish = new Wish { Selected = CanSelect(target) ? target : null };
        StopMoving();
    }

    /// <summary>Called when an object has left the world.</summary>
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

    /// <summary>Notes that this player attacks the monster. In manner mode, players leave a monster to those who have attacked it.</summary>
    public void SetMonsterImmediatelyAttack(CObjectBase? target) => (target as CActorMonster)?.SetAttackPublicTarget(this);

    /// <summary>Marks the target that the guild's leader has chosen for all members in a team battle.</summary>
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
            thing.Alive()?.SelectObject = ReferenceEquals(thing, Wish.Against?.Whom) ? ST_ATTACK_TARGET
                : ReferenceEquals(thing, Wish.Selected) ? ST_SELECT
                : ST_NONE;
    }

    /// <summary>Ends the fight if the target is dead, safe, too far away, or now a member of the own party or guild.</summary>
    private void GiveUpFight(float seconds)
    {
        if (Wish.Against is { Whom: var target } fight)
        {
            bool leftBehind = IsMoving && Vector3.Distance(Node.Position, target.Node.Position) > ResetRange;
            if (target == null || !target.IsAlive || leftBehind || !CanBeStruck(target) || (target is CActorPlayer && target.InSafeZone))
            {
                bool goesOn = fight.ByHand && IsEachAlone && target is { IsAlive: false }; // somebody else may have defeated the target
                _gathers |= target is CActorMonster { IsAlive: false }; // what a monster drops is picked up after any fight
                Wish = Wish with { Against = null };
                _ = goesOn && SearchAttackButton();
            }
        }
        if (m_AttackerMonster is not null
            && ((m_fAttackerMonstertime -= seconds) <= 0 || m_AttackerMonster == null || !m_AttackerMonster.IsAlive))
        {
            m_AttackerMonster = null;
        }
    }

    private float ResetRange => GetPlayerData.PlayerStat.Target_Reset_Range;
}
