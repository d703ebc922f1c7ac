/*
 * Turns the settings of one text file into an XML table with a key, an English and a Korean text
 * for each setting; without the file, the table is empty.
 */
using System.Text;
using System.Xml.Linq;

namespace Tiv.Content;

/// <summary>Writes the texts that are needed before any table has been loaded.</summary>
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
            // The first part is English, the last Korean: "a | b" gives a and b, while a lone "a"
            // serves for both.
            string[] parts = [.. value.Text.Split(" | ").Select(SourceText.Plain)];
            table.Add(new XElement("TableNode", new XElement("LocalKey", key),
                new XElement(nameof(CLocalization.ELanguage.English), parts[0]),
                new XElement(nameof(CLocalization.ELanguage.Korean), parts[^1])));
        }
        return Encoding.UTF8.GetBytes(table.ToString());
    }
}
