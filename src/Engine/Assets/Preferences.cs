using System.Text.Json;

namespace Tiv.Engine;

/// <summary>Small values that outlast the program.</summary>
public interface IPreferences
{
    int Get(string key, int fallback);
    string Get(string key, string fallback);
    bool Has(string key);
    void Set(string key, int value);
    void Set(string key, string value);
    void Remove(string key);
    void Clear();

    /// <summary>The game calls it each second and as it ends; nobody else has to.</summary>
    void Save();
}

/// <summary>One JSON file, replaced whole. A damaged one is set aside and starts empty.</summary>
public sealed class Preferences : IPreferences
{
    private readonly string? _path;
    private readonly SortedDictionary<string, JsonElement> _values = new(StringComparer.Ordinal);
    private bool _changed;

    /// <summary>Those of the running program; until the program names its file they last as long as it runs.</summary>
    public static IPreferences Current { get; set; } = new Preferences();

    /// <summary>Without a path they last as long as the object.</summary>
    public Preferences(string? path = null)
    {
        _path = path;
        if (path != null)
        {
            SafeFile.Read(path, Take);
        }
    }

    public int Get(string key, int fallback) =>
        _values.TryGetValue(key, out JsonElement value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number) ? number : fallback;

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
