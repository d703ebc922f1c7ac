namespace Tiv.Engine;

/// <summary>
/// How a surface looks, apart from the colours of its mesh. Properties are set and read by name; unknown ones are kept
/// without effect.
/// </summary>
public sealed class Material : EngineObject
{
    private readonly Dictionary<string, Vector4> _values = [];

    public Material(string shader = "Standard") => Shader = shader;

    /// <summary>"Standard", or "Effect" for surfaces that only glow.</summary>
    public string Shader { get; set; }
    public string Name { get; set; } = "";

    /// <summary>The properties that the shaders read, in the form in which they are sent.</summary>
    internal Placement Look = new() { Color = Vector4.One };

    public bool Has(string property) => _values.ContainsKey(property);
    public float Number(string property) => _values.GetValueOrDefault(property).X;

    public Color Tint(string property) =>
        _values.TryGetValue(property, out Vector4 value) ? new Color(value.X, value.Y, value.Z, value.W) : Color.White;

    public void Set(string property, float value) => Put(property, new Vector4(value, 0, 0, 0));
    public void Set(string property, Color value) => Put(property, new Vector4(value.R, value.G, value.B, value.A));

    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name };
        foreach ((string property, Vector4 value) in _values)
        {
            copy.Put(property, value);
        }
        return copy;
    }

    private void Put(string property, Vector4 value)
    {
        _values[property] = value;
        switch (property)
        {
            case "_Flash": Look.Look.X = value.X; break;
            case "_Glow": Look.Look.Y = value.X; break;
            case "_Fade": Look.Look.Z = value.X; break;
            case "_Opening": Look.Look.W = value.X; break;
            case "_Color": Look.Color = new Vector4(new Color(value.X, value.Y, value.Z).Linear, 1); break;
        }
    }
}
