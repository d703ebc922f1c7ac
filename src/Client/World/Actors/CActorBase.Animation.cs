namespace Tiv;

/// <summary>Which movement is shown when nothing special happens.</summary>
internal abstract partial class CActorBase
{
    protected const string Stand = "Stand";
    protected const string StandBattle = "Stand_Battle";

    /// <summary>At ease before whoever speaks: what the hands hold covers no face.</summary>
    private const string StandTalk = "Stand_Talk";
    protected const string Run = "Run";
    protected const string Walk = "Walk";
    protected const string Death = "Death";

    /// <summary>Great creatures come up before everybody's eyes.</summary>
    private const string Appear = "Appear";

    /// <summary>It has just come, and its model may still be loading.</summary>
    private bool _appears;
    private const string KnockBack = "KnockBack";
    protected const string PickUp = "PickUp";
    private const string Operate = "ControlAllTypeObject";

    protected CActorAnimation? m_ActorAnimation;

    public string CurAniName => m_ActorAnimation?.CurAni ?? "";

    /// <summary>How fast running looks.</summary>
    public virtual float MoveAinSpeed { get; set; } = 1;

    /// <summary>Answers what is shown afterwards: another name when the model doesn't have this movement.</summary>
    public string SelectAnimation(string name, bool immediately = false, bool loop = true, float speed = 1, bool blendIn = true, bool blendOut = false, bool freezeAtLast = false)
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

    /// <summary>The movement has changed; some can be heard.</summary>
    protected virtual void SelectSound(string animation) { }

    /// <summary>Seconds that a movement takes at a speed; 0 when the model doesn't have it.</summary>
    protected float PlayOnce(string name, float speed) =>
        name.Length > 0 && SelectAnimation(name, immediately: true, loop: false, speed: speed) == name ? m_ActorAnimation!.GetAniLength(name) / Math.Max(speed, CGameUtility.s_fEpsilon) : 0;

    protected float AniLength(string name) => HaveAnimation(name) ? m_ActorAnimation!.GetAniLength(name) : 0;

    /// <summary>A blow that is under way is seen to its end, wherever feet or a dash have come to.</summary>
    protected bool ShowsAttack => m_sAttackInfo.m_blOn && m_sAttackInfo.m_strCurAni.Length > 0 && CurAniName == m_sAttackInfo.m_strCurAni;

    private string Standing => IsMyPlayer && CUIManager.HasInstance && CUIManager.s_Instance.IsTalking && HaveAnimation(StandTalk) ? StandTalk : m_blBattleMode ? StandBattle : Stand;

    /// <summary>Nothing else goes on.</summary>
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
            SelectAnimation(Run, immediately: CurAniName is Stand or StandBattle or StandTalk);
        }
        else if (m_sReactInfo.m_eOn == EReactType.RT_NONE && m_sActionInfo.m_eOn == EActionType.AT_NONE)
        {
            ShowStanding();
        }
    }

    /// <summary>Something special is under way that the next model should go on with.</summary>
    private bool GoesOn(out CActorAnimation.SSample sample)
    {
        sample = default;
        return m_ActorAnimation != null && CurAniName is not (Run or Walk or Stand or StandBattle or StandTalk or "") && m_ActorAnimation.GetSampleInfo(out sample);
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
            SelectAnimation(IsMoved ? Run : Standing, immediately: true, blendIn: false); // the pooled model may have lain there
        }
    }
}
