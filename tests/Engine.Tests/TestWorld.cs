/*
 * Gives each test an engine that moves only when Frames is called. xUnit makes a new instance of
 * the class for each test and disposes of it afterwards, so the constructor sets up the log sink,
 * the loop and an empty list of entries, and Dispose removes the sink. The sink and Recorder.Log
 * are static, so two tests must not run at once.
 */
using System.Collections;

namespace Tiv.Engine;

/// <summary>An engine without a window, and a component that records what happens to it.</summary>
public abstract class TestWorld : IDisposable
{
    protected TestWorld()
    {
        Errors = [];
        // Set before the loop is made, so that errors from its start are collected too.
        EngineLog.Sink = (level, text) =>
        {
            if (level == LogLevel.Error)
            {
                Errors.Add(text);
            }
        };
        Loop = new Loop();
        Recorder.Log = [];
    }

    protected Loop Loop { get; }
    protected List<string> Errors { get; }
    protected static List<string> Log => Recorder.Log;

    protected void Frames(int count, float seconds = 0.02f)
    {
        for (int i = 0; i < count; i++)
        {
            Loop.Step(seconds);
        }
    }

    public virtual void Dispose()
    {
        EngineLog.Sink = null;
        GC.SuppressFinalize(this);
    }
}

public class Recorder : Component
{
    public static List<string> Log { get; set; } = [];

    public Action<string>? Also;

    protected override void OnCreate() => Note("create");
    protected override void OnShown() => Note("shown");
    protected override void OnStart() => Note("start");
    protected override void OnFixedStep() => Note("fixed");
    protected override void OnFrame() => Note("frame");
    protected override void OnLateFrame() => Note("late");
    protected override void OnHidden() => Note("hidden");
    protected override void OnDestroyed() => Note("destroyed");

    protected void Note(string what)
    {
        // Written before Also runs, so the entry remains even if Also throws.
        Log.Add($"{Node.Name} {what}");
        Also?.Invoke(what);
    }

    public IEnumerator Count(string name, int to)
    {
        for (int i = 1; i <= to; i++)
        {
            Log.Add($"{name} {i}");
            // Waits after the last entry as well, so counting to n takes n + 1 steps to end.
            yield return null;
        }
    }
}
