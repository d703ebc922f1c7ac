using System.Runtime.InteropServices;

namespace Tiv.Content;

/// <summary>
/// The threads on which content is made. Each works on one large thing at a time; loops within that work stay on the
/// same threads by passing <see cref="Here"/>.
/// </summary>
internal sealed partial class Workshop : TaskScheduler, IDisposable
{
    /// <summary>The memory that one large thing takes, such as a piece of music or a part of a map's picture.</summary>
    private const long LargeThing = 128 << 20;

    /// <summary>
    /// The greatest number of threads. More would take more memory but hardly save time, because the longest pieces of
    /// work decide.
    /// </summary>
    private const int MostHands = 5;

    /// <summary>
    /// The priority on Linux, where threads have no other one. If the game needs all of the processor, these threads
    /// get a tenth of it.
    /// </summary>
    private const int Niceness = 10;

    /// <summary>The last task is done first, so that work that has begun is finished before new work starts.</summary>
    private readonly List<Task> _tasks = [];
    private bool _closed;

    /// <param name="besideGame">Whether the game is being played at the same time and comes first.</param>
    public Workshop(bool besideGame)
    {
        int most = !besideGame ? Math.Min(Environment.ProcessorCount, MostHands) : Environment.ProcessorCount > 4 ? 2 : 1;
        MaximumConcurrencyLevel = (int)Math.Clamp(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / LargeThing, 1, most);
        for (int i = 0; i < MaximumConcurrencyLevel; i++)
        {
            new Thread(() => Work(besideGame))
            {
                IsBackground = true, Priority = besideGame ? ThreadPriority.Lowest : ThreadPriority.Normal,
            }.Start();
        }
    }

    public override int MaximumConcurrencyLevel { get; }

    /// <summary>Options for a loop that has to stay on the threads of its caller.</summary>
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

    /// <summary>Removes a task. If it stayed in the list, all memory that it has used would be kept.</summary>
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

    /// <summary>Waits for the next task; null when the workshop has been closed.</summary>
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

    /// <summary>Sets the priority of the calling thread if the first two numbers are 0.</summary>
    [LibraryImport("libc")] private static partial int setpriority(int which, int who, int priority);
}
