/*
 * Advances the entered animators by the frame's time, poses only those in view, and calls the
 * collected clip events on their nodes last.
 */
namespace Tiv.Engine;

/// <summary>Moves all figures once a frame.</summary>
internal static class Animators
{
    private static readonly List<Animator> s_running = [];
    private static readonly List<(Animator Animator, ClipEvent Event)> s_events = [];

    static Animators()
    {
        Loop.Restarted += s_running.Clear;
        Loop.Join(FramePhase.Poses, Step);
    }

    public static void Enter(Animator animator) => s_running.Add(animator);
    public static void Leave(Animator animator) => s_running.Remove(animator);

    private static void Step()
    {
        // The list is kept between frames; without this, old events would be called again.
        s_events.Clear();
        for (int i = 0; i < s_running.Count; i++)
        {
            Animator animator = s_running[i];
            animator.Advance(Clock.Delta, s_events);
            if (animator.Seen)
            {
                animator.PoseNow();
            }
        }
        // Events wait until the loop above is done, because a called method may show or hide
        // figures, which changes s_running.
        for (int i = 0; i < s_events.Count; i++)
        {
            if (s_events[i].Animator is { Running: true } animator)
            {
                animator.Node.Call(s_events[i].Event.Method, s_events[i].Event.Text);
            }
        }
    }
}
