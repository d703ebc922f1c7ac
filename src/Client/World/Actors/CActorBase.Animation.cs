namespace Tiv;

/// <summary>Chooses the animation of a character: standing, walking, or that of an attack or action.</summary>
internal abstract partial class CActorBase
{
    protected const string Stand = "Stand";
    protected const string StandBattle = "Stand_Battle";

    /// <summary>Standing in a conversation; items in the hands don't cover the face.</summary>
    private const string StandTalk = "Stand_Talk";
    private const string Sit = "Sit";
    protected const string Run = "Run";
    protected const string Walk = "Walk";
    protected const string Death = "Death";

    /// <summary>Shown when a great creature appears.</summary>
    private const string Appear = "Appear";

    /// <summary>True until <see cref="Appear"/> has been shown; the model may still be loading.</summary>
    private bool _appears;
    private const string KnockBack = "KnockBack";
    protected const string PickUp = "PickUp";
    private const string Operate = "ControlAllTypeObject";

    protected CActorAnimation? m_ActorAnimation;

    /// <summary>True while the character sits. It does so until it walks.</summary>
    public bool Sits { get; protected set; }

    public string CurAniName => m_ActorAnimation?.CurAni ?? "";

    /// <summary>The speed of the walking and running animations.</summary>
    public virtual float MoveAinSpeed { get; set; } = 1;

    /// <summary>Plays an animation. Returns the one that plays afterwards: still the former one if the model doesn't have the new one.</summary>
    public string SelectAnimation(string name, bool immediately = false, bool loop = true,
        float speed = 1, bool blendIn = true, bool blendOut = false, bool freezeAtLast = false)
    {
        if (m_ActorAnimation == null)
        {
            return "";
        }
        if (name is Run or Walk)
        {
            speed = MoveAinSpeed;
        }
        name = name switch
        {
            Run when MoveMode == EMoveMode.Walk && HaveAnimation(Walk) => Walk,
            StandBattle when !HaveAnimation(StandBattle) => Stand,
            _ => name,
        };
        if (HaveAnimation(name))
        {
            SelectSound(m_ActorAnimation.Play(name, immediately, loop, speed, blendIn, blendOut, freezeAtLast));
        }
        return CurAniName;
    }

    public bool HaveAnimation(string name) => m_ActorAnimation != null && m_ActorAnimation.HaveAnimation(name);
    public bool IsAnimationPlaying(string name) => m_ActorAnimation != null && m_ActorAnimation.IsAnimationPlaying(name);

    /// <summary>Called when the animation changes, to play its sound.</summary>
    protected virtual void SelectSound(string animation) { }

    /// <summary>Plays an animation once. Returns how many seconds it takes; 0 if the model doesn't have it.</summary>
    protected float PlayOnce(string name, float speed) =>
        name.Length > 0 && SelectAnimation(name, immediately: true, loop: false, speed: speed) == name
            ? m_ActorAnimation!.GetAniLength(name) / Math.Max(speed, CGameUtility.s_fEpsilon) : 0;

    protected float AniLength(string name) => HaveAnimation(name) ? m_ActorAnimation!.GetAniLength(name) : 0;

    /// <summary>True while an attack's animation plays. It is shown to its end, even if the character moves or dashes meanwhile.</summary>
    protected bool ShowsAttack => m_sAttackInfo.m_blOn && m_sAttackInfo.m_strCurAni.Length > 0 && CurAniName == m_sAttackInfo.m_strCurAni;

    private string Standing =>
        Sits && HaveAnimation(Sit) ? Sit
        : IsMyPlayer && CUIManager.HasInstance && CUIManager.s_Instance.IsTalking && HaveAnimation(StandTalk) ? StandTalk
        : m_blBattleMode ? StandBattle
        : Stand;

    /// <summary>Shows the standing animation, unless an attack or the appearance is still being shown.</summary>
    protected void ShowStanding()
    {
        if (_appears && m_ActorAnimation != null)
        {
            _appears = false;
            SelectAnimation(Appear, immediately: true, loop: false, blendIn: false);
        }
        if (!ShowsAttack && !IsAnimationPlaying(Appear))
        {
            SelectAnimation(Standing);
        }
    }

    private void ChooseAnimation()
    {
        if (NotActor || !CGameManager.s_blInGameStart)
        {
            return;
        }
        if (IsMoved)
        {
            Sits = false;
            SelectAnimation(Run, immediately: CurAniName is Stand or StandBattle or StandTalk);
        }
        else if (m_sReactInfo.m_eOn == EReactType.RT_NONE && m_sActionInfo.m_eOn == EActionType.AT_NONE)
        {
            ShowStanding();
        }
    }

    /// <summary>True if the present animation should continue on the character's next model, with the point that it has reached.</summary>
    private bool GoesOn(out CActorAnimation.SSample sample)
    {
        sample = default;
        return m_ActorAnimation != null && CurAniName is not (Run or Walk or Stand or StandBattle or StandTalk or "")
            && m_ActorAnimation.GetSampleInfo(out sample);
    }

    private void TakeAnimation(Node? model, bool goesOn, CActorAnimation.SSample sample)
    {
        m_ActorAnimation ??= Node.Add<CActorAnimation>();
        m_ActorAnimation.Init(this, model ?? Node);
        if (goesOn)
        {
            m_ActorAnimation.SampleAnimation(sample);
        }
        else if (!IsAlive)
        {
            SelectAnimation(Death, immediately: true, loop: false, freezeAtLast: true);
        }
        else
        {
            SelectAnimation(IsMoved ? Run : Standing, immediately: true, blendIn: false); // the pooled model may still be in its last pose
        }
    }
}
