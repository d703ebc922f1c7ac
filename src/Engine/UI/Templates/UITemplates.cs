using System.IO.Hashing;
using System.Xml;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>
/// Windows written as XML: elements are widgets or shared blocks, laid out in rows, columns and layers, and fill the fields
/// of the same names in the window's class. A file is checked as a whole; a broken one names its faults and gives no window.
/// </summary>
public sealed class UITemplates(Func<string, Type?> findClass, Func<string, string?> readFile)
{
    private readonly Dictionary<string, XElement> _blocks = [];
    private readonly Dictionary<string, Type> _widgets = new()
    {
        ["Text"] = typeof(Label), ["Image"] = typeof(Picture), ["Button"] = typeof(Button), ["Toggle"] = typeof(Toggle), ["Slider"] = typeof(Slider),
        ["Input"] = typeof(TextInput), ["Scroll"] = typeof(ScrollArea), ["List"] = typeof(ScrollArea), ["Picture"] = typeof(TexturePicture), ["Mask"] = typeof(Mask),
    };

    /// <summary>What was built once stays, also when the store lets go of it meanwhile.</summary>
    private readonly Dictionary<string, (ulong File, Template Template)> _read = [];

    private readonly Dictionary<string, (string Xml, XElement Root)> _files = [];

    /// <summary>Texts that the game fills in show their samples.</summary>
    public bool ShowSamples { get; set; }

    /// <summary>The game's own class for an element that no field asks for.</summary>
    public void UseWidget<T>(string element) where T : Component => _widgets[element] = typeof(T);

    /// <summary>Reads the shared blocks.</summary>
    public void AddBlocks(string xml)
    {
        foreach (XElement block in XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!.Elements("Block"))
        {
            _blocks[(string?)block.Attribute("name") ?? ""] = block;
        }
    }

    /// <summary>For an asset store.</summary>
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

    /// <summary>The tree of a template, not yet alive. Tests call it for every file.</summary>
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

    /// <summary>A template that others take in. They copy it first.</summary>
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
