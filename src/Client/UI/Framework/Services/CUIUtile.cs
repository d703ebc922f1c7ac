namespace Tiv;

/// <summary>Makes windows and rows from templates.</summary>
internal static class CUIUtile
{
    /// <summary>Null without such a template.</summary>
    public static Node? AddChild(Node? parent, string template) => Scenes.Assets?.Get<Template>(template)?.Create(parent);

    public static T? AddChildGetComponent<T>(Node? parent, string template) where T : class => AddChild(parent, template)?.Get<T>();

    /// <summary>What stands in the holder already, or a new one.</summary>
    public static T? GetSlotPool<T>(Node holder, string template) where T : class =>
        holder.ChildCount > 0 ? holder.Child(0).Get<T>() : AddChildGetComponent<T>(holder, template);

    /// <summary>A row that nothing is shown in, or one more.</summary>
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

    /// <summary>Keeps as many children as there are entries; those that are too many are hidden.</summary>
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
