namespace Tiv.Engine;

public sealed partial class Node
{
    /// <summary>Finds a child by name, or a deeper node by a path such as "a/b". Inactive nodes are found, too.</summary>
    public Node? Find(string path)
    {
        Node? at = this;
        ReadOnlySpan<char> rest = path;
        while (at is not null && !rest.IsEmpty)
        {
            int cut = rest.IndexOf('/');
            ReadOnlySpan<char> name = cut < 0 ? rest : rest[..cut];
            rest = cut < 0 ? default : rest[(cut + 1)..];
            at = at.ChildNamed(name);
        }
        return at;
    }

    private Node? ChildNamed(ReadOnlySpan<char> name)
    {
        foreach (Node child in _children)
        {
            if (name.SequenceEqual(child.Name))
            {
                return child;
            }
        }
        return null;
    }

    public T? Get<T>() where T : class
    {
        foreach (Component component in _components)
        {
            if (component is T found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>Finds a component on this node or below it, depth first. Hidden nodes are searched, too.</summary>
    public T? GetBelow<T>() where T : class
    {
        if (Get<T>() is { } own)
        {
            return own;
        }
        foreach (Node child in _children)
        {
            if (child.GetBelow<T>() is { } found)
            {
                return found;
            }
        }
        return null;
    }

    public List<T> AllBelow<T>() where T : class
    {
        List<T> found = [];
        Gather(found, activeOnly: false);
        return found;
    }

    /// <summary>All components on or below this node that are active. Hidden nodes and everything below them are left out.</summary>
    public List<T> ActiveBelow<T>() where T : class
    {
        List<T> found = [];
        ActiveBelow(found);
        return found;
    }

    /// <summary>The same, but adds the components to a given list.</summary>
    public void ActiveBelow<T>(List<T> found) where T : class => Gather(found, activeOnly: true);

    private void Gather<T>(List<T> found, bool activeOnly) where T : class
    {
        if (activeOnly && !Active)
        {
            return;
        }
        foreach (Component component in _components)
        {
            if (component is T wanted)
            {
                found.Add(wanted);
            }
        }
        foreach (Node child in _children)
        {
            child.Gather(found, activeOnly);
        }
    }

    /// <summary>Finds a component on this node or on one of its parents, nearest first.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (Node? at = this; at is not null; at = at.Parent)
        {
            if (at.Get<T>() is { } found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>Finds an active node of the loaded scenes by its name.</summary>
    public static Node? Named(string name) => FirstActive(Scenes.Roots, name, static (node, wanted) => node.Name == wanted);

    public static Node? Tagged(string tag) => FirstActive(Scenes.Roots, tag, static (node, wanted) => node.Tag == wanted);

    /// <summary>Finds an active component in the loaded scenes.</summary>
    public static T? AnyOf<T>() where T : class
    {
        foreach (Node root in Scenes.Roots)
        {
            if (root.ActiveBelow<T>() is [var found, ..])
            {
                return found;
            }
        }
        return null;
    }

    private static Node? FirstActive(List<Node> nodes, string wanted, Func<Node, string, bool> fits)
    {
        foreach (Node node in nodes)
        {
            if (!node.Active)
            {
                continue;
            }
            if (fits(node, wanted))
            {
                return node;
            }
            if (FirstActive(node._children, wanted, fits) is { } found)
            {
                return found;
            }
        }
        return null;
    }
}
