namespace Tiv.Engine;

/// <summary>A scene that is being loaded. Its progress stays at 0.9 until the scene may be activated.</summary>
public sealed class SceneLoad : WaitObject
{
    internal SceneLoad(string name, bool add, Pending<Template> content)
    {
        Name = name;
        Adds = add;
        Content = content;
    }

    public string Name { get; }
    public bool MayActivate { get; set; } = true;

    /// <summary>True if no scene of that name exists.</summary>
    public bool Failed { get; internal set; }
    public bool Done { get; internal set; }
    public float Progress => Done ? 1 : Math.Min(Content.Progress, 1) * 0.9f;
    public override bool KeepWaiting => !Done;

    internal bool Adds { get; }
    internal Pending<Template> Content { get; }
}

/// <summary>The loaded scenes. Every node without a parent belongs to one of them, except nodes that were kept with <see cref="Keep"/>.</summary>
public static class Scenes
{
    private static readonly List<SceneLoad> s_loads = [];
    private static readonly Dictionary<Node, string> s_owners = new(ReferenceEqualityComparer.Instance);
    private static readonly HashSet<Node> s_kept = new(ReferenceEqualityComparer.Instance);

    /// <summary>Loads the content of scenes, by the path "Scenes/" and the scene's name.</summary>
    public static IAssets? Assets { get; set; }

    internal static List<Node> Roots { get; } = [];

    /// <summary>Loads a scene in the background. It replaces the loaded scenes, or is added to them.</summary>
    public static SceneLoad Load(string name, bool add)
    {
        Pending<Template>? content = Assets?.Begin<Template>($"Scenes/{name}");
        if (content == null)
        {
            content = new Pending<Template>();
            content.Complete(null);
        }
        var load = new SceneLoad(name, add, content);
        s_loads.Add(load);
        return load;
    }

    public static void Unload(string name)
    {
        foreach (Node root in Roots.ToArray())
        {
            if (!s_kept.Contains(root) && s_owners.TryGetValue(root, out string? owner) && owner == name)
            {
                EngineObject.DestroyNow(root);
            }
        }
    }

    /// <summary>Keeps the node when the scene it came with is replaced.</summary>
    public static void Keep(Node node)
    {
        while (node.Parent is { } parent)
        {
            node = parent;
        }
        s_kept.Add(node);
    }

    internal static void Clear()
    {
        s_loads.Clear();
        s_kept.Clear();
        while (Roots.Count > 0)
        {
            EngineObject.DestroyNow(Roots[^1]);
        }
        s_owners.Clear();
    }

    internal static void Forget(Node root)
    {
        s_owners.Remove(root);
        s_kept.Remove(root);
    }

    /// <summary>Activates the scenes that have been loaded, in the order in which they were requested.</summary>
    internal static void Update()
    {
        while (s_loads.Count > 0 && s_loads[0] is { } next && !next.Content.KeepWaiting && next.MayActivate)
        {
            s_loads.RemoveAt(0);
            Activate(next);
        }
    }

    private static void Activate(SceneLoad load)
    {
        Template? content = load.Content.Result;
        if (content == null)
        {
            EngineLog.Error($"There is no scene \"{load.Name}\".");
            load.Failed = true;
            load.Done = true;
            return;
        }
        if (!load.Adds)
        {
            foreach (Node root in Roots.ToArray())
            {
                if (!s_kept.Contains(root))
                {
                    EngineObject.DestroyNow(root);
                }
            }
        }
        HashSet<Node> before = new(Roots, ReferenceEqualityComparer.Instance);
        try
        {
            content.Create(null);
        }
        catch (Exception error)
        {
            EngineLog.Error($"The scene \"{load.Name}\" could not be made: {error.Message}");
            load.Failed = true;
        }
        foreach (Node root in Roots)
        {
            if (!before.Contains(root))
            {
                s_owners[root] = load.Name;
            }
        }
        load.Done = true;
    }
}
