/*
 * Crossfades between two animations: m_A is the one that plays, m_B the one that fades in over it.
 * Play fills the slots, Step advances both and moves m_B into m_A once it has faded in fully, and
 * Evaluate mixes them into a pose.
 */
namespace Tiv;

/// <summary>A layer: the playing animation, and the next one that fades in over it.</summary>
internal sealed class SAnimationLayer
{
    private SAnimation? m_A;
    private SAnimation? m_B;

    public bool IsPlaying => m_A != null || m_B != null;
    public float Weight => Math.Max(m_A?.Weight ?? 0, m_B?.Weight ?? 0);

    /// <summary>The newer of the two animations.</summary>
    public SAnimation? GetAnimation() => m_B ?? m_A;

    public SAnimation Play(SPlayDesc play)
    {
        var animation = new SAnimation(play);
        // Without a playing m_A the new one takes its slot, even if it has a fade-in. An m_B that
        // is still fading in is dropped either way.
        if (m_A != null && play.blendinTime > 0)
        {
            m_B = animation;
        }
        else
        {
            (m_A, m_B) = (animation, null);
        }
        return animation;
    }

    public void Stop() => (m_A, m_B) = (null, null);

    public void Step(float seconds, Node model)
    {
        if (m_A?.Step(seconds, model) == false)
        {
            m_A = null;
        }
        if (m_B is not { } next)
        {
            return;
        }
        // If the new one ends before it has faded in fully, it goes, and m_A plays on if it still
        // has time left.
        if (!next.Step(seconds, model))
        {
            m_B = null;
        }
        else if (next.Weight == 1)
        {
            (m_A, m_B) = (next, null);
        }
    }

    public void Evaluate(Pose pose)
    {
        Blend(pose, m_A);
        Blend(pose, m_B);
    }

    private static void Blend(Pose pose, SAnimation? animation)
    {
        if (animation is { Weight: > 0 })
        {
            pose.Blend(animation.PlayInfo.clip, animation.ClipTime, animation.Weight);
        }
    }
}
