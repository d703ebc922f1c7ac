using System.Collections.Concurrent;
using System.Reflection;

namespace Tiv.Engine;

/// <summary>Only components that override a hook stand in the list of that hook, and only while they run.</summary>
internal sealed class HookLists
{
    [Flags]
    private enum Wants
    {
        None = 0,
        Start = 1,
        FixedStep = 2,
        Frame = 4,
        LateFrame = 8,
        Draw = 16,
    }

    private static readonly ConcurrentDictionary<Type, Wants> Known = new();

    private readonly List<Component> _toStart = [];
    private readonly SlotList _fixed = new(Hook.FixedStep, static c => c.FixedSlot, static (c, slot) => c.FixedSlot = slot);
    private readonly SlotList _frame = new(Hook.Frame, static c => c.FrameSlot, static (c, slot) => c.FrameSlot = slot);
    private readonly SlotList _late = new(Hook.LateFrame, static c => c.LateSlot, static (c, slot) => c.LateSlot = slot);
    private readonly SlotList _draw = new(Hook.Draw, static c => c.DrawSlot, static (c, slot) => c.DrawSlot = slot);

    /// <summary>So many have appeared and not drawn themselves yet.</summary>
    private int _undrawn;

    public void Enter(Component component)
    {
        Wants wants = Known.GetOrAdd(component.GetType(), Find);
        if (wants == Wants.None)
        {
            return;
        }
        if (wants.HasFlag(Wants.Draw))
        {
            _undrawn++;
            _draw.Add(component); // at once: no picture shows it empty
        }
        if (component.Started)
        {
            Join(component, wants);
        }
        else
        {
            _toStart.Add(component);
        }
    }

    public void Leave(Component component)
    {
        if (!component.Started)
        {
            _toStart.Remove(component);
        }
        _fixed.Remove(component);
        _frame.Remove(component);
        _late.Remove(component);
        if (component.DrawSlot >= 0)
        {
            NoteDrawn(component);
            component.HasDrawn = false;
            _draw.Remove(component);
        }
    }

    /// <summary>Those that start others by starting see them started in the same phase.</summary>
    public void StartPending()
    {
        while (_toStart.Count > 0)
        {
            Component component = _toStart[0];
            _toStart.RemoveAt(0);
            component.StartOnce();
            if (component.Running && component.Started)
            {
                Join(component, Known[component.GetType()]);
            }
        }
    }

    /// <summary>Windows show pages, pages show rows; whoever makes something appear each time doesn't hold the picture up.</summary>
    private const int DeepestDrawing = 8;

    public void FixedStep() => _fixed.Run();
    public void Frame() => _frame.Run();
    public void LateFrame() => _late.Run();

    /// <summary>All of them, or only those that have just appeared; then those that appeared by it.</summary>
    public void Draw(bool all)
    {
        for (int round = 0; (all || _undrawn > 0) && round < DeepestDrawing; round++, all = false)
        {
            _draw.Run(all);
        }
    }

    public void NoteDrawn(Component component)
    {
        _undrawn -= component.HasDrawn ? 0 : 1;
        component.HasDrawn = true;
    }

    private void Join(Component component, Wants wants)
    {
        if (wants.HasFlag(Wants.FixedStep))
        {
            _fixed.Add(component);
        }
        if (wants.HasFlag(Wants.Frame))
        {
            _frame.Add(component);
        }
        if (wants.HasFlag(Wants.LateFrame))
        {
            _late.Add(component);
        }
    }

    private static Wants Find(Type type) =>
        (Overrides(type, "OnStart") ? Wants.Start : 0) |
        (Overrides(type, "OnFixedStep") ? Wants.FixedStep : 0) |
        (Overrides(type, "OnFrame") ? Wants.Frame : 0) |
        (Overrides(type, "OnLateFrame") ? Wants.LateFrame : 0) |
        (Overrides(type, "OnDraw") ? Wants.Draw : 0);

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);

    /// <summary>Keeps the order of joining; may be changed while it runs. Who joins then is called from the next run on.</summary>
    private sealed class SlotList(Hook hook, Func<Component, int> slotOf, Action<Component, int> setSlot)
    {
        private readonly List<Component?> _items = [];
        private int _holes;

        public void Add(Component component)
        {
            if (slotOf(component) < 0)
            {
                setSlot(component, _items.Count);
                _items.Add(component);
            }
        }

        public void Remove(Component component)
        {
            int slot = slotOf(component);
            if (slot >= 0)
            {
                _items[slot] = null;
                setSlot(component, -1);
                _holes++;
            }
        }

        public void Run(bool all = true)
        {
            if (_holes > 0)
            {
                CloseHoles();
            }
            int count = _items.Count;
            for (int i = 0; i < count; i++)
            {
                if (_items[i] is { } component && (all || !component.HasDrawn))
                {
                    component.RunHook(hook);
                }
            }
        }

        private void CloseHoles()
        {
            int to = 0;
            for (int i = 0; i < _items.Count; i++)
            {
                if (_items[i] is { } component)
                {
                    _items[to] = component;
                    setSlot(component, to++);
                }
            }
            _items.RemoveRange(to, _items.Count - to);
            _holes = 0;
        }
    }
}
