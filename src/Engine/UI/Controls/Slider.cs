/*
 * Turns a press or drag along the box into a number between Min and Max, and draws it as the bar's
 * fill and the knob's place. Pointer input goes through the Value setter, which limits the number,
 * redraws and then raises Changed; SetQuietly redraws without telling listeners. Limits apply only
 * when a value is set, so Min and Max should come first.
 */
namespace Tiv.Engine;

/// <summary>Lets the player choose a value between two ends, by a bar and a knob.</summary>
public class Slider : Control
{
    [Authored] private float _value;

    public float Min { get; set; }
    public float Max { get; set; } = 1;
    public bool Whole { get; set; }
    public Signal<float> Changed { get; } = new();

    /// <summary>The bar from the lower end to the value.</summary>
    public Picture? Bar { get; set; }
    public ControlFaces? BarFaces { get; set; }
    public UIBox? Knob { get; set; }

    public float Value
    {
        get => _value;
        set
        {
            // Rounding comes before limiting, so with Whole 3.6 becomes 4 and is then held within
            // the ends. Math.Max keeps Clamp from throwing if Max lies below Min.
            value = Math.Clamp(Whole ? MathF.Round(value) : value, Min, Math.Max(Min, Max));
            if (value != _value)
            {
                _value = value;
                ShowValue();
                Changed.Raise(value);
            }
        }
    }

    public override bool Quick => true;
    public float Share => Max > Min ? (_value - Min) / (Max - Min) : 0;

    public void SetQuietly(float value)
    {
        _value = Math.Clamp(value, Min, Math.Max(Min, Max));
        ShowValue();
    }

    public override void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        base.OnPointer(kind, pointer);
        if (kind is PointerKind.Down or PointerKind.DragBegin or PointerKind.DragStep)
        {
            pointer.Passed = false;
            if (Usable && Node.Get<UIBox>() is { Size.X: > 0 } box && box.ToLocal(pointer.Position, out Vector2 local))
            {
                // With Min 0, Max 10 and a box from -50 to 50, a press at 25 is 0.75 of the width
                // and gives 7.5.
                Value = Min + (local.X - box.Min.X) / box.Size.X * (Max - Min);
            }
        }
        else if (kind == PointerKind.DragEnd)
        {
            pointer.Passed = false;
        }
    }

    protected override void OnShown()
    {
        base.OnShown();
        ShowValue();
    }

    protected override void ShowState(ControlState state, bool instant)
    {
        base.ShowState(state, instant);
        if (Bar != null && BarFaces is { } faces)
        {
            Bar.Sprite = state == ControlState.Off ? faces.Off : faces.Normal;
        }
    }

    private void ShowValue()
    {
        if (Bar != null)
        {
            Bar.Fill = Share;
        }
        if (Knob != null)
        {
            Vector2 at = new(Share, 0.5f);
            Knob.SetAnchors(at, at);
        }
    }
}
