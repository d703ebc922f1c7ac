using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>The tree that a template's copies are taken from: made when the first is wanted, or bit by bit before.</summary>
internal sealed class TemplatePrototype(string path, XElement root, UITemplates templates)
{
    private static Node? _shelf;
    private TemplateBuilder? _builder;
    private Node? _holder;

    public Node Tree
    {
        get
        {
            Work(TimeSpan.MaxValue);
            return _holder!.Child(0);
        }
    }

    /// <summary>Goes on for so long. True when the tree is whole.</summary>
    public bool Work(TimeSpan time)
    {
        if (_holder == null)
        {
            _holder = new Node(path, Shelf());
            _builder = new TemplateBuilder(path, templates);
            _builder.Start(root, _holder);
        }
        try
        {
            if (_builder?.Work(time) == false)
            {
                return false;
            }
        }
        catch
        {
            EngineObject.DestroyNow(_holder);
            throw;
        }
        _builder = null;
        return true;
    }

    private static Node Shelf()
    {
        if (_shelf == null)
        {
            _shelf = new Node("Templates", null, active: false);
            Scenes.Keep(_shelf);
        }
        return _shelf;
    }
}
