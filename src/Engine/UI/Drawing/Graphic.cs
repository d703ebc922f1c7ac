namespace Tiv.Engine;

/// <summary>The base of everything that is drawn in a window.</summary>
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

    /// <summary>A factor for the colour, set by controls. The colour itself stays unchanged.</summary>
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

    /// <summary>Set for clocks, amounts and passing signs: a change of what they show doesn't change the meaning of a button.</summary>
    public bool Aside { get; set; }

    public UIBox Box => Node.Get<UIBox>()!;

    internal virtual float PreferredWidth => 0;
    internal virtual float LeastWidth => PreferredWidth;
    internal virtual float PreferredHeight(float width) => 0;

    /// <summary>Whether a point of the box belongs to the graphic. The point is measured from the pivot of the box.</summary>
    protected internal virtual bool Hits(Vector2 local) => true;

    protected abstract void Draw(DrawList list);

    /// <summary>The number of this graphic in the list of what its canvas has drawn.</summary>
    internal int ShownAt { get; set; }

    /// <summary>Draws the graphic again because it has changed.</summary>
    protected internal void Rebuild()
    {
        _drawn.Quads.Clear();
        Refit();
    }

    /// <summary>Draws the same picture again for another size.</summary>
    internal void Refit()
    {
        _stale = true;
        Node?.Canvas?.Repaint(this);
    }

    /// <summary>Draws the graphic again and also what lies around it, because it covers a larger or smaller area now.</summary>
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
                _drawn.Quads.AddRange(before); // the letters of the old size are shown until the new ones are painted
            }
        }
        return _drawn;
    }

    /// <summary>Whether a part of it still has to be painted.</summary>
    internal bool IsAwaited => _drawn.Awaited;

    /// <summary>Whether nothing of it is shown until it is painted.</summary>
    internal bool IsMissing => _drawn is { Awaited: true, Quads.Count: 0 };

    internal void DrawAgain() => Drawn(_drawn.Scale, Atlas.Version);

    protected override void OnShown() => Reshape();
    protected override void OnHidden() => Reshape();
}
