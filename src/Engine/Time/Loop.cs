using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tiv.Engine;

/// <summary>What the loop needs from the window it runs in.</summary>
public interface IBackend
{
    /// <summary>The player closed the window.</summary>
    bool Closed { get; }

    /// <summary>Hands what happened since the last frame to <see cref="Input.Post"/>, in order.</summary>
    void ReadInput();

    void Draw();

    /// <summary>Returns when the next frame is due.</summary>
    void WaitForFrame(int rate);
}

/// <summary>Moments of a frame at which the parts of the layer do their work.</summary>
public enum FramePhase
{
    Pointers,
    Tweens,
    Poses,
    Layout,
    Draw,
}

/// <summary>The one frame order that everything relies on. Runs with a window, or stepped without one.</summary>
public sealed class Loop
{
    private static readonly List<Action>[] Parts = [.. Enum.GetValues<FramePhase>().Select(_ => new List<Action>())];

    private static readonly ConcurrentQueue<Action> Posted = new();

    private static int _mainThread;

    private readonly IBackend? _backend;
    private double _fixedDebt;

    /// <summary>A new loop starts with an empty world.</summary>
    public Loop(IBackend? backend = null)
    {
        _backend = backend;
        _mainThread = Environment.CurrentManagedThreadId;
        Posted.Clear();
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

    /// <summary>Parts of the layer empty what they keep between frames.</summary>
    internal static event Action? Restarted;

    internal static HookLists Hooks { get; private set; } = new();
    internal static DelayedCalls Calls { get; private set; } = new();
    internal static Queue<EngineObject> Destructions { get; } = [];
    internal static StepList Routines { get; private set; } = new();
    internal static StepList Streams { get; private set; } = new();
    internal static StepList Timers { get; private set; } = new();

    /// <summary>Whether this is the thread that made the loop, on which all nodes live.</summary>
    public static bool IsMainThread => Environment.CurrentManagedThreadId == _mainThread;

    /// <summary>Runs on the main thread at the start of the next frame. For other threads that hand something over.</summary>
    public static void Post(Action action) => Posted.Enqueue(action);

    /// <summary>Adds work of the layer to a moment of every frame, for all loops to come.</summary>
    internal static void Join(FramePhase phase, Action work) => Parts[(int)phase].Add(work);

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
        News.Draw(Hooks);
        Run(FramePhase.Layout);
        Run(FramePhase.Draw);
        _backend?.Draw();
        Routines.Each(static item => ((Routine)item).StepAfterDrawing());
    }

    private static void RunPosted()
    {
        for (int left = Posted.Count; left > 0 && Posted.TryDequeue(out Action? action); left--)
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
        foreach (Action work in Parts[(int)phase])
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
