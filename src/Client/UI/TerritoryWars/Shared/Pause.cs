namespace Tiv;

/// <summary>Time that passes between two presses of a button, whether or not its window stays open.</summary>
internal sealed class Pause(float seconds)
{
    private float _until;

    public bool IsOver => GameTimer.CurrentTime >= _until;
    public void Begin() => _until = GameTimer.CurrentTime + seconds;

    /// <summary>For every frame: the button can be pressed when the pause is over and nothing else speaks against it.</summary>
    public void Show(UIButton button, string? why = null)
    {
        why ??= Needs.Ready(IsOver);
        if (button.WhyOff != why)
        {
            CGameUtility.SetButtonActive(button, why);
        }
    }
}
