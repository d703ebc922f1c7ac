/*
 * Runs a player character from setup through moving, fighting, death and revival to clearing.
 * InitPlayer loads the class row into m_sPlayerData, which the speed, animation and test-attack
 * code then reads. Attacks and hits both end a running action before the base class starts the
 * next, and hits pass their remaining health to SetHP and, below 1, to SetDead. OnFrame drives the
 * test attacks and the floating of the dead. ClearObject resets the per-character state, so that
 * nothing carries over to a later use of the object.
 */
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>A player's character: that of another player, the player's own, or a figure in a window.</summary>
internal partial class CActorPlayer : CActorBase
{
    private CGameTable.SPlayerData m_sPlayerData;
    private CActorPet? m_Pet;
    /// <summary>
    /// The speed to return to after a dash; 0 means that none has been recorded.
    /// </summary>
    private float m_fDashPreSpeed;
    /// <summary>
    /// How far the model is currently raised above its node; back to 0 once the character lives
    /// again.
    /// </summary>
    private float _afloat;
    private double m_fLastProcessLocalAI;

    public enum EPlayerType
    {
        PT_PLAYER,
        PT_MYPLAYER,

        /// <summary>A figure in a window.</summary>
        PT_PLAYER_UI,
    }

    public virtual EPlayerType GetPlayerType => m_eWindow;
    public EPlayerClass GetPlayerClass { get; private set; } = EPlayerClass.PC_MAX;
    public CGameTable.SPlayerData GetPlayerData => m_sPlayerData;
    public CActorPet? GetPet => m_Pet.Alive();
    public CEnterPlayer? EnterPlayer => EnterActor as CEnterPlayer;

    /// <summary>Also sets the speed of the pet and of the running animation. A dash doesn't change the animation's speed.</summary>
    public override float MoveSpeed
    {
        get => base.MoveSpeed;
        set
        {
            base.MoveSpeed = value;
            // A stop leaves the pet's speed and the animation rate as they were. A Run_Speed of 0,
            // as in the default row of an unknown class, would otherwise be a divisor below.
            if (value < CGameUtility.s_fEpsilon || m_sPlayerData.PlayerStat.Run_Speed <= 0)
            {
                return;
            }
            if (GetPet is { } pet)
            {
                pet.MoveSpeed = value;
            }
            // With a Run_Speed of 5, walking at 6 plays the animation at 1.2. During a dash at 20
            // begun from 6, it stays 6 / 5 = 1.2.
            MoveAinSpeed = (IsDash && m_fDashPreSpeed > 0 ? m_fDashPreSpeed : value) / m_sPlayerData.PlayerStat.Run_Speed;
        }
    }

    public virtual void InitPlayer(string id, string name, EPlayerClass playerClass, bool isLocal)
    {
        // Must come before the speed is set, which reads Run_Speed from the row loaded here.
        TakeClass(playerClass);
        ResetPlayerPartIndex();
        DeleteEffects();
        if (isLocal)
        {
            MoveSpeed = m_sPlayerData.PlayerStat.Run_Speed;
        }
        InitActor(id, name, OT_ACTOR_PLAYER, isLocal);
    }

    public virtual void SetPet(CActorPet? pet)
    {
        if (m_Pet == pet)
        {
            return;
        }
        m_Pet = pet;
        if (pet != null)
        {
            pet.MoveSpeed = MoveSpeed;
            pet.ComeBeside(this);
        }
    }

    public virtual void DashTargetPosition(uint skill, float speed)
    {
        // Recorded before MoveSpeed changes, since the setter below already uses it for the
        // animation rate.
        m_fDashPreSpeed = MoveSpeed;
        MoveSpeed = speed;
    }

    public override void StopDashMoving()
    {
        // Restored before the base class ends the dash. The animation rate is the same whether or
        // not IsDash still holds, because both choices in the setter are then the same speed.
        MoveSpeed = m_fDashPreSpeed > 0 ? m_fDashPreSpeed : MoveSpeed;
        base.StopDashMoving();
    }

    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        if (m_sActionInfo.m_eOn != EActionType.AT_NONE)
        {
            OnActionEnd();
        }
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        if (CGameTable.PlayerSkill.GetValue(skill) is not { } row)
        {
            return;
        }
        if (row.m_Ani_Name == "Ani_None")
        {
            HideAttack(skill);
        }
        else if (!ShowAttack(skill, row.m_Ani_Name, row.m_Ani_Speed * attackSpeed))
        {
            // Without a shown attack there is no battle state and no grab link, although the base
            // class has already begun the attack.
            return;
        }
        if (targetType != OT_ACTOR_PLAYER || !InSafeZone)
        {
            // A skill aimed at oneself starts the battle state without blows. Player against
            // player inside a safe zone doesn't start it at all.
            BeginBattle(blows: target != m_nID);
        }
        if (row.IsGrabSkill())
        {
            LINKED_TARGETOID = target;
        }
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        // Picking something up goes on through a hit that causes no reaction; any other action is
        // ended.
        if (m_sActionInfo.m_eOn != EActionType.AT_NONE
            && (m_sActionInfo.m_eOn != EActionType.AT_PICKUP || hit.ReactType != EReactType.RT_NONE))
        {
            OnActionEnd();
        }
        CObjectBase? attacker = base.OnReactBegin(hit);
        if (hit.AttackerType != OT_ACTOR_PLAYER || !InSafeZone)
        {
            BeginBattle();
        }
        SetHP(hit.CurHP);
        if (hit.CurHP < 1)
        {
            SetDead();
        }
        return attacker;
    }

    public override void SetDead()
    {
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SetPkPlayer(CActorMyPlayer.EPK_STATE.PS_DEAD, m_nID);
        }
        base.SetDead();
        ShowBest();
        // CreateTeamBattleHud only adds a team mark to the living, so the mark has to go at death.
        RemoveTeamMarks();
    }

    public override void SetRevival(int hp, int mp, bool moveZone)
    {
        base.SetRevival(hp, mp, moveZone);
        ShowBest();
        SetHP(hp);
        m_UILabelTop?.HudBarUpdateMP(mp);
    }

    /// <summary>Hides the character. The player's own becomes half transparent, others disappear; pets do the same as their owners.</summary>
    public void SetHide(bool hide)
    {
        if (IsMyPlayer)
        {
            StealthRender(hide);
        }
        else
        {
            HideRender(hide);
            m_UILabelTop?.SetStealth(hide);
        }
        GetPet?.SetHide(hide);
    }

    public override void ClearObject()
    {
        StopSteps();
        DeleteEffects();
        m_Pet = null;
        m_fDashPreSpeed = 0;
        _toldNear = false;
        _afloat = 0;
        base.ClearObject();
    }

    protected void TakeClass(EPlayerClass playerClass)
    {
        GetPlayerClass = playerClass;
        // An unknown class gets an empty row instead of an error; the speed setter and
        // PretendToPlay both check for its missing values.
        m_sPlayerData = CGameTable.PlayerData.TryGet((int)playerClass, out var row) ? row : default;
    }

    protected override void OnFrame()
    {
        if (m_blIsLocalObject && Clock.RealNow >= m_fLastProcessLocalAI && !IsTargetMoving && CanMove && m_Resource != null)
        {
            PretendToPlay();
        }
        base.OnFrame();
        Float(Clock.Delta);
    }

    /// <summary>Lets a character that falls in water float up, as only a piece of clothing would be seen otherwise.</summary>
    private void Float(float seconds)
    {
        const float Sunk = 0.1f, InSecond = 0.5f;
        // A living character passes this check once after floating, so that the model is put back
        // to height 0.
        if (m_Resource == null || (IsAlive && _afloat == 0))
        {
            return;
        }
        // Rises by 0.5 a second up to 0.1 below the surface: at a depth of 1.1 the model climbs to
        // 1.0 in two seconds. In shallower water than 0.1 it stays at 0.
        _afloat = IsAlive ? 0 : Math.Clamp(Ground.DepthOf(Node.Position) - Sunk, 0, _afloat + InSecond * seconds);
        m_Resource.LocalPosition = m_Resource.LocalPosition with { Y = _afloat };
    }

    private void SetHP(int hp)
    {
        if (EnterActor != null)
        {
            EnterActor.CurHP = hp;
        }
        m_UILabelTop?.HudBarUpdateHP(hp);
        // Party members have their own health record, which has to follow the actor's.
        if (CNetData.s_Instance.Party.Members.TryGet(m_nID, out CNetData.CPartyMember? member))
        {
            member.m_nCurHP = hp;
            CNetData.s_Instance.Party.Members.Set(m_nID, member);
        }
    }

    /// <summary>Lets test players attack the air now and then.</summary>
    private void PretendToPlay()
    {
        // The next try comes 0.5 to 2 seconds from now, even if no skill is used this time.
        m_fLastProcessLocalAI = Clock.RealNow + 0.5 + 1.5 * Luck.Any.NextDouble();
        if (m_sPlayerData.Normal_Skill is { Length: > 0 } skills && skills.RandomElement() is var skill and not 0)
        {
            OnAttackBegin(skill, 1, OT_NONE, 0);
        }
    }
}
