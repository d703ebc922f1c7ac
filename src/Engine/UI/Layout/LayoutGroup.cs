namespace Tiv.Engine;

public enum Arrangement
{
    /// <summary>The boxes lie on top of each other, each placed by its own anchors.</summary>
    Layers,
    Row,
    Column,
    Grid,
}

/// <summary>Arranges the boxes directly below it, in the order of the tree. Hidden boxes take up no space.</summary>
[Authored]
public sealed class LayoutGroup : Component
{
    private Arrangement _kind;
    private float _gap;
    private Sides _padding;
    private int _columns = 1;
    private float _align = 0.5f;
    private float _before;

    public Arrangement Kind { get => _kind; set => Set(ref _kind, value); }
    public float Gap { get => _gap; set => Set(ref _gap, value); }
    public Sides Padding { get => _padding; set => Set(ref _padding, value); }

    /// <summary>The number of columns; only for grids.</summary>
    public int Columns { get => _columns; set => Set(ref _columns, Math.Max(1, value)); }

    /// <summary>Where a box stands if it is narrower than a column or lower than a row: 0 is left or bottom, 1 right or top.</summary>
    public float Align { get => _align; set => Set(ref _align, value); }

    /// <summary>How the space that is left over is divided: the share that lies before the first box.</summary>
    public float Before { get => _before; set => Set(ref _before, value); }

    /// <summary>True if other code places the boxes.</summary>
    internal bool Idle { get; set; }

    private void Set<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            Node?.Canvas?.Relayout();
        }
    }
}
