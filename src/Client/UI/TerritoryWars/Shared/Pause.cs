namespace Tiv;

/// <summary>The time that has to pass between two uses of a button. It goes on if the window is closed and opened again.</summary>
internal sealed class Pause(float seconds)
{
    private float _until;

    public bool IsOver => GameTimer.CurrentTime >= _until;
    public void Begin() => _until = GameTimer.CurrentTime + seconds;

    /// <summary>Switches the button on if the pause is over and there is no other reason against it. Has to be called in every frame.</summary>
    public void Show(UIButton button, string? why = null)
    {
        why ??= Needs.Ready(IsOver);
        if (button.WhyOff != why)
        {
            CGameUtility.SetButtonActive(button, why);
        }
    }
}
