/*
 * Counts seconds in OnFrame and writes them to a label whenever the rounded number changes.
 * StartTime only sets the state, so the text appears with the next frame. StopTime clears the text
 * and drops the end action without calling it.
 */
namespace Tiv;

/// <summary>A text that counts seconds down, or up.</summary>
internal sealed class UITimeText : CUIBase
{
    [Authored] private Label? m_RemainTimeText;

    private Action? m_EndAction;
    private int _shown = -1;
    /// <summary>
    /// 1 counts up, -1 counts down, and 0 stands still.
    /// </summary>
    private int _direction;

    public float Time { get; private set; }

    public void StartTime(float seconds, bool countUp = false, Action? end = null) =>
        (Time, _direction, m_EndAction, _shown) = (seconds, countUp ? 1 : -1, end, -1);

    public void StopTime()
    {
        Time = 0;
        _direction = 0;
        m_EndAction = null;
        Write("");
    }

    protected override void OnCreate()
    {
        m_RemainTimeText ??= Node.GetBelow<Label>();
        if (m_RemainTimeText != null)
        {
            m_RemainTimeText.Aside = true;
        }
    }

    protected override void OnFrame()
    {
        if (_direction == 0)
        {
            return;
        }
        Time = Math.Max(Time + (_direction * GameTimer.DeltaTime), 0);
        if ((int)MathF.Round(Time) is var seconds && seconds != _shown)
        {
            _shown = seconds;
            Write(StringHelper.TimeFormatString(Time));
        }
        // The limit above makes Time exactly 0, so the comparison is reliable. Counting up never
        // calls the action.
        if (Time == 0 && _direction < 0)
        {
            // Reset before the call, so that the action can start a new count with StartTime.
            _direction = 0;
            m_EndAction?.Invoke();
        }
    }

    private void Write(string text)
    {
        if (m_RemainTimeText != null)
        {
            m_RemainTimeText.Text = text;
        }
    }
}
