namespace Tiv;

/// <summary>Two knobs on one track that choose a range. A touch moves the nearer knob, and the knobs may pass each other.</summary>
internal sealed class CUIDualSlider : CUIBase, IPointer
{
    [Widget] private Slider m_slider1 = null!;
    [Widget] private Slider m_slider2 = null!;

    /// <summary>The coloured part of the track between the knobs.</summary>
    [Widget] private UIBox m_Fill = null!;
    private Slider? _held;

    /// <summary>Raised when a knob moves, with the lower and the higher end of the range.</summary>
    public Signal<Vector2> onValueChanged { get; } = new();

    public Vector2 GetValue() => new(Math.Min(m_slider1.Value, m_slider2.Value), Math.Max(m_slider1.Value, m_slider2.Value));

    public void SetMinMax(float minimum, float maximum, bool whole)
    {
        foreach (Slider slider in (ReadOnlySpan<Slider>)[m_slider1, m_slider2])
        {
            slider.Whole = whole;
            slider.Min = minimum;
            slider.Max = maximum;
        }
        SetValue(minimum, maximum);
    }

    public void SetValue(float minimum, float maximum)
    {
        m_slider1.SetQuietly(minimum);
        m_slider2.SetQuietly(maximum);
        OnChanged(0);
    }

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (kind is PointerKind.Down && Node.Get<UIBox>() is { Size.X: > 0 } box && box.ToLocal(pointer.Position, out Vector2 at))
        {
            float share = (at.X - box.Min.X) / box.Size.X;
            float first = Math.Abs(m_slider1.Share - share);
            float second = Math.Abs(m_slider2.Share - share);
            // if both knobs are in one place, the side of the touch decides
            _held = first < second || (first == second && share < m_slider1.Share) ? m_slider1 : m_slider2;
        }
        if (_held == null)
        {
            pointer.Passed = true;
            return;
        }
        _held.OnPointer(kind, pointer);
    }

    protected override void OnCreate()
    {
        foreach (Slider slider in (ReadOnlySpan<Slider>)[m_slider1, m_slider2])
        {
            slider.Node.Find("Track")!.ActiveSelf = false; // both sliders share one track
            slider.Bar!.Node.ActiveSelf = false;
            slider.Changed.Add(OnChanged);
        }
        m_Fill.Wide = Length.Own;
        ShowFill();
    }

    private void OnChanged(float _)
    {
        ShowFill();
        onValueChanged.Raise(GetValue());
    }

    private void ShowFill() =>
        m_Fill.SetAnchors(new Vector2(Math.Min(m_slider1.Share, m_slider2.Share), 0.5f),
            new Vector2(Math.Max(m_slider1.Share, m_slider2.Share), 0.5f));
}
