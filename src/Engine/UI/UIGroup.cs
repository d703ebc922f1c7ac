namespace Tiv.Engine;

/// <summary>Fades, switches off or lets through everything below it.</summary>
[Authored]
public sealed class UIGroup : Component
{
    private float _alpha = 1;

    public float Alpha
    {
        get => _alpha;
        set
        {
            if (_alpha != value)
            {
                _alpha = value;
                Node?.Canvas?.Redraw();
            }
        }
    }

    public bool Interactable { get; set; } = true;

    public bool CatchesTouches
    {
        get;
        set => Canvas.SetReach(this, ref field, value);
    } = true;
}

/// <summary>Shows only what lies inside its box.</summary>
public sealed class Mask : Component
{
    /// <summary>How far the frames of what is chosen may reach beyond the box.</summary>
    public float Rim { get; set; }
}
