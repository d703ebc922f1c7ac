namespace Tiv.Engine;

/// <summary>A scene object: its name, its place in the tree, its placement in space and its components.</summary>
public sealed partial class Node : EngineObject
{
    private readonly List<Node> _children = [];
    private readonly List<Component> _components = [];
    private bool _activeSelf;

    public Node(string name, Node? parent = null) : this(name, parent, active: true) { }

    /// <summary>Creates a node. An inactive one can be filled with components first and then activated as a whole.</summary>
    public Node(string name, Node? parent, bool active)
    {
        Name = name;
        _activeSelf = active;
        Attach(parent);
        Active = active && (parent == null || parent.Active);
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "Untagged";
    public int Layer { get; set; }

    /// <summary>Whether this node and all its parents are active.</summary>
    public bool Active { get; private set; }

    public Node? Parent { get; private set; }
    public int ChildCount => _children.Count;
    public IReadOnlyList<Component> Components => _components;

    /// <summary>The same list for use in every frame: going through the interface could allocate memory each time.</summary>
    internal List<Component> ComponentList => _components;

    /// <summary>The file from which this node and everything below it was made. Set only on the topmost node; null elsewhere.</summary>
    public string? Template { get; internal set; }

    /// <summary>The names of all nodes from the root to this one, for messages.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Whether the node itself is switched on. Switching it on creates and shows everything below it at once.</summary>
    public bool ActiveSelf
    {
        get => _activeSelf;
        set
        {
            if (_activeSelf != value && !Gone)
            {
                _activeSelf = value;
                RefreshActive();
            }
        }
    }

    /// <summary>The position among the siblings. Later siblings are drawn over earlier ones.</summary>
    public int Index
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<Node> siblings = Siblings;
            int from = siblings.IndexOf(this);
            int to = Math.Clamp(value, 0, siblings.Count - 1);
            if (from != to && from >= 0)
            {
                siblings.RemoveAt(from);
                siblings.Insert(to, this);
                Parent?.OrderChanged();
            }
        }
    }

    private List<Node> Siblings => Parent is null ? Scenes.Roots : Parent._children;

    public Node Child(int index) => _children[index];

    public void SetParent(Node? parent, bool keepWorld)
    {
        if (ReferenceEquals(parent, Parent) || Gone)
        {
            return;
        }
        for (Node? above = parent; above is not null; above = above.Parent)
        {
            if (ReferenceEquals(above, this))
            {
                throw new InvalidOperationException($"{Path} can't stand below itself.");
            }
        }
        Matrix4x4 world = keepWorld ? ToWorld : default;
        Node? before = Parent;
        Siblings.Remove(this);
        before?.OrderChanged();
        Attach(parent);
        if (keepWorld)
        {
            PlaceInWorld(world);
        }
        MarkMoved();
        RefreshActive();
    }

    /// <summary>Raised when children were added, removed or reordered.</summary>
    internal event Action? ChildrenChanged;

    private void OrderChanged()
    {
        ChildrenChanged?.Invoke();
        Canvas?.Relayout();
    }

    private void Attach(Node? parent)
    {
        Parent = parent.Alive();
        Siblings.Add(this);
        JoinCanvas(Parent?.Canvas);
        Parent?.OrderChanged();
    }

    /// <summary>Adds a component. If the node is active, the component has already been created and shown when this returns.</summary>
    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Add(component);
        return component;
    }

    internal void Add(Component component)
    {
        component.Node = this;
        _components.Add(component);
        if (Active)
        {
            component.CreateOnce();
            component.RefreshRunning();
        }
    }

    internal void Drop(Component component) => _components.Remove(component);

    private void RefreshActive()
    {
        bool active = _activeSelf && (Parent is null || Parent.Active);
        if (active == Active)
        {
            return;
        }
        Canvas?.Relayout();
        List<Component> touched = Pool<Component>.Take();
        MarkActive(active, touched);
        if (active)
        {
            foreach (Component component in touched)
            {
                if (component.Node.Active)
                {
                    component.CreateOnce();
                }
            }
        }
        foreach (Component component in touched)
        {
            component.RefreshRunning();
        }
        Pool<Component>.Give(touched);
    }

    private void MarkActive(bool active, List<Component> touched)
    {
        Active = active;
        touched.AddRange(_components);
        foreach (Node child in _children)
        {
            if (child._activeSelf)
            {
                child.MarkActive(active, touched);
            }
        }
    }

    private protected override void DestroyCore()
    {
        _activeSelf = false;
        RefreshActive();
        while (_children.Count > 0)
        {
            DestroyNow(_children[^1]);
        }
        while (_components.Count > 0)
        {
            DestroyNow(_components[^1]);
        }
        Siblings.Remove(this);
        Parent?.OrderChanged();
        ChildrenChanged = null;
        Scenes.Forget(this);
    }
}
