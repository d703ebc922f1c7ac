/*
 * Keeps clips by name and turns play requests into animations on two layers, the upper of which
 * covers the lower. OnCreate registers the authored clips, OnFrame advances both layers, and
 * Evaluate mixes them into the pose. When the model is hidden, the newest animation of each layer
 * is kept in m_sSampleInfo and the layers are emptied; showing it again resumes from there.
 */
using static Tiv.SPlayDesc.eWRAP_MODE;

namespace Tiv;

/// <summary>Plays a model's animations by name on two layers: repeating ones below, single ones above. Remembers both while the model is switched off.</summary>
internal sealed class SAnimationSystem : Component, IPoseSource
{
    /// <summary>Stands for both layers.</summary>
    public const int STOP_ALL = 999999;

    private const int m_LayerCount = 2;

    private readonly Dictionary<string, Clip> m_dicClips = [];
    private readonly SAnimationLayer[] m_Layer = [new(), new()];
    /// <summary>
    /// One entry per layer; null means there is nothing to resume on it.
    /// </summary>
    private readonly SSampleInfo?[] m_sSampleInfo = new SSampleInfo?[m_LayerCount];

    [Authored] private EditorState[] m_States = [];
    /// <summary>
    /// Scratch pose that both layers share in turn, so its content only holds within one call of
    /// Lay.
    /// </summary>
    private Pose? _layerPose;

    [Authored]
    public struct EditorState
    {
        public Clip clip;
        public string state;
    }

    private readonly record struct SSampleInfo(SPlayDesc Play, float Time, float Speed);

    public bool AddClip(Clip? clip, string newName = "")
    {
        if (clip == null)
        {
            return false;
        }
        string name = string.IsNullOrEmpty(newName) ? clip.Name : newName;
        // The first clip under a name stays; a later one is refused with a warning.
        if (m_dicClips.TryAdd(name, clip))
        {
            return true;
        }
        Logger.Warning($"Dup. Animation State = {name}");
        return false;
    }

    public bool HaveClip(string state) => m_dicClips.ContainsKey(state);
    public IReadOnlyDictionary<string, Clip> GetClips() => m_dicClips;

    public void Play(string state, int layer, float blendIn, SPlayDesc.eWRAP_MODE wrap) => PlayAs(state, layer, 1, blendIn, 0, false, wrap);

    /// <summary>
    /// Does nothing while the component isn't running or if the name is unknown. With a clip of 2
    /// seconds and a blendOut of 0.2, the fade runs from 1.8 to 2, or from 2 to 2.2 if afterEnd is
    /// set.
    /// </summary>
    public void PlayAs(string state, int layer, float speed, float blendIn, float blendOut, bool afterEnd, SPlayDesc.eWRAP_MODE wrap)
    {
        if (Running && m_dicClips.TryGetValue(state, out Clip? clip))
        {
            // AUTO has to be resolved here: SAnimation only tests for LOOP and ONCE, so it would
            // hold the last pose otherwise.
            wrap = wrap != AUTO ? wrap : clip.Loops ? LOOP : ONCE;
            m_Layer[layer].Play(new SPlayDesc(clip, state, wrap, blendIn, blendOut, afterEnd && blendOut > 0)).Speed = speed;
        }
    }

    public void Stop(int layer)
    {
        for (int i = 0; i < m_LayerCount; i++)
        {
            if (layer == i || layer == STOP_ALL)
            {
                m_Layer[i].Stop();
            }
        }
    }

    public void SetSpeed(int layer, float speed)
    {
        if (m_Layer[layer].GetAnimation() is { } animation)
        {
            animation.Speed = speed;
        }
    }

    public void SetSpeed(string state, float speed)
    {
        // Reaches only the newest animation of each layer; one that is being faded over keeps its
        // speed.
        foreach (SAnimationLayer layer in m_Layer)
        {
            if (layer.GetAnimation() is { } animation && animation.PlayInfo.state == state)
            {
                animation.Speed = speed;
            }
        }
    }

    /// <summary>Length of an animation in seconds; 0 if it isn't playing.</summary>
    public float GetLength(string state) => Find(state)?.PlayInfo.length ?? 0;

    public string GetState(int layer) => m_Layer[layer].GetAnimation()?.PlayInfo.state ?? "";

    /// <summary>True if the layer plays visibly: the lower one only does while the upper one is empty.</summary>
    public bool IsPlaying(int layer) => layer == 0 ? m_Layer[0].IsPlaying && !m_Layer[1].IsPlaying : layer == 1 && m_Layer[1].IsPlaying;

    /// <summary>
    /// While the upper layer has an animation, it alone decides, and the lower one counts as not
    /// playing. Past the clip's length the answer is false, even if the animation still fades out
    /// or holds its last pose.
    /// </summary>
    public bool IsPlaying(string state) =>
        m_Layer[1].GetAnimation() is { } above
            ? above.PlayInfo.state == state && above.Time <= above.PlayInfo.length
            : GetState(0) == state;

    /// <summary>Remembers the state of both layers.</summary>
    public void KeepSampleInfo()
    {
        for (int i = 0; i < m_LayerCount; i++)
        {
            // An empty layer overwrites its entry with null, so an older state can't come back. An
            // animation that was being faded over isn't kept.
            m_sSampleInfo[i] = m_Layer[i].GetAnimation() is { } animation
                ? new SSampleInfo(animation.PlayInfo, animation.Time, animation.Speed) : null;
        }
    }

    /// <summary>Continues both layers from the remembered state.</summary>
    public void SampleAnimation()
    {
        for (int i = 0; i < m_LayerCount; i++)
        {
            if (m_sSampleInfo[i] is { } kept)
            {
                // Play creates a new animation at time 0 and speed 1, so both are set afterwards.
                // The next step derives the fade-in from the time, and events before that time
                // aren't called again.
                SAnimation animation = m_Layer[i].Play(kept.Play);
                (animation.Time, animation.Speed) = (kept.Time, kept.Speed);
                // Each kept state is used once; a second call would otherwise throw the layer back
                // to it.
                m_sSampleInfo[i] = null;
            }
        }
    }

    /// <summary>Forgets the remembered state, because another character will use the model.</summary>
    public void ResetEnabled() => Array.Clear(m_sSampleInfo);

    public void Evaluate(Pose pose)
    {
        pose.Reset();
        // The lower layer is left out when the upper one covers it fully, but it still advances in
        // OnFrame and so reappears further on.
        Lay(pose, m_Layer[0], m_Layer[1].Weight == 1 ? 0 : m_Layer[0].Weight);
        Lay(pose, m_Layer[1], m_Layer[1].Weight);
    }

    protected override void OnCreate()
    {
        // Goes through AddClip, so entries without a clip are skipped and those without a name use
        // the clip's own.
        foreach (EditorState entry in m_States)
        {
            AddClip(entry.clip, entry.state);
        }
        if (Node.Get<Animator>() is { } animator)
        {
            animator.Source = this;
        }
    }

    protected override void OnShown() => SampleAnimation();

    protected override void OnHidden()
    {
        // Must come before Stop, which empties the layers and would leave nothing to remember.
        KeepSampleInfo();
        Stop(STOP_ALL);
    }

    protected override void OnFrame()
    {
        foreach (SAnimationLayer layer in m_Layer)
        {
            layer.Step(Clock.Delta, Node);
        }
    }

    /// <summary>
    /// Searches the lower layer first and sees only the newest animation of each.
    /// </summary>
    private SAnimation? Find(string state)
    {
        foreach (SAnimationLayer layer in m_Layer)
        {
            if (layer.GetAnimation() is { } animation && animation.PlayInfo.state == state)
            {
                return animation;
            }
        }
        return null;
    }

    private void Lay(Pose pose, SAnimationLayer layer, float weight)
    {
        if (weight <= 0)
        {
            return;
        }
        // A pose belongs to one skeleton, so a new one is made only when the skeleton changes.
        if (_layerPose is null || !ReferenceEquals(_layerPose.Skeleton, pose.Skeleton))
        {
            _layerPose = new Pose(pose.Skeleton);
        }
        // Clears what the other layer left behind, which would otherwise mix into this one.
        _layerPose.Reset();
        layer.Evaluate(_layerPose);
        pose.Blend(_layerPose, weight);
    }
}
