using System.Xml.Linq;

namespace Tiv;

/// <summary>Creates windows from their templates and sample texts, without their code, which would need a running game.</summary>
internal static class WindowSamples
{
    /// <summary>All templates, by path.</summary>
    public static SortedDictionary<string, XElement> Templates(string content)
    {
        SortedDictionary<string, XElement> templates = new(StringComparer.OrdinalIgnoreCase);
        foreach (string file in Directory.EnumerateFiles(content, "*.xml", SearchOption.AllDirectories))
        {
            if (XDocument.Load(file).Root is { Name.LocalName: "Template" } root)
            {
                templates[Path.ChangeExtension(Path.GetRelativePath(content, file), null).Replace('\\', '/')] = root;
            }
        }
        return templates;
    }

    /// <summary>Paths of the templates that are whole windows. The others are parts of them.</summary>
    public static IEnumerable<string> Whole(SortedDictionary<string, XElement> templates)
    {
        HashSet<string> parts = new(
            templates.Values.SelectMany(static root => root.Descendants().Attributes("file")).Select(static file => file.Value),
            StringComparer.OrdinalIgnoreCase);
        return templates.Keys.Where(path => !parts.Contains(path));
    }

    /// <summary>Shows a template on a canvas of its own.</summary>
    public static Node Open(Template template)
    {
        var root = new Node("Canvas", null, active: false);
        root.Add<UIBox>();
        root.Add<Canvas>();
        try
        {
            StripCode(template.Create(root));
        }
        catch
        {
            EngineObject.DestroyNow(root);
            throw;
        }
        return root;
    }

    /// <summary>Shows a node and everything in it, including hidden parts.</summary>
    public static void ShowAll(Node node)
    {
        node.ActiveSelf = true;
        for (int i = 0; i < node.ChildCount; i++)
        {
            ShowAll(node.Child(i));
        }
    }

    private static void StripCode(Node node)
    {
        foreach (Component component in node.Components.ToArray())
        {
            if (component is not (Graphic or Control) && component.GetType().Assembly != typeof(Node).Assembly)
            {
                EngineObject.DestroyNow(component);
            }
        }
        for (int i = 0; i < node.ChildCount; i++)
        {
            StripCode(node.Child(i));
        }
    }
}
