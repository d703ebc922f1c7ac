using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>
/// The tree from which all copies of a template are made. It is built when the first copy is needed, or little by
/// little before that.
/// </summary>
internal sealed class TemplatePrototype(string path, XElement root, UITemplates templates)
{
    private static Node? s_shelf;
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

    /// <summary>Continues building for the given time. True when the tree is complete.</summary>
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
        if (s_shelf == null)
        {
            s_shelf = new Node("Templates", null, active: false);
            Scenes.Keep(s_shelf);
        }
        return s_shelf;
    }
}
