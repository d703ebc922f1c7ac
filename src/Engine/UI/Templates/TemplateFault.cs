using System.Xml;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>An error in a template, with its file and line.</summary>
internal sealed class TemplateFault(string message) : Exception(message)
{
    /// <summary>Holds the file and line of an element. It is an attribute, so that copies of blocks and rows keep it.</summary>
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
