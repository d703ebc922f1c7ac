using System.Collections;

namespace Tiv.Engine;

/// <summary>
/// Work that is spread over many frames, written as an iterator; it may yield other iterators, which then run to their
/// end first. A routine ends for good when its component is hidden or destroyed.
/// </summary>
public sealed class Routine : IStepped
{
    private readonly Component _owner;
    private readonly Stack<IEnumerator> _steps = new();
    private object? _waiting;
    private double _due;
    private int _dueFrame;
    private bool _advances;

    internal Routine(Component owner, IEnumerator steps)
    {
        _owner = owner;
        _steps.Push(steps);
    }

    public bool Done { get; private set; }

    /// <summary>The error that ended the routine early, if any. It has been logged already.</summary>
    public Exception? Error { get; private set; }

    internal void Begin()
    {
        Advance();
        if (!Done)
        {
            Loop.Routines.Add(this);
        }
    }

    /// <summary>Ends the routine. If it stops itself or hides its owner, it still runs until its next wait.</summary>
    internal void Stop()
    {
        if (!Done)
        {
            Finish();
        }
        while (!_advances && _steps.TryPop(out IEnumerator? steps))
        {
            (steps as IDisposable)?.Dispose();
        }
    }

    bool IStepped.Step()
    {
        if (!Done && !ReferenceEquals(_waiting, Wait.Drawn) && Ready())
        {
            Advance();
        }
        return !Done;
    }

    /// <summary>Continues the routine if it waits for the picture to be drawn.</summary>
    internal void StepAfterDrawing()
    {
        if (!Done && ReferenceEquals(_waiting, Wait.Drawn))
        {
            Advance();
        }
    }

    private bool Ready()
    {
        if (Clock.Frame < _dueFrame)
        {
            return false;
        }
        try
        {
            return _waiting switch
            {
                null => true,
                Wait.ScaledSeconds => Clock.Reached(_due),
                Wait.UnscaledSeconds => Clock.ReachedReal(_due),
                Routine other => other.Done,
                WaitObject wait => !wait.KeepWaiting,
                _ => true,
            };
        }
        catch (Exception error)
        {
            Fail(error);
            return false;
        }
    }

    private void Advance()
    {
        while (!Done)
        {
            IEnumerator steps = _steps.Peek();
            bool more;
            _advances = true;
            try
            {
                more = steps.MoveNext();
                _advances = false;
            }
            catch (Exception error)
            {
                _advances = false;
                Fail(error);
                return;
            }
            if (Done)
            {
                Stop();
                return;
            }
            if (!more)
            {
                _steps.Pop();
                (steps as IDisposable)?.Dispose();
                Redraw.Ask(); // code that waited for the routine may show something else now
                if (_steps.Count == 0)
                {
                    Finish();
                }
                continue;
            }
            if (steps.Current is IEnumerator nested)
            {
                _steps.Push(nested);
                continue;
            }
            WaitFor(steps.Current);
            return;
        }
    }

    private void WaitFor(object? what)
    {
        _waiting = what;
        _dueFrame = Clock.Frame + 1;
        _due = what switch
        {
            Wait.ScaledSeconds scaled => Clock.ScaledNow + scaled.Length,
            Wait.UnscaledSeconds real => Clock.RealNow + real.Length,
            _ => 0,
        };
    }

    private void Fail(Exception error)
    {
        Error = error;
        EngineLog.Error($"{_owner}, routine", error);
        Stop();
    }

    private void Finish()
    {
        Done = true;
        _owner.Forget(this);
    }
}
