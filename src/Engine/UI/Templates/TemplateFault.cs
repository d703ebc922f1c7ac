using System.Xml;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>Something wrong in a template, with the file and the line.</summary>
internal sealed class TemplateFault(string message) : Exception(message)
{
    /// <summary>Where an element was written. An attribute, because it has to survive that blocks and rows are copied.</summary>
    public static readonly XName Place = XName.Get("place", "written");

    public static void Mark(string path, XElement root)
    {
        foreach (XElement element in root.DescendantsAndSelf())
        {
            element.SetAttributeValue(Place, $"{path}, line {((IXmlLineInfo)element).LineNumber}");
        }
    }

    public static TemplateFault At(string path, XObject? place, string message) =>
        new($"{(string?)(place as XElement ?? place?.Parent)?.Attribute(Place) ?? path}: {message}");
}
