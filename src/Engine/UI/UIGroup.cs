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
