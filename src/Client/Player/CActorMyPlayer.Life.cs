using System.Collections;

namespace Tiv;

/// <summary>Hits, buffs, death and revival.</summary>
internal sealed partial class CActorMyPlayer
{
    private const uint ShieldBuff = 10297;

    private double m_fReactTypeTime;

    /// <summary>What the character was doing by itself when it fell.</summary>
    private Pursuit _before = new Pursuit.Nothing();
    private CNetData.CDeathInfo m_DeathInfo = new();

    public enum EDeadState
    {
        DT_NONE, DT_DYING, DT_DEATH,
    }

    /// <summary>Raised when health, mana or the states have changed.</summary>
    public Signal HealthChanged { get; } = new();

    public EDeadState DeadState { get; private set; }
    public AbnormalStates States { get; } = new();
    public bool HasShield => AppliedBuffs.Contains(ShieldBuff);

    // Not while another player's skill drags the character along.
    public bool StateWalkBlock => States.Walk && !IsGrab;
    public bool StateSkillUseBlock => States.Skills && !IsGrab;
    public bool StateMagicSkillUseBlock => States.Magic || StateSkillUseBlock;

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        if (hit.ReactType != EReactType.RT_NONE)
        {
            if (m_fReactTypeTime >= Clock.RealNow)
            {
                hit = hit with { ReactType = EReactType.RT_NONE };
            }
            else
            {
                m_fReactTypeTime = Clock.RealNow + 0.5 + 1.5 * Luck.Any.NextDouble();
            }
        }
        if (hit.ReactType != EReactType.RT_NONE || Wish.Work?.On is CObjectInteraction)
        {
            EndWork();
        }
        CObjectBase? attacker = base.OnReactBegin(hit);
        if (attacker is CActorMonster monster)
        {
            (m_AttackerMonster, m_fAttackerMonstertime) = (monster, AttackerTime);
            CPerformanceChecker.Present?.UpdateMyPlayerReact(monster, hit.Damage);
        }
        else if (attacker is CActorPlayer player && player != this)
        {
            OnPlayerHit(player);
        }
        if (IsReacting)
        {
            ProcessNextTime = m_sReactInfo.m_fAniLength;
            m_nBasicSkillIndex = 0;
            m_fSendAttackReqDelay = 0;
            Wish = Wish with { Use = null };
        }
        if (!IsAlive)
        {
            EndQuarrel();
        }
        else if (!CDevBox.s_blDevMode && !HaveAttackTarget() && Wish.Work == null && FightsBack)
        {
            FightBack(attacker);
        }
        if (CNetData.s_Instance.m_MyPlayer.m_Ability.m_nMaxHP is > 0 and var most)
        {
            COption.PlayAlramBelowOptionHealth(hit.CurHP * 100f / most);
        }
        HealthChanged.Raise();
        LookAnew();
        return attacker;
    }

    public override void OnReactEnd()
    {
        base.OnReactEnd();
        ProcessNextTime = 0;
    }

    public override void AddBuff(uint buff)
    {
        base.AddBuff(buff);
        TakeStates();
        if (States.On)
        {
            BeginBattle();
        }
        if (StateWalkBlock)
        {
            ResetControl(resetAttackTarget: false);
        }
    }

    public override void EndBuff(uint buff)
    {
        base.EndBuff(buff);
        TakeStates();
    }

    /// <summary>The character has fallen: ends everything it was doing, and asks the player how to revive it once the fall has been shown.</summary>
    public void OnDeadEvent(CNetData.CDeathInfo info)
    {
        DeadState = EDeadState.DT_DYING;
        IsFixPosition = false;
        _before = Pursuit;
        Rest();
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.CloseAllActivePopup();
        }
        ResetControl(resetAttackTarget: true);
        TellDoings(); // it no longer does anything
        SelectedObject(m_AttackerMonster.Alive()); // shows who struck it, as the attacker may have been hidden
        m_DeathInfo = info;
        ShowOwnRing();
        StartRoutine(Fall());
    }

    /// <summary>The server has refused the revival: asks again.</summary>
    public void OnRevivalRefused()
    {
        if (DeadState == EDeadState.DT_DEATH)
        {
            AskForRevival();
        }
    }

    public override void SetRevival(int hp, int mp, bool moveZone)
    {
        DeadState = EDeadState.DT_NONE;
        base.SetRevival(hp, mp, moveZone);
        ShowOwnRing();
        HealthChanged.Raise();
        LookAnew();
        string? hint = _before is Pursuit.Quest ? "Lesson_OwnWay"
            : _before is Pursuit.Hunt && CMapManager.Rules.IsWar ? "Lesson_FightOn" // not if the war has ended meanwhile
            : null;
        _before = new Pursuit.Nothing();
        if (hint != null)
        {
            CNotice.Show(CLocalization.GetValue(hint), kind: NewsKind.Warning,
                stillTrue: static () => HasInstance && s_Instance.Pursuit is Pursuit.Nothing);
        }
    }

    /// <summary>A player's own fallen character stays visible; others fade away.</summary>
    protected override void Fade() { }

    private IEnumerator Fall()
    {
        DeadState = EDeadState.DT_DEATH;
        while (IsAnimationPlaying(Death))
        {
            yield return null;
        }
        if (DeadState == EDeadState.DT_DEATH)
        {
            AskForRevival();
        }
    }

    /// <summary>Asks how to revive. If the window can't be opened, the character is revived at once.</summary>
    private void AskForRevival()
    {
        if (CNetHandler.s_Instance.Journey is Journey.Here { Over: true })
        {
            return; // the war is over: the result is shown, and then all players leave the map
        }
        if (CUIManager.HasInstance && CMapManager.On(EMapType.MT_TOWER_OF_CHALLENGE))
        {
            // each floor of the tower can only be tried once
            CNetHandler.s_Instance.ZoneCleared.Raise(new CNetHandler.ZoneClear(CNetHandler.s_Instance.MapID, Won: false));
        }
        else if (CUIManager.HasInstance && CUIManager.s_Instance.OpenWindow<CUIDeathPopup>() is { } popup)
        {
            popup.Show(m_DeathInfo);
        }
        else
        {
            CNetHandler.s_Instance.cs_zone_player_revival_req(1);
        }
    }

    /// <summary>Attacks the attacker. On maps without teams, also if the attacker is unknown.</summary>
    private void FightBack(CObjectBase? attacker)
    {
        CObjectBase? foe = attacker is { IsAlive: true } && (attacker is CActorMonster || IsOpponent(attacker)) ? attacker : null;
        if (foe != null || IsEachAlone)
        {
            SetAttackTarget(foe, forced: false);
        }
    }

    private void OnPlayerHit(CActorPlayer player)
    {
        Quarrel(attacked: false);
        if (SetPkPlayer(EPK_STATE.PS_REACT, player.m_nID))
        {
            player.SetLabelColor();
        }
        if (ProcessAuto != EAutoType.AT_NONE && !CMapManager.IsBattleMap)
        {
            COption.PlayAlramAutoBattleAttackToMeOtherUser();
        }
    }

    private void TakeStates()
    {
        States.Take(AppliedBuffs);
        HealthChanged.Raise();
    }
}
