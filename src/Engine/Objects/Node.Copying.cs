namespace Tiv.Engine;

public sealed partial class Node
{
    /// <summary>
    /// A copy of this node and everything below it, with the same name. References within the tree lead to the copies;
    /// references to other objects stay as they are.
    /// </summary>
    public Node Copy(Node? parent)
    {
        var made = new Dictionary<EngineObject, EngineObject>();
        Node copy = CopyTree(parent, made, active: false);
        foreach ((EngineObject from, EngineObject to) in made)
        {
            if (from is Component source)
            {
                AuthoredFields.Copy(source, (Component)to, made);
            }
        }
        copy.ActiveSelf = _activeSelf;
        return copy;
    }

    private Node CopyTree(Node? parent, Dictionary<EngineObject, EngineObject> made, bool active)
    {
        var copy = new Node(Name, parent, active)
        {
            Tag = Tag,
            Layer = Layer,
            _localPosition = _localPosition,
            _localRotation = _localRotation,
            _localScale = _localScale,
        };
        made.Add(this, copy);
        foreach (Component component in _components)
        {
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            copy.Add(twin);
            made.Add(component, twin);
        }
        foreach (Node child in _children)
        {
            child.CopyTree(copy, made, child._activeSelf);
        }
        return copy;
    }
}
