using System.Text.Json;

namespace Tiv.Engine;

/// <summary>Small values that are kept when the program ends.</summary>
public interface IPreferences
{
    int Get(string key, int fallback);
    string Get(string key, string fallback);
    bool Has(string key);
    void Set(string key, int value);
    void Set(string key, string value);
    void Remove(string key);
    void Clear();

    /// <summary>The game calls this every second and when it ends; no other code has to.</summary>
    void Save();
}

/// <summary>
/// Keeps all preferences in one JSON file, which is always replaced as a whole. If the file is damaged, it is set aside
/// and the preferences start empty.
/// </summary>
public sealed class Preferences : IPreferences
{
    private readonly string? _path;
    private readonly SortedDictionary<string, JsonElement> _values = new(StringComparer.Ordinal);
    private bool _changed;

    /// <summary>The preferences of the running program. Until the program has set its file, they are kept in memory only.</summary>
    public static IPreferences Current { get; set; } = new Preferences();

    /// <summary>Without a path the values are kept in memory only.</summary>
    public Preferences(string? path = null)
    {
        _path = path;
        if (path != null)
        {
            SafeFile.Read(path, Take);
        }
    }

    public int Get(string key, int fallback) =>
        _values.TryGetValue(key, out JsonElement value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number)
            ? number
            : fallback;

    public string Get(string key, string fallback) =>
        _values.TryGetValue(key, out JsonElement value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : fallback;

    public bool Has(string key) => _values.ContainsKey(key);
    public void Set(string key, int value) => Put(key, JsonSerializer.SerializeToElement(value));
    public void Set(string key, string value) => Put(key, JsonSerializer.SerializeToElement(value));
    public void Remove(string key) => _changed |= _values.Remove(key);

    public void Clear()
    {
        _changed |= _values.Count > 0;
        _values.Clear();
    }

    public void Save()
    {
        if (_changed && _path != null && SafeFile.Write(_path, JsonSerializer.SerializeToUtf8Bytes(_values)))
        {
            _changed = false;
        }
    }

    private void Take(byte[] content)
    {
        using JsonDocument file = JsonDocument.Parse(content);
        foreach (JsonProperty value in file.RootElement.EnumerateObject())
        {
            _values[value.Name] = value.Value.Clone();
        }
    }

    private void Put(string key, JsonElement value)
    {
        _changed |= !_values.TryGetValue(key, out JsonElement before) || !JsonElement.DeepEquals(before, value);
        _values[key] = value;
    }
}
