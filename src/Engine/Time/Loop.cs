using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>The window in which the loop runs, as far as the loop needs it.</summary>
public interface IBackend
{
    /// <summary>True once the player has closed the window.</summary>
    bool Closed { get; }

    /// <summary>Passes everything that the player did since the last frame to <see cref="Input.Post"/>, in order.</summary>
    void ReadInput();

    void Draw();

    /// <summary>Waits until the next frame is due.</summary>
    void WaitForFrame(int rate);
}

/// <summary>The moments of a frame at which the parts of the engine do their work.</summary>
public enum FramePhase
{
    Pointers,
    Tweens,
    Poses,
    Layout,
    Draw,
}

/// <summary>Runs the frames, always with the same steps in the same order. It works with a window or, step by step, without one.</summary>
public sealed class Loop
{
    private static readonly List<Action>[] s_parts = [.. Enum.GetValues<FramePhase>().Select(_ => new List<Action>())];

    private static readonly ConcurrentQueue<Action> s_posted = new();

    private static int s_mainThread;

    private readonly IBackend? _backend;
    private double _fixedDebt;

    /// <summary>Starts with an empty world.</summary>
    public Loop(IBackend? backend = null)
    {
        _backend = backend;
        s_mainThread = Environment.CurrentManagedThreadId;
        s_posted.Clear();
        Scenes.Clear();
        Clock.Reset();
        Hooks = new HookLists();
        Calls = new DelayedCalls();
        Destructions.Clear();
        Routines = new StepList();
        Streams = new StepList();
        Timers = new StepList();
        LoopTime.Use();
        Restarted?.Invoke();
    }

    /// <summary>Raised when a new loop starts, so that the parts of the engine clear what they keep between frames.</summary>
    internal static event Action? Restarted;

    internal static HookLists Hooks { get; private set; } = new();
    internal static DelayedCalls Calls { get; private set; } = new();
    internal static Queue<EngineObject> Destructions { get; } = [];
    internal static StepList Routines { get; private set; } = new();
    internal static StepList Streams { get; private set; } = new();
    internal static StepList Timers { get; private set; } = new();

    /// <summary>Whether the caller runs on the thread that made the loop. All nodes belong to that thread.</summary>
    public static bool IsMainThread => Environment.CurrentManagedThreadId == s_mainThread;

    /// <summary>Runs an action on the main thread at the start of the next frame. Other threads use this to hand over their results.</summary>
    public static void Post(Action action) => s_posted.Enqueue(action);

    /// <summary>Adds work that is done at a given moment of every frame, also by later loops.</summary>
    internal static void Join(FramePhase phase, Action work) => s_parts[(int)phase].Add(work);

    public void Run()
    {
        long last = Stopwatch.GetTimestamp();
        while (!App.QuitAsked && _backend is not { Closed: true })
        {
            long now = Stopwatch.GetTimestamp();
            Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            _backend?.WaitForFrame(App.TargetRate);
        }
        App.RaiseQuitting();
    }

    public void Step(float seconds)
    {
        Clock.Advance(seconds);
        RunPosted();
        _backend?.ReadInput();
        Input.BeginFrame();
        Scenes.Update();
        Hooks.StartPending();
        RunFixedSteps();
        Run(FramePhase.Pointers);
        Gesture.UpdateAll();
        Hooks.Frame();
        Streams.Run();
        Routines.Run();
        Calls.Run();
        Timers.Run();
        Run(FramePhase.Tweens);
        Run(FramePhase.Poses);
        Hooks.LateFrame();
        while (Destructions.TryDequeue(out EngineObject? target))
        {
            EngineObject.DestroyNow(target);
        }
        Redraw.Draw(Hooks);
        Run(FramePhase.Layout);
        Run(FramePhase.Draw);
        _backend?.Draw();
        Routines.Each(static item => ((Routine)item).StepAfterDrawing());
    }

    private static void RunPosted()
    {
        for (int left = s_posted.Count; left > 0 && s_posted.TryDequeue(out Action? action); left--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                EngineLog.Error("Work handed over by another thread", error);
            }
        }
    }

    private void RunFixedSteps()
    {
        _fixedDebt += Clock.Delta;
        while (_fixedDebt >= Clock.FixedDelta)
        {
            _fixedDebt -= Clock.FixedDelta;
            Hooks.FixedStep();
        }
    }

    private static void Run(FramePhase phase)
    {
        foreach (Action work in s_parts[(int)phase])
        {
            try
            {
                work();
            }
            catch (Exception error)
            {
                EngineLog.Error($"{phase}", error);
            }
        }
    }
}
