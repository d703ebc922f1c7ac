namespace Tiv;

/// <summary>A button with a sound. If it is off, a press tells the player why.</summary>
internal sealed class UIButton : Button
{
    [Authored] private CUISoundManager.ESoundType m_eSoundType = CUISoundManager.ESoundType.BTTN_CLK;

    public bool Disabled
    {
        get => !Interactable;
        set => Interactable = !value;
    }

    protected override void OnClick()
    {
        CUISoundManager.Play(m_eSoundType, alarm: false);
        base.OnClick();
    }

    protected override void OnClickWhileOff()
    {
        CUISoundManager.Play(m_eSoundType, alarm: false);
        if (WhyOff is { Length: > 0 } reason)
        {
            CNotice.Refuse(reason);
        }
    }
}
