using System.Collections;

namespace Tiv.Engine;

/// <summary>
/// A part of a node that gives it abilities. It is created when its node first becomes active, and runs while it is
/// enabled and its node is active.
/// </summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;
    private List<Routine>? _routines;
    private List<IDisposable>? _ends;

    public Node Node { get; internal set; } = null!;

    /// <summary>True while the component is enabled and its node and all parents are active.</summary>
    public bool Running { get; private set; }

    internal bool Created { get; private set; }
    internal bool Started { get; private set; }
    internal int FrameSlot { get; set; } = -1;
    internal int LateSlot { get; set; } = -1;
    internal int DrawSlot { get; set; } = -1;

    /// <summary>Whether <see cref="OnDraw"/> has run since the component appeared.</summary>
    internal bool HasDrawn { get; set; }
    internal int FixedSlot { get; set; } = -1;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled != value)
            {
                _enabled = value;
                RefreshRunning();
            }
        }
    }

    protected virtual void OnCreate() { }
    protected virtual void OnShown() { }
    protected virtual void OnStart() { }
    protected virtual void OnFixedStep() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }

    /// <summary>
    /// Writes what the component shows. Called whenever anything may have changed (<see cref="Redraw"/>) and once a
    /// second, so it should only show the present state.
    /// </summary>
    protected virtual void OnDraw() { }
    protected virtual void OnHidden() { }
    protected virtual void OnDestroyed() { }

    /// <summary>Starts a routine; its first step runs within this call. Null if the component isn't running.</summary>
    public Routine? StartRoutine(IEnumerator steps)
    {
        if (!Running)
        {
            return null;
        }
        var routine = new Routine(this, steps);
        (_routines ??= []).Add(routine);
        routine.Begin();
        return routine;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopRoutines()
    {
        while (_routines is { Count: > 0 })
        {
            _routines[^1].Stop();
        }
    }

    /// <summary>
    /// Calls an action later, also while the component is hidden. If <paramref name="every"/> is above 0, the call is
    /// repeated at that interval.
    /// </summary>
    public void CallAfter(float seconds, Action action, float every = 0) => Loop.Calls.Add(this, seconds, action, every);

    /// <summary>Cancels the pending calls of an action, or all of them.</summary>
    public void CancelCalls(Action? action = null) => Loop.Calls.Cancel(this, action);

    public override string ToString() => $"{GetType().Name} on {(Node is null ? "no node" : Node.Path)}";

    internal void Forget(Routine routine) => _routines?.Remove(routine);

    internal void EndWithMe(IDisposable subscription)
    {
        if (Gone)
        {
            subscription.Dispose();
            return;
        }
        (_ends ??= []).Add(subscription);
    }

    internal void CreateOnce()
    {
        if (!Created && !Gone)
        {
            Created = true;
            RunHook(Hook.Create);
        }
    }

    /// <summary>Starts or stops the component, depending on whether it is enabled and its node active.</summary>
    internal void RefreshRunning()
    {
        bool run = _enabled && Created && !Gone && Node.Active;
        if (run == Running)
        {
            return;
        }
        Running = run;
        if (run)
        {
            Loop.Hooks.Enter(this);
            RunHook(Hook.Shown);
            return;
        }
        Loop.Hooks.Leave(this);
        StopRoutines();
        RunHook(Hook.Hidden);
    }

    internal void StartOnce()
    {
        if (Running && !Started)
        {
            Started = true;
            RunHook(Hook.Start);
        }
    }

    /// <summary>Runs one of the component's methods. An error is logged with the component's name and affects no other component.</summary>
    internal void RunHook(Hook hook)
    {
        try
        {
            switch (hook)
            {
                case Hook.Create: OnCreate(); break;
                case Hook.Shown: OnShown(); break;
                case Hook.Start: OnStart(); break;
                case Hook.FixedStep: OnFixedStep(); break;
                case Hook.Frame: OnFrame(); break;
                case Hook.LateFrame: OnLateFrame(); break;
                case Hook.Draw:
                    Loop.Hooks.NoteDrawn(this);
                    OnDraw();
                    break;
                case Hook.Hidden: OnHidden(); break;
                case Hook.Destroyed: OnDestroyed(); break;
            }
        }
        catch (Exception error)
        {
            EngineLog.Error($"{this}, {hook}", error);
        }
    }

    private protected override void DestroyCore()
    {
        _enabled = false;
        RefreshRunning();
        if (Created)
        {
            RunHook(Hook.Destroyed);
        }
        Loop.Calls.Cancel(this, null);
        Node.Drop(this);
        if (_ends != null)
        {
            foreach (IDisposable end in _ends)
            {
                end.Dispose();
            }
            _ends = null;
        }
        OnReleased();
    }
}
