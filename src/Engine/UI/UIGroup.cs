namespace Tiv.Engine;

/// <summary>Sets for everything below it how transparent it is, whether it can be used and whether touches pass through it.</summary>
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
