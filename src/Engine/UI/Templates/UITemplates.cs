using System.IO.Hashing;
using System.Xml;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>
/// Makes windows from XML: elements are widgets or shared blocks and fill the fields of the same names in the window's
/// class. If a file has errors, all are reported and there is no window.
/// </summary>
public sealed class UITemplates(Func<string, Type?> findClass, Func<string, string?> readFile)
{
    private readonly Dictionary<string, XElement> _blocks = [];
    private readonly Dictionary<string, Type> _widgets = new()
    {
        ["Text"] = typeof(Label), ["Image"] = typeof(Picture), ["Button"] = typeof(Button),
        ["Toggle"] = typeof(Toggle), ["Slider"] = typeof(Slider),
        ["Input"] = typeof(TextInput), ["Scroll"] = typeof(ScrollArea),
        ["List"] = typeof(ScrollArea), ["Picture"] = typeof(TexturePicture), ["Mask"] = typeof(Mask),
    };

    /// <summary>Templates that have been read. They are kept here even if the asset store forgets them.</summary>
    private readonly Dictionary<string, (ulong File, Template Template)> _read = [];

    private readonly Dictionary<string, (string Xml, XElement Root)> _files = [];

    /// <summary>Whether texts that the game normally fills in show sample data.</summary>
    public bool ShowSamples { get; set; }

    /// <summary>Sets the game's own class for a kind of element. It is used if no field asks for another one.</summary>
    public void UseWidget<T>(string element) where T : Component => _widgets[element] = typeof(T);

    /// <summary>Adds the blocks that all templates can use.</summary>
    public void AddBlocks(string xml)
    {
        foreach (XElement block in XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!.Elements("Block"))
        {
            _blocks[(string?)block.Attribute("name") ?? ""] = block;
        }
    }

    /// <summary>Makes a template from the bytes of a file. Used as a reader by the asset store.</summary>
    public EngineObject Read(string path, byte[] bytes)
    {
        ulong file = XxHash3.HashToUInt64(bytes);
        lock (_read)
        {
            if (!_read.TryGetValue(path, out (ulong File, Template Template) known) || known.File != file || known.Template == null)
            {
                _read[path] = known = (file, Make(path, Parse(path, System.Text.Encoding.UTF8.GetString(bytes))));
            }
            return known.Template;
        }
    }

    private Template Make(string path, XElement root)
    {
        var prototype = new TemplatePrototype(path, root, this);
        return new Template(parent =>
        {
            Node made = prototype.Tree.Copy(parent);
            made.Template = path;
            return made;
        }, prototype.Work);
    }

    /// <summary>Builds the tree of a template without starting its components. Tests do this with every file.</summary>
    public Node Build(string path, XElement root) => new TemplatePrototype(path, root, this).Tree;

    public static XElement Parse(string path, string xml)
    {
        try
        {
            XElement root = XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!;
            TemplateFault.Mark(path, root);
            return root;
        }
        catch (XmlException error)
        {
            throw new TemplateFault($"{path}: {error.Message}");
        }
    }

    internal Type? Class(string name) => findClass(name);
    internal Type? Widget(string element) => _widgets.GetValueOrDefault(element);
    internal XElement? Block(string name) => _blocks.GetValueOrDefault(name);

    /// <summary>The content of a template that another one includes. Callers have to copy it before they change it.</summary>
    internal XElement File(string path)
    {
        string xml = readFile(path) ?? throw new TemplateFault($"There is no template \"{path}\".");
        if (!_files.TryGetValue(path, out (string Xml, XElement Root) known) || known.Xml != xml)
        {
            _files[path] = known = (xml, Parse(path, xml));
        }
        return known.Root;
    }
}
