using System.Xml;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>Something wrong in a template, with the file and the line.</summary>
internal sealed class TemplateFault(string message) : Exception(message)
{
    public static TemplateFault At(string path, XObject? place, string message) =>
        new(place is IXmlLineInfo line && line.HasLineInfo() ? $"{path}, line {line.LineNumber}: {message}" : $"{path}: {message}");
}
