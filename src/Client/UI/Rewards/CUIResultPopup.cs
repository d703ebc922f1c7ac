namespace Tiv;

/// <summary>Shows the items that an action has produced.</summary>
[Window(UI_UID.ResultPopup, "UI/ResultPopup", Layer.TopPopup)]
internal sealed class CUIResultPopup : RewardPages
{
    [Authored] private float m_fCloseTime = 2;

    protected override void CloseLater() => CallAfter(m_fCloseTime, Close);
}
