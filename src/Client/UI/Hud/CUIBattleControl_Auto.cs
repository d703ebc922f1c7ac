/*
 * Tells a tap from a long press on the automatic fighting button. OnPointer passes presses to
 * m_Slider, which calls LongClicked when held long enough; Tapped is raised on release if the
 * press is still valid.
 */
namespace Tiv;

/// <summary>The button for automatic fighting. A tap switches it on or off, a long press opens its options.</summary>
internal sealed class CUIBattleControl_Auto : CUIBase, IPointer
{
    private const float HOLD_TIME = 0.5f;
    private const float PROGRESS_TIME = 2;

    [Widget] private CUISlotEvent m_Slider = null!;
    private bool m_PointerEnter;

    public Signal Tapped { get; } = new();
    public bool Quick => true;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (kind == PointerKind.Down)
        {
            m_PointerEnter = true;
            m_Slider.OnPointerDown();
        }
        else if (kind is PointerKind.Up or PointerKind.Exit)
        {
            // Read before Leave clears the flag. Sliding off the button ends the press without a
            // tap.
            bool tapped = kind == PointerKind.Up && m_PointerEnter;
            Leave();
            if (tapped)
            {
                CUISoundManager.Play(CUISoundManager.ESoundType.BTTN_CLK, alarm: false);
                Tapped.Raise();
            }
        }
    }

    protected override void OnCreate()
    {
        (m_Slider.HOLD_TIME, m_Slider.PROGRESS_TIME) = (HOLD_TIME, PROGRESS_TIME);
        m_Slider.LongClicked = () =>
        {
            // Ends the press first, so lifting the finger afterwards doesn't also count as a tap.
            Leave();
            CUIManager.s_Instance.OpenWindow(UI_UID.Option);
        };
    }

    protected override void OnHidden() => Leave();

    private void Leave()
    {
        m_PointerEnter = false;
        m_Slider.OnPointerUp();
    }
}
