using static Tiv.SPlayDesc.eWRAP_MODE;

namespace Tiv;

/// <summary>Plays the animations of a character's model: repeating ones on the lower layer, single ones on the upper.</summary>
internal sealed class CActorAnimation : Component
{
    public const float c_fBlendTime = 0.2f;

    private CActorBase? m_Actor;
    private SAnimationSystem? m_Animator;
    private Animator? m_Animation;
    private string m_strCallBackEndAni = "";
    private Node? m_CallBackEndAni;

    public enum EType
    {
        NONE,

        /// <summary>The engine's own player.</summary>
        ANIMATION,
        ANIMATOR,
    }

    /// <summary>The state of an animation: where it is, how fast it plays, and whether it repeats.</summary>
    public readonly record struct SSample(float Time, float Speed, bool Loops);

    public EType Type => m_Animator != null ? EType.ANIMATOR : m_Animation != null ? EType.ANIMATION : EType.NONE;
    public string CurAni { get; set; } = "";

    public void Init(CActorBase actor, Node model)
    {
        m_Actor = actor;
        m_Animator = model.GetBelow<SAnimationSystem>();
        m_Animation = m_Animator == null ? model.GetBelow<Animator>() : null;
    }

    public void Clear()
    {
        m_Actor = null;
        m_Animator = null;
        m_Animation = null;
        CurAni = "";
        CallBackEndAniClear();
    }

    /// <summary>Plays an animation. Returns the one that plays afterwards: still the former one if the model doesn't have the new one.</summary>
    public string Play(string name, bool immediately, bool loop, float speed, bool blendIn, bool blendOut, bool freezeAtLast)
    {
        if (name == CurAni && !immediately)
        {
            if (loop && m_Animation?.State(name) is { } going)
            {
                going.Speed = speed; // the speed may have changed meanwhile
            }
            return CurAni;
        }
        if (!HaveAnimation(name))
        {
            return CurAni;
        }
        if (m_Actor is { MaterialFxRunning: true })
        {
            m_Actor.StopMaterialFx();
        }
        float fade = blendIn ? c_fBlendTime : 0;
        if (m_Animator != null)
        {
            PlayLayered(name, loop, speed, fade, blendOut, freezeAtLast);
        }
        else
        {
            ClipState state = m_Animation!.State(name)!;
            state.Loops = loop;
            state.Speed = speed;
            state.Time = immediately ? 0 : state.Time;
            m_Animation.Play(name, fade);
            state.Time = freezeAtLast ? state.Length : state.Time;
        }
        CurAni = name;
        CallBackEndAniClear();
        return name;
    }

    public bool HaveAnimation(string name) =>
        m_Animator != null ? m_Animator.HaveClip(name) : m_Animation != null && m_Animation.State(name) != null;

    public bool IsAnimationPlaying(string name) =>
        HaveAnimation(name) && (m_Animator != null ? m_Animator.IsPlaying(name) : m_Animation!.IsPlaying(name));

    public float GetAniLength(string name) => m_Animator != null ? m_Animator.GetLength(name) : m_Animation?.State(name)?.Length ?? 0;

    public bool AddClip(Clip clip, string name)
    {
        if (m_Animator != null)
        {
            return m_Animator.AddClip(clip, name);
        }
        if (m_Animation == null || m_Animation.State(name) != null)
        {
            return false;
        }
        m_Animation.AddClip(clip, name);
        return true;
    }

    /// <summary>Stops the animation for some seconds, then continues it.</summary>
    public void Hold(float seconds) => m_Animation?.Hold(seconds);

    public Clip[] GetClips() =>
        m_Animator != null ? [.. m_Animator.GetClips().Values]
        : m_Animation != null ? [.. m_Animation.States.Select(state => state.Clip)]
        : [];

    /// <summary>The state of the present animation; false if there is none to continue. Models with layers remember it themselves.</summary>
    public bool GetSampleInfo(out SSample sample)
    {
        sample = default;
        if (!HaveAnimation(CurAni) || m_Actor is not { IsAlive: true })
        {
            return false;
        }
        if (m_Animator != null)
        {
            m_Animator.KeepSampleInfo();
        }
        else if (m_Animation!.State(CurAni) is { } state)
        {
            sample = new SSample(state.Time, state.Speed, state.Loops);
        }
        return true;
    }

    public void SampleAnimation(SSample sample)
    {
        if (!HaveAnimation(CurAni))
        {
            return;
        }
        if (m_Animator != null)
        {
            m_Animator.SampleAnimation();
            return;
        }
        ClipState state = m_Animation!.State(CurAni)!;
        if (!m_Animation.IsPlaying(CurAni))
        {
            state.Loops = sample.Loops;
            m_Animation.Play(CurAni);
        }
        (state.Time, state.Speed) = (sample.Time, sample.Speed);
        m_Animation.PoseNow();
    }

    /// <summary>Calls the method of this name when the present animation has ended. To be set after the animation has begun.</summary>
    public void SetCallBackEndAni(string handler, Node target) => (m_strCallBackEndAni, m_CallBackEndAni) = (handler, target);

    public void CallBackEndAniClear() => (m_strCallBackEndAni, m_CallBackEndAni) = ("", null);

    /// <summary>Called once a frame.</summary>
    public void CallBackEndAni()
    {
        if (m_strCallBackEndAni.Length > 0 && CurAni.Length > 0 && m_CallBackEndAni != null && !IsAnimationPlaying(CurAni))
        {
            (string handler, Node target) = (m_strCallBackEndAni, m_CallBackEndAni);
            CallBackEndAniClear();
            target.Call(handler);
        }
    }

    private void PlayLayered(string name, bool loop, float speed, float fade, bool blendOut, bool freezeAtLast)
    {
        if (loop)
        {
            if (m_Animator!.GetState(0) == name && m_Animator.IsPlaying(0))
            {
                return;
            }
            m_Animator.Stop(1);
        }
        m_Animator!.PlayAs(name, loop ? 0 : 1, speed, fade, blendOut ? c_fBlendTime : 0,
            blendOut, freezeAtLast ? FREEZE_AT_LAST : loop ? LOOP : ONCE);
    }
}
