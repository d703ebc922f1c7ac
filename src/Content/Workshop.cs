using System.Runtime.InteropServices;

namespace Tiv.Content;

/// <summary>
/// The threads on which content is made. Each holds one large thing at a time, so there are only as many as the memory bears.
/// Loops inside what they make run <see cref="Here"/>, too, and bring no further threads.
/// </summary>
internal sealed partial class Workshop : TaskScheduler, IDisposable
{
    /// <summary>A piece of music while it is played, or a map with a part of its picture.</summary>
    private const long LargeThing = 128 << 20;

    /// <summary>More would hold more at once, and hardly be sooner done: the longest things decide.</summary>
    private const int MostHands = 5;

    /// <summary>Of Linux, where threads have no other priority: a tenth of what the game gets where both want all.</summary>
    private const int Niceness = 10;

    /// <summary>The last comes first: what has been begun is ended before something new is.</summary>
    private readonly List<Task> _tasks = [];
    private bool _closed;

    /// <param name="besideGame">Somebody plays meanwhile, and comes first.</param>
    public Workshop(bool besideGame)
    {
        int most = !besideGame ? Math.Min(Environment.ProcessorCount, MostHands) : Environment.ProcessorCount > 4 ? 2 : 1;
        MaximumConcurrencyLevel = (int)Math.Clamp(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / LargeThing, 1, most);
        for (int i = 0; i < MaximumConcurrencyLevel; i++)
        {
            new Thread(() => Work(besideGame)) { IsBackground = true, Priority = besideGame ? ThreadPriority.Lowest : ThreadPriority.Normal }.Start();
        }
    }

    public override int MaximumConcurrencyLevel { get; }

    /// <summary>For a loop that stays on the threads of whoever begins it.</summary>
    public static ParallelOptions Here => new() { TaskScheduler = Current };

    public void Do(params Action[] work) => Parallel.Invoke(new ParallelOptions { TaskScheduler = this }, work);

    public void Dispose()
    {
        lock (_tasks)
        {
            _closed = true;
            Monitor.PulseAll(_tasks);
        }
    }

    protected override void QueueTask(Task task)
    {
        lock (_tasks)
        {
            _tasks.Add(task);
            Monitor.Pulse(_tasks);
        }
    }

    /// <summary>One that was left in the list would hold all that it has worked with.</summary>
    protected override bool TryDequeue(Task task)
    {
        lock (_tasks)
        {
            return _tasks.Remove(task);
        }
    }

    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) =>
        Current == this && (!taskWasPreviouslyQueued || TryDequeue(task)) && TryExecuteTask(task);

    protected override IEnumerable<Task> GetScheduledTasks()
    {
        lock (_tasks)
        {
            return [.. _tasks];
        }
    }

    private void Work(bool besideGame)
    {
        if (besideGame && OperatingSystem.IsLinux())
        {
            _ = setpriority(0, 0, Niceness);
        }
        while (Next() is { } task)
        {
            TryExecuteTask(task);
        }
    }

    /// <summary>Waits for something to do; null once the workshop is closed.</summary>
    private Task? Next()
    {
        lock (_tasks)
        {
            while (_tasks.Count == 0 && !_closed)
            {
                Monitor.Wait(_tasks);
            }
            if (_tasks.Count == 0)
            {
                return null;
            }
            Task last = _tasks[^1];
            _tasks.RemoveAt(_tasks.Count - 1);
            return last;
        }
    }

    /// <summary>Of this thread alone, with two zeros.</summary>
    [LibraryImport("libc")] private static partial int setpriority(int which, int who, int priority);
}
