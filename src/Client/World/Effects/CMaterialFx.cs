namespace Tiv;

/// <summary>Changes the look of a mesh for a while and restores it. Several changes can overlap; the look is restored after the last.</summary>
internal sealed class CMaterialFx : Component
{
    private const string Fade = "_Fade";

    private readonly List<STimeLine> _timeLines = [];
    private readonly Dictionary<(Material, string), Color> _before = [];

    private sealed record STimeLine(string Property, float Length, float Rest, float From, float To, Color? Colour)
    {
        public float Time;
    }

    /// <summary>Dissolves the mesh or lets it appear again, then keeps it so for <paramref name="rest"/> seconds.</summary>
    public void Run(float time, bool reverse, float rest)
    {
        if (time > 0)
        {
            _timeLines.Add(new STimeLine(Fade, time, rest, reverse ? 0 : 1, reverse ? 1 : 0, null));
        }
    }

    /// <summary>Reads groups of values from the text: time, property, and then either a start and an end value or a colour.</summary>
    public void Run(EffectText text, int group)
    {
        for (int at = 1; at + group <= text.Count; at += group)
        {
            float time = text.Number(at, 0);
            if (time > 0)
            {
                Vector3 values = text.Offset(at + 2);
                Color? color = group == 5 ? new Color(values.X, values.Y, values.Z) : null;
                _timeLines.Add(new STimeLine(text.Parts[at + 1], time, 0, values.X, values.Y, color));
            }
        }
    }

    /// <summary>Ends all changes at once and restores the look.</summary>
    public void Stop()
    {
        _timeLines.Clear();
        foreach (((Material material, string property), Color value) in _before)
        {
            material.Set(property, value);
        }
        _before.Clear();
    }

    protected override void OnFrame()
    {
        if (_timeLines.Count == 0 || Node.Get<Renderer>() is not { } renderer)
        {
            return;
        }
        for (int i = _timeLines.Count - 1; i >= 0; i--)
        {
            STimeLine line = _timeLines[i];
            line.Time += Clock.Delta;
            Array.ForEach(renderer.Materials, material => Apply(line, material));
            if (line.Time >= line.Length + line.Rest)
            {
                _timeLines.RemoveAt(i);
            }
        }
        if (_timeLines.Count == 0)
        {
            Stop();
        }
    }

    protected override void OnHidden() => Stop();

    private void Apply(STimeLine line, Material material)
    {
        _before.TryAdd((material, line.Property),
            material.Has(line.Property) ? material.Tint(line.Property)
                : line.Colour != null ? Color.White
                : new Color(0, 0, 0, 0));
        if (line.Colour is { } colour)
        {
            material.Set(line.Property, colour);
        }
        else
        {
            material.Set(line.Property, float.Lerp(line.From, line.To, Math.Min(1, line.Time / line.Length)));
        }
    }
}
