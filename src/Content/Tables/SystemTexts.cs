using System.Text;
using System.Xml.Linq;

namespace Tiv.Content;

/// <summary>The texts that are needed before any table is there.</summary>
internal static class SystemTexts
{
    public static byte[] Write(string path)
    {
        if (!File.Exists(path))
        {
            return "<Table/>"u8.ToArray();
        }
        var table = new XElement("Table");
        foreach ((string key, SourceValue value) in SourceFile.Settings(path).Values)
        {
            string[] parts = [.. value.Text.Split(" | ").Select(SourceText.Plain)];
            var node = new XElement("TableNode", new XElement("LocalKey", key));
            // Two languages stand English first; the entries in all languages follow the order of the languages themselves.
            node.Add(parts.Length == 2
                ? [new XElement(nameof(CLocalization.ELanguage.English), parts[0]), new XElement(nameof(CLocalization.ELanguage.Korean), parts[1])]
                : parts.Select(static (text, index) => new XElement(((CLocalization.ELanguage)index).ToString(), text)));
            table.Add(node);
        }
        return Encoding.UTF8.GetBytes(table.ToString());
    }
}
