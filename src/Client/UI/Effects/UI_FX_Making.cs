namespace Tiv;

/// <summary>A bar that fills while something is being made.</summary>
internal sealed class UI_FX_Making : Component
{
    /// <summary>Seconds that are left.</summary>
    public float m_TimeValue;

    /// <summary>Seconds it takes.</summary>
    public float m_ProductTime = 1;
    public Slider? m_MakingSlider;

    protected override void OnShown()
    {
        m_TimeValue = m_ProductTime;
        HandleBar();
    }

    protected override void OnFixedStep()
    {
        m_TimeValue -= Clock.FixedDelta;
        HandleBar();
    }

    private void HandleBar()
    {
        if (m_MakingSlider != null)
        {
            m_MakingSlider.Value = (m_ProductTime - m_TimeValue) / m_ProductTime;
        }
    }
}
