using System.Collections.Concurrent;
using System.Reflection;

namespace Tiv.Engine;

/// <summary>For each method that the loop calls on components, the list of the running components that override it.</summary>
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

    private static readonly ConcurrentDictionary<Type, Wants> s_known = new();

    private readonly List<Component> _toStart = [];
    private readonly SlotList _fixed = new(Hook.FixedStep, static c => c.FixedSlot, static (c, slot) => c.FixedSlot = slot);
    private readonly SlotList _frame = new(Hook.Frame, static c => c.FrameSlot, static (c, slot) => c.FrameSlot = slot);
    private readonly SlotList _late = new(Hook.LateFrame, static c => c.LateSlot, static (c, slot) => c.LateSlot = slot);
    private readonly SlotList _draw = new(Hook.Draw, static c => c.DrawSlot, static (c, slot) => c.DrawSlot = slot);

    /// <summary>How many components have appeared but not drawn themselves yet.</summary>
    private int _undrawn;

    public void Enter(Component component)
    {
        Wants wants = s_known.GetOrAdd(component.GetType(), Find);
        if (wants == Wants.None)
        {
            return;
        }
        if (wants.HasFlag(Wants.Draw))
        {
            _undrawn++;
            _draw.Add(component); // added at once, so that no picture shows the component empty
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

    /// <summary>Starts new components. Those that appear meanwhile are started, too.</summary>
    public void StartPending()
    {
        while (_toStart.Count > 0)
        {
            Component component = _toStart[0];
            _toStart.RemoveAt(0);
            component.StartOnce();
            if (component.Running && component.Started)
            {
                Join(component, s_known[component.GetType()]);
            }
        }
    }

    /// <summary>
    /// How many times drawing may make further components appear: windows show pages, and pages show rows. The limit
    /// keeps a component that does so every time from stopping the picture.
    /// </summary>
    private const int DeepestDrawing = 8;

    public void FixedStep() => _fixed.Run();
    public void Frame() => _frame.Run();
    public void LateFrame() => _late.Run();

    /// <summary>Calls OnDraw on all components, or only on those that have just appeared; then on those that appeared meanwhile.</summary>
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

    /// <summary>
    /// Components in the order in which they joined. They may join and leave while the list runs; new ones are called
    /// from the next run on.
    /// </summary>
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
