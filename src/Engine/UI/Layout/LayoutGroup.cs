namespace Tiv.Engine;

public enum Arrangement
{
    /// <summary>On top of each other, each at its anchors.</summary>
    Layers,
    Row,
    Column,
    Grid,
}

/// <summary>Places the boxes below it, in the order of the tree. Hidden ones take no room.</summary>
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

    /// <summary>Of a grid.</summary>
    public int Columns { get => _columns; set => Set(ref _columns, Math.Max(1, value)); }

    /// <summary>Where boxes stand that leave room across the direction: 0 lower or left, 1 upper or right.</summary>
    public float Align { get => _align; set => Set(ref _align, value); }

    /// <summary>The share of the room left over along the direction that lies before the first box.</summary>
    public float Before { get => _before; set => Set(ref _before, value); }

    /// <summary>Somebody else places the boxes, by their anchors.</summary>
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
