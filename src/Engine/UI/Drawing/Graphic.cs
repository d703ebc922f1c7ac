namespace Tiv.Engine;

/// <summary>Something that is drawn in a window.</summary>
[Authored]
public abstract class Graphic : Component
{
    private readonly DrawList _drawn = new();
    private Color _color = Color.White;
    private Color _tint = Color.White;
    [NotCopied] private bool _stale = true;
    [NotCopied] private int _version = -1;

    public virtual Color Color
    {
        get => _color;
        set
        {
            if (_color != value)
            {
                _color = value;
                Rebuild();
            }
        }
    }

    /// <summary>A factor that controls set; it leaves the colour alone.</summary>
    public Color Tint
    {
        get => _tint;
        set
        {
            if (_tint != value)
            {
                _tint = value;
                Rebuild();
            }
        }
    }

    public bool CatchesTouches
    {
        get;
        set => Canvas.SetReach(this, ref field, value);
    } = true;

    /// <summary>A clock, a stock or a passing sign: what it shows changes nothing about what a tap does.</summary>
    public bool Aside { get; set; }

    public UIBox Box => Node.Get<UIBox>()!;

    internal virtual float PreferredWidth => 0;
    internal virtual float LeastWidth => PreferredWidth;
    internal virtual float PreferredHeight(float width) => 0;

    /// <summary>A point that lies in the box, from its pivot.</summary>
    protected internal virtual bool Hits(Vector2 local) => true;

    protected abstract void Draw(DrawList list);

    /// <summary>Its place among what its canvas has drawn.</summary>
    internal int ShownAt { get; set; }

    /// <summary>Something about the picture changed: what was drawn isn't true any more.</summary>
    protected internal void Rebuild()
    {
        _drawn.Quads.Clear();
        Refit();
    }

    /// <summary>The same picture has to be drawn for another size.</summary>
    internal void Refit()
    {
        _stale = true;
        Node?.Canvas?.Repaint(this);
    }

    /// <summary>It covers more or less than before, too.</summary>
    protected void Reshape()
    {
        Rebuild();
        Node?.Canvas?.Redraw();
    }

    internal DrawList Drawn(float scale, int version)
    {
        if (_stale || _drawn.Scale != scale || _version != version)
        {
            UIQuad[] before = _version == version ? [.. _drawn.Quads] : [];
            (_drawn.Scale, _version) = (scale, version);
            _drawn.Clear();
            try
            {
                Draw(_drawn);
            }
            catch (Exception error) // the rest of the window is shown all the same
            {
                _drawn.Clear();
                EngineLog.Error($"{this}, drawing", error);
            }
            _stale = _drawn.Awaited;
            if (_stale)
            {
                _drawn.Quads.AddRange(before); // the letters of the old size do until those of the new one are painted
            }
        }
        return _drawn;
    }

    /// <summary>Part of it has yet to be painted.</summary>
    internal bool IsAwaited => _drawn.Awaited;

    /// <summary>It isn't shown meanwhile.</summary>
    internal bool IsMissing => _drawn is { Awaited: true, Quads.Count: 0 };

    internal void DrawAgain() => Drawn(_drawn.Scale, Atlas.Version);

    protected override void OnShown() => Reshape();
    protected override void OnHidden() => Reshape();
}
