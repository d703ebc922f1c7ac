namespace Tiv;

/// <summary>Makes windows and rows from templates.</summary>
internal static class CUIUtile
{
    /// <summary>Adds a copy of the template; null if there is no such template.</summary>
    public static Node? AddChild(Node? parent, string template) => Scenes.Assets?.Get<Template>(template)?.Create(parent);

    public static T? AddChildGetComponent<T>(Node? parent, string template) where T : class => AddChild(parent, template)?.Get<T>();

    /// <summary>Returns the part that the holder already contains, or adds a new one.</summary>
    public static T? GetSlotPool<T>(Node holder, string template) where T : class =>
        holder.ChildCount > 0 ? holder.Child(0).Get<T>() : AddChildGetComponent<T>(holder, template);

    /// <summary>Returns a hidden row to use again, or adds a new one.</summary>
    public static T GetPool<T>(Node parent, T template) where T : Component
    {
        for (int i = 0; i < parent.ChildCount; i++)
        {
            if (!parent.Child(i).ActiveSelf && parent.Child(i).Get<T>() is { } free)
            {
                return free;
            }
        }
        return template.Node.Copy(parent).Get<T>()!;
    }

    /// <summary>Adds children until there are enough for all entries, and hides those that are too many.</summary>
    public static void SyncSlotCount(Node parent, int count, Node template)
    {
        while (parent.ChildCount < count)
        {
            template.Copy(parent);
        }
        for (int index = 0; index < parent.ChildCount; index++)
        {
            parent.Child(index).ActiveSelf = index < count;
        }
    }
}
