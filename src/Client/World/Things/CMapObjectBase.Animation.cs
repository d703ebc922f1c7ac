namespace Tiv;

/// <summary>The animations of an object's model, including those that show its damage.</summary>
internal abstract partial class CMapObjectBase
{
    protected const string Stand = "Stand";
    protected const string On = "On";
    protected const string Off = "Off";
    protected const string SwitchOn = "On_ing";
    protected const string SwitchOff = "Off_ing";
    private const string Damaged = "Stand_70";
    private const string Broken = "Stand_30";
    private const string Operate = "Operate";
    private const string Hit = "Hit";
    private const string Death = "Death";
    private const float FadeTime = 0.2f;

    protected string m_strCurAni = "";
    private Animator? m_Animation;
    private EHpState m_eHpState;

    public enum EHpState
    {
        E_NONE, E_HP_30, E_HP_70,
    }

    /// <summary>How damaged an object looks, by its health in percent. Destroyed objects don't use the most damaged look.</summary>
    public static EHpState HpLook(float percent) =>
        percent is > 0 and <= 30 ? EHpState.E_HP_30
        : percent <= 70 ? EHpState.E_HP_70
        : EHpState.E_NONE;

    public bool IsAnimationPlaying(string name) => m_Animation != null && m_Animation.IsPlaying(name);

    public bool IsAnimationPlaying() => IsAnimationPlaying(m_strCurAni);

    /// <summary>Plays an animation. Returns the one that plays afterwards: still the former one if the model doesn't have the new one.</summary>
    /// <param name="name">The animation.</param>
    /// <param name="immediately">True to start at its beginning without a transition.</param>
    /// <param name="loop">True to repeat it; otherwise its last pose stays.</param>
    /// <param name="playBack">True to play it backwards.</param>
    /// <param name="atEnd">True to show only its last pose.</param>
    public string SelectAnimation(string name, bool immediately, bool loop, bool playBack = false, bool atEnd = false)
    {
        if ((name == m_strCurAni && !immediately) || !HaveAnimation(name) || m_Animation!.State(name) is not { } state)
        {
            return m_strCurAni;
        }
        StopMaterialFx();
        (state.Speed, state.Loops) = (playBack ? -1 : 1, loop);
        m_Animation.Play(name, immediately ? 0 : FadeTime);
        state.Time = atEnd || playBack ? state.Length : 0;
        return m_strCurAni = name;
    }

    public override void OnAttackBegin(uint skill, float attackSpeed, EObjectBaseType targetType, uint target)
    {
        base.OnAttackBegin(skill, attackSpeed, targetType, target);
        string own = CGameTable.ObjectSkill.TryGet(skill, out var row) ? row.Ani_Name : "";
        if (own.Length > 0 && HaveAnimation(own))
        {
            SelectAnimation(own, immediately: true, loop: false);
            OnAttackEnd();
        }
        else if (HaveAnimation(Operate))
        {
            SelectAnimation(Operate, immediately: true, loop: false); // the attack ends with this animation
        }
        else
        {
            OnAttackEnd();
        }
    }

    public override CObjectBase? OnReactBegin(SHit hit)
    {
        CObjectBase? attacker = base.OnReactBegin(hit);
        if (hit.CurHP == 0)
        {
            SetDead();
        }
        else if (!ShowNewDamage(hit.CurHP))
        {
            SelectAnimation(Hit, immediately: true, loop: false);
        }
        return attacker;
    }

    protected bool HaveAnimation(string name)
    {
        if (m_Animation == null)
        {
            m_strCurAni = "";
            return false;
        }
        return m_Animation.State(name) != null;
    }

    protected override void OnFrame()
    {
        if (m_Animation != null && m_strCurAni is not ("" or Stand or On or Off) && !IsAnimationPlaying())
        {
            EndAnimation(m_strCurAni);
        }
        base.OnFrame();
    }

    /// <summary>The health in percent, for objects that look damaged; null for all others.</summary>
    protected virtual float? ShownHealth(int hp) => null;

    protected virtual int CurHP => 0;

    private void EndAnimation(string name)
    {
        bool back = m_Animation.Alive()?.State(name) is { Speed: < 0 };
        switch (name)
        {
            case SwitchOn:
                SelectAnimation(back ? Off : On, immediately: true, loop: false);
                break;
            case SwitchOff:
                SelectAnimation(back ? On : Off, immediately: true, loop: false);
                break;
            case Hit:
                SelectAnimation(Stand, immediately: true, loop: true);
                break;
            case Operate:
                SelectAnimation(Stand, immediately: true, loop: true);
                OnAttackEnd();
                break;
        }
    }

    private void ShowHealth(bool atEnd)
    {
        m_eHpState = ShownHealth(CurHP) is { } percent ? HpLook(percent) : EHpState.E_NONE;
        _ = m_eHpState switch
        {
            EHpState.E_HP_30 => SelectAnimation(Broken, immediately: true, loop: false, atEnd: atEnd),
            EHpState.E_HP_70 => SelectAnimation(Damaged, immediately: false, loop: true),
            _ => SelectAnimation(Stand, immediately: true, loop: true),
        };
    }

    /// <summary>Shows the damage after a hit. False if the look doesn't change.</summary>
    private bool ShowNewDamage(int hp)
    {
        if (ShownHealth(hp) is not { } percent)
        {
            return false;
        }
        EHpState look = HpLook(percent);
        string clip = look == EHpState.E_HP_30 ? Broken : Damaged;
        if (look == EHpState.E_NONE || m_strCurAni == clip)
        {
            return false;
        }
        return SelectAnimation(clip, immediately: look == EHpState.E_HP_30, loop: look != EHpState.E_HP_30) == clip;
    }
}
