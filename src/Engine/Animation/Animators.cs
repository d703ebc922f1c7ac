namespace Tiv.Engine;

/// <summary>Moves all figures once a frame.</summary>
internal static class Animators
{
    private static readonly List<Animator> Running = [];
    private static readonly List<(Animator Animator, ClipEvent Event)> Events = [];

    static Animators()
    {
        Loop.Restarted += Running.Clear;
        Loop.Join(FramePhase.Poses, Step);
    }

    public static void Enter(Animator animator) => Running.Add(animator);
    public static void Leave(Animator animator) => Running.Remove(animator);

    private static void Step()
    {
        Events.Clear();
        for (int i = 0; i < Running.Count; i++)
        {
            Animator animator = Running[i];
            animator.Advance(Clock.Delta, Events);
            if (animator.Seen)
            {
                animator.PoseNow();
            }
        }
        for (int i = 0; i < Events.Count; i++)
        {
            if (Events[i].Animator is { Running: true } animator)
            {
                animator.Node.Call(Events[i].Event.Method, Events[i].Event.Text);
            }
        }
    }
}
