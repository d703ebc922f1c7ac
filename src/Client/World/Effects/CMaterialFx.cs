namespace Tiv;

/// <summary>Changes how a mesh looks for a while and puts it back. Several changes may run together; the last one to end tidies up.</summary>
internal sealed class CMaterialFx : Component
{
    private const string Fade = "_Fade";

    private readonly List<STimeLine> m_listTimeLine = [];
    private readonly Dictionary<(Material, string), Color> _before = [];

    private sealed record STimeLine(string Property, float Length, float Rest, float From, float To, Color? Colour)
    {
        public float Time;
    }

    /// <summary>Dissolves the mesh, or lets it come back; then it stays so for the rest.</summary>
    public void Run(float time, bool reverse, float rest)
    {
        if (time > 0)
        {
            m_listTimeLine.Add(new STimeLine(Fade, time, rest, reverse ? 0 : 1, reverse ? 1 : 0, null));
        }
    }

    /// <summary>Groups of a time and a property, then either from and to, or red, green and blue.</summary>
    public void Run(EffectText text, int group)
    {
        for (int at = 1; at + group <= text.Count; at += group)
        {
            float time = text.Number(at, 0);
            if (time > 0)
            {
                Vector3 values = text.Offset(at + 2);
                m_listTimeLine.Add(new STimeLine(text.Parts[at + 1], time, 0, values.X, values.Y, group == 5 ? new Color(values.X, values.Y, values.Z) : null));
            }
        }
    }

    /// <summary>All at once, and as it was.</summary>
    public void Stop()
    {
        m_listTimeLine.Clear();
        foreach (((Material material, string property), Color value) in _before)
        {
            material.Set(property, value);
        }
        _before.Clear();
    }

    protected override void OnFrame()
    {
        if (m_listTimeLine.Count == 0 || Node.Get<Renderer>() is not { } renderer)
        {
            return;
        }
        for (int i = m_listTimeLine.Count - 1; i >= 0; i--)
        {
            STimeLine line = m_listTimeLine[i];
            line.Time += Clock.Delta;
            Array.ForEach(renderer.Materials, material => Apply(line, material));
            if (line.Time >= line.Length + line.Rest)
            {
                m_listTimeLine.RemoveAt(i);
            }
        }
        if (m_listTimeLine.Count == 0)
        {
            Stop();
        }
    }

    protected override void OnHidden() => Stop();

    private void Apply(STimeLine line, Material material)
    {
        _before.TryAdd((material, line.Property), material.Has(line.Property) ? material.Tint(line.Property) : line.Colour != null ? Color.White : new Color(0, 0, 0, 0));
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
