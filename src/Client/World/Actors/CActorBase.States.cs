/*
 * Runs a character's attack, hit reaction and action, and the changes when it dies, vanishes or
 * revives. The begin methods store one small struct per state, whose default value means that
 * nothing is on. UpdateStates, called from OnFrame, counts attacks and reactions down in seconds
 * and calls OnAttackEnd or OnReactEnd when they run out; these clear the struct, then call
 * OnActorStop. Actions have no countdown: they last until OnActionEnd is called, directly or as
 * the callback of a pickup animation.
 */
using static Tiv.EReactType;

namespace Tiv;

/// <summary>A character does one attack, one reaction to a hit and one action at a time. Each lasts as long as its animation.</summary>
internal abstract partial class CActorBase
{
    private const float RestOfDead = 2;

    protected SAttackInfo m_sAttackInfo;
    protected SReactInfo m_sReactInfo;
    protected SActionInfo m_sActionInfo;

    public enum EActionType
    {
        /// <summary>
        /// Must stay the zero value, because clearing SActionInfo to its default has to mean no
        /// action.
        /// </summary>
        AT_NONE,

        /// <summary>Uses an object.</summary>
        AT_OPERATION,
        /// <summary>
        /// Only shows an emoticon on the label; it is never stored as the current action.
        /// </summary>
        AT_SOCIAL,
        AT_PICKUP,
    }

    /// <summary>
    /// m_fAniLength is the time left, not the full length: CheckNextAttack subtracts from it.
    /// </summary>
    protected record struct SAttackInfo(bool m_blOn, uint m_nSkillID, string m_strCurAni, float m_fAniLength);

    protected record struct SReactInfo(EReactType m_eOn, float m_fAniLength, uint m_nAttackerID, uint m_nAttackerSkillID);

    protected record struct SActionInfo(EActionType m_eOn);

    public EActionType ActionType => m_sActionInfo.m_eOn;
    public bool IsReacting => m_sReactInfo.m_eOn != RT_NONE;

    public virtual bool CanMove => Inited && IsAlive && !NotActor && !m_sAttackInfo.m_blOn;
    public virtual bool CanAttack => Inited && IsAlive && !m_sAttackInfo.m_blOn;

    /// <summary>Derived classes add the animation. An attack doesn't end a dash.</summary>
    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        // A dash goes on through the attack, so its path or reaction is left alone.
        if (!IsDash)
        {
            if (IsTargetMoving)
            {
                StopTargetMoving();
            }
            else if (IsReacting)
            {
                OnReactEnd();
            }
        }
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        ShowDash(skill);
    }

    public override void OnAttackEnd()
    {
        base.OnAttackEnd();
        // Cleared before OnActorStop, so that CanMove no longer sees an attack there.
        m_sAttackInfo = default;
        OnActorStop();
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        CObjectBase? attacker = base.OnReactBegin(hit);
        if (attacker != null && attacker != this && InViewport && (IsMyPlayer || attacker.IsMyPlayer))
        {
            FeelBlow(attacker, hit);
        }
        // Without damage, a known attacker or the animation there is no reaction, but the attacker
        // is still returned, as derived classes use it.
        if (hit.ReactType == RT_NONE || hit.Damage <= 0 || attacker == null || !HaveAnimation(KnockBack))
        {
            return attacker;
        }
        if (hit.ReactType == RT_KNOCK_DOWN && IsRotation)
        {
            LookAtTarget(attacker.Node.Position);
        }
        if (!IsGrab)
        {
            StopMoving();
        }
        // Monsters and NPCs take the table's value times ten, so 0.12 plays at 1.2; a speed of
        // about zero is replaced by 1.
        float speed = this is CActorPlayer ? hit.AttackSpeed : CGameTable.GameConfig.MonsterReackAniSpeed * 10;
        float length = PlayOnce(KnockBack, speed > CGameUtility.s_fEpsilon ? speed : 1);
        if (length > 0)
        {
            m_sReactInfo = new SReactInfo(hit.ReactType, length, hit.AttackerID, hit.SkillID);
        }
        return attacker;
    }

    public override void OnReactEnd()
    {
        base.OnReactEnd();
        m_sReactInfo = default;
        OnActorStop();
    }

    /// <param name="type">The kind of action.</param>
    /// <param name="index">The emote, or 1 to begin and 0 to end using an object.</param>
    public virtual void OnActionBegin(EActionType type, uint index)
    {
        // Cleared first, so a pickup whose animation can't play matches no case and leaves no
        // action on.
        m_sActionInfo = default;
        switch (type)
        {
            case EActionType.AT_PICKUP when PlayOnce(PickUp, 1) > 0:
                m_sActionInfo = new SActionInfo(type);
                if (!IsMyPlayer)
                {
                    // OnFrame runs this callback only while neither an attack nor a reaction is
                    // on.
                    m_ActorAnimation!.SetCallBackEndAni(nameof(OnActionEnd), Node);
                }
                break;
            case EActionType.AT_SOCIAL when InViewport && !CNetData.s_Instance.CheckBanUser(GetName())
                && !(CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo):
                m_UILabelTop?.SetEmoticon((int)index);
                break;
            case EActionType.AT_OPERATION when index != 0 && SelectAnimation(Operate) == Operate:
                m_sActionInfo = new SActionInfo(type);
                if (!IsMyPlayer)
                {
                    IsMoved = false;
                    MoveSpeed = 0;
                }
                break;
            // Reached with index 0, and also when the model couldn't take the Operate pose; the
            // order of the two cases matters.
            case EActionType.AT_OPERATION:
                OnActionEnd();
                break;
        }
    }

    public void OnActionEnd()
    {
        m_sActionInfo = default;
        // Otherwise a callback left from this action could end a later one.
        m_ActorAnimation?.CallBackEndAniClear();
        OnActorStop();
    }

    public override void SetDead()
    {
        base.SetDead();
        Leave();
        NavObstacle = false;
        if (EnterActor != null)
        {
            // IsAlive reads this, so it must be 0 before the label's colour is set:
            // GetDefaultColor gives grey only to the dead.
            EnterActor.CurHP = 0;
        }
        SetLabelColor();
        SelectObject = ESelect.ST_NONE;
        RimFx = false;
        // The argument is worked out before the call, so freezing applies only if the character
        // was already in its death animation.
        if (SelectAnimation(Death, immediately: true, loop: false, freezeAtLast: CurAniName == Death) == Death)
        {
            m_fMaterialFxRunTick = m_ActorAnimation!.GetAniLength(Death);
        }
        if (m_blIsLocalObject)
        {
            // Nothing is announced for local objects, so they time their own removal: a fall of
            // 1.5 seconds gives 1.5 + 2 = 3.5.
            m_fSelfRemoveObjectTick = m_fMaterialFxRunTick + RestOfDead;
        }
        EndBuffsOfTheLiving();
    }

    public void SetTeleport() => Vanish("Effects/Com/Fx_Teleport_Start", 2);
    public void SetDespawn() => Vanish("Effects/Com/Fx_Teleport_Despawn", 4);

    public virtual void SetRevival(int hp, int mp, bool moveZone)
    {
        EndBattle();
        if (EnterActor != null)
        {
            // Set before OnActorStop and SetLabelColor, so that both find the character alive.
            EnterActor.CurHP = hp;
        }
        StopMaterialFx();
        m_fMaterialFxRunTick = 0; // a character that gets up during its fall must not fade away
        OnActorStop();
        SetLabelColor();
        CResManager.s_Instance.AddFX("Effects/Com/Fx_Teleport_End", 2, Node.Position, Node.Rotation);
    }

    /// <summary>Shows an attack, which lasts as long as its animation. False if the model doesn't have the animation.</summary>
    protected bool ShowAttack(uint skill, string animation, float speed)
    {
        float length = PlayOnce(animation, speed);
        if (length > 0)
        {
            // Stored only if the animation plays; otherwise the earlier attack state stays as it
            // was.
            m_sAttackInfo = new SAttackInfo(true, skill, animation, length);
            (_lifts, _breath) = (true, 0);
        }
        return length > 0;
    }

    /// <summary>Begins an attack without an animation.</summary>
    protected void HideAttack(uint skill) => m_sAttackInfo = new SAttackInfo(true, skill, "", 0);

    protected void StopMoving()
    {
        if (IsTargetMoving)
        {
            StopTargetMoving();
        }
        if (IsMoving)
        {
            OnActorStop();
        }
    }

    /// <summary>Continues the attack. False when it is over.</summary>
    protected virtual bool CheckNextAttack(float seconds) => (m_sAttackInfo.m_fAniLength -= seconds) > 0;

    /// <summary>
    /// Also ends early when another animation has replaced the knock-back.
    /// </summary>
    private bool CheckNextReact(float seconds) => (m_sReactInfo.m_fAniLength -= seconds) > 0 && IsAnimationPlaying(KnockBack);

    private void UpdateStates(float seconds)
    {
        UpdateTurn(seconds);
        UpdateWay(seconds);
        // With 0.5 seconds left and frames of 0.2, the attack ends in the third frame. As OnFrame
        // checks CanMove afterwards, the character can move in that same frame.
        if (m_sAttackInfo.m_blOn && !CheckNextAttack(seconds))
        {
            OnAttackEnd();
        }
        if (IsReacting && !CheckNextReact(seconds))
        {
            OnReactEnd();
        }
    }

    /// <summary>
    /// Skips the end methods, so OnActorStop isn't called and no standing pose is chosen over the
    /// death animation.
    /// </summary>
    private void ResetStates() => (m_sAttackInfo, m_sReactInfo, m_sActionInfo) = (default, default, default);

    /// <summary>Ends everything the character was doing, and deselects it.</summary>
    private void Leave()
    {
        if (IsTargetMoving)
        {
            StopTargetMoving();
        }
        ResetStates();
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.DeselectedObject(this);
        }
    }

    private void Vanish(string effect, float seconds)
    {
        // Health stays untouched and the object isn't removed here; only its states, path and
        // selection end.
        Leave();
        SelectObject = ESelect.ST_NONE;
        CResManager.s_Instance.AddFX(effect, seconds, Node.Position, Node.Rotation);
    }

    /// <summary>Shows the effect of a dash on the character that dashes.</summary>
    private void ShowDash(uint skill)
    {
        // Called for any skill that begins; those without a row, not dashes or without an effect
        // show nothing.
        if (CGameTable.PlayerSkill.GetValue(skill) is { } row && row.IsDashSkill() && !EffectText.IsNone(row.m_Target_Effect_Path))
        {
            MsgFx(EffectText.OfSkill(row.m_Target_Effect_Path));
        }
    }
}
