namespace Tiv.Engine;

/// <summary>An event of a control or service. Its listeners are called in order; an error in one doesn't keep the others from being called.</summary>
public class Signal<T>
{
    private Action<T>[] _calls = [];

    public int Count => _calls.Length;

    /// <summary>Set for signals that are raised in each frame. They don't make components draw themselves again (<see cref="Redraw"/>).</summary>
    public bool IsQuiet { get; init; }

    public void Add(Action<T> call) => _calls = [.. _calls, call];

    public void Remove(Action<T> call)
    {
        int at = Array.LastIndexOf(_calls, call);
        if (at >= 0)
        {
            _calls = [.. _calls[..at], .. _calls[(at + 1)..]];
        }
    }

    public void Clear() => _calls = [];

    public void Raise(T value)
    {
        if (!IsQuiet)
        {
            Redraw.Ask();
        }
        foreach (Action<T> call in _calls)
        {
            try
            {
                call(value);
            }
            catch (Exception error)
            {
                EngineLog.Error($"{call.Method.DeclaringType?.Name}.{call.Method.Name}", error);
            }
        }
    }
}

public class Signal
{
    private Action[] _calls = [];

    public int Count => _calls.Length;

    /// <summary>Set for signals that are raised in each frame. They don't make components draw themselves again (<see cref="Redraw"/>).</summary>
    public bool IsQuiet { get; init; }

    public void Add(Action call) => _calls = [.. _calls, call];

    public void Remove(Action call)
    {
        int at = Array.LastIndexOf(_calls, call);
        if (at >= 0)
        {
            _calls = [.. _calls[..at], .. _calls[(at + 1)..]];
        }
    }

    public void Clear() => _calls = [];

    public void Raise()
    {
        if (!IsQuiet)
        {
            Redraw.Ask();
        }
        foreach (Action call in _calls)
        {
            try
            {
                call();
            }
            catch (Exception error)
            {
                EngineLog.Error($"{call.Method.DeclaringType?.Name}.{call.Method.Name}", error);
            }
        }
    }
}
