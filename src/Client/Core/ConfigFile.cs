/*
 * Holds settings as text in ordered sections and converts them to numbers or booleans only when
 * they are read. LoadFile and Own both pass their decrypted text to LoadText, which merges it into
 * what is there; SaveFile writes all sections back through SafeFile. The typed setters go through
 * SetValue and the typed getters through GetValue, so the rule for an empty section name is the
 * same for both. Numbers are written and read in the invariant culture, so a file means the same
 * under each system language.
 */
using System.Globalization;
using System.Text;

namespace Tiv;

/// <summary>Small local settings in sections of keys and values, saved as INI text and encrypted if asked for. An empty section name means the current section.</summary>
internal sealed class ConfigFile(bool bEncrypt = false)
{
    public const string DEF_SECTION = "config";

    /// <summary>
    /// Ordered, so that saving keeps the order in which sections and keys were first added. Names
    /// are case-sensitive.
    /// </summary>
    private readonly OrderedDictionary<string, OrderedDictionary<string, string>> m_dicSection = new(StringComparer.Ordinal);
    private readonly bool m_blEncrypt = bEncrypt;
    /// <summary>
    /// Stands in for an empty section name in the getters, setters and Remove. Clear leaves it as
    /// it is.
    /// </summary>
    private string m_curSection = DEF_SECTION;

    public void Clear() => m_dicSection.Clear();

    /// <summary>Adds a file's settings to the present ones. False if there is no such file; a damaged encrypted file throws.</summary>
    public bool LoadFile(string path, string filter = "")
    {
        if (!File.Exists(path))
        {
            return false;
        }
        string text = File.ReadAllText(path, Encoding.UTF8);
        LoadText(m_blEncrypt ? EncryptDecrypt.Decrypt(text) : text, filter);
        return true;
    }

    /// <summary>Opens a file that the game itself has written. A damaged one is set aside, and the settings begin empty.</summary>
    public static ConfigFile Own(string path)
    {
        var file = new ConfigFile(bEncrypt: true);
        SafeFile.Read(path, content =>
        {
            // The check comes before LoadText, so garbled text leaves no settings behind. SaveFile
            // puts a section header before any key, hence the test for '['; U+FFFD is what UTF-8
            // decoding puts in place of invalid bytes.
            string text = EncryptDecrypt.Decrypt(Encoding.UTF8.GetString(content));
            // decrypting with a wrong key may succeed
            file.LoadText(text.StartsWith('[') && !text.Contains('\uFFFD') ? text : throw new FormatException("it is garbled"));
        });
        return file;
    }

    /// <summary>
    /// With a filter, only the keys of that section are taken, and it also stays the current
    /// section afterwards.
    /// </summary>
    public void LoadText(string text, string filter = "")
    {
        if (filter.Length > 0)
        {
            SetSection(filter);
        }
        // Keys above the first header belong to the default section, whatever the current section
        // is.
        string section = DEF_SECTION;
        foreach (ReadOnlySpan<char> raw in text.AsSpan().EnumerateLines())
        {
            ReadOnlySpan<char> line = raw.Trim();
            if (line.IsEmpty || line[0] is '#' or '@' or ';')
            {
                continue;
            }
            if (line[0] == '[' && line[^1] == ']')
            {
                section = line[1..^1].ToString();
                continue;
            }
            // Only the first '=' separates: "a=b=c" gives key "a" and value "b=c". Lines without
            // one are ignored.
            int cut = line.IndexOf('=');
            if (cut >= 0 && (filter.Length == 0 || filter == section))
            {
                // A key that is already there is overwritten, whether it came from this text or
                // was set before. The section is created only here, so a header without keys adds
                // none.
                Section(section)[line[..cut].Trim().ToString()] = line[(cut + 1)..].Trim().ToString();
            }
        }
    }

    /// <summary>Replaces the whole file. False if it can't be written.</summary>
    public bool SaveFile(string path)
    {
        var text = new StringBuilder();
        foreach ((string name, OrderedDictionary<string, string> values) in m_dicSection)
        {
            text.Append('[').Append(name).Append("]\n");
            foreach ((string key, string value) in values)
            {
                text.Append(key).Append('=').Append(value).Append('\n');
            }
        }
        string all = text.ToString();
        // GetBytes adds no byte order mark, so the content starts directly with the text.
        return SafeFile.Write(path, Encoding.UTF8.GetBytes(m_blEncrypt ? EncryptDecrypt.Encrypt(all) : all));
    }

    public void SetSection(string section) => m_curSection = section.Length == 0 ? DEF_SECTION : section;

    public void SetValue(string key, string value, string section = "") =>
        Section(section.Length == 0 ? m_curSection : section)[key] = value;
    public void SetBoolean(string key, bool value, string section = "") => SetValue(key, value ? "True" : "False", section);
    public void SetInt(string key, int value, string section = "") => SetValue(key, value.ToString(CultureInfo.InvariantCulture), section);
    public void SetUInt(string key, uint value, string section = "") =>
        SetValue(key, value.ToString(CultureInfo.InvariantCulture), section);
    /// <summary>
    /// Keeps two decimals only: 0.126 is saved as 0.13.
    /// </summary>
    public void SetSingle(string key, float value, string section = "") =>
        SetValue(key, value.ToString("0.00", CultureInfo.InvariantCulture), section);

    public void Remove(string key, string section = "")
    {
        // Looks the section up without Section(), which would create a missing one.
        if (m_dicSection.TryGetValue(section.Length == 0 ? m_curSection : section, out OrderedDictionary<string, string>? values))
        {
            values.Remove(key);
        }
    }

    /// <summary>
    /// A missing section, a missing key and an empty value all give "", so the getters with a
    /// fallback treat them alike.
    /// </summary>
    public string GetValue(string key, string section = "") =>
        m_dicSection.TryGetValue(section.Length == 0 ? m_curSection : section, out OrderedDictionary<string, string>? values) &&
        values.TryGetValue(key, out string? value) ? value : "";

    public bool IsValue(string key, string section = "") => GetValue(key, section).Length > 0;

    public string ToString(string key, string fallback, string section = "") =>
        GetValue(key, section) is { Length: > 0 } value ? value : fallback;

    /// <summary>
    /// Takes "true" and "false" in any letter case; other text, such as "1", gives the fallback.
    /// </summary>
    public bool ToBoolean(string key, bool fallback, string section = "") =>
        bool.TryParse(GetValue(key, section), out bool value) ? value : fallback;

    /// <summary>
    /// Text that isn't a whole number or is out of range gives the fallback, as 3000000000 does
    /// here; ToUInt accepts that one but not -1.
    /// </summary>
    public int ToInt(string key, int fallback, string section = "") =>
        int.TryParse(GetValue(key, section), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : fallback;

    public uint ToUInt(string key, uint fallback, string section = "") =>
        uint.TryParse(GetValue(key, section), NumberStyles.Integer, CultureInfo.InvariantCulture, out uint value) ? value : fallback;

    /// <summary>
    /// The decimal sign has to be a point: "1,5" gives the fallback.
    /// </summary>
    public float ToSingle(string key, float fallback, string section = "") =>
        float.TryParse(GetValue(key, section), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : fallback;

    /// <summary>
    /// Creates the section if it is missing, so only code that is about to store a value calls it.
    /// </summary>
    private OrderedDictionary<string, string> Section(string name)
    {
        if (!m_dicSection.TryGetValue(name, out OrderedDictionary<string, string>? values))
        {
            m_dicSection.Add(name, values = new OrderedDictionary<string, string>(StringComparer.Ordinal));
        }
        return values;
    }
}
